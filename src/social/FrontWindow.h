// Windows in front of all else, for one use.
#pragma once

#include "engine/assets/Resources.h"
#include "engine/core/Template.h"
#include "engine/ui/UiLayer.h"
#include "src/core/util/UtilObject.h"
#include "src/ui/ClosableWindow.h"

namespace tovrik {

// Its template has a layer on top, which goes with the window once that is closed.
class FrontWindow : public ClosableWindow {
 public:
  void OnHideCallback() override { Owner().GetAbove<UiLayer>()->Owner().Destroy(); }

  // Still hidden.
  template <std::derived_from<FrontWindow> Window>
  static Window& Create(const char* template_path) {
    UiLayer& layer = Resources::Load<Template>(template_path)->Instantiate<UiLayer>();
    Util::PutInFront(layer);
    return *layer.Owner().GetBelow<Window>(true);
  }

 private:
  ENGINE_DESCRIBE(FrontWindow, ClosableWindow)
};

}  // namespace tovrik
