/*
 * Turns shader and material files into objects, and answers what value a material has for a
 * property. A shader file is a JSON head, a line "---" and source text; the defaults in its head
 * fix both the names and the types of the properties. A material file names its shader and
 * overrides some of those defaults, so the shader has to be found before the values can be read.
 * Lookups take the material's own value first, then the shader's default. Changes to a material
 * give it a new revision.
 */
#include "engine/graphics/Material.h"

#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/core/Engine.h"

namespace engine {

ENGINE_ASSET(Shader, ".shader")
ENGINE_ASSET(Material, ".mat.json")

namespace {

constexpr std::string_view FOLDER = "Shaders/";

std::shared_ptr<Texture> TextureNamed(std::string_view name, const JsonContext& context) {
  if (name.empty()) return nullptr;
  // Tried before the context, so these two work where no assets can be loaded; an asset of either
  // name can't be reached this way.
  if (name == "white") return Texture::White();
  if (name == "black") return Texture::Black();
  if (context.assets == nullptr) throw JsonError("a texture can't be named here");
  return context.assets->Load<Texture>(name);
}

// The type of a property, told by its default.
PropertyValue ReadDefault(const boost::json::value& value, const JsonContext& context) {
  if (value.is_null()) return std::shared_ptr<Texture>();
  // How a number is written decides the type: 1 makes an int property, 1.0 a float one.
  if (value.is_int64()) return FromJson<int>(value);
  if (value.is_double()) return FromJson<float>(value);
  // Text with a leading # is left for the colour below; other text names a texture, and empty text
  // makes a texture property that holds none.
  if (const auto* text = value.if_string(); text != nullptr && !text->starts_with('#'))
    return TextureNamed(*text, context);
  if (const auto* numbers = value.if_array(); numbers != nullptr && numbers->size() == 4)
    return FromJson<Vec4>(value);
  // Colours are kept as vectors, so a property written as a colour and one written as four numbers
  // have the same type.
  const Color color = FromJson<Color>(value);
  return Vec4(color.r, color.g, color.b, color.a);
}

// A value for a property whose type is known.
PropertyValue ReadProperty(const boost::json::value& value, const PropertyValue& standard,
                           const JsonContext& context) {
  // Numbers are read as the type of the default, not as they are written: for a float property a
  // material may say 1 as well as 1.0.
  switch (standard.index()) {
    case 0:
      return FromJson<int>(value);
    case 1:
      return FromJson<float>(value);
    default:
      break;
  }
  const PropertyValue read = ReadDefault(value, context);
  if (read.index() != standard.index())
    throw JsonError(standard.index() == 2 ? "not a colour or vector" : "not a texture");
  return read;
}

// Puts the named files in the place of their "#include" lines. Messages of the compiler still tell the line
// in the file, which starts at `line_number`.
std::string WithIncludes(std::string_view source, const AssetFile& file, ptrdiff_t line_number,
                         int depth = 0) {
  constexpr std::string_view INCLUDE = "#include \"";
  const auto tell_line = [&] { return "#line " + std::to_string(line_number) + "\n"; };
  std::string result = tell_line();
  while (!source.empty()) {
    const std::string_view line = source.substr(0, source.find('\n'));
    source.remove_prefix(std::min(line.size() + 1, source.size()));
    ++line_number;
    if (!line.starts_with(INCLUDE)) {
      result.append(line) += '\n';
      continue;
    }
    const std::string name(line.substr(INCLUDE.size(), line.rfind('"') - INCLUDE.size()));
    // Nested includes are looked up beside the outermost file too, as the same `file` is handed
    // down.
    const std::string path = file.path.substr(0, file.path.find_last_of('/') + 1) + name;
    const auto text = file.ReadOther(path);
    if (!text) throw std::runtime_error("there is no " + path);
    // A circle of includes is noticed by its depth alone, so a chain that nests deeper than nine
    // files ends here as well.
    if (depth > 8) throw std::runtime_error(name + " includes itself");
    result += WithIncludes(*text, file, 1, depth + 1) + tell_line();
  }
  return result;
}

}  // namespace

std::shared_ptr<Shader> Shader::Read(const AssetFile& file) {
  constexpr std::string_view SEPARATOR = "\n---\n";
  const size_t head_end = file.bytes.find(SEPARATOR);
  if (head_end == std::string::npos) throw std::runtime_error("the line \"---\" after the head is missing");
  boost::json::value head = ParseJson(std::string_view(file.bytes).substr(0, head_end));
  if (!head.is_object()) throw JsonError("the head isn't an object");
  boost::json::object& settings = head.get_object();

  auto shader = std::make_shared<Shader>();
  const JsonContext context{nullptr, &file.source};
  if (const auto* name = settings.if_contains("name")) shader->SetName(FromJson<std::string>(*name));
  if (const auto* properties = settings.if_contains("properties")) {
    if (!properties->is_object()) throw JsonError("not an object", "properties");
    for (const auto& [name, value] : properties->get_object())
      detail::At(std::string(name).c_str(),
                 [&] { shader->properties.emplace(name, ReadDefault(value, context)); });
  }
  // Both are dealt with by now; ReadFields gets what is left of the head.
  settings.erase("name");
  settings.erase("properties");
  ReadFields(*shader, settings, context);
  const std::string_view source = std::string_view(file.bytes).substr(head_end + SEPARATOR.size());
  shader->source = WithIncludes(source, file, 1 + std::count(file.bytes.data(), source.data(), '\n'));
  return shader;
}

// Takes the name as a path below the folder first. Failing that, it loads the shaders there one
// after another until one calls itself so, which costs more. If there is none it warns and returns
// null, and a material read from a file then has no shader and skips its properties.
std::shared_ptr<Shader> Shader::Find(std::string_view name) {
  const std::string path = std::string(FOLDER) + std::string(name);
  if (Resources::Exists(path, AssetType::Of(typeid(Shader)))) return Resources::Load<Shader>(path);
  for (const std::string& file : Resources::List("Shaders")) {
    if (!file.ends_with(".shader")) continue;
    const auto shader = Resources::Load<Shader>(file.substr(0, file.find_last_of('.')));
    if (shader && shader->Name() == name) return shader;
  }
  Log::Warning("there is no shader \"" + std::string(name) + "\"");
  return nullptr;
}

std::shared_ptr<Material> Material::Read(const AssetFile& file) {
  const boost::json::value document = ParseJson(file.bytes);
  if (!document.is_object()) throw JsonError("not an object");
  auto material = std::make_shared<Material>(nullptr);
  for (const auto& [key, value] : document.get_object()) {
    if (key == "shader")
      material->SetShader(Shader::Find(FromJson<std::string>(value)));
    else if (key != "properties")
      throw JsonError("there is no such field", std::string(key));
  }
  // A second pass, since "properties" may stand before "shader" in the file, and the types come
  // from the shader.
  const auto* properties = document.get_object().if_contains("properties");
  if (material->_shader && properties != nullptr && properties->is_object())
    for (const auto& [name, value] : properties->get_object())
      detail::At(std::string(name).c_str(), [&] {
        const auto standard = material->_shader->properties.find(std::string_view(name));
        // Stricter than Set, which ignores an unknown name: in a file it is reported as an error.
        if (standard == material->_shader->properties.end())
          throw JsonError("the shader hasn't this property");
        material->Set(std::string_view(name), ReadProperty(value, standard->second, {nullptr, &file.source}));
      });
  // The name ends at the first dot after the folder: "a/brick.mat.json" gives "brick".
  const size_t start = file.path.find_last_of('/') + 1;
  material->SetName(file.path.substr(start, file.path.find('.', start) - start));
  return material;
}

// The copy has its own set of values, so setting one leaves the other material alone; shader and
// textures are shared.
std::shared_ptr<Material> Material::Copy(std::string name) const {
  auto copy = std::make_shared<Material>(_shader);
  copy->_properties = _properties;
  copy->SetName(std::move(name));
  return copy;
}

// Values set before stay, even those that the new shader has no property for; Value still finds
// them.
void Material::SetShader(std::shared_ptr<Shader> shader) {
  _shader = std::move(shader);
  _revision = NewRevision();
}

bool Material::Has(std::string_view property) const {
  return _shader && _shader->properties.contains(property);
}

// Does nothing if the shader lacks the property or there is no shader, so the shader has to be set
// first. The type isn't compared with the default's: callers pass the one that the shader
// declares.
void Material::Set(std::string_view property, PropertyValue value) {
  if (!Has(property)) return;
  const auto own = _properties.find(property);
  // Setting the same value again keeps the revision. Textures are the same if they are one object,
  // whatever their pixels.
  if (own != _properties.end() && own->second == value) return;
  _properties.insert_or_assign(std::string(property), std::move(value));
  _revision = NewRevision();
}

// The result points into the material or its shader, so use it before either changes. It is null
// for an unknown property; std::get_if passes that on, which is how the getters below come to
// return zero or no texture.
const PropertyValue* Material::Value(std::string_view property) const {
  if (const auto own = _properties.find(property); own != _properties.end()) return &own->second;
  if (!Has(property)) return nullptr;
  return &_shader->properties.find(property)->second;
}

int Material::GetInt(std::string_view property) const {
  return static_cast<int>(GetFloat(property));
}

float Material::GetFloat(std::string_view property) const {
  const PropertyValue* value = Value(property);
  if (const int* whole = std::get_if<int>(value)) return static_cast<float>(*whole);
  const float* real = std::get_if<float>(value);
  return real ? *real : 0;
}

Vec4 Material::GetVector(std::string_view property) const {
  const Vec4* vector = std::get_if<Vec4>(Value(property));
  return vector ? *vector : Vec4(0);
}

Color Material::GetColor(std::string_view property) const {
  const Vec4 vector = GetVector(property);
  return {vector.x, vector.y, vector.z, vector.w};
}

std::shared_ptr<Texture> Material::GetTexture(std::string_view property) const {
  const auto* texture = std::get_if<std::shared_ptr<Texture>>(Value(property));
  return texture ? *texture : nullptr;
}

}  // namespace engine
