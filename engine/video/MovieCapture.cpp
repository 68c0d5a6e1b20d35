/*
 * Films one camera and what is heard while everything else keeps running. OnFrame moves the film's
 * clock along with the sound and sizes the camera's picture; when the frame ends, the task
 * FilmFrames shrinks that picture, starts reading it back and collects the ones that have arrived.
 * Pictures and sound wait in one queue, which a single job at a time empties into a MovieWriter on
 * another thread. End adds what is left, and a later OnFrame sees that the file is written, lets
 * the film go and raises Written.
 */
#include "engine/video/MovieCapture.h"

#include "engine/audio/Mixer.h"
#include "engine/base/Log.h"
#include "engine/core/ComponentType.h"
#include "engine/core/Work.h"
#include "engine/graphics/CameraEffect.h"
#include "engine/graphics/FilmedPicture.h"
#include "engine/graphics/Gpu.h"
#include "engine/graphics/PixelReader.h"
#include "engine/graphics/Renderer.h"
#include "engine/video/MovieWriter.h"

#include <cmath>
#include <filesystem>
#include <mutex>

namespace engine {

ENGINE_COMPONENT(MovieCapture)

namespace {

// A device takes sound in blocks, on a busy machine in large ones, while pictures come evenly: they keep
// their own time, which follows the sound's.
constexpr double CORRECTION = 0.1;
// In seconds, to either side of the sound's time.
constexpr double FARTHEST = 0.25;
// Beyond it pictures are left out. Only a machine that is far too slow gets there.
constexpr size_t MOST_WAITING = 120;

}  // namespace

// The capture and a running job both hold it, so it outlives the capture while something is still
// being written. The main thread's members have no lock; _waiting, _is_writing and _is_complete
// are touched only under _lock.
class MovieCapture::Film : public std::enable_shared_from_this<Film> {
 public:
  Film(std::string path, MovieWriter::Format format)
      : target(format.width, format.height, RenderTarget::Kind::Flat),
        _path(std::move(path)),
        _format(format) {}

  // ---- the main thread's ----
  RenderTarget target;
  std::unique_ptr<RenderTarget> half;  // on the way from a large picture, so that no point of it is left out
  std::unique_ptr<RenderTarget> stamp;
  const Material stamp_look{Shader::Find("UIDrawn")};
  PixelReader reader;
  std::deque<double> times;  // of the pictures that are being read
  AudioTap tap{AudioTap::Hears::Filmed};
  int64_t heard = 0;
  // In seconds. Below zero until the first FollowSound, and no picture is taken before that.
  double now = -1;
  // Counted in steps of the frame rate; -1 lets number 0 through.
  int64_t last_picture = -1;
  bool is_ended = false;

  // Relies on the reader giving pictures back in the order they were begun: the front of times
  // belongs to the one just taken. When the queue is full the pixels are dropped, but their time
  // must go too, or later pictures would get the wrong ones.
  void AddPicturesRead(bool waits) {
    while (auto pixels = reader.Take(waits)) {
      const std::lock_guard guard(_lock);
      if (_waiting.size() < MOST_WAITING) _waiting.push_back({times.front(), std::move(*pixels), {}});
      times.pop_front();
      Go();
    }
  }
  // Has no limit like that of pictures: the writer places sound by counting samples, so a missing
  // piece would shift all that follows.
  void AddSound(AudioClip::Samples samples) {
    const std::lock_guard guard(_lock);
    _waiting.push_back({0, {}, std::move(samples)});
    Go();
  }
  void Finish() {
    const std::lock_guard guard(_lock);
    _is_complete = true;
    Go();
  }
  bool IsWritten() const { return _is_written; }
  bool HasFailed() const { return _has_failed; }

 private:
  struct Piece {
    double time;
    std::vector<Pixel> pixels;
    AudioClip::Samples sound;
  };

  // Needs _lock held. A running job looks at the queue again before it clears _is_writing under
  // the same lock, so no piece is left behind.
  void Go() {
    if (std::exchange(_is_writing, true)) return;
    RunElsewhere([film = shared_from_this()] { film->Write(); });
  }

