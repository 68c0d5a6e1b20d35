/*
 * Shows a figure's preset poses, the user's own poses and its parts in one scroller, and offers
 * what can be done with the selected row. Show sets the package and opens the first list; ShowList
 * builds the rows anew and clears the selection. Each selection ends in UpdateButtons, which
 * decides the buttons that are visible, and the button actions rely on this when they use the
 * selected row. Renaming and deleting run as tasks, change the user's files first and then pass
 * the change to the pose service.
 */
#include "src/browse/EditDataListView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "src/app/VekApp.h"
#include "src/content/MDataMgr.h"
#include "src/core/ItemParam.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/util/SavedRecord.h"
#include "src/economy/ReleaseItemAllDialog.h"
#include "src/economy/ReleaseItemDialog.h"
#include "src/economy/ReleaseMissingItmeDialog.h"
#include "src/economy/ShopTagButton.h"
#include "src/figure/ZRObj.h"
#include "src/net/AnalysisLogData.h"
#include "src/ui/CreateDataNameChangeDialog.h"
#include "src/ui/DoneDialog.h"
#include "src/ui/LightLoadingPanel.h"
#include "src/ui/SimpleDialog.h"
#include "src/ui/UtilBinding.h"
#include "src/works/WorkParams.h"
#include "src/works/ZRPoseService.h"

