/*
 * Builds binary glTF files in memory, writes them into a resource folder and checks what comes
 * back as a template. ModelText gathers the JSON and the bytes side by side; Pole and Board fill
 * it with a skinned and a flat model, which tests then alter through its document. Show writes,
 * loads and instantiates a file, and Seen draws a frame and reads a pixel. Loading mirrors x, so
 * what stands at 1 in a file is seen at -1. Accessor numbers follow from the order of the calls to
 * Add, and the JSON texts rely on them.
 */
#include "engine/anim/ClipRun.h"
#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/core/Template.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/ModelRenderer.h"
#include "engine/graphics/SpriteRenderer.h"
#include "tests/engine/Drawing.h"

#include <boost/json.hpp>

#include <random>

using namespace engine;
namespace json = boost::json;

namespace {

constexpr Pixel RED{255, 0, 0, 255};
constexpr Pixel GREEN{0, 255, 0, 255};
constexpr Pixel BLUE{0, 0, 255, 255};
constexpr Pixel WHITE{255, 255, 255, 255};
constexpr Pixel BLACK{0, 0, 0, 255};

// Builds a model file piece by piece.
struct ModelText {
  json::object document{{"asset", json::object{{"version", "2.0"}}},
                        {"accessors", json::array()},
                        {"bufferViews", json::array()}};
  // The one binary buffer, a multiple of 4 bytes long between calls.
  std::string data;

  // Each call adds one view and one accessor and returns the accessor's number. The width is how
  // many numbers make an element, so 12 floats with a width of 3 are 4 positions. Component and
  // type have to agree with T and the width, as nothing here compares them.
  template <class T>
  int Add(const std::vector<T>& numbers, int width, int component, const char* type) {
    auto& views = document["bufferViews"].as_array();
    views.push_back(
        json::object{{"buffer", 0}, {"byteOffset", data.size()}, {"byteLength", numbers.size() * sizeof(T)}});
    data.append(reinterpret_cast<const char*>(numbers.data()), numbers.size() * sizeof(T));
    // Rounds up to a multiple of 4 so that the next view starts aligned: 70 bytes become 72. The
    // view's length was taken before, without the padding.
    data.resize((data.size() + 3) / 4 * 4);
    auto& accessors = document["accessors"].as_array();
    accessors.push_back(json::object{{"bufferView", views.size() - 1},
                                     {"componentType", component},
                                     {"count", numbers.size() / static_cast<size_t>(width)},
                                     {"type", type}});
    return static_cast<int>(accessors.size()) - 1;
  }

  // The number of its picture, which fills the file's list of textures too.
  int AddPicture(const Texture& picture) {
    const std::string bytes = picture.EncodePng();
    // The bytes get an accessor too, but the picture refers to the view, which is the last one
    // now.
    Add(std::vector<char>(bytes.begin(), bytes.end()), 1, 5121, "SCALAR");
    const auto list = [this](const char* name) -> json::array& {
      json::value& items = document[name];
      return items.is_array() ? items.get_array() : items.emplace_array();
    };
    const size_t number = list("images").size();
    list("images").push_back(
        {{"bufferView", document["bufferViews"].as_array().size() - 1}, {"mimeType", "image/png"}});
    // Sampler 0 has to be in the document by the time the file is written, as Board sees to.
    list("textures").push_back({{"source", number}, {"sampler", 0}});
    return static_cast<int>(number);
  }

