// Plays sounds.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/audio/Mixer.h"
#include "engine/core/Component.h"

namespace engine {

// Plays its own clip, and any number of others once beside it. Everything stops when the component is
// switched off or destroyed.
class AudioSource : public Component {
 public:
  const std::shared_ptr<AudioClip>& Clip() const { return _clip; }
  // Another clip than before ends what the own one plays.
  void SetClip(std::shared_ptr<AudioClip> clip);
  float Volume() const { return _volume; }
  void SetVolume(float volume);  // held in 0..1; one-shots follow it too
  bool IsLooping() const { return _loop; }
  void SetLoop(bool loop);
  bool IsMuted() const { return _mute; }
  void SetMute(bool mute);  // goes on unheard
  // Whether films have what it plays from now on.
  void SetFilmed(bool is_filmed) { _is_filmed = is_filmed; }
  // Plays by itself whenever it is switched on, the first time included.
  void SetPlayOnCreation(bool play) { _play_on_creation = play; }

  // From the start, or on from where it was paused. Without a clip nothing happens.
  void Play();
  void PlayOneShot(const std::shared_ptr<AudioClip>& clip, float volume = 1);
  void Stop();   // one-shots too
  void Pause();  // one-shots too
  bool IsPlaying() const;

  void OnEnabled() override;
  void OnDisabled() override { Stop(); }

 private:
  bool CanSound() const;  // or a log line
  float HeardVolume() const;
  template <class Action>
  void ForEachVoice(Action&& action) const;

  std::shared_ptr<AudioClip> _clip;
  float _volume = 1;
  bool _loop = false;
  bool _mute = false;
  bool _play_on_creation = false;
  bool _is_filmed = true;

  std::shared_ptr<Voice> _own;
  std::vector<std::shared_ptr<Voice>> _one_shots;

  ENGINE_DESCRIBE(AudioSource, Component, _clip, _volume, _loop, _mute, _play_on_creation, Play, Stop, Pause)
};

}  // namespace engine
