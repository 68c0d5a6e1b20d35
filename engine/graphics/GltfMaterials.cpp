/*
 * Turns the materials of a parsed model into engine materials and their pictures into textures.
 * MapsOf picks the pictures that a material shows, LayoutsOf reduces them to at most two layouts,
 * and AddMaps sets the pictures and flags those that lie by the second layout. The mesh reader
 * asks for the same list of layouts, so their order is a contract between vertices and shader.
 * Results are kept in maps; DecodePictures can fill the one of the textures ahead of MaterialOf.
 */
#include "engine/graphics/GltfMaterials.h"

#include <algorithm>
#include <cmath>

namespace engine::gltf {

namespace {

template <class Info>
Layout LayoutOf(const Info& info) {
  Layout layout{info.texCoord};
  const tinygltf::Value& change = Extension(info, "KHR_texture_transform");
  // Without the extension the value is no object, and the layout keeps the texture's own set with
  // offset 0, scale 1 and no turn.
  if (!change.IsObject()) return layout;
  const auto read_pair = [&](const char* name, Vec2& pair) {
    const tinygltf::Value& value = change.Get(name);
    if (value.ArrayLen() == 2) pair = {NumberOr(pair.x, value.Get(0)), NumberOr(pair.y, value.Get(1))};
  };
  read_pair("offset", layout.offset);
  read_pair("scale", layout.scale);
  layout.turn = NumberOr(0, change.Get("rotation"));
  // A set named in the extension wins over the one of the texture reference.
  if (change.Get("texCoord").IsInt()) layout.set = change.Get("texCoord").GetNumberAsInt();
  return layout;
}

// A picture of a material and the property that takes it.
struct Map {
  const char* property;
  int texture;
  Layout layout;
};

bool IsUnlit(const tinygltf::Material& material) {
  return material.extensions.contains("KHR_materials_unlit");
}

std::vector<Map> MapsOf(const tinygltf::Material& material) {
  std::vector<Map> maps;
  const auto add = [&](const char* property, const auto& info) {
    if (info.index >= 0) maps.push_back({property, info.index, LayoutOf(info)});
  };
  // The main picture comes first, so its layout is the first in LayoutsOf. AddMaps relies on this:
  // it has no flag for a main picture on the second layout.
  add("_main_tex", material.pbrMetallicRoughness.baseColorTexture);
  if (IsUnlit(material)) return maps;
  const std::vector<double>& glow = material.emissiveFactor;
  // With a glow of zero the picture would be multiplied to black, so it isn't decoded and takes up
  // no layout.
  if (std::ranges::any_of(glow, [](double part) { return part > 0; }))
    add("_glow_tex", material.emissiveTexture);
  add("_surface_tex", material.pbrMetallicRoughness.metallicRoughnessTexture);
  add("_bump_tex", material.normalTexture);
  add("_shade_tex", material.occlusionTexture);
  return maps;
}

// Keeps the first two different layouts in the order of the maps: A, B, A, C give A and B.
std::vector<Layout> LayoutsOf(const std::vector<Map>& maps) {
  std::vector<Layout> layouts;
  for (const Map& map : maps)
    if (layouts.size() < 2 && std::ranges::find(layouts, map.layout) == layouts.end())
      layouts.push_back(map.layout);
  return layouts;
}

// The same shader, that draws back faces too. All models use one, so that it is compiled once.
std::shared_ptr<Shader> BothSides(const std::string& name) {
  // The pointers are weak: a two-sided shader lives as long as something else holds it, and is
  // built anew after that.
  static auto& known = *new std::map<std::string, std::weak_ptr<Shader>>;
  if (auto made = known[name].lock()) return made;
  const std::shared_ptr<Shader> usual = Shader::Find(name);
  if (!usual) return nullptr;
  auto both = std::make_shared<Shader>();
  known[name] = both;
  both->SetName(usual->Name());
  both->blend = usual->blend;
  both->cull = Cull::Off;
  both->depth_test = usual->depth_test;
  both->depth_write = usual->depth_write;
  both->properties = usual->properties;
  both->source = usual->source;
  return both;
}

}  // namespace

const tinygltf::Material& Materials::MaterialIn(int index) const {
  return index < 0 ? _plain : At(_file.Content().materials, index, "material");
}

std::vector<Layout> Materials::LayoutsOf(int index) const {
  return gltf::LayoutsOf(MapsOf(MaterialIn(index)));
}

const std::shared_ptr<Material>& Materials::MaterialOf(int index) {
  // A reference into a std::map stays valid when more materials are added. If reading throws
  // before the entry is set, it stays empty and the next call tries again.
  std::shared_ptr<Material>& material = _materials[index];
  if (material) return material;
  const tinygltf::Material& source = MaterialIn(index);
  const std::string shader =
      std::string(IsUnlit(source) ? "Unlit" : "Lit") + (source.alphaMode == "BLEND" ? "Alpha" : "");
  material = std::make_shared<Material>(source.doubleSided ? BothSides(shader) : Shader::Find(shader));
  material->SetName(source.name);
  const tinygltf::PbrMetallicRoughness& surface = source.pbrMetallicRoughness;
  material->SetColor("_color", SeenColor(surface.baseColorFactor));
  // Roughness turned round: 0.3 gives a gloss of 0.7.
  material->Set("_gloss", 1 - static_cast<float>(std::clamp(surface.roughnessFactor, 0.0, 1.0)));
  material->Set("_metal", static_cast<float>(std::clamp(surface.metallicFactor, 0.0, 1.0)));
  if (source.alphaMode == "MASK") material->Set("_cutoff", static_cast<float>(source.alphaCutoff));
  if (source.emissiveFactor.size() == 3) {
    const Color glow = SeenColor(source.emissiveFactor);
    const tinygltf::Value& more = Extension(source, "KHR_materials_emissive_strength");
    const float strength = more.IsObject() ? std::max(NumberOr(1, more.Get("emissiveStrength")), 0.0f) : 1;
    // The strength multiplies light, but `glow` is already a seen colour, so the strength is
    // converted too: 4 becomes about 1.88.
    material->Set("_glow", Vec4(Vec3(glow.r, glow.g, glow.b) * std::pow(strength, 1 / 2.2f), 1));
  }
  AddMaps(*material, source);
  return material;
}

void Materials::AddMaps(Material& material, const tinygltf::Material& source) {
  const std::vector<Map> maps = MapsOf(source);
  const std::vector<Layout> layouts = gltf::LayoutsOf(maps);
  // In the order of the shader's vector.
  constexpr std::array<std::string_view, 4> ON_SECOND{"_glow_tex", "_surface_tex", "_shade_tex", "_bump_tex"};
  Vec4 is_second(0);
  for (const Map& map : maps) {
    const auto layout = std::ranges::find(layouts, map.layout);
    // Vertices carry two pairs of coordinates, so a picture with a third layout is left out and
    // reported.
    if (layout == layouts.end()) {
      _file.AddUnused("a third way in which pictures lie on " + source.name);
      continue;
    }
    material.Set(map.property, PictureOf(map.texture));
    const auto place = std::ranges::find(ON_SECOND, map.property);
    // The position in ON_SECOND is the component: a shade picture on the second layout sets z,
    // which gives (0, 0, 1, 0).
    if (place != ON_SECOND.end() && layout != layouts.begin())
      is_second[static_cast<int>(place - ON_SECOND.begin())] = 1;
  }
  if (is_second != Vec4(0)) material.Set("_second_uv", is_second);
  if (source.normalTexture.index >= 0) material.Set("_bumps", static_cast<float>(source.normalTexture.scale));
  if (source.occlusionTexture.index >= 0)
    material.Set("_shade", static_cast<float>(source.occlusionTexture.strength));
}

std::shared_ptr<Texture> Materials::PictureOf(int texture_index) {
  const tinygltf::Texture& texture = At(_file.Content().textures, texture_index, "texture");
  static const tinygltf::Sampler USUAL;
  const tinygltf::Sampler& sampler =
      texture.sampler < 0 ? USUAL : At(_file.Content().samplers, texture.sampler, "sampler");
  const auto edge = [](int wrap) {
    return wrap == TINYGLTF_TEXTURE_WRAP_CLAMP_TO_EDGE     ? Texture::Edge::Clamp
           : wrap == TINYGLTF_TEXTURE_WRAP_MIRRORED_REPEAT ? Texture::Edge::Mirror
                                                           : Texture::Edge::Repeat;
  };
  // A filter that the file leaves open counts as smooth.
  const bool is_smooth = sampler.magFilter != TINYGLTF_TEXTURE_FILTER_NEAREST;
  // Edges and filter belong to the texture, so one image shown in two ways becomes two textures,
  // while equal settings share one.
  std::shared_ptr<Texture>& picture =
      _pictures[{texture.source, edge(sampler.wrapS), edge(sampler.wrapT), is_smooth}];
  if (picture) return picture;
  const tinygltf::Image& image = At(_file.Content().images, texture.source, "picture");
  const Bytes bytes = image.bufferView >= 0 ? _file.BytesOf(image.bufferView) : Bytes(image.image);
  picture = Texture::Decode({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
  picture->SetName(image.name);
  picture->SetSurface(edge(sampler.wrapS), edge(sampler.wrapT), is_smooth);
  return picture;
}

void Materials::DecodePictures() {
  // Goes through MapsOf, so that pictures which no material shows aren't decoded.
  for (const tinygltf::Material& material : _file.Content().materials)
    for (const Map& map : MapsOf(material)) PictureOf(map.texture);
}

}  // namespace engine::gltf
