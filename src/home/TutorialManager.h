// The scripted tutorial.
#pragma once

#include "engine/data/Json.h"

#include <vector>

namespace tovrik {

// A part of the tutorial that belongs to one feature; pushed by the server.
struct TutorialPartial {
  int tutorial_partial_id = 0;
  int partial_category = 0;
  BOOST_DESCRIBE_CLASS(TutorialPartial, (), (tutorial_partial_id, partial_category), (), ())
};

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