namespace tovrik {

ENGINE_COMPONENT(EditDataListView)

void EditDataListView::OnCreated() {
  _preset_tab->SetButtonFunc([this] { ShowList(LIST::PRESET); });
  _user_tab->SetButtonFunc([this] { ShowList(LIST::USER); });
  _parts_tab->SetButtonFunc([this] { ShowList(LIST::PARTS); });
  _scroller->_item_listener = [this](const Scroller::Row& row) {
    const auto data = std::static_pointer_cast<DataSelectScrollerData>(row);
    // A second tap on the selected row clears the selection, and a free slot can't be selected.
    if (!data->is_slot_empty) Select(data == _select_row ? nullptr : data);
  };
  Util::SetButtonAct(_next_button, [this] { OpenEditor(); });
  Util::SetButtonAct(_rename_button, [this] { Do(&EditDataListView::Rename, _select_row); });
  Util::SetButtonAct(_delete_button, [this] { Do(&EditDataListView::Delete, _select_row); });
  Util::SetButtonAct(_release_button, [this] {
    // The row can be dereferenced because this button is visible only while a row that can be
    // released is selected.
    _scroller->Unlock(*_select_row, _release_item_dialog, _release_missing_item_dialog,
                      [this] { UpdateButtons(); });
  });
  Util::SetButtonAct(_release_all_button, [this] { ReleaseAll(); });
}

void EditDataListView::Show(std::shared_ptr<const MZRPackageModel> package) {
  // Set before anything else, since the name, the rows and the buttons are all read from it.
  _package = std::move(package);
  Owner().SetActive(true);
  MDataMgr::Instance().SetText(_figure_name_text, _package->disp_name_id);
  _scroller->FillWidth();
  ShowList(LIST::PRESET);
}

void EditDataListView::Hide() {
  _scroller->Destroy();
  Owner().SetActive(false);
}

// ---- The lists --------------------------------------------------------------------------------

// Each time anew: what was unlocked in one list counts in the others.
void EditDataListView::ShowList(LIST list) {
  _list = list;
  _preset_tab->SetSelected(list == LIST::PRESET);
  _user_tab->SetSelected(list == LIST::USER);
  _parts_tab->SetSelected(list == LIST::PARTS);
  _scroller->Startup(Scroller::SCROLL_MODE::vertical, CreateRows());
  // The old selection belongs to rows that were just replaced; clearing it also updates the
  // buttons and the list's height.
  Select(nullptr);
}

Scroller::Rows EditDataListView::CreateRows() const {
  if (_list == LIST::USER) return PoseSelectScroller::CreateUserRows(_package->name);
  const MDataMgr& master = MDataMgr::Instance();
  const auto rows = std::make_shared<std::vector<Scroller::Row>>();
  // Takes the row's setter as a member pointer, so poses and parts share the same sorting and
  // filling.
  const auto add = [&rows](const auto& list, auto set) {
    for (const auto& item : SortedForList(list)) {
      const auto row = std::make_shared<DataSelectScrollerData>();
      ((*row).*set)(*item);
      rows->push_back(row);
    }
  };
  if (_list == LIST::PRESET)
    add(master.GetMZRPoseModelMgr().GetFindDataList(_package->id), &DataSelectScrollerData::SetPose);
  else
    add(master.GetMZRPartsModelMgr().GetFindDataList_byZRPackageId(_package->id),
        &DataSelectScrollerData::SetParts);
  return rows;
}

void EditDataListView::Select(const Row& row) {
  _select_row = row;
  // Only one row is marked at a time, so the old key goes before the new one is added.
  _scroller->ClearSelectingKeyList();
  if (row) _scroller->AddSelectingKey(row->key);
  if (_list != LIST::PARTS) LogSelection();
  UpdateButtons();
}

void EditDataListView::LogSelection() const {
  // Searches from the end for the very same row object; with no selection, or a row that isn't
  // found, the index ends at -1.
  int index = _select_row ? _scroller->GetScrollerDataCount() - 1 : -1;
  while (index >= 0 && _scroller->GetScrollerData(index) != _select_row) --index;
  VekDbg::Log("select_index : " + std::to_string(index));
  VekDbg::Log(std::string("is_getting : ") + (_select_row && _select_row->is_getting ? "True" : "False"));
}

void EditDataListView::UpdateButtons() {
  const MDataMgr& master = MDataMgr::Instance();
  // Looks at the poses and parts of the whole package, whichever list is open.
  _release_all_button->SetInteractable(master.GetMZRPoseModelMgr().ExistsNotReleasedItem(_package->id) ||
                                       master.GetMZRPartsModelMgr().ExistsNotReleasedItem(_package->id));
  const bool is_owned = _select_row && _select_row->is_getting;
  const bool is_pose = _list != LIST::PARTS;
  // An owned row or one without release data can't be unlocked. Saved poses are owned, so the
  // button stays away in the user's list.
  const bool can_be_released = _select_row && !is_owned && _select_row->release_item_data_id != -1;
  _next_button->Owner().SetActive(is_owned && is_pose);
  for (const Ref<Button>& button : {_rename_button, _delete_button})
    button->Owner().SetActive(is_owned && _list == LIST::USER);
  _release_button->Owner().SetActive(can_be_released);
  _select_obj->SetActive((is_owned && is_pose) || can_be_released);
  if (_select_row) _select_name_text->SetText(_select_row->text);
  UiRect& list = _scroller->Owner().Rect();
  // Raises the lower edge of the list by the height of the selection panel: a panel 200 high gives
  // an offset of 200, and a hidden one gives 0.
  list.SetOffsetMin({list.OffsetMin().x, _select_obj->IsActiveSelf() ? _select_obj->Rect().Height() : 0});
  // Comes after the resize, because the shorter list may no longer show the selected row.
  if (_select_row) _scroller->ShowRow(_select_row->key);
}

// ---- What is done with them -------------------------------------------------------------------

void EditDataListView::OpenEditor() {
  // Holds the row itself, as the selection may change while the dialog for parts is open.
  _scroller->Take(*_select_row, _release_missing_item_dialog, [this, pose = _select_row] {
    VekApp::Instance().LoadScene("zr_edit", ParamsStr::Write(EditParams{.EDIT_MODE = EDIT_MODE::ZR_FIGURA2,
                                                                        .ZR_NAME = _package->name,
                                                                        .POSE_NAME = pose->key,
                                                                        .IS_PRISET_POSE = pose->is_preset}));
  });
}

void EditDataListView::ReleaseAll() {
  _release_item_all_dialog->Show(_package->id, [this](const std::vector<ResponseItemData>& items) {
    // The same items can matter twice: as parts that poses miss, and as rows of the list that is
    // open.
    _scroller->UpdateScrollerData_byMissingParts(items);
    _scroller->UpdateScrollData(items);
    UpdateButtons();
  });
}

void EditDataListView::Do(Task (EditDataListView::*what)(Row row), const Row& row) {
  // Rename and Delete share this one task, so a tap while either is running does nothing. The row
  // is passed by value and outlives a change of the selection.
  if (!_work.IsRunning()) _work = StartTask((this->*what)(row));
}

Task EditDataListView::Rename(Row row) {
  const auto title = GetTextData("ポーズ名を変更しますか？");
  const std::string name = co_await _name_change_dialog->StartDialog(title, row->name);
  // An empty name ends the task before the file is touched.
  if (name.empty()) co_return;
  const ZRPose::ModelPtr pose = co_await NameChangePoseData(row, name);
  if (!pose) co_return;
  // Stays until the task ends, and so covers the upload.
  const LightLoadingPanel panel;
  ZRPoseService::ZRPoseUploadData upload{
      .item_type = ItemType::FigurePose, .item_id = _package->id, .model = pose};
  co_await ZRPoseService::Instance().Upload(std::move(upload));
}

// Changes the name in the user's file and tells the user how it went. A null result stands for
// failure, and Rename then uploads nothing.
TaskOf<ZRPose::ModelPtr> EditDataListView::NameChangePoseData(Row row, std::string name) {
  const std::string path = ZRObj::s_GetZRPosePath_User(_package->name, row->slot_num);
  ZRPose::ModelPtr pose = ZRPose::MODEL::Create_fromJsonStr(platform::Storage::ReadFile(path).value_or(""));
  if (pose) pose->name = name;
  // A failed write counts like a failed read: the list isn't rebuilt, and the failure is reported
  // below.
  if (pose && !WriteDocument(*pose, path)) pose = nullptr;
  if (pose) {
    ShowList(LIST::USER);
    // The rebuilt list has new row objects, so the renamed pose is fetched by its slot: slot 1 is
    // at index 0.
    Select(std::static_pointer_cast<DataSelectScrollerData>(_scroller->GetScrollerData(row->slot_num - 1)));
  }
  co_await CreateDataNameChangeDialog::StartConfirmationDailog(pose != nullptr);
  co_return pose;
}

Task EditDataListView::Delete(Row row) {
  VekDbg::Log("delete_file:" + ZRObj::s_GetZRPosePath_User(_package->name, row->slot_num));
  VekDbg::Log("delete_img:" + row->image_path);
  // Cloned because the pose's name is put in front of it; the text from the table must stay as it
  // is.
  const auto text = GetTextData("元には戻せません。")->Clone();
  text->text = row->text + "\n\n" + text->text;
  if (!co_await _confirm_dialog->Ask(GetTextData("ポーズを削除しますか？"), text, "削除する")) co_return;
  // The local files go first. If that fails, the service isn't asked to delete and the list stays
  // unchanged.
  if (!ZRPoseService::Instance().DeleteLocal(row->slot_num, _package->id)) {
    co_await DoneDialog::Tell(false, "削除できませんでした。");
    co_return;
  }
  // Drops the selection with the old rows; the task goes on with its own copy of the row.
  ShowList(LIST::USER);
  AnalysisLogData::Instance().AddLog("c_figure_delete", {{"name", _package->name + "/"}});
  {
    // The block ends the panel's life before the closing message is shown.
    const LightLoadingPanel panel;
    co_await ZRPoseService::Instance().Delete(row->slot_num, ItemType::FigurePose, _package->id);
  }
  co_await DoneDialog::Tell(true, "削除しました。");
}

}  // namespace tovrik
