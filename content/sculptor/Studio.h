// Takes pictures of what was modelled, to look at while working on it.
#pragma once

#include "content/sculptor/Podium.h"
#include "engine/core/Engine.h"
#include "engine/graphics/RenderTarget.h"

#include <filesystem>
#include <memory>
#include <optional>
#include <vector>

namespace sculptor {

class Studio {
 public:
  Studio();
  // The model of that name in the folder, as the app would load it. Throws when it can't be.
  engine::SceneObject& Load(const std::filesystem::path& folder, const std::string& name);
  // Sets bones and parts as a pose document says.
  void Pose(engine::SceneObject& figure, const std::filesystem::path& document);
  void Pose(engine::SceneObject& figure, const boost::json::value& document);

  // As the app does; backgrounds have several moods.
  void Light(const engine::SceneObject& object, int mood = 0);
  void UseLamps();
  void UseOwnLight();  // what is there brings all of it
  // The size of the next sheet's pictures.
  void Frame(int width, int height);

  // Adds a picture to the sheet: the object from that side (0 is its front, 90 its left), with all of it in
  // view; closer pictures show a figure's head.
  void Shoot(const engine::SceneObject& object, float angle, float height = 8, float closeness = 1);
  // One picture, from one place to another; the sheet doesn't get it.
  std::shared_ptr<engine::Texture> Photo(engine::Vec3 eye, engine::Vec3 at, float field_of_view);
  engine::Camera& Eye() { return _podium->Eye(); }
  // What is behind all, unless a mood has a sky.
  void SetGround(engine::Color color);
  void Step() { _engine.Step(); }
  // All pictures side by side in one file; begins a new sheet.
  void SaveSheet(const std::filesystem::path& file, int columns);

 private:
  engine::Engine _engine;
  std::shared_ptr<engine::Texture> Photo();

  std::optional<Podium> _podium;
  int _width = 420;
  int _height = 560;
  std::vector<std::shared_ptr<engine::Texture>> _pictures;
};

}  // namespace sculptor
