/*
 * Shows a photo and lets the user put stamps and an effect on it, with undo, templates and saving.
 * Setup binds the buttons and has to come first; StartPanel then sets the photo and runs tmp_main,
 * which opens the panel, waits for _is_end and puts things back. What is on screen lives in the
 * stamp and effect managers: CreateSnapshot reads it from them, and SetDecoration goes the other
 * way and rebuilds the view from a model. The undo log is a list of such snapshots, each taken
 * before a change.
 */
#include "src/editor/PhotoDecorationPanel.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiDrawing.h"
#include "engine/ui/UiLayer.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/content/ItemTables.h"
#include "src/content/MDataMgr.h"
#include "src/editor/EditPage_Sub_DioramaEdit.h"
#include "src/editor/WorldInfo.h"
#include "src/editor/tools/DioramaSaveCheckDialog.h"
#include "src/net/InventoryItem.h"
#include "src/photo/PhotoDecorationScroller.h"
#include "src/photo/PhotoEffectManager.h"
#include "src/photo/PhotoFillter.h"
#include "src/photo/SavePhotoDecorationDialog.h"
#include "src/photo/Stamp2CreateManager.h"
#include "src/photo/Stamp2EditManager.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/AspectMaskManager.h"
#include "src/ui/HalfSheet.h"
#include "src/ui/SimpleDialog.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(PhotoDecorationPanel)

PhotoDecorationPanel::PhotoDecorationPanel() = default;
PhotoDecorationPanel::~PhotoDecorationPanel() = default;

// ---- Its life ---------------------------------------------------------------------------------

void PhotoDecorationPanel::Setup(EditPage_Sub_DioramaEdit& sub, bool is_diorama_mode) {
  _sub = &sub;
  _is_diorama_mode = is_diorama_mode;
  // The flag that the managers pass makes no difference here, as the log finds out by comparing
  // whether there is anything new.
  const auto add_backup = [this](bool) { AddBackupZRPhotoDecorationLog(); };
  _stamp_edit_manager->Startup();
  _stamp_edit_manager->SetAddBackupLogAct(add_backup);
  _photo_effect_manager->SetAddBackupLogAct(add_backup);

  const auto start = [this](auto task) {
    return [this, task] { _sub->GetEditPage().StartTask((this->*task)()); };
  };
  Util::SetButtonAct(_layout_top_obj, "StampBtn", [this] { StartStampMode(); });
  Util::SetButtonAct(_layout_top_obj, "FilterBtn", [this] { StartEffectMode(); });
  Util::SetButtonAct(_layout_top_obj, "LoadBtn",
                     start(&PhotoDecorationPanel::StartSelectPhotoDecorationCoroutine));
  Util::SetButtonAct(_layout_top_obj, "SaveBtn",
                     start(&PhotoDecorationPanel::StartSavePhotoDecorationDataCoroutine));
  Util::SetButtonAct(_layout_top_obj, "ClearBtn", [this] { ClearDecoration(); });
  Util::SetButtonAct(_layout_top_obj, "OkBtn",
                     start(&PhotoDecorationPanel::StartSaveDecorationPhotoCoroutine));
  Util::SetButtonAct(_undo_btn, [this] { Undo(); });
  Util::SetButtonAct(_redo_btn, [this] { Redo(); });
  Util::SetButtonAct(_back_button, [this] {
    if (IsEnd())
      VekApp::Instance().Footer()->BackButtonProcessingCalling();  // of who saves a movie
    else
      OnBack();
  });
}

void PhotoDecorationPanel::StartPanel(std::shared_ptr<Texture> photo) {
  _photo_img->SetSprite(Sprite::Of(photo ? std::move(photo) : Texture::White()));
  // A filter that is still there from before goes on with the new photo.
  if (_photo_fillter) _photo_fillter->Attach(_photo_img);
  if (!_is_diorama_mode && _sub->_select_zr_obj)
    _world_info->SetData(*_sub->_select_zr_obj, [this] { StartNewDecoration(); });
  // An earlier run may still be waiting. Left alone, it would react to the same _is_end and take
  // down the panel a second time.
  _main_corutine.Stop();
  _main_corutine = _sub->GetEditPage().StartTask(tmp_main());
}

