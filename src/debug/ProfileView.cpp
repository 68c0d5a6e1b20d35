/*
 * Counts frames and their unscaled time, and about twice a second writes the mean rate: 31 frames
 * in 0.52 s give "60 fps".
 */
#include "src/debug/ProfileView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Text.h"

namespace tovrik {

ENGINE_COMPONENT(ProfileView)

void ProfileView::OnFrame() {
  ++_frames;
  _seconds += Time::UnscaledDelta();
  if (_seconds < 0.5f) return;
  _text->SetText(std::to_string(std::lround(_frames / static_cast<double>(_seconds))) + " fps");
  _frames = 0;
  _seconds = 0;
}

}  // namespace tovrik