  std::string File() {
    document["buffers"] = json::array{json::object{{"byteLength", data.size()}}};
    std::string text = json::serialize(document);
    // The JSON part is filled up with blanks, which a parser skips; the bytes are a multiple of 4
    // already.
    text.resize((text.size() + 3) / 4 * 4, ' ');
    std::string file = "glTF";
    const auto number = [&](size_t value) {
      const auto small = static_cast<uint32_t>(value);
      file.append(reinterpret_cast<const char*>(&small), 4);
    };
    number(2);
    // 12 bytes of file header and 8 for the header of each of the two parts make 28.
    number(28 + text.size() + data.size());
    number(text.size());
    file += "JSON" + text;
    number(data.size());
    // The length is given because the zero at the end of the name would otherwise be lost.
    file += std::string("BIN\0", 4) + data;
    return file;
  }
};

// A pole of two joints that stands on (1, 0, 0) of the file, 2 high and 0.4 wide: the upper half hangs on
// "Top". The file counts in parts of `size` units, which its armature makes up for.
ModelText Pole(float size = 1) {
  ModelText model;
  std::vector<float> positions;
  std::vector<uint8_t> joints;
  std::vector<float> weights;
  std::vector<uint16_t> indices;
  // Two rings lie at height 1, one for each joint, so the halves share no vertex. That makes 16
  // vertices, and sides start from rings 0 and 2 alone: 8 squares with 48 indices.
  for (int ring = 0; ring < 4; ++ring) {
    const float height = std::array{0.0f, 1.0f, 1.0f, 2.0f}[static_cast<size_t>(ring)];
    for (const Vec2 corner : {Vec2(-1, -1), Vec2(1, -1), Vec2(1, 1), Vec2(-1, 1)}) {
      // The size is divided out here and in the bind matrices: at a size of 0.01 the top is stored
      // at 200, and the armature's scale brings it back to 2.
      positions.insert(positions.end(),
                       {(1 + corner.x * 0.2f) / size, height / size, corner.y * 0.2f / size});
      joints.insert(joints.end(), {static_cast<uint8_t>(ring / 2), 0, 0, 0});
      weights.insert(weights.end(), {1, 0, 0, 0});
    }
    for (int side = 0; side < 4 && ring % 2 == 0; ++side) {
      const int a = ring * 4 + side;
      const int b = ring * 4 + (side + 1) % 4;
      for (const int index : {a, a + 4, b, b, a + 4, b + 4}) indices.push_back(static_cast<uint16_t>(index));
    }
  }
  // Column by column, so the move is in the last four numbers: each matrix takes its joint's
  // place, (1, 0, 0) or (1, 1, 0), back to the origin.
  std::vector<float> bind{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, -1 / size, 0, 0, 1};
  bind.insert(bind.end(), {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, -1 / size, -1 / size, 0, 1});
  model.Add(positions, 3, 5126, "VEC3");
  model.Add(joints, 4, 5121, "VEC4");
  model.Add(weights, 4, 5126, "VEC4");
  model.Add(indices, 1, 5123, "SCALAR");
  model.Add(bind, 16, 5126, "MAT4");
  const std::string picture = Texture(2, 2, GREEN).EncodePng();
  // The sixth call, hence view 5 for the image below.
  model.Add(std::vector<char>(picture.begin(), picture.end()), 1, 5121, "SCALAR");

  const json::value rest = json::parse(R"({
    "scenes": [{ "nodes": [0, 4] }],
    "nodes": [
      { "name": "Armature", "children": [1, 3] },
      { "name": "Root", "translation": [1, 0, 0], "children": [2] },
      { "name": "Root.001", "translation": [0, 1, 0] },
      { "name": "Pole", "mesh": 0, "skin": 0 },
      { "name": "Lamp", "extensions": { "KHR_lights_punctual": { "light": 0 } } }],
    "skins": [{ "joints": [1, 2], "inverseBindMatrices": 4 }],
    "meshes": [{ "primitives": [
      { "attributes": { "POSITION": 0, "JOINTS_0": 1, "WEIGHTS_0": 2 }, "indices": 3, "material": 0 }] }],
    "images": [{ "bufferView": 5, "mimeType": "image/png" }],
    "textures": [{ "source": 0 }],
    "materials": [{ "name": "Paint", "pbrMetallicRoughness": { "baseColorTexture": { "index": 0 } },
                    "extensions": { "KHR_materials_unlit": {} } }],
    "extensions": { "KHR_lights_punctual": { "lights": [{ "type": "spot", "spot": { "outerConeAngle": 0.5 }, "intensity": 2, "range": 7 }] } } })");
  // Copied key by key, as the accessors and views gathered so far have to stay.
  for (const auto& [key, value] : rest.as_object()) model.document[key] = value;
  if (size == 1) return model;
  json::array& nodes = model.document["nodes"].as_array();
  nodes[0].as_object()["scale"] = {size, size, size};
  nodes[1].as_object()["translation"] = {1 / size, 0, 0};
  nodes[2].as_object()["translation"] = {0, 1 / size, 0};
  return model;
}

