/*
 * Runs the room's page from its parameters to its clearing away. StartFrame begins one coroutine
 * that finds out whose room it is, fetches or loads it, binds the controls and only then uncovers
 * the page. _is_view_mode, set near its beginning, decides between looking round and furnishing at
 * each later fork. From then on most buttons start their work through Do, which lets one run at a
 * time. DestroyFrame also has to cope with a page that was left before its room was loaded.
 */
#include "src/gallery/Gallery.h"

#include "engine/core/Answer.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "src/app/Footer.h"
#include "src/app/HomeParams.h"
#include "src/app/PrevScene.h"
#include "src/app/ResumeOtherWork.h"
#include "src/app/VekApp.h"
#include "src/app/tutorial/TutorialView.h"
#include "src/content/MDataMgr.h"
#include "src/core/FilledText.h"
#include "src/core/Localization.h"
#include "src/core/ProjectDefine.h"
#include "src/core/util/PlainText.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/UtilText.h"
#include "src/gallery/ArrangementObjIconList.h"
#include "src/gallery/GalleryLoadingView.h"
#include "src/gallery/GallerySaveDailog.h"
#include "src/gallery/GalleryUploadDialog.h"
#include "src/gallery/GalleryViewCamera.h"
#include "src/gallery/InteriorPartsChangeManager.h"
#include "src/gallery/ItemArrangementManager.h"
#include "src/net/AnalysisLogData.h"
#include "src/ui/LightLoadingPanel.h"
#include "src/ui/SimpleDialog.h"
#include "src/ui/UtilBinding.h"
#include "src/works/GalleryService.h"
#include "src/works/WorkParams.h"

