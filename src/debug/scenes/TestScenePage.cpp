/*
 * Hands the scene's camera to the app for its system and footer setup, fades the scene in at the
 * start, and writes the debug report into the log text anew at each update.
 */
#include "src/debug/scenes/TestScenePage.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Camera.h"
#include "engine/ui/Text.h"
#include "src/app/VekApp.h"
#include "src/core/VekDbg.h"

namespace tovrik {

ENGINE_COMPONENT(TestScenePage)

void TestScenePage::OnPreStartFrame() {
  PageBase::OnPreStartFrame();
  // A scene without this camera skips both setups.
  if (!_app_system_camera) return;
  VekApp::Instance().SetupSceneAppSystem(_app_system_camera);
  VekApp::Instance().SetupFooterCamera(_app_system_camera);
}

void TestScenePage::StartFrame() {
  PageBase::StartFrame();
  VekApp::Instance().FadeInScene();
}

void TestScenePage::UpdateFrame() {
  if (_log_text) _log_text->SetText(VekDbg::Instance().GetDebugReportMsg());
}

}  // namespace tovrik
