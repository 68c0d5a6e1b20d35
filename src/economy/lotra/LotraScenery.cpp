/*
 * Animates the scenery around a draw: turning parts, a shared glow colour, a camera that suits
 * tall screens, and an object that reacts to the gauge. The components don't call each other. The
 * glow is repainted when its fields change or it is enabled, while the others work frame by frame,
 * camera and gauge effect in the late step.
 */
#include "src/economy/lotra/LotraScenery.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Engine.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/ModelRenderer.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/ui/Image.h"

#include <cmath>

namespace tovrik {

ENGINE_COMPONENT(LotraReactorRotater)
ENGINE_COMPONENT(LotraGlow)
ENGINE_COMPONENT(LotraViewAngle)
ENGINE_COMPONENT(LotraChargeEffect)

void LotraReactorRotater::OnEnabled() {
  Owner().SetRotation(NO_ROTATION);
}

void LotraReactorRotater::OnFrame() {
  Owner().Rotate(Vec3(rotateX, rotateY, rotateZ) * Time::Delta());
}

// ---- Colours ----------------------------------------------------------------------------------

namespace {

Color Rainbow(float turn) {
  // Each channel swings between 0.1 and 1, a third of a turn apart. At 0 red is 1 while green and
  // blue are 0.325; at 1 the same colour returns, so a looping turn has no jump.
  const auto channel = [turn](float at) { return 0.55f + 0.45f * std::cos(6.2831853f * (turn - at)); };
  return {channel(0), channel(1 / 3.0f), channel(2 / 3.0f), 1};
}

void Paint(WorldRenderer& renderer, Color color) {
  if (auto* sprite = dynamic_cast<SpriteRenderer*>(&renderer)) {
    sprite->_color = color.WithAlpha(sprite->_color.a);
  } else if (auto* particles = dynamic_cast<ParticleSystem*>(&renderer)) {
    particles->_color = color.WithAlpha(particles->_color.a);
    // Both ends of a particle's life are tinted, or it would drift back to its old colour.
    particles->_end_color = color.WithAlpha(particles->_end_color.a);
  } else if (auto* model = dynamic_cast<ModelRenderer*>(&renderer)) {
    for (const auto& material : model->OwnMaterials())
      if (material && material->Name().starts_with("Lamp")) material->SetColor("_color", color);
  }
}

}  // namespace

void LotraGlow::OnFieldsChanged() {
  const Color color = Lerp(_color, Rainbow(_turn), _rainbow);
  for (const Ref<Light>& light : _lights) light->_color = color;
  for (const Ref<WorldRenderer>& renderer : _renderers) Paint(*renderer, color);
  for (const Ref<Image>& image : _images) image->SetColor(color.WithAlpha(image->Alpha()));
  if (_backdrop) _backdrop->SetColor("_glow_color", color);
}

// ---- Camera and gauge -------------------------------------------------------------------------

void LotraViewAngle::OnLateFrame() {
  const Ref<Camera> camera = Get<Camera>();
  const Vec2 size = camera->PixelSize();
  // A screen of 1080 by 2400 gives 1.25, which widens an angle of 30 to about 37 degrees. The
  // factor applies to the tangent, since the visible height grows with that and not with the
  // angle. Wider screens are held at 1 and keep the angle.
  const float higher = std::max(size.y / size.x * 9 / 16, 1.0f);
  camera->_field_of_view = 2 * glm::degrees(std::atan(std::tan(glm::radians(_angle) / 2) * higher));
}

void LotraChargeEffect::OnLateFrame() {
  // A hidden gauge counts as empty, whatever its last fill was.
  const float amount = _gauge->Owner().IsActive() ? _gauge->FillAmount() : 0;
  if (_light) _light->_intensity = amount * _light_intensity;
  if (_particles) _particles->_rate = amount * _rate;
  Owner().SetLocalScale(Vec3(Lerp(1, _full_scale, amount)));
  // Wrapped before it becomes a float, which would grow too coarse for smooth shaking after a long
  // run.
  const auto time = static_cast<float>(std::fmod(Time::Now(), 1000)) * 40;
  // The square keeps the shaking faint at first: half a gauge gives a quarter of it. The position
  // is replaced and not added to, so an empty gauge puts the object back at its local origin.
  Owner().SetLocalPosition(Vec3(std::sin(time), std::sin(time * 1.37f), 0) * (_shake * amount * amount));
}

}  // namespace tovrik