Task PhotoDecorationPanel::tmp_main() {
  _is_end = false;
  const Ref<AspectMaskManager> mask = _sub->GetEditPage()._aspect_mask_manager;
  Owner().SetActive(true);
  ShowSaveLayout(false);
  // The photo gets the panel's size once in each run. OnRectChanged leaves that size alone and
  // only scales, so what was laid out on the photo keeps its place there.
  _photo_obj->Rect().SetSize(Owner().Rect().Size());
  OnRectChanged();
  _stamp_edit_manager->ShowStampCanvas();
  _stamp_edit_manager->_stamp_create_manager->KeepScreen();
  // OnBack compares with this, so a decoration that was there from the start can be left without a
  // question.
  _kept_decoration = CreateSnapshot();
  // The mask's order is raised for this run only and goes back to 0 at its end.
  mask->SetSortingOrder(UiLayer::Of(*_picture_obj)->_order + 1);
  UpdatePhotoDecorationUndoUI();
  AndroidBackButtonMgr& back_key = VekApp::Instance().AndroidBackBtnMgr();
  back_key.AddBackBtnAct([this] { OnBack(); }, Owner());

  // Whoever taps the shutter twice means the shutter.
  _controls_group->_catches_touches = false;
  // Only touches are held off. The back key is registered already, and if it sets _is_end within
  // this half second, the wait below is over at once.
  co_await Seconds{0.5f};
  _controls_group->_catches_touches = true;

  co_await Until{[this] { return _is_end; }};
  back_key.RemoveBackBtnAct(Owner());
  _stamp_edit_manager->HideStampCanvas();
  _photo_img->SetSprite(nullptr);
  mask->SetSortingOrder(0);
  Owner().SetActive(false);
}

// When the screen is turned, photo and stamps fill the frame as they did before.
void PhotoDecorationPanel::OnRectChanged() {
  // Before the photo has a height, there is nothing to scale by, and the division below needs one.
  if (!_photo_obj || _photo_obj->Rect().Size().y <= 0) return;
  const auto height = [](const SceneObject& object) {
    return AspectMaskManager::PhotoSize(object.Rect().Size()).y;
  };
  // If PhotoSize gives a height of 900 for the size the photo started with and 600 for the panel
  // as it is now, the scale is 0.667. Right after tmp_main has set the size, both are equal and it
  // is 1.
  _photo_obj->SetLocalScale(Vec3(height(Owner()) / height(*_photo_obj)));
}

// Stamps and effects have their own way back while they are chosen.
void PhotoDecorationPanel::OnBack() {
  // An open save layout takes the step back first, and the panel stays. A photo with neither
  // stamps nor effect is left at once, even if it had some at the start, and so is one that still
  // equals what tmp_main kept. Otherwise the user is asked, and pressing again while the question
  // is open doesn't start a second one.
  if (_layout_save_obj->IsActiveSelf())
    _is_save_end = true;
  else if (!IsDecorated() || CreateSnapshot()->IsValEqual(*_kept_decoration))
    _is_end = true;
  else if (!_leave_dialog->IsActive())
    _sub->GetEditPage().StartTask(LeaveAfterQuestion());
}

// Borrows the save layout without running tmp_main, so nothing waits for _is_end here and
// CloseSaveCaptureMovie has to hide the panel itself.
void PhotoDecorationPanel::OpenSaveCaptureMovie() {
  _picture_obj->SetActive(false);
  _layout_top_obj->SetActive(false);
  _layout_header_obj->SetActive(false);
  _world_area_obj->SetActive(false);
  _layout_save_obj->SetActive(true);
  Owner().SetActive(true);
}

void PhotoDecorationPanel::CloseSaveCaptureMovie() {
  Owner().SetActive(false);
  ShowSaveLayout(false);
}

