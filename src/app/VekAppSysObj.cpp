#include "src/app/VekAppSysObj.h"

#include "engine/core/ComponentType.h"
#include "src/app/VekApp.h"

namespace tovrik {

ENGINE_COMPONENT(VekAppSysObj)

void VekAppSysObj::OnFrame() {
  Singleton<VekApp>::Instance().Update();
}

void VekAppSysObj::OnAppQuit() {
  Singleton<VekApp>::Instance().ReleaseCurlConnection();
}

}  // namespace tovrik
