// Makes the sounds of buttons and the music, into assets/Sounds. After a change here:
//   cmake --build --preset release --target style_sounds && build/release/style_sounds
//   for n in 1 2; do sox build/bgm_000$n.wav -C 5 assets/Sounds/bgm/bgm_000$n.ogg; done
#include "tools/Synthesizer.h"

using namespace synthesizer;

namespace {

const std::filesystem::path FOLDER = TOVRIK_ASSET_FOLDER "/Sounds";

// ---- Buttons ------------------------------------------------------------------------------------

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
