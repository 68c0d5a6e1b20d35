#include "engine/core/ComponentType.h"
#include "src/app/PageBase.h"
#include "src/app/VekApp.h"

namespace tovrik {

// Stands in for a page that the app doesn't have yet, and says so.
class MissingPage : public PageBase {
 public:
  void StartFrame() override {
    PageBase::StartFrame();
    VekApp::Instance().FadeInScene();
  }

  ENGINE_DESCRIBE(MissingPage, PageBase)
};
ENGINE_COMPONENT(MissingPage)

}  // namespace tovrik
