#include "src/startup/AccountChoiceView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/app/VekApp.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(AccountChoiceView)

void AccountChoiceView::Ask() {
  Util::SetButtonAct(_new_button, [] { VekApp::Instance().LoadScene("download"); });
  Util::SetButtonAct(_transfer_button, [] {
    VekApp::Instance().LoadScene("download", std::string(PARAM).append("=").append(TRANSFER));
  });
  Show();
}

}  // namespace tovrik
