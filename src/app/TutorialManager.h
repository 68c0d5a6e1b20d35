// The scripted tutorial.
#pragma once

#include <vector>

namespace tovrik {

struct TutorialPartial;

namespace Tutorial {

class TutorialManager {
 public:
  // -1 when the main tutorial is finished.
  void Startup(int /*start_id*/, const std::vector<TutorialPartial>& /*partials*/) {}
  bool IsTutorialPlaying() const { return false; }
  bool IsTutorialMainPlaying() const { return false; }
};

}  // namespace Tutorial

}  // namespace tovrik
