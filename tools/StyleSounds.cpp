// Makes the sounds of buttons and the music, into assets/Sounds. After a change here:
//   cmake --build --preset release --target style_sounds && build/release/style_sounds
//   for n in 1 2; do sox build/bgm_000$n.wav -C 5 assets/Sounds/bgm/bgm_000$n.ogg; done
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <filesystem>
#include <fstream>
#include <numbers>
#include <random>
#include <string>
#include <vector>

namespace {

constexpr int RATE = 44100;
constexpr float TURN = 2 * std::numbers::pi_v<float>;
const std::filesystem::path FOLDER = TOVRIK_ASSET_FOLDER "/Sounds";

using Channel = std::vector<float>;

size_t Samples(float seconds) {
  return static_cast<size_t>(std::lround(seconds * RATE));
}
float Sine(float turns) {
  return std::sin(TURN * turns);
}
float Pitch(float key) {
  return 440 * std::exp2((key - 69) / 12);
}  // keys as on a piano: 60 is the middle C

// 16 bits, with the loudest sample at `peak`.
void SaveWav(const std::filesystem::path& path, std::vector<Channel> channels, float peak) {
  float loudest = 0;
  for (const Channel& channel : channels)
    for (const float sample : channel) loudest = std::max(loudest, std::abs(sample));
  const size_t count = channels.front().size() * channels.size();
  const auto bytes = static_cast<uint32_t>(2 * count);

  std::ofstream file(path, std::ios::binary);
  const auto write = [&](auto... values) {
    (file.write(reinterpret_cast<const char*>(&values), sizeof values), ...);
  };
  const auto width = static_cast<uint16_t>(2 * channels.size());
  file << "RIFF";
  write(uint32_t{36 + bytes});
  file << "WAVEfmt ";
  write(uint32_t{16}, uint16_t{1}, static_cast<uint16_t>(channels.size()), uint32_t{RATE},
        uint32_t{width} * RATE, width, uint16_t{16});
  file << "data";
  write(bytes);
  for (size_t i = 0; i < channels.front().size(); ++i)
    for (const Channel& channel : channels)
      write(static_cast<int16_t>(std::lround(channel[i] / loudest * peak * 32767)));
}

// ---- Buttons ------------------------------------------------------------------------------------

// Starts and ends without a click.
float Envelope(float time, float length, float attack, float decay) {
  return std::min(1.0f, time / attack) * std::exp(-time / decay) * std::min(1.0f, (length - time) / 0.005f);
}

template <class Shape>
Channel Draw(float length, Shape&& shape) {
  Channel sound(Samples(length));
  for (size_t i = 0; i < sound.size(); ++i) sound[i] = shape(static_cast<float>(i) / RATE);
  return sound;
}

// A small wooden drop: each key sounds `gap` seconds after the one before.
Channel Drops(std::initializer_list<float> keys, float gap, float length) {
  return Draw(length, [&](float time) {
    float sum = 0, start = 0;
    for (const float key : keys) {
      if (const float t = time - start; t >= 0)
        sum += Envelope(t, length - start, 0.002f, 0.045f) *
               (Sine(Pitch(key) * t) + 0.25f * std::exp(-t / 0.01f) * Sine(3.9f * Pitch(key) * t));
      start += gap;
    }
    return sum;
  });
}

// Noise around a frequency that may move. `width` is 0 to 1: narrow to wide.
template <class Frequency>
Channel Noise(float length, float width, Frequency&& frequency) {
  std::mt19937 random(7);
  std::uniform_real_distribution<float> any(-1, 1);
  float low = 0, band = 0;
  return Draw(length, [&](float time) {
    const float pace = 2 * std::sin(TURN / 2 * frequency(time) / RATE);
    low += pace * band;
    band += pace * (any(random) - low - width * band);
    return band * width;
  });
}

Channel Shutter() {
  constexpr float LENGTH = 0.16f;
  Channel sound = Noise(LENGTH, 0.9f, [](float time) { return time < 0.07f ? 2600.0f : 1900.0f; });
  for (size_t i = 0; i < sound.size(); ++i) {
    const float time = static_cast<float>(i) / RATE;
    float loudness = 0;
    for (const float start : {0.0f, 0.07f})
      if (time >= start) loudness += Envelope(time - start, LENGTH - start, 0.001f, 0.012f);
    sound[i] = sound[i] * loudness + 0.12f * loudness * Sine(180 * time);
  }
  return sound;
}

Channel Slide() {
  constexpr float LENGTH = 0.22f;
  Channel sound = Noise(LENGTH, 0.5f, [](float time) { return 700 + 5200 * time; });
  for (size_t i = 0; i < sound.size(); ++i) {
    const float swell = Sine(0.5f * static_cast<float>(i) / static_cast<float>(sound.size()));
    sound[i] *= swell * swell;
  }
  return sound;
}

// ---- Music --------------------------------------------------------------------------------------

// A piece that runs in a circle: what sounds beyond its end goes on at its start.
class Loop {
 public:
  Loop(float beats_a_minute, int beats) : _beat(60 / beats_a_minute) {
    for (Channel& channel : _channels) channel.resize(Samples(static_cast<float>(beats) * _beat));
  }

