#include "engine/assets/Resources.h"
#include "engine/text/TextLayout.h"
#include "engine/text/Unicode.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

// ---- Tags -------------------------------------------------------------------------------------

std::string Describe(const TextStyle& style, const StyledText& text) {
  std::string shown;
  if (style.bold) shown += "b ";
  if (style.italic) shown += "i ";
  if (style.underline) shown += "u ";
  if (style.strike) shown += "s ";
  const auto byte = [](float value) { return std::to_string(std::lround(value * 255)); };
  if (style.color)
    shown += byte(style.color->r) + "," + byte(style.color->g) + "," + byte(style.color->b) + " ";
  if (style.alpha != 1) shown += "a" + byte(style.alpha) + " ";
  if (style.scale != 1) shown += "x" + std::to_string(std::lround(style.scale * 100)) + " ";
  if (style.link >= 0) shown += "@" + text.links[static_cast<size_t>(style.link)] + " ";
  if (!shown.empty()) shown.pop_back();
  return shown;
}

// "[style]text[style]text..."
std::string Show(const StyledText& text) {
  std::string shown;
  for (size_t i = 0; i < text.parts.size(); ++i) {
    const size_t start = text.parts[i].start;
    const size_t end = i + 1 < text.parts.size() ? text.parts[i + 1].start : text.text.size();
    const std::string style = Describe(text.parts[i].style, text);
    if (!style.empty() || i > 0) shown += "[" + style + "]";
    shown += ToUtf8(std::u16string_view(text.text).substr(start, end - start));
  }
  return shown;
}

TEST(RichText, ReadsTags) {
  const std::pair<const char*, const char*> cases[] = {
      {"plain", "plain"},
      {"a<color=\"red\">b</color>c", "a[255,0,0]b[]c"},
      {"<color=#ff00ff>x</color>", "[255,0,255]x"},
      {"<color=#FF00FF80>x", "[255,0,255 a128]x"},
      {"<COLOR=blue>x</Color>y", "[0,0,255]x[]y"},
      {"<b>1<i>2</b>3</i>4", "[b]1[b i]2[i]3[]4"},
      {"<color=red>1<color=blue>2</color>3</color>4", "[255,0,0]1[0,0,255]2[255,0,0]3[]4"},
      {"<size=40>1</size><size=50%>2</size><size=+10>3", "[x200]1[x50]2[x150]3"},
      {"<u>a</u><s>b</s>", "[u]a[s]b"},
      {"<link=\"id_1\">here</link> <link=two>there</link>", "[@id_1]here[] [@two]there"},
      {"a<br>b<br/>c", "a\nb\nc"},
      {"<alpha=#80>x", "[a128]x"},
      {"a<sprite=3>b<sprite name=\"x\">c", "abc"},
      // Texts of users
      {"1 < 2 > 0", "1 < 2 > 0"},
      {"<3 you", "<3 you"},
      {"<unknown>x</unknown>", "<unknown>x</unknown>"},
      {"<color=>x", "<color=>x"},
      {"<color=nocolor>x", "<color=nocolor>x"},
      {"<size=nan>x<size=>", "<size=nan>x<size=>"},
      {"<b", "<b"},
      {"<<b>>x", "<[b]>x"},
      {"a</color>b", "ab"},
      {"日本<b>語</b>", "日本[b]語"},
  };
  for (const auto& [text, expected] : cases)
    EXPECT_EQ(Show(StyledText::FromTags(text, 20)), expected) << text;
}

// ---- Layout -----------------------------------------------------------------------------------

std::vector<std::string> LinesOf(const TextLayout& layout) {
  std::vector<std::string> lines;
  const std::u16string& text = layout.Styled().text;
  for (const TextLayout::Line& line : layout.Lines()) {
    std::u16string shown;
    for (int i = line.first; i < line.end; ++i) {
      const auto index = [&](int character) {
        return character < static_cast<int>(layout.Characters().size())
                   ? static_cast<size_t>(layout.Characters()[static_cast<size_t>(character)].index)
                   : text.size();
      };
      shown += text.substr(index(i), index(i + 1) - index(i));
    }
    lines.push_back(ToUtf8(shown) + (line.has_marker ? "..." : ""));
  }
  return lines;
}

using Lines = std::vector<std::string>;

