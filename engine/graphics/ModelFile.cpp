/*
 * Turns a glTF model into a tree of scene objects with renderers and lights. The reader first
 * settles where each node of the main scene stands, folding away objects that merely hold bones,
 * and can decode meshes and pictures ahead of time. Read then builds a tree: first the objects,
 * then the renderers, which point to them as bones, then the changes from a side document, and
 * last the final names. A Model keeps its reader, so that later trees reuse the parsed file and
 * the settled places.
 */
#include "engine/graphics/ModelFile.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/GltfMeshes.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/ModelRenderer.h"

#include <glm/gtc/constants.hpp>
#include <glm/gtc/type_ptr.hpp>

#include <algorithm>
#include <set>

namespace engine {

namespace {

using gltf::At;
using gltf::IsShown;
using gltf::Mirrored;

// An empty list means that the file left the value out, and gives `standard`; any other length
// than N is an error.
template <size_t N>
std::array<float, N> Floats(const std::vector<double>& numbers, const std::array<float, N>& standard) {
  if (numbers.empty()) return standard;
  if (numbers.size() != N) throw std::runtime_error("a place has too few or too many numbers");
  std::array<float, N> result;
  for (size_t i = 0; i < N; ++i) {
    result[i] = static_cast<float>(numbers[i]);
    // Tested after the cast, since a finite double such as 1e300 is too large for a float.
    if (!std::isfinite(result[i])) throw std::runtime_error("a place has a number that is none");
  }
  return result;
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
    // glTF writes a rotation as x, y, z, w, while Quat takes w first.
    return {Mirrored(Vec3(position[0], position[1], position[2])),
            Mirrored(glm::normalize(Quat(turn[3], turn[0], turn[1], turn[2]))),
            {scale[0], scale[1], scale[2]}};
  }
  const auto numbers = Floats<16>(node.matrix, {});
  const Mat4 matrix = Mirrored(glm::make_mat4(numbers.data()));
  glm::mat3 axes(matrix);
  Place place{Vec3(matrix[3])};
  // Takes the matrix apart: the lengths of its columns are the scale, and a negative determinant,
  // a mirroring, goes into x. Columns (-2, 0, 0), (0, 3, 0), (0, 0, 1) give the scale (-2, 3, 1)
  // and leave no rotation.
  place.scale = {glm::length(axes[0]), glm::length(axes[1]), glm::length(axes[2])};
  if (glm::determinant(axes) < 0) place.scale.x = -place.scale.x;
  // A column of no length can't be divided by it, so the rotation stays at none.
  if (place.scale.x == 0 || place.scale.y == 0 || place.scale.z == 0) return place;
  for (int i = 0; i < 3; ++i) axes[i] /= place.scale[i];
  place.rotation = glm::normalize(glm::quat_cast(axes));
  return place;
}

class ModelReader {
 public:
  explicit ModelReader(const AssetFile& file)
      : _asset{file.path, "", file.source},
        _file(file),
        _places(_model.nodes.size()),
        _inner_scales(_model.nodes.size(), 1.0f) {
    // These sets must be complete before FindAboveSkins and FindPlace, which decide by them what
    // is a bone and what only holds bones.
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
          _meshes.MeshOf(node.mesh, node.skin);
    } catch (const std::exception&) {
      // Drops what was begun, so that the build asks for the meshes anew and an error comes up
      // there, where it isn't caught.
      _meshes.Forget();
    }
    // Tried on its own, so that a damaged mesh doesn't keep the pictures from being decoded.
    try {
      _materials.DecodePictures();
    } catch (const std::exception&) {
    }
  }

  std::unique_ptr<SceneObject> Read() {
    // May run many times, but one at a time: each run resets these two and fills them for its own
    // tree.
    _objects.assign(_model.nodes.size(), nullptr);
    _final_names.clear();
    const size_t start = _asset.path.find_last_of('/') + 1;
    auto root = std::make_unique<SceneObject>(_asset.path.substr(start, _asset.path.rfind('.') - start));
    for (const int node : MainScene().nodes) AddNode(*root, node);
    // Only after all objects stand, as a skin may name bones anywhere in the tree.
    for (size_t i = 0; i < _objects.size(); ++i)
      if (_objects[i] != nullptr && _model.nodes[i].mesh >= 0) AddRenderer(*_objects[i], _model.nodes[i]);
    for (ModelRenderer* renderer : root->GetAllBelow<ModelRenderer>(true)) renderer->_probed_at = *root;
    AddComponents(*root);
    // After the side document, so that a box given there is kept and only an empty one is fitted.
    for (SkinnedMeshRenderer* renderer : root->GetAllBelow<SkinnedMeshRenderer>(true))
      if (renderer->_box.extents == Vec3(0)) renderer->FitBox();
    for (const auto& [object, name] : _final_names) object->SetName(name);
    _file.TellUnused();
    return root;
  }

