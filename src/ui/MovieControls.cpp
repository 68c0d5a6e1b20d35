/*
 * Drives a video player with buttons, a slider and a time text, and silences the app's music
 * meanwhile. SetData opens a movie; the player's callbacks then report the first picture, a
 * failure or the end, and EndSetup passes the first two on to the caller. The two kinds of player
 * differ in how the slider seeks, which picture serves as thumbnail and where a finished movie is
 * left.
 */
#include "src/ui/MovieControls.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/video/VideoPlayer.h"
#include "src/core/AppSettingData.h"
#include "src/core/util/TimeUtil.h"
#include "src/ui/SoundManager.h"
#include "src/ui/UtilBinding.h"

#include <algorithm>
#include <cmath>

namespace tovrik {

ENGINE_COMPONENT_BASE(MovieControls)
ENGINE_COMPONENT(KitVideoPlayer)
ENGINE_COMPONENT(MoviePlayer)

Task MovieControls::SetData(std::string movie_path, Action end_action) {
  return Open(this, std::move(movie_path), std::move(end_action));
}

// Static and with a Ref, because the task can outlive the component: after each wait self is
// checked before it is used.
Task MovieControls::Open(Ref<MovieControls> self, std::string movie_path, Action end_action) {
  self->Initialize();
  self->Owner().SetActive(true);
  self->_seek_slider->SetValueQuietly(0);
  // Each opening has its number. Another SetData or OnDisabled raises the counter, so an older
  // task sees after its wait that it is out of date and leaves the newer state alone.
  const int opening = ++self->_opening;
  co_await NextFrame{};
  if (!self || opening != self->_opening) co_return;
  self->_end_setup_callback = std::move(end_action);
  self->_movie_state = MovieState::Stop;
  self->_is_end_play = true;
  self->_loading_obj->SetActive(true);
  self->UpdateButton();
  const bool is_opened = co_await self->_media_player->Open(std::move(movie_path));
  // Only failure is told here. Success waits for FirstPictureReady, as an opened movie has nothing
  // to show yet.
  if (self && opening == self->_opening && !is_opened) self->EndSetup(false);
}

void MovieControls::Initialize() {
  IsFileEerror = false;
  // The handlers are bound once, while the error flag above is cleared for each movie.
  if (std::exchange(_is_init, true)) return;
  Util::SetButtonAct(_movie_start_button, [this] { StartMovie(); });
  Util::SetButtonAct(_movie_pause_button, [this] { PauseMovie(false); });
  _seek_slider->Changed().Set([this](float value) { OnSlide(value); });
  _media_player->FirstPictureReady.Set([this] {
    const Vec2 size = _media_player->Size();
    if (const auto fitter = _media_player->_screen->Get<AspectFitter>()) fitter->SetRatio(size.x / size.y);
    // Makes ShowTime write even if the last movie also stood at 0, since the length behind the
    // slash may be another.
    _now_sec = -1;
    ShowTime(0);
    OnFirstPicture();
    EndSetup(true);
  });
  _media_player->Failed.Set([this] { EndSetup(false); });
  _media_player->Finished.Set([this] { OnEndPlay(); });
}

void MovieControls::EndSetup(bool is_success) {
  _loading_obj->SetActive(false);
  IsFileEerror = !is_success;
  // Taken out before the owner is switched off, as OnDisabled clears the member and a failure
  // would go untold. It also keeps the action from running twice when both Failed and Open report
  // the same failure.
  const Action action = std::exchange(_end_setup_callback, nullptr);
  if (!is_success) Owner().SetActive(false);
  Run(action);
}

void MovieControls::UpdateButton() {
  const bool is_playing = _movie_state == MovieState::Playing;
  _movie_start_button->Owner().SetActive(!is_playing);
  _movie_pause_button->Owner().SetActive(is_playing);
}

// Silence is set on each call, but the music comes back only if this player had silenced it.
void MovieControls::SilenceBgm(bool is_silent) {
  // Another movie's end may have brought it back while this one was paused.
  if (!std::exchange(_has_silenced_bgm, is_silent) && !is_silent) return;
  if (const Ref<SoundManager> sound = SoundManager::OfApp()) sound->ChangeVolumeBGM(is_silent ? 0 : -1);
}

// The volume is twice the master rate, at most 1: a rate of 0.25 gives 0.5, and from 0.5 on it is
// full.
void MovieControls::StartMovie() {
  // Seek clears the flag, so if the slider was moved after the end, play goes on from there
  // instead of the start.
  if (_is_end_play) Seek(0);
  // As loud as it was filmed at the usual setting, and from there down to silence.
  _media_player->SetVolume(std::min(2 * AppSettingData::Instance().GetMasterVolumeRate(), 1.0f));
  _media_player->Play();
  _movie_state = MovieState::Playing;
  UpdateButton();
  SilenceBgm(true);
}

void MovieControls::PauseMovie(bool is_force) {
  // Without force a movie that isn't playing is left alone, so a stopped one doesn't become a
  // paused one.
  if (!is_force && !_media_player->IsPlaying()) return;
  _media_player->Pause();
  _movie_state = MovieState::Pause;
  UpdateButton();
}

void MovieControls::StopMovie(bool is_force) {
  if (is_force || _media_player->IsPlaying()) {
    _movie_state = MovieState::Stop;
    UpdateButton();
    _media_player->Pause();
    Seek(0);
  }
  // Outside the condition, because a paused movie still keeps the music silent.
  SilenceBgm(false);
}

void MovieControls::OnDisabled() {
  ++_opening;  // whoever left while it loads isn't told any more
  _end_setup_callback = nullptr;
  // Goes by the own state, so the buttons are put right even when the player has already ceased to
  // play.
  PauseMovie(_movie_state == MovieState::Playing);
  SilenceBgm(false);
}

void MovieControls::Seek(double seconds) {
  _is_end_play = false;
  _media_player->Seek(seconds);
}

void MovieControls::ShowEnd() {
  _seek_slider->SetValueQuietly(1);
  _is_end_play = true;
}

void MovieControls::ShowTime(double seconds) {
  const int now = TimeUtil::ToWholeSeconds(seconds);
  if (std::exchange(_now_sec, now) == now) return;
  _time_text->SetText(TimeUtil::ToMinutesText(now) + " / " +
                      TimeUtil::ToMinutesText(TimeUtil::ToWholeSeconds(_media_player->Length())));
}

// ---- KitVideoPlayer ----

std::pair<double, double> KitVideoPlayer::GetTimelineRange() const {
  return {0, _media_player->Length()};
}

std::shared_ptr<Texture> KitVideoPlayer::CopyThumbnailTexture() const {
  return _media_player->CopyPicture();
}

void KitVideoPlayer::OnFrame() {
  if (!_media_player->IsPlaying()) return;
  const double now = _media_player->CurrentTime();
  ShowTime(now);
  // The check also keeps 0 / 0 from the slider when there is no length yet.
  _seek_slider->SetValueQuietly(now > 0 ? static_cast<float>(now / _media_player->Length()) : 0);
}

void KitVideoPlayer::OnSlide(float value) {
  const auto [start, length] = GetTimelineRange();
  Seek(start + length * static_cast<double>(value));
  ShowTime(_media_player->CurrentTime());
}

void KitVideoPlayer::OnEndPlay() {
  // Must come before ShowEnd: its Seek(0) clears _is_end_play, which ShowEnd sets again. The movie
  // is back at its start while the slider stands at the end.
  StopMovie(true);
  ShowEnd();
}

// ---- MoviePlayer ----

void MoviePlayer::SeekMovie(int picture) {
  const int count = _media_player->PictureCount();
  const bool is_inside = picture > 0 && picture < count;
  // With 300 pictures in 10 s, picture 150 is at 5 s. Numbers outside 1 to 299 give 0, which also
  // avoids dividing by a count of 0.
  Seek(is_inside ? _media_player->Length() * picture / count : 0);
}

// Null until the first picture of a movie has come.
std::shared_ptr<Texture> MoviePlayer::CopyThumbnailTexture() const {
  return _thumbnail_texture
             ? _thumbnail_texture->Scaled(_thumbnail_texture->Width(), _thumbnail_texture->Height())
             : nullptr;
}

void MoviePlayer::OnFirstPicture() {
  _thumbnail_texture = _media_player->CopyPicture();
}

void MoviePlayer::OnFrame() {
  if (!_media_player->IsPlaying()) return;
  const double now = _media_player->CurrentTime();
  _seek_slider->SetValueQuietly(static_cast<float>(now / _media_player->Length()));
  ShowTime(now);
}

void MoviePlayer::OnSlide(float value) {
  SeekMovie(static_cast<int>(static_cast<float>(_media_player->PictureCount()) * value));
}

void MoviePlayer::OnEndPlay() {
  // Paused and not stopped, as StopMovie would seek back to the start.
  PauseMovie(true);
  ShowEnd();
}

}  // namespace tovrik
