// A picture as screens show it.
#pragma once

#include "engine/graphics/Texture.h"
#include "src/social/SNSSpriteHolder.h"

namespace tovrik {

// Holds a texture together with the sprite made from it; a null texture leaves both empty.
class ImageData : public IImageData {
 public:
  void Init(std::shared_ptr<Texture> texture) override {
    _tex = std::move(texture);
    _sprite = _tex ? Sprite::Of(_tex) : nullptr;
  }
  // Gives up only these references; a sprite that a screen still holds lives on.
  void Release() override {
    _sprite.reset();
    _tex.reset();
  }

  std::shared_ptr<Texture> _tex;
  std::shared_ptr<Sprite> _sprite;
};

}  // namespace tovrik
