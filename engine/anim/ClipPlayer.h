// Plays single clips on its object.
#pragma once

#include "engine/anim/ClipRun.h"

namespace engine {

// The plain way, without states. What it played last stays as it was left.
class ClipPlayer : public Component {
 public:
  // From the start, whether it is playing or not. Without a name the first clip. Does nothing while the
  // object or the player is off.
  void Play(const std::string& clip = "");
  void Stop() { _playing = false; }
  // Shows the start of what it plays, or of the first clip; a playing one goes on from there.
  void Rewind();
  // Until the end of the clip, or until the player or its object is switched off.
  bool IsPlaying() const { return _playing; }

  void AddClip(std::shared_ptr<AnimationClip> clip) { _clips.push_back(std::move(clip)); }

  void OnEnabled() override;
  void OnAnimate() override;
  void OnDisabled() override { Stop(); }

 private:
  std::vector<std::shared_ptr<AnimationClip>> _clips;
  bool _plays_on_activation = true;
  ClipRun _run;
  bool _playing = false;

  ENGINE_DESCRIBE(ClipPlayer, Component, _clips, _plays_on_activation, Play, Stop, Rewind)
};

}  // namespace engine