class ModelFolder {
 public:
  ModelFolder() : _folder(std::filesystem::temp_directory_path() / ("models" + std::to_string(getpid()))) {
    std::filesystem::create_directories(_folder);
    Resources::AddFolder(_folder);
  }
  ~ModelFolder() { std::filesystem::remove_all(_folder); }
  void Write(const char* name, const std::string& bytes) const {
    // The stream is a temporary that closes with the statement, so the file is complete when it is
    // loaded.
    std::ofstream(_folder / name, std::ios::binary) << bytes;
  }

 private:
  std::filesystem::path _folder;
};

// Replaces or adds the named fields and leaves the others. It can't remove one, which is why a
// null index list is erased by its test.
void SetFields(json::object& object, const char* text) {
  const json::value fields = json::parse(text);
  for (const auto& [key, value] : fields.as_object()) object[key] = value;
}

// A square of 2 x 2 that faces the camera, with a picture of four colours. `part` and `material` complete
// what the file says of it.
ModelText Board(const char* part = "{}", const char* material = "{}") {
  ModelText model;
  const std::vector<float> turned{0, 0, 1, 0, 1, 1, 0, 1};  // the picture upside down
  // Accessors 0 to 5 come in this order: positions, two sets of coordinates, indices for a list
  // and for a strip, and the picture. Vertex 0 at x = 1 is seen on the left, where the first
  // coordinates begin at 0.
  model.Add(std::vector<float>{1, -1, 0, -1, -1, 0, -1, 1, 0, 1, 1, 0}, 3, 5126, "VEC3");
  model.Add(std::vector<float>{0, 1, 1, 1, 1, 0, 0, 0}, 2, 5126, "VEC2");
  model.Add(turned, 2, 5126, "VEC2");
  model.Add(std::vector<uint16_t>{0, 1, 2, 0, 2, 3}, 1, 5123, "SCALAR");
  model.Add(std::vector<uint16_t>{0, 1, 3, 2}, 1, 5123, "SCALAR");
  // The pixels run from the lower row up, so red and green are seen on top.
  model.AddPicture(Texture(2, 2, {BLUE, WHITE, RED, GREEN}));
  json::object primitive{{"attributes", {{"POSITION", 0}, {"TEXCOORD_0", 1}, {"TEXCOORD_1", 2}}},
                         {"indices", 3},
                         {"material", 0}};
  SetFields(primitive, part);
  model.document["samplers"] = {{{"magFilter", 9728}}};
  model.document["meshes"] = {{{"primitives", json::array{primitive}}}};
  model.document["nodes"] = {{{"name", "Board"}, {"mesh", 0}}};
  model.document["scenes"] = {{{"nodes", json::array{0}}}};
  model.document["materials"] = json::array{json::parse(material)};
  return model;
}

// The camera looks forward from (0, 0, -5); a unit has 20 pixels.
class ModelFileTest : public DrawingTest {
 protected:
  ModelFileTest() {
    Camera& camera = AddCamera({0, 0, 0, 1});
    camera.Owner().SetLocalPosition({0, 0, -5});
    camera._orthographic = true;
    // This is half the height: 8 units at 20 pixels make 160, and Seen counts from the middle at
    // (45, 80).
    camera._orthographic_size = 4;
  }
  SceneObject& Show(const ModelText& model) {
    const std::string name = "model" + std::to_string(++_count);
    folder.Write((name + ".glb").c_str(), ModelText(model).File());
    const auto loaded = Resources::Load<Template>(name);
    // Throws because a fatal gtest assertion returns without a value, which a function with a
    // result can't.
    if (!loaded) throw std::runtime_error("the model can't be read");
    return loaded->Instantiate();
  }
  Pixel Seen(float x, float y) {
    // Draws a new frame at each call, so a change to an object shows in the next pixel; (-1, 0.5)
    // is read at (25, 90).
    return DrawFrame()->At(static_cast<int>(45 + x * 20), static_cast<int>(80 + y * 20));
  }

