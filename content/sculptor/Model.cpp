/*
 * Keeps a model as a tree of nodes with shapes, bones and components, and writes it as a binary
 * glTF file with the components as JSON beside it. Shade changes the shapes in the tree, so it has
 * to run before Write to be seen in the files. Write walks the tree parents first and hands each
 * node below the top to a ModelWriter, which turns the shapes into meshes, skins and materials
 * once it knows all nodes. Where LightModelFolder gives a folder, a second file is written there
 * from reduced copies of the shapes.
 */
#include "content/sculptor/Model.h"

#include "content/sculptor/Reduce.h"
#include "content/sculptor/Shade.h"
#include "content/sculptor/World.h"

#include <cmath>
#include <map>
#include <numeric>

namespace json = boost::json;

namespace sculptor {

json::array Numbers(Vec3 vector) {
  return {vector.x, vector.y, vector.z};
}
json::array Numbers(Color color) {
  return {color.r, color.g, color.b, color.a};
}

// ---- Node -----------------------------------------------------------------------------------

Node& Node::Add(std::string name, Vec3 position, Vec3 degrees) {
  // Each child has its own allocation, so the returned reference and the parent pointers below it
  // stay valid when the list grows.
  Node& child = *_children.emplace_back(std::make_unique<Node>(std::move(name)));
  child._parent = this;
  child._position = position;
  child._rotation = engine::FromEuler(degrees);
  return child;
}

// Returns the first child of that name and otherwise adds one, so a mistyped name gives a new
// empty node and no error.
Node& Node::Child(const std::string& name) {
  for (const auto& child : _children)
    if (child->_name == name) return *child;
  return Add(name);
}

Node& Node::Set(std::string_view component, const json::object& fields) {
  // Merges field by field: a repeated field is overwritten and the others stay. A value that was
  // not an object is replaced by an empty one first.
  json::value& own = _components[component];
  if (!own.is_object()) own.emplace_object();
  for (const auto& [key, value] : fields) own.get_object()[key] = value;
  return *this;
}

// Replaces the whole value, where Set merges. It can also hold what is no object, such as the
// false of Hide.
Node& Node::SetKey(std::string_view key, json::value value) {
  _components[key] = std::move(value);
  return *this;
}

Node& Node::Hide() {
  return SetKey("active", false);
}

Node& Node::Show(const Shape& shape) {
  _shape += shape;
  return *this;
}

// The bone counts for the node's whole shape, also for what was added earlier, and a later call
// replaces it. Only its address is kept, and the bone has to be among the nodes written, as
// AddSkin looks it up there.
Node& Node::ShowOn(const Node& bone, const Shape& shape) {
  _bone = &bone;
  return Show(shape);
}

// Marks the node so that Shade leaves its colours alone. It can still cast shade on others.
Node& Node::Map() {
  _is_mapped = true;
  return Set("MeshRenderer", {{"_light_map", 0}});
}

// Adds a further bone that pulls on the shape; the share says how strongly at a given position.
// What the shares leave over stays with the bone from ShowOn.
Node& Node::Follow(const Node& bone, Share share) {
  _followed.emplace_back(&bone, std::move(share));
  return *this;
}

// The top has an empty path and does not appear in those of others: Chest under Hips under the top
// gives "Hips/Chest". Paths are keys in the components file, so siblings that have components need
// different names.
std::string Node::Path() const {
  if (_parent == nullptr) return "";
  const std::string above = _parent->Path();
  return above.empty() ? _name : above + "/" + _name;
}

Mat4 Node::Place() const {
  const Mat4 own = glm::translate(Mat4(1), _position) * glm::mat4_cast(_rotation);
  return _parent == nullptr ? own : _parent->Place() * own;
}

// ---- Files ----------------------------------------------------------------------------------

namespace {

// Files have x run to the left, and light instead of seen colours.
Vec3 ToFile(Vec3 vector) {
  // Mirroring changes more than positions: the order of triangle corners, the rotations and the
  // bone matrices in ModelWriter all have to agree with it.
  return {-vector.x, vector.y, vector.z};
}
double LightOf(float seen) {
  // For example, a seen 0.5 becomes about 0.218. Clamping comes first, as a negative number has no
  // such power.
  return std::pow(std::clamp(static_cast<double>(seen), 0.0, 1.0), 2.2);
}

// Takes the nodes one by one with AddNode, then builds everything else in File, which is to be
// called once because it adds to the lists. It keeps only pointers to nodes, shapes and followed
// bones, so these have to stay in place until File is done.
class ModelWriter {
 public:
  using Followed = std::vector<std::pair<const Node*, Node::Share>>;  // besides the first bone

