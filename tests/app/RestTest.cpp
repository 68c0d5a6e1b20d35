// Frames that would look as the last one aren't drawn. Here they are, and one that looks otherwise is an
// error in the log. `CHECK_REST=1` does so in all tests.
#include "engine/graphics/DrawingRate.h"
#include "engine/ui/ScrollView.h"
#include "tests/app/InEditor.h"

namespace tovrik {
namespace {

class Rest : public Editor {
 protected:
  Rest() { SetChecksRest(true); }
  void Open(const std::string& scene, const std::string& params = "") {
    VekApp::Instance().LoadScene(scene, params);
    WaitForPage(scene);
    app.Wait(3);
  }
};

TEST_F(Rest, MissesNoChangeOnThePages) {
  Open("Home");  // banners that slide
  app.Get<ScrollView>("Content/Top/List").SetNormalizedPosition(Axis::Vertical, 0.5f);
  app.Wait(1);
  app.Tap("Layer/Safe/Search");
  app.Wait(0.5f);
  app.Tap("Search/Keyword/Field");
  app.Type("a");
  app.Wait(1);  // a cursor that blinks
  for (const char* scene : {"shop", "lotra", "figure_select", "album"}) Open(scene);
  Open("gallery", "GALLERY_SLOT_ID=2,GALLERY_BASE_ID=1,PUBLISHED_SLOT_ID=-1");
}

TEST_F(Rest, MissesNoChangeInTheEditor) {
  Edit("EDIT_MODE=ZR_FIGURA2");
  Page().MainCamera()._stage = nullptr;
  app.Wait(1);
  Tap("FigureView/Bottom/Pose");
  const int64_t drawn = DrawnFrames();
  DragBone("R_Hand", {-60, 160});
  EXPECT_GT(DrawnFrames(), drawn);
  Tap("Header/Bar/History/Undo");
}

}  // namespace
}  // namespace tovrik
