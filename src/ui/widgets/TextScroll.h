// Lets a one-line label that is too wide for its place run through it.
#pragma once

#include "engine/ui/Text.h"
#include "src/core/Common.h"

#include <optional>
#include <utility>

namespace tovrik {

// Such a text begins at the left, whatever its alignment where it fits. Where it goes on beyond its place, it
// fades, so that no letter is cut.
// Notices by itself when the text's length or the room for it changes. It moves the letters that are there;
// nothing is laid out anew.
class TextScroll : public Component {
 public:
  // The text stays where it is until it is measured again, as an active label is in the next frame.
  void StopAnim() { _coroutine.Stop(); }

  void OnFrame() override;

  Ref<RichText> _text;
  float _scroll_speed = 5;       // layout units a frame, of 30 a second
  float _fade_in_speed = 2.5f;   // seconds that sliding in takes
  float _fade_out_speed = 2.5f;  // and sliding out
  float _head_stop_time = 1;     // seconds
  float _terminal_stop_time = 1;
  float _offset_val = 0;

 private:
  // What a measuring is good for.
  struct Measured {
    std::string text;
    float area_width = 0;  // the label's own
    float parent_width = 0;
    float text_width = 0;
    bool operator==(const Measured&) const = default;
  };
  void Measure(Measured measured);
  void KeepLetters();
  Task Scroll();
  void DrawAt(float offset);
  float Opacity(float x, float offset) const;  // of what stands there
  std::pair<int, int> Ends();

  std::optional<Measured> _measured;
  std::optional<TextAlignment> _alignment;  // where it fits
  float _moving_distance = 0;               // how far the text must go to show its end; 0 or less: it fits
  float _offset = 0;
  std::pair<int, int> _ends;  // how opaque the first and the last corner were left
  TaskHandle _coroutine;
  std::vector<std::vector<FlatVertex>> _base_vertices;  // for each mesh, as laid out

  ENGINE_DESCRIBE(TextScroll, Component, _text, _scroll_speed, _fade_in_speed, _fade_out_speed,
                  _head_stop_time, _terminal_stop_time, _offset_val)
};

}  // namespace tovrik
