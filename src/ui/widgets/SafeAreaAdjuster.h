// Keeps a UI object clear of notches and rounded screen corners.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

class SafeAreaAdjuster : public Component {
 public:
  void OnStart() override;

  // The sides that keep clear.
  bool left = false;
  bool right = false;
  bool top = false;
  bool bottom = false;

 private:
  ENGINE_DESCRIBE(SafeAreaAdjuster, Component, left, right, top, bottom)
};

}  // namespace tovrik
