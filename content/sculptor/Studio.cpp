/*
 * Turns models into pictures and gathers them on one PNG sheet. The podium's camera is shared by
 * all pictures: light, ground and field of view are set on it and stay for the pictures that
 * follow. Shoot frames an object and appends a picture to a list, and SaveSheet lays that list out
 * as a grid and empties it. The size given to Frame must stay the same from a sheet's first Shoot
 * to its SaveSheet, because the grid uses one size for all cells.
 */
#include "content/sculptor/Studio.h"

#include "content/sculptor/Pose.h"
#include "content/sculptor/World.h"
#include "engine/assets/Resources.h"
#include "engine/core/Template.h"
#include "engine/graphics/ModelRenderer.h"
#include "engine/graphics/Photo.h"
#include "engine/graphics/Renderer.h"

#include <fstream>
#include <sstream>

using namespace engine;

namespace sculptor {

Studio::Studio() {
  // The renderer starts first; the podium is an optional so that it can be built after this line.
  Renderer::Start({.width = 64, .height = 64});
  _podium.emplace();
  _podium->Eye()._background = {0.90f, 0.91f, 0.93f, 1};
}

SceneObject& Studio::Load(const std::filesystem::path& folder, const std::string& name) {
  Resources::AddFolder(folder);
  const auto model = Resources::Load<Template>(name);
  if (!model) throw std::runtime_error("the model can't be read: " + name);
  return model->Instantiate();
}

void Studio::Pose(SceneObject& figure, const std::filesystem::path& document) {
  std::ostringstream text;
  text << std::ifstream(document).rdbuf();
  Pose(figure, ParseJson(text.str()));
}

void Studio::Pose(SceneObject& figure, const boost::json::value& document) {
  ApplyPose(figure, document);
  _engine.Step();
}

void Studio::Light(const SceneObject& object, int mood) {
  _podium->Light(object, mood);
  // An object with a "LightList" brings a sky; without one the background colour shows. UseLamps
  // and UseOwnLight go back to the colour.
  _podium->Eye()._clear = object.Find("LightList") ? Clear::Sky : Clear::Color;
}

void Studio::UseLamps() {
  _podium->UseLamps();
  _podium->Eye()._clear = Clear::Color;
}

void Studio::UseOwnLight() {
  _podium->UseOwnLight();
  _podium->Eye()._clear = Clear::Color;
}

void Studio::Frame(int width, int height) {
  _width = width;
  _height = height;
}

void Studio::Shoot(const SceneObject& object, float angle, float height, float closeness) {
  Bounds box = SeenOf(object);
  // Beyond a closeness of 2 the view centres on the head, while the box keeps the whole object's
  // size.
  if (const auto head = object.Find("Main/Head_Mesh"); head && closeness > 2)
    box.center = head->Get<WorldRenderer>()->VisibleBounds().center;
  _podium->Face(box, height, angle, static_cast<float>(_width) / static_cast<float>(_height), closeness);
  _pictures.push_back(Photo());
}

std::shared_ptr<Texture> Studio::Photo(Vec3 eye, Vec3 at, float field_of_view) {
  Camera& camera = _podium->Eye();
  // The field of view is put back at the end because Shoot's pictures use the same camera.
  const float usual = std::exchange(camera._field_of_view, field_of_view);
  camera._near = 0.1f;
  camera._far = 1000;
  camera.Owner().SetPosition(eye);
  camera.Owner().LookAt(at);
  auto photo = Photo();
  camera._field_of_view = usual;
  return photo;
}

std::shared_ptr<Texture> Studio::Photo() {
  _engine.Step();
  return TakePhoto(_podium->Eye(), _width, _height);
}

void Studio::SetGround(Color color) {
  _podium->Eye()._background = color;
}

void Studio::SaveSheet(const std::filesystem::path& file, int columns) {
  // Rounds up, so 7 pictures in 3 columns give (7 + 2) / 3 = 3 rows. The columns must be more than
  // zero.
  const int rows = (static_cast<int>(_pictures.size()) + columns - 1) / columns;
  Texture sheet(_width * columns, _height * rows);
  // The first row gets the largest y. Of 7 pictures in 3 columns, number 4 goes to x = one width,
  // y = (3 - 1 - 1) = one height.
  for (int i = 0; i < static_cast<int>(_pictures.size()); ++i)
    sheet.SetPixels(i % columns * _width, (rows - 1 - i / columns) * _height, _width, _height,
                    _pictures[static_cast<size_t>(i)]->Pixels());
  _pictures.clear();
  SaveFile(file, sheet.EncodePng());
}

}  // namespace sculptor
