// A text and how each part of it looks: what layout works on, and what tags are read into.
#pragma once

#include "engine/base/Math.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct TextStyle {
  float scale = 1;  // of the text's size
  bool bold = false;
  bool italic = false;
  bool underline = false;
  bool strike = false;
  std::optional<Color> color;  // none: the text's own
  float alpha = 1;
  int link = -1;  // its place in StyledText::links
  bool operator==(const TextStyle&) const = default;
};

struct StyledText {
  // More than this is no text that anybody reads at a glance: the rest isn't shown.
  static constexpr size_t MAX_LENGTH = 12000;

  struct Part {
    size_t start = 0;  // in UTF-16 units; it ends where the next one starts
    TextStyle style;
  };

  static StyledText Plain(std::string_view text);
  // Knows <b>, <i>, <u>, <s>, <color=red>, <color="red">, <color=#rrggbb[aa]>, <alpha=#aa>, <size=30>,
  // <size=80%>, <size=+4>, <link="id">, <br> and their ends; <sprite> is left out. All else is text, names of
  // users with odd letters included. `size` is the text's own.
  static StyledText FromTags(std::string_view text, float size);

  std::u16string text;
  std::vector<Part> parts;  // the first one starts at 0
  std::vector<std::string> links;
};

}  // namespace engine
