#include "engine/graphics/ModelFile.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Log.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/ModelRenderer.h"

#include <tiny_gltf.h>
#include <glm/gtc/constants.hpp>
#include <glm/gtc/type_ptr.hpp>

#include <algorithm>
#include <cstring>
#include <map>
#include <numeric>
#include <set>

namespace engine {

namespace {

using Bytes = std::span<const unsigned char>;

// Modelling programs look from the other side: their x runs to the left.
Vec3 Mirrored(Vec3 vector) {
  return {-vector.x, vector.y, vector.z};
}
Quat Mirrored(Quat turn) {
  return {turn.w, turn.x, -turn.y, -turn.z};
}
Mat4 Mirrored(const Mat4& matrix) {
  const Mat4 mirror = Mat4(Vec4(-1, 0, 0, 0), Vec4(0, 1, 0, 0), Vec4(0, 0, 1, 0), Vec4(0, 0, 0, 1));
  return mirror * matrix * mirror;
}

// Files hold light, we hold colours as they are seen.
Color SeenColor(const std::vector<double>& light) {
  const auto part = [&](size_t i) {
    return light.size() > i ? static_cast<float>(std::pow(std::clamp(light[i], 0.0, 1.0), 1 / 2.2)) : 1.0f;
  };
  return {part(0), part(1), part(2),
          light.size() > 3 ? static_cast<float>(std::clamp(light[3], 0.0, 1.0)) : 1.0f};
}

template <size_t N>
std::array<float, N> Floats(const std::vector<double>& numbers, const std::array<float, N>& standard) {
  if (numbers.empty()) return standard;
  if (numbers.size() != N) throw std::runtime_error("a place has too few or too many numbers");
  std::array<float, N> result;
  for (size_t i = 0; i < N; ++i) {
    result[i] = static_cast<float>(numbers[i]);
    if (!std::isfinite(result[i])) throw std::runtime_error("a place has a number that is none");
  }
  return result;
}

// The file may come from anywhere, so that no number in it is believed before it was compared.
template <class T>
const T& At(const std::vector<T>& items, int index, const char* what) {
  if (index < 0 || static_cast<size_t>(index) >= items.size())
    throw std::runtime_error(std::string("there is no ") + what + " " + std::to_string(index));
  return items[static_cast<size_t>(index)];
}

double NumberAt(const unsigned char* bytes, int type, bool is_part) {
  const auto read = [&]<class T>(T number) {
    std::memcpy(&number, bytes, sizeof(T));
    if constexpr (std::integral<T>)
      return is_part ? std::max(static_cast<double>(number) / std::numeric_limits<T>::max(), -1.0)
                     : static_cast<double>(number);
    else
      return static_cast<double>(number);
  };
  switch (type) {
    case TINYGLTF_COMPONENT_TYPE_BYTE:
      return read(int8_t{});
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE:
      return read(uint8_t{});
    case TINYGLTF_COMPONENT_TYPE_SHORT:
      return read(int16_t{});
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT:
      return read(uint16_t{});
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT:
      return read(uint32_t{});
    case TINYGLTF_COMPONENT_TYPE_FLOAT:
      return read(float{});
    default:
      throw std::runtime_error("numbers of an unknown type");
  }
}

bool IsRead(const std::string& extension) {
  constexpr std::array READ{"KHR_lights_punctual", "KHR_materials_emissive_strength", "KHR_materials_unlit",
                            "KHR_mesh_quantization", "KHR_texture_transform"};
  return std::ranges::find(READ, extension) != READ.end();
}

tinygltf::Model Parse(const AssetFile& file) {
  constexpr size_t HEADER = 20;
  const auto* bytes = reinterpret_cast<const unsigned char*>(file.bytes.data());
  uint32_t length = 0;
  if (file.bytes.size() >= HEADER) std::memcpy(&length, bytes + 12, sizeof(length));
  if (length == 0 || length > file.bytes.size() - HEADER) throw std::runtime_error("the file is cut off");
  // Refuses what is nested too deeply for the library.
  ParseJson(std::string_view(file.bytes).substr(HEADER, length));

  tinygltf::TinyGLTF reader;
  // Pictures stay as they are until a material wants them, and nothing is read from other files.
  reader.SetImageLoader(
      [](tinygltf::Image* image, int, std::string*, std::string*, int, int, const unsigned char* data,
         int size, void*) {
        if (image->bufferView < 0) image->image.assign(data, data + size);
        return true;
      },
      nullptr);
  reader.SetFsCallbacks(
      {[](const std::string&, void*) { return false; }, [](const std::string& path, void*) { return path; },
       [](std::vector<unsigned char>*, std::string*, const std::string&, void*) { return false; },
       [](std::string*, const std::string&, const std::vector<unsigned char>&, void*) { return false; },
       nullptr});
  tinygltf::Model model;
  std::string error;
  std::string warning;
  if (!reader.LoadBinaryFromMemory(&model, &error, &warning, bytes, static_cast<unsigned>(file.bytes.size())))
    throw std::runtime_error(error.empty() ? "no glTF" : error);
  // Without a refinement of its material a model still shows its shape.
  for (const std::string& needed : model.extensionsRequired)
    if (!IsRead(needed) && !needed.starts_with("KHR_materials_"))
      throw std::runtime_error("the extension " + needed + " is not supported");
  return model;
}

template <class Owner>
const tinygltf::Value& Extension(const Owner& owner, const char* name) {
  static const tinygltf::Value none;
  const auto found = owner.extensions.find(name);
  return found == owner.extensions.end() ? none : found->second;
}

float NumberOr(float standard, const tinygltf::Value& value) {
  const auto number = static_cast<float>(value.GetNumberAsDouble());
  return value.IsNumber() && std::isfinite(number) ? number : standard;
}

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

template <class Info>
Layout LayoutOf(const Info& info) {
  Layout layout{info.texCoord};
  const tinygltf::Value& change = Extension(info, "KHR_texture_transform");
  if (!change.IsObject()) return layout;
  const auto read_pair = [&](const char* name, Vec2& pair) {
    const tinygltf::Value& value = change.Get(name);
    if (value.ArrayLen() == 2) pair = {NumberOr(pair.x, value.Get(0)), NumberOr(pair.y, value.Get(1))};
  };
  read_pair("offset", layout.offset);
  read_pair("scale", layout.scale);
  layout.turn = NumberOr(0, change.Get("rotation"));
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
  add("_main_tex", material.pbrMetallicRoughness.baseColorTexture);
  if (IsUnlit(material)) return maps;
  const std::vector<double>& glow = material.emissiveFactor;
  if (std::ranges::any_of(glow, [](double part) { return part > 0; }))
    add("_glow_tex", material.emissiveTexture);
  add("_surface_tex", material.pbrMetallicRoughness.metallicRoughnessTexture);
  add("_bump_tex", material.normalTexture);
  add("_shade_tex", material.occlusionTexture);
  return maps;
}

// Vertices have room for two.
std::vector<Layout> LayoutsOf(const std::vector<Map>& maps) {
  std::vector<Layout> layouts;
  for (const Map& map : maps)
    if (layouts.size() < 2 && std::ranges::find(layouts, map.layout) == layouts.end())
      layouts.push_back(map.layout);
  return layouts;
}

// Where a node stands, as seen from its parent.
struct Place {
  Vec3 position{0};
  Quat rotation = NO_ROTATION;
  Vec3 scale{1};
};

Place PlaceOf(const tinygltf::Node& node) {
  if (node.matrix.empty()) {
    const auto position = Floats<3>(node.translation, {});
    const auto turn = Floats<4>(node.rotation, {0, 0, 0, 1});
    const auto scale = Floats<3>(node.scale, {1, 1, 1});
    return {Mirrored(Vec3(position[0], position[1], position[2])),
            Mirrored(glm::normalize(Quat(turn[3], turn[0], turn[1], turn[2]))),
            {scale[0], scale[1], scale[2]}};
  }
  const auto numbers = Floats<16>(node.matrix, {});
  const Mat4 matrix = Mirrored(glm::make_mat4(numbers.data()));
  glm::mat3 axes(matrix);
  Place place{Vec3(matrix[3])};
  place.scale = {glm::length(axes[0]), glm::length(axes[1]), glm::length(axes[2])};
  if (glm::determinant(axes) < 0) place.scale.x = -place.scale.x;
  if (place.scale.x == 0 || place.scale.y == 0 || place.scale.z == 0) return place;
  for (int i = 0; i < 3; ++i) axes[i] /= place.scale[i];
  place.rotation = glm::normalize(glm::quat_cast(axes));
  return place;
}

class ModelReader {
 public:
  explicit ModelReader(const AssetFile& file)
      : _file{file.path, "", file.source}, _model(Parse(file)), _places(_model.nodes.size()) {
    for (const tinygltf::Skin& skin : _model.skins) {
      _bones.insert(skin.joints.begin(), skin.joints.end());
      if (skin.joints.size() > 1) _jointed.insert(skin.joints.begin(), skin.joints.end());
      _skeletons.insert(skin.skeleton);
    }
    FindAboveSkins();
    for (const int node : MainScene().nodes) FindPlace(node, 0, {});
  }