  void AddNode(const Node& node, const Shape& shape, const Node* bone, const Followed& followed,
               Vec3 position, Quat rotation) {
    // The parent has to be added before its children. A node whose parent is not known becomes a
    // top of the scene, which is what happens to the children of the model's top.
    const int index = static_cast<int>(_nodes.size());
    _index_of[&node] = index;
    json::object entry{{"name", node.Name()}};
    if (position != Vec3(0)) entry["translation"] = Numbers(ToFile(position));
    // Mirroring x keeps the quaternion's x and w and turns over y and z: a quarter turn about y
    // runs the other way in the file.
    if (rotation != engine::NO_ROTATION)
      entry["rotation"] = {rotation.x, -rotation.y, -rotation.z, rotation.w};
    _nodes.push_back(std::move(entry));
    const auto parent = _index_of.find(node.Parent());
    if (parent == _index_of.end()) {
      _tops.push_back(index);
    } else {
      // Made only with the first child, because glTF does not allow an empty list of children.
      json::value& children = _nodes[static_cast<size_t>(parent->second)].as_object()["children"];
      if (!children.is_array()) children.emplace_array();
      children.get_array().push_back(index);
    }
    // A node without triangles is still written, since it may be a bone or a parent.
    if (!shape.triangles.empty()) _shown.push_back({index, &shape, bone, &followed});
  }

  std::string File() {
    // Meshes wait until all nodes are in: a skin needs the index of its bones, which may come
    // later in the tree, and StiffRows needs the largest shape.
    for (const Shown& shown : _shown) {
      json::object& entry = _nodes[static_cast<size_t>(shown.node)].as_object();
      entry["mesh"] = AddMesh(entry["name"].as_string(), shown);
      if (shown.bone == nullptr) continue;
      entry["skin"] = AddSkin(*shown.bone, *shown.followed);
      // The first bone needs a skin too, or it would pass for what modelling programs put around bones.
      const Node* first = shown.bone;
      while (_index_of.contains(first->Parent())) first = first->Parent();
      // Here first has climbed to the highest ancestor in the file. It gets a skin that no mesh
      // uses, and asking again for the same bone gives the same skin.
      if (!shown.followed->empty() && first->Has("ZRBoneObj")) AddSkin(*first, {});
    }
    json::object document{{"asset", json::object{{"version", "2.0"}}},
                          {"scene", 0},
                          {"scenes", json::array{json::object{{"nodes", _tops}}}},
                          {"nodes", _nodes}};
    // Empty lists are left out, as glTF does not allow them. A model of bare nodes thus has no
    // meshes or accessors at all.
    const auto add = [&](const char* key, const json::array& list) {
      if (!list.empty()) document[key] = list;
    };
    if (!_meshes.empty()) document["extensionsRequired"] = {"KHR_mesh_quantization"};  // short normals
    document["extensionsUsed"] = _is_unlit_used ? json::array{"KHR_mesh_quantization", "KHR_materials_unlit"}
                                                : json::array{"KHR_mesh_quantization"};
    add("meshes", _meshes);
    add("skins", _skins);
    add("materials", _materials);
    add("textures", _textures);
    add("images", _images);
    add("accessors", _accessors);
    add("bufferViews", _views);
    if (!_bytes.empty()) document["buffers"] = json::array{json::object{{"byteLength", _bytes.size()}}};

    std::string text = json::serialize(document);
    // Both chunks have to fill whole groups of four bytes, so 10 becomes 12: the text with spaces,
    // the data with zeros. This comes before the lengths are written. The buffer's own length was
    // noted without the padding, which the format permits.
    text.resize((text.size() + 3) / 4 * 4, ' ');
    _bytes.resize((_bytes.size() + 3) / 4 * 4);
    std::string file = "glTF";
    // Writes the number in the machine's own byte order. The format wants the lowest byte first,
    // so this relies on a little-endian machine.
    const auto add_number = [&](size_t number) {
      const auto value = static_cast<uint32_t>(number);
      file.append(reinterpret_cast<const char*>(&value), sizeof(value));
    };
    add_number(2);
    // The file header has 12 bytes and each chunk header 8. With 100 bytes of text and 40 of data
    // that makes 168.
    add_number(12 + 8 + text.size() + 8 + _bytes.size());
    add_number(text.size());
    file += "JSON" + text;
    add_number(_bytes.size());
    // The length is given because the zero byte belongs to the chunk's name and would otherwise
    // end the string.
    file.append("BIN\0", 4);
    return file + _bytes;
  }

