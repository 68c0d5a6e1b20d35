/*
 * Finds the view that shows a named item, and puts cost and lock on each view as its row demands.
 */
#include "src/editor/tools/ItemSelectScroller.h"

#include "engine/core/ComponentType.h"
#include "src/core/util/Util.h"

namespace tovrik {

ENGINE_COMPONENT(ItemSelectScroller)

Ref<SceneObject> ItemSelectScroller::FindItemView(const std::string& name) const {
  for (const Ref<SceneObject>& view : _item_views) {
    const auto row = GetData<ItemSelectScrollerData>(view->Get<ViewData>()->index);
    // A view that is switched off doesn't count, even if its index leads to a row of that name.
    if (view->IsActiveSelf() && row && row->name == name) return view;
  }
  return nullptr;
}

void ItemSelectScroller::UpdateItemView(int index, SceneObject& view) {
  Scroller_SelectingActive::UpdateItemView(index, view);
  const auto row = GetData<ItemSelectScrollerData>(index);
  if (!row) return;
  Util::SetUIText(view, "Cost/Text", std::to_string(row->cost));
  Util::SetActive_ObjPath(view, "Lock", !row->is_getting);
}

}  // namespace tovrik
