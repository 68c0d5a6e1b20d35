/*
 * Plays films with three parties sharing one Film: a background job decodes pictures and sound
 * into two queues, the mixer uses up the sound and so moves the position, and the main thread
 * takes the picture that belongs to this position. A mutex guards the queues, while the reader is
 * used outside it by the one job that _is_reading admits. Open makes the Film on a worker and then
 * gives it to the mixer; from then on OnFrame asks for more decoding, shows pictures and raises
 * the events.
 */
#include "engine/video/VideoPlayer.h"

#include "engine/audio/Mixer.h"
#include "engine/base/Log.h"
#include "engine/core/ComponentType.h"
#include "engine/core/Work.h"
#include "engine/ui/Image.h"
#include "engine/video/MovieReader.h"

#include <cmath>
#include <condition_variable>
#include <deque>
#include <mutex>

namespace engine {

ENGINE_COMPONENT(VideoPlayer)

namespace {

// Half a second, counted in sample pairs.
constexpr size_t SOUND_AHEAD = Mixer::RATE / 2;
constexpr size_t BYTES_AHEAD = 32 << 20;  // of pictures
constexpr auto LONGEST_WAIT = std::chrono::seconds(1);

}  // namespace

// What the main thread, the decoding and the mixer share. The mixer's progress is the film's time, so that
// picture and sound can't part.
class VideoPlayer::Film : public SoundSource, public std::enable_shared_from_this<Film> {
 public:
  // The reader's values are copied before it is moved, which holds because those members are
  // declared ahead of _reader. With pixels of 4 bytes, 1920x1080 takes 8294400 bytes, so 4
  // pictures fit; 640x360 would give 36 and is held to 12, and 3840x2160 would give 1 and is
  // raised to 3.
  explicit Film(std::unique_ptr<MovieReader> reader)
      : width(reader->Width()),
        height(reader->Height()),
        picture_count(reader->PictureCount()),
        length(reader->Length()),
        _reader(std::move(reader)),
        _most_pictures(std::clamp<size_t>(
            BYTES_AHEAD / (static_cast<size_t>(width) * static_cast<size_t>(height) * sizeof(Pixel)), 3,
            12)) {}

  const int width;
  const int height;
  const int picture_count;
  const double length;
  // Atomic, as the player sets it without the lock while the mixer reads it.
  std::atomic<float> volume = 1;

  // Only flags change here. A job that is decoding sees them after its present step and stops.
  void Close() {
    const std::lock_guard guard(_lock);
    _is_closed = true;
    _is_playing = false;
  }
  bool HasEnded() const override { return _is_closed; }

  void SetPlaying(bool plays) {
    const std::lock_guard guard(_lock);
    _is_playing = plays;
  }
  bool IsPlaying() const { return _is_playing; }
  double Now() const { return static_cast<double>(_position.load()) / Mixer::RATE; }

  // The position changes at once, so Now() tells the new time before anything is decoded. The
  // reader may be in use by the job, so the target is only left in _sought for Read to carry out.
  void Seek(double seconds) {
    {
      const std::lock_guard guard(_lock);
      _sought = seconds;
      _position = _sound_from = ToSamples(seconds);
      _pictures.clear();
      _sound.clear();
      _has_all_pictures = _has_all_sound = false;
    }
    // Outside the block, as it takes the same lock.
    ReadAhead();
  }

  // Starts decoding wherever something may be missing.
  void ReadAhead() {
    {
      const std::lock_guard guard(_lock);
      // At most one job runs for each film. A running one checks Wants() again after each step, so
      // it also picks up what was asked meanwhile.
      if (_is_reading || _is_closed || !Wants()) return;
      _is_reading = true;
    }
    // The job's own reference keeps the film alive when the player drops it.
    RunElsewhere([film = shared_from_this()] { film->Read(); });
  }

  // The picture of this moment if it wasn't taken yet.
  std::optional<std::vector<Pixel>> TakePicture() {
    const std::lock_guard guard(_lock);
    return Take();
  }
  std::optional<std::vector<Pixel>> WaitForPicture() {
    std::unique_lock lock(_lock);
    // A current picture that was already taken ends the wait too. Take then gives nothing, and the
    // caller's texture still shows the right picture.
    _changed.wait_for(lock, LONGEST_WAIT, [this] { return !_pictures.empty() || _has_all_pictures; });
    return Take();
  }
  bool HasNoPicture() const {
    const std::lock_guard guard(_lock);
    return _has_all_pictures && _pictures.empty();
  }
  // The mixer sets the flag; clearing it while reading makes the end count once.
  bool TakeFinished() { return _has_finished.exchange(false); }

