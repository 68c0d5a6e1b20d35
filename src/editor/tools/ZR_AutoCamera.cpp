/*
 * Plays camera animations, called works, on a rig that the main camera follows. CreateCamera makes
 * the rig and ChangeAutoCameraPattern, which needs it, starts the first work. While a work plays,
 * its clip's events leave requests in CameraWorkAnimationEvent; OnLateFrame applies them to
 * target, lens and fades and then clears them. CameraSyncEx puts the camera at the rig's eye, or
 * nearer where a wall is in the way. OnFrame goes on to the next work and target, and Delete ends
 * the fades and destroys the rig.
 */
#include "src/editor/tools/ZR_AutoCamera.h"

#include "engine/anim/Animator.h"
#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/graphics/CameraEffect.h"
#include "engine/graphics/ModelRenderer.h"
#include "engine/physics/Physics.h"
#include "engine/ui/UiLayer.h"
#include "src/core/VekDbg.h"
#include "src/editor/CaptureManager.h"
#include "src/editor/EditPage.h"
#include "src/editor/EditPage_Sub_DioramaEdit.h"
#include "src/figure/ZRBoneObj.h"

#include <random>
#include <sstream>

namespace tovrik {

ENGINE_COMPONENT(CameraWorkAnimationEvent)
ENGINE_COMPONENT(CameraSyncEx)
ENGINE_COMPONENT(ZR_AutoCamera)

// ---- The rig ----------------------------------------------------------------------------------

CameraWorkAnimationEvent::TimedValue CameraWorkAnimationEvent::Read(const std::string& timed) {
  // "0.5 2" is a value of 0.5 reached in 2 s. Without a second number the seconds stay 0, and the
  // value is there at once.
  TimedValue read;
  std::istringstream(timed) >> read.value >> read.seconds;
  return read;
}

// An empty field means that the clip asked for nothing, which differs from asking for 0 or off.
void CameraWorkAnimationEvent::ResetInfo() {
  _change_target_bone_name.reset();
  _focus_bone_name.reset();
  _fade_param.reset();
  _change_depth_of_field.reset();
  for (auto& value : _dof_values) value.reset();
  _cross_fade_seconds.reset();
  _camera_pos_adjustment.reset();
  _is_end_animation = false;
}

void CameraSyncEx::SetPosDistanceAdjustment(bool is_on, Ref<SceneObject> base, float distance) {
  // An empty base is what turns the adjustment off in OnFollow.
  _base = is_on && distance > 0 ? base : nullptr;
  _distance = distance;
}

void CameraSyncEx::OnFollow() {
  if (!_camera) return;
  constexpr float PART = 0.6f;
  Vec3 place = _eye->Position();
  if (_base && _distance * PART >= 1)
    place = _base->Position() + Normalized(place - _base->Position()) * _distance * PART;
  SceneObject& camera = _camera->Owner();
  camera.SetPosition(KeepBeforeWalls(place));
  camera.LookAt(_look->Position());
  _camera->_field_of_view = _field_of_view;
  const Ref<DepthOfField> lens = camera.Get<DepthOfField>();
  // This is the depth along the view, not the straight distance: a point 4 ahead and 3 to the side
  // is in focus at 4, not 5.
  if (_sharp && lens)
    lens->_focus_distance = glm::dot(_sharp->Position() - camera.Position(), camera.Forward());
}

// Broad, so that it stays before a row of bars as before a wall, and that it gives way early.
Vec3 CameraSyncEx::KeepBeforeWalls(Vec3 place) {
  constexpr Vec3 EYE{0.3f, 0.02f, 0.3f};
  constexpr float NEAREST = 0.6f, SPEED = 6;
  const Vec3 from = _look->Position(), way = place - from;
  const float distance = glm::length(way);
  if (distance <= NEAREST) return place;
  const Vec3 direction = way / distance;
  const Solid eye = Solid::FromBox(glm::translate(Mat4(1), from), Vec3(0), EYE);
  // Each hit shortens the reach for the walls that follow, so the nearest one decides, whatever
  // their order.
  float reach = distance;
  for (const Ref<MeshCollider>& wall : _walls) {
    const std::optional<float> hit = wall ? wall->Hit(eye, direction, reach) : std::nullopt;
    if (hit && *hit > 0) reach = *hit;  // what the figure stands in doesn't count
  }
  // With the eye 3 away, a wall at 1.2 gives 0.4 of the way; one at 0.3 gives 0.2, since the
  // camera comes no nearer than 0.6.
  const float part = std::max(reach, NEAREST) / distance;
  // The first frame of a work takes its part at once, as there is nothing to ease from. Later ones
  // close a share of the gap: 12% in a frame of 0.02 s.
  _part = _part ? Lerp(*_part, part, std::min(1.0f, SPEED * Time::Delta())) : part;
  return from + way * *_part;
}

void CameraSyncEx::SetWalls(const SceneObject& base) {
  for (const MeshRenderer* model : base.GetAllBelow<MeshRenderer>()) {
    if (!model->_mesh) continue;
    MeshCollider& wall = model->Owner().Add<MeshCollider>();
    wall.SetEnabled(false);  // nobody else is to run into it
    wall.SetMesh(model->_mesh);
    _walls.emplace_back(wall);
  }
}

// The colliders were added to the base's objects, not to the rig, so they would stay there when
// the rig goes. Those that went with the base are skipped.
void CameraSyncEx::OnDestroyed() {
  for (const Ref<MeshCollider>& wall : _walls)
    if (wall) SceneObject::DestroyComponent(*wall);
}

// ---- The player -------------------------------------------------------------------------------

template <class T>
static void Shuffle(std::vector<T>& list) {
  static std::mt19937 random{std::random_device{}()};
  std::ranges::shuffle(list, random);
}

// There must be at least one target: the works index the list and count round by its size.
void ZR_AutoCamera::CreateCamera(EditPage& page, std::vector<Ref<ZRObj>> targets) {
  _edit_page = page;
  _targets = std::move(targets);
  Shuffle(_targets);
  for (const Ref<ZRObj>& obj : page.Sub()._zr_diorama->_zr_obj_list)
    obj->InitBoundsBoxCollider();  // around its present pose
  _target_index = 0;
  _is_end = _is_shutter_end = _is_pause = false;
  _dof_tracks = {};
  for (UiLayer* layer : Owner().GetAllBelow<UiLayer>(true)) layer->_camera = page._ui_camera;
  UiLayer::Of(_dark->Owner())->_camera = page.MainCamera();  // so that films have it
  _rig = Resources::Load<Template>(RIG)->Instantiate(Owner());
  if (const Ref<ZRObj> base = page.Sub()._zr_diorama->_zr_bg)
    _rig->Get<CameraSyncEx>()->SetWalls(base->Owner());
}

// Without a rig IsPlaying is false and the frame methods return at once. The tasks are stopped as
// well, because they would go on by themselves.
void ZR_AutoCamera::Delete() {
  EndAutoCameraFade();
  _cross_fade_task.Stop();
  _cross_fade->Owner().SetActive(false);
  if (_rig) _rig->Destroy();
  _rig = nullptr;
}

void ZR_AutoCamera::ChangeAutoCameraPattern(const MAutoCameraModel& pattern) {
  _works = SplitNames(pattern.auto_camera_animation_param);
  Shuffle(_works);
  _work_index = 0;
  PlayAutoCameraAnimation();
}

std::shared_ptr<AnimationClip> ZR_AutoCamera::ClipOf(const std::string& work) const {
  const AnimatorLayer& layer = _rig->Get<Animator>()->Controller()->layers.front();
  const int index = layer.IndexOf(work);
  return index < 0 ? nullptr : layer.states[static_cast<size_t>(index)].clip;
}

// Names without a clip add nothing. The sum is cut, not rounded: 2.6 and 3.7 seconds give 6.
int ZR_AutoCamera::GetAnimationSec(const MAutoCameraModel& pattern) const {
  float seconds = 0;
  for (const std::string& work : SplitNames(pattern.auto_camera_animation_param))
    if (const auto clip = ClipOf(work)) seconds += clip->length;
  return static_cast<int>(seconds);
}

void ZR_AutoCamera::PlayAutoCameraAnimation() {
  const Ref<CameraSyncEx> sync = _rig->Get<CameraSyncEx>();
  sync->_camera = _edit_page->MainCamera();
  sync->SetPosDistanceAdjustment(false, nullptr, 0);
  _rig->Get<CameraWorkAnimationEvent>()->ResetInfo();
  _cross_fade_seconds.reset();
  sync->BeginWork();
  _is_work_over = false;
  // The dark is still on if the work before faded out, so this one fades in, in the same time.
  if (_dark->Owner().IsActiveSelf()) {
    _fade_task.Stop();
    _fade_task = StartTask(AutoCameraFade(0, _fade_seconds));
  }
  // A target that has gone leaves the rig where the last one put it.
  if (const Ref<ZRObj> figure = _targets[_target_index])
    MoveTo(*figure, figure->_bone_root ? *figure->_bone_root : figure->Owner());
  if (!_works.empty() && !_rig->Get<Animator>()->Play(_works[_work_index]))
    Log::Warning("the automatic camera has no work \"" + _works[_work_index] + "\"");
}

void ZR_AutoCamera::MoveTo(const ZRObj& figure, const SceneObject& target) {
  // A head may be the highest or lowest of a figure that lies or bows; nobody wants to see its eye alone.
  constexpr float SMALLEST = 0.05f, SMALLEST_PART = 0.4f, STEEP = 0.7f;
  _rig->SetPosition(target.Position());
  // The forward direction has to rise more than about 44 degrees for this.
  const bool looks_up = target.Forward().y > STEEP;  // who lies on the back is seen from the feet
  Vec3 heading = looks_up ? -target.Up() : target.Forward();
  heading.y = 0;
  // A heading that was straight up or down has no level part left; the rig then keeps its
  // rotation.
  if (Normalized(heading) != Vec3(0)) _rig->SetRotation(LookRotation(heading));
  if (figure._bounds_box_col) {
    const Bounds box = figure._bounds_box_col->WorldBounds();
    const Vec3 size = box.Size();
    // For a figure 1.6 high with its target at 0.9 the height above, 0.7, wins over 0.4 * 1.6 =
    // 0.64. If it lies, with its top 0.1 above the target, 0.64 wins.
    _rig->SetLocalScale(Vec3(std::max(
        {SMALLEST, SMALLEST_PART * std::max({size.x, size.y, size.z}), box.Max().y - target.Position().y})));
  }
  if (looks_up && figure._bone_root != &target) {
    // A face that looks up is seen from above, and its middle isn't over the neck.
    constexpr float MIDDLE = 0.4f;
    // A level unit vector plus the upward one points up at 45 degrees.
    _rig->SetRotation(LookRotation(Normalized(heading) + Vec3(0, 1, 0)));
    _rig->SetPosition(target.Position() + (target.Up() - _rig->Up()) * MIDDLE * _rig->Scale().y);
  }
  // This tests the eye's way in the world, so the rig must have its place, rotation and scale by
  // now.
  TurnToFreeSide(figure);
  _far_distance = GetMostFarDistance(target.Parent() ? *target.Parent() : target);
}

// Whether anything but the figure and the base stands there.
static bool IsHidden(const ZRObj& figure, Vec3 from, Vec3 eye, float breadth) {
  const Vec3 way = eye - from;
  const auto hits = Physics::BoxCast(from, Vec3(breadth), NO_ROTATION, Normalized(way), glm::length(way));
  return std::ranges::any_of(hits, [&](const ColliderHit& hit) {
    const Ref<ZRObj> obj = hit.object->GetAbove<ZRObj>();
    if (!obj || obj.Get() == &figure || obj->IsZRType_BG() || hit.collider == obj->_select_col) return false;
    return obj->_mhd_list.empty() || hit.collider != obj->_bounds_box_col;  // its pieces tell more exactly
  });
}

// Works show a figure from its front. Where somebody faces it, or a thing stands there, they go as little to
// the side as it takes.
void ZR_AutoCamera::TurnToFreeSide(const ZRObj& figure) {
  constexpr float BREADTH = 0.12f;
  const auto clip = _works.empty() ? nullptr : ClipOf(_works[_work_index]);
  if (!clip) return;
  const CameraSyncEx& sync = *_rig->Get<CameraSyncEx>();
  // Kept relative to the rig, the samples can be tested at each turn without running the clip
  // again.
  std::vector<std::pair<Vec3, Vec3>> way;  // of the eye, and what it looks at, as seen from the rig
  for (const float time : {0.05f, 0.2f, 0.35f, 0.5f, 0.65f, 0.8f, 0.95f}) {
    ClipRun(*_rig, clip, time).Apply();
    way.emplace_back(_rig->ToLocal(sync._eye->Position()), _rig->ToLocal(sync._look->Position()));
  }
  // Sampling has moved the rig's parts, so they go back to the animator's present time.
  ClipRun(*_rig, clip, _rig->Get<Animator>()->NormalisedTime()).Apply();

  const Quat front = _rig->Rotation();
  Quat best = front;
  // One more than can be hidden, so that the front, tried first, is taken as the best to begin
  // with.
  std::ptrdiff_t least = std::ssize(way) + 1;
  // Small turns come first and a tie doesn't replace the best: with 3 hidden at 0 and 1 at both 30
  // and -30, 30 stays unless a later turn has none.
  for (const float turn : {0, 30, -30, 60, -60, 90, -90, 120, -120, 150, -150, 180}) {
    _rig->SetRotation(FromEuler({0, turn, 0}) * front);
    const auto hidden = std::ranges::count_if(way, [&](const auto& at) {
      return IsHidden(figure, _rig->ToWorld(at.second), _rig->ToWorld(at.first), BREADTH * _rig->Scale().y);
    });
    if (hidden < least) best = _rig->Rotation();
    least = std::min(least, hidden);
    if (least == 0) break;
  }
  _rig->SetRotation(best);
}

// The square of the farthest bone's distance.
float ZR_AutoCamera::GetMostFarDistance(const SceneObject& base) {
  // Without bones this stays 0, and the position adjustment then never turns on.
  float farthest = 0;
  const std::vector<ZRBoneObj*> bones = base.GetAllBelow<ZRBoneObj>();
  if (bones.empty()) VekDbg::LogError("「Transform」が見つかりませんでした");
  for (const ZRBoneObj* bone : bones) {
    const Vec3 way = bone->Owner().Position() - base.Position();
    farthest = std::max(farthest, glm::dot(way, way));
  }
  return farthest;
}

// OnPause needs the rig, so it is called just while one exists.
void ZR_AutoCamera::SetShutterEnd() {
  _is_shutter_end = IsPlaying();
  if (_is_shutter_end) OnPause(true);  // at once, or a fade would be in the photo
}

void ZR_AutoCamera::OnPause(bool is_pause) {
  _is_pause = is_pause;
  if (is_pause) EndAutoCameraFade();  // photos are taken then
  _rig->Get<Animator>()->SetSpeed(is_pause ? 0.0f : 1.0f);
}

// The next work begins before the animators have their turn, so that the camera never shows the old one's
// place beside the new target.
void ZR_AutoCamera::OnFrame() {
  if (!_rig || _is_pause) return;
  // A work ends when its clip is through, or earlier if an event asked for it in the frame before.
  if (_is_work_over || _rig->Get<Animator>()->NormalisedTime() >= 1) NextWork();
}

void ZR_AutoCamera::OnLateFrame() {
  if (!_rig || _is_pause) return;
  CameraWorkAnimationEvent& event = *_rig->Get<CameraWorkAnimationEvent>();
  ApplyRequests(event);
  UpdateTimeDepthOfFieldParam();
  event.ResetInfo();
}

void ZR_AutoCamera::NextWork() {
  CaptureManager& capture = *_edit_page->_capture_manager;
  // A recording ends with the last work of the list, and the player stays paused on it.
  if (capture.IsCaptureRecoding() && _work_index + 1 >= _works.size()) {
    capture.StopCapture();
    return OnPause(true);
  }
  const bool is_round_over = _target_index + 1 == _targets.size();
  if (is_round_over && capture.IsCaptureRecoding()) _cross_fade_seconds.reset();
  if (_cross_fade_seconds) {
    // This starts before the switch, since the task begins by drawing what the camera shows of the
    // old work.
    _cross_fade_task.Stop();
    _cross_fade_task = StartTask(CrossFadeTextureCoroutine2(*_cross_fade_seconds));
  }
  // Targets and works advance separately: 2 targets and 3 works give six different pairs before
  // the first comes again.
  _target_index = (_target_index + 1) % _targets.size();
  if (!_works.empty()) _work_index = (_work_index + 1) % _works.size();
  PlayAutoCameraAnimation();
}

void ZR_AutoCamera::ApplyRequests(CameraWorkAnimationEvent& event) {
  EditLens& lens = _edit_page->Sub()._lens;
  // The target comes first, because MoveTo sets the scale that the focus distance below is
  // multiplied by.
  if (event._change_target_bone_name && _targets[_target_index]) {
    const ZRObj& target = *_targets[_target_index];
    const Ref<ZRBoneObj> bone = target.GetZRBoneObj_fromBody(*event._change_target_bone_name);
    MoveTo(target, bone ? bone->Owner() : target.Owner());
  }
  _is_work_over = event._is_end_animation;
  if (event._change_depth_of_field) lens.SetEnableDepthOfField(*event._change_depth_of_field);
  for (size_t i = 0; i < DOF_VALUES.size(); ++i) {
    if (!event._dof_values[i]) continue;
    lens.SetEnableDepthOfField(true);
    _dof_tracks[i] = {.to = *event._dof_values[i], .from = lens.GetDofParam().*DOF_VALUES[i]};
    // Focus distances are parts of the figure's height too: 1.5 at a scale of 0.8 is 1.2 in the
    // scene.
    if (DOF_VALUES[i] == &DOFParam::focusDistance) _dof_tracks[i]->to.value *= _rig->Scale().y;
  }
  if (event._focus_bone_name && _targets[_target_index]) {
    lens.SetEnableDepthOfField(true);
    const Ref<ZRBoneObj> bone = _targets[_target_index]->GetZRBoneObj_fromBody(*event._focus_bone_name);
    _rig->Get<CameraSyncEx>()->_sharp = bone ? Ref(bone->Owner()) : _rig->Find("Look");
  }
  if (event.IsFade()) {
    _fade_seconds = *event._fade_param;
    _fade_task.Stop();
    _fade_task = StartTask(AutoCameraFade(1, _fade_seconds));
  }
  // Kept here until the work ends, as the event is cleared in this very frame.
  if (event._cross_fade_seconds) _cross_fade_seconds = event._cross_fade_seconds;
  if (!event._camera_pos_adjustment) return;
  const Ref<CameraSyncEx> sync = _rig->Get<CameraSyncEx>();
  const Vec3 way = sync->_eye->Position() - _rig->Position();
  // Both sides are squares. It is judged once, at the moment of the request, not in each frame.
  const bool is_too_near = glm::dot(way, way) < _far_distance;
  sync->SetPosDistanceAdjustment(*event._camera_pos_adjustment && is_too_near, _rig, _far_distance);
}

void ZR_AutoCamera::UpdateTimeDepthOfFieldParam() {
  DOFParam param = _edit_page->GetDOFParam();
  bool is_changed = false;
  for (size_t i = 0; i < DOF_VALUES.size(); ++i) {
    std::optional<DofTrack>& track = _dof_tracks[i];
    if (!track) continue;
    track->elapsed += Time::Delta();
    const bool is_there = track->elapsed >= track->to.seconds;
    // From 2 to 4 in 2 s, the value is 2.5 after half a second. A track of 0 seconds is there at
    // once and so isn't divided by.
    param.*DOF_VALUES[i] =
        is_there ? track->to.value : Lerp(track->from, track->to.value, track->elapsed / track->to.seconds);
    if (is_there) track.reset();
    is_changed = true;
  }
  // With no track running the lens isn't written to, so its settings stay as they are.
  if (is_changed) _edit_page->Sub()._lens.SetDOFParam(param);
}

Task ZR_AutoCamera::AutoCameraFade(float alpha, float seconds) {
  // A fade that takes over from another goes on from its present darkness, without a jump.
  const float from = _dark->Owner().IsActiveSelf() ? _dark->Alpha() : 0;
  _dark->Owner().SetActive(true);
  for (float elapsed = 0; elapsed < seconds; elapsed += Time::Delta()) {
    _dark->SetAlpha(Lerp(from, alpha, elapsed / seconds));
    co_await NextFrame{};
  }
  // The loop ends before it has set the exact end value. After a fade out the dark stays active,
  // by which the next work knows that it has to fade in.
  _dark->SetAlpha(alpha);
  _dark->Owner().SetActive(alpha > 0);
}

void ZR_AutoCamera::EndAutoCameraFade() {
  // Stopped halfway, the task would leave the dark on the screen, so it is hidden here.
  _fade_task.Stop();
  _dark->Owner().SetActive(false);
}

Task ZR_AutoCamera::CrossFadeTextureCoroutine2(float seconds) {
  Camera& camera = _edit_page->MainCamera();
  const Vec2 size = camera.PixelSize();
  const auto picture = std::make_shared<RenderTarget>(static_cast<int>(size.x), static_cast<int>(size.y));
  if (Renderer::IsRunning()) Renderer::Draw(camera, picture.get());
  _cross_fade->SetTexture(Texture::Of(picture));
  _cross_fade->Owner().SetActive(true);
  for (float elapsed = 0; elapsed < seconds; elapsed += Time::Delta()) {
    // The old picture lies over the new work, which is already running, and thins out from 1
    // towards 0.
    _cross_fade->SetAlpha(1 - elapsed / seconds);
    co_await NextFrame{};
  }
  _cross_fade->Owner().SetActive(false);
  _cross_fade->SetTexture(nullptr);
}

}  // namespace tovrik
