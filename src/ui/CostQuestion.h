// A question whose "yes" costs stones, points, keys, tickets, or something else that the user has.
#pragma once

#include "src/ui/ClosableWindow.h"

namespace tovrik {

// Nobody says "yes" to it by tapping on: it takes touches only after fingers have rested for longer than for
// other windows. The device's own store does the same.
class CostQuestion : public ClosableWindow {
 public:
  void OnEnabled() override;

 private:
  ENGINE_DESCRIBE(CostQuestion, ClosableWindow)
};

}  // namespace tovrik
