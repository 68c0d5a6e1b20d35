// Whose works lie on this device, and whose progress in missions.
#pragma once

#include "src/core/Basics.h"

namespace tovrik {

class WorkOwner {
 public:
  // After the login. When it is another account than before, the user chooses whether the works come along to
  // it. Those that don't are put away, and come back with their account; missions, unsaved work, how lists
  // are filtered and sorted, the usage log, and what counts as seen always are. Whoever has read one of these
  // files before reads it anew.
  static Task Settle();

  // Works that were put away, and may belong to an account that nobody can return to. Those that are taken
  // along after all are in free slots after the next start.
  static bool IsAnythingLeft();
  static void TakeAlongWhatWasLeft();
};

}  // namespace tovrik
