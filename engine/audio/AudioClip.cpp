/*
 * Turns the bytes of sound files into clips and hands their recordings to the players. Decode goes
 * by the first bytes: Ogg is tried with OpenVorbis first, WAV is converted through SDL, and MP3
 * and other Ogg go through the mixer library. Short clips keep their decoded samples; long Vorbis
 * ones keep only the file's bytes, which ToPlay decodes when nobody plays them yet. The decoders
 * throw on bad data, and FromFile turns that into a log line.
 */
#include "engine/audio/AudioClip.h"

#include "engine/audio/Mixer.h"
#include "engine/base/Log.h"
#include "engine/data/WholeFile.h"

#include <SDL_mixer.h>

#include <cstring>
#include <filesystem>

namespace engine {

ENGINE_DATA_ASSET(AudioClip, ".wav", ".mp3", ".ogg")

namespace {

constexpr Uint32 LONGEST_SECONDS = 30 * 60;
// This also keeps the size within an int, which SDL_RWFromConstMem takes.
constexpr size_t LARGEST_FILE = size_t{64} << 20;
constexpr size_t MUSIC = 20 * Mixer::RATE;  // from this length on

template <class T>
using SdlPointer = std::unique_ptr<T, void (*)(T*)>;

AudioClip::Samples ToSamples(const void* bytes, size_t size) {
  AudioClip::Samples samples(size / sizeof(AudioClip::Samples::value_type));
  if (!samples.empty()) std::memcpy(samples.data(), bytes, samples.size() * sizeof samples[0]);
  return samples;
}

// The decoder takes as much memory as a chunk says it needs.
void CheckChunks(std::string_view wav) {
  // The first chunk follows 12 bytes of header. Each has a name and a size of 4 bytes each, then
  // its data, filled up to an even length: one of 5 bytes at 12 has its data at 20, and the next
  // starts at 26.
  for (size_t at = 12; at + 8 <= wav.size();) {
    uint32_t size = 0;
    std::memcpy(&size, &wav[at + 4], sizeof size);
    at += 8;
    if (size > wav.size() - at) throw std::runtime_error("the file ends early");
    at += size + size % 2;
  }
}

// Not left to the mixer library, which trusts the rate in the file when it takes memory for the result.
AudioClip::Samples DecodeWav(SDL_RWops& file) {
  SDL_AudioSpec form;
  Uint8* data = nullptr;
  Uint32 size = 0;
  if (SDL_LoadWAV_RW(&file, 0, &form, &data, &size) == nullptr) throw std::runtime_error(SDL_GetError());
  const SdlPointer<Uint8> owned(data, SDL_FreeWAV);
  if (form.freq < 4000 || form.freq > 192000) throw std::runtime_error("an odd sampling rate");
  // Bytes for one moment on all channels: 16-bit stereo gives 2 * 16 / 8 = 4.
  const Uint32 unit = form.channels * SDL_AUDIO_BITSIZE(form.format) / 8u;
  // Both divisions round down, so the limit is passed only from 1801 whole seconds on.
  if (size / unit / static_cast<Uint32>(form.freq) > LONGEST_SECONDS)
    throw std::runtime_error("the sound is too long");

  SDL_AudioCVT conversion;
  if (SDL_BuildAudioCVT(&conversion, form.format, form.channels, form.freq, AUDIO_S16SYS, 2, Mixer::RATE) < 0)
    throw std::runtime_error(SDL_GetError());
  conversion.len = static_cast<int>(size - size % unit);
  // SDL converts in place, and the result can take up to len_mult times the room.
  std::vector<Uint8> buffer(static_cast<size_t>(conversion.len) * static_cast<size_t>(conversion.len_mult));
  std::copy_n(data, conversion.len, buffer.begin());
  conversion.buf = buffer.data();
  // Stands as the length of the result when no conversion is needed.
  conversion.len_cvt = conversion.len;
  if (conversion.needed && SDL_ConvertAudio(&conversion) != 0) throw std::runtime_error(SDL_GetError());
  return ToSamples(buffer.data(), static_cast<size_t>(conversion.len_cvt));
}

AudioClip::Samples DecodeCompressed(SDL_RWops& file) {
  // Held until the samples are copied, so that the mixer can't close or reopen its output
  // meanwhile. The chunk is declared later and so is freed before the lock goes.
  const auto decoders = Mixer::HoldDecoders();
  const SdlPointer<Mix_Chunk> chunk(Mix_LoadWAV_RW(&file, 0), Mix_FreeChunk);
  if (!chunk) throw std::runtime_error(Mix_GetError());
  return ToSamples(chunk->abuf, chunk->alen);
}

std::shared_ptr<AudioClip> FromRecording(std::shared_ptr<Recording> recording) {
  if (recording->Length() == 0) throw std::runtime_error("there is no sound in it");
  return std::make_shared<AudioClip>(std::move(recording));
}

}  // namespace

std::shared_ptr<AudioClip> AudioClip::Read(const AssetFile& file) {
  return Decode(file.bytes);
}

std::shared_ptr<AudioClip> AudioClip::Decode(std::string_view bytes) {
  if (bytes.empty()) throw std::runtime_error("the file is empty");
  if (bytes.size() > LARGEST_FILE) throw std::runtime_error("the file is too large for a sound");
  if (bytes.starts_with("OggS"))
    if (auto recording = Recording::OpenVorbis(bytes)) {
      auto clip = FromRecording(std::move(recording));
      // _length was taken from the recording when the clip was made, so it stays right after the
      // recording is dropped.
      if (clip->_length >= MUSIC) {
        clip->_music = bytes;
        clip->_recording.reset();
      }
      return clip;
    }
  // Freed here, as the mixer library forgets it when the data is damaged.
  const std::unique_ptr<SDL_RWops, int (*)(SDL_RWops*)> file(
      SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), SDL_RWclose);
  // Without a tag, an MP3 starts with eleven set bits: ff fb passes, as fb & e0 is e0.
  const bool is_mp3 = bytes.starts_with("ID3") || (bytes.size() > 2 && bytes[0] == '\xff' &&
                                                   (static_cast<uint8_t>(bytes[1]) & 0xe0) == 0xe0);
  Samples samples;
  if (bytes.starts_with("RIFF")) {
    CheckChunks(bytes);
    samples = DecodeWav(*file);
  } else if (is_mp3 || bytes.starts_with("OggS")) {
    samples = DecodeCompressed(*file);
  } else {
    throw std::runtime_error("neither WAV, MP3 nor Ogg");
  }
  return FromRecording(std::make_shared<Recording>(std::move(samples)));
}