  // What takes long and needs no objects, on any thread. Damage is told when the part is used.
  void Decode() {
    try {
      for (size_t i = 0; i < _places.size(); ++i)
        if (const tinygltf::Node& node = _model.nodes[i]; _places[i].is_found && node.mesh >= 0)
          MeshOf(node.mesh, node.skin);
    } catch (const std::exception&) {
      _meshes.clear();
    }
    try {
      for (const tinygltf::Material& material : _model.materials)
        for (const Map& map : MapsOf(material)) PictureOf(map.texture);
    } catch (const std::exception&) {
    }
  }

  std::unique_ptr<SceneObject> Read() {
    _objects.assign(_model.nodes.size(), nullptr);
    _final_names.clear();
    const size_t start = _file.path.find_last_of('/') + 1;
    auto root = std::make_unique<SceneObject>(_file.path.substr(start, _file.path.rfind('.') - start));
    for (const int node : MainScene().nodes) AddNode(*root, node);
    for (size_t i = 0; i < _objects.size(); ++i)
      if (_objects[i] != nullptr && _model.nodes[i].mesh >= 0) AddRenderer(*_objects[i], _model.nodes[i]);
    for (ModelRenderer* renderer : root->GetAllBelow<ModelRenderer>(true)) renderer->_probed_at = *root;
    AddComponents(*root);
    for (SkinnedMeshRenderer* renderer : root->GetAllBelow<SkinnedMeshRenderer>(true))
      if (renderer->_box.extents == Vec3(0)) renderer->FitBox();
    for (const auto& [object, name] : _final_names) object->SetName(name);
    TellUnused();
    return root;
  }

