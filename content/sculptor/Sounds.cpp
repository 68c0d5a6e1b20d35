// The music, the effects and Mano_tan's voice.
#include "content/sculptor/Easel.h"
#include "tools/Score.h"
#include "tools/Synthesizer.h"

#include <array>

using namespace synthesizer;

namespace sculptor {

namespace {

// ---- Music --------------------------------------------------------------------------------------

// "Moonlit Walk": a few strings, far apart, and the night around them.
void SaveMusic(const std::filesystem::path& file) {
  // The length of each of the three parts. Both chord lists hold eight names, one per bar, because
  // a bar's place in its part is the index.
  constexpr int PART = 8;  // bars
  const std::vector<Chord> verse = Chords("Am7 Fmaj7 Cmaj7 Em7 Am7 Dm7 Fmaj7 E7", 64);
  const std::vector<Chord> bridge = Chords("Dm7 G7 Cmaj7 Am7 Fmaj7 Dm7 E7 E7", 64);
  // Eight bars of four beats, parted by strokes. A note without a length lasts one beat, so the
  // first bar is 1.5 + 0.5 + 1 + 1.
  const std::vector<Note> tune = Tune(
      "E5/1.5 F5/.5 E5 C5 | B4/1.5 A4/.5 C5/2 | E5 G5 B5/1.5 A5/.5 | G5/2 E5/2 | "
      "A5/1.5 B5/.5 C6 B5 | A5/1.5 F5/.5 E5/2 | C5 E5 F5/1.5 E5/.5 | B4/2 G#4/2",
      4);
  const std::vector<Note> second = Tune(
      "F5/2 A5 F5 | D5/3 B4 | E5/2 G5 E5 | C5/4 | A4 C5 E5/2 | F5/1.5 E5/.5 D5/2 | G#4 B4 D5/2 | E5/4", 4);
  // The first beat of a part: 0, 32 and 64.
  const auto start = [](int part) { return static_cast<float>(4 * PART * part); };

  Loop loop(69, 3 * PART * 4);
  for (int bar = 0; bar < 3 * PART; ++bar) {
    // Bars 8 to 15 use the bridge; the parts before and after use the verse.
    const Chord& chord = (bar / PART == 1 ? bridge : verse)[static_cast<size_t>(bar % PART)];
    const auto beat = static_cast<float>(4 * bar);
    loop.Bass(beat, 3.8f, chord.bass, 0.17f);
    for (const float key : chord.keys) loop.Pad(beat, 4, key - 12, 0.035f);
    // Indices into the chord's keys, up and partly down again. They reach 3, so each chord needs
    // at least four keys.
    static constexpr size_t ORDER[] = {0, 1, 2, 3, 1, 2, 3, 2};
    // Eight plucks, half a beat apart and an octave down; the first and the fifth are louder and
    // mark beats one and three.
    for (int i = 0; i < 8; ++i)
      loop.Pluck(beat + 0.5f * static_cast<float>(i), chord.keys[ORDER[i]] - 12, i % 4 == 0 ? 0.2f : 0.13f,
                 -0.3f);
    if (bar % 2 == 1) loop.Bell(beat + 2.5f, chord.keys[2] + 24, 0.05f, 0.5f);
  }
  // The same tune is heard twice, plucked in the first part and on the flute in the third. The
  // second tune fills the part between.
  for (const Note& note : tune) {
    loop.Pluck(start(0) + note.beat, note.key, 0.42f, 0.15f);
    loop.Flute(start(2) + note.beat, note.beats, note.key, 0.1f, 0.15f);
  }
  for (const Note& note : second) loop.Bell(start(1) + note.beat, note.key, 0.24f, 0.15f);
  loop.AddRoom(0.06f);
  loop.Save(file);
}

// ---- Effects ------------------------------------------------------------------------------------

Channel Shutter() {
  // The pitch of the noise drops at 0.08 seconds, just before the last of the three clicks, so
  // that one sounds duller.
  Channel noise = Noise(0.2f, 0.8f, [](float time) { return time < 0.08f ? 3200.0f : 2200.0f; });
  for (size_t i = 0; i < noise.size(); ++i) {
    const float time = static_cast<float>(i) / RATE;
    float loudness = 0;
    // Each click is shortened by its start, so that all end with the 0.2 seconds of the channel.
    for (const float start : {0.0f, 0.018f, 0.085f})
      if (time >= start) loudness += Envelope(time - start, 0.2f - start, 0.0008f, 0.011f);
    noise[i] = loudness * (noise[i] + 0.1f * Sine(210 * time));
  }
  return noise;
}

Channel Pop() {
  float turns = 0;
  return Draw(0.22f, [&](float time) {
    // Adds up turns sample by sample while the pitch rises from 340 to 960 Hz within 0.05 seconds.
    // Multiplying the changing pitch by the time would bend it wrongly. The sum relies on Draw
    // asking for the samples in order.
    turns += (340 + 620 * std::min(1.0f, time / 0.05f)) / RATE;
    return Envelope(time, 0.22f, 0.003f, 0.045f) * (Sine(turns) + 0.2f * Sine(2 * turns));
  });
}

// Something small is put down on wood.
Channel Clunk() {
  return Draw(0.3f, [](float time) {
    float sum = 0;
    // Two knocks, the second softer and 0.075 seconds later. In each, the higher of the four tones
    // die away sooner.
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
  // Seconds from the start. Times must rise from entry to entry, since Speak divides by their
  // difference.
  float time;
  std::array<float, 3> tones;  // what it makes louder, Hz
  float pitch;                 // Hz
  // Loudness of the sung part; at 0 only the breath is heard.
  float voice;
  float breath = 0;  // hissing
  // Where the hissing lies, in Hz.
  float hiss = 5000;
};
constexpr std::array<float, 3> A{950, 1500, 3100}, I{340, 2900, 3700}, U{400, 1500, 2900}, E{600, 2450, 3300},
    O{560, 1000, 3000}, M{280, 1200, 2600}, CLOSED{300, 1700, 2900};

// Sings a row of harmonics, strengthens those near the mouth's three tones and adds filtered noise
// for the breath. It needs at least two mouths, with pitches above 0, or the loop over the
// harmonics would not end.
Channel Speak(const std::vector<Mouth>& mouths) {
  // A fixed seed makes the noise the same at each call.
  std::mt19937 random(3);
  std::uniform_real_distribution<float> any(-1, 1);
  float turns = 0, low = 0, band = 0;
  size_t next = 1;
  return Draw(mouths.back().time, [&](float time) {
    while (next + 1 < mouths.size() && time > mouths[next].time) ++next;
    const Mouth &from = mouths[next - 1], &to = mouths[next];
    // How far the mouth is between two entries. In Hello, 0.145 seconds lies halfway from 0.1 to
    // 0.19, so the pitch is 400 Hz before the vibrato.
    const float part = std::clamp((time - from.time) / (to.time - from.time), 0.0f, 1.0f);
    const auto mix = [part](float a, float b) { return a + (b - a) * part; };
    const float pitch = mix(from.pitch, to.pitch) * (1 + 0.008f * Sine(5.5f * time));
    turns += pitch / RATE;
    float voice = 0;
    // Harmonics stop below 6000 Hz: at a pitch of 400 Hz that makes 14.
    for (int tone = 1; static_cast<float>(tone) * pitch < 6000; ++tone) {
      const float frequency = static_cast<float>(tone) * pitch;
      float loudness = 0.012f;
      for (size_t i = 0; i < 3; ++i) {
        // The distance from the tone, measured in widths of 90, 140 and 190 Hz. One width away,
        // its share has dropped to half.
        const float off = (frequency - mix(from.tones[i], to.tones[i])) / (90 + 50 * static_cast<float>(i));
        loudness += (i == 0 ? 1.0f : i == 1 ? 0.55f : 0.28f) / (1 + off * off);
      }
      // The offset grows with the square of the number, so the harmonics don't all peak at the
      // same moment.
      voice += loudness * Sine(static_cast<float>(tone) * turns + 0.13f * static_cast<float>(tone * tone));
    }
    // A band filter for the noise. `low` and `band` carry over from sample to sample, and `low`
    // has to be updated first because `band` uses its new value.
    const float pace = 2 * std::sin(TURN / 2 * mix(from.hiss, to.hiss) / RATE);
    low += pace * band;
    band += pace * (any(random) - low - 0.7f * band);
    return mix(from.voice, to.voice) * voice + mix(from.breath, to.breath) * band * 0.5f;
  });
}

// A robot's: with a second voice a little above, and a small case around it.
Channel AsRobot(const Channel& voice) {
  // Room for the echoes to ring out. The longest delay is 0.06 seconds, so no index runs past the
  // end.
  Channel result(voice.size() + Samples(0.12f));
  for (size_t i = 0; i < voice.size(); ++i) {
    const float time = static_cast<float>(i) / RATE;
    // Makes the loudness waver between 0.84 and 1.16, 70 times a second, which gives the metallic
    // sound.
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
  // From 0.33 to 0.42 seconds both voice and breath are 0. The breath then jumps up within 0.01
  // seconds, and this pause with a burst makes the consonant.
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
  // Each sound gets a folder of its own name, as in se_0001/se_0001.wav. It is created first so
  // that the file can be written.
  const auto file = [&](const std::string& name) {
    const std::filesystem::path folder = world / "bundles/sound" / name;
    std::filesystem::create_directories(folder);
    return folder / (name + ".wav");
  };
  // The order here and in `voices` sets the file numbers: Shutter becomes se_0001 and Cheese
  // voice_0002. Both lists must be as long as the loop below expects.
  Channel (*const effects[])() = {&Shutter, &Pop, &Clunk};
  Channel (*const voices[])() = {&Hello, &Cheese, &Goodbye};
  for (size_t i = 0; i < 3; ++i) {
    const std::string number = "000" + std::to_string(i + 1);
    SaveWav(file("se_" + number), {effects[i]()}, 0.9f);
    SaveWav(file("voice_" + number), {AsRobot(voices[i]())}, 0.9f);
  }
  SaveMusic(file("bgm_0003"));  // the other two are the app's own
}

}  // namespace sculptor
