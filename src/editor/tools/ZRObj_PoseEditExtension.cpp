/*
 * Saves a figure's pose into a user slot and runs the dialog that changes its parts, on top of the
 * control points that it inherits. Saving with a question and saving into a free slot both end in
 * SaveInSlot, which writes picture and document, reloads the figure's poses, renews the work's log
 * and then uploads the document. These steps are coroutines, so the figure and the page may change
 * while one of them waits.
 */
#include "src/editor/tools/ZRObj_PoseEditExtension.h"

#include "engine/assets/Resources.h"
#include "engine/graphics/WorldRenderer.h"
#include "engine/ui/UiLayer.h"
#include "platform/Storage.h"
#include "src/core/ItemParam.h"
#include "src/core/Localization.h"
#include "src/editor/PartsSelectDialog.h"
#include "src/editor/tools/PoseSaveSlotDialog.h"
#include "src/figure/CamUtil.h"
#include "src/net/AnalysisLogData.h"
#include "src/ui/LightLoadingPanel.h"
#include "src/works/SlotFiles.h"
#include "src/works/ZRPoseService.h"

namespace tovrik {

ZRObj_PoseEditExtension::ZRObj_PoseEditExtension(EditedWork& work) : EditPart(work) {
  Startup(_page._vek_event_mgr);
}

void ZRObj_PoseEditExtension::Update() {
  SetShow(_page._is_show_ui);
  PoseCtrlPoints::Update();
}

// ---- Parts ------------------------------------------------------------------------------------

void ZRObj_PoseEditExtension::StartPartsSelectDlg() {
  // The flag stays set until the dialog's Edit returns, so a second request in the meantime does
  // nothing.
  if (_zr_obj && !_is_displaying_parts_selection_dialog) _page.StartTask(SelectParts(_zr_obj));
}

Task ZRObj_PoseEditExtension::SelectParts(Ref<ZRObj> figure) {
  _is_displaying_parts_selection_dialog = true;
  if (!_parts_select_dialog) {
    _parts_select_dialog = Resources::Load<Template>("EditPage/Dialog-PartsSelect_Canvas")
                               ->Instantiate<PartsSelectDialog>(_page.Owner());
    _parts_select_dialog->Get<UiLayer>()->_camera = _page._ui_camera;
  }
  // The callbacks hold this, so the extension has to outlive the dialog's Edit.
  PartsSelectDialog::Work work{.figure = figure,
                               .begin_change = [this] { _work.AddBackupZRDioramaLog(); },
                               .is_cost_fine =
                                   [this] {
                                     // Cost limits count in the diorama mode alone; in other modes
                                     // the check isn't even made.
                                     return !_page.IsEditMode_Diorama() ||
                                            _work.IsCostFine(EditPage::COST_CHECK_TYPE::CHANGE_PARTS, 0);
                                   },
                               .end_change =
                                   [this] {
                                     RecreateCtrlPointAll(false, true);
                                     _work.UpdateCostDisplay();
                                     OnChanged();
                                   },
                               .release_item_dialog = _page._release_item_dialog};
  co_await _parts_select_dialog->Edit(std::move(work));
  _is_displaying_parts_selection_dialog = false;
}

// ---- Saving -----------------------------------------------------------------------------------

namespace {

// A pose keeps the name that the user knows it by.
std::string GetNameToSave(const ZRObj& figure, int slot_num) {
  // The present pose's name goes before that of the slot's old content: a pose named "Jump" in
  // slot 2 that is saved in slot 5 is "Jump" there too. Without either, the name is the prefix and
  // the slot's number.
  if (figure._now_zr_pose && figure._now_zr_pose->_slot_num != -1) return figure._now_zr_pose->_name;
  if (const ZRPose::Ptr known = figure.GetUserZRPose_bySlotNum(slot_num)) return known->_name;
  return GetTextData("pose_name_prefix")->text + std::to_string(slot_num);
}

// All of the figure, however near the camera has gone to a part of it.
bool SavePicture(EditPage& page, const ZRObj& figure, const std::string& path) {
  constexpr float PART = 0.42f;  // of the view's height: the picture is cut from its middle
  Camera& camera = page.MainCamera();
  const Vec3 place = camera.Owner().Position();
  const float near = camera._near;
  // A photo that is looked at covers it all.
  const LayerMask seen = std::exchange(camera._culling_mask, 1u << figure.Owner().Layer());
  // Without bounds the picture is taken from where the camera is.
  if (const std::optional<Bounds> box = WorldRenderer::BoundsBelow(figure.Owner())) {
    const Vec3 size = box->Size();
    const float largest = std::max({size.x, size.y, size.z});
    const float distance = CamUtil::GetCalcFitCamDistance_Hei(camera, largest, PART);
    // Moving back along its own view keeps the camera's direction and puts the box's center in the
    // middle.
    camera.Owner().SetPosition(box->center - camera.Owner().Forward() * distance);
    // With a distance of 5 and a largest edge of 2 the near plane is at 3. No corner of the box is
    // farther from its center than 0.87 of that edge, so the figure itself isn't cut.
    camera._near = std::max(near, distance - largest);  // a wall may be in between
  }
  const bool is_saved = page.SaveThumbnail(path);
  // The result is held until here so that the camera gets its place, near plane and mask back
  // after a failure too.
  camera.Owner().SetPosition(place);
  camera._near = near;
  camera._culling_mask = seen;
  return is_saved;
}

// From slot 3 to 3 is an edit, from 3 to 5 a copy. A pose without a slot (-1) counts as new in an
// empty slot, and as a copy in a used one.
void AddSaveLog(const ZRObj& figure, int old_slot_num, int slot_num, bool is_used) {
  const std::string name = figure.GetZRPackageName() + "/" + figure.GetZRPosePath_User(slot_num);
  if (is_used || old_slot_num != -1)
    AnalysisLogData::Instance().AddLog(old_slot_num == slot_num ? "c_figure_edit" : "c_figure_copy",
                                       boost::json::object{{"name", name}});
  else
    AnalysisLogData::Instance().AddLog("c_figure_new");
}

}  // namespace

TaskOf<bool> ZRObj_PoseEditExtension::SavePoseData(Ref<ZRObj> figure) {
  if (!figure || _page._pose_save_slot_dialog->IsActive()) co_return false;
  const int old_slot_num = figure->_now_zr_pose ? figure->_now_zr_pose->_slot_num : -1;
  _page._pose_save_slot_dialog->_zr_obj = figure;
  const int slot_num = co_await _page._pose_save_slot_dialog->StartSaveDialog(old_slot_num);
  // The figure is tested again, as it may have gone while the dialog was open.
  if (slot_num == -1 || !figure) co_return false;
  const bool is_successful = co_await SaveInSlot(figure, slot_num);
  co_await PoseSaveSlotDialog::StartConfirmatioDialog(is_successful);
  co_return is_successful;
}

TaskOf<bool> ZRObj_PoseEditExtension::SaveInFreeSlot(Ref<ZRObj> figure) {
  const int slot_num = PoseSaveSlotDialog::FindFreeSlot(*figure);
  if (slot_num == -1) co_return false;
  co_return co_await SaveInSlot(figure, slot_num);
}

TaskOf<bool> ZRObj_PoseEditExtension::SaveInSlot(Ref<ZRObj> figure, int slot_num) {
  // Both the old slot and whether the new one is used are read before saving, because the reload
  // below changes what the figure would answer.
  const int old_slot_num = figure->_now_zr_pose ? figure->_now_zr_pose->_slot_num : -1;
  const bool is_used = static_cast<bool>(figure->GetUserZRPose_bySlotNum(slot_num));
  const std::string path = figure->GetZRPosePath_User(slot_num);
  const ZRPose::Ptr pose = figure->CreateZRPose(GetNameToSave(*figure, slot_num), slot_num);
  const bool is_successful = SlotFiles::Save(
      path, [this, &figure](const std::string& picture) { return SavePicture(_page, *figure, picture); },
      [&pose](const std::string& document) { return pose->Save(document); });
  if (is_successful) {
    // The reload comes first, so that the lookup finds the pose just written. As the present pose
    // then has this slot, the next save into it is logged as an edit.
    figure->LoadPoseAll_User();
    figure->_now_zr_pose = figure->GetUserZRPose_bySlotNum(slot_num);
    _work.SetPoseKept();
    _work.RenewZRDioramaLog(_work.CreateSnapshot());  // it has another name now
    // Nothing is left to go on with, also when the server is lost before it has the pose.
    if (_page.IsEditMode_Figure2()) WorkingDataService::Instance().SetupTmpSaveForFigurePose(_work);
    AddSaveLog(*figure, old_slot_num, slot_num, is_used);
    // What is uploaded is read back from the saved file. The upload has no say in the result: the
    // pose is in its slot by now.
    if (const auto text = platform::Storage::ReadFile(path)) {
      const LightLoadingPanel panel;
      ZRPoseService::ZRPoseUploadData upload{.item_type = ItemType::FigurePose,
                                             .item_id = figure->_zr_package->GetId(),
                                             .model = ZRPose::MODEL::Create_fromJsonStr(*text)};
      co_await ZRPoseService::Instance().Upload(std::move(upload));
    }
  }
  co_return is_successful;
}

}  // namespace tovrik
