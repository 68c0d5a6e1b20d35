// Text on UI layers: plain, and with tags.
#pragma once

#include "engine/text/TextLayout.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

namespace engine {

// What both share. An object may carry one of each.
class TextGraphic : public Graphic, public LayoutItem {
 public:
  const std::string& GetText() const { return _text; }
  void SetText(std::string text);
  // None is the default font.
  const std::shared_ptr<Font>& GetFont() const { return _font; }
  void SetFont(std::shared_ptr<Font> font);
  // Whose letter forms it shows ("zh-TW"); empty is the usual language.
  void SetLanguage(const std::string& language);
  // For when the usual language has changed.
  void ShapeAnew() { TextChanged(); }
  float Size() const { return _size; }
  void SetSize(float size);
  TextAlignment Alignment() const { return _alignment; }
  void SetAlignment(TextAlignment alignment);
  TextFormat Format() const;
  void SetFormat(const TextFormat& format);

  // In layout units. The width is that of the text without any wrapping, the height that in the present
  // width.
  float PreferredWidth() const;
  float PreferredHeight() const;
  LayoutSize WantedSize(Axis axis) const override;

  // As it stands in the present rectangle; places are from its lower left corner.
  const TextLayout& Arranged() const;

  // ---- For effects that move or tint letters ----
  // One a character of the text as shown. It has four vertices from `first_vertex` on; white space and what
  // is left out for want of room have none.
  struct Letter {
    bool is_white_space = false;
    int mesh = 0;
    int first_vertex = 0;
  };
  const std::vector<Letter>& Letters();
  int MeshCount() const { return 1; }
  // To be read and changed, then shown with UpdateGeometry. Empty for a number that there is not. Changes
  // last until the text, its look or its rectangle changes.
  std::span<FlatVertex> Vertices(int mesh = 0);
  void UpdateGeometry() { MarkChanged(); }
  // Forgets what effects have changed.
  void RebuildMesh();

  void OnFieldsChanged() override;

 protected:
  virtual StyledText Styled() const = 0;

  std::string _text;
  std::shared_ptr<Font> _font;
  std::string _language;
  float _size = 24;
  TextAlignment _alignment = TextAlignment::TopLeft;
  bool _wrap = true;
  TextOverflow _overflow = TextOverflow::Overflow;
  float _line_spacing = 1;
  bool _best_fit = false;
  float _min_size = 10;
  float _max_size = 40;

 private:
  // The mesh as effects see it is built for these.
  struct MeshKey {
    Color color;
    Box2 area;
    float pixels_per_unit = 0;
    bool operator==(const MeshKey&) const = default;
  };
  // What is made of the text when it is first measured or drawn, until it changes.
  struct Shape {
    TextLayout layout;
    TextFormat format;  // what it was made for
    std::optional<Vec2> arranged_area = std::nullopt;
    FlatMesh mesh = {};
    std::optional<MeshKey> mesh_key = std::nullopt;
    std::vector<Letter> letters = {};
    std::optional<Vec2> corner = std::nullopt;  // of a pixel, when the letters were put on those
    std::shared_ptr<Texture> texture = nullptr;
  };

  void BuildMesh(FlatMesh& mesh, float pixels_per_unit) override;
  const Texture* MainTexture() const override { return _shape ? _shape->texture.get() : nullptr; }
  std::optional<Vec2> SharpPoint() const override { return _shape ? _shape->corner : std::nullopt; }

  void TextChanged();  // it must be shaped anew
  Shape& Shaped() const;
  void UpdateMesh(float pixels_per_unit);
  bool TryBuild(float pixels_per_unit, float sharpness);
  void AddBox(const Box2& box, const Box2& texture_pixels, Pixel color);

  mutable std::unique_ptr<Shape> _shape;

  ENGINE_DESCRIBE(TextGraphic, Graphic, _text, _font, _language, _size, _alignment, _wrap, _overflow,
                  _line_spacing, _best_fit, _min_size, _max_size)
};

// Shows every letter as it is.
class Text : public TextGraphic {
 protected:
  StyledText Styled() const override;
  ENGINE_DESCRIBE(Text, TextGraphic)
};

// Understands the tags of StyledText::FromTags.
class RichText : public TextGraphic {
 public:
  // The id of the link at a point of the screen.
  std::optional<std::string> LinkAt(Vec2 pixels) const;

 protected:
  StyledText Styled() const override;
  ENGINE_DESCRIBE(RichText, TextGraphic)
};

}  // namespace engine
