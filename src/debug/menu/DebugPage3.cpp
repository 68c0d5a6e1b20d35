/*
 * Gives the user items through a debug request, either one item by id or all of a type. Choosing a
 * type fills the id lists; choosing a row or typing a number sets the selected ids; ShowSelected
 * then looks up the name, which decides whether the single item may be sent. Poses and parts take
 * two ids, so their figure is chosen first. Both buttons end in Send, which shows the outcome for
 * three seconds.
 */
#include "src/debug/menu/DebugPage3.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "src/content/MDataMgr.h"
#include "src/core/ItemParam.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilText.h"
#include "src/debug/menu/GrantableItems.h"
#include "src/debug/menu/Numbers.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(DebugPage3)

namespace {

// The two Dbg types are missing only from the choice by id: they can be given as a type, but not
// as a single item.
constexpr int EXCLUSION_LIST_EACH_ITEM_ID[] = {ItemType::ChangeParts, ItemType::SetItem,
                                               ItemType::DbgFigureAll, ItemType::DbgItemAll};
constexpr int EXCLUSION_LIST_EACH_ITEM_TYPE[] = {ItemType::ChangeParts, ItemType::SetItem};

bool IsOneOf(int type, std::span<const int> types) {
  return std::ranges::find(types, type) != types.end();
}

int At(const std::vector<int>& list, int row) {
  // 0 stands for no choice. With the list {5, 8}, row 1 gives 8, while row 2, row -1 or an empty
  // list gives 0.
  return row >= 0 && static_cast<size_t>(row) < list.size() ? list[static_cast<size_t>(row)] : 0;
}

void Fill(Ref<Dropdown> dropdown, const std::vector<std::string>& options,
          std::function<void(int)> on_change) {
  // The old handler comes off first, so that new options and the jump to row 0 can't run it on
  // lists that are half replaced. Filling therefore reports no row: a caller that needs the first
  // one taken up does so itself, as FillItemIds does.
  dropdown->Changed().RemoveAll();
  dropdown->SetOptions(options);
  dropdown->SetValueQuietly(0);
  dropdown->Changed().Set(std::move(on_change));
}

std::string NameOf(int type, const ResponseItemData& item) {
  // An item whose own type differs from the one asked for gets an empty name instead of a lookup
  // under the wrong type.
  return item.item_type == type ? MDataMgr::Instance().GetItemName(type, item.item_id, item.item_id_param1, 0)
                                : "";
}

}  // namespace

void DebugPage3::Initialize() {
  SetData_ItemGet();
}

// The types that only one list leaves out are the last ones, so a row means the same type in both.
void DebugPage3::SetData_ItemGet() {
  std::vector<std::string> for_ids, for_types;
  // Emptied because types are appended below and Initialize may run again.
  _item_type_list.clear();
  for (const int type : GrantableItems::Types()) {
    const bool is_for_ids = !IsOneOf(type, EXCLUSION_LIST_EACH_ITEM_ID);
    const bool is_for_types = !IsOneOf(type, EXCLUSION_LIST_EACH_ITEM_TYPE);
    const std::string name = ItemParam::GetItemTypeName(type);
    if (is_for_ids) for_ids.push_back(name);
    if (is_for_types) for_types.push_back(name);
    // Take the types A, B and DbgItemAll in this order: this list has three rows, the id dropdown
    // two, and row 1 is B in both. Were DbgItemAll first, row 0 of the id dropdown would show A
    // but be read as DbgItemAll.
    if (is_for_ids || is_for_types) _item_type_list.push_back(type);
  }
  Fill(_add_type_item_type_dropdown, for_types, [this](int row) { OnItemTypeValueChange_byItemType(row); });
  Fill(_add_id_item_type_dropdown, for_ids, [this](int row) { OnItemTypeValueChange_byItemId(row); });
  BindIdPanel();
  Util::SetButtonAct(_add_id_item_get_btn, [this] { OnItemGetButton(); });
  Util::SetButtonAct(_add_type_item_type_get_btn, [this] { OnItemTypeGetButton(); });
}

void DebugPage3::BindIdPanel() {
  // Locked until a type is chosen that needs a figure.
  _add_id_item_type_sub_item_id_dropdown->SetInteractable(false);
  _add_id_item_id_input->SetTextQuietly(std::to_string(_add_id_select_item_id));
  _add_id_item_id_input->Ended().Set([this](const std::string& text) { OnItemIdValueChange_byInput(text); });
  _add_id_item_num_input->SetTextQuietly("1");
  _add_id_item_num_input->Ended().Set([this](const std::string& text) { OnItemNumChange(text); });
  Util::SetToggleAct(_add_id_select_id_dropdown_tgl,
                     [this](bool is_on) { OnAddIdSelectTglChange_byDropdown(is_on); });
  Util::SetToggleAct(_add_id_select_id_input_tgl,
                     [this](bool is_on) { OnAddIdSelectTglChange_byInput(is_on); });
  // The plain call, not the quiet one, and after the binding, so that the handler can bring both
  // toggles, the fields and the shown name into line.
  _add_id_select_id_dropdown_tgl->SetValue(true);
}

