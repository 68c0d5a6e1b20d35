/*
 * Films the editor's scene with a watermark and hands the finished movie to the save dialog.
 * SetData comes first, since filming needs its backup object. StartCapture begins the film and
 * then changes the screen; StopCapture ends the film, but the work is over when the capture
 * reports the file as written and EndCall runs. Until then _is_capture_recoding stays true and no
 * new film can start. OpenSaveDialog offers the movie to the device or the album, and leaving it
 * restores the screen.
 */
#include "src/editor/CaptureManager.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/text/WorldText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/video/MovieCapture.h"
#include "src/app/VekApp.h"
#include "src/core/util/TimeUtil.h"
#include "src/core/util/UtilFile.h"
#include "src/editor/PhotoDecorationPanel.h"
#include "src/editor/tools/DioramaSaveCheckDialog.h"
#include "src/figure/Screenshot.h"
#include "src/missions/MissionService.h"
#include "src/photo/SaveMovieManager.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/widgets/TouchEffectManager.h"

namespace tovrik {

ENGINE_COMPONENT(TimerView)
ENGINE_COMPONENT(CamViewSimple)
ENGINE_COMPONENT(CaptureWaterMarkView)
ENGINE_COMPONENT(CaptureManager)

namespace {

constexpr const char* EXTENSION = ".mp4";

}  // namespace

// ---- The timer --------------------------------------------------------------------------------

void TimerView::StartTaimer(Action callback) {
  _callback = std::move(callback);
  _is_time_count = true;
  _is_time_end = false;
  _delta_time = 0;
  UpdateText();
}

// The flag and the action are taken out before the action runs, so it runs once, and it may start
// the timer again.
void TimerView::StopTaimer() {
  if (!std::exchange(_is_time_count, false)) return;
  _is_time_end = false;
  _delta_time = 0;
  Run(std::exchange(_callback, nullptr));
}

void TimerView::OnFrame() {
  if (!_is_time_count) return;
  // The limit was reached in the frame before, so the full time has been on the screen for one
  // frame when the count ends.
  if (_is_time_end) return StopTaimer();
  // Taken from the film and not summed up from frames, so the text tells how long the movie is.
  _delta_time = std::min(_film->Seconds(), _limit_second);
  _is_time_end = _delta_time >= _limit_second;
  UpdateText();
}

void TimerView::UpdateText() {
  _timer_text->SetText(TimeUtil::ToMinutesText(TimeUtil::ToWholeSeconds(static_cast<double>(_delta_time))));
}

// ---- The watermark ----------------------------------------------------------------------------

void CamViewSimple::Startup(Ref<Camera> target_cam, Ref<Camera> ui_cam) {
  _target_cam = target_cam;
  _ui_cam = ui_cam;
  UpdatePos();
}

void CamViewSimple::OnFrame() {
  if (_target_cam) UpdatePos();
}

// The place comes from the UI camera; the target camera just decides whether OnFrame keeps it up
// to date.
void CamViewSimple::UpdatePos() {
  Owner().SetPosition(_ui_cam->ViewportToWorld(Vec3(_pos, 1)));
}

void CaptureWaterMarkView::SetupWaterMark(Ref<Camera> target_cam, Ref<Camera> ui_cam) {
  for (const Ref<CamViewSimple>& anchor : {_cam_view_water_mark, _cam_view_copylight})
    anchor->Startup(target_cam, ui_cam);
  Hide();
}

void CaptureWaterMarkView::SetWaterMarkScaleRate(float x, float y) {
  for (const Ref<CamViewSimple>& anchor : {_cam_view_water_mark, _cam_view_copylight})
    anchor->Owner().SetLocalScale({x, y, anchor->Owner().LocalScale().z});
}

void CaptureWaterMarkView::ShowWaterMark(const std::string& copyright_text) {
  _water_mark_image->_sprite = Resources::Load<Sprite>("LogoAndCopyright/Logo1");
  // Drops the line breaks at the end. If nothing else is there, npos + 1 wraps to 0 and the text
  // is empty.
  _copyright_text->_text = copyright_text.substr(0, copyright_text.find_last_not_of('\n') + 1);
  _copyright_text->Owner().SetActive(!copyright_text.empty());
  Owner().SetActive(true);

  constexpr float EDGE = 0.12f;
  // Goes before the measuring below, because it can change the scale of the text.
  FitBesideLogo(EDGE);
  const Bounds box = _copyright_text->WorldBounds();
  const Vec3 scale = _copyright_text->Owner().Scale();
  // From world units into those of the text, in which the plate behind it is placed.
  const Vec3 middle = (box.center - _copyright_text->Owner().Position()) / scale;
  // Extents are half sizes, hence the 2; the edge is added on both sides.
  const Vec3 size = box.extents * 2.0f / scale + EDGE * 2;
  _copyright_back->_sprite = Sprite::Of(Texture::White());
  _copyright_back->Owner().SetLocalPosition({middle.x, middle.y, 0.1f});  // behind it
  _copyright_back->Owner().SetLocalScale(Vec3(size.x, size.y, 1) /
                                         Vec3(SpriteRenderer::UNITS, SpriteRenderer::UNITS, 1));
}

void CaptureWaterMarkView::FitBesideLogo(float edge) {
  SceneObject& text = _copyright_text->Owner();
  // Back to full size first, or the shrinking for an earlier text would count in the measuring.
  text.SetLocalScale(Vec3(1));
  const Bounds logo = _water_mark_image->WorldBounds();
  const float room = logo.center.x - logo.extents.x - text.Position().x - 2 * edge * text.Scale().x;
  const float width = _copyright_text->WorldBounds().extents.x * 2;
  // A text 6 wide with room for 4.5 is scaled to 0.75; one that fits keeps its size.
  if (width > room) text.SetLocalScale(Vec3(room / width));
}

void CaptureWaterMarkView::Hide() {
  Owner().SetActive(false);
  _copyright_text->_text.clear();
}

// ---- Filming ----------------------------------------------------------------------------------

CaptureManager::Size CaptureManager::SizeFor(Vec2 screen) {
  constexpr float LARGEST_WIDTH = 600, LARGEST_HEIGHT = 750, SHAPE = 5.0f / 4;
  const bool is_wide = screen.x > screen.y;
  const float too_large = is_wide ? screen.x / LARGEST_WIDTH : screen.y / LARGEST_HEIGHT;
  screen /= std::max(too_large, 1.0f);
  const Vec2 movie = is_wide ? Vec2(screen.x, screen.x * SHAPE) : Vec2(screen.y / SHAPE, screen.y);
  // Both sides come out even: 601 becomes 602.
  const auto even = [](float side) { return static_cast<int>(std::lround(side / 2)) * 2; };
  return {even(movie.x), even(movie.y), screen / movie};
}

// The backup object is kept as a plain pointer, so it must outlive the filming and the save
// dialog.
void CaptureManager::SetData(ObjActiveBackup& oab, Action start_action, Action end_action) {
  _oab = &oab;
  _capture_start_callback = std::move(start_action);
  _capture_end_callback = std::move(end_action);
  _capture->Written.Set([this](const std::string&, bool) { EndCall(); });
  SetCallbackCaptureStart([this] { StartCapture(); });
  Util::SetButtonAct(_capture_stop_button, [this] {
    constexpr float DOUBLE_TAP = 0.5f;  // it stands where the start button was
    if (_capture->Seconds() > DOUBLE_TAP) StopCapture();
  });
  ShowButtons(true, false, false);
  _timer_view->_film = _capture;
  _timer_view->Hide();
}

void CaptureManager::SetupWaterMark(Ref<Camera> target_cam, Ref<Camera> ui_cam) {
  _capture_water_mark_view->SetupWaterMark(target_cam, ui_cam);
}

// Call it after SetData, which binds the same button to StartCapture.
void CaptureManager::SetCallbackCaptureStart(Action action) {
  Util::SetButtonAct(_capture_start_button, std::move(action));
}

// Timer and film get the same limit, so that the time shown stops where the movie does.
void CaptureManager::SetLimitTimeForSecond(int seconds) {
  _timer_view->SetLimitTimeForSecond(static_cast<float>(seconds));
  _capture->_longest = static_cast<float>(seconds);
}

// Callers pass true for one of the three, as the buttons take turns.
void CaptureManager::ShowButtons(bool is_start, bool is_stop, bool is_disabled) {
  _capture_start_button->Owner().SetActive(is_start);
  _capture_stop_button->Owner().SetActive(is_stop);
  _capture_start_button_disable->SetActive(is_disabled);
}

bool CaptureManager::StartCapture() {
  const VekApp& app = VekApp::Instance();
  const std::string path = Screenshot::GetMovieTmpFilePath("MovieCapture.mp4");
  std::error_code error;
  // With the error code it doesn't throw; whether filming can start is left to Begin.
  std::filesystem::create_directories(Screenshot::GetMovieTmpFolderPath(), error);
  const Size size = SizeFor(Renderer::ScreenSize());
  // Nothing on the screen has changed yet, so a failed start needs no undoing. The flag is tested
  // first, so Begin isn't called while a film is running or being written.
  if (_is_capture_recoding || !_capture->Begin(path, size.width, size.height)) return false;
  app.TouchEffectManager()->SetEnableEfect(false);
  ShowButtons(false, true, false);
  for (const Ref<SceneObject>& obj : _active_object_list) _oab->AddBackupAndSetActive(obj, true);
  for (const Ref<SceneObject>& obj : _not_active_object_list)
    if (obj) _oab->AddBackupAndSetActive(obj, false);
  // Hidden through the backup too, so that Restore brings the footer back with the rest.
  _oab->AddBackupAndSetActive(app.FooterObj(), false);
  _timer_view->Show();
  // Without an action: the timer just shows the time here, and the end of the film comes through
  // Written.
  _timer_view->StartTaimer(nullptr);
  _is_capture_recoding = true;
  // Has to come before ShowWaterMark, which measures logo and text in world units.
  _capture_water_mark_view->SetWaterMarkScaleRate(size.water_mark_rate.x, size.water_mark_rate.y);
  _capture_water_mark_view->ShowWaterMark(_copyright_text);
  Run(_capture_start_callback);
  return true;
}

// Can run twice for one film, from the button and again from EndCall, so its steps must bear
// repeating. The flag is left alone, since the movie isn't written yet.
void CaptureManager::StopCapture() {
  if (!_is_capture_recoding) return;
  VekApp::Instance().TouchEffectManager()->SetEnableEfect(true);
  ShowButtons(false, false, true);
  _capture->End();
  _timer_view->Hide();
  _timer_view->StopTaimer();
}

void CaptureManager::EndCall() {
  if (!_is_capture_recoding) return;
  // For a film that ended without the stop button. It must come before the flag is cleared, or it
  // would return at once.
  StopCapture();
  _is_capture_recoding = false;
  _capture_water_mark_view->Hide();
  Run(_capture_end_callback);
}

const std::string& CaptureManager::GetCaptuerLastFilePath() const {
  return _capture->LastPath();
}

// ---- What becomes of the movie ----------------------------------------------------------------

void CaptureManager::OpenSaveDialog(
    std::function<void(bool is_save, bool is_album_save, bool is_successful)> save_action,
    Action share_action) {
  ShowButtons(true, false, false);
  // Made once, so the copies on the device and in the album have the same name.
  const std::string base_name = Screenshot::CreatePhotoName();
  const auto save_to_device = [this, base_name, save_action](const std::function<void(bool)>& on_end) {
    VekApp::SaveMovieToDevice_Path(GetCaptuerLastFilePath(), base_name + EXTENSION,
                                   [save_action, on_end](bool is_successful) {
                                     on_end(is_successful);
                                     save_action(true, false, is_successful);
                                   });
  };
  const auto save_to_album = [this, base_name, save_action](const std::function<void(bool)>& on_end) {
    // Done before on_end is called and before this returns, which LeaveAfterQuestion relies on.
    const bool is_successful = SaveToAlbum(base_name);
    on_end(is_successful);
    save_action(true, true, is_successful);
  };
  const Action leave = [this, save_action] {
    _save_movie_manager->Hide();
    save_action(false, false, false);
    _oab->Restore();
  };
  const auto cancel = [this, save_to_album, leave] {
    if (!_save_movie_manager->IsActive() || _leave_dialog->IsActive())
      return;  // two ways back, tapped at once
    if (_save_movie_manager->IsUnsaved())
      StartTask(LeaveAfterQuestion(save_to_album, leave));
    else
      leave();
  };
  _save_movie_manager->OpenDialog(GetCaptuerLastFilePath(), save_to_device, save_to_album,
                                  std::move(share_action), cancel);
}

// The next movie takes this one's place.
Task CaptureManager::LeaveAfterQuestion(std::function<void(std::function<void(bool is_saved)>)> save,
                                        Action leave) {
  using enum DioramaSaveCheckDialog::ANSWER;
  const auto answer = co_await _leave_dialog->StartDialog();
  // Any answer but these two stays in the save dialog, and so does a save that failed.
  bool may_leave = answer == NOT_SAVE;
  // The callback writes to a local variable, so save must call it before it returns.
  if (answer == SAVE) save([&may_leave](bool is_saved) { may_leave = is_saved; });
  if (may_leave) leave();
}

// All of its files, or none: without the movie, which comes last, the next start removes the others.
bool CaptureManager::SaveToAlbum(const std::string& base_name) const {
  const std::string movie_path = Screenshot::GetFilePath(base_name + EXTENSION);
  const auto picture = _save_movie_manager->CopyThumbnailTexture();
  // Stops at the first step that fails, so a missing thumbnail means that no file is written.
  const bool is_saved = picture && _photo_decoration_panel->CreateAndSavePhotoDataFile(movie_path) &&
                        _photo_decoration_panel->CreateThumbnailTexture(base_name, *picture, false) &&
                        VekApp::SaveMovieToApp_Path(GetCaptuerLastFilePath(), base_name + EXTENSION);
  if (is_saved) {
    // Counted only when all the files are there.
    for (const char* counter : {"ZR_EDIT_MOVIE_SAVE", "ZR_EDIT_MOVIE_SAVE_DAILY"})
      MissionService::Instance().AddMissionCnt(counter, 1);
  } else {
    // Some of these may not have been written, depending on the step that failed.
    for (const std::string& path : {movie_path, Screenshot::GetPhotographingDataFilePath(base_name),
                                    Screenshot::GetPhotographingThumbnailFilePath(base_name)})
      Util::DeleteFile(path);
  }
  return is_saved;
}

}  // namespace tovrik