// ---- Stamps and effects -----------------------------------------------------------------------

// While the controls of a mode are there, its end leads back.
void PhotoDecorationPanel::SetModeControls(bool is_mode) {
  _layout_top_obj->SetActive(!is_mode);
  _world_area_obj->SetActive(!is_mode);
  _back_button->Owner().SetActive(!is_mode);
}

void PhotoDecorationPanel::StartStampMode() {
  SetModeControls(true);
  // UpdateView passes this on when it rebuilds the stamps, so that a restored decoration can be
  // edited further if the mode is still open.
  _is_stamp_edit_mode = true;
  _stamp_edit_manager->CreateStampList(nullptr, _sub->_photographing.GetWorldIdListTargetProcessingData());
  _stamp_edit_manager->StartEditView([this] {
    // The model gets the stamps only when the mode ends; until then they are just in the manager.
    TakeStamps(Decoration());
    _is_stamp_edit_mode = false;
    SetModeControls(false);
  });
}

void PhotoDecorationPanel::StartEffectMode() {
  SetModeControls(true);
  _photo_effect_manager->OpenListView([this](const PhotoEffectRow& row) { UpdatePhotoFilter(row); },
                                      [this] {
                                        // Each choice has already changed the filter on the photo;
                                        // the model learns the id only when the list closes.
                                        Decoration().select_photo_effect_id =
                                            _photo_effect_manager->GetSelectPhotoEffectId();
                                        SetModeControls(false);
                                      });
}

// The row may be null, as it is from UpdateView for an effect the user doesn't have, and Create
// has to return a filter for that as well, since it is attached without a check. The old filter is
// detached while the pointer still leads to it. The selection is set here too, because snapshots
// take the effect's id from the manager.
void PhotoDecorationPanel::UpdatePhotoFilter(const std::shared_ptr<const MPhotoEffectModel>& row) {
  if (_photo_fillter) _photo_fillter->Detach();
  _photo_fillter = PhotoFillter::Create(row);
  _photo_fillter->Attach(_photo_img);
  _photo_effect_manager->SetSelect(row);
}

// ---- The decoration ---------------------------------------------------------------------------

ZRPhotoDecorationModel& PhotoDecorationPanel::Decoration() {
  if (!_zr_photo_decoration_model)
    _zr_photo_decoration_model = std::make_shared<ZRPhotoDecorationModel>(ZRPhotoDecorationModel::Create());
  return *_zr_photo_decoration_model;
}

// Asks the managers and not the model, which lags behind while a mode is open.
bool PhotoDecorationPanel::IsDecorated() const {
  return _stamp_edit_manager->GetStampNum() > 0 || _photo_effect_manager->GetSelectPhotoEffectId() > 0;
}

void PhotoDecorationPanel::SetDecoration(DecorationPtr decoration) {
  _zr_photo_decoration_model = std::move(decoration);
  UpdateView();
}

void PhotoDecorationPanel::UpdateView() {
  _now_photo_decoration_name = _zr_photo_decoration_model->name;
  UpdatePhotoDecorationUndoUI();
  // The stamps are asked for on the present screen, which may differ from the one they were stored
  // with.
  const auto stamps =
      _zr_photo_decoration_model->GetStampsOn(_stamp_edit_manager->_stamp_create_manager->GetScreen());
  _stamp_edit_manager->CreateStampList(&stamps, _sub->_photographing.GetWorldIdListTargetProcessingData());
  _stamp_edit_manager->RestartEditView(_is_stamp_edit_mode);
  if (!_is_diorama_mode && _sub->_select_zr_obj)
    _world_info->RestoreWorld(*_sub->_select_zr_obj, _zr_photo_decoration_model->world_id);
  // Templates may be another account's.
  const int effect_id = _zr_photo_decoration_model->select_photo_effect_id;
  // Without ownership the row is null, so the template's stamps are still shown, just without its
  // effect.
  const bool is_owned = InventoryItem::OfUser().IsHaveItem(ItemType::PhotoEffect, effect_id, 0, 0);
  UpdatePhotoFilter(is_owned ? MDataMgr::Instance().GetMPhotoEffectModelMgr().Find(effect_id) : nullptr);
}

