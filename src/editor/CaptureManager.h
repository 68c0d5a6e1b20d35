// Films the editor's scene.
#pragma once

#include "src/core/util/ObjActiveBackup.h"

namespace engine {
class Button;
class Camera;
class MovieCapture;
class RichText;
class SpriteRenderer;
class WorldText;
}  // namespace engine

namespace tovrik {

class DioramaSaveCheckDialog;
class PhotoDecorationPanel;
class SaveMovieManager;

// How long the film is.
class TimerView : public Component {
 public:
  void Show() { Owner().SetActive(true); }
  void Hide() { Owner().SetActive(false); }
  // From 0 on. The action runs when the count ends, at its limit or before.
  void StartTaimer(Action callback);
  void StopTaimer();
  void SetLimitTimeForSecond(float seconds) { _limit_second = seconds; }
  void OnFrame() override;

  Ref<RichText> _timer_text;
  float _limit_second = 15;
  Ref<MovieCapture> _film;

 private:
  void UpdateText();

  bool _is_time_count = false;
  bool _is_time_end = false;
  float _delta_time = 0;
  Action _callback;

  ENGINE_DESCRIBE(TimerView, Component, _timer_text, _limit_second)
};

// Stays at one point of what a camera sees, however its picture is shaped.
class CamViewSimple : public Component {
 public:
  void Startup(Ref<Camera> target_cam, Ref<Camera> ui_cam);
  void OnFrame() override;

  Vec2 _pos{0.1f, 0.81f};  // in 0..1

  // ---- No screen calls these ----
  void SetTargetCamera(Ref<Camera> camera) { _target_cam = camera; }

 private:
  void UpdatePos();

  Ref<Camera> _target_cam;
  Ref<Camera> _ui_cam;

  ENGINE_DESCRIBE(CamViewSimple, Component, _pos)
};

// The logo and the copyright lines in a movie.
class CaptureWaterMarkView : public Component {
 public:
  void SetupWaterMark(Ref<Camera> target_cam, Ref<Camera> ui_cam);
  void SetWaterMarkScaleRate(float x, float y);
  void ShowWaterMark(const std::string& copyright_text);
  void Hide();

  Ref<SpriteRenderer> _water_mark_image;
  Ref<WorldText> _copyright_text;
  Ref<SpriteRenderer> _copyright_back;  // so that it can be read on anything
  Ref<CamViewSimple> _cam_view_water_mark;
  Ref<CamViewSimple> _cam_view_copylight;

 private:
  void FitBesideLogo(float edge);  // however long the text is

  ENGINE_DESCRIBE(CaptureWaterMarkView, Component, _water_mark_image, _copyright_text, _copyright_back,
                  _cam_view_water_mark, _cam_view_copylight)
};

// Movies are 4 wide and 5 high. Each replaces the one before, until the user saves it.
class CaptureManager : public Component {
 public:
  // `oab` remembers what is hidden and shown while it films: closing the save dialog brings it back.
  void SetData(ObjActiveBackup& oab, Action start_action, Action end_action);
  void SetupWaterMark(Ref<Camera> target_cam, Ref<Camera> ui_cam);
  // In place of starting at once.
  void SetCallbackCaptureStart(Action action);
  void SetLimitTimeForSecond(int seconds);
  void SetCopyrightText(const std::string& text) { _copyright_text = text; }
  bool StartCapture();  // false when it can't
  // The end action follows once the movie is written.
  void StopCapture();
  bool IsCaptureRecoding() const { return _is_capture_recoding; }
  const std::string& GetCaptuerLastFilePath() const;
  // What becomes of the movie. The save action is told whether it was saved, whether into the album, and
  // whether that worked; nothing of it: the dialog was closed.
  void OpenSaveDialog(std::function<void(bool is_save, bool is_album_save, bool is_successful)> save_action,
                      Action share_action);

  // What was filmed until the app goes to the background is a movie.
  void OnAppPause(bool is_paused) override {
    if (is_paused) StopCapture();
  }
  void OnAppFocus(bool is_focused) override {
    if (!is_focused) StopCapture();
  }

  // What the screen's size makes of a movie, and how the watermark is scaled for it: its picture has the
  // screen's shape and is stretched to the movie's.
  struct Size {
    int width;
    int height;
    Vec2 water_mark_rate;
  };
  static Size SizeFor(Vec2 screen);

  Ref<MovieCapture> _capture;
  Ref<SceneObject> _capture_start_button_disable;  // in the start button's place while the movie is written
  Ref<Button> _capture_start_button;
  Ref<Button> _capture_stop_button;
  Ref<SaveMovieManager> _save_movie_manager;
  Ref<DioramaSaveCheckDialog> _leave_dialog;
  Ref<PhotoDecorationPanel> _photo_decoration_panel;
  Ref<TimerView> _timer_view;
  std::vector<Ref<SceneObject>> _active_object_list;      // shown while it films
  std::vector<Ref<SceneObject>> _not_active_object_list;  // hidden
  Ref<CaptureWaterMarkView> _capture_water_mark_view;

 private:
  void ShowButtons(bool is_start, bool is_stop, bool is_disabled);
  void EndCall();
  Task LeaveAfterQuestion(std::function<void(std::function<void(bool is_saved)>)> save, Action leave);
  bool SaveToAlbum(const std::string& base_name) const;

  ObjActiveBackup* _oab = nullptr;  // the page's
  bool _is_capture_recoding = false;
  Action _capture_start_callback;
  Action _capture_end_callback;
  std::string _copyright_text;

  ENGINE_DESCRIBE(CaptureManager, Component, _capture, _capture_start_button_disable, _capture_start_button,
                  _capture_stop_button, _save_movie_manager, _leave_dialog, _photo_decoration_panel,
                  _timer_view, _active_object_list, _not_active_object_list, _capture_water_mark_view)
};

}  // namespace tovrik
