// What a clip sounds like.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

namespace engine {

// Sample pairs, left and right, at Mixer::RATE.
class Recording {
 public:
  using Sample = std::array<int16_t, 2>;

  explicit Recording(std::vector<Sample> samples);
  ~Recording();
  // Of a Vorbis file, decoded while it is first heard: a piece of music would hold up a page. None if it has
  // another rate. Throws on damaged data.
  static std::shared_ptr<Recording> OpenVorbis(std::string_view bytes);

  size_t Length() const { return _length; }
  Sample At(size_t position);  // for whoever mixes

 private:
  class Decoder;
  explicit Recording(std::unique_ptr<Decoder> decoder);

  std::vector<Sample> _samples;
  size_t _length;
  std::unique_ptr<Decoder> _decoder;  // until all is decoded
};

}  // namespace engine