  const ModelFolder folder;

 private:
  // Starts anew in each test, and some tests rely on the names model1 to model3.
  int _count = 0;
};

}  // namespace

TEST_F(ModelFileTest, ModelFilesAreTemplates) {
  folder.Write("pole.glb", Pole().File());
  // The keys are paths by the model's own names, without the armature. A name given here holds
  // afterwards, so Root/Root.001 is found as Root/Root. The range of 9 replaces the model's 7,
  // while the lamp's kind stays the model's.
  folder.Write("pole.components.json", R"({
    "": { "Surroundings": { "_ambient": "#808080" } },
    "Lamp": { "Light": { "_range": 9 } },
    "Root/Root.001": { "name": "Root", "SpriteRenderer": { "_order": 4 } } })");
  const auto model = Resources::Load<Template>("pole");
  ASSERT_TRUE(model);
  SceneObject& pole = model->Instantiate();
  EXPECT_EQ(pole.Name(), "pole(Clone)");

  const Ref<SceneObject> top = pole.Find("Root/Root");
  ASSERT_TRUE(top);
  EXPECT_EQ(top->Get<SpriteRenderer>()->_order, 4);
  EXPECT_TRUE(Near(top->Position(), {-1, 1, 0}));
  const Ref<Light> lamp = pole.Find("Lamp")->Get<Light>();
  EXPECT_EQ(lamp->_kind, LightKind::Spot);
  EXPECT_EQ(lamp->_range, 9);
  EXPECT_TRUE(Near(lamp->Owner().Forward(), {0, 0, -1}));

  // The picture, then again with the upper half bent to the right.
  const Ref<SkinnedMeshRenderer> skin = pole.GetBelow<SkinnedMeshRenderer>();
  EXPECT_EQ(skin->_root_bone->Name(), "Root");
  EXPECT_TRUE(IsNear(Seen(-1, 0.5f), GREEN));
  EXPECT_TRUE(IsNear(Seen(-1, 1.5f), GREEN));
  // Turned about its foot at (-1, 1), the upper half reaches from x = -1 to 0 at a height of 1.
  top->SetLocalEuler({0, 0, -90});
  EXPECT_TRUE(IsNear(Seen(-1, 1.5f), BLACK));
  EXPECT_TRUE(IsNear(Seen(-0.3f, 1), GREEN));

  // The box goes with the root bone alone, active or not.
  pole.SetActive(false);
  // The upper half is still bent, yet the box is that of the straight pole around the moved root.
  skin->_root_bone->SetLocalPosition({5, 0, 0});
  EXPECT_TRUE(Near(skin->WorldBounds().center, {5, 1, 0}));
  EXPECT_TRUE(Near(skin->WorldBounds().extents, {0.2f, 1, 0.2f}));
  EXPECT_FALSE(WorldRenderer::BoundsBelow(pole));
  EXPECT_TRUE(WorldRenderer::BoundsBelow(pole, true));
}