  // `shape` takes the time since the start, in seconds; `side` is -1 for left to 1 for right.
  template <class Shape>
  void Add(float beat, float seconds, float side, float loudness, Shape&& shape) {
    const size_t start = Samples(beat * _beat), length = Samples(seconds);
    const float left = loudness * std::cos((side + 1) * TURN / 8),
                right = loudness * std::sin((side + 1) * TURN / 8);
    for (size_t i = 0; i < length; ++i) {
      const float sample = shape(static_cast<float>(i) / RATE);
      const size_t at = (start + i) % _channels[0].size();
      _channels[0][at] += left * sample;
      _channels[1][at] += right * sample;
    }
  }

  void Pad(float beat, float beats, float key, float loudness) {
    const float length = beats * _beat + 1.5f;
    for (const float detune : {-0.06f, 0.07f})
      Add(beat, length, detune * 10, loudness, [=](float time) {
        const float turns = Pitch(key + detune) * time;
        const float swell = std::min({1.0f, time / 1.2f, (length - time) / 1.5f});
        return swell * swell * (Sine(turns) + 0.3f * Sine(2 * turns) + 0.1f * Sine(3 * turns));
      });
  }

  // An electric piano.
  void Piano(float beat, float key, float loudness, float side = 0) {
    constexpr float LENGTH = 3.2f;
    Add(beat, LENGTH, side, loudness, [=](float time) {
      const float turns = Pitch(key) * time;
      const float fade = Envelope(time, LENGTH, 0.004f, 0.9f);
      return fade * std::sin(TURN * turns + 1.1f * loudness * std::exp(-time / 0.35f) * Sine(turns)) +
             0.04f * std::exp(-time / 0.06f) * fade * Sine(14 * turns);
    });
  }

  // Wooden bars.
  void Marimba(float beat, float key, float loudness, float side = 0) {
    constexpr float LENGTH = 1.2f;
    Add(beat, LENGTH, side, loudness, [=](float time) {
      const float turns = Pitch(key) * time;
      return Envelope(time, LENGTH, 0.003f, 0.22f) *
             (Sine(turns) + 0.2f * std::exp(-time / 0.03f) * Sine(4 * turns));
    });
  }

  void Bass(float beat, float beats, float key, float loudness) {
    const float length = beats * _beat;
    Add(beat, length, 0, loudness, [=](float time) {
      const float turns = Pitch(key) * time;
      return Envelope(time, length, 0.03f, 1.6f) * (Sine(turns) + 0.25f * Sine(2 * turns));
    });
  }

  void AddRoom(float share) {
    for (size_t side = 0; side < 2; ++side) {
      const Channel dry = _channels[side];
      Channel wet(dry.size());
      // Echoes of different lengths, each darker than the one before. The first round fills the room.
      for (const float seconds : {0.0297f, 0.0371f, 0.0411f, 0.0437f, 0.0531f}) {
        Channel echo(Samples(seconds + 0.0007f * static_cast<float>(side)));
        float dark = 0;
        for (size_t i = 0; i < 2 * dry.size(); ++i) {
          float& sample = echo[i % echo.size()];
          dark += 0.35f * (sample - dark);
          if (i >= dry.size()) wet[i - dry.size()] += sample;
          sample = dry[i % dry.size()] + 0.82f * dark;
        }
      }
      for (size_t i = 0; i < dry.size(); ++i) _channels[side][i] += share * wet[i];
    }
  }

  void Save(const std::string& name) const { SaveWav(name, {_channels[0], _channels[1]}, 0.5f); }