 private:
  struct Shown {
    int node;
    const Shape* shape;
    const Node* bone;
    const Followed* followed;
  };

  template <class T>
  int AddView(const std::vector<T>& items, int step = 0) {
    const std::string bytes(reinterpret_cast<const char*>(items.data()), items.size() * sizeof(T));
    // The bytes themselves are the key, so equal data is stored once and gets the earlier index.
    // Items are copied as they lie in memory and therefore have to be plain data.
    const auto [place, is_new] = _view_of.try_emplace(bytes, static_cast<int>(_views.size()));
    if (!is_new) return place->second;
    // Each view starts at a multiple of four, as floats have to be aligned in the file.
    _bytes.resize((_bytes.size() + 3) / 4 * 4);
    _views.push_back({{"buffer", 0}, {"byteOffset", _bytes.size()}, {"byteLength", bytes.size()}});
    if (step != 0) _views.back().as_object()["byteStride"] = step;
    _bytes += bytes;
    return place->second;
  }
  // Reads from the start of the view, and count may be less than the view holds, which StiffRows
  // relies on. With is_part, whole numbers are read as fractions of their largest value.
  int AddRows(int view, int number_type, const char* row_type, size_t count, bool is_part = false) {
    json::object entry{
        {"bufferView", view}, {"componentType", number_type}, {"type", row_type}, {"count", count}};
    if (is_part) entry["normalized"] = true;
    _accessors.push_back(std::move(entry));
    return static_cast<int>(_accessors.size()) - 1;
  }

  static std::array<float, 13> KeyOf(const Corner& corner, bool has_picture) {
    // Rounding lets corners merge that differ only by calculation noise: 0.100001 and 0.100003
    // both give 10000. Normals and colours are compared in hundredths. Without a picture the uv is
    // left out, so that its seams split nothing.
    const Vec3 p = glm::round(corner.position * 1e5f), n = glm::round(corner.normal * 100.0f);
    const Vec2 uv = has_picture ? corner.uv : Vec2(0);
    const auto part = [](float value) { return std::round(value * 100); };
    return {p.x,
            p.y,
            p.z,
            n.x,
            n.y,
            n.z,
            uv.x,
            uv.y,
            part(corner.color.r),
            part(corner.color.g),
            part(corner.color.b),
            corner.in_map.x,
            corner.in_map.y};
  }

  // Only what triangles use, each finish by itself.
  int AddMesh(std::string_view name, const Shown& shown) {
    const Shape& shape = *shown.shape;
    // Finishes are compared by address and kept in order of first use, so that the parts come out
    // in the same order each time.
    std::vector<const Finish*> finishes;
    for (const Shape::Triangle& triangle : shape.triangles)
      if (std::find(finishes.begin(), finishes.end(), triangle.finish) == finishes.end())
        finishes.push_back(triangle.finish);
    json::array parts;
    for (const Finish* finish : finishes) {
      std::map<std::array<float, 13>, uint16_t> places;  // corners that are alike become one
      std::vector<const Corner*> corners;
      std::vector<uint16_t> indices;
      for (const Shape::Triangle& triangle : shape.triangles) {
        if (triangle.finish != finish) continue;
        std::array<uint32_t, 3> around = shape.Around(triangle);
        std::swap(around[1], around[2]);  // as x is turned over
        for (const uint32_t corner : around) {
          const Corner& own = shape.corners[corner];
          // The new index is stored only if the key was not there; otherwise the earlier corner's
          // place is used, with that corner's exact values.
          const auto [place, is_new] = places.try_emplace(KeyOf(own, finish->picture != nullptr),
                                                          static_cast<uint16_t>(corners.size()));
          if (is_new) corners.push_back(&own);
          // The limit holds for each finish, not for the whole shape. With 65535 corners the last
          // index is 65534, which leaves out the highest 16-bit value, reserved in glTF.
          if (corners.size() > 65535) throw std::runtime_error(std::string(name) + " has too many corners");
          indices.push_back(place->second);
        }
      }
      if (indices.empty()) continue;
      parts.push_back(AddPart(corners, indices, *finish, shown));
    }
    _meshes.push_back({{"name", name}, {"primitives", parts}});
    return static_cast<int>(_meshes.size()) - 1;
  }