TEST_F(ModelFileTest, PicturesLieAsTheFileSays) {
  // What the four quarters show: upper left, upper right, lower left, lower right.
  const std::tuple<const char*, const char*, std::array<Pixel, 4>> CASES[] = {
      {"", R"({"wrapS": 10497})", {RED, GREEN, BLUE, WHITE}},
      {R"("texCoord": 1)", "{}", {BLUE, WHITE, RED, GREEN}},
      {R"("texCoord": 1, "extensions": {"KHR_texture_transform": {"texCoord": 0}})",
       "{}",
       {RED, GREEN, BLUE, WHITE}},
      {R"("extensions": {"KHR_texture_transform": {"offset": [0.5, 0]}})", "{}", {GREEN, RED, WHITE, BLUE}},
      {R"("extensions": {"KHR_texture_transform": {"offset": [0.5, 0]}})",
       R"({"wrapS": 33071})",
       {GREEN, GREEN, WHITE, WHITE}},
      {R"("extensions": {"KHR_texture_transform": {"offset": [0, 1]}})",
       R"({"wrapT": 33648})",
       {BLUE, WHITE, RED, GREEN}},
      {R"("extensions": {"KHR_texture_transform": {"scale": [0.5, 1]}})", "{}", {RED, RED, BLUE, BLUE}},
      // A quarter to the left: the coordinates' corner stays, and what was left of it comes around.
      {R"("extensions": {"KHR_texture_transform": {"rotation": 1.5707963}})",
       "{}",
       {BLUE, RED, WHITE, GREEN}},
  };
  // An offset of 0.5 brings the right half to the left; whether the rest comes around or repeats
  // the edge is up to the sampler. A scale of 0.5 spreads the left half over the whole square.
  for (const auto& [place, sampler, seen] : CASES) {
    const std::string material = std::string(R"({"extensions": {"KHR_materials_unlit": {}},
        "pbrMetallicRoughness": {"baseColorTexture": {"index": 0)") +
                                 (*place ? ", " : "") + place + "}}}";
    ModelText model = Board("{}", material.c_str());
    SetFields(model.document["samplers"].at(0).as_object(), sampler);
    // A reader should refuse a file that requires an extension it doesn't know, so this says that
    // the result depends on it.
    model.document["extensionsRequired"] = {"KHR_texture_transform"};
    SceneObject& board = Show(model);
    const auto picture = DrawFrame();
    const auto at = [&](int x, int y) { return picture->At(45 + x, 80 + y); };
    // Close to the edges between the pixels, as they don't melt into each other.
    EXPECT_EQ((std::array{at(-2, 2), at(2, 2), at(-2, -2), at(2, -2)}), seen) << place << sampler;
    board.Destroy();
  }
}

TEST_F(ModelFileTest, SurfacesHaveAllTheirMaps) {
  // Without ambient light, a half is lit by the lamp or by its own glow alone.
  Surroundings::SetAmbient({0, 0, 0, 1});
  SceneObject& lamp = SceneObject::Create("Light");
  lamp.Add<Light>();
  // Left and right half of a map, where the light comes from, and what is brighter: -1 the left half, 1 the
  // right one, 0 neither.
  struct Case {
    const char* material;
    Pixel left, right;
    Vec3 light;  // in degrees
    int brighter;
  };
  // The angles turn the lamp's forward: 45 about y points it to the right, so its light comes from
  // the left. NONE shines from behind the board.
  constexpr Vec3 NONE{0, 180, 0}, AHEAD{0, 0, 0}, FROM_LEFT{0, 45, 0}, FROM_RIGHT{0, -45, 0},
      FROM_ABOVE{45, 0, 0};
  // A channel holds a direction as (n + 1) / 2 of 255: 218 is 0.71 and 128 nearly 0, so the last
  // two lean by 45 degrees.
  constexpr Pixel FLAT{128, 128, 255}, TO_RIGHT{218, 128, 218}, TO_TOP{128, 218, 218};
  constexpr auto GLOW = R"({"emissiveFactor": [1, 1, 1], "emissiveTexture": {"index": 1}})";
  constexpr auto DARK_GLOW = R"({"emissiveFactor": [0, 0, 0], "emissiveTexture": {"index": 1}})";
  // The map's green channel is the roughness, so 60 of 255 is the smoother half. The base colour
  // is dark so that the highlight decides the difference.
  constexpr auto SURFACE = R"({"pbrMetallicRoughness": {"baseColorFactor": [0.1, 0.1, 0.1, 1],
      "metallicFactor": 0, "metallicRoughnessTexture": {"index": 1}}})";
  constexpr auto BUMPS = R"({"normalTexture": {"index": 1}})";
  constexpr auto SECOND_BUMPS = R"({"pbrMetallicRoughness": {"baseColorTexture": {"index": 0}},
      "normalTexture": {"index": 1, "texCoord": 1}})";
  const Case CASES[] = {
      {GLOW, WHITE, BLACK, NONE, -1},
      {DARK_GLOW, WHITE, BLACK, NONE, 0},
      {SURFACE, {0, 255, 0}, {0, 60, 0}, AHEAD, 1},  // the smooth half shines
      {BUMPS, FLAT, TO_RIGHT, FROM_RIGHT, 1},
      {BUMPS, FLAT, TO_RIGHT, FROM_LEFT, -1},
      {BUMPS, FLAT, TO_TOP, FROM_ABOVE, 1},
      {SECOND_BUMPS, FLAT, TO_TOP, FROM_ABOVE, -1},  // upside down
  };
  int number = 0;
  for (const Case& each : CASES) {
    ModelText model = Board("{}", each.material);
    // Board's own picture is texture 0, so this one is the 1 in the materials.
    model.AddPicture(Texture(2, 1, {each.left, each.right}));
    SceneObject& board = Show(model);
    lamp.SetLocalEuler(each.light);
    const auto picture = DrawFrame();
    Save(*picture, "model_map_" + std::to_string(++number));
    // In the lower half, where the four colours are alike in blue.
    const int difference = picture->At(55, 70).b - picture->At(35, 70).b;
    EXPECT_EQ(difference > 15 ? 1 : difference < -15 ? -1 : 0, each.brighter) << number << ": " << difference;
    board.Destroy();
  }
}

