// Music as text, for the synthesiser.
#pragma once

#include <algorithm>
#include <array>
#include <cctype>
#include <cmath>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

namespace synthesizer {

// Takes a key such as "F#5" off the text ("C4" is 60), or its place in the octave when it has no number.
inline float TakeKey(std::istream& text) {
  constexpr std::array<float, 7> PLACES{9, 11, 0, 2, 4, 5, 7};  // from A
  const int letter = text.get() - 'A';
  if (letter < 0 || letter > 6) throw std::runtime_error("a key's name is a letter from A to G");
  float key = PLACES[static_cast<size_t>(letter)];
  for (; text.peek() == '#' || text.peek() == 'b'; text.get()) key += text.peek() == '#' ? 1.0f : -1.0f;
  if (std::isdigit(text.peek())) key += 12.0f * static_cast<float>(text.get() - '0' + 1);
  return key;
}

struct Note {
  float beat, beats, key;
};

// "F#5/2 A5 | E5/3": each key with its length in beats, which is 1 unless told; "-" is a rest.
inline std::vector<Note> Tune(const std::string& text, float beats_a_bar) {
  std::vector<Note> notes;
  float beat = 0, bar_end = beats_a_bar;
  std::istringstream words(text + " |");
  for (std::string word; words >> word;) {
    if (word == "|") {
      if (beat != bar_end) throw std::runtime_error("the bar isn't full before beat " + std::to_string(beat));
      bar_end += beats_a_bar;
      continue;
    }
    std::istringstream note(word);
    const bool rests = note.peek() == '-';
    const float key = rests ? static_cast<float>(note.get()) : TakeKey(note);
    float beats = 1;
    if (note.get() == '/') note >> beats;
    if (!rests) notes.push_back({beat, beats, key});
    beat += beats;
  }
  return notes;
}

struct Chord {
  float bass;
  std::vector<float> keys;  // from the lowest up
};

// "D A/C# Bm7": chords whose keys lie in the octave from `lowest` on, so that one leads to the next by small
// steps. What follows the stroke is the bass.
inline std::vector<Chord> Chords(const std::string& text, float lowest) {
  static const std::vector<std::pair<std::string, std::vector<float>>> KINDS = {
      {"", {0, 4, 7}},         {"m", {0, 3, 7}},     {"7", {0, 4, 7, 10}},  {"m7", {0, 3, 7, 10}},
      {"maj7", {0, 4, 7, 11}}, {"m6", {0, 3, 7, 9}}, {"sus", {0, 5, 7, 10}}};
  const auto from = [](float first, float key) { return first + std::fmod(key - first + 120, 12.0f); };
  std::vector<Chord> chords;
  std::istringstream words(text);
  for (std::string word; words >> word;) {
    std::istringstream chord(word);
    const float root = TakeKey(chord);
    std::string kind;
    std::getline(chord, kind, '/');
    const float bass = chord.peek() == EOF ? root : TakeKey(chord);
    chords.push_back({from(36, bass), {}});
    for (const auto& [name, steps] : KINDS)
      if (name == kind)
        for (const float step : steps) chords.back().keys.push_back(from(lowest, root + step));
    if (chords.back().keys.empty()) throw std::runtime_error("no such chord: " + word);
    std::sort(chords.back().keys.begin(), chords.back().keys.end());
  }
  return chords;
}

}  // namespace synthesizer