namespace tovrik {

ENGINE_COMPONENT(Gallery)

void Gallery::OnPreStartFrame() {
  VekApp& app = VekApp::Instance();
  app.SetupSceneAppSystem(_ui_camera);
  app.SetupFooterCamera(_ui_camera);
}

void Gallery::StartFrame() {
  PageBase::StartFrame();
  // Goes on over many frames; the page counts as started only when the coroutine reaches
  // SetStartFrameCmp.
  StartTask(tmp_main_coroutine());
}

void Gallery::OnFrame() {
  PageBase::OnFrame();
  _tap_action.Update();
}

void Gallery::UpdateFrame() {
  PageBase::UpdateFrame();
  // Set anew each frame, so code that moves the point only has to change _cam_look_pos.
  _cam_look_pos_obj->SetPosition(_cam_look_pos);
  if (!IsViewCamera()) LookThroughWalls();
}

// ---- Beginning --------------------------------------------------------------------------------

Task Gallery::tmp_main_coroutine() {
  const auto params = GetParams<GalleryParams>();
  // Without a free slot this is -1, which BeginFurnishing looks for.
  _gallery_slot_id = params.GALLERY_SLOT_ID.value_or(GalleryService::GetFreeSlotId());
  _gallery_base_id = params.GALLERY_BASE_ID.value_or(1);
  _published_slot_id =
      params.PUBLISHED_SLOT_ID.value_or(GalleryService::Instance().GetSlotIdPublishedGallery());
  _target_user_id = params.TARGET_USER_ID.value_or(-1);
  _is_view_mode = _target_user_id != -1;
  std::string document_path = params.GALLERY_JSON_PATH.value_or("");
  // Work that was cut off is known by its path alone, so this is settled before the path can be
  // replaced below.
  const bool is_resumed = document_path == WorkingDataService::GetGalleryWorkDataPath();
  bool is_open = false;
  if (_is_view_mode)
    is_open = co_await FetchVisitedRoom();
  else
    is_open = co_await BeginFurnishing(is_resumed);
  if (!is_open) co_return;
  // Only now, as FetchVisitedRoom has put the slot for other users' rooms into _gallery_slot_id.
  // The base shown next may also have come from that download.
  if (_is_view_mode) document_path = GalleryService::GetGalleryDataPath(_gallery_slot_id);
  _loading_view->SetBase(_gallery_base_id);

  SetupView();
  _cam->_stage = Owner();  // which has no models: to draw half a room behind the cover only takes time
  co_await LoadRoom(document_path);
  _cam->_stage = nullptr;
  // After loading, because the actions use _gallery_data, which LoadRoom creates.
  BindControls();
  if (_is_view_mode)
    SetupGalleryViewMode();
  else
    SetupEditMode(is_resumed);
  co_await NextFrame{};
  // A guide may stand at an earlier page, and would lead there, away from what the user goes on with.
  if (!_is_view_mode && !is_resumed && !BeginTutorial()) co_return;

  _gallery_data->SetAddUndoAction([this] { UpdateUI_UndoRedo(); });
  // The history begins with the room as it was loaded. The action is set first, so it is in place
  // for this entry too.
  _gallery_data->AddUndoData();
  SetupViewCamera();
  VekApp::Instance().HideDarkLoadingPanel();
  VekApp::Instance().FadeInScene();
  _loading_view->Hide();
  SetStartFrameCmp();
}

TaskOf<bool> Gallery::FetchVisitedRoom() {
  _gallery_slot_id = GalleryService::OTHER_USER_GALLERY_SLOT_ID;
  _loading_view->Show(VisitTitle()->text);
  _gallery_base_id = co_await GalleryService::Instance().DownloadOtherGalleryData(_target_user_id);
  // A negative answer is a failure and stays in _gallery_base_id, where TellNoRoom reads it to
  // choose its text.
  if (_gallery_base_id >= 0) co_return true;
  _loading_view->Hide();
  co_await TellNoRoom();
  co_return false;
}

// False means that this page goes no further: either no slot is free, or the user went on with
// other work. Resumed work skips that question, being itself what is gone on with.
TaskOf<bool> Gallery::BeginFurnishing(bool is_resumed) {
  if (_gallery_slot_id == -1) {  // the user may make room there
    VekApp::Instance().LoadScene("gallery_select");
    co_return false;
  }
  if (!is_resumed) {
    const bool is_other_resumed = co_await ResumeOtherWork(_ui_canvas);
    if (is_other_resumed) co_return false;
  }
  _loading_view->Show("");
  co_return true;
}

void Gallery::SetupView() {
  _ui_off_canvas->SetActive(false);
  _obj_ctrl_panel_ui->Setup(*this, [this] { OnSelectPhoto(); });
  _cam_look_pos = _default_cam_look_pos;
  _cam_look_pos_obj->SetPosition(_cam_look_pos);
  _cam->Owner().SetPosition(_default_cam_pos);
  // The event manager is started before the tap action, which is handed it and is updated from
  // OnFrame.
  _vek_event_mgr.Startup();
  _tap_action.Startup(*_input_canvas, _vek_event_mgr);
  tmp_Init_TapAction();
}

bool Gallery::BeginTutorial() {
  StartTutorial(ProjectDefine::TutorialSceneNo::Gallery, _ui_camera);
  if (_tutorial_view) _tutorial_view->MoveSkipButton({0, -242});  // below what stands in the room
  const auto* const tutorials = VekApp::Instance().tutorial_manager();
  // Without a tutorial manager there is nothing that could lead away, so the page goes on.
  return tutorials == nullptr || !tutorials->IsTutorialSkipSceneLoad();
}

std::shared_ptr<LocalizationTextData> Gallery::VisitTitle() const {
  const std::string name = GetParams<GalleryParams>().TARGET_USER_NAME.value_or("");
  return FilledText("gallery_view_mode_header", {{"#NAME#", Util::PlainText(name)}});
}

Task Gallery::LoadRoom(std::string document_path) {
  const bool is_new = document_path.empty();
  _gallery_data = Owner().Add<GalleryData>();
  // What can't be read is an empty room of that slot.
  _gallery_data->gallery_name = "gallery" + std::to_string(_gallery_slot_id);
  // Slot and name are set before any loading, so they hold even if the document gives nothing.
  _gallery_data->slot_id = _gallery_slot_id;
  _gallery_data->Startup(_gallery_base_id, _room_obj, _gallery_items_base);
  _loading_view->SetRoom(_gallery_data);
  if (is_new) {
    co_await LoadDefaultInterior();
  } else {
    // Lives to the end of this block and so stays up for the whole of the load.
    const LightLoadingPanel panel;
    co_await _gallery_data->Load_GalleryData_IEnumerator(document_path);
  }
  if (_target_user_id < 1)
    AnalysisLogData::Instance().AddLog(is_new ? "c_gallery_edit_new" : "c_gallery_edit");
}

Task Gallery::LoadDefaultInterior() {
  const auto base = MDataMgr::Instance().GetMGalleryBaseModelMgr().Find(_gallery_base_id);
  // Without a base or a first interior the new room simply starts empty.
  if (!base || Util::IsBlank(base->default_obj_json)) co_return;
  const auto parts =
      ParseSavedRecord<std::vector<InteriorObjSaveData>>(base->default_obj_json, "A room's first interior");
  if (!parts) co_return;
  std::vector<Answer<>> loaded;
  for (const InteriorObjSaveData& part : *parts)
    _gallery_data->AddLoadInteriorObj(part.gallery_obj_id, loaded.emplace_back().Gives());
  // All parts are asked for before the first wait, so none waits for another to be requested. The
  // room isn't done until each has answered.
  for (const Answer<>& part : loaded) co_await part;
}

// The page stays dark behind it: whatever was pressed, as another failure may have put its own buttons there,
// it is left.
Task Gallery::TellNoRoom() {
  const char* const why = _gallery_base_id == GalleryService::TOO_LARGE
                              ? "gallery_too_large"
                              : "ギャラリーデータの取得に失敗しました。";
  ErrorDialog& dialog = VekApp::ShowErrorDialog(GetTextData(why), ErrorDialog::DialogType::TYPE_BUTTON_ONE,
                                                ErrorDialog::FadeType::TYPE_NONE);
  // The button does nothing itself; leaving comes after the answer, whichever button gave it.
  dialog.SetButton1(GetTextData("OK"), [] {});
  co_await dialog.WaitAnswer();
  // If something else is already leading away, a second scene isn't loaded over it.
  if (!VekApp::Instance().IsLeavingScene()) Leave();
}

void Gallery::Do(Task (Gallery::*what)()) {
  // What is asked for while other work runs is dropped, not queued: a tap on Save while a thing is
  // being added has to be made again.
  if (!_work.IsRunning()) _work = StartTask((this->*what)());
}

void Gallery::Leave() {
  // Furnishing leaves through Do, so the way back is also closed while other work runs. A visitor
  // goes at once.
  if (!_is_view_mode) return Do(&Gallery::BackToGallerySelected);
  // To the user, over the tab that was left.
  HomeParams params;
  const auto& visited = VekApp::Instance().PrevScene().List();
  // The parameters of the page before are kept only if it was Home, so its state comes back;
  // otherwise they start at their defaults. SHOW_USER is set either way.
  if (!visited.empty() && visited.back().scene_name == "Home")
    params = ParamsStr(visited.back().params_str).Read<HomeParams>();
  params.SHOW_USER = _target_user_id;
  VekApp::Instance().LoadScene("Home", ParamsStr::Write(params));
}

void Gallery::BindControls() {
  Footer& footer = *VekApp::Instance().Footer();
  footer._back_btn_act = [this] { Leave(); };
  footer.SetFooterMenuBtnEnabled(false);
  Util::SetButtonAct(_gallery_select_btn, [this] { Leave(); });
  Util::SetButtonAct(_add_obj_btn, [this] { Do(&Gallery::AddItem); });
  Util::SetButtonAct(_interior_parts_change_button, [this] { Do(&Gallery::ChangeInterior); });
  Util::SetButtonAct(_save_btn, [this] {
    // A second guard beside Do, which by itself would take a new tap as soon as the first save has
    // ended.
    if (!_save_pause.IsRunning()) Do(&Gallery::StartSave);
  });
  Util::SetButtonAct(_upload_btn, [this] { Do(&Gallery::Publish); });
  Util::SetButtonAct(_ui_off_btn, [this] { Do(&Gallery::StartUIOffMode); });
  // Undo and redo share one path and differ only in the step handed over.
  Util::SetButtonAct(_undo_btn, [this] { StepHistory(&GalleryData::OnUndoAction); });
  Util::SetButtonAct(_redo_btn, [this] { StepHistory(&GalleryData::OnRedoAction); });
  Util::SetButtonAct(_ui_layout_area_btn, [this] {
    _is_layout_area_visible = !_is_layout_area_visible;
    _gallery_data->SetVisible_LayoutArea(_is_layout_area_visible);
    _ui_layout_area_btn->Find("Chosen")->SetActive(_is_layout_area_visible);
  });
  // The mark is brought in line with the flag once here; after that each tap changes both
  // together.
  _ui_layout_area_btn->Find("Chosen")->SetActive(_is_layout_area_visible);
}

void Gallery::SetupGalleryViewMode() {
  // The flag is set along with the room, so that both say the same for a visitor.
  _is_layout_area_visible = false;
  _gallery_data->SetVisible_LayoutArea(false);
  _ui_edit_menu_obj->SetActive(false);
  _cam_look_pos_obj->SetActive(false);
  _view_mode_obj->SetActive(true);
  VekApp::LocalizationTableStringManager()->SetText(_view_mode_text, VisitTitle());
}

void Gallery::SetupEditMode(bool is_resumed) {
  _view_mode_obj->SetActive(false);
  // The strip gets its page only here. For a visitor it stays without one, and its marking of
  // icons then returns early.
  _arrangement_obj_icon_list->Startup(*this, _gallery_data);
  _gallery_data->UpdateUI_GalleryItemHitArea(nullptr);  // work that was cut off has all that was red
  UpdateCostDisplay(_gallery_data->GetCost());
  UpdateUI_Public();
  VekApp::Instance().Footer()->SetBackBtnEnabled(false);
  // Comes last, when the room is loaded and its display is up to date.
  WorkingDataService::Instance().SetupTmpSaveForGallery(*_gallery_data, is_resumed);
}

Ref<SceneObject> Gallery::FindTutorialGuidTargetObj(int script_no, const std::vector<std::string>&) {
  using enum ProjectDefine::TutorialScriptNo;
  // Each step of the guide points at the object of one button; for any other step there is none.
  switch (static_cast<ProjectDefine::TutorialScriptNo>(script_no)) {
    case GalleryBackSelectButtonGuid:
      return _gallery_select_btn->Owner();
    case GalleryUploadButtonGuid:
      return _upload_btn->Owner();
    case GallerySaveButtonGuid:
      return _save_btn->Owner();
    case GalleryAddItemButtonGuid:
      return _add_obj_btn->Owner();
    case GalleryInteriorPartsChangeButtonGuid:
      return _interior_parts_change_button->Owner();
    default:
      return nullptr;
  }
}

// ---- End --------------------------------------------------------------------------------------

// An error may have led away, in the middle of the work: then the next start asks for it.
void Gallery::DestroyFrame() {
  // There is no room if the page ended before LoadRoom, for instance on the way to the slot
  // selection. The selection is cancelled while its thing still exists.
  if (_gallery_data) {
    CancelSelectItem();
    _gallery_data->AllDeleteGalleryItem();
  }
  _arrangement_obj_icon_list->RemoveAll();
  PageBase::DestroyFrame();
  // A visit leaves only downloaded data behind, so the user's own work isn't touched.
  if (_is_view_mode) return GalleryService::DeleteGalleryDataOther();
  WorkingDataService& work = WorkingDataService::Instance();
  // Asked before Release. While work data is there the pictures stay, since that work may still
  // use them.
  if (!work.ExistsWorkData()) GalleryService::RemoveImgRedundantGallery(_gallery_slot_id);
  work.Release();
}

}  // namespace tovrik