 private:
  static constexpr int MOST_LEVELS = 200;

  struct NodePlace {
    Place place;
    bool is_found = false;
    bool is_left_out = false;
  };

  const tinygltf::Scene& MainScene() const {
    return At(_model.scenes, std::max(_model.defaultScene, 0), "scene");
  }

  // What a holder of bones that is left out gives on to what is below it.
  struct Above {
    Vec3 position{0};
    Quat rotation = NO_ROTATION;
    float scale = 1;
  };

  // Settles the place of a node and of all below it. A holder that is left out hands its position,
  // rotation and size down instead. With a holder of scale 0.01, a bone at (0, 100, 0) comes to
  // stand at (0, 1, 0) and keeps scale 1, while 0.01 is noted as its inner scale and handed on to
  // its children.
  void FindPlace(int index, int level, const Above& above) {
    const tinygltf::Node& node = At(_model.nodes, index, "node");
    NodePlace& own = _places[static_cast<size_t>(index)];
    // Catches a node with two parents and also a circle of nodes, which would otherwise never end,
    // here or in AddNode.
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
    _inner_scales[static_cast<size_t>(index)] = below.scale;
    for (const int child : node.children) FindPlace(child, level + 1, below);
  }

  void AddNode(SceneObject& parent, int index) {
    const tinygltf::Node& node = _model.nodes[static_cast<size_t>(index)];
    const NodePlace& own = _places[static_cast<size_t>(index)];
    // The children of a node that is left out go to its parent, which also stands for it in
    // `_objects` when a skin names it as skeleton.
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
    // glTF nodes know only their children, so the parents are gathered first. Child numbers are
    // tested here because this runs before FindPlace looks at them.
    std::vector<int> parents(_model.nodes.size(), -1);
    for (size_t i = 0; i < parents.size(); ++i)
      for (const int child : _model.nodes[i].children)
        if (child >= 0 && static_cast<size_t>(child) < parents.size())
          parents[static_cast<size_t>(child)] = static_cast<int>(i);
    for (size_t i = 0; i < parents.size(); ++i) {
      if (_model.nodes[i].mesh < 0 || _model.nodes[i].skin < 0) continue;
      // Climbs from each skinned mesh until it meets a bone, the top or a node that is already in
      // the set. Everything above such a node was handled before, and a circle ends there too.
      for (int at = static_cast<int>(i); at >= 0 && !_bones.contains(at) && _above_skins.insert(at).second;)
        at = parents[static_cast<size_t>(at)];
    }
  }

  // A holder's size is handed down as one number, which an uneven, mirrored or zero scale can't
  // be. Differences below a thousandth pass: (1, 1.0005, 1) is even, (1, 1.01, 1) isn't. A holder
  // that fails keeps its object.
  bool IsEven(Vec3 scale, const std::string& name) {
    const bool is_even =
        scale.x > 0 && glm::all(glm::lessThan(glm::abs(scale - scale.x), Vec3(scale.x * 0.001f)));
    if (!is_even) _file.AddUnused("the uneven scale of " + name + " (apply it in the modelling program)");
    return is_even;
  }

  void AddLight(SceneObject& object, const tinygltf::Node& node) const {
    const auto extension = node.extensions.find("KHR_lights_punctual");
    if (extension == node.extensions.end() || !extension->second.Has("light")) return;
    const tinygltf::Value& index = extension->second.Get("light");
    // An index that is no whole number becomes -1, which is no light's number.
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
    light._color = gltf::SeenColor(source.color);
    light._intensity = static_cast<float>(source.intensity) * LightUnit();
    // Daylight in lux is for eyes that grow used to it.
    if (light._kind == LightKind::Directional) light._intensity = std::min(light._intensity, 4.0f);
    // Without a range in the file it follows from the brightness: intensity 4 reaches 20 units.
    light._range = source.range > 0 ? static_cast<float>(source.range) : 10 * std::sqrt(light._intensity);
    // glTF measures from the axis to the edge in radians; doubled, a quarter of pi becomes 90
    // degrees.
    light._angle = static_cast<float>(glm::degrees(source.spot.outerConeAngle * 2));
  }