 private:
  static constexpr int MOST_LEVELS = 200;

  struct NodePlace {
    Place place;
    bool is_found = false;
    bool is_left_out = false;
    // How much larger than the object is what hangs on it. The size of a holder that is left out goes into
    // the places below it and into what they move, so that the bones keep theirs.
    float inner_scale = 1;
  };

  struct SkinnedMesh {
    std::shared_ptr<Mesh> mesh;
    std::vector<int> joints;  // nodes, in the mesh's order
    int heaviest = -1;        // the node with the most weight
  };

  // One line for all that the model has and the app doesn't show.
  void TellUnused() {
    if (!_model.animations.empty()) _unused.insert("animations");
    if (!_model.cameras.empty()) _unused.insert("cameras");
    for (const std::string& extension : _model.extensionsUsed)
      if (!IsRead(extension)) _unused.insert(extension);
    std::string list;
    for (const std::string& each : _unused) list += (list.empty() ? "" : ", ") + each;
    if (!list.empty()) Log::Warning(_file.path + " has what isn't used: " + list);
  }

  // ---- Objects ----

  const tinygltf::Scene& MainScene() const {
    return At(_model.scenes, std::max(_model.defaultScene, 0), "scene");
  }

  // What a holder of bones that is left out gives on to what is below it.
  struct Above {
    Vec3 position{0};
    Quat rotation = NO_ROTATION;
    float scale = 1;
  };

  void FindPlace(int index, int level, const Above& above) {
    const tinygltf::Node& node = At(_model.nodes, index, "node");
    NodePlace& own = _places[static_cast<size_t>(index)];
    if (std::exchange(own.is_found, true))
      throw std::runtime_error("the node " + node.name + " stands in two places");
    if (level > MOST_LEVELS) throw std::runtime_error("the nodes are nested too deeply");
    Place& place = own.place;
    place = PlaceOf(node);
    own.is_left_out = IsBoneHolder(index, level) && IsEven(place.scale, node.name);
    place.position = above.position + above.rotation * (place.position * above.scale);
    place.rotation = above.rotation * place.rotation;
    Above below{.scale = above.scale};
    if (own.is_left_out)
      below = {place.position, place.rotation, above.scale * place.scale.x};
    else if (node.mesh >= 0 && node.skin < 0)
      place.scale *= std::exchange(below.scale, 1);
    own.inner_scale = below.scale;
    for (const int child : node.children) FindPlace(child, level + 1, below);
  }

  void AddNode(SceneObject& parent, int index) {
    const tinygltf::Node& node = _model.nodes[static_cast<size_t>(index)];
    const NodePlace& own = _places[static_cast<size_t>(index)];
    SceneObject& object = own.is_left_out ? parent : parent.AddChild(node.name.empty() ? "Node" : node.name);
    _objects[static_cast<size_t>(index)] = &object;
    if (!own.is_left_out) {
      object.SetLocalPosition(own.place.position);
      object.SetLocalRotation(own.place.rotation);
      object.SetLocalScale(own.place.scale);
      AddLight(object, node);
    }
    for (const int child : node.children) AddNode(object, child);
  }

  // Modelling programs put bones, and mostly what they move, into an object that is no bone itself.
  bool IsBoneHolder(int index, int level) const {
    const tinygltf::Node& node = _model.nodes[static_cast<size_t>(index)];
    const auto is_bone = [this](int child) { return _bones.contains(child); };
    if (node.mesh >= 0 || is_bone(index) || std::ranges::none_of(node.children, is_bone)) return false;
    if (node.name.starts_with("Armature")) return true;
    // With another name it may as well be the first bone, if that moves nothing, or a part with its own
    // bones.
    return level == 0 &&
           (_above_skins.contains(index) ||
            (!_skeletons.contains(index) &&
             std::ranges::any_of(node.children, [this](int child) { return _jointed.contains(child); })));
  }