  void Write() {
    std::unique_lock lock(_lock);
    while (!_waiting.empty()) {
      const Piece piece = std::move(_waiting.front());
      _waiting.pop_front();
      // Encoding is slow; without the lock the main thread can go on adding.
      lock.unlock();
      Try([&] {
        // Made by the first piece and inside Try, so a file that can't be opened counts as a
        // failed film.
        if (!_writer) _writer = std::make_unique<MovieWriter>(_path, _format);
        if (!piece.pixels.empty()) _writer->AddPicture(piece.time, piece.pixels);
        _writer->AddSound(piece.sound);
      });
      lock.lock();
    }
    _is_writing = false;
    // Finish comes after the last piece, so an empty queue now means that the film is whole.
    if (!_is_complete || _is_written) return;
    lock.unlock();
    Try([&] {
      if (!_writer) throw std::runtime_error("nothing was filmed");
      _writer->Finish();
    });
    // The file has to be closed before the main thread learns of it, as it may remove the file
    // then.
    _writer.reset();
    _is_written = true;
  }

  // After the first failure the calls are skipped, but the queue still empties and the film still
  // gets to its end.
  template <class Call>
  void Try(Call&& call) {
    if (_has_failed) return;
    try {
      call();
    } catch (const std::exception& error) {
      Log::Error("the film " + _path + " can't be written: " + error.what());
      _has_failed = true;
    }
  }

