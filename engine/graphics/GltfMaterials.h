// The materials and pictures of a model file.
#pragma once

#include "engine/graphics/GltfFile.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Texture.h"

#include <cmath>
#include <map>
#include <memory>
#include <tuple>
#include <vector>

namespace engine::gltf {

// How a picture lies on a model: which of the vertices' coordinates it uses, and how they are changed.
struct Layout {
  int set = 0;
  Vec2 offset{0};
  Vec2 scale{1};
  float turn = 0;
  bool operator==(const Layout&) const = default;

  Vec2 At(Vec2 uv) const {
    const Vec2 scaled = uv * scale;
    const float c = std::cos(turn), s = std::sin(turn);
    return offset + Vec2(c * scaled.x + s * scaled.y, c * scaled.y - s * scaled.x);
  }
};

class Materials {
 public:
  explicit Materials(File& file) : _file(file) {}

  // Both keep what they made. A material's number may be negative: then it's plain.
  const std::shared_ptr<Material>& MaterialOf(int index);
  std::shared_ptr<Texture> PictureOf(int texture_index);
  // What takes long, on any thread.
  void DecodePictures();
  // The ways in which the material's pictures lie on a model; vertices have room for two.
  std::vector<Layout> LayoutsOf(int index) const;

 private:
  const tinygltf::Material& MaterialIn(int index) const;
  void AddMaps(Material& material, const tinygltf::Material& source);

  File& _file;
  const tinygltf::Material _plain;
  std::map<int, std::shared_ptr<Material>> _materials;
  // By their number and how they are shown.
  std::map<std::tuple<int, Texture::Edge, Texture::Edge, bool>, std::shared_ptr<Texture>> _pictures;
};

}  // namespace engine::gltf
