/*
 * Gives out rising revision numbers and adds those of textures and materials, with 0 for null.
 */
#include "engine/graphics/Appearance.h"

#include "engine/graphics/Material.h"

#include <atomic>

namespace engine {

uint64_t NewRevision() {
  static std::atomic<uint64_t> last = 0;
  // The first number is 1, so 0 is never given out.
  return ++last;
}

void Appearance::Add(const Texture* texture) {
  Add(texture ? texture->Revision() : uint64_t{0});
}

void Appearance::Add(const Material* material) {
  Add(material ? material->Revision() : uint64_t{0});
  if (material == nullptr || !material->GetShader()) return;
  // The shader only tells which properties are textures; the material gives the texture itself.
  for (const auto& [name, standard] : material->GetShader()->properties)
    if (std::holds_alternative<std::shared_ptr<Texture>>(standard)) Add(material->GetTexture(name).get());
}

}  // namespace engine
