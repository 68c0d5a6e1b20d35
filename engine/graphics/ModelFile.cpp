#include "engine/graphics/ModelFile.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/ModelRenderer.h"

#include <tiny_gltf.h>
#include <glm/gtc/type_ptr.hpp>

#include <cstring>
#include <map>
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
  for (const std::string& needed : model.extensionsRequired)
    if (needed != "KHR_lights_punctual" && needed != "KHR_materials_unlit" &&
        needed != "KHR_mesh_quantization")
      throw std::runtime_error("the extension " + needed + " is not supported");
  return model;
}

class ModelReader {
 public:
  explicit ModelReader(const AssetFile& file)
      : _file(file), _model(Parse(file)), _objects(_model.nodes.size()) {}

  std::unique_ptr<SceneObject> Read() {
    const size_t start = _file.path.find_last_of('/') + 1;
    auto root = std::make_unique<SceneObject>(_file.path.substr(start, _file.path.rfind('.') - start));
    for (const tinygltf::Skin& skin : _model.skins) _bones.insert(skin.joints.begin(), skin.joints.end());
    for (const int node : At(_model.scenes, std::max(_model.defaultScene, 0), "scene").nodes)
      AddNode(*root, node, 0);
    for (size_t i = 0; i < _objects.size(); ++i)
      if (_objects[i] != nullptr && _model.nodes[i].mesh >= 0) AddRenderer(*_objects[i], _model.nodes[i]);
    AddComponents(*root);
    for (SkinnedMeshRenderer* renderer : root->GetAllBelow<SkinnedMeshRenderer>(true))
      if (renderer->_box.extents == Vec3(0)) renderer->FitBox();
    for (const auto& [object, name] : _final_names) object->SetName(name);
    return root;
  }

 private:
  static constexpr int MOST_LEVELS = 200;

  struct SkinnedMesh {
    std::shared_ptr<Mesh> mesh;
    std::vector<int> joints;  // nodes, in the mesh's order
    int heaviest = -1;        // the node with the most weight
  };

  // ---- Objects ----

  void AddNode(SceneObject& parent, int index, int level) {
    const tinygltf::Node& node = At(_model.nodes, index, "node");
    SceneObject*& object = _objects[static_cast<size_t>(index)];
    if (object != nullptr) throw std::runtime_error("the node " + node.name + " stands in two places");
    if (level > MOST_LEVELS) throw std::runtime_error("the nodes are nested too deeply");
    object = IsBoneHolder(node) ? &parent : &parent.AddChild(node.name.empty() ? "Node" : node.name);
    SceneObject& added = *object;
    if (&added != &parent) {
      Place(added, node);
      AddLight(added, node);
    }
    for (const int child : node.children) AddNode(added, child, level + 1);
  }

  bool IsBoneHolder(const tinygltf::Node& node) const {
    const bool is_plain = node.name.starts_with("Armature") && node.mesh < 0 && node.matrix.empty() &&
                          Floats<3>(node.translation, {}) == std::array<float, 3>{} &&
                          Floats<4>(node.rotation, {0, 0, 0, 1}) == std::array<float, 4>{0, 0, 0, 1} &&
                          Floats<3>(node.scale, {1, 1, 1}) == std::array<float, 3>{1, 1, 1};
    return is_plain && std::any_of(node.children.begin(), node.children.end(),
                                   [this](int child) { return _bones.contains(child); });
  }

  static void Place(SceneObject& object, const tinygltf::Node& node) {
    if (node.matrix.empty()) {
      const auto position = Floats<3>(node.translation, {});
      const auto turn = Floats<4>(node.rotation, {0, 0, 0, 1});
      const auto scale = Floats<3>(node.scale, {1, 1, 1});
      object.SetLocalPosition(Mirrored(Vec3(position[0], position[1], position[2])));
      object.SetLocalRotation(Mirrored(glm::normalize(Quat(turn[3], turn[0], turn[1], turn[2]))));
      object.SetLocalScale({scale[0], scale[1], scale[2]});
      return;
    }
    const auto numbers = Floats<16>(node.matrix, {});
    const Mat4 matrix = Mirrored(glm::make_mat4(numbers.data()));
    glm::mat3 axes(matrix);
    Vec3 scale(glm::length(axes[0]), glm::length(axes[1]), glm::length(axes[2]));
    if (glm::determinant(axes) < 0) scale.x = -scale.x;
    object.SetLocalPosition(Vec3(matrix[3]));
    object.SetLocalScale(scale);
    if (scale.x == 0 || scale.y == 0 || scale.z == 0) return;
    for (int i = 0; i < 3; ++i) axes[i] /= scale[i];
    object.SetLocalRotation(glm::normalize(glm::quat_cast(axes)));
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
    light._intensity = static_cast<float>(source.intensity);
    if (source.range > 0) light._range = static_cast<float>(source.range);
    light._angle = static_cast<float>(glm::degrees(source.spot.outerConeAngle * 2));
  }

