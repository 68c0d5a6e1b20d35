/*
 * Hands engine events on to the app root: a frame runs Update, quitting runs
 * ReleaseCurlConnection.
 */
#include "src/app/VekAppSysObj.h"

#include "engine/core/ComponentType.h"
#include "src/app/VekApp.h"

namespace tovrik {

ENGINE_COMPONENT(VekAppSysObj)

void VekAppSysObj::OnFrame() {
  VekApp::Instance().Update();
}

void VekAppSysObj::OnAppQuit() {
  VekApp::Instance().ReleaseCurlConnection();
}

}  // namespace tovrik
