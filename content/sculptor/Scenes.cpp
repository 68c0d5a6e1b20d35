#include "content/sculptor/Scenes.h"

#include "content/sculptor/Background.h"
#include "content/sculptor/Solids.h"
#include "content/sculptor/World.h"

using engine::SceneObject;

namespace sculptor {

namespace {

// Soft and dark, as there is where things stand: so many thin discs that their edges aren't seen.
Shape Shadow() {
  constexpr int COUNT = 40;
  static const Finish SHADE{"Shade", 0, 0, {0, 0, 0, 0}, 0.6f / COUNT, false, true};
  Shape shadow;
  for (int i = 0; i < COUNT; ++i) {
    const float part = static_cast<float>(i) / COUNT;
    shadow += Cylinder(0.06f + 0.25f * part, 0.0002f, 0, 40).Moved({0, 0.016f + 0.008f * part, 0});
  }
  return shadow.Colored(Hex(0x1A2040)).In(SHADE);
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
    if (object.Find("Root")) {
      SceneObject& shadow = easel.Put(Shadow());
      shadow.SetPosition({actor.place.x, 0, actor.place.z});
      _objects.emplace_back(shadow);
    }
  }
  easel.GetStudio().Light(background);
}

StagedScene::~StagedScene() {
  for (const auto& object : _objects) object->Destroy();
  _easel.GetStudio().UseLamps();
  _easel.GetStudio().Step();
}

std::shared_ptr<Texture> StagedScene::Photo(int width, int height, float degrees) {
  _easel.GetStudio().Frame(width, height);
  const Vec3 way = glm::angleAxis(glm::radians(degrees), Vec3(0, 1, 0)) * (_scene.eye - _scene.at);
  return _easel.GetStudio().Photo(_scene.at + way, _scene.at, _scene.field_of_view);
}

std::shared_ptr<Texture> Shoot(Easel& easel, const Scene& scene, int width, int height) {
  return StagedScene(easel, scene).Photo(width, height);
}

}  // namespace sculptor
