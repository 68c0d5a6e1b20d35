/*
 * Lets the user pick a pose from two lists, the figure's presets and the user's own, and applies
 * it to the figure on the page. Choose keeps the question, fills the list and waits; a tapped row
 * is unlocked, refused for its cost or taken, and taking it stores the name and ends the wait.
 * EditPage builds the question and, in StartPoseSelectCorutine, turns the returned name into an
 * undoable pose change. Choose leaves the sheet open, so its caller has to close it.
 */
#include "src/editor/PoseSelectDialog.h"

#include "engine/core/ComponentType.h"
#include "src/app/VekApp.h"
#include "src/content/MDataMgr.h"
#include "src/core/util/ModeScope.h"
#include "src/core/util/UtilText.h"
#include "src/economy/ShopTagButton.h"
#include "src/editor/EditPage_Sub_DioramaEdit.h"
#include "src/editor/tools/CamViewCtrl.h"
#include "src/figure/ZRObj.h"
#include "src/ui/ClosableWindow.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(PoseSelectDialog)

static constexpr float POSE_CHANGE_SECONDS = 0.5f;

TaskOf<std::string> PoseSelectDialog::Choose(Question question) {
  _question = std::move(question);
  // Cleared for each question, so that ending the sheet without a choice returns an empty name and
  // not the last one.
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

// The rows live only as long as the sheet is switched on; ShowList creates them again.
void PoseSelectDialog::OnDisabled() {
  _scroller->Destroy();
}

// ---- Rows -------------------------------------------------------------------------------------

Scroller::Rows PoseSelectDialog::CreatePresetRows() const {
  const MDataMgr& master = MDataMgr::Instance();
  const auto rows = std::make_shared<std::vector<Scroller::Row>>();
  // A figure name without a package gives an empty list, not an error.
  const auto package = master.GetMZRPackageModelMgr().GetFindData_byName(_question.figure_name);
  if (!package) return rows;
  for (const auto& pose : SortedForList(master.GetMZRPoseModelMgr().GetFindDataList(package->id))) {
    // The file may be missing.
    if (_question.figure && !_question.figure->GetZRPose_Preset(pose->name)) continue;
    const auto row = std::make_shared<DataSelectScrollerData>();
    row->SetPose(*pose);
    rows->push_back(row);
  }
  return rows;
}

// Each time anew: what was unlocked in one list counts in the other.
void PoseSelectDialog::ShowList(bool is_preset) {
  _preset_tab->SetSelected(is_preset);
  _user_tab->SetSelected(!is_preset);
  _scroller->Startup(
      Scroller::SCROLL_MODE::vertical,
      is_preset ? CreatePresetRows() : PoseSelectScroller::CreateUserRows(_question.figure_name));
}

// ---- A choice ---------------------------------------------------------------------------------

void PoseSelectDialog::OnRowTap(const DataSelectScrollerData& row) {
  // Three cases. A pose that isn't unlocked yet leads to unlocking and is not chosen by this tap.
  // An unlocked one within the cost is taken. For one that costs too much nothing more happens
  // here, as is_cost_fine has told the user. The key is copied, since the row may be gone when the
  // callback runs.
  if (!row.is_getting)
    _scroller->Unlock(row, _question.release_item_dialog, _question.release_missing_item_dialog);
  else if (_question.is_cost_fine(row.cost))
    _scroller->Take(row, _question.release_missing_item_dialog, [this, pose = row.key] { Take(pose); });
}

void PoseSelectDialog::Take(const std::string& pose) {
  // Stored before End, because Choose returns it as soon as the sheet counts as ended.
  _selected_pose = pose;
  End();
}

// ---- On the page ------------------------------------------------------------------------------

Ref<PoseSelectDialog> EditPage::GetPoseSelectDialog() const {
  return Owner().Find("Dialog-PoseSelect_Canvas")->Get<PoseSelectDialog>();
}

TaskOf<std::string> EditPage::ChoosePose(std::string figure_name, Ref<ZRObj> replaced) {
  // Compared before figure_name is moved away below. Only a figure of the same package can tell
  // which preset files exist; when another figure is to take its place, none is passed and that
  // check is skipped.
  const bool is_same = replaced && replaced->GetZRPackageName() == figure_name;
  return GetPoseSelectDialog()->Choose({.figure_name = std::move(figure_name),
                                        .figure = is_same ? replaced : nullptr,
                                        .is_cost_fine =
                                            [this, replaced](int cost) {
                                              // Costs limit only the diorama mode; elsewhere each
                                              // pose passes.
                                              return !IsEditMode_Diorama() ||
                                                     _edit_page_sub->IsExchangeFine(
                                                         COST_CHECK_TYPE::CHANGE_POSE, replaced, cost);
                                            },
                                        .release_item_dialog = _release_item_dialog,
                                        .release_missing_item_dialog = _release_missing_item_dialog});
}

Task EditPage::StartPoseSelectCorutine(Ref<ZRObj> figure, Action end_action) {
  const Ref<SceneObject> sheet = GetPoseSelectDialog()->Owner();
  // A sheet that is already open means a choice is under way, so a second call returns before it
  // touches anything.
  if (sheet->IsActiveSelf()) co_return;
  // Loaded ahead of the choice, so that the chosen name can be looked up among the figure's poses
  // afterwards.
  figure->LoadPoseAll_User();
  // The scope lasts until the coroutine ends, and its action then refreshes the cost and gives the
  // camera back, whether or not a pose was chosen.
  ModeScope mode(*this, [this] {
    _edit_page_sub->UpdateCostDisplay();
    _cam_view_ctrl->SetOperationEnabled(true);
  });
  for (const Ref<SceneObject>& obj : {sheet, VekApp::Instance().FooterObj()}) mode.AddBackup(obj);
  _cam_view_ctrl->SetOperationEnabled(false);
  const std::string name = co_await ChoosePose(figure->GetZRPackageName(), figure);
  // The figure may have been removed while the sheet was open, so it is tested again. No figure,
  // no name or an unknown name all lead to no change.
  const ZRPose::Ptr pose = figure && !name.empty() ? figure->GetFindZRPose(name) : nullptr;
  if (pose) {
    // The log entry has to precede the change, or undo would have nothing to return to.
    _edit_page_sub->AddBackupZRDioramaLog();
    _edit_page_sub->_zr_obj_pose_edit_extension.CancelCtrlPoint();
    if (!_pose_change_coroutine.IsRunning())
      _pose_change_coroutine = StartTask(
          figure->StartLoadChangePoseMotion(pose, POSE_CHANGE_SECONDS, [this, figure, pose, end_action] {
            // The change is over when this runs, and the handle is released first. The end action
            // belongs to a finished change: without a choice it doesn't run.
            _pose_change_coroutine = {};
            // Undone meanwhile, it has one that may be in no list.
            if (figure && figure->_now_zr_pose == pose) _edit_page_sub->SetPoseKept();
            RecreateCtrlPointAll();
            Run(end_action);
            WorkingDataService::Instance().SaveTmpData();
          }));
  }
  co_await GetPoseSelectDialog()->Close();
}

// Only adding a figure or a part shows the text about adding; other checks show the one about
// changing. The action runs once the dialog is closed.
Task EditPage::StartCostOverDialogCoroutine(COST_CHECK_TYPE type, int cost_at_addition, int limit_cost,
                                            Action end_action) {
  const Ref<ClosableWindow> dialog = Owner().Find("Dialogs/Dialog-CostOver")->Get<ClosableWindow>();
  const Ref<SceneObject> views = dialog->Find("Dialog/CostOver/Views");
  const bool is_adding = type == COST_CHECK_TYPE::ADD_FIGURE || type == COST_CHECK_TYPE::ADD_DIORAMA_PARTS;
  views->Find("AddErrorDescription")->SetActive(is_adding);
  views->Find("ChangeErrorDescription")->SetActive(!is_adding);
  // With 120 needed and 100 allowed it reads "120 / 100".
  Util::SetUIText(views, "Cost/CostNum", Util::Format("{0} / {1}", cost_at_addition, limit_cost));
  dialog->Show();
  co_await Until{[&dialog] { return !dialog->IsActive(); }};
  Run(end_action);
}

}  // namespace tovrik