TEST(TextLayout, BreaksLines) {
  const struct {
    const char* text;
    float letters;  // the width, in Japanese ones
    Lines expected;
  } cases[] = {
      {"あいうえおかきくけこ", 4, {"あいうえ", "おかきく", "けこ"}},
      {"あいうえ。おか", 4, {"あいう", "え。おか"}},  // punctuation starts no line
      {"あいうえ、」おか", 4, {"あいう", "え、」お", "か"}},
      {"あいう「えお", 4, {"あいう", "「えお"}},      // an opening bracket ends none
      {"あいうえっとー", 4, {"あいう", "えっとー"}},  // nor do small kana start one
      {"hello world", 4, {"hello ", "world"}},
      {"00000000", 3, {"00000", "000"}},  // what has no end is cut anywhere
      {"a\n\nb\n", 4, {"a\n", "\n", "b\n", ""}},
      {"a\r\nb", 4, {"a\r\n", "b"}},
      {"", 4, {}},
      {"あい", 0, {"あ", "い"}},
  };
  TextFormat format;
  format.size = 10;
  for (const auto& each : cases) {
    TextLayout layout(StyledText::Plain(each.text), nullptr);
    layout.Arrange(format, {each.letters * 10, 100});
    EXPECT_EQ(LinesOf(layout), each.expected) << each.text;
  }
}

TEST(TextLayout, LeavesOutWhatHasNoRoom) {
  TextFormat format;
  format.size = 10;
  const auto lines = [&](const char* text, TextOverflow overflow, bool wrap, Vec2 area) {
    format.overflow = overflow;
    format.wrap = wrap;
    TextLayout layout(StyledText::Plain(text), nullptr);
    layout.Arrange(format, area);
    return LinesOf(layout);
  };
  const char* text = "あいうえおかきくけこ";
  EXPECT_EQ(lines(text, TextOverflow::Overflow, false, {40, 10}), Lines{text});
  EXPECT_EQ(lines(text, TextOverflow::Cut, false, {40, 10}), Lines{"あいうえ"});
  EXPECT_EQ(lines(text, TextOverflow::Ellipsis, false, {40, 10}), Lines{"あいう..."});
  EXPECT_EQ(lines(text, TextOverflow::Ellipsis, true, {40, 24}), (Lines{"あいうえ", "おかき..."}));
  EXPECT_EQ(lines(text, TextOverflow::Ellipsis, true, {40, 100}), (Lines{"あいうえ", "おかきく", "けこ"}));
  EXPECT_EQ(lines("あ い", TextOverflow::Ellipsis, false, {20, 10}), Lines{"あ..."});
  EXPECT_EQ(lines(text, TextOverflow::Ellipsis, true, {0, 0}), Lines{"..."});
}

TEST(TextLayout, Aligns) {
  TextLayout layout(StyledText::Plain("あ"), nullptr);
  const float height = layout.PreferredHeight({.size = 10}, 100);
  for (int i = 0; i < 9; ++i) {
    layout.Arrange({.size = 10, .alignment = static_cast<TextAlignment>(i)}, {110, 100 + height});
    const Box2 box = layout.Characters()[0].box;
    EXPECT_NEAR(box.x, static_cast<float>(i % 3) * 50, 0.01f) << i;
    EXPECT_NEAR(box.y, 100 - static_cast<float>(i / 3) * 50, 0.01f) << i;
  }
}

TEST(TextLayout, FitsThePreferredSizeAndFindsTheLargestFittingOne) {
  for (const char* text :
       {"Größe: 12 €", "こんにちは世界", "안녕하세요 세계", "a b c d e f g h i j k l m n"}) {
    TextFormat format{.size = 23};
    TextLayout layout(StyledText::Plain(text), nullptr);
    const float width = layout.PreferredWidth(format);
    const Vec2 area(width, layout.PreferredHeight(format, width));
    layout.Arrange(format, area);
    EXPECT_EQ(layout.Lines().size(), 1u) << text;
    format.best_fit = true;
    layout.Arrange(format, area);
    EXPECT_NEAR(layout.Size(), 23, 0.5f) << text;
  }
}

TEST(TextLayout, CountsCharactersInUtf16Units) {
  const TextLayout layout(StyledText::Plain("a😀 b"), nullptr);
  ASSERT_EQ(layout.Characters().size(), 4u);
  EXPECT_EQ(layout.Characters()[2].index, 3);
  EXPECT_TRUE(layout.Characters()[2].is_white_space);
}

TEST(Font, KnowsItsLetters) {
  const auto font = Resources::Load<Font>("Font/FOT-UDKAKUGO_LARGEPRO-R SDF");
  ASSERT_TRUE(font);
  for (const char32_t letter : U"あ漢é字ßñ한灣ー！￥")
    EXPECT_TRUE(letter == 0 || font->HasGlyph(letter)) << uint32_t{letter};
  EXPECT_FALSE(font->HasGlyph(0xD83D));  // half of a letter
  EXPECT_FALSE(font->HasGlyph(0xE000));
  EXPECT_TRUE(Font::Named("No such font"));
}

}  // namespace
}  // namespace engine
