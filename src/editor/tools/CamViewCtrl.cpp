/*
 * Turns a small cube against the main camera's rotation after each frame, and turns a tap on it
 * into a camera move. A tap goes from OnPointer through FindSide, which picks the face, to Turn,
 * which swings the camera round the page's look point. Startup has to come before the first tap,
 * because OnPointer uses the page unchecked.
 */
#include "src/editor/tools/CamViewCtrl.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/ModelView.h"
#include "engine/ui/UiLayer.h"
#include "src/app/VekApp.h"
#include "src/editor/EditPage.h"
#include "src/figure/CamUtil.h"
#include "src/ui/SoundManager.h"

#include <cmath>

namespace tovrik {

ENGINE_COMPONENT(CamViewCtrl)

void CamViewCtrl::Startup(EditPage& page) {
  _edit_page = page;
  const Ref<ModelView> view = Get<ModelView>();
  // A repeated Startup keeps the cube that is already there.
  if (!view->Model()) view->Show(Resources::Load<Template>("EditPage/ViewCube")->Instantiate());
  Owner().SetActive(true);
}

void CamViewCtrl::SetOperationEnabled(bool is_enabled) {
  Get<ModelView>()->SetCatchesTouches(is_enabled);
}

void CamViewCtrl::OnLateFrame() {
  const Ref<SceneObject> cube = Get<ModelView>()->Model();
  if (!cube || !_edit_page) return;
  // The window's own eye looks back along z.
  cube->SetLocalRotation(FromEuler({0, 180, 0}) * glm::inverse(_edit_page->MainCamera().Owner().Rotation()));
}

// Sends a ray from the eye through the point at a cube of side 1 round the origin and keeps the
// nearest face hit. Unrotated and at point (0, 0), the eye is at z -4.3 and the ray runs along +z:
// x and y are skipped, z gives sign -1 and distance -0.5 + 4.3 = 3.8, so the side is (0, 0, -1).
std::optional<Vec3> CamViewCtrl::FindSide(Vec2 point, Quat camera_rotation) {
  constexpr float EYE_DISTANCE = 4.3f, HALF_VIEW = 0.2126f, HALF_CUBE = 0.5f;  // as the window shows it
  const Vec3 eye = camera_rotation * Vec3(0, 0, -EYE_DISTANCE);
  const Vec3 way = camera_rotation * Vec3(point * HALF_VIEW, 1);
  std::optional<Vec3> side;
  float nearest = 2 * EYE_DISTANCE;
  for (int axis = 0; axis < 3; ++axis) {
    // A ray parallel to this pair of faces never meets them, and the division below would blow up.
    if (std::abs(way[axis]) < 0.00001f) continue;
    const float sign = way[axis] > 0 ? -1.0f : 1.0f;  // of the face that the eye may see
    const float distance = (sign * HALF_CUBE - eye[axis]) / way[axis];
    const Vec3 hit = eye + way * distance;
    const Vec3 beside = glm::abs(hit);
    // The hit lies on the face's plane; it is on the face itself only if both other coordinates
    // stay within half the cube.
    if (beside[(axis + 1) % 3] > HALF_CUBE || beside[(axis + 2) % 3] > HALF_CUBE || distance > nearest)
      continue;
    nearest = distance;
    side = Vec3(0);
    (*side)[axis] = sign;
  }
  return side;
}

void CamViewCtrl::OnPointer(PointerEventKind, PointerEvent& event) {
  const UiRect& rect = Owner().Rect();
  const Vec2 point = UiLayer::Of(Owner())->ScreenToLocal(Owner(), event.position) - rect.Box().Center();
  const SceneObject& eye = _edit_page->MainCamera().Owner();
  const auto side = FindSide(point / rect.Size() * 2.0f, eye.Rotation());
  if (!side) return;
  if (const Ref<SoundManager> sound = VekApp::Instance().Sound()) sound->PlayDefaultOkSE();
  // From straight above a drag couldn't tell which way is round the point.
  constexpr float NEARLY_DOWN = 89.5f;
  // The side points out of the cube, so the camera looks along its opposite. For top and bottom
  // the present yaw is kept.
  const Quat rotation =
      side->y == 0 ? LookRotation(-*side) : FromEuler({side->y * NEARLY_DOWN, eye.Euler().y, 0});
  // An earlier turn has to end first, or two would pull at the same camera.
  _move.Stop();
  _move = _edit_page->StartTask(Turn(rotation));
}

Task CamViewCtrl::Turn(Quat rotation) {
  co_await CamUtil::MoveAround_Coroutine(_edit_page->MainCamera(), _edit_page->_cam_look_pos, rotation,
                                         0.25f);
  _edit_page->KeepView();
}

}  // namespace tovrik
