// Reads films: H.264 and AAC in mp4 files.
#pragma once

#include "engine/audio/Recording.h"
#include "engine/graphics/Texture.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace engine {

// Pictures and sound are read independently of each other, each from front to back. Takes its time: not for
// the main thread.
class MovieReader {
 public:
  static constexpr int LARGEST_SIDE = 4096;

  struct Picture {
    double start;  // in seconds
    double end;
    std::vector<Pixel> pixels;  // as in a Texture
  };
  struct Sound {
    double start;
    std::vector<Recording::Sample> samples;
  };

  // Throws for whatever isn't a film.
  explicit MovieReader(const std::string& path);
  ~MovieReader();

  int Width() const { return _width; }
  int Height() const { return _height; }
  double Length() const { return _length; }  // in seconds, as the file has it
  int PictureCount() const { return _picture_count; }

  // None at the end. What is damaged is left out.
  std::optional<Picture> NextPicture();
  std::optional<Sound> NextSound();
  // The next picture is the one that is seen at that time, the next sound begins there.
  void Seek(double seconds);

 private:
  class Track;
  struct Converters;
  std::optional<Picture> Convert(const Track& track);

  std::unique_ptr<Track> _pictures;
  std::unique_ptr<Track> _sound;  // none: a silent film
  std::unique_ptr<Converters> _converters;
  int _width = 0;
  int _height = 0;
  double _length = 0;
  int _picture_count = 0;
  std::optional<double> _sought;  // pictures before it aren't wanted
  double _sound_from = 0;
};

}  // namespace engine
