// Makes the sounds of a draw, into assets/Sounds/se. After a change here:
//   cmake --build --preset release --target lotra_sounds && build/release/lotra_sounds
#include "tools/Synthesizer.h"

using namespace synthesizer;

namespace {

// All keys are of one scale, so that what sounds together fits.
constexpr float C = 60, D = 62, E = 64, G = 67, A = 69;

// One channel of a fixed length that the methods mix into. Each returns the sound itself, so that
// calls can be chained, and Save comes last.
struct Sound {
  explicit Sound(float length) : channel(Samples(length)) {}

  // Calls `shape` with the seconds since `start`, not since the beginning of the channel.
  template <class Shape>
  Sound& Add(float start, float seconds, float loudness, Shape&& shape) {
    // `start` must lie within the channel, as the subtraction is unsigned. What reaches beyond the
    // end is cut: a Boom of 1.1 s at 0.11 in a sound of 0.4 s gets 0.29 s.
    const size_t first = Samples(start), count = std::min(Samples(seconds), channel.size() - first);
    for (size_t i = 0; i < count; ++i) channel[first + i] += loudness * shape(static_cast<float>(i) / RATE);
    return *this;
  }

  // Rings until the channel ends. The upper tones fade faster than the lowest, and 2.76 and 5.4
  // are no whole multiples of it, which makes the sound metallic.
  Sound& Bell(float start, float key, float loudness, float decay = 0.6f) {
    const float length = static_cast<float>(channel.size()) / RATE - start;
    return Add(start, length, loudness, [=](float time) {
      const float turns = Pitch(key) * time;
      return Envelope(time, length, 0.002f, decay) *
             (Sine(turns) + 0.35f * std::exp(-time / 0.4f) * Sine(2.001f * turns) +
              0.3f * std::exp(-time / 0.12f) * Sine(2.76f * turns) +
              0.12f * std::exp(-time / 0.05f) * Sine(5.4f * turns));
    });
  }
  // Brass, more or less: it opens after the start.
  Sound& Horn(float start, float length, float key, float loudness) {
    return Add(start, length, loudness, [=](float time) {
      // Rises to nearly 1 within 0.09 s, then sinks slowly. As an exponent that grows with the
      // tone's number is applied to it, high tones come in later: at 0.5 the first has 0.78 of its
      // strength and the ninth 0.11.
      const float open = std::min(1.0f, time / 0.09f) * std::exp(-time / 1.4f);
      float sum = 0;
      for (int tone = 1; tone <= 9; ++tone) {
        const auto number = static_cast<float>(tone);
        // The second sine is a little sharp, so that the two beat against each other.
        sum += std::pow(open, 0.35f * number) / number *
               (Sine(number * Pitch(key) * time) + Sine(number * Pitch(key + 0.08f) * time));
      }
      // Fades in over 15 ms and out over the last 120 ms, so that neither end clicks.
      return std::min({1.0f, time / 0.015f, (length - time) / 0.12f}) * sum;
    });
  }
  // The added term makes the phase run 1 + 0.08 / 0.06 = 2.33 times as fast at first, and it
  // settles on the key's own pitch.
  Sound& Boom(float start, float key, float loudness) {
    return Add(start, 1.1f, loudness, [=](float time) {
      // It falls by an octave as it fades.
      return Envelope(time, 1.1f, 0.003f, 0.3f) *
             Sine(Pitch(key) * (time + 0.08f * (1 - std::exp(-time / 0.06f))));
    });
  }
  // Air that moves from one height to another.
  Sound& Wind(float start, float length, float from, float to, float loudness, float peak = 0.5f) {
    // Moves by equal ratios: halfway from 140 to 900 it is at 355. The extra 0.01 s keeps the
    // index below within `air` when the last time is rounded.
    const Channel air =
        Noise(length + 0.01f, 0.45f, [=](float time) { return from * std::pow(to / from, time / length); });
    return Add(start, length, loudness, [&](float time) {
      const float part = time / length;
      // Climbs to 1 at `peak`, a share of the length, and falls to 0 at the end: 0.85 of 1.25 s
      // puts the top at 1.06 s.
      const float swell = part < peak ? part / peak : (1 - part) / (1 - peak);
      return swell * swell * air[Samples(time)];
    });
  }
  Sound& Glitter(float start, float length, float loudness, int count) {
    static constexpr float SCALE[] = {C, D, E, G, A};
    // A fixed seed, so that each run makes the same sound.
    std::mt19937 random(5);
    for (int i = 0; i < count; ++i) {
      const float part = static_cast<float>(i) / static_cast<float>(count);
      // Two octaves above the scale, and three in the second half, while the loudness sinks
      // towards 0.3 of its start.
      Bell(start + part * length, SCALE[random() % 5] + 24 + (part > 0.5f ? 12.0f : 0.0f),
           loudness * (1 - 0.7f * part), 0.22f);
    }
    return *this;
  }
  // A little room around it.
  void Save(int id, float peak) {
    // A copy, so that the echoes don't get into the channel itself.
    Channel wet = channel;
    for (const float seconds : {0.031f, 0.047f, 0.071f, 0.113f}) {
      const size_t delay = Samples(seconds);
      // Reads samples that already hold echoes, so each repeats at 0.22, 0.048 and so on. The four
      // delays run one after the other, and each also repeats the echoes of those before.
      for (size_t i = delay; i < wet.size(); ++i) wet[i] += 0.22f * wet[i - delay];
    }
    const size_t fade = Samples(0.08f);
    // Brings the last 0.08 s down to exactly 0, which hides where bells were cut off. The sound
    // must be at least that long.
    for (size_t i = 0; i < fade; ++i)
      wet[wet.size() - 1 - i] *= static_cast<float>(i) / static_cast<float>(fade);
    SaveWav(std::filesystem::path(TOVRIK_ASSET_FOLDER) / "Sounds/se" / ("se_0" + std::to_string(id) + ".wav"),
            {wet}, peak);
  }