  // Files tell lux and candela, of which a weak lamp has hundreds: 683 for a watt, and a white surface sends
  // back a part of pi. Some programs write plain numbers instead, as ours are.
  float LightUnit() const {
    constexpr double WEAKEST_LAMP = 50;
    // Decided once for the whole file, so that its lights keep their proportions: with 3 and 800
    // both are divided, and 800 becomes about 0.37.
    const bool is_plain = std::ranges::all_of(
        _model.lights, [](const tinygltf::Light& light) { return light.intensity < WEAKEST_LAMP; });
    return is_plain ? 1 : 1 / (683 * glm::pi<float>());
  }

  void AddRenderer(SceneObject& object, const tinygltf::Node& node) {
    const tinygltf::Mesh& mesh = At(_model.meshes, node.mesh, "mesh");
    if (!std::ranges::all_of(mesh.primitives, IsShown)) _file.AddUnused("lines and points");
    if (std::ranges::none_of(mesh.primitives, IsShown)) return;
    ModelRenderer* renderer = nullptr;
    if (node.skin < 0) {
      renderer = &object.Add<MeshRenderer>();
      renderer->_mesh = _meshes.MeshOf(node.mesh, -1).mesh;
    } else {
      const gltf::SkinnedMesh& skinned = _meshes.MeshOf(node.mesh, node.skin);
      auto& own = object.Add<SkinnedMeshRenderer>();
      own._mesh = skinned.mesh;
      for (const int joint : skinned.joints) own._bones.push_back(At(_objects, joint, "bone"));
      const int skeleton = _model.skins[static_cast<size_t>(node.skin)].skeleton;
      // Where the file names no skeleton, the heaviest joint stands in as root bone.
      own._root_bone = At(_objects, skeleton >= 0 ? skeleton : skinned.heaviest, "bone");
      renderer = &own;
    }
    std::vector<std::shared_ptr<Material>> materials;
    for (const tinygltf::Primitive& part : mesh.primitives)
      if (IsShown(part)) materials.push_back(_materials.MaterialOf(part.material));
    renderer->SetMaterials(std::move(materials));
    // Weights of the node go before those of the mesh. Shapes beyond the list start at 0.
    const std::vector<double>& weights = node.weights.empty() ? mesh.weights : node.weights;
    const std::vector<ShapeKey>& shapes = renderer->_mesh->Shapes();
    for (size_t i = 0; i < shapes.size(); ++i)
      renderer->_shapes[shapes[i].name] = i < weights.size() ? static_cast<float>(weights[i]) : 0;
  }

  // What the side document says. Final names are kept for the end, as paths hold the first ones.
  void AddComponents(SceneObject& root) {
    const std::string path = _asset.path.substr(0, _asset.path.rfind('.')) + ".components.json";
    const auto text = _asset.ReadOther(path);
    if (!text) return;
    boost::json::value document = ParseJson(*text);
    if (!document.is_object()) throw JsonError("an object is expected here", path);
    for (auto& [place, keys] : document.get_object()) {
      boost::json::object* fields = keys.if_object();
      if (fields == nullptr || !fields->contains("name")) continue;
      std::string name;
      ReadValue(name, fields->at("name"));
      // Looked up while the objects still have their first names. The name is then taken out of
      // the document, so that Change doesn't rename an object while later paths still go by the
      // old name.
      if (const Ref<SceneObject> object = root.Find(place)) _final_names.emplace_back(object, name);
      fields->erase("name");
    }
    Template::Change(root, document, _asset.source, path);
  }

  const AssetFile _asset;  // without its bytes
  gltf::File _file;
  // Members are built in the order they are declared: this needs `_file`, and the lists sized by
  // node need this.
  const tinygltf::Model& _model = _file.Content();
  std::vector<SceneObject*> _objects;  // by node
  std::vector<NodePlace> _places;      // by node
  // By node: how much larger than the object is what hangs on it. The size of a holder that is left out goes
  // into the places below it and into what they move, so that the bones keep theirs.
  std::vector<float> _inner_scales;
  std::set<int> _bones;        // nodes
  std::set<int> _jointed;      // those that bend something together with others
  std::set<int> _skeletons;    // what files name as the first bone
  std::set<int> _above_skins;  // nodes
  gltf::Materials _materials{_file};
  gltf::Meshes _meshes{_file, _materials, _inner_scales};
  std::vector<std::pair<Ref<SceneObject>, std::string>> _final_names;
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
  // The function shares ownership of the reader, so the parsed file and what Decode prepared live
  // on for as long as it does.
  model->_build = [reader] { return reader->Read(); };
  return model;
}

}  // namespace engine
