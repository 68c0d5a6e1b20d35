// Simple particles: sparks, dust, the answer to a touch.
#pragma once

#include "engine/graphics/WorldRenderer.h"

#include <random>

namespace engine {

// Small pictures that fly out of the object, facing the camera. They live in the world: moving the object
// moves only where new ones start. Hidden or destroyed, the system loses them.
class ParticleSystem : public WorldRenderer {
 public:
  void Play();  // from the beginning; those that still fly go on
  void Stop();  // no new ones
  bool IsPlaying() const { return _playing; }
  bool IsAlive() const { return _playing || !_particles.empty(); }
  int Count() const { return static_cast<int>(_particles.size()); }

  void OnEnabled() override;
  void OnDisabled() override;
  void OnAnimate() override;

  Bounds WorldBounds() const override;
  void AddParts(std::vector<WorldPart>& parts) const override;
  void Draw(const View& view, const WorldPart& part) const override;
  void AddAppearance(Appearance& all) const override {
    if (!_particles.empty()) all.AddUnknown();
  }

  bool _play_on_start = true;
  float _duration = 1;  // how long new ones come
  bool _loop = false;
  float _rate = 0;  // new ones a second
  int _burst = 0;   // at once, at the beginning of each turn
  int _most = 500;  // that fly at the same time

  float _life = 1;
  float _speed = 1;
  float _size = 0.1f;
  float _variation = 0;  // 0..1: by how much of their value life, speed and size may be less
  float _radius = 0;     // of the ball that they start in
  float _spread = 180;   // degrees around the forward axis; 180: in all directions
  float _gravity = 0;    // 1: as everything falls
  Color _color;
  Color _end_color{1, 1, 1, 0};  // reached at the end of life, as is:
  float _end_size = 1;           // times the size at the start

  std::shared_ptr<Sprite> _sprite;      // none: a soft spot
  std::shared_ptr<Material> _material;  // none: as sprites

  ENGINE_DESCRIBE(ParticleSystem, WorldRenderer, _play_on_start, _duration, _loop, _rate, _burst, _most,
                  _life, _speed, _size, _variation, _radius, _spread, _gravity, _color, _end_color, _end_size,
                  _sprite, _material, Play, Stop)

 private:
  struct Particle {
    Vec3 position;
    Vec3 velocity;
    float age;
    float life;
    float size;
  };
  void Emit(int count);

  std::vector<Particle> _particles;
  bool _playing = false;
  float _time = 0;  // in this turn
  float _owed = 0;  // parts of a particle that the rate has brought so far
  std::minstd_rand _random;
};

}  // namespace engine
