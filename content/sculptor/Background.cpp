/*
 * Builds the model of a background and writes it with its baked light. Shapes gather under "Main"
 * and each mood becomes an element under "LightList", while `_moods` keeps the moods in the same
 * order as those elements, so that one index serves for both. Write comes last, as it lists,
 * shades and bakes what has been added by then. The free functions at the end help to make shapes
 * and need no Background.
 */
#include "content/sculptor/Background.h"

#include "content/sculptor/Bake.h"
#include "content/sculptor/World.h"

#include <algorithm>
#include <cmath>

namespace json = boost::json;

namespace sculptor {

// The side says where the sun stands, and the half turn makes its light come from there: side 30
// gives a lamp turned by 210 degrees. The place has no effect on a directional light.
Lamp Sun(float height, float side, Color color, float intensity) {
  return {"Directional", color, intensity, {0, 3, 0}, {height, side + 180, 0}};
}

Background::Background(const std::string& name, Vec2 floor) : _model(name), _floor(floor) {
  _main = &_model.Top().Add("Main");
  _lights = &_model.Top().Add("LightList");
  constexpr float DEPTH = 0.1f;
  // The floor's collider lies just below zero: with its middle at -0.05 and a depth of 0.1, its
  // upper face is at height 0. The floor's y is its length along z.
  _model.Top()
      .Set("ZRObj", {})
      .Set("PaintedLight", {})
      .Set("BoxCollider",
           {{"_center", Numbers(Vec3(0, -DEPTH / 2, 0))}, {"_size", Numbers(Vec3(floor.x, DEPTH, floor.y))}});
}

Node& Background::Add(const std::string& name, const Shape& shape) {
  return _main->Add(name).Show(shape);
}

Node& Background::AddShadowless(const std::string& name, const Shape& shape) {
  Node& node = Add(name, shape);
  // AddBakedLight leaves these nodes out of the baking. It compares only the direct children of
  // "Main", by address.
  _shadowless.push_back(&node);
  return node;
}

Node& Background::Light(const Mood& mood) {
  const std::string sky = _model.Top().Name() + "_" + mood.name;
  Node& element = _lights->Add(mood.name);
  // Only the first mood is visible at the start. The mood joins `_moods` at the end of this
  // method, so the list is still empty here for the first one.
  if (!_moods.empty()) element.Hide();
  element.Set("ZRBGLightElement", {{"_light_name", mood.name},
                                   {"_light_disp_name", mood.name},
                                   {"_fog", mood.fog.a > 0},
                                   {"_fog_color", Numbers(mood.fog)},
                                   {"_fog_start_distance", mood.fog_start},
                                   {"_fog_end_distance", mood.fog_end},
                                   {"_skybox_material", sky}});
  // Lamps are numbered across all kinds, so that names within a mood differ: a directional lamp
  // and then one of kind "Point" become Directional1 and Point2.
  for (const Lamp& lamp : mood.lamps)
    element.Add(lamp.kind + std::to_string(element.Children().size() + 1), lamp.place, lamp.degrees)
        .Set("Light", {{"_kind", lamp.kind},
                       {"_color", Numbers(lamp.color)},
                       {"_intensity", lamp.intensity},
                       {"_range", lamp.range},
                       {"_angle", lamp.angle},
                       {"_is_baked", true}});
  _moods.push_back(mood);
  return element;
}

// The names of the baked files are set on the nodes by AddBakedLight, so it must run before the
// model is written. The sky materials get the names that Light has put into the elements; the two
// places must build them alike.
void Background::Write(const std::filesystem::path& package, float shade_reach) {
  json::array presets;
  for (const auto& mood : _lights->Children()) presets.emplace_back(mood->Path());
  _model.Top().Set("ZRBGInfo", {{"_zr_bg_light_element_list", presets}});
  _model.Shade(shade_reach, 0.55f, 0.55f);
  const std::filesystem::path folder = ModelFolder(package);
  AddBakedLight(folder);
  _model.Write(folder);
  for (const Mood& mood : _moods) {
    WriteMaterial(folder, _model.Top().Name() + "_" + mood.name, "Sky",
                  {{"_top_color", Numbers(mood.sky_top)},
                   {"_middle_color", Numbers(mood.sky_middle)},
                   {"_bottom_color", Numbers(mood.sky_bottom)}});
  }
}

void Background::AddBakedLight(const std::filesystem::path& folder) {
  std::vector<Node*> nodes;
  for (const auto& node : _main->Children())
    if (std::ranges::count(_shadowless, node.get()) == 0) nodes.push_back(node.get());
  // The result at i is taken for the mood at i and for the element at i, so nothing but Light may
  // add children to the list of lights.
  const std::vector<BakedMood> baked = Bake(nodes, _moods, _floor);
  for (size_t i = 0; i < baked.size(); ++i) {
    const std::string name = _model.Top().Name() + "_" + _moods[i].name;
    Node& element = *_lights->Children()[i];
    element.Set("ZRBGLightElement", {{"_light_probes", name}});
    SaveFile(folder / (name + ".probes.json"), baked[i].probes);
    // A mood without baked colour gets its probes only, and its element names no lightmaps.
    if (!baked[i].color) continue;
    element.Set("ZRBGLightElement",
                {{"_lightmap_color", {name + "_light"}}, {"_lightmap_dir", {name + "_directions"}}});
    SaveFile(folder / (name + "_light.jpg"), baked[i].color->EncodeJpeg(90));
    SaveFile(folder / (name + "_directions.jpg"), baked[i].directions->EncodeJpeg(85));
  }
}

Shape Sheet(Vec2 size, float cell) {
  // The number of cells is rounded and the cells stretched to fit: a width of 2 with cells of 0.3
  // gives 7 columns. A sheet smaller than a cell still has one.
  const int columns = std::max(1, static_cast<int>(std::lround(size.x / cell)));
  const int rows = std::max(1, static_cast<int>(std::lround(size.y / cell)));
  Shape sheet;
  for (int row = 0; row <= rows; ++row)
    for (int column = 0; column <= columns; ++column) {
      const Vec2 part(static_cast<float>(column) / static_cast<float>(columns),
                      static_cast<float>(row) / static_cast<float>(rows));
      // The sheet is centred on the origin and faces +z. Its u runs against x: the corner at the
      // lowest x and y has the texture place (1, 0).
      sheet.corners.push_back({Vec3((part - 0.5f) * size, 0), Vec3(0, 0, 1), {1 - part.x, part.y}, {}});
    }
  const auto at = [=](int column, int row) { return static_cast<uint32_t>(row * (columns + 1) + column); };
  for (int row = 0; row < rows; ++row)
    for (int column = 0; column < columns; ++column) {
      // Both triangles of a cell run counterclockwise as seen from +z, in keeping with the
      // normals.
      sheet.triangles.push_back({{at(column, row), at(column + 1, row), at(column + 1, row + 1)}});
      sheet.triangles.push_back({{at(column, row), at(column + 1, row + 1), at(column, row + 1)}});
    }
  return sheet;
}

Shape OpenTo(const Shape& shape, Vec3 way) {
  Shape result = shape;
  // A triangle goes only if the normals at all three corners lie within about 26 degrees of `way`,
  // which must have length 1 for that. The corners stay, even unused ones, so the indices of the
  // other triangles remain right.
  std::erase_if(result.triangles, [&](const Shape::Triangle& triangle) {
    const auto faces = [&](uint32_t corner) { return glm::dot(shape.corners[corner].normal, way) > 0.9f; };
    return faces(triangle.corners[0]) && faces(triangle.corners[1]) && faces(triangle.corners[2]);
  });
  return result;
}

// The same seed gives the same number, so what is scattered with it comes out alike each time. The
// products overflow on purpose, which is well defined for unsigned numbers.
float Chance(int seed) {
  auto x = static_cast<uint32_t>(seed) * 2654435761u + 0x9E3779B9u;
  x = (x ^ x >> 15) * 0x85EBCA6Bu;
  x = (x ^ x >> 13) * 0xC2B2AE35u;
  // The upper 24 bits fit into a float exactly, so the result runs from 0 to just below 1 and is
  // never rounded up to 1.
  return static_cast<float>((x ^ x >> 16) >> 8) / static_cast<float>(1 << 24);
}

}  // namespace sculptor