  void AddRenderer(SceneObject& object, const tinygltf::Node& node) {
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
    for (const tinygltf::Primitive& part : _model.meshes[static_cast<size_t>(node.mesh)].primitives)
      materials.push_back(MaterialOf(part.material));
    renderer->SetMaterials(std::move(materials));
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

  // Calls use(row, numbers) for each row of an accessor.
  template <class Use>
  void ForEachRow(int accessor_index, Use&& use) {
    const tinygltf::Accessor& accessor = At(_model.accessors, accessor_index, "accessor");
    if (accessor.sparse.isSparse) throw std::runtime_error("sparse accessors are not supported");
    const Bytes bytes = BytesOf(accessor.bufferView);
    const auto width = static_cast<size_t>(
        std::max(tinygltf::GetNumComponentsInType(static_cast<uint32_t>(accessor.type)), 0));
    const auto number_size = static_cast<size_t>(
        std::max(tinygltf::GetComponentSizeInBytes(static_cast<uint32_t>(accessor.componentType)), 0));
    const size_t row_size = width * number_size;
    const size_t given_step = _model.bufferViews[static_cast<size_t>(accessor.bufferView)].byteStride;
    const size_t step = given_step == 0 ? row_size : given_step;
    if (row_size == 0 || step < row_size || accessor.byteOffset > bytes.size())
      throw std::runtime_error("a damaged accessor");
    const size_t room = bytes.size() - accessor.byteOffset;
    if (accessor.count > 0 && (room < row_size || accessor.count - 1 > (room - row_size) / step))
      throw std::runtime_error("an accessor reaches beyond its buffer view");
    // A small file could ask for the same numbers again and again.
    if (accessor.count > _rows_left) throw std::runtime_error("the model is too large");
    _rows_left -= accessor.count;

    std::array<double, 16> numbers{};
    for (size_t row = 0; row < accessor.count; ++row) {
      const unsigned char* at = bytes.data() + accessor.byteOffset + row * step;
      for (size_t i = 0; i < width; ++i)
        numbers[i] = NumberAt(at + i * number_size, accessor.componentType, accessor.normalized);
      use(row, numbers);
    }
  }

  void ReadVertices(const tinygltf::Primitive& part, std::vector<MeshVertex>& vertices,
                    std::vector<std::array<int, 4>>& joints) {
    const size_t first = vertices.size();
    const auto read = [&](const char* name, auto&& set) {
      const auto found = part.attributes.find(name);
      if (found == part.attributes.end()) return;
      ForEachRow(found->second, [&](size_t row, const std::array<double, 16>& numbers) {
        if (first + row >= vertices.size())
          throw std::runtime_error("a mesh has more of one thing than vertices");
        set(first + row, Vec4(numbers[0], numbers[1], numbers[2], numbers[3]));
      });
    };
    const auto positions = part.attributes.find("POSITION");
    if (positions == part.attributes.end()) throw std::runtime_error("a mesh has no positions");
    ForEachRow(positions->second, [&](size_t, const std::array<double, 16>& numbers) {
      vertices.push_back({Mirrored(Vec3(numbers[0], numbers[1], numbers[2]))});
    });
    joints.resize(vertices.size());
    read("NORMAL", [&](size_t i, Vec4 value) { vertices[i].normal = Mirrored(Vec3(value)); });
    // Our pictures begin at the bottom.
    read("TEXCOORD_0", [&](size_t i, Vec4 value) { vertices[i].uv = {value.x, 1 - value.y}; });
    read("TEXCOORD_1", [&](size_t i, Vec4 value) { vertices[i].second_uv = {value.x, 1 - value.y}; });
    read("COLOR_0", [&](size_t i, Vec4 value) {
      const Color seen = SeenColor({value.x, value.y, value.z});
      const auto byte = [](float number) { return static_cast<uint8_t>(std::lround(number * 255)); };
      vertices[i].color = {byte(seen.r), byte(seen.g), byte(seen.b), 255};
    });
    read("WEIGHTS_0", [&](size_t i, Vec4 value) { vertices[i].weights = value; });
    read("JOINTS_0", [&](size_t i, Vec4 value) {
      for (int k = 0; k < 4; ++k)
        joints[i][static_cast<size_t>(k)] =
            value[k] >= 0 && value[k] < 65536 ? static_cast<int>(value[k]) : -1;
    });
  }

  const SkinnedMesh& MeshOf(int index, int skin) {
    const auto [place, is_new] = _meshes.try_emplace({index, skin});
    SkinnedMesh& result = place->second;
    if (!is_new) return result;
    const tinygltf::Mesh& source = At(_model.meshes, index, "mesh");
    MeshData data;
    std::vector<std::array<int, 4>> joints;
    for (const tinygltf::Primitive& part : source.primitives) {
      if (part.mode != TINYGLTF_MODE_TRIANGLES)
        throw std::runtime_error("the mesh " + source.name + " has something else than triangles");
      const size_t first_vertex = data.vertices.size();
      const size_t first_index = data.indices.size();
      ReadVertices(part, data.vertices, joints);
      const size_t count = data.vertices.size() - first_vertex;
      const auto add_index = [&](size_t vertex) {
        data.indices.push_back(static_cast<uint32_t>(first_vertex + vertex));
      };
      if (part.indices < 0)
        for (size_t i = 0; i < count; ++i) add_index(i);
      else
        ForEachRow(part.indices, [&](size_t, const std::array<double, 16>& numbers) {
          if (!(numbers[0] >= 0 && numbers[0] < static_cast<double>(count)))
            throw std::runtime_error("a triangle has a corner that isn't there");
          add_index(static_cast<size_t>(numbers[0]));
        });
      for (size_t i = first_index; i + 2 < data.indices.size(); i += 3)
        std::swap(data.indices[i + 1], data.indices[i + 2]);
      data.submeshes.push_back(
          {static_cast<uint32_t>(first_index), static_cast<uint32_t>(data.indices.size() - first_index)});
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
          data.bones_from_mesh.push_back(bones_from_mesh[static_cast<size_t>(joints[i][k])]);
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

  const std::shared_ptr<Material>& MaterialOf(int index) {
    std::shared_ptr<Material>& material = _materials[index];
    if (material) return material;
    const tinygltf::Material& source = index < 0 ? _plain : At(_model.materials, index, "material");
    const bool is_unlit = source.extensions.contains("KHR_materials_unlit");
    const std::string shader =
        std::string(is_unlit ? "Unlit" : "Lit") + (source.alphaMode == "BLEND" ? "Alpha" : "");
    material = std::make_shared<Material>(source.doubleSided ? BothSides(shader) : Shader::Find(shader));
    material->SetName(source.name);
    const tinygltf::PbrMetallicRoughness& surface = source.pbrMetallicRoughness;
    material->SetColor("_color", SeenColor(surface.baseColorFactor));
    material->Set("_gloss", 1 - static_cast<float>(std::clamp(surface.roughnessFactor, 0.0, 1.0)));
    material->Set("_metal", static_cast<float>(std::clamp(surface.metallicFactor, 0.0, 1.0)));
    if (source.alphaMode == "MASK") material->Set("_cutoff", static_cast<float>(source.alphaCutoff));
    if (source.emissiveFactor.size() == 3) material->SetColor("_glow", SeenColor(source.emissiveFactor));
    if (surface.baseColorTexture.index >= 0)
      material->SetMainTexture(PictureOf(surface.baseColorTexture.index));
    return material;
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

  std::shared_ptr<Texture> PictureOf(int texture) {
    const int index = At(_model.textures, texture, "texture").source;
    std::shared_ptr<Texture>& picture = _pictures[index];
    if (picture) return picture;
    const tinygltf::Image& image = At(_model.images, index, "picture");
    const Bytes bytes = image.bufferView >= 0 ? BytesOf(image.bufferView) : Bytes(image.image);
    picture = Texture::Decode({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    picture->SetName(image.name);
    picture->SetRepeating(true);
    return picture;
  }

  const AssetFile& _file;
  const tinygltf::Model _model;
  const tinygltf::Material _plain;
  std::vector<SceneObject*> _objects;                  // by node
  std::set<int> _bones;                                // nodes
  std::map<std::pair<int, int>, SkinnedMesh> _meshes;  // by mesh and skin
  std::map<int, std::shared_ptr<Material>> _materials;
  std::map<int, std::shared_ptr<Texture>> _pictures;
  std::vector<std::pair<Ref<SceneObject>, std::string>> _final_names;
  size_t _rows_left = 50'000'000;
};

}  // namespace

std::unique_ptr<SceneObject> ReadModel(const AssetFile& file) {
  return ModelReader(file).Read();
}

}  // namespace engine
