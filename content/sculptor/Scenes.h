// The world's figures in its dioramas, set up to be photographed.
#pragma once

#include "content/sculptor/Easel.h"

namespace sculptor {

struct Actor {
  std::string name;
  int pose;
  Vec3 place;
  float angle = 0;  // 0 looks to the front
};

struct Scene {
  std::string background;  // in its first mood: users get no other
  std::vector<Actor> actors;
  Vec3 eye;
  Vec3 at;
  float field_of_view;
};

// Stands there as long as it lives.
class StagedScene {
 public:
  StagedScene(Easel& easel, const Scene& scene);
  ~StagedScene();
  StagedScene(const StagedScene&) = delete;
  StagedScene& operator=(const StagedScene&) = delete;

  // Taken so many degrees further round.
  std::shared_ptr<Texture> Photo(int width, int height, float degrees = 0);

 private:
  Easel& _easel;
  const Scene _scene;
  std::vector<engine::Ref<engine::SceneObject>> _objects;
};

std::shared_ptr<Texture> Shoot(Easel& easel, const Scene& scene, int width, int height);

}  // namespace sculptor
