// Sounds that can be played.
#pragma once

#include "engine/assets/Asset.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace engine {

// WAV, MP3 or Ogg, decoded whole when it is loaded. Each player shares it, so a clip can be let go while it
// sounds; Unload silences it everywhere instead.
class AudioClip : public Asset {
 public:
  // Sample pairs, left and right, at Mixer::RATE.
  using Samples = std::vector<std::array<int16_t, 2>>;

  explicit AudioClip(Samples samples);

  // Told apart by content. Throws on damaged data.
  static std::shared_ptr<AudioClip> Read(const AssetFile& file);
  static std::shared_ptr<AudioClip> Decode(std::string_view bytes);
  // None and a log line for a missing or damaged file.
  static std::shared_ptr<AudioClip> FromFile(const std::string& path);

  float Length() const;  // in seconds
  void Unload();

 private:
  friend class AudioSource;
  std::shared_ptr<const Samples> _samples;  // never none
};

}  // namespace engine
