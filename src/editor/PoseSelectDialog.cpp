#include "src/editor/PoseSelectDialog.h"

#include "engine/core/ComponentType.h"
#include "src/content/ItemParam.h"
#include "src/content/MDataMgr.h"
#include "src/core/Localization.h"
#include "src/core/ProjectDefine.h"
#include "src/core/VekApp.h"
#include "src/core/util/Util.h"
#include "src/economy/ReleaseItemDialog.h"
#include "src/economy/ReleaseMissingItmeDialog.h"
#include "src/economy/ShopTagButton.h"
#include "src/editor/EditPage_Sub_DioramaEdit.h"
#include "src/editor/tools/CamViewCtrl.h"
#include "src/editor/tools/ZRObj_PoseEditExtension.h"
#include "src/figure/SlotFiles.h"
#include "src/figure/ZRObj.h"
#include "src/net/InventoryItem.h"

namespace tovrik {

ENGINE_COMPONENT(PoseSelectDialog)

namespace {

constexpr float POSE_CHANGE_SECONDS = 0.5f;

using RowPtr = std::shared_ptr<DataSelectScrollerData>;

RowPtr CreatePresetRow(const MZRPoseModel& pose) {
  const MDataMgr& master = MDataMgr::Instance();
  const auto row = std::make_shared<DataSelectScrollerData>();
  row->key = ZRPose::s_GetUniqueName(true, pose.name, -1);
  row->name = pose.name;
  row->is_preset = true;
  row->SetText(master.GetTextData(pose.disp_name_id));
  row->SetItemIcon(ItemType::FigurePose, pose.zr_package_id, pose.zr_pose_id);
  row->item_type = ItemType::FigurePose;
  row->item_id = pose.zr_package_id;
  row->item_id_param1 = pose.zr_pose_id;
  row->item_id_param2 = 0;
  row->cost = pose.GetCost(pose.zr_package_id);
  row->missing_zr_obj_data_list = pose.CheckMissingParts(pose.zr_package_id);
  row->is_getting = InventoryItem::OfUser().IsHaveItem(row->item_type, row->item_id, row->item_id_param1, 0);
  if (const auto release = master.FindReleaseItemDataByReleaseItemId(pose.release_item_id)) {
    row->release_item_id = pose.release_item_id;
    row->release_key_item_id = release->release_key_item_id;
    row->needs_release_item_num = release->needs_release_key_num;
  }
  return row;
}

RowPtr CreateUserRow(const ZRPose& pose, const std::string& figure_name, int package_id) {
  const auto row = std::make_shared<DataSelectScrollerData>();
  row->key = pose.GetUniqueName();
  row->name = row->text = pose._name;
  row->image_path = SlotFiles::GetImagePath(ZRObj::s_GetZRPosePath_User(figure_name, pose._slot_num));
  row->load_mode = Scroller::LOAD_MODE::app;
  row->cost = pose.GetCost(package_id);
  row->missing_zr_obj_data_list = pose._parts.CheckMissingParts(package_id);
  row->is_getting = true;
  return row;
}

RowPtr CreateEmptyRow(int slot_num) {
  const auto row = std::make_shared<DataSelectScrollerData>();
  const auto text = VekApp::Instance().GetTextData("スロット");
  row->slot_name_text = text->text + " " + std::to_string(slot_num);
  row->slot_name_text_font_name = text->font_name;
  row->is_slot_empty = true;
  row->image_path = "Style/Icon/plus";
  row->load_mode = Scroller::LOAD_MODE::resources;
  return row;
}

}  // namespace

TaskOf<std::string> PoseSelectDialog::Choose(Question question) {
  _question = std::move(question);
  _selected_pose.clear();
  _preset_tab->SetButtonFunc([this] { ShowList(true); });
  _user_tab->SetButtonFunc([this] { ShowList(false); });
  _scroller->_item_listener = [this](const Scroller::Row& row) {
    OnRowTap(static_cast<const DataSelectScrollerData&>(*row));
  };
  Owner().SetActive(true);
  ShowList(true);
  co_await Open();
  co_await Until{[this] { return IsEnd(); }};
  co_return _selected_pose;
}

void PoseSelectDialog::OnDisabled() {
  _scroller->Destroy();
}

// ---- Rows -------------------------------------------------------------------------------------

Scroller::Rows PoseSelectDialog::CreatePresetRows() const {
  const MDataMgr& master = MDataMgr::Instance();
  const auto rows = std::make_shared<std::vector<Scroller::Row>>();
  const auto package = master.GetMZRPackageModelMgr().GetFindData_byName(_question.figure_name);
  if (!package) return rows;
  for (const auto& pose : SortedForList(master.GetMZRPoseModelMgr().GetFindDataList(package->id))) {
    // The file may be missing.
    if (_question.figure && !_question.figure->GetZRPose_Preset(pose->name)) continue;
    rows->push_back(CreatePresetRow(*pose));
  }
  return rows;
}

Scroller::Rows PoseSelectDialog::CreateUserRows() const {
  const auto rows = std::make_shared<std::vector<Scroller::Row>>();
  const auto package = MDataMgr::Instance().GetMZRPackageModelMgr().GetFindData_byName(_question.figure_name);
  const ZRObj::PoseList poses = ZRObj::s_LoadPoseAll_User(_question.figure_name);
  for (int slot = 1; slot <= ProjectDefine::pose_data_slot_num; ++slot) {
    const auto pose = std::ranges::find(poses, slot, &ZRPose::_slot_num);
    const RowPtr row = pose == poses.end()
                           ? CreateEmptyRow(slot)
                           : CreateUserRow(**pose, _question.figure_name, package ? package->id : 0);
    row->slot_num = slot;
    rows->push_back(row);
  }
  return rows;
}

// Each time anew: what was unlocked in one list counts in the other.
void PoseSelectDialog::ShowList(bool is_preset) {
  _preset_tab->SetSelected(is_preset);
  _user_tab->SetSelected(!is_preset);
  _scroller->Startup(Scroller::SCROLL_MODE::vertical, is_preset ? CreatePresetRows() : CreateUserRows());
}

// ---- A choice ---------------------------------------------------------------------------------

void PoseSelectDialog::OnRowTap(const DataSelectScrollerData& row) {
  if (!row.is_getting) return Unlock(row);
  if (!_question.is_cost_fine(row.cost)) return;
  if (row.missing_zr_obj_data_list.empty()) return Take(row.key);
  _question.release_missing_item_dialog->ShowPartsReleaseDialogAtPoseSelection(
      row.missing_zr_obj_data_list,
      [this, pose = row.key](const std::vector<ResponseItemData>& items, bool should_execute) {
        _scroller->UpdateScrollerData_byMissingParts(items);
        if (should_execute) Take(pose);
      });
}

void PoseSelectDialog::Unlock(const DataSelectScrollerData& row) {
  const auto release = MDataMgr::Instance().FindReleaseItemDataByReleaseItemId(row.release_item_id);
  if (!release) return;
  const Action unlock = [this, id = release->release_item_data_id] {
    _question.release_item_dialog->Show(
        id, [this](const std::vector<ResponseItemData>& items) { _scroller->UpdateScrollData(items); });
  };
  if (row.missing_zr_obj_data_list.empty()) return unlock();
  _question.release_missing_item_dialog->ShowPartsReleaseDialogAtPoseRelease(
      row.missing_zr_obj_data_list, [this, unlock](const std::vector<ResponseItemData>& items) {
        _scroller->UpdateScrollerData_byMissingParts(items);
        unlock();
      });
}

void PoseSelectDialog::Take(const std::string& pose) {
  _selected_pose = pose;
  End();
}

// ---- On the page ------------------------------------------------------------------------------

Ref<PoseSelectDialog> EditPage::GetPoseSelectDialog() const {
  return Owner().Find("Dialog-PoseSelect_Canvas")->Get<PoseSelectDialog>();
}

TaskOf<std::string> EditPage::ChoosePose(std::string figure_name, Ref<ZRObj> figure) {
  return GetPoseSelectDialog()->Choose({.figure_name = std::move(figure_name),
                                        .figure = figure,
                                        .is_cost_fine =
                                            [this, figure](int cost) {
                                              return !IsEditMode_Diorama() ||
                                                     _edit_page_sub->IsCostFine(
                                                         COST_CHECK_TYPE::CHANGE_POSE,
                                                         cost - (figure ? figure->GetCost() : 0));
                                            },
                                        .release_item_dialog = _release_item_dialog,
                                        .release_missing_item_dialog = _release_missing_item_dialog});
}

Task EditPage::StartPoseSelectCorutine(Ref<ZRObj> figure, Action end_action) {
  figure->LoadPoseAll_User();
  _cam_view_ctrl->SetOperationEnabled(false);
  const std::string name = co_await ChoosePose(figure->GetZRPackageName(), figure);
  const ZRPose::Ptr pose = figure && !name.empty() ? figure->GetFindZRPose(name) : nullptr;
  if (pose) {
    if (IsEditMode_Diorama()) _edit_page_sub->AddBackupZRDioramaLog(false, false);
    _edit_page_sub->_zr_obj_pose_edit_extension->CancelCtrlPoint();
    if (!_pose_change_coroutine.IsRunning())
      _pose_change_coroutine =
          StartTask(figure->StartLoadChangePoseMotion(pose, POSE_CHANGE_SECONDS, [this, end_action] {
            _pose_change_coroutine = {};
            RecreateCtrlPointAll();
            Run(end_action);
            Singleton<WorkingDataService>::Instance().SaveTmpData();
          }));
  }
  co_await GetPoseSelectDialog()->Close();
  _edit_page_sub->UpdateCostDisplay();
  _cam_view_ctrl->SetOperationEnabled(true);
}

Task EditPage::StartCostOverDialogCoroutine(COST_CHECK_TYPE type, int cost_at_addition, int limit_cost,
                                            Action end_action) {
  const Ref<ClosableWindow> dialog = Owner().Find("Dialogs/Dialog-CostOver")->Get<ClosableWindow>();
  const Ref<SceneObject> views = dialog->Find("Dialog/CostOver/Views");
  const bool is_adding = type == COST_CHECK_TYPE::ADD_FIGURE || type == COST_CHECK_TYPE::ADD_DIORAMA_PARTS;
  views->Find("AddErrorDescription")->SetActive(is_adding);
  views->Find("ChangeErrorDescription")->SetActive(!is_adding);
  Util::SetUIText(views, "Cost/CostNum", Util::Format("{0} / {1}", cost_at_addition, limit_cost));
  dialog->Show();
  co_await Until{[dialog] { return !dialog->IsActive(); }};
  Run(end_action);
}

}  // namespace tovrik
