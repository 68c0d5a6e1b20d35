/*
 * Lets the camera moves be tried by key over a field of cubes. OnStart builds the field and notes
 * where the sphere stands; OnFrame then looks at the keys and either starts a timed move as a task
 * or places the camera at once. A new timed move stops the tasks of the one before, so they don't
 * pull at the camera together.
 */
#include "src/debug/scenes/CamUtil_TestScene.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Scene.h"
#include "engine/graphics/ModelRenderer.h"
#include "engine/input/Input.h"
#include "src/figure/CamUtil.h"

namespace tovrik {

ENGINE_COMPONENT(CamUtil_TestScene)

void CamUtil_TestScene::OnStart() {
  // Not the active scene, which may still be the one before.
  Scene& scene = *Owner().GetScene();
  _target_obj = scene.Add(std::make_unique<SceneObject>("TargetObj"));
  SceneObject& ground = scene.Add(std::make_unique<SceneObject>("BG"));
  // Both ways from -10 to 8 in steps of 2, which makes 10 times 10 cubes. They borrow the
  // materials of the child "Cube".
  for (int x = -10; x < 10; x += 2)
    for (int z = -10; z < 10; z += 2) {
      SceneObject& cube = ground.AddChild("Cube");
      cube.SetLocalPosition(Vec3(x, 0, z));
      MeshRenderer& renderer = cube.Add<MeshRenderer>();
      renderer._mesh = Mesh::BuiltIn("cube");
      renderer.SetMaterials(Find("Cube")->Get<MeshRenderer>()->SharedMaterials());
    }
  _v = Find("Sphere")->Position();
}

void CamUtil_TestScene::OnFrame() {
  const Ref<Camera> camera = Camera::Main();
  SceneObject& eye = camera->Owner();
  const Ref<SceneObject> cube = Find("Cube");
  constexpr float SECOND = 1;
  // One move ends the other.
  const auto move = [this](Task task) {
    StopTasks();
    StartTask(std::move(task));
  };
  if (Input::KeyWentUp(Key::Space)) Find("Sphere")->SetPosition(_v);
  if (Input::KeyWentUp(Key::Digit1)) move(CamUtil::MoveAddPos_Coroutine(camera, {-1, 0, 0}, SECOND, true));
  // The point handed over lies 5 units ahead of the eye on its line of sight.
  if (Input::KeyWentUp(Key::A))
    move(CamUtil::MoveToRotate_Pos_Coroutine(camera, eye.Position() + eye.Forward() * 5.0f, eye.Up(), 90,
                                             SECOND));
  if (Input::KeyWentUp(Key::S)) PlaceBesideCube(eye);
  if (Input::KeyWentUp(Key::D)) PlaceBeforeCube(*camera);
  if (Input::KeyWentUp(Key::F)) {
    // The second task goes straight to StartTask, because sending it through move as well would
    // stop the first.
    move(CamUtil::LockOn(camera, cube, 10, 0.2f));
    StartTask(CamUtil::LookOn_FitDistance_Hei(camera, cube, cube->Scale().y, 10, 0.2f, 0.1f));
  }
  if (Input::KeyWentUp(Key::Digit2))
    move(CamUtil::MoveTo_Pos_Look_Coroutine(camera, {0, 10, 0}, _target_obj->Position(), SECOND));
  if (Input::KeyWentUp(Key::Digit3))
    move(CamUtil::MoveTo_Look_Coroutine(camera, _target_obj->Position(), SECOND));
  if (Input::KeyWentUp(Key::Digit0))
    move(CamUtil::MoveTo_Pos_Look_Coroutine(camera, {0, 0, -10}, {0, 0, 1}, SECOND));
}

// At the distance that it has.
void CamUtil_TestScene::PlaceBesideCube(SceneObject& eye) const {
  const SceneObject& cube = *Find("Cube");
  const float distance = glm::distance(eye.Position(), cube.Position());
  // The rotation carries the z axis onto the cube's right axis and keeps lengths, so the camera
  // changes sides but stays as far away as before.
  eye.SetPosition(cube.Position() + LookRotation(cube.Right(), cube.Up()) * Vec3(0, 0, distance));
  eye.LookAt(cube.Position());
}

void CamUtil_TestScene::PlaceBeforeCube(Camera& camera) const {
  const SceneObject& cube = *Find("Cube");
  const float distance = CamUtil::GetCalcFitCamDistance_Hei(camera, 0.1f, 0.5f);
  // Stepping back against the cube's forward axis leaves the camera looking the same way as the
  // cube.
  camera.Owner().SetPosition(cube.Position() - cube.Forward() * distance);
  camera.Owner().LookAt(cube.Position());
}

}  // namespace tovrik