TEST_F(ModelFileTest, TrianglesComeAsListStripOrFan) {
  constexpr auto UNLIT = R"({"extensions": {"KHR_materials_unlit": {}}})";
  std::string told;
  Log::SetWatcher([&](const std::string& message, const std::string&, LogType) { told += message + "\n"; });
  for (const char* part : {"{}", R"({"mode": 5, "indices": 4})", R"({"mode": 6, "indices": null})"}) {
    ModelText model = Board(part, UNLIT);
    json::object& primitive = model.document["meshes"].at(0).at("primitives").at(0).as_object();
    // Without indices the fan takes the vertices as they are stored: 0 1 2 and 0 2 3.
    if (primitive["indices"].is_null()) primitive.erase("indices");
    // A part made of lines goes before the triangles, so the loader has to pass over it and still
    // show what follows.
    json::object line = primitive;
    line["mode"] = 1;
    line["material"] = nullptr;
    line.erase("material");
    model.document["meshes"]
        .at(0)
        .at("primitives")
        .as_array()
        .insert(model.document["meshes"].at(0).at("primitives").as_array().begin(), line);
    model.document["cameras"] = {{{"type", "perspective"}, {"perspective", {{"yfov", 1}, {"znear", 1}}}}};
    SceneObject& board = Show(model);
    for (const Vec2 corner : {Vec2(-0.8f, -0.8f), Vec2(0.8f, -0.8f), Vec2(0.8f, 0.8f), Vec2(-0.8f, 0.8f)})
      EXPECT_EQ(Seen(corner.x, corner.y), WHITE) << part << corner.x << corner.y;
    board.Destroy();
  }
  // The watcher holds a reference to the local text and must be gone before it.
  Log::SetWatcher(nullptr);
  EXPECT_EQ(told,
            "model1.glb has what isn't used: cameras, lines and points\n"
            "model2.glb has what isn't used: cameras, lines and points\n"
            "model3.glb has what isn't used: cameras, lines and points\n");
}

