// What plays a movie in a preview: buttons, slider and time text.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Button;
class RichText;
class Slider;
class Texture;
class VideoPlayer;
}  // namespace engine

namespace tovrik {

// The app's music is silent from the start of a movie until it stops, ends or is switched off.
class MovieControls : public Component {
 public:
  enum class MovieState { Stop, Playing, Pause };

  // For the shared task runner. The action runs once: with the first picture there, or with IsFileEerror. It
  // never does when the player goes, is switched off or gets another movie before.
  Task SetData(std::string movie_path, Action end_action);

  void StartMovie();  // on from a pause, else from the start
  void PauseMovie(bool is_force);
  void StopMovie(bool is_force);

  virtual std::shared_ptr<Texture> CopyThumbnailTexture() const = 0;

  void OnDisabled() override;

  Ref<VideoPlayer> _media_player;
  Ref<SceneObject> _loading_obj;
  Ref<Button> _movie_start_button;
  Ref<Button> _movie_pause_button;
  Ref<Slider> _seek_slider;
  Ref<RichText> _time_text;
  MovieState _movie_state = MovieState::Stop;
  bool IsFileEerror = false;

 protected:
  virtual void OnFirstPicture() {}
  virtual void OnEndPlay() = 0;
  virtual void OnSlide(float value) = 0;

  void Seek(double seconds);
  void ShowEnd();
  void ShowTime(double seconds);  // if it is another second than before

 private:
  static Task Open(Ref<MovieControls> self, std::string movie_path, Action end_action);
  void Initialize();
  void EndSetup(bool is_success);
  void UpdateButton();
  void SilenceBgm(bool is_silent);

  Action _end_setup_callback;
  int _opening = 0;  // counts them
  int _now_sec = -1;
  bool _is_init = false;
  bool _is_end_play = true;
  bool _has_silenced_bgm = false;

  ENGINE_DESCRIBE(MovieControls, Component, _media_player, _loading_obj, _movie_start_button,
                  _movie_pause_button, _seek_slider, _time_text)
};

// The one that the app uses.
class KitVideoPlayer : public MovieControls {
 public:
  std::pair<double, double> GetTimelineRange() const;  // start and length in seconds; none without a movie
  std::shared_ptr<Texture> CopyThumbnailTexture() const override;  // what is shown now
  void OnFrame() override;

  // ---- No screen calls these ----
  void SeekMovie(double seconds) { Seek(seconds); }

 protected:
  void OnEndPlay() override;
  void OnSlide(float value) override;

  ENGINE_DESCRIBE(KitVideoPlayer, MovieControls)
};

// Counts in pictures, and stays at the end of its movie. No screen calls this.
class MoviePlayer : public MovieControls {
 public:
  std::shared_ptr<Texture> CopyThumbnailTexture() const override;  // the movie's first picture
  void SeekMovie(int picture);
  void OnFrame() override;

 protected:
  void OnFirstPicture() override;
  void OnEndPlay() override;
  void OnSlide(float value) override;

 private:
  std::shared_ptr<Texture> _thumbnail_texture;

  ENGINE_DESCRIBE(MoviePlayer, MovieControls)
};

}  // namespace tovrik
