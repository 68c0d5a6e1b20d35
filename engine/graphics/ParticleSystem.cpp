/*
 * Emits, moves and draws particles that are kept in world space. Play begins a turn with a burst;
 * after that OnAnimate ages and moves the particles each frame, drops the dead and lets Emit add
 * what the rate has brought. Stop ends only the emitting, while OnDisabled also clears what still
 * flies. Draw turns the particles into squares facing the camera, all in one batch with one
 * texture.
 */
#include "engine/graphics/ParticleSystem.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Engine.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/SpriteRenderer.h"

#include <algorithm>

namespace engine {

ENGINE_COMPONENT(ParticleSystem)

namespace {

// Four corners each make 64000, below the 65536 that 16 bits can tell apart.
constexpr int MOST_IN_ONE_PICTURE = 16000;  // corners are counted with 16 bits
constexpr float GRAVITY = 9.81f;

const std::shared_ptr<Sprite>& SoftSpot() {
  static const auto& spot = *new std::shared_ptr<Sprite>([] {
    constexpr int SIZE = 64;
    auto texture = std::make_shared<Texture>(SIZE, SIZE);
    const std::span<Pixel> pixels = texture->EditPixels();
    for (int i = 0; i < SIZE * SIZE; ++i) {
      const Vec2 from_center = (Vec2(i % SIZE, i / SIZE) + 0.5f) / (SIZE / 2.0f) - 1.0f;
      const float shown = std::clamp(1 - glm::length(from_center), 0.0f, 1.0f);
      // Fades smoothly from the center to the rim: halfway out, shown is 0.5 and the alpha 127.
      pixels[static_cast<size_t>(i)].a = static_cast<uint8_t>(255 * shown * shown * (3 - 2 * shown));
    }
    return Sprite::Of(texture);
  }());
  return spot;
}

}  // namespace

void ParticleSystem::OnEnabled() {
  WorldRenderer::OnEnabled();
  if (_play_on_start) Play();
}

void ParticleSystem::OnDisabled() {
  WorldRenderer::OnDisabled();
  Stop();
  _particles.clear();
}

void ParticleSystem::Play() {
  if (!IsActiveAndEnabled()) return;
  _playing = true;
  _time = _owed = 0;
  Emit(_burst);
}

void ParticleSystem::Stop() {
  _playing = false;
}

void ParticleSystem::Emit(int count) {
  const auto random = [this] { return std::uniform_real_distribution<float>(0, 1)(_random); };
  // With a variation of 0.25, the result lies between 0.75 and 1 times the value.
  const auto varied = [&](float value) { return value * (1 - _variation * random()); };
  // A direction within `spread` degrees of the forward axis, all equally likely.
  const auto direction = [&](float spread) {
    // Equal steps along the axis cut equal areas from a sphere, so picking the cosine evenly
    // favors no direction. A spread of 180 gives -1 to 1, 90 gives 0 to 1, and 0 just 1.
    const float forward = 1 - random() * (1 - std::cos(glm::radians(std::clamp(spread, 0.0f, 180.0f))));
    const float side = std::sqrt(std::max(0.0f, 1 - forward * forward));
    const float around = random() * 6.2831853f;
    return Vec3(side * std::cos(around), side * std::sin(around), forward);
  };
  // May be negative after _most was lowered; the loop then adds nothing.
  const int room = std::clamp(_most, 0, MOST_IN_ONE_PICTURE) - Count();
  const float scale = Owner().Scale().x;
  for (int i = 0; i < std::min(count, room); ++i) {
    // The cube root fills the ball evenly: half the radius holds an eighth of the volume, and
    // cbrt(1/8) is 1/2.
    const Vec3 start = direction(180) * _radius * std::cbrt(random());
    _particles.push_back({Owner().ToWorld(start),
                          Owner().Rotation() * direction(_spread) * varied(_speed) * scale, 0, varied(_life),
                          varied(_size) * scale});
  }
}

void ParticleSystem::OnAnimate() {
  const float passed = Time::Delta();
  for (Particle& particle : _particles) {
    particle.age += passed;
    particle.velocity.y -= GRAVITY * _gravity * passed;
    particle.position += particle.velocity * passed;
  }
  // Before Emit, so that the dead make room for new ones.
  std::erase_if(_particles, [](const Particle& particle) { return particle.age >= particle.life; });
  if (!_playing) return;

  _time += passed;
  // At 30 a second and frames of 0.05 s, 1.5 are owed: one comes now, and the 0.5 left makes it
  // two next time. The limit keeps the number fit for an int after a long pause.
  _owed = std::min(_owed + std::max(_rate, 0.0f) * passed, static_cast<float>(MOST_IN_ONE_PICTURE));
  const float whole = std::floor(_owed);
  _owed -= whole;
  Emit(static_cast<int>(whole));
  if (_time < _duration) return;
  if (!_loop) return Stop();
  // Keeps the excess, 2.3 s of a 1 s turn becoming 0.3, but gives one burst however many turns
  // went by.
  _time = _duration > 0 ? std::fmod(_time, _duration) : 0;
  Emit(_burst);
}

Bounds ParticleSystem::WorldBounds() const {
  std::optional<Bounds> all;
  for (const Particle& particle : _particles)
    Include(all, {particle.position, Vec3(particle.size * std::max(1.0f, _end_size))});
  return all.value_or(Bounds{Owner().Position(), Vec3(0)});
}

void ParticleSystem::AddParts(std::vector<WorldPart>& parts) const {
  if (!_particles.empty()) parts.push_back({this, _material ? _material.get() : &StandardSpriteMaterial()});
}

void ParticleSystem::Draw(const View& view, const WorldPart& part) const {
  const Sprite& sprite = _sprite && _sprite->texture ? *_sprite : *SoftSpot();
  // The first two columns of the camera's matrix are its right and up in the world.
  const Mat4 to_world = glm::inverse(view.view);
  const Vec3 right(to_world[0]);
  const Vec3 up = Vec3(to_world[1]) * (sprite.area.width > 0 ? sprite.area.height / sprite.area.width : 1);
  SpriteBatch batch;
  for (const Particle& particle : _particles) {
    const float part_of_life = particle.age / particle.life;
    const float size = particle.size * Lerp(1, _end_size, part_of_life);
    batch.Add(*sprite.texture, sprite.area, particle.position - (right + up) * size / 2.0f, right * size,
              up * size, Lerp(_color, _end_color, part_of_life));
  }
  Renderer::DrawFlat(view, batch.corners, batch.indices, *part.material, sprite.texture.get());
}

}  // namespace engine
