// The debug menu's page that gives the user items.
#pragma once

#include "src/debug/menu/DebugPageView.h"
#include "src/net/apimgr/ItemApi.h"

namespace engine {
class Button;
class Dropdown;
class InputField;
class TextGraphic;
class Toggle;
}  // namespace engine

namespace tovrik {

// All of a type, or so many of one item, which is chosen from lists or by its id. Of poses and parts a figure
// is chosen first.
class DebugPage3 : public DebugPageView {
 public:
  std::string GetTitle() const override { return "アイテム追加"; }
  void Initialize() override;
  void OnDisabled() override;

  // What the buttons ask the game server for.
  RequestDebugAddItemModel CretaeItemGetRequest() const;
  RequestDebugAddItemModel CretaeItemTypeGetRequest() const;

 private:
  void SetData_ItemGet();
  void BindIdPanel();
  void OnItemTypeValueChange_byItemType(int row);
  void OnItemTypeValueChange_byItemId(int row);
  void OnItemTypeSubIdValueChange(int row);
  void OnItemIdValueChange_byDropdown(int row);
  void OnItemIdValueChange_byInput(const std::string& text);
  void OnItemNumChange(const std::string& text);
  void OnAddIdSelectTglChange_byDropdown(bool is_on);
  void OnAddIdSelectTglChange_byInput(bool is_on) { OnAddIdSelectTglChange_byDropdown(!is_on); }
  void OnItemGetButton();
  void OnItemTypeGetButton();

  void CreateItemIdDropDownData_byPoseOrPartsSelect();
  void CreateItemIdDropDownData();
  void FillItemIds(const std::vector<ResponseItemData>& items);
  void SelectItemId(int id);
  void ShowSelected();
  void Send(const RequestDebugAddItemModel& request);
  static Task WaitHideObject(Ref<SceneObject> object);

  Ref<TextGraphic> _add_item_result_text;
  Ref<Dropdown> _add_type_item_type_dropdown;
  Ref<Button> _add_type_item_type_get_btn;
  Ref<Dropdown> _add_id_item_type_dropdown;
  Ref<Dropdown> _add_id_item_type_sub_item_id_dropdown;  // the figure that poses and parts belong to
  Ref<Dropdown> _add_id_item_id_dropdown;
  Ref<Toggle> _add_id_select_id_dropdown_tgl;
  Ref<Toggle> _add_id_select_id_input_tgl;
  Ref<InputField> _add_id_item_id_input;
  Ref<InputField> _add_id_item_num_input;
  Ref<Button> _add_id_item_get_btn;
  Ref<TextGraphic> _add_id_item_name_text;

  std::vector<int> _item_type_list;  // by the row of both lists of types
  int _add_type_select_item_type = 0;
  int _add_id_select_item_type = 0;
  int _add_id_select_item_id = 0;
  int _add_id_select_item_num = 1;
  int _add_id_select_pose_or_parts_id = 0;
  bool _add_id_is_select_hit = false;  // there is such an item
  bool _is_item_type_sub = false;      // the id is that of a pose or part
  std::vector<int> _item_id_list;
  std::vector<int> _pose_or_parts_id_list;  // the figures
  TaskHandle _result_shown;

  ENGINE_DESCRIBE(DebugPage3, DebugPageView, _add_item_result_text, _add_type_item_type_dropdown,
                  _add_type_item_type_get_btn, _add_id_item_type_dropdown,
                  _add_id_item_type_sub_item_id_dropdown, _add_id_item_id_dropdown,
                  _add_id_select_id_dropdown_tgl, _add_id_select_id_input_tgl, _add_id_item_id_input,
                  _add_id_item_num_input, _add_id_item_get_btn, _add_id_item_name_text)
};

}  // namespace tovrik