// ---- Choosing ---------------------------------------------------------------------------------

void DebugPage3::OnItemTypeValueChange_byItemType(int row) {
  _add_type_select_item_type = At(_item_type_list, row);
}

void DebugPage3::OnItemTypeValueChange_byItemId(int row) {
  _add_id_select_item_type = At(_item_type_list, row);
  // Poses and parts belong to a figure, so these two types need the extra dropdown.
  const bool is_of_figure =
      _add_id_select_item_type == ItemType::FigurePose || _add_id_select_item_type == ItemType::FigureParts;
  is_of_figure ? CreateItemIdDropDownData_byPoseOrPartsSelect() : CreateItemIdDropDownData();
}

void DebugPage3::CreateItemIdDropDownData_byPoseOrPartsSelect() {
  // Must be set before the lists are filled: FillItemIds, SelectItemId and ShowSelected all go by
  // it to tell which id a row or number means.
  _is_item_type_sub = true;
  _add_id_item_type_sub_item_id_dropdown->SetInteractable(true);
  // Kept in the order of the names, so that a dropdown row finds its figure's id.
  _pose_or_parts_id_list.clear();
  std::vector<std::string> names;
  for (const ResponseItemData& figure : GrantableItems::OfType(ItemType::Figure)) {
    _pose_or_parts_id_list.push_back(figure.item_id);
    names.push_back(NameOf(ItemType::Figure, figure));
  }
  Fill(_add_id_item_type_sub_item_id_dropdown, names, [this](int row) { OnItemTypeSubIdValueChange(row); });
  // Fill reports no row, so the first figure is taken up here, which also fills its poses or
  // parts.
  OnItemTypeSubIdValueChange(0);
}

void DebugPage3::OnItemTypeSubIdValueChange(int row) {
  // For poses and parts the item id is the figure's; the pose or part itself goes into the second
  // id.
  _add_id_select_item_id = At(_pose_or_parts_id_list, row);
  FillItemIds(GrantableItems::OfType(_add_id_select_item_type, _add_id_select_item_id));
}

void DebugPage3::CreateItemIdDropDownData() {
  _is_item_type_sub = false;
  _add_id_item_type_sub_item_id_dropdown->SetInteractable(false);
  FillItemIds(GrantableItems::OfType(_add_id_select_item_type));
  // No figure is to be chosen here, so the dropdown loses its rows and its handler.
  Fill(_add_id_item_type_sub_item_id_dropdown, {}, nullptr);
}

void DebugPage3::FillItemIds(const std::vector<ResponseItemData>& items) {
  _item_id_list.clear();
  std::vector<std::string> names;
  for (const ResponseItemData& item : items) {
    // Holds the id that a row chooses. For a pose or part that is item_id_param1, since its
    // item_id only names the figure.
    _item_id_list.push_back(_is_item_type_sub ? item.item_id_param1 : item.item_id);
    names.push_back(NameOf(_add_id_select_item_type, item));
  }
  Fill(_add_id_item_id_dropdown, names, [this](int row) { OnItemIdValueChange_byDropdown(row); });
  OnItemIdValueChange_byDropdown(0);
}

void DebugPage3::OnItemIdValueChange_byDropdown(int row) {
  // With an empty list the last id stays, instead of the 0 that At would give. ShowSelected runs
  // all the same, because the type may have changed and the name and hit flag must fit it.
  if (!_item_id_list.empty()) SelectItemId(At(_item_id_list, row));
  ShowSelected();
}

void DebugPage3::OnItemIdValueChange_byInput(const std::string& text) {
  // Text that isn't a number leaves the selected id as it was.
  if (const auto id = ReadNumber(text)) SelectItemId(*id);
  ShowSelected();
}

// With figure 12 chosen, the number 3 means its pose or part 3, and 12 stays the item id. For
// other types 3 becomes the item id itself.
void DebugPage3::SelectItemId(int id) {
  (_is_item_type_sub ? _add_id_select_pose_or_parts_id : _add_id_select_item_id) = id;
}