  // Writes one finish of a mesh. All attributes have one row for each corner in the same order, as
  // the indices point into all of them at once.
  json::object AddPart(const std::vector<const Corner*>& corners, const std::vector<uint16_t>& indices,
                       const Finish& finish, const Shown& shown) {
    std::vector<Vec3> positions;
    std::vector<std::array<int8_t, 4>> normals;  // the fourth byte only fills up
    std::vector<Vec2> uvs;
    std::vector<std::array<uint16_t, 4>> colors;
    std::vector<std::array<uint16_t, 2>> in_map;
    for (const Corner* corner : corners) {
      positions.push_back(ToFile(corner->position));
      // Fits -1 to 1 into a signed byte: 1 becomes 127 and -0.5 becomes -64. Longer normals would
      // overflow.
      const auto byte = [](float number) { return static_cast<int8_t>(std::lround(number * 127)); };
      const Vec3 normal = ToFile(corner->normal);
      normals.push_back({byte(normal.x), byte(normal.y), byte(normal.z), 0});
      // The v runs up here and down in glTF, so it is turned over, as it is for in_map.
      uvs.emplace_back(corner->uv.x, 1 - corner->uv.y);
      const auto share = [](float number) { return static_cast<uint16_t>(std::lround(number * 65535)); };
      if (corner->in_map != Vec2(0)) in_map.push_back({share(corner->in_map.x), share(1 - corner->in_map.y)});
      // Vertex colours are multiplied as light. Their alpha stays full, since opacity comes from
      // the material.
      const auto part = [](float seen) { return static_cast<uint16_t>(std::lround(LightOf(seen) * 65535)); };
      colors.push_back({part(corner->color.r), part(corner->color.g), part(corner->color.b), 65535});
    }
    const size_t count = corners.size();
    const int position_rows = AddRows(AddView(positions), 5126, "VEC3", count);
    // glTF requires the bounds of positions, measured as they stand in the file and so after
    // ToFile. They go to the latest accessor, so no other rows may be added before this is done.
    Vec3 low = positions[0], high = positions[0];
    for (const Vec3 position : positions) {
      low = glm::min(low, position);
      high = glm::max(high, position);
    }
    _accessors.back().as_object()["min"] = Numbers(low);
    _accessors.back().as_object()["max"] = Numbers(high);
    json::object attributes{{"POSITION", position_rows},
                            {"NORMAL", AddRows(AddView(normals, 4), 5120, "VEC3", count, true)},
                            {"COLOR_0", AddRows(AddView(colors), 5123, "VEC4", count, true)}};
    if (finish.picture) attributes["TEXCOORD_0"] = AddRows(AddView(uvs), 5126, "VEC2", count);
    // A corner at exactly (0, 0) counts as having no place in the map. One such corner is enough
    // to leave the attribute out, as its rows would no longer match the corners.
    if (in_map.size() == count)
      attributes["TEXCOORD_1"] = AddRows(AddView(in_map), 5123, "VEC2", count, true);
    if (shown.bone != nullptr) {
      const auto [joints, weights] =
          shown.followed->empty() ? StiffRows() : SoftRows(corners, *shown.followed);
      attributes["JOINTS_0"] = AddRows(joints, 5121, "VEC4", count);
      attributes["WEIGHTS_0"] = AddRows(weights, 5121, "VEC4", count, true);
    }
    return {{"attributes", attributes},
            {"indices", AddRows(AddView(indices), 5123, "SCALAR", indices.size())},
            {"material", AddMaterial(finish)}};
  }

