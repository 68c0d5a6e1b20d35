/*
 * Brings the rows of a select list up to date when items arrive: rows whose item is among them
 * count as owned, and arrived items leave the rows' lists of missing ones. Both updates change the
 * row data first and then refresh the views, which read it again. The pose list adds marks for
 * missing items and empty slots.
 */
#include "src/editor/tools/DataSelectScroller.h"

#include "engine/core/ComponentType.h"
#include "src/core/util/Util.h"

namespace tovrik {

ENGINE_COMPONENT(DataSelectScroller)
ENGINE_COMPONENT(PoseSelectScroller)

void DataSelectScroller::UpdateScrollData(const ItemList& items) {
  for (int i = 0; i < GetScrollerDataCount(); ++i) {
    const auto row = GetData<DataSelectScrollerData>(i);
    if (std::ranges::any_of(items, [&row](const auto& item) { return IsSameItem(*row, item); }))
      row->is_getting = true;
  }
  RefreshItemView();
}

void DataSelectScroller::UpdateScrollerData_byMissingParts(const ItemList& items) {
  for (int i = 0; i < GetScrollerDataCount(); ++i)
    std::erase_if(GetData<DataSelectScrollerData>(i)->missing_zr_obj_data_list,
                  [&items](const MissingZRObjData& missing) {
                    // One item may be missing in several rows, so each row's list is searched.
                    return std::ranges::any_of(items, [&missing](const ResponseItemData& item) {
                      return IsSameItem(item, missing.response_item_data);
                    });
                  });
  RefreshItemView();
}

void PoseSelectScroller::UpdateItemView(int index, SceneObject& view) {
  DataSelectScroller::UpdateItemView(index, view);
  const auto row = GetData<DataSelectScrollerData>(index);
  // Without row data the view keeps what the base class has set.
  if (!row) return;
  Util::SetActive_ObjPath(view, "Missing", !row->missing_zr_obj_data_list.empty());
  Util::SetActive_ObjPath(view, "Empty", row->is_slot_empty);
  Util::SetUIText(view, "Empty/Text", row->slot_name_text, row->slot_name_text_font_name);
}

}  // namespace tovrik
