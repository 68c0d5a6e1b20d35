/*
 * Shows beside each diorama base whether it can still be chosen, and sorts out taps. The number is
 * derived from ownership and selection, so UpdateAllocableNum has to run after each change of
 * either.
 */
#include "src/editor/tools/DioramaBaseSelectScroller.h"

#include "engine/core/ComponentType.h"
#include "src/core/AppRoot.h"
#include "src/core/util/UtilObject.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(DioramaBaseSelectScroller)

void DioramaBaseSelectScroller::UpdateAllocableNum() {
  for (int i = 0; i < GetScrollerDataCount(); ++i) {
    const auto row = GetData<DioramaBaseSelectScrollerData>(i);
    // With A and B owned and A selected, A gets 0 and B gets 1; rows not owned keep their number.
    if (row->is_getting) row->allocable_num = IsSelecting(row->key) ? 0 : 1;
  }
  RefreshItemView();
}

void DioramaBaseSelectScroller::UpdateItemView(int index, SceneObject& view) {
  ItemSelectScroller::UpdateItemView(index, view);
  const auto row = GetData<DioramaBaseSelectScrollerData>(index);
  if (!row) return;
  Util::SetUIText(view, "AllocableNum/Text", std::to_string(row->allocable_num));
  Util::SetActive_ObjPath(view, "AllocableNum", row->allocable_num > 0);
}

void DioramaBaseSelectScroller::OnItemObjClicked(SceneObject& view, const std::string& key) {
  const auto row = GetData<DioramaBaseSelectScrollerData>(view.Get<ViewData>()->index);
  // The selected row ignores taps silently; only a row not owned gets the popup.
  if (!row || IsSelecting(row->key)) return;
  if (row->is_getting) return ItemSelectScroller::OnItemObjClicked(view, key);
  AppRoot::Get().ShowInfoPopup("まだ持っていません。");
}

}  // namespace tovrik