void DebugPage3::ShowSelected() {
  // A pose or part id left from an earlier choice must not get into the lookup or the request for
  // a plain item.
  if (!_is_item_type_sub) _add_id_select_pose_or_parts_id = 0;
  const std::string name = MDataMgr::Instance().GetItemName(_add_id_select_item_type, _add_id_select_item_id,
                                                            _add_id_select_pose_or_parts_id, 0);
  // The name is the test: an empty one means there is no such item, and OnItemGetButton then sends
  // nothing.
  _add_id_is_select_hit = !name.empty();
  _add_id_item_name_text->SetText(_add_id_is_select_hit ? name : "該当なし");
}

void DebugPage3::OnItemNumChange(const std::string& text) {
  const auto count = ReadNumber(text);
  // Anything that isn't a number counts as 1, and the field is set back to show it.
  _add_id_select_item_num = count.value_or(1);
  if (!count) _add_id_item_num_input->SetTextQuietly("1");
}

void DebugPage3::OnAddIdSelectTglChange_byDropdown(bool is_on) {
  // One toggle is the opposite of the other. Both are set quietly, so that the handlers don't run
  // again from here.
  _add_id_select_id_dropdown_tgl->SetValueQuietly(is_on);
  _add_id_select_id_input_tgl->SetValueQuietly(!is_on);
  _add_id_item_id_dropdown->SetInteractable(is_on);
  _add_id_item_id_input->SetInteractable(!is_on);
  // Takes up what the way now switched on holds, or the id chosen the other way would stay
  // selected.
  is_on ? OnItemIdValueChange_byDropdown(_add_id_item_id_dropdown->Value())
        : OnItemIdValueChange_byInput(_add_id_item_id_input->GetText());
}

// ---- Giving -----------------------------------------------------------------------------------

RequestDebugAddItemModel DebugPage3::CretaeItemGetRequest() const {
  RequestDebugAddItemModel request;
  request.add_item_data = {{.item_type = _add_id_select_item_type,
                            .item_id = _add_id_select_item_id,
                            .item_id_param1 = _add_id_select_pose_or_parts_id,
                            .num = _add_id_select_item_num}};
  return request;
}

RequestDebugAddItemModel DebugPage3::CretaeItemTypeGetRequest() const {
  RequestDebugAddItemModel request;
  request.add_item_data = GrantableItems::OfType(_add_type_select_item_type);
  // The count comes from the same field as for a single item: with 5 typed there, each item of the
  // type goes out with num 5.
  for (ResponseItemData& item : request.add_item_data) item.num = _add_id_select_item_num;
  if (_add_type_select_item_type == ItemType::DbgItemAll)
    VekDbg::Log("request.add_item_data count : " + std::to_string(request.add_item_data.size()));
  return request;
}

void DebugPage3::OnItemGetButton() {
  VekDbg::LogFormat("OnItemGetButton() ----- {0}", {_add_id_is_select_hit ? "True" : "False"});
  // Without a hit an empty request goes to Send, which answers that nothing matches and leaves the
  // server alone.
  Send(_add_id_is_select_hit ? CretaeItemGetRequest() : RequestDebugAddItemModel());
}

void DebugPage3::OnItemTypeGetButton() {
  Send(CretaeItemTypeGetRequest());
}

void DebugPage3::Send(const RequestDebugAddItemModel& request) {
  // The reply may come when the page is gone or hidden. Then nothing is shown, and no task is
  // started on it.
  const auto tell = [page = Ref<DebugPage3>(this)](const std::string& result) {
    if (!page || !page->IsActiveAndEnabled()) return;
    page->_add_item_result_text->SetText(result);
    // The last result's timer must stop first. Otherwise a result shown 2 s after another would be
    // hidden by the old timer after only one second.
    page->_result_shown.Stop();
    page->_result_shown = page->StartTask(WaitHideObject(page->_add_item_result_text->Owner()));
  };
  if (request.add_item_data.empty()) return tell("該当なし");
  ApiManager& api = ApiManager::Instance();
  api.CreateRequest<ApiDebugAddItemMgr>(request);
  // The count is copied now, because request is a reference to the caller's temporary, which is
  // gone when the reply comes.
  api.SendApi<ApiDebugAddItemMgr>([tell, count = request.add_item_data.size()] {
    tell(Util::Format("{0}種類のアイテムを追加しました。", count));
  });
}

// What would hide the result ends with the visit.
void DebugPage3::OnDisabled() {
  // Otherwise a result cut short by closing the page would still be standing there at the next
  // visit.
  _add_item_result_text->Owner().SetActive(false);
}

Task DebugPage3::WaitHideObject(Ref<SceneObject> object) {
  // Showing and hiding are one task. If it is stopped in between, the text stays visible until the
  // next run or OnDisabled hides it.
  object->SetActive(true);
  co_await Seconds{3};
  object->SetActive(false);
}

}  // namespace tovrik
