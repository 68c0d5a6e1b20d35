/*
 * Plays one clip at a time: Play starts a new ClipRun, and OnAnimate advances it, shows the pose
 * and raises the events, in that order.
 */
#include "engine/anim/ClipPlayer.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Engine.h"

#include <algorithm>

namespace engine {

ENGINE_COMPONENT(ClipPlayer)

void ClipPlayer::Play(const std::string& clip) {
  if (!IsActiveAndEnabled()) return;
  const auto found = std::ranges::find_if(
      _clips, [&](const auto& each) { return each && (clip.empty() || each->Name() == clip); });
  if (found == _clips.end())
    return Log::Warning("the clip player of " + Owner().Path() + " has no clip " + clip);
  _run = ClipRun(Owner(), *found, 0);
  _playing = true;
}

void ClipPlayer::Rewind() {
  const bool was_playing = _playing;
  Play(_run.Clip() ? _run.Clip()->Name() : "");
  // Play has set the flag; a stopped player shows the start but stays stopped.
  _playing = was_playing;
  const ClipRun run = _run;
  run.Apply();
}

void ClipPlayer::OnEnabled() {
  if (!_plays_on_activation || _clips.empty()) return;
  Play();
  const ClipRun run = _run;
  run.Apply();
}

void ClipPlayer::OnAnimate() {
  if (!_playing) return;
  _run.Advance(Time::Delta(), 1);
  const ClipRun run = _run;
  // Cleared before the events are raised, so that one which calls Play again keeps the player
  // going.
  if (!run.Clip()->loop && run.NormalisedTime() >= 1) _playing = false;
  run.Apply();
  RaiseEvents(*this, run.DueEvents());
}

}  // namespace engine