TEST_F(ModelFileTest, ShapeKeysPushTheMesh) {
  for (const char* alpha : {"OPAQUE", "BLEND"}) {
    const std::string material =
        std::string(R"({"extensions": {"KHR_materials_unlit": {}}, "alphaMode": ")") + alpha + "\"}";
    // 8 and 9 are accessors yet to be added: Board leaves 0 to 5, and the two lists of changes
    // take 6 and 7.
    ModelText model = Board(R"({"targets": [{"POSITION": 8}, {"POSITION": 9}]})", material.c_str());
    // The first moves the right edge by a unit, and tells only that; the second moves all up.
    const auto changed = static_cast<int64_t>(model.document["bufferViews"].as_array().size());
    model.Add(std::vector<uint16_t>{1, 2}, 1, 5123, "SCALAR");
    model.Add(std::vector<float>{-1, 0, 0, -1, 0, 0}, 3, 5126, "VEC3");
    // Sparse and without a view of its own: the vertices that aren't listed, 0 and 3, move by
    // nothing.
    model.document["accessors"].as_array().push_back(
        {{"componentType", 5126},
         {"count", 4},
         {"type", "VEC3"},
         {"sparse",
          {{"count", 2},
           {"indices", {{"bufferView", changed}, {"componentType", 5123}}},
           {"values", {{"bufferView", changed + 1}}}}}});
    // A full list this time; half of its 2 lifts the board by 1, from -1..1 to 0..2.
    model.Add(std::vector<float>{0, 2, 0, 0, 2, 0, 0, 2, 0, 0, 2, 0}, 3, 5126, "VEC3");
    json::object& mesh = model.document["meshes"].at(0).as_object();
    mesh["extras"] = {{"targetNames", {"a", "Up"}}};
    // The weight comes from the mesh in the first round and by name from the components file in
    // the second, which has to be there before Show loads model2.
    if (alpha == std::string("OPAQUE"))
      mesh["weights"] = {0, 0.5};
    else
      folder.Write("model2.components.json", R"({"Board": {"MeshRenderer": {"_shapes": {"Up": 0.5}}}})");
    SceneObject& board = Show(model);
    const Ref<MeshRenderer> renderer = board.GetBelow<MeshRenderer>();
    EXPECT_EQ(Seen(0, 1.5f), WHITE);
    EXPECT_EQ(Seen(0, -0.5f), BLACK);
    renderer->_shapes["Up"] = 0;
    EXPECT_EQ(Seen(0, -0.5f), WHITE);
    EXPECT_EQ(Seen(1.5f, 0), BLACK);
    const AnimatedProperty wide(board, {"Board", "MeshRenderer._shapes.a", {}}, "clip");
    wide.SetValue(Vec4(1));
    EXPECT_EQ(Seen(1.5f, 0), WHITE);
    // Up is 0 by now and a is 1: the right edge has moved from 1 to 2, and the box follows the
    // weights.
    EXPECT_TRUE(Near(renderer->WorldBounds().Max(), {2, 1, 0}));
    board.Destroy();
  }
}

TEST_F(ModelFileTest, HoldersOfBonesAreLeftOutWhateverTheirNameAndSize) {
  for (const char* name : {"Armature.001", "Rig"})
    for (const float size : {1.0f, 0.01f, 4.0f}) {
      ModelText model = Pole(size);
      model.document["nodes"].at(0).as_object()["name"] = name;
      if (size == 4) {  // what the bones move needn't be in it
        // The mesh now stands beside the armature and outside its scale. It still has to come out
        // at the same size, as the joints place a skinned vertex.
        model.document["nodes"].at(0).as_object()["children"] = json::array{1};
        model.document["scenes"].at(0).as_object()["nodes"] = {0, 3, 4};
      }
      SceneObject& pole = Show(model);
      const Ref<SceneObject> top = pole.Find("Root/Root.001");
      ASSERT_TRUE(top) << name;
      EXPECT_TRUE(Near(top->Position(), {-1, 1, 0}));
      // The scale of the holder must not be left on the bones: a size of 0.01 would show here.
      EXPECT_TRUE(Near(top->Scale(), Vec3(1)));
      top->SetLocalEuler({0, 0, -90});
      EXPECT_EQ(Seen(-1, 0.5f), GREEN) << name << size;
      EXPECT_EQ(Seen(-0.3f, 1), GREEN) << name << size;
      EXPECT_EQ(Seen(-1, 1.5f), BLACK) << name << size;
      pole.Destroy();
    }
  // An object that holds one part's bones stays, as does a first bone that moves nothing.
  ModelText model = Pole();
  // Node 0 becomes a second Root around the first bone, and the skin names it as its skeleton, so
  // here it has to stay in the path.
  model.document["nodes"].at(0) = {{"name", "Root"}, {"children", json::array{1}}};
  model.document["skins"].at(0).as_object()["skeleton"] = 0;
  EXPECT_TRUE(Show(model).Find("Root/Root/Root.001"));
}