  // What isn't a bone and has something below it that bones bend.
  void FindAboveSkins() {
    std::vector<int> parents(_model.nodes.size(), -1);
    for (size_t i = 0; i < parents.size(); ++i)
      for (const int child : _model.nodes[i].children)
        if (child >= 0 && static_cast<size_t>(child) < parents.size())
          parents[static_cast<size_t>(child)] = static_cast<int>(i);
    for (size_t i = 0; i < parents.size(); ++i) {
      if (_model.nodes[i].mesh < 0 || _model.nodes[i].skin < 0) continue;
      for (int at = static_cast<int>(i); at >= 0 && !_bones.contains(at) && _above_skins.insert(at).second;)
        at = parents[static_cast<size_t>(at)];
    }
  }

  bool IsEven(Vec3 scale, const std::string& name) {
    const bool is_even =
        scale.x > 0 && glm::all(glm::lessThan(glm::abs(scale - scale.x), Vec3(scale.x * 0.001f)));
    if (!is_even) _unused.insert("the uneven scale of " + name + " (apply it in the modelling program)");
    return is_even;
  }

  void AddLight(SceneObject& object, const tinygltf::Node& node) const {
    const auto extension = node.extensions.find("KHR_lights_punctual");
    if (extension == node.extensions.end() || !extension->second.Has("light")) return;
    const tinygltf::Value& index = extension->second.Get("light");
    const tinygltf::Light& source = At(_model.lights, index.IsInt() ? index.GetNumberAsInt() : -1, "light");
    const bool is_point = source.type == "point";
    // Lights of files shine backwards. What else hangs on the object must not turn with them.
    const bool is_alone = is_point || (node.mesh < 0 && node.children.empty());
    SceneObject& holder = is_alone ? object : object.AddChild("Light");
    if (!is_point) holder.SetLocalRotation(holder.LocalRotation() * AngleAxis(180, {0, 1, 0}));
    Light& light = holder.Add<Light>();
    light._kind = is_point                ? LightKind::Point
                  : source.type == "spot" ? LightKind::Spot
                                          : LightKind::Directional;
    light._color = SeenColor(source.color);
    light._intensity = static_cast<float>(source.intensity) * LightUnit();
    // Daylight in lux is for eyes that grow used to it.
    if (light._kind == LightKind::Directional) light._intensity = std::min(light._intensity, 4.0f);
    light._range = source.range > 0 ? static_cast<float>(source.range) : 10 * std::sqrt(light._intensity);
    light._angle = static_cast<float>(glm::degrees(source.spot.outerConeAngle * 2));
  }

  // Files tell lux and candela, of which a weak lamp has hundreds: 683 for a watt, and a white surface sends
  // back a part of pi. Some programs write plain numbers instead, as ours are.
  float LightUnit() const {
    constexpr double WEAKEST_LAMP = 50;
    const bool is_plain = std::ranges::all_of(
        _model.lights, [](const tinygltf::Light& light) { return light.intensity < WEAKEST_LAMP; });
    return is_plain ? 1 : 1 / (683 * glm::pi<float>());
  }

  // Lines and points have nothing that light could fall on.
  static bool IsShown(const tinygltf::Primitive& part) {
    return part.mode == TINYGLTF_MODE_TRIANGLES || part.mode == TINYGLTF_MODE_TRIANGLE_STRIP ||
           part.mode == TINYGLTF_MODE_TRIANGLE_FAN;
  }

  void AddRenderer(SceneObject& object, const tinygltf::Node& node) {
    const tinygltf::Mesh& mesh = At(_model.meshes, node.mesh, "mesh");
    if (!std::ranges::all_of(mesh.primitives, IsShown)) _unused.insert("lines and points");
    if (std::ranges::none_of(mesh.primitives, IsShown)) return;
    ModelRenderer* renderer = nullptr;
    if (node.skin < 0) {
      renderer = &object.Add<MeshRenderer>();
      renderer->_mesh = MeshOf(node.mesh, -1).mesh;
    } else {
      const SkinnedMesh& skinned = MeshOf(node.mesh, node.skin);
      auto& own = object.Add<SkinnedMeshRenderer>();
      own._mesh = skinned.mesh;
      for (const int joint : skinned.joints) own._bones.push_back(At(_objects, joint, "bone"));
      const int skeleton = _model.skins[static_cast<size_t>(node.skin)].skeleton;
      own._root_bone = At(_objects, skeleton >= 0 ? skeleton : skinned.heaviest, "bone");
      renderer = &own;
    }
    std::vector<std::shared_ptr<Material>> materials;
    for (const tinygltf::Primitive& part : mesh.primitives)
      if (IsShown(part)) materials.push_back(MaterialOf(part.material));
    renderer->SetMaterials(std::move(materials));
    const std::vector<double>& weights = node.weights.empty() ? mesh.weights : node.weights;
    const std::vector<ShapeKey>& shapes = renderer->_mesh->Shapes();
    for (size_t i = 0; i < shapes.size(); ++i)
      renderer->_shapes[shapes[i].name] = i < weights.size() ? static_cast<float>(weights[i]) : 0;
  }

