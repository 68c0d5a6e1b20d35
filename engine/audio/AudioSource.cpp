/*
 * Starts voices in the mixer and steers them afterwards. _own plays the component's clip,
 * _one_shots hold the others, and ForEachVoice passes changes on to both. The mixer holds shares
 * of the voices too, so letting go of one here doesn't silence it: it has to be stopped first.
 */
#include "engine/audio/AudioSource.h"

#include "engine/core/ComponentType.h"

namespace engine {

ENGINE_COMPONENT(AudioSource)

template <class Action>
void AudioSource::ForEachVoice(Action&& action) const {
  if (_own) action(*_own);
  for (const auto& voice : _one_shots) action(*voice);
}

void AudioSource::OnEnabled() {
  if (_play_on_creation) Play();
}

void AudioSource::SetClip(std::shared_ptr<AudioClip> clip) {
  // Setting the same clip again leaves it playing.
  if (clip == _clip) return;
  _clip = std::move(clip);
  if (_own) _own->Stop();
  _own.reset();
}

// Written so that "not a number" is silence. Templates may have set the field to anything.
float AudioSource::HeardVolume() const {
  return !_mute && _volume > 0 ? std::min(_volume, 1.0f) : 0;
}

void AudioSource::SetVolume(float volume) {
  _volume = volume > 0 ? std::min(volume, 1.0f) : 0;
  ForEachVoice([&](Voice& voice) { voice.volume = HeardVolume(); });
}

void AudioSource::SetMute(bool mute) {
  _mute = mute;
  ForEachVoice([&](Voice& voice) { voice.volume = HeardVolume(); });
}

void AudioSource::SetLoop(bool loop) {
  _loop = loop;
  if (_own) _own->loop = loop;
}

bool AudioSource::CanSound() const {
  if (IsActiveAndEnabled()) return true;
  Log::Warning("no sound is played: " + Owner().Path() + " is not active");
  return false;
}

void AudioSource::Play() {
  if (!CanSound()) return;
  // Asked before the next line, which clears the pause. That line wakes paused one-shots too, even
  // when the own clip starts anew.
  const bool goes_on = _own && _own->paused && !_own->HasEnded();
  ForEachVoice([](Voice& voice) { voice.paused = false; });
  if (goes_on) return;
  if (_own) _own->Stop();
  _own = _clip ? Mixer::Play(_clip->ToPlay(), HeardVolume(), 1, _loop, _is_filmed) : nullptr;
}

void AudioSource::PlayOneShot(const std::shared_ptr<AudioClip>& clip, float volume) {
  if (!clip || !CanSound()) return;
  // Ended one-shots are swept out here, so the list doesn't grow with each sound played.
  std::erase_if(_one_shots, [](const auto& voice) { return voice->HasEnded(); });
  // The clip's own scale is passed apart from the volume, so SetVolume and SetMute can change the
  // one and keep the other: volume 0.5 and scale 0.4 sound at 0.2.
  _one_shots.push_back(
      Mixer::Play(clip->ToPlay(), HeardVolume(), std::clamp(volume, 0.0f, 1.0f), false, _is_filmed));
}

void AudioSource::Stop() {
  ForEachVoice([](Voice& voice) { voice.Stop(); });
  _own.reset();
  _one_shots.clear();
}

void AudioSource::Pause() {
  ForEachVoice([](Voice& voice) { voice.paused = true; });
}

bool AudioSource::IsPlaying() const {
  bool playing = false;
  // A muted voice counts as playing, a paused one doesn't.
  ForEachVoice([&](const Voice& voice) { playing |= !voice.HasEnded() && !voice.paused; });
  return playing;
}

}  // namespace engine