TEST_F(ModelFileTest, LightsAreAsBrightInAnyUnit) {
  // As programs write a lamp of 10 W and weak sunlight, and the same in plain numbers.
  for (const char* lights :
       {R"([{"type": "point", "intensity": 543.5}, {"type": "directional", "intensity": 683}])",
        R"([{"type": "point", "intensity": 0.253}, {"type": "directional", "intensity": 0.318}])"}) {
    ModelText model = Board();
    model.document["extensions"] = {{"KHR_lights_punctual", {{"lights", json::parse(lights)}}}};
    model.document["nodes"] = json::parse(R"([{"extensions": {"KHR_lights_punctual": {"light": 0}}},
                                              {"extensions": {"KHR_lights_punctual": {"light": 1}}}])");
    model.document["scenes"] = json::parse(R"([{"nodes": [0, 1]}])");
    const auto found = Show(model).GetAllBelow<Light>();
    ASSERT_EQ(found.size(), 2u);
    // 543.5 / (683 * pi) = 0.253 and 683 / (683 * pi) = 0.318, while the second file's numbers
    // come through unchanged.
    EXPECT_NEAR(found[0]->_intensity, 0.253f, 0.001f);
    EXPECT_NEAR(found[1]->_intensity, 0.318f, 0.001f);
  }
}

TEST(DamagedModelTest, AreNoneAndNeverCrash) {
  Engine engine;
  const ModelFolder folder;
  // Each file gets a name of its own, so an answer can't come from one that was loaded before.
  auto is_read = [&, count = 0](const std::string& file) mutable {
    const std::string name = "m" + std::to_string(++count);
    folder.Write((name + ".glb").c_str(), file);
    return Resources::Load<Template>(name) != nullptr;
  };
  // The refusals below mean something only if the undamaged file is read.
  ASSERT_TRUE(is_read(Pole().File()));

  const std::pair<const char*, json::value> CASES[] = {
      {"/nodes/2/children", {1}},  // a cycle
      {"/nodes/3/mesh", 7},
      {"/nodes/3/skin", 7},
      {"/nodes/1/translation", {1, 2}},
      {"/nodes/1/translation", {1e300, 0, 0}},
      {"/scenes/0/nodes", {99}},
      {"/skins/0/joints", {1}},  // fewer than the vertices need
      {"/skins/0/joints", {1, -5}},
      {"/accessors/0/count", 4'000'000'000},
      {"/accessors/0/byteOffset", 1'000'000},
      {"/accessors/0/bufferView", 77},
      {"/accessors/0/componentType", 5999},
      {"/accessors/3/count", 47},  // no whole triangles
      {"/bufferViews/0/byteLength", 1'000'000'000},
      {"/bufferViews/0/byteOffset", 1'000'000'000},
      {"/bufferViews/5/byteLength", 20},  // half a picture
      {"/meshes/0/primitives/0/attributes/POSITION", -1},
      {"/meshes/0/primitives/0/material", 3},
      {"/materials/0/pbrMetallicRoughness/baseColorTexture/index", 9},
      {"/extensions/KHR_lights_punctual/lights", json::array()},
  };
  for (const auto& [place, value] : CASES) {
    ModelText model = Pole();
    json::value document = model.document;
    const std::string_view path(place);
    const size_t slash = path.rfind('/');
    // Finds the object around the last key, then replaces that key or adds it, as with the
    // accessor's byteOffset, which Add doesn't write. The last part of a place therefore has to be
    // a key and not a position in a list.
    document.at_pointer(path.substr(0, slash)).as_object()[path.substr(slash + 1)] = value;
    model.document = document.as_object();
    EXPECT_FALSE(is_read(model.File())) << place;
  }

  const std::string good = Pole().File();
  // Cuts at 0, 97, 194 and so on, never at the full length, so each piece has to be refused.
  for (size_t length = 0; length < good.size(); length += 97) EXPECT_FALSE(is_read(good.substr(0, length)));
  // The default seed gives the same damage in each run, so a crash can be repeated.
  std::minstd_rand random;
  for (int i = 0; i < 300; ++i) {  // whatever comes out, it is no crash
    std::string damaged = good;
    for (int k = 0; k < 3; ++k) damaged[random() % damaged.size()] = static_cast<char>(random());
    // The answer is left open, since a changed colour or coordinate may still make a readable
    // file.
    is_read(damaged);
  }
}