  // One bone moves all: the same rows serve every mesh.
  std::pair<int, int> StiffRows() {
    // Made at the first call, long enough for the largest shape. Merging only lowers the number of
    // corners, so each part can read as many rows as it needs.
    if (_joints < 0) {
      size_t most = 0;
      for (const Shown& shown : _shown) most = std::max(most, shown.shape->corners.size());
      _joints = AddView(std::vector<std::array<uint8_t, 4>>(most));
      _weights = AddView(std::vector<std::array<uint8_t, 4>>(most, {255, 0, 0, 0}));
    }
    return {_joints, _weights};
  }
  std::pair<int, int> SoftRows(const std::vector<const Corner*>& corners, const Followed& followed) {
    std::vector<std::array<uint8_t, 4>> weights;
    for (const Corner* corner : corners) {
      std::array<uint8_t, 4> row{255, 0, 0, 0};
      for (size_t i = 0; i < followed.size(); ++i) {
        const float share = std::clamp(followed[i].second(corner->position), 0.0f, 1.0f);
        // Each share takes at most what the first bone has left, so a row always adds up to 255.
        // Shares of 0.6 and 0.8 give 153 and then 102 instead of 204, and leave the first bone 0.
        // A row has four places, so at most three bones can be followed.
        row[i + 1] = std::min(static_cast<uint8_t>(std::lround(share * 255)), row[0]);
        row[0] = static_cast<uint8_t>(row[0] - row[i + 1]);
      }
      weights.push_back(row);
    }
    return {AddView(std::vector<std::array<uint8_t, 4>>(corners.size(), {0, 1, 2, 3})), AddView(weights)};
  }

  int AddSkin(const Node& first, const Followed& followed) {
    std::vector<const Node*> bones{&first};
    for (const auto& [bone, share] : followed) bones.push_back(bone);
    // The order of the bones is part of the key: the first is joint 0 and the followed ones come
    // after it, as SoftRows numbers them.
    const auto [place, is_new] = _skin_of.try_emplace(bones, static_cast<int>(_skins.size()));
    if (!is_new) return place->second;
    const Mat4 mirror = glm::scale(Mat4(1), Vec3(-1, 1, 1));
    std::vector<Mat4> matrices;
    json::array joints;
    for (const Node* bone : bones) {
      // Takes a corner from the model's space into the bone's. The mirror on both sides does the
      // same for the file's turned x, as mirroring twice changes nothing.
      matrices.push_back(mirror * glm::inverse(bone->Place()) * mirror);
      // Throws if the bone was never added, which includes the model's top.
      joints.push_back(_index_of.at(bone));
    }
    const int rows = AddRows(AddView(matrices), 5126, "MAT4", bones.size());
    _skins.push_back({{"joints", joints}, {"skeleton", joints[0]}, {"inverseBindMatrices", rows}});
    return place->second;
  }

  int AddMaterial(const Finish& finish) {
    const auto [place, is_new] = _material_of.try_emplace(&finish, static_cast<int>(_materials.size()));
    if (!is_new) return place->second;
    // Gloss is the opposite of roughness: 0.75 is written as 0.25.
    json::object surface{{"roughnessFactor", 1 - finish.gloss}, {"metallicFactor", finish.metal}};
    if (finish.opacity < 1) surface["baseColorFactor"] = {1, 1, 1, finish.opacity};
    // Image and texture are added together, and each is referred to by the last index of its list.
    if (finish.picture) {
      const std::string bytes = finish.picture->EncodeJpeg(92);
      _images.push_back({{"name", finish.name},
                         {"mimeType", "image/jpeg"},
                         {"bufferView", AddView(std::vector<char>(bytes.begin(), bytes.end()))}});
      _textures.push_back(json::object{{"source", _images.size() - 1}});
      surface["baseColorTexture"] = json::object{{"index", _textures.size() - 1}};
    }
    json::object material{{"name", finish.name}, {"pbrMetallicRoughness", surface}};
    if (finish.glow != Color{0, 0, 0, 0})
      material["emissiveFactor"] = {LightOf(finish.glow.r), LightOf(finish.glow.g), LightOf(finish.glow.b)};
    if (finish.opacity < 1) material["alphaMode"] = "BLEND";
    if (finish.both_sides) material["doubleSided"] = true;
    // The flag is read in File only after all meshes are made, as materials come up along with
    // them.
    if (finish.unlit) {
      material["extensions"] = json::object{{"KHR_materials_unlit", json::object()}};
      _is_unlit_used = true;
    }
    _materials.push_back(std::move(material));
    return place->second;
  }

