// Sounds that can be played.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/audio/Recording.h"

namespace engine {

// WAV, MP3 or Ogg. Each player shares it, so a clip can be let go while it sounds; Unload silences it
// everywhere instead.
class AudioClip : public Asset {
 public:
  using Samples = std::vector<Recording::Sample>;

  explicit AudioClip(std::shared_ptr<Recording> recording)
      : _length(recording->Length()), _recording(std::move(recording)) {}
  explicit AudioClip(Samples samples) : AudioClip(std::make_shared<Recording>(std::move(samples))) {}

  // Told apart by content. Throws on damaged data.
  static std::shared_ptr<AudioClip> Read(const AssetFile& file);
  static std::shared_ptr<AudioClip> Decode(std::string_view bytes);
  // None and a log line for a missing or damaged file.
  static std::shared_ptr<AudioClip> FromFile(const std::string& path);

  float Length() const;  // in seconds
  void Unload();

 private:
  friend class AudioSource;
  std::shared_ptr<Recording> ToPlay();  // never none
  std::shared_ptr<Recording> Playing() const { return _recording ? _recording : _heard.lock(); }

  size_t _length;
  std::shared_ptr<Recording> _recording;  // none of music
  // Music is decoded anew for whoever plays it: it takes many times the room of its file.
  std::string _music;
  std::weak_ptr<Recording> _heard;
};

}  // namespace engine