  // What the side document says. Final names are kept for the end, as paths hold the first ones.
  void AddComponents(SceneObject& root) {
    const std::string path = _file.path.substr(0, _file.path.rfind('.')) + ".components.json";
    const auto text = _file.ReadOther(path);
    if (!text) return;
    boost::json::value document = ParseJson(*text);
    if (!document.is_object()) throw JsonError("an object is expected here", path);
    for (auto& [place, keys] : document.get_object()) {
      boost::json::object* fields = keys.if_object();
      if (fields == nullptr || !fields->contains("name")) continue;
      std::string name;
      ReadValue(name, fields->at("name"));
      if (const Ref<SceneObject> object = root.Find(place)) _final_names.emplace_back(object, name);
      fields->erase("name");
    }
    Template::Change(root, document, _file.source, path);
  }

  // ---- Meshes ----

  Bytes BytesOf(int view_index) const {
    const tinygltf::BufferView& view = At(_model.bufferViews, view_index, "buffer view");
    const std::vector<unsigned char>& data = At(_model.buffers, view.buffer, "buffer").data;
    if (view.byteOffset > data.size() || view.byteLength > data.size() - view.byteOffset)
      throw std::runtime_error("a buffer view reaches beyond its buffer");
    return Bytes(data).subspan(view.byteOffset, view.byteLength);
  }

  // Rows of numbers as they lie in the file.
  struct Rows {
    int view;
    size_t offset;
    size_t count;
    int type;
    int number_type;
    bool is_part = false;
  };

  // Calls use(row, numbers) for each.
  template <class Use>
  void ForEachRow(const Rows& rows, Use&& use) const {
    const Bytes bytes = BytesOf(rows.view);
    const auto width =
        static_cast<size_t>(std::max(tinygltf::GetNumComponentsInType(static_cast<uint32_t>(rows.type)), 0));
    const auto number_size = static_cast<size_t>(
        std::max(tinygltf::GetComponentSizeInBytes(static_cast<uint32_t>(rows.number_type)), 0));
    const size_t row_size = width * number_size;
    const size_t given_step = _model.bufferViews[static_cast<size_t>(rows.view)].byteStride;
    const size_t step = given_step == 0 ? row_size : given_step;
    if (row_size == 0 || step < row_size || rows.offset > bytes.size())
      throw std::runtime_error("a damaged accessor");
    const size_t room = bytes.size() - rows.offset;
    if (rows.count > 0 && (room < row_size || rows.count - 1 > (room - row_size) / step))
      throw std::runtime_error("an accessor reaches beyond its buffer view");

    std::array<double, 16> numbers{};
    for (size_t row = 0; row < rows.count; ++row) {
      const unsigned char* at = bytes.data() + rows.offset + row * step;
      for (size_t i = 0; i < width; ++i)
        numbers[i] = NumberAt(at + i * number_size, rows.number_type, rows.is_part);
      use(row, numbers);
    }
  }

  size_t CountOf(int accessor_index) const {
    const tinygltf::Accessor& accessor = At(_model.accessors, accessor_index, "accessor");
    // A small file could ask for the same numbers again and again, or for many that it hasn't.
    if (accessor.count > _rows_left ||
        (accessor.bufferView < 0 && std::ranges::none_of(_model.buffers, [&](const tinygltf::Buffer& buffer) {
           return buffer.data.size() >= accessor.count;
         })))
      throw std::runtime_error("the model is too large");
    return accessor.count;
  }

  // The rows of an accessor. Some may come twice, then the later one counts; those that never come are zero.
  template <class Use>
  void ForEachRow(int accessor_index, Use&& use) {
    _rows_left -= CountOf(accessor_index);
    const tinygltf::Accessor& accessor = _model.accessors[static_cast<size_t>(accessor_index)];
    const Rows all{accessor.bufferView, accessor.byteOffset,    accessor.count,
                   accessor.type,       accessor.componentType, accessor.normalized};
    if (accessor.bufferView >= 0) ForEachRow(all, use);
    const auto& changed = accessor.sparse;
    if (!changed.isSparse) return;
    if (changed.count < 0 || static_cast<size_t>(changed.count) > accessor.count ||
        changed.indices.byteOffset < 0 || changed.values.byteOffset < 0)
      throw std::runtime_error("a damaged accessor");
    std::vector<size_t> places;
    const auto count = static_cast<size_t>(changed.count);
    ForEachRow(Rows{changed.indices.bufferView, static_cast<size_t>(changed.indices.byteOffset), count,
                    TINYGLTF_TYPE_SCALAR, changed.indices.componentType},
               [&](size_t, const std::array<double, 16>& numbers) {
                 if (!(numbers[0] >= 0 && numbers[0] < static_cast<double>(accessor.count)))
                   throw std::runtime_error("a damaged accessor");
                 places.push_back(static_cast<size_t>(numbers[0]));
               });
    ForEachRow(Rows{changed.values.bufferView, static_cast<size_t>(changed.values.byteOffset), count,
                    accessor.type, accessor.componentType, accessor.normalized},
               [&](size_t row, const std::array<double, 16>& numbers) { use(places[row], numbers); });
  }