  std::vector<Shown> _shown;
  std::map<std::string, int> _view_of;  // by what is in it: alike shapes share theirs
  std::map<const Node*, int> _index_of;
  std::map<std::vector<const Node*>, int> _skin_of;
  std::map<const Finish*, int> _material_of;
  json::array _nodes, _tops, _meshes, _skins, _materials, _textures, _images, _accessors, _views;
  int _joints = -1;
  int _weights = -1;
  bool _is_unlit_used = false;
  std::string _bytes;
};

// What light models are drawn with: one finish for all that has nothing special, and smaller pictures.
class FewFinishes {
 public:
  // Points the triangles of the given shapes at finishes kept in here. It should therefore get
  // copies of the model's shapes, and has to outlive their writing.
  explicit FewFinishes(const std::vector<Shape*>& shapes) {
    _common.gloss = 0;
    float total = 0;
    for (Shape* shape : shapes)
      for (Shape::Triangle& triangle : shape->triangles) {
        const Finish& finish = *triangle.finish;
        if (finish.picture || finish.both_sides || finish.unlit || finish.opacity < 1 ||
            finish.glow != Color{0, 0, 0, 0}) {
          triangle.finish = &Smaller(finish);
          continue;
        }
        const auto [a, b, c] = triangle.corners;
        const Vec3 from = shape->corners[a].position;
        // This is twice the triangle's area, and the factor cancels out in the division. A gloss
        // of 0.8 on area 1 and 0.2 on area 3 give 0.35.
        const float size =
            glm::length(glm::cross(shape->corners[b].position - from, shape->corners[c].position - from));
        _common.gloss += finish.gloss * size;
        _common.metal += finish.metal * size;
        total += size;
        triangle.finish = &_common;
      }
    // Without any plain triangle there is nothing to average, and dividing would give no number.
    if (total > 0) {
      _common.gloss /= total;
      _common.metal /= total;
    }
  }

 private:
  const Finish& Smaller(const Finish& finish) {
    // One copy for each finish, in a map whose entries do not move, so triangles can point at it.
    // Halving stops at one pixel.
    const auto [place, is_new] = _own.try_emplace(&finish, finish);
    if (is_new && finish.picture)
      place->second.picture = finish.picture->Scaled(std::max(finish.picture->Width() / 2, 1),
                                                     std::max(finish.picture->Height() / 2, 1));
    return place->second;
  }

