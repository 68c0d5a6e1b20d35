#include "engine/testing/LooksFaults.h"

#include "engine/ui/Drawn.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiDrawing.h"

#include <unicode/uscript.h>
#include <unicode/utf16.h>

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr float MOST_EXCESS = 1;  // layout units; nobody sees less
constexpr float MOST_STRETCH = 1.25f;
constexpr float LEAST_PICTURE = 8;  // pixels; anything narrower is a colour or a gradient

std::string Units(float length) {
  return std::to_string(std::lround(length)) + " units";
}

// Of a script that parts its words.
bool IsOfWord(const TextLayout& layout, int character) {
  const std::u16string& text = layout.Styled().text;
  UChar32 letter = 0;
  U16_GET(text.data(), 0, layout.Characters()[static_cast<size_t>(character)].index,
          static_cast<int>(text.size()), letter);
  UErrorCode error = U_ZERO_ERROR;
  const UScriptCode script = uscript_getScript(letter, &error);
  return script == USCRIPT_LATIN || script == USCRIPT_HANGUL;
}

// Of the web: it goes on over several lines, wherever they end.
bool IsOfAddress(const TextLayout& layout, int character) {
  const std::u16string& text = layout.Styled().text;
  const auto index = static_cast<size_t>(layout.Characters()[static_cast<size_t>(character)].index);
  const size_t start = text.find_last_of(u" \n", index) + 1;  // 0 if there is none
  return text.substr(start, index - start).find(u"://") != text.npos;
}

bool BreaksWord(const TextLayout& layout) {
  const auto& lines = layout.Lines();
  for (size_t i = 1; i < lines.size(); ++i)
    if (IsOfWord(layout, lines[i].first - 1) && IsOfWord(layout, lines[i].first) &&
        !IsOfAddress(layout, lines[i].first))
      return true;
  return false;
}

// What stands in a mask of its own runs through it, or scrolls as it's typed.
bool Moves(const TextGraphic& text) {
  const Ref<SceneObject> parent = text.Owner().Parent();
  return parent && parent->Get<Mask>();
}

std::string FaultOf(const TextGraphic& text) {
  const TextLayout& layout = text.Arranged();
  if (layout.Lines().empty()) return "";
  if (std::ranges::any_of(layout.Characters(), [](const TextLayout::Character& character) {
        return character.line < 0 && !character.is_white_space;
      }))
    return "is cut";
  if (Moves(text)) return "";
  if (BreaksWord(layout)) return "breaks a word";

  Vec2 size(0);
  for (const TextLayout::Line& line : layout.Lines())
    size = Vec2(std::max(size.x, line.width), size.y + line.box.height);
  size.y -= layout.Lines().front().box.height - layout.Size();  // what stands above and below the letters
  const Vec2 excess = size - text.Owner().Rect().Size();
  if (excess.x > MOST_EXCESS) return "is " + Units(excess.x) + " too wide";
  if (excess.y > MOST_EXCESS) return "is " + Units(excess.y) + " too high";
  return "";
}

// Of one that is shown as a whole. Others are made to be stretched.
std::string FaultOf(const FlatMesh& mesh, const Texture& texture) {
  if (mesh.vertices.size() != 4) return "";
  const FlatVertex &first = mesh.vertices[0], &last = mesh.vertices[2];  // corners that face each other
  const Vec2 shown = glm::abs(Vec2(last.position) - Vec2(first.position));
  const Vec2 own = glm::abs(last.uv - first.uv) * Vec2(texture.Width(), texture.Height());
  if (std::min(own.x, own.y) < LEAST_PICTURE || shown.x <= 0 || shown.y <= 0) return "";
  const float stretch = shown.x / shown.y * own.y / own.x;
  if (stretch <= MOST_STRETCH && stretch >= 1 / MOST_STRETCH) return "";
  const auto percent = std::lround((std::max(stretch, 1 / stretch) - 1) * 100);
  return "is stretched: " + std::to_string(percent) + " % too " + (stretch > 1 ? "wide" : "high");
}

}  // namespace

std::vector<std::string> FindLooksFaults() {
  std::vector<std::string> faults;
  VisitDrawn([&](const Graphic& graphic, const FlatMesh& mesh, const Texture* texture) {
    const auto* text = dynamic_cast<const TextGraphic*>(&graphic);
    const std::string fault = text ? FaultOf(*text) : texture ? FaultOf(mesh, *texture) : "";
    if (fault.empty()) return;
    faults.push_back((text ? "\"" + text->GetText() + "\"" : "the picture \"" + texture->Name() + "\"") +
                     " " + fault + ", in " + graphic.Owner().Path());
    std::ranges::replace(faults.back(), '\n', ' ');  // a line each, to be searched for
  });
  return faults;
}

}  // namespace engine
