#include "src/editor/tools/DioramaBaseSelectScroller.h"

#include "engine/core/ComponentType.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(DioramaBaseSelectScroller)

void DioramaBaseSelectScroller::UpdateAllocableNum() {
  for (int i = 0; i < GetScrollerDataCount(); ++i) {
    const auto row = GetData<DioramaBaseSelectScrollerData>(i);
    if (row->is_getting) row->allocable_num = IsSelecting(row->key) ? 0 : 1;
  }
  RefreshItemView();
}

void DioramaBaseSelectScroller::UpdateItemView(int index, SceneObject& view) {
  ItemSelectScroller::UpdateItemView(index, view);
  if (const auto row = GetData<DioramaBaseSelectScrollerData>(index))
    Util::SetUIText(view, "AllocableNum/Text", std::to_string(row->allocable_num));
}

void DioramaBaseSelectScroller::OnItemObjClicked(SceneObject& view, const std::string& key) {
  const auto row = GetData<DioramaBaseSelectScrollerData>(view.Get<ViewData>()->index);
  if (row && row->is_getting && !IsSelecting(row->key)) ItemSelectScroller::OnItemObjClicked(view, key);
}

}  // namespace tovrik
