/*
 * Turns image files into textures and sprites: a sprite wraps the texture read from the same file,
 * covers all of it, and then takes its border, pivot and scale from an optional JSON file beside
 * the image.
 */
#include "engine/graphics/Texture.h"

namespace engine {

ENGINE_DATA_ASSET(Texture, ".png", ".jpg", ".jpeg")
ENGINE_ASSET(Sprite, ".png", ".jpg", ".jpeg")

namespace {

struct SpriteSettings {
  Vec4 border{0};
  Vec2 pivot{0.5f};
  float pixels_per_unit = 1;
};
BOOST_DESCRIBE_STRUCT(SpriteSettings, (), (border, pivot, pixels_per_unit))

}  // namespace

std::shared_ptr<Texture> Texture::Read(const AssetFile& file) {
  return Decode(file.bytes);
}

std::shared_ptr<Sprite> Sprite::Read(const AssetFile& file) {
  std::shared_ptr<Texture> texture = file.As<Texture>();
  // Of reads the texture's size and name without a check, so none may get there.
  if (!texture) return nullptr;
  std::shared_ptr<Sprite> sprite = Of(std::move(texture));
  // For "ui/button.png" this gives "ui/button.sprite.json"; a "ui/button.jpg" would share it.
  const std::string settings_path = file.path.substr(0, file.path.find_last_of('.')) + ".sprite.json";
  if (const auto text = file.ReadOther(settings_path)) {
    SpriteSettings settings;
    ReadFields(settings, ParseJson(*text).as_object(), {});
    sprite->border = settings.border;
    sprite->pivot = settings.pivot;
    // Zero or less becomes 1, which keeps the scale positive.
    sprite->pixels_per_unit = settings.pixels_per_unit > 0 ? settings.pixels_per_unit : 1;
  }
  return sprite;
}

std::shared_ptr<Sprite> Sprite::Of(std::shared_ptr<Texture> texture, Vec2 pivot) {
  const Box2 all{0, 0, static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
  return Of(std::move(texture), all, pivot);
}

std::shared_ptr<Sprite> Sprite::Of(std::shared_ptr<Texture> texture, Box2 pixels, Vec2 pivot) {
  auto sprite = std::make_shared<Sprite>();
  // Before the move below, which leaves the pointer empty.
  sprite->SetName(texture->Name());
  sprite->texture = std::move(texture);
  sprite->area = pixels;
  sprite->pivot = pivot;
  return sprite;
}

}  // namespace engine
