// Looking round in an exhibition room.
#include "engine/core/Project.h"
#include "engine/graphics/Photo.h"
#include "engine/graphics/Renderer.h"
#include "engine/ui/Toggle.h"
#include "src/app/VekApp.h"
#include "src/content/MDataMgr.h"
#include "src/core/AppSettingData.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/UtilGeometry.h"
#include "src/core/util/UtilPicture.h"
#include "src/core/util/UtilText.h"
#include "src/figure/CamUtil.h"
#include "src/gallery/Gallery.h"
#include "src/gallery/GalleryItem_ZRDiorama.h"
#include "src/gallery/GalleryViewCamera.h"
#include "src/ui/UtilBinding.h"
#include "src/works/GalleryService.h"

namespace tovrik {

namespace {

const AppSettingData& Settings() {
  return VekApp::Instance().GetAppSettingData();
}

Vec3 UpdateAppSettingCameraSpeed(Vec3 way) {
  return way * Settings().GetDioramaCameraSpeedRate();
}

// Negating a component of the rotation axis turns that part of the movement the other way. Z needs
// no setting: the axis comes from a cross product with (0, 0, 1), so its z is 0.
Vec3 UpdateAppSettingCameraVectorReverse(Vec3 axis) {
  if (Settings().IsFigureCameraVectorReverse_X()) axis.x = -axis.x;
  if (Settings().IsFigureCameraVectorReverse_Y()) axis.y = -axis.y;
  return axis;
}

// The setting for an axis is about turning around it, that is, about fingers that move across it.
Vec2 UpdateAppSettingCameraVectorReverse_2D(Vec2 move) {
  if (Settings().IsDioramaCameraVectorReverse_Y()) move.x = -move.x;
  if (Settings().IsDioramaCameraVectorReverse_X()) move.y = -move.y;
  return move;
}

float ScreenWidth() {
  return Renderer::ScreenSize().x;
}

// The figures of the diorama that is nearest to the middle of the picture. What stands on the floor isn't
// exhibited: whoever looks down at it sees little else.
std::optional<Bounds> ExhibitIn(const GalleryData& room, const SceneObject& camera) {
  constexpr float LOWEST = 1.5f;  // above the floor
  const float floor = room._gallery_items_base->Position().y;
  std::optional<Bounds> exhibit;
  float nearest = 0;
  for (const Ref<GalleryItem>& item : room.GetGalleryItemList()) {
    const Ref<GalleryItem_ZRDiorama> diorama = item.As<GalleryItem_ZRDiorama>();
    if (!diorama) continue;
    std::optional<Bounds> box;
    for (const Ref<ZRObj>& figure : diorama->_zr_diorama->GetZRObjList(ZR_TYPE::ZR)) {
      const Bounds bounds = figure->_bounds_box_col->WorldBounds();
      if (!box) box = bounds;
      box->Grow(bounds);
    }
    if (!box || box->Min().y < floor + LOWEST) continue;
    // The cosine of the angle between the view and the way to the exhibit: 20 degrees off gives
    // 0.94 and beats 30 degrees off with 0.87, whatever the distances. Starting from 0 rules out
    // what is beside or behind the camera.
    const float middle = glm::dot(Normalized(box->center - camera.Position()), camera.Forward());
    if (middle <= nearest) continue;
    nearest = middle;
    exhibit = box;
  }
  return exhibit;
}

// How far away it fills so much of the picture's width, or half as much of its height. What is high above or
// deep below is seen from further away.
float DistanceTo(const Bounds& exhibit, const Camera& camera) {
  constexpr float PART = 0.6f;
  const Vec2 screen = Renderer::ScreenSize();
  // Half the picture's height and width at distance 1. A field of view of 60 degrees on a screen
  // of 1080 by 1920 gives 0.577 and 0.325.
  const float height = std::tan(glm::radians(camera._field_of_view / 2)),
              width = height * screen.x / screen.y;
  const float way_down = std::abs(exhibit.center.y - camera.Owner().Position().y);
  // Extents are half sizes too. With the numbers above, extents of 1 by 1 need 1 / 0.195 = 5.1 for
  // the width and 1 / 0.173 = 5.8 for the height, so 5.8 counts, plus the half depth.
  return exhibit.extents.z + std::max({exhibit.extents.x / (width * PART),
                                       exhibit.extents.y / (height * PART / 2), 2 * way_down});
}

}  // namespace

// ---- Visitors' places -------------------------------------------------------------------------

bool Gallery::IsViewCamera() const {
  return _is_view_mode || (_gallery_view_cam && _gallery_view_cam->_debug_force_view_cam);
}

void Gallery::SetupViewCamera() {
  _m_gallery_view_camera_list =
      MDataMgr::Instance().GetMGalleryViewCameraModelMgr().FindList(_gallery_base_id);
  if (_m_gallery_view_camera_list.empty())
    _m_gallery_view_camera_list.push_back(std::make_shared<MGalleryViewCameraModel>());
  for (size_t i = 0; i < _togle_view_cam_ary.size(); ++i) {
    const Ref<Toggle> toggle = _togle_view_cam_ary[i];
    toggle->Owner().SetActive(i < _m_gallery_view_camera_list.size());
    Util::SetToggleAct(toggle, [this, i](bool is_on) {
      if (is_on) SetActiveViewCamera(static_cast<int>(i));
    });
  }
  // This has to come before the search for an exhibit, which is measured from the camera's
  // position and view.
  SetActiveViewCamera(0);
  // A visit begins at what is exhibited, as near as the first place allows.
  SceneObject& camera = _cam->Owner();
  const auto exhibit = _is_view_mode ? ExhibitIn(*_gallery_data, camera) : std::nullopt;
  if (!exhibit) return;
  // Stepping back along the present view puts the exhibit in its middle. LookAt comes after the
  // first UpdateCamPosRot, so that it aims from wherever the camera is by then.
  camera.SetPosition(exhibit->center - camera.Forward() * DistanceTo(*exhibit, *_cam));
  _gallery_view_cam->UpdateCamPosRot();
  camera.LookAt(exhibit->center);
  _gallery_view_cam->UpdateCamPosRot();
}

// An index outside the list changes nothing. A place whose text is blank or yields no record gets
// default data, so the data of the place before it doesn't linger.
void Gallery::SetActiveViewCamera(int index) {
  if (!IsViewCamera() || index < 0 || index >= std::ssize(_m_gallery_view_camera_list)) return;
  const std::string& text = _m_gallery_view_camera_list[static_cast<size_t>(index)]->cam_data_json;
  const auto data = Util::IsBlank(text)
                        ? nullptr
                        : ParseSavedRecord<GalleryViewCamera_CamData>(text, "A place to look from");
  _gallery_view_cam->SetData_fromGalleryViewCamera_CamData(data ? *data : GalleryViewCamera_CamData());
}

// ---- Gestures ---------------------------------------------------------------------------------

void Gallery::tmp_Init_TapAction() {
  _tap_action.SetAction_Drag([this](Vec2 move, Vec2 previous, Vec2 current) {
    tmp_Update_DioramaCamLockon2(-move / ScreenWidth(), previous, current);
  });
  _tap_action.SetAction_2Drag([this](Vec2 previous, Vec2, Vec2 current, Vec2) { Pan(previous, current); });
  _tap_action.SetAction_Pinch([this](float pixels) {
    constexpr float FARTHEST = 10;
    // After the clamp, one report of a pinch moves the camera by at most 10 units either way: 0.3
    // moves it 3 ahead, and -2 counts as -1 and moves it 10 back.
    const float value = Util::GetCalcCamPinchVal(pixels / ScreenWidth(), true) * 0.5f;
    MoveZoom(std::clamp(value, -1.0f, 1.0f) * FARTHEST);
  });
  _tap_action.SetAction_DoubleTap([this](Vec2 point) { OnDoubleTap(point); });
}

// Turns the view in place for the view camera, and otherwise carries the camera around
// _cam_look_pos. The two points give the axis and the angle; move only tells, near the poles,
// which way the drag goes.
void Gallery::tmp_Update_DioramaCamLockon2(Vec2 move, Vec2 previous, Vec2 current) {
  constexpr float POLE = 0.99f;  // it stops before it looks straight up or down
  SceneObject& camera = _cam->Owner();
  const Vec3 way = _cam->ScreenToWorld(Vec3(previous, 1)) - _cam->ScreenToWorld(Vec3(current, 1));
  const Vec3 set_way = UpdateAppSettingCameraSpeed(way);
  if (set_way == Vec3(0)) return;
  const Vec3 seen_way = glm::inverse(camera.Rotation()) * way;
  // In the camera's own axes, a way (x, y, 0) becomes the axis (y, -x, 0) before it is normalized:
  // a sideways way turns around the vertical axis, an upward one around the horizontal.
  const Vec3 axis = UpdateAppSettingCameraVectorReverse(Normalized(glm::cross(seen_way, Vec3(0, 0, 1))));
  // The y of a unit vector from the point to the camera, so 1 is straight above. Past 0.99, about
  // 8 degrees from the pole, a drag that leads further towards it is dropped.
  const float height = Normalized(camera.Position() - _cam_look_pos).y;
  const float upwards = UpdateAppSettingCameraVectorReverse_2D(move).y;
  if ((height > POLE && upwards > 0) || (height < -POLE && upwards < 0)) return;

  if (IsViewCamera()) {
    // A way of 0.1 turns by 18 degrees. The turn is multiplied on the right below because its axis
    // is in the camera's own space.
    const Quat turn = glm::angleAxis(glm::radians(glm::length(seen_way) * 180), axis);
    camera.SetLocalRotation(MathUtil::getZZeroQuaternion(camera.LocalRotation() * turn));
    return _gallery_view_cam->UpdateCamPosRot();
  }
  camera.RotateAround(_cam_look_pos, camera.DirectionToWorld(axis), glm::length(set_way) * 180);
  camera.LookAt(_cam_look_pos);
  camera.SetPosition(_gallery_data->GetLimitPositionForCamera(camera.Position()));
}

void Gallery::Pan(Vec2 previous, Vec2 current) {
  if (Near(previous, current)) return;
  SceneObject& camera = _cam->Owner();
  // Taking both points at this depth makes what lies as far away as the looked-at point keep up
  // with the finger when the speed rate is 1.
  const float distance = glm::distance(camera.Position(), _cam_look_pos);
  const Vec3 way = UpdateAppSettingCameraSpeed(_cam->ScreenToWorld(Vec3(previous, distance)) -
                                               _cam->ScreenToWorld(Vec3(current, distance)));
  camera.SetPosition(camera.Position() + way);
  if (IsViewCamera()) return _gallery_view_cam->UpdateCamPosRot();
  camera.SetPosition(_gallery_data->GetLimitPositionForCamera(camera.Position()));
  // The point moves along with the camera, so the view keeps its direction. Each is limited by
  // itself, so at the edge of the room the gap between them can change.
  _cam_look_pos = _gallery_data->GetLimitPositionForCamera(_cam_look_pos + way);
}

void Gallery::MoveZoom(float distance) {
  SceneObject& camera = _cam->Owner();
  const Vec3 place = camera.Position() + camera.Forward() * distance;
  if (IsViewCamera()) {
    camera.SetPosition(place);
    return _gallery_view_cam->UpdateCamPosRot();
  }
  camera.SetPosition(_gallery_data->GetLimitPositionForCamera(place));
  // It pushes the point that it looks at ahead.
  if (glm::dot(_cam_look_pos - camera.Position(), camera.Forward()) <= 1)
    _cam_look_pos = camera.Position() + camera.Forward();
}

// Seen from outside, the backs of a wall's mouldings would hide the room: the picture begins behind them, but
// not beyond the first thing. Where that isn't known, what is looked at keeps its distance.
void Gallery::LookThroughWalls(std::optional<float> first_thing) {
  constexpr float NEAR = 0.1f, MOULDINGS = 1.5f;
  const Vec3 way = _cam->Owner().Position() - _cam_look_pos;
  const float distance = glm::length(way);
  // This is reset first, so that an early return, or no wall in the way, doesn't leave the near
  // plane of an earlier call.
  _cam->_near = NEAR;
  const auto floor =
      _gallery_data->GetInteriorObjData_fromGalleryObjType(GalleryParam::GalleryObjType::Floor);
  const auto is_looked_at = [this](const Ref<BoxCollider>& area) {
    return area && area->WorldBounds().Contains(_cam_look_pos);
  };
  if (!floor || std::ranges::none_of(floor->GetRayoutAreaList(), is_looked_at)) return;
  // The ray runs from the point out to the camera. With the camera 20 away and a wall hit at 8,
  // the picture begins at 20 - 8 + 1.5 = 13.5, or at the first thing if that is nearer. Without a
  // first thing, hits within 3 units are ignored, which keeps the near plane more than 1.5 before
  // the point.
  for (const RayHit& hit : Physics::RayCastAll({_cam_look_pos, Normalized(way)}, distance,
                                               Project::LayerMask(GalleryItem::LAYER)))
    if (hit.object->IsBelow(*_room_obj) && (first_thing || hit.distance > 2 * MOULDINGS))
      _cam->_near = std::max(_cam->_near,
                             std::min(distance - hit.distance + MOULDINGS, first_thing.value_or(distance)));
}

// ---- The room's picture -----------------------------------------------------------------------

namespace {

// How far back from a point a camera sees all of these corners in a square picture.
float DistanceToSee(const std::vector<Vec3>& corners, Vec3 middle, const Camera& camera) {
  constexpr float PART = 0.92f;
  const float width = std::tan(glm::radians(camera._field_of_view / 2)) * PART;
  const Quat to_camera = glm::inverse(camera.Owner().Rotation());
  float distance = 0;
  for (const Vec3 corner : corners) {
    // Here z is how far a corner lies beyond the middle. With a width of 0.5, a corner at x = 2
    // and z = -1 needs 2 / 0.5 + 1 = 5: nearer corners push the camera back.
    const Vec3 way = to_camera * (corner - middle);
    distance = std::max(distance, std::max(std::abs(way.x), std::abs(way.y)) / width - way.z);
  }
  return distance;
}

}  // namespace

// Borrows the room's own camera and puts back what it changed after the photo. Once the changes
// have begun, nothing may return early, or the room would stay as the photo needed it.
void Gallery::SavePicture(const std::string& edit_date) {
  constexpr int SIZE = 384;
  constexpr float DOWN = 8;        // degrees
  constexpr float NEAREST = 1.8f;  // before that, figures in rooms dissolve
  const std::string path = GalleryService::GetRoomPicturePath(_gallery_slot_id, edit_date);
  std::vector<Vec3> corners;
  for (const Ref<GalleryItem>& item : _gallery_data->GetGalleryItemList())
    if (item->_is_pos_check_ok && item->_bouding_box_col)
      std::ranges::copy(item->_bouding_box_col->WorldCorners(), std::back_inserter(corners));
  if (corners.empty()) return SavedText::Delete(path);  // of the same minute

  ObjActiveBackup red;
  for (const Ref<GalleryItem>& item : _gallery_data->GetGalleryItemList())
    if (!item->_is_pos_check_ok) red.AddBackupAndSetActive(item->Owner(), false);
  Bounds things{corners.front()};
  for (const Vec3 corner : corners) things.Grow(corner);
  SceneObject& camera = _cam->Owner();
  // LookThroughWalls reads _cam_look_pos, so the middle of the things takes its place until the
  // photo is taken.
  const Vec3 place = camera.Position(), looked_at = std::exchange(_cam_look_pos, things.center);
  const Quat rotation = camera.Rotation();
  camera.SetRotation(FromEuler({DOWN, 0, 0}));
  const float field_of_view = _cam->_field_of_view;
  const auto distance = [&] { return DistanceToSee(corners, things.center, *_cam); };
  // Halving the angle moves the camera back, as the lambda reads the new one each time. From 60
  // degrees it can go through 30, 15, 7.5, 3.75 and 1.875 to about 0.94, where it stops even if
  // the things are still too near.
  while (distance() < NEAREST + glm::length(things.extents) && _cam->_field_of_view > 1)
    _cam->_field_of_view /= 2;
  camera.SetPosition(things.center - camera.Forward() * distance());
  float first_thing = distance();
  for (const Vec3 corner : corners)
    first_thing = std::min(first_thing, glm::dot(corner - camera.Position(), camera.Forward()));
  LookThroughWalls(first_thing);
  _gallery_data->SetVisible_LayoutArea(false);
  Util::SaveTextureToApp(TakePhoto(*_cam, SIZE, SIZE), path, 1, false);
  _gallery_data->SetVisible_LayoutArea(_is_layout_area_visible);
  _cam_look_pos = looked_at;
  _cam->_field_of_view = field_of_view;
  camera.SetPosition(place);
  camera.SetRotation(rotation);
  // This comes after the restoring, since the near plane depends on the position and the looked-at
  // point that were just put back.
  LookThroughWalls();
  red.Restore();
}

// ---- Moves of its own -------------------------------------------------------------------------

void Gallery::SetCamLookPos(Ref<GalleryItem> item) {
  if (item) StartTask(LookAtItem(item));
}

// The item may be deleted or moved during the camera's way, so it is tested again afterwards and
// its position is read a second time.
Task Gallery::LookAtItem(Ref<GalleryItem> item) {
  co_await CamUtil::MoveTo_Look_Coroutine(_cam, item->Owner().Position(), 0.25f);
  if (item) ResetCamLookAt(item->Owner().Position());
}

void Gallery::ResetCam() {
  StartTask(MoveBack());
}

Task Gallery::MoveBack() {
  co_await CamUtil::MoveTo_Pos_Look_Coroutine(_cam, _default_cam_pos, _default_cam_look_pos, 0.25f);
  ResetCamLookAt(_default_cam_look_pos);
}

}  // namespace tovrik