  // Calls set(vertex, numbers) for each of the part's vertices that the attribute tells something of.
  template <class Set>
  void ReadAttribute(const std::map<std::string, int>& attributes, const std::string& name, size_t count,
                     Set&& set) {
    const auto found = attributes.find(name);
    if (found == attributes.end()) return;
    ForEachRow(found->second, [&](size_t row, const std::array<double, 16>& numbers) {
      if (row >= count) throw std::runtime_error("a mesh has more of one thing than vertices");
      set(row, Vec4(numbers[0], numbers[1], numbers[2], numbers[3]));
    });
  }

  void ReadVertices(const tinygltf::Primitive& part, std::vector<MeshVertex>& vertices,
                    std::vector<std::array<int, 4>>& joints) {
    const auto positions = part.attributes.find("POSITION");
    if (positions == part.attributes.end()) throw std::runtime_error("a mesh has no positions");
    const size_t first = vertices.size();
    const size_t count = CountOf(positions->second);
    vertices.resize(first + count);
    joints.resize(first + count);
    const std::span<MeshVertex> own = std::span(vertices).subspan(first);
    const auto read = [&](const std::string& name, auto&& set) {
      ReadAttribute(part.attributes, name, count, [&](size_t i, Vec4 value) { set(own[i], value); });
    };
    read("POSITION", [](MeshVertex& vertex, Vec4 value) { vertex.position = Mirrored(Vec3(value)); });
    read("NORMAL", [](MeshVertex& vertex, Vec4 value) { vertex.normal = Mirrored(Vec3(value)); });
    std::vector<Layout> layouts = LayoutsOf(MapsOf(MaterialIn(part.material)));
    for (int set = static_cast<int>(layouts.size()); set < 2; ++set) layouts.push_back({set});
    for (size_t i = 0; i < 2; ++i)
      read("TEXCOORD_" + std::to_string(layouts[i].set), [&](MeshVertex& vertex, Vec4 value) {
        const Vec2 uv = layouts[i].At(Vec2(value));
        // Our pictures begin at the bottom.
        (i == 0 ? vertex.uv : vertex.second_uv) = {uv.x, 1 - uv.y};
      });
    read("COLOR_0", [](MeshVertex& vertex, Vec4 value) {
      const Color seen = SeenColor({value.x, value.y, value.z});
      const auto byte = [](float number) { return static_cast<uint8_t>(std::lround(number * 255)); };
      vertex.color = {byte(seen.r), byte(seen.g), byte(seen.b), 255};
    });
    read("WEIGHTS_0", [](MeshVertex& vertex, Vec4 value) { vertex.weights = value; });
    ReadAttribute(part.attributes, "JOINTS_0", count, [&](size_t i, Vec4 value) {
      for (int k = 0; k < 4; ++k)
        joints[first + i][static_cast<size_t>(k)] =
            value[k] >= 0 && value[k] < 65536 ? static_cast<int>(value[k]) : -1;
    });
    if (part.attributes.contains("JOINTS_1")) _unused.insert("more than four bones at a vertex");
  }

  void ReadTriangles(const tinygltf::Primitive& part, size_t first_vertex, MeshData& data) {
    const size_t vertex_count = data.vertices.size() - first_vertex;
    std::vector<uint32_t> corners(part.indices < 0 ? vertex_count : CountOf(part.indices));
    if (part.indices < 0)
      std::iota(corners.begin(), corners.end(), 0);
    else
      ForEachRow(part.indices, [&](size_t row, const std::array<double, 16>& numbers) {
        if (!(numbers[0] >= 0 && numbers[0] < static_cast<double>(vertex_count)))
          throw std::runtime_error("a triangle has a corner that isn't there");
        corners[row] = static_cast<uint32_t>(numbers[0]);
      });
    const size_t first_index = data.indices.size();
    const auto add = [&](size_t a, size_t b, size_t c) {  // the other way round, as x is turned over
      for (const size_t corner : {a, c, b})
        data.indices.push_back(static_cast<uint32_t>(first_vertex) + corners[corner]);
    };
    if (part.mode == TINYGLTF_MODE_TRIANGLES) {
      if (corners.size() % 3 != 0) throw std::runtime_error("a mesh has half a triangle");
      for (size_t i = 0; i < corners.size(); i += 3) add(i, i + 1, i + 2);
    } else {
      const bool is_fan = part.mode == TINYGLTF_MODE_TRIANGLE_FAN;
      for (size_t i = 0; i + 2 < corners.size(); ++i)
        is_fan ? add(0, i + 1, i + 2) : add(i, i + 1 + i % 2, i + 2 - i % 2);
    }
    data.submeshes.push_back(
        {static_cast<uint32_t>(first_index), static_cast<uint32_t>(data.indices.size() - first_index)});
  }

