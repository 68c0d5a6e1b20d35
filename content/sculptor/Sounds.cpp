// The music, the effects and Mano_tan's voice.
#include "content/sculptor/Easel.h"
#include "tools/Synthesizer.h"

#include <array>

using namespace synthesizer;

namespace sculptor {

namespace {

// ---- Music --------------------------------------------------------------------------------------

constexpr int SMALL_RATE = RATE / 2;

// So that a compressed loop ends where a block of its samples ends: else there would be a gap.
float Tempo(float beats_a_minute, int beats) {
  constexpr float BLOCK = 2 * 505.0f / RATE;
  const float seconds = 60 / beats_a_minute * static_cast<float>(beats);
  return 60 * static_cast<float>(beats) / (std::round(seconds / BLOCK) * BLOCK);
}

// Both sides in one, with half the samples. What sounds too high for them is taken away first.
Channel Reduced(const Loop& loop) {
  constexpr int REACH = 24;
  std::array<float, 2 * REACH + 1> weights;
  for (int i = -REACH; i <= REACH; ++i) {
    const float angle = TURN / 2 * static_cast<float>(i) * 0.46f;
    weights[static_cast<size_t>(i + REACH)] =
        (i == 0 ? 0.46f : 0.46f * std::sin(angle) / angle) *
        (0.5f + 0.5f * std::cos(TURN / 2 * static_cast<float>(i) / (REACH + 1)));
  }
  const auto& [left, right] = loop.Channels();
  Channel reduced(left.size() / 2);
  for (size_t i = 0; i < reduced.size(); ++i)
    for (size_t k = 0; k < weights.size(); ++k) {
      const size_t at = (2 * i + k + left.size() - REACH) % left.size();
      reduced[i] += weights[k] * (left[at] + right[at]);
    }
  return reduced;
}

// A plucked string: its high tones fade first.
void Pluck(Loop& loop, float beat, float key, float loudness, float side = 0) {
  constexpr float LENGTH = 2.6f;
  loop.Add(beat, LENGTH, side, loudness, [=](float time) {
    float sum = 0;
    for (int tone = 1; tone <= 7; ++tone) {
      const auto number = static_cast<float>(tone);
      sum += std::exp(-time * (0.9f + 1.1f * number)) / (0.6f + number) *
             Sine(number * Pitch(key) * time * (1 + 0.0003f * number * number));
    }
    return Envelope(time, LENGTH, 0.002f, 2) * sum;
  });
}

void Bell(Loop& loop, float beat, float key, float loudness, float side = 0) {
  constexpr float LENGTH = 3;
  loop.Add(beat, LENGTH, side, loudness, [=](float time) {
    const float turns = Pitch(key) * time;
    return Envelope(time, LENGTH, 0.002f, 0.8f) *
           (Sine(turns) + 0.35f * std::exp(-time / 0.25f) * Sine(2.76f * turns) +
            0.15f * std::exp(-time / 0.08f) * Sine(5.4f * turns));
  });
}

// A brush or a tick: the same noise each time, so that it's heard as one instrument.
void Tick(Loop& loop, float beat, float frequency, float decay, float loudness, float side = 0) {
  const Channel noise = Noise(0.25f, 0.6f, [=](float) { return frequency; });
  loop.Add(beat, 0.24f, side, loudness,
           [&](float time) { return Envelope(time, 0.24f, 0.001f, decay) * noise[Samples(time)]; });
}

struct Chord {
  float bass;
  std::array<float, 3> keys;
};
struct Note {
  float beat, key;
};

// A slow waltz at dusk.
Loop LampsLightUp() {
  static constexpr Chord CHORDS[] = {
      {38, {66, 69, 74}}, {37, {64, 69, 73}}, {35, {66, 71, 74}}, {42, {66, 69, 73}},
      {43, {67, 71, 74}}, {42, {66, 69, 74}}, {40, {64, 67, 71}}, {45, {64, 67, 73}},
      {38, {66, 69, 74}}, {42, {64, 70, 73}}, {35, {66, 71, 74}}, {43, {67, 71, 74}},
      {40, {67, 71, 76}}, {45, {67, 69, 73}}, {38, {66, 69, 74}}, {45, {64, 67, 69}}};
  static constexpr Note MELODY[] = {
      {0, 78},  {2, 81},  {3, 76},  {6, 74},  {8, 78},  {9, 73},  {12, 71}, {14, 74}, {15, 78}, {17, 76},
      {18, 79}, {19, 78}, {20, 76}, {21, 76}, {24, 78}, {26, 81}, {27, 82}, {30, 83}, {32, 81}, {33, 79},
      {35, 78}, {36, 76}, {37, 79}, {38, 83}, {39, 81}, {41, 76}, {42, 74}, {45, 73}, {47, 76}};
  Loop loop(Tempo(92, 48), 48);
  for (int bar = 0; bar < 16; ++bar) {
    const Chord& chord = CHORDS[bar];
    const auto beat = static_cast<float>(3 * bar);
    loop.Bass(beat, 2.8f, chord.bass, 0.32f);
    for (const float key : chord.keys) {
      loop.Pad(beat, 3, key - 12, 0.05f);
      loop.Piano(beat + 1, key - 12, 0.13f, -0.3f);
      loop.Piano(beat + 2, key - 12, 0.1f, -0.3f);
    }
  }
  for (const Note& note : MELODY) {
    Bell(loop, note.beat, note.key, 0.27f, 0.2f);
    loop.Piano(note.beat, note.key - 12, 0.22f, 0.2f);
  }
  loop.AddRoom(0.06f);
  return loop;
}

// Wood, a ticking clock, and nothing that has to be ready today.
Loop WorkshopAfternoon() {
  static constexpr Chord CHORDS[] = {
      {41, {65, 69, 72}}, {38, {65, 69, 74}}, {43, {65, 70, 74}}, {36, {64, 67, 72}},
      {41, {65, 69, 72}}, {45, {67, 72, 76}}, {46, {65, 70, 74}}, {36, {64, 70, 72}},
      {46, {65, 70, 74}}, {48, {64, 67, 72}}, {45, {64, 67, 72}}, {38, {65, 69, 74}},
      {43, {65, 70, 74}}, {36, {64, 70, 74}}, {41, {65, 69, 72}}, {36, {64, 67, 70}}};
  // Tones of the chord by number, on swung eighths.
  static constexpr int TUNES[2][8] = {{0, 2, -1, 1, 2, -1, 1, 0}, {2, -1, 1, 2, 0, 1, -1, 2}};
  static constexpr Note WHISTLE[] = {{32, 77}, {33.67f, 74}, {34, 77}, {36, 76}, {37.67f, 72}, {38, 76},
                                     {40, 79}, {41, 76},     {42, 72}, {44, 74}, {45.67f, 77}, {46, 81},
                                     {48, 79}, {49.67f, 77}, {50, 74}, {52, 76}, {53, 74},     {54, 72},
                                     {56, 69}, {57.67f, 72}, {58, 77}};
  Loop loop(Tempo(108, 64), 64);
  for (int bar = 0; bar < 16; ++bar) {
    const Chord& chord = CHORDS[bar];
    const auto beat = static_cast<float>(4 * bar);
    loop.Bass(beat, 1.6f, chord.bass, 0.36f);
    loop.Bass(beat + 2, 1, chord.bass + 7, 0.27f);
    loop.Bass(beat + 3.67f, 0.4f, chord.bass, 0.22f);
    for (const float key : chord.keys) {
      loop.Piano(beat + 1, key - 12, 0.11f, -0.4f);
      loop.Piano(beat + 2.67f, key - 12, 0.09f, -0.4f);
    }
    for (int i = 0; i < 8; ++i) {
      const float at = beat + static_cast<float>(i / 2) + (i % 2 == 0 ? 0 : 0.67f);
      if (const int tone = TUNES[bar % 2][i]; tone >= 0)
        loop.Marimba(at, chord.keys[static_cast<size_t>(tone)] + 12, i % 4 == 0 ? 0.3f : 0.21f, 0.3f);
      Tick(loop, at, i % 2 == 0 ? 5200.0f : 7000.0f, 0.018f, i % 4 == 2 ? 0.5f : 0.22f, 0.5f);
    }
  }
  for (const Note& note : WHISTLE) Bell(loop, note.beat, note.key, 0.2f, -0.2f);
  loop.AddRoom(0.045f);
  return loop;
}

// A few strings, far apart, and the night around them.
Loop MoonlitWalk() {
  static constexpr Chord CHORDS[] = {{45, {64, 69, 71}}, {41, {64, 69, 72}}, {48, {64, 67, 71}},
                                     {40, {64, 67, 71}}, {45, {64, 69, 72}}, {38, {65, 69, 76}},
                                     {41, {65, 69, 72}}, {40, {64, 68, 71}}};
  static constexpr Note MELODY[] = {
      {0, 76},     {1.5f, 77},  {2, 76},  {3, 72},  {4, 71},  {5.5f, 69},  {6, 71},  {8, 76},  {9, 79},
      {10, 83},    {11.5f, 81}, {12, 79}, {14, 76}, {16, 81}, {17.5f, 83}, {18, 84}, {19, 83}, {20, 81},
      {21.5f, 77}, {22, 76},    {24, 72}, {25, 76}, {26, 77}, {27.5f, 76}, {28, 71}, {30, 68}};
  Loop loop(Tempo(69, 32), 32);
  for (int bar = 0; bar < 8; ++bar) {
    const Chord& chord = CHORDS[bar];
    const auto beat = static_cast<float>(4 * bar);
    loop.Bass(beat, 3.8f, chord.bass, 0.36f);
    for (const float key : chord.keys) loop.Pad(beat, 4, key - 12, 0.1f);
    static constexpr size_t ORDER[] = {0, 1, 2, 1, 0, 2, 1, 2};
    for (int i = 0; i < 8; ++i)
      Pluck(loop, beat + 0.5f * static_cast<float>(i), chord.keys[ORDER[i]] - 12, i % 4 == 0 ? 0.3f : 0.2f,
            -0.3f);
    if (bar % 2 == 1) Bell(loop, beat + 2.5f, chord.keys[2] + 24, 0.07f, 0.5f);
  }
  for (const Note& note : MELODY) Pluck(loop, note.beat, note.key, 0.62f, 0.15f);
  loop.AddRoom(0.08f);
  return loop;
}

// ---- Effects ------------------------------------------------------------------------------------

Channel Shutter() {
  Channel noise = Noise(0.2f, 0.8f, [](float time) { return time < 0.08f ? 3200.0f : 2200.0f; });
  for (size_t i = 0; i < noise.size(); ++i) {
    const float time = static_cast<float>(i) / RATE;
    float loudness = 0;
    for (const float start : {0.0f, 0.018f, 0.085f})
      if (time >= start) loudness += Envelope(time - start, 0.2f - start, 0.0008f, 0.011f);
    noise[i] = loudness * (noise[i] + 0.1f * Sine(210 * time));
  }
  return noise;
}

Channel Pop() {
  float turns = 0;
  return Draw(0.22f, [&](float time) {
    turns += (340 + 620 * std::min(1.0f, time / 0.05f)) / RATE;
    return Envelope(time, 0.22f, 0.003f, 0.045f) * (Sine(turns) + 0.2f * Sine(2 * turns));
  });
}

// Something small is put down on wood.
Channel Clunk() {
  return Draw(0.3f, [](float time) {
    float sum = 0;
    for (const auto& [start, loudness] : {std::pair(0.0f, 1.0f), std::pair(0.075f, 0.35f)})
      if (const float t = time - start; t >= 0)
        for (const auto& [frequency, decay] : {std::pair(185.0f, 0.05f), std::pair(430.0f, 0.03f),
                                               std::pair(910.0f, 0.014f), std::pair(2050.0f, 0.005f)})
          sum += loudness * Envelope(t, 0.3f - start, 0.0008f, decay) * Sine(frequency * t);
    return sum;
  });
}

// ---- Voice --------------------------------------------------------------------------------------

// What the mouth does at a moment; in between it moves evenly.
struct Mouth {
  float time;
  std::array<float, 3> tones;  // what it makes louder, Hz
  float pitch;                 // Hz
  float voice;
  float breath = 0;  // hissing
  float hiss = 5000;
};
constexpr std::array<float, 3> A{950, 1500, 3100}, I{340, 2900, 3700}, U{400, 1500, 2900}, E{600, 2450, 3300},
    O{560, 1000, 3000}, M{280, 1200, 2600}, CLOSED{300, 1700, 2900};

Channel Speak(const std::vector<Mouth>& mouths) {
  std::mt19937 random(3);
  std::uniform_real_distribution<float> any(-1, 1);
  float turns = 0, low = 0, band = 0;
  size_t next = 1;
  return Draw(mouths.back().time, [&](float time) {
    while (next + 1 < mouths.size() && time > mouths[next].time) ++next;
    const Mouth &from = mouths[next - 1], &to = mouths[next];
    const float part = std::clamp((time - from.time) / (to.time - from.time), 0.0f, 1.0f);
    const auto mix = [part](float a, float b) { return a + (b - a) * part; };
    const float pitch = mix(from.pitch, to.pitch) * (1 + 0.008f * Sine(5.5f * time));
    turns += pitch / RATE;
    float voice = 0;
    for (int tone = 1; static_cast<float>(tone) * pitch < 6000; ++tone) {
      const float frequency = static_cast<float>(tone) * pitch;
      float loudness = 0.012f;
      for (size_t i = 0; i < 3; ++i) {
        const float off = (frequency - mix(from.tones[i], to.tones[i])) / (90 + 50 * static_cast<float>(i));
        loudness += (i == 0 ? 1.0f : i == 1 ? 0.55f : 0.28f) / (1 + off * off);
      }
      voice += loudness * Sine(static_cast<float>(tone) * turns + 0.13f * static_cast<float>(tone * tone));
    }
    const float pace = 2 * std::sin(TURN / 2 * mix(from.hiss, to.hiss) / RATE);
    low += pace * band;
    band += pace * (any(random) - low - 0.7f * band);
    return mix(from.voice, to.voice) * voice + mix(from.breath, to.breath) * band * 0.5f;
  });
}

// A robot's: with a second voice a little above, and a small case around it.
Channel AsRobot(const Channel& voice) {
  Channel result(voice.size() + Samples(0.12f));
  for (size_t i = 0; i < voice.size(); ++i) {
    const float time = static_cast<float>(i) / RATE;
    const float ring = 1 + 0.16f * Sine(70 * time);
    for (const auto& [delay, loudness] :
         {std::pair(0.0f, 1.0f), std::pair(0.011f, 0.32f), std::pair(0.023f, 0.18f), std::pair(0.06f, 0.06f)})
      result[i + Samples(delay)] += loudness * ring * voice[i];
  }
  return result;
}

// "Yahho!"
Channel Hello() {
  return Speak({{0, I, 330, 0},
                {0.03f, I, 340, 0.8f},
                {0.1f, A, 390, 1},
                {0.19f, A, 410, 0.9f},
                {0.22f, A, 410, 0},
                {0.26f, O, 520, 0, 0.25f, 1500},
                {0.32f, O, 540, 0.3f, 0.2f, 1400},
                {0.37f, O, 560, 1},
                {0.58f, O, 530, 0.9f},
                {0.78f, O, 430, 0.5f},
                {0.86f, U, 400, 0}});
}

// "Hai, chiizu!"
Channel Cheese() {
  return Speak({{0, A, 400, 0, 0.2f, 1700},
                {0.05f, A, 420, 0.4f, 0.12f, 1700},
                {0.09f, A, 440, 1},
                {0.19f, A, 430, 1},
                {0.27f, I, 390, 0.8f},
                {0.33f, I, 370, 0},
                {0.42f, I, 400, 0},
                {0.43f, I, 400, 0, 0.7f, 5200},
                {0.5f, I, 430, 0.1f, 0.5f, 5000},
                {0.54f, I, 470, 1},
                {0.82f, I, 500, 1},
                {0.86f, U, 470, 0.5f, 0.25f, 6000},
                {0.92f, U, 460, 0.4f, 0.3f, 6000},
                {0.97f, U, 430, 0.9f},
                {1.08f, U, 390, 0.6f},
                {1.16f, U, 370, 0}});
}

// "Mata ne."
Channel Goodbye() {
  return Speak({{0, M, 360, 0},
                {0.03f, M, 370, 0.7f},
                {0.08f, M, 380, 0.7f},
                {0.12f, A, 420, 1},
                {0.23f, A, 430, 0.9f},
                {0.26f, A, 430, 0},
                {0.31f, A, 430, 0},
                {0.315f, A, 430, 0, 0.7f, 3600},
                {0.335f, A, 430, 0.3f, 0.1f, 3600},
                {0.36f, A, 440, 1},
                {0.47f, A, 430, 0.9f},
                {0.5f, CLOSED, 430, 0.6f},
                {0.56f, CLOSED, 440, 0.6f},
                {0.6f, E, 480, 1},
                {0.8f, E, 520, 0.9f},
                {0.96f, E, 470, 0.5f},
                {1.05f, E, 440, 0}});
}

}  // namespace

void MakeSounds(const std::filesystem::path& world) {
  const auto file = [&](const std::string& name) {
    const std::filesystem::path folder = world / "bundles/sound" / name;
    std::filesystem::create_directories(folder);
    return folder / (name + ".wav");
  };
  Loop (*const music[])() = {&LampsLightUp, &WorkshopAfternoon, &MoonlitWalk};
  Channel (*const effects[])() = {&Shutter, &Pop, &Clunk};
  Channel (*const voices[])() = {&Hello, &Cheese, &Goodbye};
  for (size_t i = 0; i < 3; ++i) {
    const std::string number = "000" + std::to_string(i + 1);
    SaveWav(file("bgm_" + number), {Reduced(music[i]())}, 0.6f, SMALL_RATE);
    SaveWav(file("se_" + number), {effects[i]()}, 0.5f);
    SaveWav(file("voice_" + number), {AsRobot(voices[i]())}, 0.7f);
  }
}

}  // namespace sculptor
