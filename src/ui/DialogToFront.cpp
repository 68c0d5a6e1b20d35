/*
 * Raises a dialog, the parent of this component's object, by giving it a layer of its own while
 * this is enabled, and puts the former order back when it is disabled.
 */
#include "src/ui/DialogToFront.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/UiLayer.h"
#include "src/core/AppRoot.h"

#include <algorithm>

namespace tovrik {

ENGINE_COMPONENT(DialogToFront)

namespace {

constexpr int LAST_ORDER = 399;  // then come locks, the tutorial and the system's own dialogs

}  // namespace

void DialogToFront::OnEnabled() {
  const Ref<SceneObject> dialog = Owner().Parent();
  const Ref<UiLayer> around = dialog ? UiLayer::Of(*dialog) : nullptr;
  const Ref<UiLayer> footer = AppRoot::Find() ? AppRoot::Get().FooterCanvas() : nullptr;
  if (!around || !footer) return;
  int front = footer->_order;
  // Finds the highest order below the limit in the footer's sorting layer. With the footer at 100
  // and another dialog at 101, this one gets 102.
  for (const UiLayer* layer : UiLayer::All())
    if (around != layer && layer->_sorting_layer == footer->_sorting_layer && layer->_order < LAST_ORDER)
      front = std::max(front, layer->_order);
  if (around->_sorting_layer == footer->_sorting_layer && around->_order > front) return;

  // Read before the dialog's layer is changed, as that may be this very layer.
  _sorting_layer_before = around->_sorting_layer;
  _order_before = around->_order;
  _layer = dialog->GetOrAdd<UiLayer>();
  _layer->_sorting_layer = footer->_sorting_layer;
  _layer->_order = front + 1;
}

void DialogToFront::OnDisabled() {
  if (!_layer) return;
  _layer->_sorting_layer = _sorting_layer_before;
  _layer->_order = _order_before;
  _layer = nullptr;
}

}  // namespace tovrik
