/*
 * Fills the cells of what can be added and decides whether a tap on one counts. Both overrides
 * fetch the cell's row by its index, do nothing further without one, and go by Remaining(), so the
 * cover on a cell and the refusal of its tap agree.
 */
#include "src/editor/tools/AddZRObjScroller.h"

#include "engine/core/ComponentType.h"
#include "src/core/AppRoot.h"
#include "src/core/util/UtilObject.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(AddZRObjScroller)

void AddZRObjScroller::UpdateItemView(int index, SceneObject& view) {
  ItemSelectScroller::UpdateItemView(index, view);
  const auto row = GetData<AddZRObjScrollerData>(index);
  if (!row) return;
  Util::SetUIText(view, "AllocableNum/Text", std::to_string(row->Remaining()));
  Util::SetActive_ObjPath(view, "AllocableNum", row->Remaining() > 0);
  // With 3 possessed and 3 used, 0 remain: the cover shows, and is_getting picks which reason lies
  // on it.
  Util::SetActive_ObjPath(view, "Lock", row->Remaining() <= 0);
  Util::SetActive_ObjPath(view, "Lock/UpperLimit", row->is_getting);
  Util::SetActive_ObjPath(view, "Lock/NotPossessed", !row->is_getting);
}

void AddZRObjScroller::OnItemObjClicked(SceneObject& view, const std::string& key) {
  const auto row = GetData<AddZRObjScrollerData>(view.Get<ViewData>()->index);
  if (!row) return;
  if (row->Remaining() > 0) return ItemSelectScroller::OnItemObjClicked(view, key);
  AppRoot::Get().ShowInfoPopup(row->is_getting ? "持っている分は、すべて置きました。"
                                               : "まだ持っていません。");
}

}  // namespace tovrik