  const std::string _path;
  const MovieWriter::Format _format;
  std::mutex _lock;
  std::deque<Piece> _waiting;
  bool _is_writing = false;
  bool _is_complete = false;
  std::unique_ptr<MovieWriter> _writer;  // of whoever is writing
  std::atomic<bool> _has_failed = false;
  std::atomic<bool> _is_written = false;
};

bool MovieCapture::Begin(const std::string& path, int width, int height) {
  if (_film || !_camera || !Renderer::IsRunning() || !IsActiveAndEnabled()) return false;
  _path = path;
  // 601 becomes 600 and 1 becomes 2. The writer's YUV 4:2:0 pictures share one colour between 2 by
  // 2 points.
  const auto even = [](int side) { return std::max(side / 2 * 2, 2); };
  _film = std::make_shared<Film>(path, MovieWriter::Format{even(width), even(height), _frame_rate, _quality});
  StartTask(FilmFrames(this));
  return true;
}

float MovieCapture::Seconds() const {
  return _film ? std::max(static_cast<float>(_film->now), 0.0f) : 0;
}

Task MovieCapture::FilmFrames(Ref<MovieCapture> self) {
  while (self && self->_film && !self->_film->is_ended) {
    co_await EndOfFrame{};
    // During the wait the capture may have gone or the film may have ended.
    if (!self || !self->_film || self->_film->is_ended) continue;
    if (self->_film->now >= 0) self->TakePicture();
    self->_film->AddPicturesRead(false);
  }
}

// As a frame begins: what it lets be heard begins with it, and its picture is drawn later.
void MovieCapture::FollowSound() {
  Film& film = *_film;
  AudioClip::Samples sound = film.tap.Read16Bit();
  // What the tap had gathered until now is dropped, so sound and pictures both start at 0.
  if (film.now < 0) {  // the film begins here
    film.now = 0;
    return;
  }
  film.heard += static_cast<int64_t>(sound.size());
  const double heard = static_cast<double>(film.heard) / Mixer::RATE;
  film.now += static_cast<double>(Time::UnscaledDelta());
  // If a block puts the sound 0.1 seconds ahead, this frame makes up 0.01 of it and later ones
  // ever less, so pictures don't jump.
  film.now += (heard - film.now) * CORRECTION;
  film.now = std::clamp(film.now, heard - FARTHEST, heard + FARTHEST);
  if (!sound.empty()) film.AddSound(std::move(sound));
  if (_longest > 0 && film.now >= static_cast<double>(_longest)) End();
}

// One picture for screen and film, with as many points as the screen unless the film needs more: so filming
// takes hardly longer than not filming.
void MovieCapture::PrepareCamera() {
  const RenderTarget& target = _film->target;
  const Vec2 screen = Renderer::ScreenSize();
  const float film_shape = static_cast<float>(target.Width()) / static_cast<float>(target.Height());
  const float shape = std::max(screen.x / screen.y, film_shape);
  // A screen of 1080 by 1920 and a film of 600 by 750 give the shape 0.8 and a picture of 1288 by
  // 1610, which has about as many points as the screen.
  const float height = std::max(std::sqrt(screen.x * screen.y / shape), static_cast<float>(target.Height()));
  const int width = static_cast<int>(std::lround(height * shape)),
            rows = static_cast<int>(std::lround(height));
  std::shared_ptr<RenderTarget>& filmed = _camera->Owner().GetOrAdd<FilmedPicture>()._picture;
  if (!filmed || filmed->Width() != width || filmed->Height() != rows)
    filmed = std::make_shared<RenderTarget>(width, rows);
}

void MovieCapture::TakePicture() {
  Film& film = *_film;
  // At 28 pictures a second, 0.51 seconds is number 14 and 0.53 is number 15. A number that was
  // already taken is passed over; slow frames leave numbers out.
  const int64_t picture = std::llround(film.now * _frame_rate);
  const Ref<FilmedPicture> filmed = _camera ? _camera->Get<FilmedPicture>() : nullptr;
  if (picture <= film.last_picture || !filmed || !filmed->_picture) return;
  film.last_picture = picture;
  const RenderTarget& seen = *filmed->_picture;
  const int width = film.target.Width(), height = film.target.Height();
  const float shape = static_cast<float>(width) / static_cast<float>(height);
  if (seen.Height() > height * 2) {
    if (!film.half)
      film.half = std::make_unique<RenderTarget>(width * 2, height * 2, RenderTarget::Kind::Flat);
    FilmedPicture::CopyMiddle(seen, shape, *film.half);
    FilmedPicture::CopyMiddle(*film.half, shape, film.target);
  } else {
    FilmedPicture::CopyMiddle(seen, shape, film.target);
  }
  // Drawn once, with the first picture, and large enough to cover the film in both directions.
  if (_stamp_camera && !film.stamp) {
    const Vec2 screen = Renderer::ScreenSize();
    const Vec2 size = screen * std::max(static_cast<float>(film.target.Width()) / screen.x,
                                        static_cast<float>(film.target.Height()) / screen.y);
    film.stamp = std::make_unique<RenderTarget>(static_cast<int>(size.x), static_cast<int>(size.y),
                                                RenderTarget::Kind::Flat);
    Renderer::Draw(*_stamp_camera, film.stamp.get());
  }
  if (film.stamp) {
    const Gpu::FramebufferScope scope(film.target.GpuFramebuffer(), film.target.Width(),
                                      film.target.Height());
    CameraEffect::Fill({}, film.stamp_look, *film.stamp);
  }
  // The number's own time rather than now, which keeps pictures evenly spaced. One time goes in
  // for each reading begun.
  film.times.push_back(static_cast<double>(picture) / _frame_rate);
  film.reader.Begin(film.target);
}

void MovieCapture::End() {
  if (!_film || std::exchange(_film->is_ended, true)) return;
  if (_camera)
    if (const Ref<FilmedPicture> filmed = _camera->Get<FilmedPicture>()) filmed->_picture = nullptr;
  // Waits for pictures still on their way, since FilmFrames won't fetch them any more.
  _film->AddPicturesRead(true);
  _film->AddSound(_film->tap.Read16Bit());
  _film->Finish();
}

void MovieCapture::OnFrame() {
  if (!_film) return;
  if (!_film->is_ended) FollowSound();
  // A failed film must be ended too: only a complete one becomes written, which leads to the
  // removal below.
  if (_film->HasFailed()) End();
  if (!_film->is_ended && _camera) PrepareCamera();
  if (!_film->IsWritten()) return;
  // Emptied before Written is raised, so listeners find IsFilming false.
  const bool is_fine = !std::exchange(_film, nullptr)->HasFailed();
  if (!is_fine) {
    std::error_code error;
    std::filesystem::remove(_path, error);
  }
  Written.Raise(_path, is_fine);
}

}  // namespace engine
