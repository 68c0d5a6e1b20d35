// Pictures on UI layers.
#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

namespace engine {

// Sliced: the sprite's border keeps its size, the middle stretches. Tiled: the sprite repeats.
enum class ImageMode { Plain, Sliced, Tiled, Filled };
BOOST_DESCRIBE_ENUM(ImageMode, Plain, Sliced, Tiled, Filled)

// How a filled image grows with its amount. The round ones start at the top.
enum class FillWay { Right, Left, Up, Down, Clockwise, Counterclockwise };
BOOST_DESCRIBE_ENUM(FillWay, Right, Left, Up, Down, Clockwise, Counterclockwise)

// A sprite, tinted; without one a rectangle of its colour.
class Image : public Graphic, public LayoutItem {
 public:
  const std::shared_ptr<Sprite>& GetSprite() const { return _sprite; }
  void SetSprite(std::shared_ptr<Sprite> sprite);
  // The object gets the sprite's own size.
  void SizeToSprite();
  void SetMode(ImageMode mode) { Change(_mode, mode); }
  float FillAmount() const { return _fill_amount; }
  void SetFillAmount(float amount) { Change(_fill_amount, std::clamp(amount, 0.0f, 1.0f)); }
  void SetFillWay(FillWay way) { Change(_fill_way, way); }
  // Plain and filled images: shown as large as fits without distortion, in the middle.
  void SetKeepAspect(bool keep) { Change(_keep_aspect, keep); }

  LayoutSize WantedSize(Axis axis) const override;

 protected:
  void BuildMesh(FlatMesh& mesh, float pixels_per_unit) override;
  const Texture* MainTexture() const override;

 private:
  template <class T>
  void Change(T& field, T value) {
    if (field == value) return;
    field = value;
    MarkChanged();
  }
  void BuildSliced(FlatMesh& mesh, const Box2& box) const;
  void BuildTiled(FlatMesh& mesh, const Box2& box) const;
  void BuildFilled(FlatMesh& mesh, const Box2& box) const;
  void BuildRound(FlatMesh& mesh, const Box2& box, const Box2& uv, float amount) const;

  std::shared_ptr<Sprite> _sprite;
  ImageMode _mode = ImageMode::Plain;
  FillWay _fill_way = FillWay::Right;
  float _fill_amount = 1;
  bool _keep_aspect = false;

  ENGINE_DESCRIBE(Image, Graphic, _sprite, _mode, _fill_way, _fill_amount, _keep_aspect)
};

// Any texture, also one that shows what a camera draws: Texture::Of(target).
class RawImage : public Graphic {
 public:
  const std::shared_ptr<Texture>& GetTexture() const { return _texture; }
  void SetTexture(std::shared_ptr<Texture> texture) { _texture = std::move(texture); }
  // The part that is shown, in 0..1.
  void SetArea(Box2 area);

 protected:
  void BuildMesh(FlatMesh& mesh, float pixels_per_unit) override;
  const Texture* MainTexture() const override { return _texture.get(); }

 private:
  std::shared_ptr<Texture> _texture;
  Box2 _area{0, 0, 1, 1};

  ENGINE_DESCRIBE(RawImage, Graphic, _texture, _area)
};

}  // namespace engine
