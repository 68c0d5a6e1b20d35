/*
 * Sets up figures in front of a background, lays painted shadows under them and photographs the
 * whole. A StagedScene builds everything when it is made, takes photos as often as asked and
 * clears all away when it goes, so its easel has to outlive it. A figure is posed, placed and
 * turned before its shadow is made, since the shadow is worked out from where the figure then is.
 */
#include "content/sculptor/Scenes.h"

#include "content/sculptor/Background.h"
#include "content/sculptor/World.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/ModelRenderer.h"

using engine::SceneObject;

namespace sculptor {

namespace {

constexpr float CELL = 0.03f;  // of the ground below a figure

// The lowest point above each cell that has something above it.
std::vector<Vec3> Underside(const SceneObject& figure, const engine::Bounds& box) {
  const Vec3 low = box.center - box.extents, high = box.center + box.extents;
  std::vector<Vec3> points;
  for (float z = low.z; z < high.z; z += CELL)
    for (float x = low.x; x < high.x; x += CELL) {
      std::optional<float> height;
      for (const auto* renderer : figure.GetAllBelow<engine::ModelRenderer>())
        if (const auto seen = renderer->SeenAlong({{x, 0, z}, {0, 1, 0}}))
          height = std::min(*seen, height.value_or(*seen));
      // Never lower than one cell: a point at height 0 would make Shadow divide by zero right
      // below it, and so `part` there never exceeds 1.
      if (height) points.emplace_back(x, std::max(*height, CELL), z);
    }
  return points;
}

// A figure keeps the light of the sky from the ground: most where it touches it, ever less the higher it is.
SceneObject& Shadow(const SceneObject& figure) {
  constexpr int PIXELS = 160;
  const engine::Bounds box = SeenOf(figure);
  const std::vector<Vec3> underside = Underside(figure, box);
  // Half a unit more on each side than the figure's longer half, for the shade that reaches out
  // beyond it.
  const float size = 2 * std::max(box.extents.x, box.extents.z) + 1;
  Canvas canvas(PIXELS, PIXELS, {0, 0, 0, 0});
  const auto shade = [&](Vec2 at) {
    const Vec2 ground = Vec2(box.center.x, box.center.z) + (at - 0.5f) * size;
    float dark = 0;
    for (const Vec3 point : underside) {  // each cell covers so much of the sky
      const Vec2 way = Vec2(point.x, point.z) - ground;
      // Right below a cell at height 0.03 this is 1, which darkens by 1 / pi, about 0.32; at
      // height 0.3 it is 0.1, which darkens by only 0.003.
      const float part = CELL * point.y / (glm::dot(way, way) + point.y * point.y);
      dark += part * part / glm::pi<float>();
    }
    return Hex(0x1A2040).WithAlpha(0.75f * std::min(dark, 1.0f));
  };
  canvas.Fill([](Vec2) { return -1.0f; }, shade);

  SceneObject& shadow = SceneObject::Create("Shadow");
  shadow.SetPosition({box.center.x, 0.02f, box.center.z});
  shadow.SetLocalEuler({90, 0, 0});
  shadow.SetLocalScale(Vec3(size));
  shadow.Add<engine::PaintedLight>();  // it throws none itself
  auto& renderer = shadow.Add<engine::MeshRenderer>();
  renderer._mesh = engine::Mesh::BuiltIn("quad");
  const auto material = std::make_shared<engine::Material>(engine::Shader::Find("UnlitAlpha"));
  material->Set(engine::Material::MAIN_TEXTURE, canvas.Picture());
  renderer.SetMaterials({material});
  return shadow;
}

}  // namespace

StagedScene::StagedScene(Easel& easel, const Scene& scene) : _easel(easel), _scene(scene) {
  SceneObject& background = easel.Put(scene.background);
  _objects.emplace_back(background);
  for (const Actor& actor : scene.actors) {
    SceneObject& object = easel.Put(actor.name);
    const auto pose =
        PackageFolder(easel.World(), actor.name) / "pose" / ("Pose" + std::to_string(actor.pose) + ".json");
    if (std::filesystem::exists(pose)) easel.GetStudio().Pose(object, pose);
    object.SetPosition(actor.place);
    object.SetLocalEuler({0, actor.angle, 0});
    _objects.emplace_back(object);
    if (object.Find("Root")) _objects.emplace_back(Shadow(object));
  }
  easel.GetStudio().Light(background);
}

StagedScene::~StagedScene() {
  for (const auto& object : _objects) object->Destroy();
  _easel.GetStudio().UseLamps();
  _easel.GetStudio().Step();
}

// The eye goes round the upright axis through `at`, keeping its height and distance. With `at` (0,
// 1, 0) and the eye at (0, 1, 4), 90 degrees put it at (4, 1, 0).
std::shared_ptr<Texture> StagedScene::Photo(int width, int height, float degrees) {
  _easel.GetStudio().Frame(width, height);
  const Vec3 way = glm::angleAxis(glm::radians(degrees), Vec3(0, 1, 0)) * (_scene.eye - _scene.at);
  return _easel.GetStudio().Photo(_scene.at + way, _scene.at, _scene.field_of_view);
}

// The stage is a temporary that lives to the end of the statement, so the photo is taken before it
// is cleared away.
std::shared_ptr<Texture> Shoot(Easel& easel, const Scene& scene, int width, int height) {
  return StagedScene(easel, scene).Photo(width, height);
}

}  // namespace sculptor
