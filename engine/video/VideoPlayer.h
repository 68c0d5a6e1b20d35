// Plays films.
#pragma once

#include "engine/base/Math.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/graphics/Texture.h"

namespace engine {

class RawImage;

// Shows a film on its screen, with its sound. Decoding happens on other threads; where it can't follow, film
// and sound wait for it together. Pauses when it is switched off.
//
//   if (co_await player->Open(path)) player->Play();
class VideoPlayer : public Component {
 public:
  // In place of the film before. Doesn't play yet. False, and a log line, for what is no film.
  TaskOf<bool> Open(std::string path);
  void Close();

  void Play();
  void Pause();
  void Stop();  // and back to the start
  void Seek(double seconds);
  void SetVolume(float volume);  // in 0..1, of the film that is open; 1 at first

  bool IsPlaying() const;
  double CurrentTime() const;  // in seconds
  double Length() const;
  int PictureCount() const;
  Vec2 Size() const;  // in pixels
  // What is seen now, as long as it is; none before the first picture.
  const std::shared_ptr<Texture>& Picture() const { return _picture; }
  // A new texture with the picture of the current time. May wait for it for a second at most.
  std::shared_ptr<Texture> CopyPicture();

  Event<> FirstPictureReady;  // once for each film, also when it doesn't play
  Event<> PictureChanged;
  Event<> Finished;
  Event<> Failed;  // the film turned out to have no picture

  void OnFrame() override;
  void OnDisabled() override { Pause(); }
  void OnDestroyed() override { Close(); }

  Ref<RawImage> _screen;

 private:
  class Film;
  static TaskOf<std::shared_ptr<Film>> OpenFilm(std::string path);
  void Show(std::optional<std::vector<Pixel>> pixels);

  std::shared_ptr<Film> _film;
  std::shared_ptr<Texture> _picture;
  int _opening = 0;  // counts them: only the last one's film is taken
  bool _is_ready = false;

  ENGINE_DESCRIBE(VideoPlayer, Component, _screen)
};

}  // namespace engine
