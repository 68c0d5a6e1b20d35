// All that is heard, mixed by ourselves so that it can be recorded.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/core/Engine.h"

#include <atomic>
#include <memory>
#include <shared_mutex>
#include <vector>

namespace engine {

// Whatever is heard. The mixer asks it for one piece after the other, on a thread of its own.
class SoundSource {
 public:
  virtual ~SoundSource() = default;
  virtual bool HasEnded() const = 0;
  virtual bool IsFilmed() const { return true; }
  // Adds what comes next.
  virtual void MixInto(std::vector<std::array<float, 2>>& out) = 0;
};

// One clip being played. The main thread steers it while the mixer reads it.
class Voice : public SoundSource {
 public:
  // `scale` stays, the volume may change.
  Voice(std::shared_ptr<Recording> recording, float volume, float scale, bool loop, bool is_filmed)
      : volume(volume),
        loop(loop),
        _recording(std::move(recording)),
        _scale(scale),
        _is_filmed(is_filmed),
        _gain(volume * scale) {}

  std::atomic<float> volume;
  std::atomic<bool> loop;
  std::atomic<bool> paused = false;
  void Stop() { _ended = true; }
  bool HasEnded() const override { return _ended; }
  bool IsFilmed() const override { return _is_filmed; }
  void MixInto(std::vector<std::array<float, 2>>& out) override;

 private:
  friend class Mixer;

  const std::shared_ptr<Recording> _recording;
  const float _scale;
  const bool _is_filmed;
  std::atomic<bool> _ended = false;
  // The rest belongs to whoever mixes.
  size_t _position = 0;
  float _gain;  // follows the volume within milliseconds, so that changes don't crackle
};

// Hears all that is mixed while it exists, without gap or loss. Read it often: it keeps what wasn't read yet.
class AudioTap {
 public:
  enum class Hears { All, Filmed };
  explicit AudioTap(Hears hears = Hears::All);
  ~AudioTap();
  AudioTap(const AudioTap&) = delete;
  AudioTap& operator=(const AudioTap&) = delete;

  // What was heard since the last call: left and right at Mixer::RATE, in -1..1.
  std::vector<std::array<float, 2>> Read();
  AudioClip::Samples Read16Bit();

 private:
  friend class Mixer;
  const Hears _hears;
  std::vector<std::array<float, 2>> _heard;
};

// Stereo at a fixed rate. While no device is open the engine's frames drive it: each mixes as much as it
// lasts, so that tests and machines without sound hear the same.
class Mixer {
 public:
  static constexpr int RATE = 44100;

  // For the program's start: from then on the sound device sets the pace. Without one, false and a log line.
  // A device that comes later, or again, is taken by itself.
  static bool OpenDevice();
  // MP3 and Ogg can be decoded only while an output is open, and this is held. Opens one that leads nowhere
  // if there is none.
  static std::shared_lock<std::shared_mutex> HoldDecoders();

  static std::shared_ptr<Voice> Play(std::shared_ptr<Recording> recording, float volume, float scale,
                                     bool loop, bool is_filmed = true);
  // Heard until it has ended.
  static void Add(std::shared_ptr<SoundSource> source);
  // Stops all voices that play it.
  static void Silence(const Recording& recording);

 private:
  friend class AudioTap;
  static const std::vector<std::array<float, 2>>& Mix(size_t length);
  static void MixForDevice(void*, uint8_t* out, int size);
  static void EndFrame();
  static void LookForDevice();
  static void Close();
  static const FrameHook FRAME_END, SHUTDOWN;
};

}  // namespace engine
