// Films what a camera sees, with what is heard; sources may stay out of it.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/graphics/Camera.h"

namespace engine {

// In real time: it takes a picture whenever one is due, each with the time of its sound. Encoding happens on
// other threads. Stops by itself when it is switched off. Its camera is one that clears and draws the screen;
// what is beside the screen is in the film where that is wider.
//
//   capture->Begin(path, 600, 750);
//   ...
//   capture->End();  // Written follows
class MovieCapture : public Component {
 public:
  // False when a film isn't written yet, or nothing is drawn here. Sides are made even.
  bool Begin(const std::string& path, int width, int height);
  // Finishes what was filmed.
  void End();
  // Until the file is written.
  bool IsFilming() const { return _film != nullptr; }
  const std::string& LastPath() const { return _path; }
  float Seconds() const;  // how long the film is by now

  Event<const std::string&, bool> Written;  // the path, and whether it worked

  void OnFrame() override;
  void OnDisabled() override { End(); }

  Ref<Camera> _camera;
  // What it saw first lies over the whole film. Its picture has the screen's shape and is stretched to the
  // film's.
  Ref<Camera> _stamp_camera;
  int _frame_rate = 28;
  float _quality = 0.8f;
  float _longest = 0;  // seconds after which it ends by itself; 0: never

 private:
  class Film;
  static Task FilmFrames(Ref<MovieCapture> self);
  void FollowSound();
  void PrepareCamera();
  void TakePicture();

  std::shared_ptr<Film> _film;
  std::string _path;

  ENGINE_DESCRIBE(MovieCapture, Component, _camera, _stamp_camera, _frame_rate, _quality, _longest)
};

}  // namespace engine
