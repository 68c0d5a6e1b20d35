// Writes films: H.264 and AAC in an mp4 file.
#pragma once

#include "engine/audio/Recording.h"
#include "engine/graphics/Texture.h"

#include <memory>
#include <span>
#include <string>

namespace engine {

// Takes its time: not for the main thread. Each call throws when the file can't be written; what is left then
// is no film.
class MovieWriter {
 public:
  struct Format {
    int width;  // both even
    int height;
    int frame_rate;        // about: pictures may come at any time
    float quality = 0.8f;  // 0..1
  };

  MovieWriter(const std::string& path, const Format& format);
  ~MovieWriter();

  // Seen from that time on, until the next. In their order.
  void AddPicture(double seconds, std::span<const Pixel> pixels);
  // What follows the sound so far. Pairs at Mixer::RATE.
  void AddSound(std::span<const Recording::Sample> samples);
  // Without it the file can't be played.
  void Finish();

 private:
  class File;
  std::unique_ptr<File> _file;
};

}  // namespace engine