  Finish _common{"Light"};
  std::map<const Finish*, Finish> _own;
};

// An object a line, so that changes are easy to read.
std::string Lines(const json::object& components) {
  // The opening has two characters, so longer text means that an entry stands before this one and
  // needs a comma.
  std::string text = "{\n";
  for (const auto& [path, fields] : components)
    text += (text.size() > 2 ? ",\n" : "") + json::serialize(path) + ": " + json::serialize(fields);
  return text + "\n}\n";
}

}  // namespace

void WriteMaterial(const std::filesystem::path& folder, const std::string& name, const std::string& shader,
                   const json::object& properties) {
  SaveFile(folder / (name + ".mat.json"),
           json::serialize(json::object{{"shader", shader}, {"properties", properties}}) + "\n");
}

template <class Visit>
void Model::ForEach(Node& node, Visit&& visit) {
  // The parent comes before its children, which ModelWriter::AddNode depends on.
  visit(node);
  for (const auto& child : node._children) ForEach(*child, visit);
}

void Model::Write(const std::filesystem::path& folder) {
  ModelWriter writer;
  json::object components;
  ForEach(_top, [&](Node& node) {
    if (!node._components.empty()) components[node.Path()] = node._components;
    // The file's own name stands for the top.
    if (&node != &_top)
      writer.AddNode(node, node._shape, node._bone, node._followed, node._position, node._rotation);
  });
  SaveFile(folder / (_top.Name() + ".glb"), writer.File());
  SaveFile(folder / (_top.Name() + ".components.json"), Lines(components));
  if (const std::filesystem::path light = LightModelFolder(folder); !light.empty()) WriteLight(light);
}

// Swapped for another, or not put on.
bool Model::IsHidden(const Node& node) {
  // Looks for the "active" key on the node and all above it, whatever its value. A node without a
  // bone never counts as hidden.
  for (const Node* at = &node; at != nullptr; at = at->_parent)
    if (at->_components.contains("active") && node._bone != nullptr) return true;
  return false;
}

// Its components are those of the full model.
void Model::WriteLight(const std::filesystem::path& folder) {
  // The shapes are copied, so that reducing them leaves the tree as it is. The lists point into
  // the map, whose entries stay in place as it grows.
  std::map<const Node*, Shape> shapes;
  std::vector<Shape*> all, shown, hidden, faces;
  ForEach(_top, [&](Node& node) {
    Shape& shape = shapes[&node] = node._shape;
    if (shape.triangles.empty()) return;
    all.push_back(&shape);
    // What is swapped is mostly a face, which everybody looks at.
    (node.Has("ZRChangeParts") ? faces : IsHidden(node) ? hidden : shown).push_back(&shape);
  });
  const FewFinishes finishes(all);
  // A background has few corners as it is, and thin layers that would cut through each other.
  const float part = _top.Has("ZRBGInfo") ? 0.8f : 0.33f;
  // What is put on is seldom seen: it leaves some of its corners to the rest.
  constexpr float HIDDEN_PART = 0.6f, MOST = 0.45f;
  const auto corners_of = [](const std::vector<Shape*>& list) {
    return std::accumulate(list.begin(), list.end(), 0.0f, [](float sum, const Shape* shape) {
      return sum + static_cast<float>(shape->corners.size());
    });
  };
  // With 1000 hidden and 2000 shown corners at a part of 0.33, the hidden keep 198. The 132 they
  // give up add 0.066, so the shown keep 0.396 or 792, and 990 of 3000 remain. The larger of part
  // and MOST caps this, and the 1 guards against dividing by zero when nothing is shown.
  const float left = part * (1 - HIDDEN_PART) * corners_of(hidden) / std::max(corners_of(shown), 1.0f);
  // Faces are handed over beside both lists but are in neither, so they are not among the shapes
  // to be reduced.
  Reduce(hidden, part * HIDDEN_PART, faces);
  Reduce(shown, std::min(part + left, std::max(part, MOST)), faces);
  ModelWriter writer;
  ForEach(_top, [&](Node& node) {
    if (&node != &_top)
      writer.AddNode(node, shapes[&node], node._bone, node._followed, node._position, node._rotation);
  });
  SaveFile(folder / (_top.Name() + ".glb"), writer.File());
}

// ---- Shade ----------------------------------------------------------------------------------

void Model::Shade(float reach, float strength, float darkest) {
  ForEach(_top, [](Node& node) { RemoveEnclosed(node._shape); });
  // Shapes on a bone are already in the model's space, others in that of their node.
  const auto place_of = [](const Node& node) { return node._bone != nullptr ? Mat4(1) : node.Place(); };
  // Only what always stands together shades each other: all that hangs on one bone, or is on none. What is
  // hidden at first gets shade, as it takes the place of something else, but casts none.
  std::map<const Node*, engine::MeshData> groups;
  ForEach(_top, [&](Node& node) {
    // The entry is made even for a hidden or empty node, so that the lookup in the last pass finds
    // its group.
    engine::MeshData& all = groups[node._bone];
    if (IsHidden(node)) return;
    const Mat4 place = place_of(node);
    // Corners are numbered within their own shape: with 300 vertices already in the group, corner
    // 5 becomes 305.
    const auto first = static_cast<uint32_t>(all.vertices.size());
    for (const Corner& corner : node._shape.corners)
      all.vertices.push_back({Vec3(place * Vec4(corner.position, 1)), Vec3(0, 1, 0)});
    // Only triangles of full opacity cast shade; anything see-through is left out.
    for (const Shape::Triangle& triangle : node._shape.triangles)
      if (triangle.finish->opacity == 1)
        for (const uint32_t corner : triangle.corners) all.indices.push_back(first + corner);
  });
  std::map<const Node*, std::shared_ptr<const engine::TriangleTree>> trees;
  for (auto& [group, all] : groups) trees[group] = engine::TriangleTree::Make(engine::Mesh(std::move(all)));

  // A separate pass, because nodes on one bone may lie anywhere in the tree and their group has to
  // be complete first. A group without a tree is skipped.
  ForEach(_top, [&](Node& node) {
    if (node._is_mapped) return;
    if (const auto& tree = trees.at(node._bone))
      sculptor::Shade(node._shape, place_of(node), *tree, reach, strength, darkest);
  });
}

}  // namespace sculptor