std::shared_ptr<AudioClip> AudioClip::FromFile(const std::string& path) {
  const std::optional<std::string> bytes = ReadWholeFile(path);
  try {
    if (!bytes) throw std::runtime_error("there is no such file");
    auto clip = Decode(*bytes);
    clip->SetName(std::filesystem::path(path).stem().string());
    return clip;
  } catch (const std::exception& error) {
    Log::Error(path + " can't be read as a sound: " + error.what());
    return nullptr;
  }
}

float AudioClip::Length() const {
  return static_cast<float>(_length) / Mixer::RATE;
}

// Whoever plays the same music at the same time shares one recording. _heard is weak, so the
// decoded samples go with the last player.
std::shared_ptr<Recording> AudioClip::ToPlay() {
  std::shared_ptr<Recording> recording = Playing();
  if (!recording) _heard = recording = Recording::OpenVorbis(_music);
  return recording;
}

void AudioClip::Unload() {
  // First, while Playing still finds the old recording.
  if (const auto recording = Playing()) Mixer::Silence(*recording);
  // An empty recording rather than none: ToPlay then never turns to the cleared _music, and the
  // mixer gives a voice that has already ended.
  _recording = std::make_shared<Recording>(Samples());
  _length = 0;
  _music.clear();
}

}  // namespace engine