  void ReadShapes(const tinygltf::Mesh& source, const tinygltf::Primitive& part, size_t first_vertex,
                  MeshData& data) {
    const tinygltf::Value* names =
        source.extras.Has("targetNames") ? &source.extras.Get("targetNames") : nullptr;
    for (size_t i = 0; i < part.targets.size(); ++i) {
      if (i == data.shapes.size()) {
        const bool has_name =
            names != nullptr && i < names->ArrayLen() && names->Get(static_cast<int>(i)).IsString();
        data.shapes.push_back(
            {has_name ? names->Get(static_cast<int>(i)).Get<std::string>() : "Shape" + std::to_string(i + 1),
             {}});
      }
      const size_t count = data.vertices.size() - first_vertex;
      std::map<size_t, ShapeKey::Move> moves;
      const auto read = [&](const char* name, Vec3 ShapeKey::Move::*part_of_move) {
        ReadAttribute(part.targets[i], name, count, [&](size_t vertex, Vec4 value) {
          if (Vec3(value) != Vec3(0)) moves[vertex].*part_of_move = Mirrored(Vec3(value));
        });
      };
      read("POSITION", &ShapeKey::Move::position);
      read("NORMAL", &ShapeKey::Move::normal);
      for (auto& [vertex, move] : moves) {
        move.vertex = static_cast<uint32_t>(first_vertex + vertex);
        data.shapes[i].moves.push_back(move);
      }
    }
  }

  const SkinnedMesh& MeshOf(int index, int skin) {
    const auto [place, is_new] = _meshes.try_emplace({index, skin});
    SkinnedMesh& result = place->second;
    if (!is_new) return result;
    const tinygltf::Mesh& source = At(_model.meshes, index, "mesh");
    MeshData data;
    std::vector<std::array<int, 4>> joints;
    for (const tinygltf::Primitive& part : source.primitives) {
      if (!IsShown(part)) continue;
      const size_t first_vertex = data.vertices.size();
      ReadVertices(part, data.vertices, joints);
      ReadTriangles(part, first_vertex, data);
      ReadShapes(source, part, first_vertex, data);
    }
    if (skin >= 0) BindBones(skin, joints, data, result);
    result.mesh = std::make_shared<Mesh>(std::move(data));
    result.mesh->SetName(source.name);
    return result;
  }

  // Of a skin's bones, the mesh keeps those that move it.
  void BindBones(int skin_index, const std::vector<std::array<int, 4>>& joints, MeshData& data,
                 SkinnedMesh& result) {
    const tinygltf::Skin& skin = At(_model.skins, skin_index, "skin");
    std::vector<Mat4> bones_from_mesh(skin.joints.size(), Mat4(1));
    if (skin.inverseBindMatrices >= 0)
      ForEachRow(skin.inverseBindMatrices, [&](size_t row, const std::array<double, 16>& numbers) {
        if (row >= bones_from_mesh.size()) return;
        for (int i = 0; i < 16; ++i)
          bones_from_mesh[row][i / 4][i % 4] = static_cast<float>(numbers[static_cast<size_t>(i)]);
        bones_from_mesh[row] = Mirrored(bones_from_mesh[row]);
      });

    std::map<int, size_t> places;  // by number in the skin
    std::vector<float> sums;
    for (size_t i = 0; i < data.vertices.size(); ++i) {
      for (size_t k = 0; k < 4; ++k) {
        const float weight = data.vertices[i].weights[static_cast<int>(k)];
        if (weight == 0) continue;
        const int node = At(skin.joints, joints[i][k], "bone");
        const auto [place, is_new] = places.try_emplace(joints[i][k], places.size());
        if (is_new) {
          if (place->second == Mesh::MAX_BONES) throw std::runtime_error("too many bones move one mesh");
          data.bones_from_mesh.push_back(glm::scale(Mat4(1), Vec3(At(_places, node, "bone").inner_scale)) *
                                         bones_from_mesh[static_cast<size_t>(joints[i][k])]);
          result.joints.push_back(node);
          sums.push_back(0);
        }
        data.vertices[i].bones[k] = static_cast<uint8_t>(place->second);
        sums[place->second] += weight;
      }
    }
    if (sums.empty()) throw std::runtime_error("no bone moves a skinned mesh");
    result.heaviest =
        result.joints[static_cast<size_t>(std::max_element(sums.begin(), sums.end()) - sums.begin())];
  }

  // ---- Materials ----

  const tinygltf::Material& MaterialIn(int index) const {
    return index < 0 ? _plain : At(_model.materials, index, "material");
  }

  const std::shared_ptr<Material>& MaterialOf(int index) {
    std::shared_ptr<Material>& material = _materials[index];
    if (material) return material;
    const tinygltf::Material& source = MaterialIn(index);
    const std::string shader =
        std::string(IsUnlit(source) ? "Unlit" : "Lit") + (source.alphaMode == "BLEND" ? "Alpha" : "");
    material = std::make_shared<Material>(source.doubleSided ? BothSides(shader) : Shader::Find(shader));
    material->SetName(source.name);
    const tinygltf::PbrMetallicRoughness& surface = source.pbrMetallicRoughness;
    material->SetColor("_color", SeenColor(surface.baseColorFactor));
    material->Set("_gloss", 1 - static_cast<float>(std::clamp(surface.roughnessFactor, 0.0, 1.0)));
    material->Set("_metal", static_cast<float>(std::clamp(surface.metallicFactor, 0.0, 1.0)));
    if (source.alphaMode == "MASK") material->Set("_cutoff", static_cast<float>(source.alphaCutoff));
    if (source.emissiveFactor.size() == 3) {
      const Color glow = SeenColor(source.emissiveFactor);
      const tinygltf::Value& more = Extension(source, "KHR_materials_emissive_strength");
      const float strength = more.IsObject() ? std::max(NumberOr(1, more.Get("emissiveStrength")), 0.0f) : 1;
      material->Set("_glow", Vec4(Vec3(glow.r, glow.g, glow.b) * std::pow(strength, 1 / 2.2f), 1));
    }
    AddMaps(*material, source);
    return material;
  }

