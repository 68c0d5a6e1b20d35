// What the small scenes have in common in which developers try out one thing each. Open them with
// `./run --debug --scene NAME`; their names are those of the files in assets/Debug/Scenes.
#pragma once

#include "src/app/PageBase.h"

namespace engine {
class TextGraphic;
}

namespace tovrik {

class TestScenePage : public PageBase {
 public:
  void OnPreStartFrame() override;
  void StartFrame() override;
  void UpdateFrame() override;

 private:
  Ref<Camera> _app_system_camera;  // where the main camera looks into the world
  Ref<TextGraphic> _log_text;      // the end of the app's log; may be none

  ENGINE_DESCRIBE(TestScenePage, PageBase, _app_system_camera, _log_text)
};

}  // namespace tovrik
