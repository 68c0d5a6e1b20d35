// The older list of a figure's poses, in blocks of rows. The figure page uses EditDataScroller2.
// No screen calls this.
#pragma once

#include "src/ui/uncalled/ScrollerCustom.h"

namespace tovrik {

struct EditDataScrollerData : ScrollerData {
  std::string figure_name;
};

// Shows the preset poses or the user's own. One row of either kind is selected, or none of both.
class EditDataScroller : public ScrollerCustom {
 public:
  using IsPresetSelectMode = std::function<bool()>;

  void ChangeScrollerData(bool is_init, SCROLL_MODE mode, bool is_page_scroll = false) override;
  void UpdateItemView(int index, SceneObject& view) override;
  // Selects the row, or takes its selection back.
  void OnItemObjClicked(SceneObject& view, const std::string& key) override;

  // Of the kind that is shown; -1: none.
  int GetItemIndex() const {
    return _is_preset_select_mode() ? _preset_select_item_index : _edit_select_item_index;
  }
  void SetItemIndex(int index);
  void ResetSelectItemIndex() { _preset_select_item_index = _edit_select_item_index = -1; }
  bool IsSelected() const { return GetItemIndex() != -1; }
  std::shared_ptr<EditDataScrollerData> GetSelectScrollerData() const;
  void UpdatePoseName() const;

  // All three are set before the list starts.
  std::function<void(bool is_interactable)> _change_next_btn_interactable_action;
  std::function<void(const std::string& name)> _update_pose_name_action;
  IsPresetSelectMode _is_preset_select_mode;

 private:
  void HideSelection() const;

  int _preset_select_item_index = -1;
  int _edit_select_item_index = -1;

  ENGINE_DESCRIBE(EditDataScroller, ScrollerCustom)
};

}  // namespace tovrik