void PhotoDecorationPanel::StartNewDecoration() {
  SetDecoration(std::make_shared<ZRPhotoDecorationModel>(ZRPhotoDecorationModel::Create()));
}

void PhotoDecorationPanel::ClearDecoration() {
  if (_backup_log_list.empty()) return;
  // This has to come before the clearing, as it is what lets Undo bring the decoration back.
  AddBackupZRPhotoDecorationLog();
  StartNewDecoration();
}

// ---- The undo log -----------------------------------------------------------------------------

void PhotoDecorationPanel::TakeStamps(ZRPhotoDecorationModel& decoration) const {
  decoration.i_stamp_model_list = _stamp_edit_manager->CreateIStampList();
  // Stamps and screen are stored together, because GetStampsOn later has to give them for another
  // one.
  decoration.stamp_screen = _stamp_edit_manager->_stamp_create_manager->GetScreen();
}

PhotoDecorationPanel::DecorationPtr PhotoDecorationPanel::CreateSnapshot() const {
  const auto now = std::make_shared<ZRPhotoDecorationModel>(ZRPhotoDecorationModel::Create());
  now->name = _now_photo_decoration_name;
  TakeStamps(*now);
  // Read from the manager, so a choice that the open list hasn't yet handed to the model is
  // included.
  now->select_photo_effect_id = _photo_effect_manager->GetSelectPhotoEffectId();
  return now;
}

bool PhotoDecorationPanel::IsAddBackup(const ZRPhotoDecorationModel& snapshot) const {
  return _backup_log_list.empty() || !snapshot.IsValEqual(*_backup_log_list.back());
}

void PhotoDecorationPanel::AddBackupZRPhotoDecorationLog() {
  // Drops the entry that is shown and all after it; the snapshot below then puts the present state
  // back. With A, B and C in the log and B shown, the index is 1: A stays, B is added again, C can
  // no longer be redone, and the index becomes 2.
  _backup_log_list.resize(std::min(_backup_log_index, _backup_log_list.size()));
  const DecorationPtr now = CreateSnapshot();
  if (IsAddBackup(*now)) _backup_log_list.push_back(now);
  // An index equal to the size means that the view is ahead of the log; a smaller one is the entry
  // that is shown.
  _backup_log_index = _backup_log_list.size();
  UpdatePhotoDecorationUndoUI();
}

void PhotoDecorationPanel::ClearBackupZRPhotoDecorationLog() {
  _backup_log_list.clear();
  _backup_log_index = 0;
  UpdatePhotoDecorationUndoUI();
}

void PhotoDecorationPanel::Undo() {
  // With A and B in the log and a new state C on screen, C is added, the index goes from 3 to 2
  // and then to 1, and B is shown. If the screen still equals B, nothing is added and the index
  // goes from 2 to 0, so that A is shown and the tap isn't wasted on an equal state.
  if (_backup_log_index == _backup_log_list.size()) {
    AddBackupZRPhotoDecorationLog();  // so that redoing leads back here
    --_backup_log_index;
  }
  if (_backup_log_index > 0) --_backup_log_index;
  SetDecoration(_backup_log_list[_backup_log_index]);
}

void PhotoDecorationPanel::Redo() {
  // Covers the last entry as well as a view that is ahead of the log, where there is nothing to go
  // forward to.
  if (_backup_log_index + 1 >= _backup_log_list.size()) return;
  SetDecoration(_backup_log_list[++_backup_log_index]);
}

void PhotoDecorationPanel::UpdatePhotoDecorationUndoUI() {
  _undo_btn->SetInteractable(_backup_log_index > 0);
  // One is added to the index rather than taken from the size, which is unsigned and would wrap
  // around for an empty log.
  _redo_btn->SetInteractable(_backup_log_index + 1 < _backup_log_list.size());
}

}  // namespace tovrik
