#include "content/sculptor/Studio.h"

#include "content/sculptor/Pose.h"
#include "content/sculptor/World.h"
#include "engine/assets/Resources.h"
#include "engine/data/Template.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/ModelRenderer.h"
#include "engine/graphics/Photo.h"
#include "engine/graphics/Renderer.h"

#include <cmath>
#include <fstream>
#include <sstream>

using namespace engine;

namespace sculptor {

namespace {

Ref<SceneObject> AddLight(Vec3 euler, Color color, float intensity) {
  SceneObject& object = SceneObject::Create("Light");
  object.SetLocalEuler(euler);
  auto& light = object.Add<Light>();
  light._color = color;
  light._intensity = intensity;
  return object;
}

}  // namespace

Studio::Studio() {
  Renderer::Start({.width = 64, .height = 64});
  _camera = SceneObject::Create("Camera").Add<Camera>();
  _camera->_field_of_view = 24;
  _camera->_background = {0.90f, 0.91f, 0.93f, 1};
  _lamps = {AddLight({38, 145, 0}, {1, 0.97f, 0.92f, 1}, 1.35f),
            AddLight({12, 235, 0}, {0.75f, 0.85f, 1, 1}, 0.45f), AddLight({25, 10, 0}, {1, 1, 1, 1}, 0.5f)};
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
  ApplyPose(figure, ParseJson(text.str()));
  _engine.Step();
}

void Studio::SetMood(const SceneObject& background, int mood) {
  const Ref<SceneObject> moods = background.Find("LightList");
  for (SceneObject& other : moods->Children()) other.SetActive(false);
  moods->Child(mood)->SetActive(true);
  for (const Ref<SceneObject>& lamp : _lamps) lamp->SetActive(false);
  _camera->_clear = Clear::Sky;
}

void Studio::UseLamps() {
  for (const Ref<SceneObject>& lamp : _lamps) lamp->SetActive(true);
  _camera->_clear = Clear::Color;
  Surroundings::SetAmbient(Surroundings::STANDARD_AMBIENT);
}

void Studio::Frame(int width, int height) {
  _width = width;
  _height = height;
}

void Studio::Shoot(const SceneObject& object, float angle, float height, float closeness) {
  std::optional<Bounds> box;
  for (const auto* renderer : object.GetAllBelow<WorldRenderer>()) Include(box, renderer->WorldBounds());
  if (!box) throw std::runtime_error("there is nothing to see");
  const float half =
      std::max(box->extents.y, std::hypot(box->extents.x, box->extents.z) * static_cast<float>(_height) /
                                   static_cast<float>(_width) * 0.85f);
  const float distance = half * 1.15f / closeness / std::tan(glm::radians(_camera->_field_of_view) / 2);
  const Vec3 way = FromEuler({-height, -angle, 0}) * Vec3(0, 0, 1);
  Vec3 center = box->center;
  if (const auto head = object.Find("Main/Head_Mesh"); head && closeness > 1)
    center = head->Get<WorldRenderer>()->WorldBounds().center;
  _pictures.push_back(Photo(center + way * distance, center, _camera->_field_of_view));
}

std::shared_ptr<Texture> Studio::Photo(Vec3 eye, Vec3 at, float field_of_view) {
  const float usual = std::exchange(_camera->_field_of_view, field_of_view);
  _camera->Owner().SetPosition(eye);
  _camera->Owner().LookAt(at);
  _engine.Step();
  const auto photo = TakePhoto(*_camera, _width, _height);
  _camera->_field_of_view = usual;
  return photo;
}

void Studio::SetGround(Color color) {
  _camera->_background = color;
}

void Studio::SaveSheet(const std::filesystem::path& file, int columns) {
  const int rows = (static_cast<int>(_pictures.size()) + columns - 1) / columns;
  Texture sheet(_width * columns, _height * rows);
  for (int i = 0; i < static_cast<int>(_pictures.size()); ++i)
    sheet.SetPixels(i % columns * _width, (rows - 1 - i / columns) * _height, _width, _height,
                    _pictures[static_cast<size_t>(i)]->Pixels());
  _pictures.clear();
  SaveFile(file, sheet.EncodePng());
}

}  // namespace sculptor
