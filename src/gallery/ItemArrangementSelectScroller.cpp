/*
 * Marks the cells whose cost would be over the limit and answers taps on what can't be placed with
 * a notice instead of a choice. The mark and the tap read the same fields of the row, so a covered
 * cell is one that refuses.
 */
#include "src/gallery/ItemArrangementSelectScroller.h"

#include "engine/core/ComponentType.h"
#include "src/core/AppRoot.h"
#include "src/core/ItemParam.h"
#include "src/core/util/UtilObject.h"
#include "src/economy/WhereToGet.h"

namespace tovrik {

ENGINE_COMPONENT(ItemArrangementSelectScroller)

void ItemArrangementSelectScroller::UpdateItemView(int index, SceneObject& view) {
  AddZRObjScroller::UpdateItemView(index, view);
  const auto row = GetData<ItemArrangementSelectScrollerData>(index);
  if (row) Util::SetActive_ObjPath(view, "CostOver", row->Remaining() > 0 && row->is_cost_over);
}

void ItemArrangementSelectScroller::OnItemObjClicked(SceneObject& view, const std::string& key) {
  const auto row = GetData<ItemArrangementSelectScrollerData>(view.Get<ViewData>()->index);
  // Being missing goes before cost: a thing the user lacks gets this notice even when it is also
  // over the limit. Dioramas have no gallery_obj and go on to the cost check.
  if (row && row->gallery_obj && !row->is_getting)
    AppRoot::Get().ShowInfoPopup(
        GetNoticeOfMissingItem(ItemType::GalleryObj, row->gallery_obj->gallery_obj_id));
  else if (row && row->Remaining() > 0 && row->is_cost_over)
    AppRoot::Get().ShowInfoPopup("コストの上限を超えるため、\n追加できません。");
  else
    AddZRObjScroller::OnItemObjClicked(view, key);
}

}  // namespace tovrik
