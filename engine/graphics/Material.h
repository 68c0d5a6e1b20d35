// How surfaces look: a shader and the values of its properties.
#pragma once

#include "engine/graphics/Appearance.h"
#include "engine/graphics/Texture.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <variant>

namespace engine {

// `Premultiplied` is `Alpha` for what cameras have drawn: its colours are multiplied with their alpha
// already. `Replace` writes colours and alpha as they are, for the steps of an effect.
enum class Blend { Opaque, Alpha, Premultiplied, Additive, Multiply, Replace };
BOOST_DESCRIBE_ENUM(Blend, Opaque, Alpha, Premultiplied, Additive, Multiply, Replace)
enum class Cull { Back, Front, Off };
BOOST_DESCRIBE_ENUM(Cull, Back, Front, Off)

using PropertyValue = std::variant<int, float, Vec4, std::shared_ptr<Texture>>;

// A file below "Shaders/": a JSON head, a line "---", then GLSL for both stages. Compiled when first drawn.
//
//   { "name": "Glow", "blend": "Additive", "cull": "Off", "depth_test": false, "depth_write": false,
//     "properties": { "_color": [1, 1, 1, 1], "_power": 2.0, "_steps": 3, "_main_tex": "white" } }
//   ---
//   #include "Flat.glsl"
//   vec4 Shade() { return texture(_main_tex, uv) * color * _color; }
//
// A property's default tells its type: a whole number, a number with a point, a colour or vector, or a
// texture by its resource path ("white" and "black" are built in). With null a texture may be left out: the
// source asks for `_glow_tex` by `#ifdef HAS_glow_tex`, so that materials pay only for what they have.
// Properties are declared for both stages by themselves, and so is what Gpu.cpp's preamble lists. `#include`
// takes a file from the shader's folder. The vertex stage is `void main()` between `#ifdef VERTEX` and
// `#endif`; "Flat.glsl" has the one for UI, sprites and particles.
class Shader : public Asset {
 public:
  static std::shared_ptr<Shader> Read(const AssetFile& file);
  // By its name in the head, or by path below "Shaders/". None and a log line when missing.
  static std::shared_ptr<Shader> Find(std::string_view name);

  Blend blend = Blend::Opaque;
  Cull cull = Cull::Back;
  bool depth_test = true;
  bool depth_write = true;
  std::map<std::string, PropertyValue, std::less<>> properties;
  std::string source;

  struct Program;                                                 // on the GPU
  mutable std::map<uint32_t, std::shared_ptr<Program>> programs;  // by what they are made for: Gpu.cpp

  BOOST_DESCRIBE_CLASS(Shader, (), (blend, cull, depth_test, depth_write), (), ())
};

class Material : public Asset {
 public:
  explicit Material(std::shared_ptr<Shader> shader) : _shader(std::move(shader)) {}
  static std::shared_ptr<Material> Read(const AssetFile& file);  // "name.mat.json": shader and properties
  std::shared_ptr<Material> Copy(std::string name) const;

  const std::shared_ptr<Shader>& GetShader() const { return _shader; }
  void SetShader(std::shared_ptr<Shader> shader);
  // Another one after each change, never one that another material had.
  uint64_t Revision() const { return _revision; }

  // Setting a property that the shader hasn't is harmless and has no effect.
  bool Has(std::string_view property) const;
  void Set(std::string_view property, PropertyValue value);
  void SetColor(std::string_view property, Color color) {
    Set(property, Vec4(color.r, color.g, color.b, color.a));
  }
  int GetInt(std::string_view property) const;
  float GetFloat(std::string_view property) const;
  Vec4 GetVector(std::string_view property) const;
  Color GetColor(std::string_view property) const;
  std::shared_ptr<Texture> GetTexture(std::string_view property) const;

  static constexpr std::string_view MAIN_TEXTURE = "_main_tex";
  void SetMainTexture(std::shared_ptr<Texture> texture) { Set(MAIN_TEXTURE, std::move(texture)); }

  // The set values; the shader's defaults stand for the rest.
  const std::map<std::string, PropertyValue, std::less<>>& Properties() const { return _properties; }

 private:
  const PropertyValue* Value(std::string_view property) const;

  std::shared_ptr<Shader> _shader;
  std::map<std::string, PropertyValue, std::less<>> _properties;
  uint64_t _revision = NewRevision();
};

}  // namespace engine
