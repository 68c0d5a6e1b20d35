// Makes the sounds of buttons and the music, into assets/Sounds. After a change here:
//   cmake --build --preset release --target style_sounds && build/release/style_sounds
//   for n in 1 2; do sox build/bgm_000$n.wav -C 3 assets/Sounds/bgm/bgm_000$n.ogg; done
#include "tools/Score.h"
#include "tools/Synthesizer.h"

using namespace synthesizer;

namespace {

// Renders six short button sounds and two looping pieces of music to WAV files. A button sound is
// a single mono Channel that goes straight to SaveWav, which scales it to the peak given in main.
// Each piece of music builds a Loop instead: notes are placed by beat, then AddRoom adds echo,
// then Save evens out the loudness and writes the file. That order matters, since both later steps
// work on the whole mix. Buttons go under FOLDER, while music goes to build/ relative to the
// working directory, to be packed afterwards.
const std::filesystem::path FOLDER = TOVRIK_ASSET_FOLDER "/Sounds";

// ---- Buttons ------------------------------------------------------------------------------------

Channel Shutter() {
  constexpr float LENGTH = 0.16f;
  // The pitch of the noise drops at 0.07 s, the same moment as the second start below; change both
  // together.
  Channel sound = Noise(LENGTH, 0.9f, [](float time) { return time < 0.07f ? 2600.0f : 1900.0f; });
  for (size_t i = 0; i < sound.size(); ++i) {
    const float time = static_cast<float>(i) / RATE;
    float loudness = 0;
    // Two clicks from one run of noise. By 0.07 s the first has decayed to about exp(-5.8), or
    // 0.003, so the second is heard apart. Taking start off the length makes both fade out at the
    // end of the sound.
    for (const float start : {0.0f, 0.07f})
      if (time >= start) loudness += Envelope(time - start, LENGTH - start, 0.001f, 0.012f);
    sound[i] = sound[i] * loudness + 0.12f * loudness * Sine(180 * time);
  }
  return sound;
}

Channel Slide() {
  constexpr float LENGTH = 0.22f;
  // Rises from 700 Hz to about 1840 Hz over the 0.22 s.
  Channel sound = Noise(LENGTH, 0.5f, [](float time) { return 700 + 5200 * time; });
  for (size_t i = 0; i < sound.size(); ++i) {
    // Half a turn of the sine over the whole sound goes from 0 up to 1 and back, so no Envelope is
    // needed to avoid clicks at the ends.
    const float swell = Sine(0.5f * static_cast<float>(i) / static_cast<float>(sound.size()));
    sound[i] *= swell * swell;
  }
  return sound;
}

// ---- Music --------------------------------------------------------------------------------------

// "When the Lamps Light Up", a slow waltz for the title and for looking around. One comes to the title when
// it starts: there the tune stands alone. Then it sets off.
void SaveHomeMusic() {
  constexpr int PART = 16;  // bars
  // One chord a bar: both lists must hold at least PART chords, as the loop below indexes them by
  // bar % PART.
  const std::vector<Chord> verse = Chords("D A/C# Bm7 F#m Gmaj7 D/F# Em7 A7 D F#7 Bm Gmaj7 Em7 A7 D A7", 62);
  const std::vector<Chord> bridge =
      Chords("Gmaj7 Gmaj7 F#m7 Bm7 Em7 A7 Dmaj7 D7 Gmaj7 Gm6 F#m7 Bm7 Em7 Em7/G Asus A7", 62);
  const std::vector<Note> tune = Tune(
      "F#5/2 A5 | E5/3 | D5/2 F#5 | C#5/3 | B4/2 D5 | F#5/2 E5 | G5 F#5 E5 | E5/3 | "
      "F#5/2 A5 | A#5/3 | B5/2 A5 | G5/2 F#5 | E5 G5 B5 | A5/2 E5 | D5/3 | C#5/2 E5",
      3);
  const std::vector<Note> second = Tune(
      "B4 D5 F#5 | A5/2 G5 | F#5/2 C#5 | D5/3 | B4 E5 G5 | G5/2 E5 | F#5/3 | F#5 E5 C5 | "
      "B4 D5 G5 | A#5/2 G5 | A5/2 E5 | F#5/3 | G5 F#5 E5 | B5/2 G5 | A5/3 | - G5 E5",
      3);

  // 192 beats of 0.6 s, so 115.2 s. Notes still ringing at the end carry on over the opening bars.
  Loop loop(100, 4 * PART * 3);
  for (int bar = 0; bar < 4 * PART; ++bar) {
    const int part = bar / PART;
    const Chord& chord = (part == 2 ? bridge : verse)[static_cast<size_t>(bar % PART)];
    const auto beat = static_cast<float>(3 * bar);
    // Wraps round, so a chord of three keys gives its first key again for index 3, at the same
    // pitch and not an octave up.
    const auto key = [&](size_t i) { return chord.keys[i % chord.keys.size()]; };
    for (const float each : chord.keys) loop.Pad(beat, 3, each - (part == 3 ? 0.0f : 12.0f), 0.028f);
    if (part > 0 || bar >= 8) loop.Bass(beat, 2.8f, chord.bass, part == 0 ? 0.12f : 0.17f);
    if (part == 0) {
      static constexpr size_t ORDER[] = {0, 1, 2, 3, 2, 1};
      for (int i = 0; i < 6; ++i)
        loop.Piano(beat + 0.5f * static_cast<float>(i), key(ORDER[i]) - 12, i == 0 ? 0.24f : 0.16f, -0.3f);
    } else {
      // Starts at 1 because the bass has the first beat of the waltz.
      for (int i = 1; i < 3; ++i)
        for (const float each : chord.keys)
          loop.Piano(beat + static_cast<float>(i), each - (part == 1 ? 12.0f : 0.0f), i == 1 ? 0.1f : 0.075f,
                     -0.35f);
    }
    // Steps 2 and 4 are the second and third beats, which get the louder brush.
    if (part >= 2) {
      for (int i = 0; i < 6; ++i)
        loop.Tick(beat + 0.5f * static_cast<float>(i), 6500, i % 2 == 0 ? 0.035f : 0.02f,
                  i == 2 || i == 4 ? 0.16f : 0.07f, 0.4f);
    }
    // Steps through the chord by two, starting one key further each bar. With four keys, bar 48
    // plays 0 2 0 2 0 2 and bar 49 plays 1 3 1 3 1 3.
    if (part == 3)
      for (int i = 0; i < 6; ++i)
        loop.Pluck(beat + 0.5f * static_cast<float>(i), key(static_cast<size_t>(i * 2 + bar)), 0.08f, 0.5f);
  }
  const auto start = [](int part) { return static_cast<float>(part * PART * 3); };
  // The tune rests in part 2, where the second one takes over. Only the flute needs note.beats;
  // bells and piano ring for a fixed time.
  for (const Note& note : tune) {
    loop.Bell(start(0) + note.beat, note.key, 0.27f, 0.2f);
    loop.Piano(start(1) + note.beat, note.key, 0.34f, 0.1f);
    loop.Bell(start(1) + note.beat, note.key + 12, 0.05f, 0.35f);
    loop.Flute(start(3) + note.beat, note.beats, note.key, 0.12f, 0.1f);
    loop.Bell(start(3) + note.beat, note.key, 0.07f, -0.2f);
  }
  for (const Note& note : second) loop.Pluck(start(2) + note.beat, note.key, 0.4f, 0.15f);
  // Comes after all the notes, as any added later would stay without echo.
  loop.AddRoom(0.05f);
  loop.Save("build/bgm_0001.wav");
}

// "Afternoon at the Workshop", for working: wooden bars and a ticking clock, and tunes that come and go.
void SaveEditorMusic() {
  constexpr int PART = 16;
  const std::vector<Chord> verse = Chords("F Dm7 Gm7 C7 F Am7 A#maj7 C7 A#maj7 C Am7 Dm7 Gm7 C7 F C7", 64);
  const std::vector<Chord> bridge =
      Chords("A#maj7 C/A# Am7 Dm7 Gm7 C7 Fmaj7 F7 A#maj7 A#m6 Am7 D7 Gm7 C7 F C7", 64);
  const std::vector<Note> answer = Tune(
      "F5/1.5 D5/.5 F5/2 | E5/1.5 C5/.5 E5/2 | G5 E5 C5/2 | D5/1.5 F5/.5 A5/2 | "
      "G5/1.5 F5/.5 D5/2 | E5 D5 C5/2 | A4/1.5 C5/.5 F5/2 | -/4",
      4);
  const std::vector<Note> second = Tune(
      "- D5 F5 A5 | G5/3 E5 | - C5 E5 G5 | F5/3 D5 | - Bb4 D5 F5 | E5/2 D5 C5 | A4/2 C5 E5 | Eb5/3 C5 | "
      "D5/2 F5 A5 | G5/2 F5 Db5 | C5/2 E5 G5 | F#5/3 D5 | G5/1.5 F5/.5 D5 Bb4 | E5/1.5 D5/.5 C5 Bb4 | A4/4 | "
      "-/4",
      4);
  const std::vector<Note> third = Tune(
      "A4/1.5 C5/.5 F5/2 | D5/4 | Bb4/1.5 D5/.5 G5/2 | E5/4 | F5/1.5 G5/.5 A5/2 | G5/2 E5 C5 | "
      "D5/1.5 F5/.5 Bb5 F5 | G5/3 -",
      4);
  // The second half of a beat comes late.
  const auto swung = [](float beat) { return beat + (std::fmod(beat, 1.0f) == 0.5f ? 0.14f : 0); };

  Loop loop(104, 3 * PART * 4);
  for (int bar = 0; bar < 3 * PART; ++bar) {
    const int part = bar / PART;
    const Chord& chord = (part == 1 ? bridge : verse)[static_cast<size_t>(bar % PART)];
    const auto beat = static_cast<float>(4 * bar);
    const auto key = [&](int i) { return chord.keys[static_cast<size_t>(i) % chord.keys.size()]; };
    loop.Bass(beat, 1.6f, chord.bass, 0.18f);
    // A fifth above the bass, or an octave in every fourth bar.
    loop.Bass(beat + 2, 1, chord.bass + (bar % 4 == 3 ? 12.0f : 7.0f), 0.13f);
    for (const float each : chord.keys) {
      if (part == 1) loop.Pad(beat, 4, each - 12, 0.022f);
      loop.Piano(beat + 1, each - 12, 0.08f, -0.4f);
      // 2.64 is beat 2.5 with the same delay of 0.14 that swung adds, so the chord falls together
      // with the marimba and ticks.
      loop.Piano(beat + 2.64f, each - 12, 0.065f, -0.4f);
    }
    // Tones of the chord by number; -1 is a rest.
    static constexpr int TUNES[2][8] = {{0, 2, -1, 1, 2, -1, 1, 0}, {2, -1, 1, 2, 0, 1, -1, 2}};
    for (int i = 0; i < 8; ++i) {
      const float at = swung(beat + 0.5f * static_cast<float>(i));
      // Two patterns take turns by bar. Their tones stop at 2, so a chord of three keys covers
      // them without wrapping.
      if (const int tone = TUNES[bar % 2][i]; tone >= 0)
        loop.Marimba(at, key(tone) + (part == 1 ? 0.0f : 12.0f),
                     (i % 4 == 0 ? 0.2f : 0.14f) * (part == 1 ? 0.7f : 1), 0.3f);
      loop.Tick(at, i % 2 == 0 ? 5200.0f : 7000.0f, 0.018f, i % 4 == 2 ? 0.2f : 0.08f, 0.5f);
    }
  }
  // Counts in bars, not in parts as in SaveHomeMusic. The tunes fill bars 8-15, 16-31, 32-39 and
  // 40-47, leaving the first eight to the accompaniment.
  const auto start = [](int bars) { return static_cast<float>(4 * bars); };
  for (const Note& note : answer) {
    loop.Bell(start(8) + swung(note.beat), note.key, 0.15f, -0.2f);
    loop.Flute(start(40) + swung(note.beat), note.beats, note.key, 0.095f, -0.2f);
  }
  for (const Note& note : second) loop.Pluck(start(16) + swung(note.beat), note.key, 0.32f, -0.15f);
  for (const Note& note : third)
    loop.Flute(start(32) + swung(note.beat), note.beats, note.key, 0.095f, -0.2f);
  loop.AddRoom(0.035f);
  loop.Save("build/bgm_0002.wav");
}

}  // namespace

int main() {
  // The last argument alone sets how loud a button is against the others, since SaveWav cancels
  // any overall level inside the sound.
  SaveWav(FOLDER / "se/se_0001.wav", {Shutter()}, 0.9f);
  SaveWav(FOLDER / "se/se_0002.wav", {Drops({76, 81}, 0.045f, 0.22f)}, 0.8f);
  SaveWav(FOLDER / "se/se_0003.wav", {Drops({74, 69}, 0.05f, 0.22f)}, 0.72f);
  SaveWav(FOLDER / "se/se_0104.wav", {Slide()}, 0.6f);
  // With a single key the gap has no effect.
  SaveWav(FOLDER / "se/se_0114.wav", {Drops({88}, 0.03f, 0.07f)}, 0.35f);
  // The last key starts at 3 * 0.08 = 0.24 s, which leaves it 0.36 s to fade; more keys or a wider
  // gap need a longer sound.
  SaveWav(FOLDER / "se/se_0115.wav", {Drops({72, 76, 79, 84}, 0.08f, 0.6f)}, 0.8f);
  SaveHomeMusic();
  SaveEditorMusic();
}
