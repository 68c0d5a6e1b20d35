// Text that stands in the world.
#pragma once

#include "engine/graphics/WorldRenderer.h"
#include "engine/text/TextLayout.h"

namespace engine {

// Seen from both sides. The alignment tells which point of the text stands on the object.
class WorldText : public WorldRenderer {
 public:
  Bounds WorldBounds() const override;
  void AddParts(std::vector<WorldPart>& parts) const override;
  void Draw(const View& view, const WorldPart& part) const override;

  std::string _text;
  std::shared_ptr<Font> _font;  // none: the default font
  float _size = 24;             // in a sprite's units
  TextAlignment _alignment = TextAlignment::Center;
  Color _color;

  ENGINE_DESCRIBE(WorldText, WorldRenderer, _text, _font, _size, _alignment, _color)

 private:
  // Made anew when one of the fields has changed.
  struct Arranged {
    std::string text;
    std::shared_ptr<Font> font;
    TextFormat format;
    TextLayout layout;
    Box2 box;  // around the text, from the object
  };
  const Arranged& Arrange() const;

  mutable std::optional<Arranged> _arranged;
};

}  // namespace engine
