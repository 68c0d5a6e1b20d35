#include "src/ui/widgets/TouchEffectManager.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Project.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/input/Input.h"

namespace tovrik {

ENGINE_COMPONENT(TouchEffect)
ENGINE_COMPONENT(TouchEffectManager)

namespace {

constexpr float DISTANCE = 3;            // from the camera
constexpr float EFFECT_INTERVAL = 0.1f;  // seconds, while the pointer moves
constexpr float STILL = 0.1f;            // pixels

}  // namespace

// ---- One burst --------------------------------------------------------------------------------

void TouchEffect::Startup(Ref<Camera> camera) {
  _cam = camera;
  _eff->Stop();
}

void TouchEffect::Play() {
  _eff->Stop();
  if (!_cam) return;
  _touchEffectFrame = 0;
  Owner().SetPosition(_cam->ScreenToWorld(Vec3(Input::PointerPosition(), DISTANCE)));
  _eff->Play();
}

bool TouchEffect::IsAlive() const {
  return _eff->IsAlive();
}

void TouchEffect::Step() {
  _touchEffectFrame += Time::Delta();
  if (_touchEffectFrame >= _eff->_duration) _eff->Stop();
}

// ---- All bursts -------------------------------------------------------------------------------

void TouchEffectManager::Clear() {
  for (const Ref<TouchEffect>& effect : _effect_list)
    if (effect) effect->Owner().Destroy();
  _effect_list.clear();
  _eff_index = 0;
}

void TouchEffectManager::Restart(Ref<Camera> camera) {
  _mousePosition = Vec2(0);
  _is_enable_efect = true;  // the last page may have ended while it filmed
  Clear();
  if (_front_camera) _front_camera->Owner().Destroy();
  const uint32_t mask = Project::LayerMask("AppSystem");
  for (Camera* each : Scenes::GetAll<Camera>(true)) each->_culling_mask &= ~mask;
  if (!camera) return;

  // A camera draws its UI layers over its world. The effects are to be seen above both and always of one
  // size, so they have an eye of their own at the same place.
  _front_camera = camera->Owner().AddChild(camera->Owner().Name()).Add<Camera>();
  _front_camera->_clear = engine::Clear::Depth;
  _front_camera->_culling_mask = mask;
  for (const Camera* each : Camera::All())
    _front_camera->_depth = std::max(_front_camera->_depth, each->_depth + 1);

  for (int i = 0; i < MAX_EFFECT; ++i) {
    SceneObject& copy = _effect_template->Owner().Copy(_eff_parent);
    copy.SetActive(true);
    _effect_list.push_back(copy.Get<TouchEffect>());
    _effect_list.back()->Startup(_front_camera);
  }
}

void TouchEffectManager::OnFrame() {
  if (_is_enable_efect && !_effect_list.empty()) {
    if (Input::PointerWentDown()) {
      PlayEffect();
    } else if (Input::PointerIsDown() && glm::distance(Input::PointerPosition(), _mousePosition) > STILL) {
      _delta_time += Time::Delta();
      if (_delta_time > EFFECT_INTERVAL) PlayEffect();
    }
  }
  for (const Ref<TouchEffect>& effect : _effect_list) effect->Step();
}

void TouchEffectManager::PlayEffect() {
  _delta_time = 0;
  _mousePosition = Input::PointerPosition();
  _effect_list[_eff_index]->Play();
  _eff_index = (_eff_index + 1) % _effect_list.size();
}

}  // namespace tovrik
