/*
 * Gives sound samples by position, either from a ready list or from a Vorbis file that is decoded
 * only as far as somebody has asked. At() pulls blocks from the decoder into the list until the
 * wanted position is there, and drops the decoder once it has no more to give; from then on only
 * the list is read. Nothing here takes a lock, and At() changes both list and decoder, so calls
 * for one recording mustn't overlap.
 */
#include "engine/audio/Recording.h"

#include "engine/audio/Mixer.h"

#include <vorbis/vorbisfile.h>

#include <cstring>
#include <stdexcept>
#include <string>

namespace engine {

class Recording::Decoder {
 public:
  explicit Decoder(std::string_view bytes) : _bytes(bytes) {
    if (ov_open_callbacks(this, &_file, nullptr, 0, {&Read, &Seek, nullptr, &Tell}) != 0)
      throw std::runtime_error("the Ogg file is damaged, or holds no Vorbis sound");
  }
  ~Decoder() { ov_clear(&_file); }
  // vorbisfile keeps the address of this object for its callbacks, so it has to stay where it was
  // made.
  Decoder(const Decoder&) = delete;
  Decoder& operator=(const Decoder&) = delete;

  int Channels() { return ov_info(&_file, -1)->channels; }
  bool Suits() {
    // A chained file may change rate and channels from one stream to the next, so only a single
    // stream is taken.
    return ov_streams(&_file) == 1 && ov_info(&_file, -1)->rate == Mixer::RATE && Channels() <= 2;
  }
  size_t Length() { return static_cast<size_t>(std::max<ogg_int64_t>(0, ov_pcm_total(&_file, -1))); }

  // Adds a few samples; false at the end.
  bool Continue(std::vector<Sample>& samples) {
    std::array<int16_t, 2048> block;
    int link = 0;
    long size = OV_HOLE;
    // A hole is a gap in the data that decoding can go on after; any other negative result ends
    // the sound.
    while (size == OV_HOLE)
      size =
          ov_read(&_file, reinterpret_cast<char*>(block.data()), sizeof block, 0, sizeof(int16_t), 1, &link);
    if (size <= 0) return false;
    const auto channels = static_cast<size_t>(Channels());
    // With one channel both indices are the same, so mono goes to left and right alike; with two
    // they are i and i + 1.
    for (size_t i = 0; i + channels <= static_cast<size_t>(size) / sizeof(int16_t); i += channels)
      samples.push_back({block[i], block[i + channels - 1]});
    return true;
  }

 private:
  static size_t Read(void* out, size_t size, size_t count, void* self) {
    // These names are bound to the fields in the order of their declaration, so a field added or
    // moved must be added or moved here too.
    auto& [bytes, at, file] = *static_cast<Decoder*>(self);
    const size_t length = std::min(size * count, bytes.size() - at);
    std::memcpy(out, bytes.data() + at, length);
    at += length;
    return length / size;
  }
  static int Seek(void* self, ogg_int64_t offset, int from) {
    auto& [bytes, at, file] = *static_cast<Decoder*>(self);
    const size_t start = from == SEEK_SET ? 0 : from == SEEK_CUR ? at : bytes.size();
    const ogg_int64_t target = static_cast<ogg_int64_t>(start) + offset;
    if (target < 0 || target > static_cast<ogg_int64_t>(bytes.size())) return -1;
    at = static_cast<size_t>(target);
    return 0;
  }
  static long Tell(void* self) { return static_cast<long>(static_cast<Decoder*>(self)->_at); }

  const std::string _bytes;
  size_t _at = 0;
  OggVorbis_File _file;
};

Recording::Recording(std::vector<Sample> samples) : _samples(std::move(samples)), _length(_samples.size()) {}
// Fields are set in the order of their declaration, so the length is read before the decoder is
// moved away.
Recording::Recording(std::unique_ptr<Decoder> decoder)
    : _length(decoder->Length()), _decoder(std::move(decoder)) {}
// Stands here because unique_ptr can delete a Decoder only where that class is complete.
Recording::~Recording() = default;

std::shared_ptr<Recording> Recording::OpenVorbis(std::string_view bytes) {
  auto decoder = std::make_unique<Decoder>(bytes);
  if (!decoder->Suits()) return nullptr;
  return std::shared_ptr<Recording>(new Recording(std::move(decoder)));
}

Recording::Sample Recording::At(size_t position) {
  // Moving a long piece would be heard.
  if (_samples.empty() && _decoder) _samples.reserve(std::min(_length, size_t{10 * 60 * Mixer::RATE}));
  // A jump ahead decodes everything in between, and all of it stays in memory.
  while (position >= _samples.size() && _decoder)
    if (!_decoder->Continue(_samples)) _decoder.reset();
  return position < _samples.size() ? _samples[position] : Sample{};  // a file may promise more than it has
}

}  // namespace engine