 private:
  float _beat;
  std::array<Channel, 2> _channels;
};

struct Chord {
  float bass;
  std::array<float, 4> keys;
};

// For looking around: long chords, an arpeggio, and a melody that leaves room.
void SaveHomeMusic() {
  static constexpr Chord CHORDS[] = {{38, {62, 66, 69, 76}}, {35, {62, 66, 69, 73}}, {43, {62, 66, 71, 74}},
                                     {45, {62, 64, 69, 76}}, {38, {62, 66, 69, 73}}, {42, {61, 64, 69, 73}},
                                     {43, {62, 66, 69, 74}}, {45, {62, 64, 69, 71}}};
  struct Note {
    float beat, key;
  };
  static constexpr Note MELODY[] = {{0, 81},     {1.5f, 78},  {3, 76},  {4, 78},     {7, 74},
                                    {8.5f, 78},  {10, 76},    {11, 74}, {12, 76},    {16, 81},
                                    {17, 83},    {18.5f, 78}, {20, 81}, {22.5f, 76}, {24, 78},
                                    {25.5f, 74}, {27, 71},    {28, 76}, {30, 74}};
  Loop loop(72, 32);
  for (int bar = 0; bar < 8; ++bar) {
    const Chord& chord = CHORDS[bar];
    const auto beat = static_cast<float>(4 * bar);
    loop.Bass(beat, 3.8f, chord.bass, 0.5f);
    for (const float key : chord.keys) loop.Pad(beat, 4, key - 12, 0.09f);
    static constexpr int ORDER[] = {0, 2, 1, 3, 2, 1, 3, 2};
    for (int i = 0; i < 8; ++i)
      loop.Piano(beat + 0.5f * static_cast<float>(i), chord.keys[ORDER[i]], i % 4 == 0 ? 0.3f : 0.2f,
                 i % 2 == 0 ? -0.35f : 0.35f);
  }
  for (const Note& note : MELODY) loop.Piano(note.beat, note.key, 0.36f, 0.1f);
  loop.AddRoom(0.07f);
  loop.Save("build/bgm_0001.wav");
}

// For working: a light pulse of wooden bars that asks for no attention.
void SaveEditorMusic() {
  static constexpr Chord CHORDS[] = {{41, {65, 69, 72, 76}}, {40, {64, 67, 71, 74}}, {38, {62, 65, 69, 76}},
                                     {36, {64, 67, 71, 74}}, {41, {65, 69, 72, 79}}, {43, {65, 69, 71, 74}},
                                     {45, {64, 67, 72, 76}}, {43, {62, 65, 69, 71}}};
  static constexpr int PATTERN[] = {0, -1, 2, 1, -1, 3, 2, -1, 1, -1, 3, -1, 2, 1, -1, 2};  // -1: a rest
  Loop loop(80, 32);
  for (int bar = 0; bar < 8; ++bar) {
    const Chord& chord = CHORDS[bar];
    const auto beat = static_cast<float>(4 * bar);
    loop.Bass(beat, 2.4f, chord.bass, 0.45f);
    loop.Bass(beat + 2.5f, 1.4f, chord.bass, 0.35f);
    for (const float key : chord.keys) loop.Pad(beat, 4, key - 12, 0.07f);
    for (int i = 0; i < 16; ++i)
      if (PATTERN[i] >= 0)
        loop.Marimba(beat + 0.25f * static_cast<float>(i), chord.keys[PATTERN[i]] + 12,
                     i % 8 == 0 ? 0.3f : 0.19f, i % 4 < 2 ? -0.4f : 0.4f);
    if (bar % 2 == 1) {
      loop.Piano(beat, chord.keys[3] + 12, 0.3f);
      loop.Piano(beat + 1.5f, chord.keys[2] + 12, 0.26f);
    }
  }
  loop.AddRoom(0.06f);
  loop.Save("build/bgm_0002.wav");
}

}  // namespace

int main() {
  SaveWav(FOLDER / "se/se_0001.wav", {Shutter()}, 0.45f);
  SaveWav(FOLDER / "se/se_0002.wav", {Drops({76, 81}, 0.045f, 0.22f)}, 0.4f);
  SaveWav(FOLDER / "se/se_0003.wav", {Drops({74, 69}, 0.05f, 0.22f)}, 0.36f);
  SaveWav(FOLDER / "se/se_0104.wav", {Slide()}, 0.3f);
  SaveHomeMusic();
  SaveEditorMusic();
}