  void MixInto(std::vector<std::array<float, 2>>& out) override {
    const std::lock_guard guard(_lock);
    if (!_is_playing) return;
    const int64_t end = DecodedUntil();
    int64_t position = _position;
    const float gain = volume / 32768;
    for (auto& sum : out) {
      // The position stays where decoding has got to, so Now() stands still and the picture waits
      // as well.
      if (position >= end) break;
      const int64_t at = position++ - _sound_from;
      // Time goes on in silence where there is no sound, as when the pictures last longer.
      if (at < 0 || at >= static_cast<int64_t>(_sound.size())) continue;
      const Recording::Sample sample = _sound[static_cast<size_t>(at)];
      sum[0] += static_cast<float>(sample[0]) * gain;
      sum[1] += static_cast<float>(sample[1]) * gain;
    }
    // The position may have run past the queued sound. With _sound_from at 1000, 300 samples
    // queued and the position at 1500, 300 are removed and _sound_from becomes 1300.
    const int64_t heard = std::clamp<int64_t>(position - _sound_from, 0, static_cast<int64_t>(_sound.size()));
    _sound.erase(_sound.begin(), _sound.begin() + heard);
    _sound_from += heard;
    _position = position;
    // Reaching the end of what is decoded ends the film only when neither pictures nor sound are
    // still to come.
    if (position < end || !_has_all_pictures || !_has_all_sound) return;
    _is_playing = false;
    _has_finished = true;
  }

 private:
  static int64_t ToSamples(double seconds) { return std::llround(seconds * Mixer::RATE); }

  bool Wants() const { return _sought || WantsPicture() || WantsSound(); }
  bool WantsPicture() const { return !_has_all_pictures && _pictures.size() < _most_pictures; }
  bool WantsSound() const { return !_has_all_sound && _sound.size() < SOUND_AHEAD; }

  // Up to where it can be played now.
  int64_t DecodedUntil() const {
    const int64_t sound = _sound_from + static_cast<int64_t>(_sound.size());
    // While more pictures follow, the last one counts only up to its start; with none queued the
    // film can't move on. If sound reaches 5000 and the last picture starts at 4000, playing stops
    // at 4000. Once both are complete the longer one decides.
    const int64_t picture =
        _pictures.empty() ? (_has_all_pictures ? 0 : _position.load())
                          : ToSamples(_has_all_pictures ? _pictures.back().end : _pictures.back().start);
    if (_has_all_pictures && _has_all_sound) return std::max(sound, picture);
    return _has_all_pictures ? sound : _has_all_sound ? picture : std::min(sound, picture);
  }

  // Needs the lock. With pictures starting at 0, 0.04 and 0.08 and the time at 0.05, the first is
  // dropped and the second given; further calls give nothing until 0.08. The emptied entry stays
  // in the queue, since its times are still needed by DecodedUntil.
  std::optional<std::vector<Pixel>> Take() {
    const double now = Now();
    while (_pictures.size() > 1 && _pictures[1].start <= now) _pictures.pop_front();
    if (_pictures.empty() || _pictures.front().pixels.empty()) return std::nullopt;
    return std::exchange(_pictures.front().pixels, {});
  }

  // Holds the lock except around calls to the reader, which may be slow; otherwise the mixer would
  // have to wait for them.
  void Read() {
    std::unique_lock lock(_lock);
    while (!_is_closed && Wants()) {
      if (_sought) {
        const double seconds = *std::exchange(_sought, std::nullopt);
        lock.unlock();
        _reader->Seek(seconds);
        lock.lock();
        continue;
      }
      // Kept from before the unlocking: below, a missing result means the end only if it was asked
      // for.
      const bool wants_picture = WantsPicture(), wants_sound = WantsSound();
      lock.unlock();
      std::optional<MovieReader::Picture> picture;
      std::optional<MovieReader::Sound> sound;
      try {
        if (wants_picture) picture = _reader->NextPicture();
        if (wants_sound) sound = _reader->NextSound();
      } catch (const std::exception& error) {  // the film ends here
        // What wasn't read stays empty and so counts as the end below; the pictures and sound
        // already queued still play.
        Log::Error(std::string("a film can't be read on: ") + error.what());
      }
      lock.lock();
      // Seek has cleared the queues meanwhile. Results from the old place, or its end, would spoil
      // the new one.
      if (_sought) continue;  // that was from before
      if (wants_picture && !picture) _has_all_pictures = true;
      if (wants_sound && !sound) _has_all_sound = true;
      if (picture) _pictures.push_back(std::move(*picture));
      if (sound) Append(*sound);
      _changed.notify_all();
    }
    // Still under the lock since the last check of Wants(), so no request can fall between the
    // two.
    _is_reading = false;
  }

  // Where the file leaves some out it is silent.
  void Append(const MovieReader::Sound& sound) {
    // Sound that starts at 2.5 seconds when the queue ends at 2 gets half a second of silence
    // before it. Differences up to a fiftieth of a second, overlaps, and gaps of a minute or more
    // are not filled.
    const int64_t gap = ToSamples(sound.start) - _sound_from - static_cast<int64_t>(_sound.size());
    if (gap > Mixer::RATE / 50 && gap < 60 * Mixer::RATE)
      _sound.resize(_sound.size() + static_cast<size_t>(gap), {});
    _sound.insert(_sound.end(), sound.samples.begin(), sound.samples.end());
  }

