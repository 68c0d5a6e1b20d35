/*
 * Draws the parts of a cell that two of the item lists add to their base class. Each override lets
 * the base fill the cell first, then takes its own row by index and stops if there is none.
 */
#include "src/browse/FigureSelectScroller.h"

#include "engine/core/ComponentType.h"
#include "src/core/util/UtilObject.h"
#include "src/core/util/UtilText.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(FigureSelectScroller)
ENGINE_COMPONENT(EditDataScroller2)

void FigureSelectScroller::UpdateItemView(int index, SceneObject& view) {
  ItemSelectScroller::UpdateItemView(index, view);
  // GetData casts without a check, so this list must be filled with FigureSelectScrollerData rows.
  const auto row = GetData<FigureSelectScrollerData>(index);
  if (!row) return;
  Util::SetUIText(view, "AllocableNum/Text", std::to_string(row->possession_num));
  Util::SetActive_ObjPath(view, "AllocableNum", row->is_getting);
}

void EditDataScroller2::UpdateItemView(int index, SceneObject& view) {
  PoseSelectScroller::UpdateItemView(index, view);
  const auto row = GetData<DataSelectScrollerData>(index);
  if (!row) return;
  const Ref<SceneObject> keys = view.Find("Lock/Keys");
  // Keys appear only on a locked row that needs items: needing 3 shows them, needing 0 leaves just
  // the lock.
  keys->SetActive(!row->is_getting && row->needs_release_item_num > 0);
  if (keys->IsActiveSelf()) ShowKeys(*keys, *row);
}

}  // namespace tovrik
