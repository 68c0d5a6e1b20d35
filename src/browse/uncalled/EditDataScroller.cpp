/*
 * Keeps the selection in a list of poses that shows either presets or the user's own, with an
 * index for each kind. A tap moves or clears the selection, shifts the mark and tells the owner
 * through its two actions; a cell that is drawn again takes its mark from the index.
 */
#include "src/browse/uncalled/EditDataScroller.h"

#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT(EditDataScroller)

static void ShowMark(const SceneObject& view, bool is_shown) {
  if (const Ref<SceneObject> mark = view.Find("Selected")) mark->SetActive(is_shown);
}

void EditDataScroller::ChangeScrollerData(bool is_init, SCROLL_MODE mode, bool is_page_scroll) {
  // Comes first, so that a cell drawn during the call below isn't compared with an index of the
  // old data.
  ResetSelectItemIndex();
  ScrollerCustom::ChangeScrollerData(is_init, mode, is_page_scroll);
}

void EditDataScroller::UpdateItemView(int index, SceneObject& view) {
  ScrollerCustom::UpdateItemView(index, view);
  ShowMark(view, index == GetItemIndex());
}

void EditDataScroller::OnItemObjClicked(SceneObject& view, const std::string&) {
  const int index = view.Get<ViewData>()->index;
  const bool is_selected = index != GetItemIndex();
  // Finds the old cell by the present index, so it has to run before the reset. With 3 selected, a
  // tap on 3 leaves -1, and a tap on 5 leaves 5.
  HideSelection();
  ResetSelectItemIndex();
  if (is_selected) SetItemIndex(index);
  ShowMark(view, is_selected);
  _change_next_btn_interactable_action(is_selected);
  UpdatePoseName();
}

void EditDataScroller::SetItemIndex(int index) {
  (_is_preset_select_mode() ? _preset_select_item_index : _edit_select_item_index) = index;
}

std::shared_ptr<EditDataScrollerData> EditDataScroller::GetSelectScrollerData() const {
  // Also null when the row is of another type.
  return std::dynamic_pointer_cast<EditDataScrollerData>(GetScrollerData(GetItemIndex()));
}

void EditDataScroller::UpdatePoseName() const {
  const auto row = GetSelectScrollerData();
  _update_pose_name_action(row ? row->key : "-");
}

void EditDataScroller::HideSelection() const {
  for (const SceneObject& line : _content_area_obj->Children())
    for (const SceneObject& cell : line.Children())
      if (const Ref<ViewData> data = cell.Get<ViewData>(); data && data->index == GetItemIndex())
        ShowMark(cell, false);
}

}  // namespace tovrik