  mutable std::mutex _lock;
  std::condition_variable _changed;
  const std::unique_ptr<MovieReader> _reader;  // of whoever is reading
  const size_t _most_pictures;
  bool _is_reading = false;
  std::atomic<bool> _is_closed = false;
  std::atomic<bool> _is_playing = false;
  std::atomic<bool> _has_finished = false;
  std::atomic<int64_t> _position = 0;  // in samples
  std::optional<double> _sought;
  std::deque<MovieReader::Picture>
      _pictures;  // the first one is the current; without pixels once it was taken
  std::deque<Recording::Sample> _sound;
  // Where in the film the first sample of _sound belongs; it moves on as samples are removed.
  int64_t _sound_from = 0;
  bool _has_all_pictures = false;
  bool _has_all_sound = false;
};

TaskOf<std::shared_ptr<VideoPlayer::Film>> VideoPlayer::OpenFilm(std::string path) {
  return Work([path = std::move(path)]() -> std::shared_ptr<Film> {
    try {
      return std::make_shared<Film>(std::make_unique<MovieReader>(path));
    } catch (const std::exception& error) {
      Log::Error(path + " can't be played: " + error.what());
      return nullptr;
    }
  });
}

TaskOf<bool> VideoPlayer::Open(std::string path) {
  const Ref<VideoPlayer> self(this);  // whoever waits may outlive it
  Close();
  // Read after Close, which counts up itself. If a second Open comes during the wait, the first
  // finds another number and gives its film up.
  const int opening = _opening;
  const std::shared_ptr<Film> film = co_await OpenFilm(std::move(path));
  if (!film || !self || opening != _opening) co_return false;
  _film = film;
  Mixer::Add(film);
  film->ReadAhead();
  co_return true;
}

void VideoPlayer::Close() {
  // Also calls off an Open that is still waiting.
  ++_opening;
  _is_ready = false;
  if (const auto film = std::exchange(_film, nullptr)) film->Close();
  _picture.reset();
  if (_screen) _screen->SetTexture(nullptr);
}

void VideoPlayer::Play() {
  // A call while switched off is not remembered.
  if (_film && IsActiveAndEnabled()) _film->SetPlaying(true);
}
void VideoPlayer::Pause() {
  if (_film) _film->SetPlaying(false);
}
void VideoPlayer::Stop() {
  Pause();
  Seek(0);
}
void VideoPlayer::Seek(double seconds) {
  if (_film) _film->Seek(std::clamp(seconds, 0.0, _film->length));
}
void VideoPlayer::SetVolume(float volume) {
  if (_film) _film->volume = volume;
}

bool VideoPlayer::IsPlaying() const {
  return _film && _film->IsPlaying();
}
double VideoPlayer::CurrentTime() const {
  return _film ? std::min(_film->Now(), _film->length) : 0;
}
double VideoPlayer::Length() const {
  return _film ? _film->length : 0;
}
int VideoPlayer::PictureCount() const {
  return _film ? _film->picture_count : 0;
}
Vec2 VideoPlayer::Size() const {
  return _film ? Vec2(_film->width, _film->height) : Vec2(0);
}

// Pixels may be given only while a film is open. The first picture makes the texture and later
// ones are written into it, so whoever holds Picture() sees the film move on.
void VideoPlayer::Show(std::optional<std::vector<Pixel>> pixels) {
  if (!pixels) return;
  if (!_picture) {
    _picture = std::make_shared<Texture>(_film->width, _film->height, std::move(*pixels));
    if (_screen) _screen->SetTexture(_picture);
  } else {
    _picture->SetPixels(0, 0, _film->width, _film->height, *pixels);
  }
  if (!std::exchange(_is_ready, true)) FirstPictureReady.Raise();
  PictureChanged.Raise();
}

std::shared_ptr<Texture> VideoPlayer::CopyPicture() {
  if (_film) Show(_film->WaitForPicture());
  // Scaling to the same size makes a separate texture, which later pictures don't overwrite.
  return _picture ? _picture->Scaled(_picture->Width(), _picture->Height()) : nullptr;
}

void VideoPlayer::OnFrame() {
  if (!_film) return;
  const std::shared_ptr<Film> film = _film;  // listeners may close it
  film->ReadAhead();
  Show(film->TakePicture());
  if (film->TakeFinished()) Finished.Raise();
  // A listener may have closed the film or opened another; the check below is only about the one
  // this frame began with.
  if (film != _film || _is_ready || !film->HasNoPicture()) return;
  // Before the event, so that a listener can open the next film without losing it here.
  Close();
  Failed.Raise();
}

}  // namespace engine