  void AddMaps(Material& material, const tinygltf::Material& source) {
    const std::vector<Map> maps = MapsOf(source);
    const std::vector<Layout> layouts = LayoutsOf(maps);
    // In the order of the shader's vector.
    constexpr std::array<std::string_view, 4> ON_SECOND{"_glow_tex", "_surface_tex", "_shade_tex",
                                                        "_bump_tex"};
    Vec4 is_second(0);
    for (const Map& map : maps) {
      const auto layout = std::ranges::find(layouts, map.layout);
      if (layout == layouts.end()) {
        _unused.insert("a third way in which pictures lie on " + source.name);
        continue;
      }
      material.Set(map.property, PictureOf(map.texture));
      const auto place = std::ranges::find(ON_SECOND, map.property);
      if (place != ON_SECOND.end() && layout != layouts.begin())
        is_second[static_cast<int>(place - ON_SECOND.begin())] = 1;
    }
    if (is_second != Vec4(0)) material.Set("_second_uv", is_second);
    if (source.normalTexture.index >= 0)
      material.Set("_bumps", static_cast<float>(source.normalTexture.scale));
    if (source.occlusionTexture.index >= 0)
      material.Set("_shade", static_cast<float>(source.occlusionTexture.strength));
  }

  // The same shader, that draws back faces too. All models use one, so that it is compiled once.
  static std::shared_ptr<Shader> BothSides(const std::string& name) {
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

  std::shared_ptr<Texture> PictureOf(int texture_index) {
    const tinygltf::Texture& texture = At(_model.textures, texture_index, "texture");
    static const tinygltf::Sampler USUAL;
    const tinygltf::Sampler& sampler =
        texture.sampler < 0 ? USUAL : At(_model.samplers, texture.sampler, "sampler");
    const auto edge = [](int wrap) {
      return wrap == TINYGLTF_TEXTURE_WRAP_CLAMP_TO_EDGE     ? Texture::Edge::Clamp
             : wrap == TINYGLTF_TEXTURE_WRAP_MIRRORED_REPEAT ? Texture::Edge::Mirror
                                                             : Texture::Edge::Repeat;
    };
    const bool is_smooth = sampler.magFilter != TINYGLTF_TEXTURE_FILTER_NEAREST;
    std::shared_ptr<Texture>& picture =
        _pictures[{texture.source, edge(sampler.wrapS), edge(sampler.wrapT), is_smooth}];
    if (picture) return picture;
    const tinygltf::Image& image = At(_model.images, texture.source, "picture");
    const Bytes bytes = image.bufferView >= 0 ? BytesOf(image.bufferView) : Bytes(image.image);
    picture = Texture::Decode({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    picture->SetName(image.name);
    picture->SetSurface(edge(sampler.wrapS), edge(sampler.wrapT), is_smooth);
    return picture;
  }

  const AssetFile _file;  // without its bytes
  const tinygltf::Model _model;
  const tinygltf::Material _plain;
  std::vector<SceneObject*> _objects;                  // by node
  std::vector<NodePlace> _places;                      // by node
  std::set<int> _bones;                                // nodes
  std::set<int> _jointed;                              // those that bend something together with others
  std::set<int> _skeletons;                            // what files name as the first bone
  std::set<int> _above_skins;                          // nodes
  std::map<std::pair<int, int>, SkinnedMesh> _meshes;  // by mesh and skin
  std::map<int, std::shared_ptr<Material>> _materials;
  // By their number and how they are shown.
  std::map<std::tuple<int, Texture::Edge, Texture::Edge, bool>, std::shared_ptr<Texture>> _pictures;
  std::vector<std::pair<Ref<SceneObject>, std::string>> _final_names;
  std::set<std::string> _unused;
  size_t _rows_left = 50'000'000;
};

}  // namespace

std::unique_ptr<SceneObject> ReadModel(const AssetFile& file) {
  return ModelReader(file).Read();
}

ENGINE_DATA_ASSET(Model, ".glb")

std::shared_ptr<Model> Model::Read(const AssetFile& file) {
  const auto reader = std::make_shared<ModelReader>(file);
  reader->Decode();
  auto model = std::make_shared<Model>();
  model->_build = [reader] { return reader->Read(); };
  return model;
}

}  // namespace engine