  Channel channel;
};

}  // namespace

int main() {
  // The gate wakes up.
  Sound(1.3f).Wind(0, 1.25f, 140, 900, 1, 0.85f).Boom(0, C - 24, 0.5f).Save(126, 0.42f);
  Sound(1.3f).Boom(0, C - 12, 0.7f).Bell(0, C + 12, 0.4f).Bell(0.06f, G + 12, 0.35f).Save(116, 0.6f);
  Sound(1.8f)
      .Boom(0, C - 12, 0.9f)
      .Bell(0, C + 12, 0.4f)
      .Bell(0.05f, E + 12, 0.35f)
      .Bell(0.1f, G + 12, 0.35f)
      .Glitter(0.15f, 0.9f, 0.16f, 12)
      .Save(117, 0.68f);
  Sound(2.4f)
      .Boom(0, C - 24, 1.6f)
      .Wind(0, 0.9f, 5000, 300, 0.7f, 0.05f)
      .Horn(0.02f, 1.3f, C - 12, 0.1f)
      .Horn(0.02f, 1.3f, G - 12, 0.1f)
      .Bell(0.1f, C + 12, 0.3f)
      .Bell(0.2f, E + 12, 0.3f)
      .Bell(0.3f, A + 12, 0.35f)
      .Glitter(0.35f, 1.4f, 0.2f, 22)
      .Save(118, 0.8f);
  // More than the gate had promised.
  Sound(1.6f)
      .Wind(0, 0.28f, 500, 6000, 0.8f, 0.95f)
      .Boom(0.26f, C - 12, 0.9f)
      .Bell(0.26f, E + 12, 0.4f)
      .Bell(0.32f, A + 12, 0.4f)
      .Bell(0.38f, C + 24, 0.45f)
      .Glitter(0.4f, 0.7f, 0.18f, 12)
      .Save(119, 0.75f);
  // It opens, and we fly in.
  Sound(2.8f)
      .Wind(0, 0.58f, 200, 3500, 0.8f, 0.96f)
      .Boom(0.54f, C - 24, 1.7f)
      .Horn(0.54f, 0.9f, C - 12, 0.07f)
      .Horn(0.54f, 0.9f, E - 12, 0.07f)
      .Glitter(0.6f, 0.8f, 0.16f, 12)
      .Wind(1.1f, 1.6f, 250, 7000, 1.3f, 0.92f)
      .Save(120, 0.8f);
  // The capsules, one after the other.
  Sound capsules(1.5f);
  static constexpr float STEPS[] = {C, D, E, G, A, C + 12, D + 12, E + 12, G + 12, A + 12};
  // The bells start 0.075 s apart, from 0.05 to 0.725 s, and decay quickly so that they stay
  // distinct.
  for (int i = 0; i < 10; ++i)
    capsules.Bell(0.05f + 0.075f * static_cast<float>(i), STEPS[i] + 12, 0.3f, 0.12f);
  capsules.Save(121, 0.5f);
  // What was in one.
  Sound(1.0f)
      .Wind(0, 0.12f, 3000, 900, 0.8f, 0.1f)
      .Bell(0, G + 12, 0.4f, 0.3f)
      .Bell(0.09f, C + 24, 0.45f)
      .Save(122, 0.55f);
  Sound golden(1.9f);
  golden.Boom(0, C - 12, 0.6f).Wind(0, 0.3f, 4000, 700, 0.6f, 0.1f);
  for (int i = 0; const float key : {C, E, G, C + 12}) {
    // `i` is raised here already, so it is 4 at the last key in the next line: that horn holds for
    // 1.1 s, the others for 0.12 s.
    const float start = 0.085f * static_cast<float>(i++);
    golden.Bell(start, key + 12, 0.35f).Horn(start, i == 4 ? 1.1f : 0.12f, key, 0.08f);
  }
  golden.Glitter(0.4f, 1.0f, 0.14f, 12).Save(123, 0.72f);
  Sound grand(3.3f);
  grand.Boom(0, C - 24, 1.8f).Wind(0, 1.1f, 7000, 300, 0.9f, 0.04f);
  // The three chords join without a gap: 0 + 0.42 s, then 0.42 + 0.3 s, then 0.72 s on.
  for (const float key : {C - 12, G - 12, C, E}) grand.Horn(0, 0.42f, key, 0.09f);
  for (const float key : {D - 12, A - 12, D, G}) grand.Horn(0.42f, 0.3f, key, 0.09f);
  for (const float key : {C - 12, G - 12, E, G, C + 12}) grand.Horn(0.72f, 2.2f, key, 0.1f);
  grand.Glitter(0.1f, 2.6f, 0.2f, 44).Save(124, 0.88f);
  // It trembles: something is in it.
  Sound(0.4f).Boom(0, C - 19, 1).Boom(0.11f, C - 17, 0.6f).Save(125, 0.62f);
}
