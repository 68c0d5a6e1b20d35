// Drives the app root. Its object survives scene changes and holds all that is there on every page.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

class VekAppSysObj : public Component {
 public:
  void OnFrame() override;
  void OnAppQuit() override;

  ENGINE_DESCRIBE(VekAppSysObj, Component)
};

}  // namespace tovrik
