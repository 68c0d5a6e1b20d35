/*
 * Turns a row of the effect table into an object that changes how one image is drawn. Create picks
 * the kind: a row whose shader is found gets a material, anything else the plain look. Attach
 * first remembers the image in the base class and then sets its material or sprite; Detach needs
 * that image to take the change back.
 */
#include "src/photo/PhotoFillter.h"

#include "engine/graphics/Material.h"
#include "engine/ui/Image.h"
#include "src/content/ItemTables.h"

#include <charconv>

namespace tovrik {

namespace {

// None for fewer than four numbers; empty parts between the commas don't count.
std::optional<Color> ParseColor(std::string_view text) {
  std::vector<float> parts;
  // "1, 0.5,,1,1" gives four parts: the space and the empty part are skipped. Each round removes
  // at least one character, so the loop ends.
  while (!text.empty()) {
    const size_t end = std::min(text.find(','), text.size());
    float part = 0;
    if (text.front() == ' ') {
      text.remove_prefix(1);
      continue;
    }
    if (end > 0 && std::from_chars(text.data(), text.data() + end, part).ec != std::errc()) return {};
    if (end > 0) parts.push_back(part);
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  if (parts.size() < 4) return std::nullopt;
  return Color{parts[0], parts[1], parts[2], parts[3]};
}

}  // namespace

void PhotoFillter_Nop::Attach(Ref<Image> image) {
  PhotoFillter_Base::Attach(image);
  // Takes off the material that an earlier filter may have left on the image.
  image->SetMaterial(nullptr);
}

PhotoFilter_Table::PhotoFilter_Table(const std::string& shader_name, const std::string& color)
    : _material(std::make_shared<Material>(Shader::Find(shader_name))) {
  // A text that doesn't parse leaves the shader's own colour in place.
  if (const auto parsed = ParseColor(color)) _material->SetColor("_Color", *parsed);
}

void PhotoFilter_Table::Attach(Ref<Image> image) {
  PhotoFillter_Base::Attach(image);
  // Shaders that soften look at its smaller copies.
  if (const auto& sprite = image->GetSprite())
    sprite->texture->SetSurface(Texture::Edge::Clamp, Texture::Edge::Clamp);
  image->SetMaterial(_material);
}

void PhotoFilter_Table::Detach() {
  if (_attach_img) _attach_img->SetMaterial(nullptr);
}

void PhotoFillter_PGTest::Attach(Ref<Image> image) {
  PhotoFillter_Base::Attach(image);
  _backup_sprite = image->GetSprite();
  const Texture& photo = *_backup_sprite->texture;
  std::vector<Pixel> pixels(photo.Pixels().begin(), photo.Pixels().end());
  // The sum is an int, so three bytes can't overflow: 200, 100 and 30 give 110. Alpha stays as it
  // was.
  for (Pixel& pixel : pixels)
    pixel.r = pixel.g = pixel.b = static_cast<uint8_t>((pixel.r + pixel.g + pixel.b) / 3);
  image->SetSprite(Sprite::Of(std::make_shared<Texture>(photo.Width(), photo.Height(), std::move(pixels))));
  image->SetMaterial(nullptr);
}

void PhotoFillter_PGTest::Detach() {
  if (_attach_img) _attach_img->SetSprite(_backup_sprite);
}

std::unique_ptr<PhotoFillter_Base> PhotoFillter::Create(const std::shared_ptr<const MPhotoEffectModel>& row) {
  if (!row || !Shader::Find(row->shader_name)) return std::make_unique<PhotoFillter_Nop>();
  return std::make_unique<PhotoFilter_Table>(row->shader_name, row->shader_param_color);
}

}  // namespace tovrik
