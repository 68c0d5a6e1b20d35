/*
 * Checks the way of a text from its source to the screen. Tags or plain text become a StyledText,
 * a TextLayout arranges that for a TextFormat and an area, and the tests then read its lines,
 * characters and glyphs. Two helpers turn parsed styles and broken lines into short strings, so a
 * whole result is compared at once. The later tests run a real engine and renderer, add text
 * components to a layer, draw a frame and look at pixels, links or vertices.
 */
#include "engine/assets/Resources.h"
#include "engine/core/Engine.h"
#include "engine/core/Scene.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Text.h"

#include "engine/ui/Image.h"
#include "engine/ui/UiLayer.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace engine {
namespace {

// ---- Tags -------------------------------------------------------------------------------------

std::string Describe(const TextStyle& style, const StyledText& text) {
  // Each property adds a word with a space behind it, and the last space is taken off at the end.
  // A style with nothing set gives an empty string, which Show relies on.
  std::string shown;
  if (style.bold) shown += "b ";
  if (style.italic) shown += "i ";
  if (style.underline) shown += "u ";
  if (style.strike) shown += "s ";
  // Rounding brings back the number written in the tag: #80 is 128, kept as about 0.502, and times
  // 255 it is 128 again.
  const auto byte = [](float value) { return std::to_string(std::lround(value * 255)); };
  if (style.color)
    shown += byte(style.color->r) + "," + byte(style.color->g) + "," + byte(style.color->b) + " ";
  if (style.alpha != 1) shown += "a" + byte(style.alpha) + " ";
  // The scale is shown in percent of the base size: 40 on a base of 20 is a scale of 2 and gives
  // "x200".
  if (style.scale != 1) shown += "x" + std::to_string(std::lround(style.scale * 100)) + " ";
  // A link is an index into the text's list of links; a negative one means no link.
  if (style.link >= 0) shown += "@" + text.links[static_cast<size_t>(style.link)] + " ";
  if (!shown.empty()) shown.pop_back();
  return shown;
}

// "[style]text[style]text..."
std::string Show(const StyledText& text) {
  std::string shown;
  for (size_t i = 0; i < text.parts.size(); ++i) {
    const size_t start = text.parts[i].start;
    // A part stores just its start. It ends where the next one begins, and the last one ends with
    // the text.
    const size_t end = i + 1 < text.parts.size() ? text.parts[i + 1].start : text.text.size();
    const std::string style = Describe(text.parts[i].style, text);
    // An unstyled beginning gets no brackets, so plain text comes out unchanged. Further on an
    // empty "[]" marks the return to the plain style.
    if (!style.empty() || i > 0) shown += "[" + style + "]";
    // Part starts count UTF-16 units, so the text must be cut before it is turned into UTF-8.
    shown += ToUtf8(std::u16string_view(text.text).substr(start, end - start));
  }
  return shown;
}

// The base size is 20, so "+10" makes 30 and shows as x150. Tags may close in another order than
// they opened, while colours inside each other work as a stack: after blue ends, red is back. What
// isn't a known tag with a usable value stays in the text as typed, but a closing tag without its
// opening one vanishes and starts no new part.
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
  // Rebuilds each line from the original text, so line ends and trailing spaces that belong to a
  // line show up in the result.
  std::vector<std::string> lines;
  const std::u16string& text = layout.Styled().text;
  for (const TextLayout::Line& line : layout.Lines()) {
    std::u16string shown;
    for (int i = line.first; i < line.end; ++i) {
      // Gives the place of a character in the UTF-16 text. One past the last character gives the
      // text's length, so the difference of two neighbours covers a whole letter, even one of
      // several units.
      const auto index = [&](int character) {
        return character < static_cast<int>(layout.Characters().size())
                   ? static_cast<size_t>(layout.Characters()[static_cast<size_t>(character)].index)
                   : text.size();
      };
      shown += text.substr(index(i), index(i + 1) - index(i));
    }
    // The ellipsis isn't part of the text; the line merely says that it has one.
    lines.push_back(ToUtf8(shown) + (line.has_marker ? "..." : ""));
  }
  return lines;
}

using Lines = std::vector<std::string>;

