// Pages in a window that is wider than a tablet.
#include "engine/core/Scene.h"
#include "engine/graphics/Renderer.h"
#include "engine/ui/DisabledLook.h"
#include "engine/ui/Slider.h"
#include "tests/app/InSampleWorld.h"

namespace tovrik {
namespace {

class WideWindow : public InSampleWorld {
 protected:
  template <class Control>
  void CheckWidths() {
    constexpr float TABLET = 960;
    for (const Control* control : Scenes::GetAll<Control>())
      EXPECT_LE(control->Owner().Rect().Width(), TABLET) << control->Owner().Path();
  }
};

TEST_F(WideWindow, StretchesNoButtonOrGauge) {
  Open("album");
  Renderer::SetScreenSize(1280, 800);
  for (const char* page : {"Home", "figure_select", "diorama_select", "world_select", "lotra", "mission"}) {
    Open(page);
    app.Wait(1);
    CheckWidths<DisabledLook>();  // all buttons with a face
    CheckWidths<Slider>();
    app.TakePicture(std::string("wide-") + page);
  }
}

}  // namespace
}  // namespace tovrik
