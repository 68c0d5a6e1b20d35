// Keeps the user's fingers off while something loads.
#pragma once

#include "src/core/AppRoot.h"

namespace tovrik {

// Shows the light loading panel as long as it lives: a task that is stopped takes it along.
class LightLoadingPanel {
 public:
  LightLoadingPanel() { AppRoot::Get().ShowLightLoadingPanel(); }
  ~LightLoadingPanel() { AppRoot::Get().HideLightLoadingPanel(); }
  LightLoadingPanel(const LightLoadingPanel&) = delete;
  LightLoadingPanel& operator=(const LightLoadingPanel&) = delete;
};

}  // namespace tovrik