// A Japanese letter is as wide as the font size, so at size 10 a width of 4 letters is 40 units.
// In "あいうえ。おか" four letters would fit, but then "。" would start the next line, so "え" goes down
// with it.
TEST(TextLayout, BreaksLines) {
  // An empty text has no lines, yet a text that ends in a line break has an empty last one. With a
  // width of 0 each line still takes one letter, so breaking comes to an end.
  const struct {
    const char* text;
    float letters;  // the width, in Japanese ones
    Lines expected;
  } cases[] = {
      {"あいうえおかきくけこ", 4, {"あいうえ", "おかきく", "けこ"}},
      {"あいうえ。おか", 4, {"あいう", "え。おか"}},  // punctuation starts no line
      {"あいうえ、」おか", 4, {"あいう", "え、」", "おか"}},
      {"あいう「えお", 4, {"あいう", "「えお"}},      // an opening bracket ends none
      {"あいうえっとー", 4, {"あいう", "えっとー"}},  // nor do small kana start one
      {"hello world", 4, {"hello ", "world"}},
      {"마을의 등불", 4, {"마을의 ", "등불"}},
      {"à « la mer » ?", 4, {"à « la ", "mer » ?"}},  // French marks stay with their word
      {"00000000", 3, {"00000", "000"}},              // what has no end is cut anywhere
      {"a\n\nb\n", 4, {"a\n", "\n", "b\n", ""}},
      {"a\r\nb", 4, {"a\r\n", "b"}},
      {"あいうえお。\nか", 4, {"あいう", "えお。\n", "か"}},  // no letter is alone on a last line
      {"あいうえお ", 4, {"あいうえ", "お "}},                // but while it's typed
      {"あいう", 2, {"あい", "う"}},                          // nor is the line above to be the shorter one
      {"wonderful at 6", 6, {"wonderful ", "at 6"}},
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

// At the same width the centred text breaks one word earlier, so that "goes" isn't left alone on
// its line. Text aligned to the left is filled up as far as it goes.
TEST(TextLayout, LeavesNoWordAloneInTheMiddle) {
  TextFormat format;
  format.size = 10;
  // The format is captured by reference, so each call sets the alignment anew and leaves the size
  // alone.
  const auto lines = [&](TextAlignment alignment) {
    format.alignment = alignment;
    TextLayout layout(StyledText::Plain("a wide paragraph\none more that goes\n"), nullptr);
    layout.Arrange(format, {85, 100});
    return LinesOf(layout);
  };
  EXPECT_EQ(lines(TextAlignment::Left), (Lines{"a wide paragraph\n", "one more that ", "goes\n", ""}));
  EXPECT_EQ(lines(TextAlignment::Center), (Lines{"a wide paragraph\n", "one more ", "that goes\n", ""}));
}

// The same letter is drawn in its own way in each language.
TEST(TextLayout, TakesTheLetterFormsOfTheLanguage) {
  // Gives the glyph of the last letter, so "a。" asks about the full stop and not about the "a".
  const auto glyph = [](const std::string& language, const char* text = "骨") {
    TextLayout layout(StyledText::Plain(text), nullptr, language);
    layout.Arrange({}, {100, 100});
    return layout.Glyphs().back().glyph;
  };
  EXPECT_NE(glyph("zh-TW"), glyph("ja"));
  // Without a language, and with no usual one set, the Japanese forms are taken.
  EXPECT_EQ(glyph(""), glyph("ja"));
  // The form of the full stop follows the language, not the letter in front of it.
  EXPECT_EQ(glyph("zh-TW", "a。"), glyph("zh-TW", "骨。"));
  EXPECT_NE(glyph("zh-TW", "a。"), glyph("ja", "a。"));
  // The usual language is shared by all layouts and asked for where a layout names none.
  TextLayout::SetUsualLanguage([] { return "zh-TW"; });
  EXPECT_EQ(glyph(""), glyph("zh-TW"));
  // Taken back, or the tests that run afterwards in this process would get the Chinese forms.
  TextLayout::SetUsualLanguage(nullptr);
}

// Four letters of size 10 fill the width of 40. The marker needs room too, so with an ellipsis
// three letters are left in front of it.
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
  // A height of 24 has room for two lines of size 10 but not for the third, so the second line
  // gets the marker. With a height of 100 everything fits and there is none.
  EXPECT_EQ(lines(text, TextOverflow::Ellipsis, true, {40, 24}), (Lines{"あいうえ", "おかき..."}));
  EXPECT_EQ(lines(text, TextOverflow::Ellipsis, true, {40, 100}), (Lines{"あいうえ", "おかきく", "けこ"}));
  // White space in front of the marker is dropped as well: "あ..." and not "あ ...".
  EXPECT_EQ(lines("あ い", TextOverflow::Ellipsis, false, {20, 10}), Lines{"あ..."});
  // Even an area without any size keeps one line with the marker.
  EXPECT_EQ(lines(text, TextOverflow::Ellipsis, true, {0, 0}), Lines{"..."});
}

TEST(TextLayout, Aligns) {
  TextLayout layout(StyledText::Plain("あ"), nullptr);
  // The area is made 100 units larger than the letter in both directions: 110 - 10 across, and 100
  // plus the line's height upwards. The free room is then 100 each way.
  const float height = layout.PreferredHeight({.size = 10}, 100);
  for (int i = 0; i < 9; ++i) {
    layout.Arrange({.size = 10, .alignment = static_cast<TextAlignment>(i)}, {110, 100 + height});
    const Box2 box = layout.Characters()[0].box;
    // The alignments are numbered row by row from the upper left, and y points up. Number 5 is
    // column 2, row 1: x = 2 * 50 = 100 and y = 100 - 50 = 50.
    EXPECT_NEAR(box.x, static_cast<float>(i % 3) * 50, 0.01f) << i;
    EXPECT_NEAR(box.y, 100 - static_cast<float>(i / 3) * 50, 0.01f) << i;
  }
}

// The preferred width must be enough for the same text to stay on one line; if it came out a hair
// too small, the last word would wrap. As the area is exactly that of size 23, the search for the
// best fit has to end there too.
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

// The emoji takes two UTF-16 units but is one character. The characters start at 0, 1, 3 and 4, so
// the space is the third one and has index 3. The characters are there before any call of Arrange.
TEST(TextLayout, CountsCharactersInUtf16Units) {
  const TextLayout layout(StyledText::Plain("a😀 b"), nullptr);
  ASSERT_EQ(layout.Characters().size(), 4u);
  EXPECT_EQ(layout.Characters()[2].index, 3);
  EXPECT_TRUE(layout.Characters()[2].is_white_space);
}

TEST(Font, KnowsItsLetters) {
  const auto font = Resources::Load<Font>("Font/FOT-UDKAKUGO_LARGEPRO-R SDF");
  ASSERT_TRUE(font);
  // Going through a string literal also visits its closing zero, which needs no glyph. The number
  // is printed since streams don't take a char32_t.
  for (const char32_t letter : U"あ漢é字ßñ한灣ー！￥")
    EXPECT_TRUE(letter == 0 || font->HasGlyph(letter)) << uint32_t{letter};
  EXPECT_FALSE(font->HasGlyph(0xD83D));  // half of a letter
  EXPECT_FALSE(font->HasGlyph(0xE000));
  // An unknown name still gives a font, so a text is never without one.
  EXPECT_TRUE(Font::Named("No such font"));
}

// ---- On screen --------------------------------------------------------------------------------

class TextOnScreen : public testing::Test {
 protected:
  // The 1080 x 1920 pixels hold 720 x 1280 layout units, so the tests multiply by 1.5 to get from
  // units to pixels. The paper is the first child and so lies behind the texts added later.
  TextOnScreen() {
    Renderer::Start({.width = 1080, .height = 1920});
    SceneObject& top = SceneObject::Create("Layer");
    top.AddRect();
    top.Add<UiLayer>();
    _layer = top;
    SceneObject& paper = top.AddChild("Paper");
    paper.AddRect().Fill();
    paper.Add<Image>();
  }

  // `y` counts from the top, in layout units.
  template <class T>
  T& Add(std::string text, const TextFormat& format, Box2 area) {
    SceneObject& object = _layer->AddChild("Text");
    object.AddRect();
    T& added = object.Add<T>();
    object.Rect().SetInset(Axis::Horizontal, true, area.x, area.width);
    // With false the inset is measured from the top edge, while the horizontal one starts at the
    // left.
    object.Rect().SetInset(Axis::Vertical, false, area.y, area.height);
    added.SetColor({0.15f, 0.15f, 0.2f, 1});
    added.SetFormat(format);
    added.SetText(std::move(text));
    return added;
  }

  // Also leaves the picture in a file, for looking at.
  std::shared_ptr<Texture> Draw(const std::string& name) {
    // The step draws the frame, so it has to come before the capture; otherwise the picture would
    // lack the latest changes.
    _engine.Step();
    auto picture = Renderer::CaptureScreen();
    std::filesystem::create_directories("build/pictures");
    std::ofstream("build/pictures/" + name + ".png", std::ios::binary) << picture->EncodePng();
    return picture;
  }

  // Declared before the reference to the layer, so the engine exists before the constructor's body
  // creates objects, and it outlives the reference.
  Engine _engine;
  Ref<SceneObject> _layer;
};

TEST_F(TextOnScreen, ShowsAllLanguagesAndSizes) {
  const char* texts[] = {
      "フィギュアのポーズを決めて、写真を撮ろう！「おすすめ」の投稿は、毎日０時に更新されます。"
      "いいねをもらうと、コインがたまっていくよ…。\nランキングは１０位まで。",
      "Pose your figures and take a photo. “Don’t stop!” — new posts every day at 10:30…",
      "Prenez la pose ! Où est passée l’étoile ? Ça va très bien, à bientôt « Noël »…",
      "Größe ändern, Fotos schießen und teilen: „Übermäßig schön“ für 12,50 €.",
      "피규어의 포즈를 정하고 사진을 찍어 보세요! 매일 새로운 게시물이 올라옵니다.",
      "擺好公仔的姿勢，拍張照片吧！「推薦」貼文每天更新，收到讚就能累積金幣。",
      "¡Coloca tus figuras y haz una foto! ¿Dónde está el niño? Mañana habrá más.",
      "絵文字 😀👍🏽❤️ と記号 ★♪→①",
  };
  float y = 30;
  for (const char* text : texts) {
    const Text& added = Add<Text>(text, {.size = 26}, {40, y, 640, 150});
    // The next text starts below the height this one needs at its width, with a gap of 20. No
    // frame has to be drawn first for that height.
    y += added.PreferredHeight() + 20;
  }
  y += 10;
  for (const float size : {10.0f, 14.0f, 18.0f, 24.0f, 36.0f, 56.0f}) {
    Add<Text>("永あア Handgloves 123", {.size = size, .wrap = false}, {40, y, 640, size * 1.4f});
    y += size * 1.4f;
  }
  const auto picture = Draw("languages");
  // A rough check: of about two million pixels some 3 to 14 percent must be dark. Missing letters
  // would fall below that, filled boxes in place of letters would go beyond it.
  int dark = 0;
  for (const Pixel pixel : picture->Pixels()) dark += pixel.r < 100;
  EXPECT_GT(dark, 60000);
  EXPECT_LT(dark, 300000);
}

TEST_F(TextOnScreen, ShowsTagsAndFindsLinks) {
  const TextFormat format{.size = 30};
  RichText& text = Add<RichText>(
      "<color=red>赤い</color>文字と<b>太い文字</b>、<i>Italic</i> <u>under gy</u> <s>strike</s><br>"
      "<size=50%>small</size> <size=60>大</size> <alpha=#60>pale</alpha> "
      "<link=\"user_7\"><color=#2080ff><u>@さくら</u></color></link> <3",
      format, {40, 40, 640, 300});
  Add<Text>("長い名前のフィギュアは途中で切れます",
            {.size = 30, .wrap = false, .overflow = TextOverflow::Ellipsis}, {40, 300, 400, 40});
  Add<Text>("Center", {.size = 30, .alignment = TextAlignment::Center}, {40, 360, 640, 60})
      .SetColor({0, 0.5f, 0, 1});
  Draw("rich");

  // The place found counts UTF-16 units but is used as a character's number. That holds because
  // each letter before the "@" takes a single unit; an emoji in front would shift it.
  const size_t link = text.Arranged().Styled().text.find(u'@');
  const Box2 box = text.Arranged().Characters()[link].box;
  // The box starts 40 below the top and is 300 high, so its lower edge lies 1280 - 340 = 940 units
  // above the bottom.
  const Vec2 corner = Vec2(40, 1280 - 340);  // of the text's rectangle
  EXPECT_EQ(text.LinkAt((corner + box.Center()) * 1.5f), "user_7");
  // Two widths of the "@" further left lies the text before the link.
  EXPECT_EQ(text.LinkAt((corner + box.Center() - Vec2(box.width * 2, 0)) * 1.5f), std::nullopt);
  EXPECT_EQ(text.LinkAt({-5, 1e9f}), std::nullopt);
}

TEST_F(TextOnScreen, LetsEffectsTintLettersUntilTheTextChanges) {
  // A filled square covers the middle of its box, so the pixel there shows the letter's colour and
  // not the paper.
  Text& text = Add<Text>("■ ■", {.size = 100}, {0, 0, 720, 200});
  const auto letters = text.Letters();
  ASSERT_EQ(letters.size(), 3u);
  EXPECT_TRUE(letters[1].is_white_space);
  EXPECT_TRUE(text.Vertices(1).empty());
  // A letter has four vertices in a row. Colouring those of the last one must leave the first
  // square as it was.
  for (size_t i = 0; i < 4; ++i)
    text.Vertices()[static_cast<size_t>(letters[2].first_vertex) + i].color = {255, 0, 0, 255};
  // Brings the edited vertices to the screen. RebuildMesh below makes them anew from the text
  // instead, and the tint is lost.
  text.UpdateGeometry();
  const auto color_of = [&](size_t letter) {
    // The text's area is 200 high at the top of the screen, so it begins at 1280 - 200 = 1080
    // units from the bottom.
    const Vec2 place = text.Arranged().Characters()[letter].box.Center() + Vec2(0, 1080);
    return Draw("letters")->At(static_cast<int>(place.x * 1.5f), static_cast<int>(place.y * 1.5f));
  };
  EXPECT_EQ(color_of(2), (Pixel{255, 0, 0, 255}));
  EXPECT_NE(color_of(0), (Pixel{255, 0, 0, 255}));
  text.RebuildMesh();
  EXPECT_NE(color_of(2), (Pixel{255, 0, 0, 255}));
}

// Names and posts come from other people.
TEST_F(TextOnScreen, SurvivesAnyText) {
  RichText& text = Add<RichText>("", {.size = 20}, {0, 0, 720, 1280});
  const auto repeat = [](std::string_view part, size_t bytes) {
    // Appends whole parts until the size is reached, so the result may be a little longer. The
    // part must not be empty, or the loop wouldn't end.
    std::string all;
    while (all.size() < bytes) all += part;
    return all;
  };
  for (const char* part : {"<", "<b>", "</b>", "<size=9999>大", "<link=\"x\">a", "<u>a</u><s>b</s>", "字",
                           "a\n", " ", "<color=red", "\xff\xfe", "e\xcc\x81", "👨‍👩‍👧"}) {
    // Two million bytes of one part make very deep nesting, endless lines or a single huge word.
    // Nothing is compared: getting through the frame is the test.
    text.SetText(repeat(part, 2000000));
    Draw("odd");
  }

  const char* pieces[] = {
      "<",    ">",  "/", "=",  "\"", "#",        "color",        "size",         "b",   "link", "red",
      "1e99", "-",  "%", "あ", "\n", "\xf0\x9f", "\xe2\x80\x8d", "\xef\xb8\x8f", "<b>", "</b>", "<size=",
      " ",    "\t", "\r"};
  uint32_t random = 1;
  // A small generator with a fixed start, so a failing round can be repeated. The product wraps
  // around at 32 bits as unsigned numbers do, and the division takes the upper 16 bits, which are
  // more random than the lower ones.
  const auto next = [&](size_t count) { return (random = random * 1664525 + 1013904223) / 65536 % count; };
  for (int round = 0; round < 300; ++round) {
    std::string odd;
    for (size_t i = next(60); i > 0; --i) odd += pieces[next(std::size(pieces))];
    // Sizes, widths and heights may come out as 0, which the layout has to bear too.
    TextLayout layout(StyledText::FromTags(odd, static_cast<float>(next(40))), nullptr);
    layout.Arrange({.size = static_cast<float>(next(50)),
                    .wrap = next(2) == 0,
                    .overflow = static_cast<TextOverflow>(next(3)),
                    .best_fit = next(4) == 0},
                   {static_cast<float>(next(200)), static_cast<float>(next(100))});
    // Each glyph must belong to a character that exists. A negative number fails as well, since
    // the cast makes it huge.
    for (const TextLayout::Glyph& glyph : layout.Glyphs())
      ASSERT_LT(static_cast<size_t>(glyph.character), layout.Characters().size()) << odd;
  }
}

}  // namespace
}  // namespace engine
