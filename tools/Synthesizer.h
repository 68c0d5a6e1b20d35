// A small synthesiser, for buttons and music.
#pragma once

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

namespace synthesizer {

constexpr int RATE = 44100;
constexpr float TURN = 2 * std::numbers::pi_v<float>;

using Channel = std::vector<float>;

inline size_t Samples(float seconds) {
  return static_cast<size_t>(std::lround(seconds * RATE));
}
inline float Sine(float turns) {
  return std::sin(TURN * turns);
}
// Keys are those of a piano: 60 is the middle C.
inline float Pitch(float key) {
  return 440 * std::exp2((key - 69) / 12);
}

// 16 bits, with the loudest sample at `peak`.
inline void SaveWav(const std::filesystem::path& path, std::vector<Channel> channels, float peak) {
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

// Starts and ends without a click.
inline float Envelope(float time, float length, float attack, float decay) {
  return std::min(1.0f, time / attack) * std::exp(-time / decay) * std::min(1.0f, (length - time) / 0.005f);
}

template <class Shape>
Channel Draw(float length, Shape&& shape) {
  Channel sound(Samples(length));
  for (size_t i = 0; i < sound.size(); ++i) sound[i] = shape(static_cast<float>(i) / RATE);
  return sound;
}

// A small wooden drop: each key sounds `gap` seconds after the one before.
inline Channel Drops(std::initializer_list<float> keys, float gap, float length) {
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

  // Strings that swell and fade.
  void Pad(float beat, float beats, float key, float loudness) {
    const float length = beats * _beat + 1.5f;
    for (const float detune : {-0.06f, 0.07f})
      Add(beat, length, detune * 10, loudness, [=](float time) {
        const float turns = Pitch(key + detune) * time;
        const float swell = std::min({1.0f, time / 0.9f, (length - time) / 1.5f});
        float sum = 0;
        for (int tone = 1; tone <= 6; ++tone)
          sum += Sine(static_cast<float>(tone) * turns) / std::pow(static_cast<float>(tone), 1.4f);
        return swell * swell * sum;
      });
  }

  // A piano with felt on its hammers: the louder, the brighter.
  void Piano(float beat, float key, float loudness, float side = 0) {
    constexpr float LENGTH = 3.2f;
    Add(beat, LENGTH, side, loudness, [=](float time) {
      float sum = 0;
      for (int tone = 1; tone <= 9; ++tone) {
        const auto number = static_cast<float>(tone);
        sum += std::exp(-time * (0.8f + 0.75f * number)) / std::pow(number, 1.9f - loudness) *
               Sine(number * Pitch(key) * time * (1 + 0.0002f * number * number));
      }
      return Envelope(time, LENGTH, 0.004f, 2) * sum;
    });
  }

  // A plucked string: its high tones fade first.
  void Pluck(float beat, float key, float loudness, float side = 0) {
    constexpr float LENGTH = 2.6f;
    Add(beat, LENGTH, side, loudness, [=](float time) {
      float sum = 0;
      for (int tone = 1; tone <= 7; ++tone) {
        const auto number = static_cast<float>(tone);
        sum += std::exp(-time * (0.9f + 1.1f * number)) / (0.6f + number) *
               Sine(number * Pitch(key) * time * (1 + 0.0003f * number * number));
      }
      return Envelope(time, LENGTH, 0.002f, 2) * sum;
    });
  }

  // A tongue of a musical box.
  void Bell(float beat, float key, float loudness, float side = 0) {
    constexpr float LENGTH = 3;
    Add(beat, LENGTH, side, loudness, [=](float time) {
      const float turns = Pitch(key) * time;
      return Envelope(time, LENGTH, 0.002f, 0.8f) *
             (Sine(turns) + 0.3f * std::exp(-time / 0.5f) * Sine(2 * turns) +
              0.35f * std::exp(-time / 0.25f) * Sine(2.76f * turns) +
              0.15f * std::exp(-time / 0.08f) * Sine(5.4f * turns));
    });
  }

  // Wooden bars.
  void Marimba(float beat, float key, float loudness, float side = 0) {
    constexpr float LENGTH = 1.2f;
    Add(beat, LENGTH, side, loudness, [=](float time) {
      const float turns = Pitch(key) * time;
      return Envelope(time, LENGTH, 0.003f, 0.22f) *
             (Sine(turns) + 0.35f * std::exp(-time / 0.05f) * Sine(4 * turns) +
              0.1f * std::exp(-time / 0.02f) * Sine(9.2f * turns));
    });
  }

  // A wooden flute, which begins to tremble on long notes.
  void Flute(float beat, float beats, float key, float loudness, float side = 0) {
    const float length = beats * _beat + 0.12f;
    const Channel breath = Noise(length, 0.3f, [=](float) { return 2 * Pitch(key); });
    Add(beat, length, side, loudness, [&](float time) {
      const float tremble = std::clamp((time - 0.35f) / 0.5f, 0.0f, 1.0f);
      const float turns = Pitch(key) * time + 0.05f * tremble * Sine(4.8f * time);
      const float swell = std::min({1.0f, time / 0.06f, (length - time) / 0.14f});
      return swell * (0.92f + 0.08f * tremble * Sine(4.8f * time)) *
             (Sine(turns) + 0.3f * Sine(2 * turns) + 0.16f * Sine(3 * turns) + 0.05f * Sine(4 * turns) +
              0.25f * breath[std::min(Samples(time), breath.size() - 1)]);
    });
  }

  // A small speaker has nothing of the lowest tone, and lets the ear add it to those above.
  void Bass(float beat, float beats, float key, float loudness) {
    const float length = beats * _beat;
    Add(beat, length, 0, loudness, [=](float time) {
      const float turns = Pitch(key) * time;
      return Envelope(time, length, 0.02f, 1.6f) *
             (Sine(turns) + 0.5f * Sine(2 * turns) + 0.3f * std::exp(-time / 0.6f) * Sine(3 * turns) +
              0.2f * std::exp(-time / 0.3f) * Sine(4 * turns));
    });
  }

  // A brush or a tick: the same noise each time, so that it's heard as one instrument.
  void Tick(float beat, float frequency, float decay, float loudness, float side = 0) {
    constexpr float LENGTH = 0.24f;
    const Channel noise = Noise(LENGTH + 0.01f, 0.6f, [=](float) { return frequency; });
    Add(beat, LENGTH, side, loudness,
        [&](float time) { return Envelope(time, LENGTH, 0.002f, decay) * noise[Samples(time)]; });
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
      // Blurs them, so that none is heard by itself.
      for (const float seconds : {0.0127f, 0.0051f, 0.0017f}) {
        const Channel sharp = wet;
        Channel held(Samples(seconds));
        for (size_t i = 0; i < 2 * dry.size(); ++i) {
          float& sample = held[i % held.size()];
          float& blurred = wet[i % dry.size()];
          blurred = sample - 0.6f * sharp[i % dry.size()];
          sample = sharp[i % dry.size()] + 0.6f * blurred;
        }
      }
      for (size_t i = 0; i < dry.size(); ++i) _channels[side][i] += share * wet[i];
    }
  }

  // As loud on average as asked for (1 is a square wave at full scale). What would be too loud then is turned
  // down for the moment.
  void Master(float average) {
    constexpr size_t BLOCK = RATE / 500;
    const size_t length = _channels[0].size(), count = (length + BLOCK - 1) / BLOCK;
    double power = 0;
    for (const Channel& channel : _channels)
      for (const float sample : channel) power += sample * sample;
    const auto gain = average / static_cast<float>(std::sqrt(power / static_cast<double>(2 * length)));
    // What each block allows, then what it and its neighbours do, then softly from one to the next.
    std::vector<float> allowed(count), near(count), smooth(count);
    for (size_t i = 0; i < length; ++i) {
      const float loud = gain * std::max(std::abs(_channels[0][i]), std::abs(_channels[1][i]));
      float& part = allowed[i / BLOCK];
      part = std::min(part == 0 ? 1 : part, LOUDEST / std::max(loud, LOUDEST));
    }
    constexpr size_t REACH = 12;
    const auto around = [&](const std::vector<float>& blocks, size_t i, size_t k) {
      return blocks[(i + k + count - REACH) % count];
    };
    for (size_t i = 0; i < count; ++i) {
      near[i] = 1;
      for (size_t k = 0; k <= 2 * REACH; ++k) near[i] = std::min(near[i], around(allowed, i, k));
    }
    // One block less than the reach, as the gain runs from one block's start to the next one's.
    for (size_t i = 0; i < count; ++i)
      for (size_t k = 1; k < 2 * REACH; ++k) smooth[i] += around(near, i, k) / (2 * REACH - 1);
    for (size_t i = 0; i < length; ++i) {
      const float part = static_cast<float>(i % BLOCK) / BLOCK;
      const float turned = smooth[i / BLOCK] + part * (smooth[(i / BLOCK + 1) % count] - smooth[i / BLOCK]);
      for (Channel& channel : _channels) channel[i] *= gain * turned;
    }
  }

  void Save(const std::filesystem::path& path) {
    Master(0.24f);
    SaveWav(path, {_channels[0], _channels[1]}, LOUDEST);
  }

 private:
  static constexpr float LOUDEST = 0.85f;  // packing adds a little

  float _beat;
  std::array<Channel, 2> _channels;
};

}  // namespace synthesizer
