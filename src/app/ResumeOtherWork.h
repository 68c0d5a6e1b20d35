// Unsaved work that a failure has led away from, and that nobody has asked for yet.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

// For a page whose own work would take its place. It comes to light to ask, but for its controls. True: the
// user goes on with that work, and another page comes.
TaskOf<bool> ResumeOtherWork(Ref<SceneObject> controls);

}  // namespace tovrik
