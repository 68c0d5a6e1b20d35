// All that is heard, mixed by ourselves so that it can be recorded.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/core/Engine.h"

#include <atomic>
#include <memory>
#include <vector>

namespace engine {

// Whatever is heard. The mixer asks it for one piece after the other, on a thread of its own.
class SoundSource {
 public:
  virtual ~SoundSource() = default;
  virtual bool HasEnded() const = 0;
  // Adds what comes next.
  virtual void MixInto(std::vector<std::array<float, 2>>& out) = 0;
};

// One clip being played. The main thread steers it while the mixer reads it.
class Voice : public SoundSource {
 public:
  // `scale` stays, the volume may change.
  Voice(std::shared_ptr<Recording> recording, float volume, float scale, bool loop)
      : volume(volume), loop(loop), _recording(std::move(recording)), _scale(scale), _gain(volume * scale) {}

  std::atomic<float> volume;
  std::atomic<bool> loop;
  std::atomic<bool> paused = false;
  void Stop() { _ended = true; }
  bool HasEnded() const override { return _ended; }
  void MixInto(std::vector<std::array<float, 2>>& out) override;

 private:
  friend class Mixer;

  const std::shared_ptr<Recording> _recording;
  const float _scale;
  std::atomic<bool> _ended = false;
  // The rest belongs to whoever mixes.
  size_t _position = 0;
  float _gain;  // follows the volume within milliseconds, so that changes don't crackle
};

// Hears all that is mixed while it exists, without gap or loss. Read it often: it keeps what wasn't read yet.
class AudioTap {
 public:
  AudioTap();
  ~AudioTap();
  AudioTap(const AudioTap&) = delete;
  AudioTap& operator=(const AudioTap&) = delete;

  // What was heard since the last call: left and right at Mixer::RATE, in -1..1.
  std::vector<std::array<float, 2>> Read();
  AudioClip::Samples Read16Bit();

 private:
  friend class Mixer;
  std::vector<std::array<float, 2>> _heard;
};

// Stereo at a fixed rate. While no device is open the engine's frames drive it: each mixes as much as it
// lasts, so that tests and machines without sound hear the same.
class Mixer {
 public:
  static constexpr int RATE = 44100;

  // For the program's start: from then on the sound device sets the pace. Without one, false and a log line.
  static bool OpenDevice();
  // MP3 and Ogg can be decoded only while an output is open. Opens one that leads nowhere if there is none.
  static void EnsureDecoders();

  static std::shared_ptr<Voice> Play(std::shared_ptr<Recording> recording, float volume, float scale,
                                     bool loop);
  // Heard until it has ended.
  static void Add(std::shared_ptr<SoundSource> source);
  // Stops all voices that play it.
  static void Silence(const Recording& recording);

 private:
  friend class AudioTap;
  static const std::vector<std::array<float, 2>>& Mix(size_t length);
  static void MixForDevice(void*, uint8_t* out, int size);
  static void EndFrame();
  static void Close();
  static const FrameHook FRAME_END, SHUTDOWN;
};

}  // namespace engine
