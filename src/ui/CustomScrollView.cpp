/*
 * Keeps the list of items in step with the copies of the template that stand in the content
 * object.
 */
#include "src/ui/CustomScrollView.h"

#include "engine/core/ComponentType.h"
#include "src/core/util/UtilObject.h"

namespace tovrik {

using CustomScrollViewItem = CustomScrollView::ITEM;
ENGINE_COMPONENT(CustomScrollView)
ENGINE_COMPONENT(CustomScrollViewItem)

void CustomScrollView::Startup(Ref<SceneObject> content, Ref<SceneObject> src_item) {
  _content = content;
  _src_item = src_item;
}

void CustomScrollView::Enter(ITEM& item) {
  // Set and listed before onInit, so that an override can already use the panel and the list.
  item._panel = this;
  _item_list.push_back(item);
  item.onInit();
}

void CustomScrollView::RemoveItem(Ref<ITEM> item) {
  if (!item) return;
  item->onRemove();
  std::erase(_item_list, item);
  item->Owner().Destroy();
}

void CustomScrollView::ClearAll() {
  Util::DeleteChildAll(_content);
  _item_list.clear();
}

void CustomScrollView::FitHeight(float max_height) {
  // Takes each item to be as high as the template: 5 items of 120 make 600, cut to 500 when
  // max_height is 500.
  const float height = _src_item->Rect().Height() * static_cast<float>(_item_list.size());
  Owner().Rect().SetSize(Axis::Vertical, std::min(height, max_height));
}

}  // namespace tovrik
