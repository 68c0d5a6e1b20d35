#include "src/app/NewsDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/app/VekApp.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(NewsDialog)

Task NewsDialog::Startup(Action close_action, std::shared_ptr<NewsData> /*news_data*/) {
  const Ref<NewsDialog> dialog = *this;
  const Action end = [dialog] {
    if (dialog) dialog->_is_end = true;
  };
  Util::SetButtonAct(_mask, end, DEFAULT_SE::CANCEL);
  Util::SetButtonAct(_close_button, end, DEFAULT_SE::CANCEL);
  Owner().SetActive(true);
  VekApp::Instance().AndroidBackBtnMgr().AddBackBtnAct(end, Owner());
  co_await Until{[dialog] { return !dialog || dialog->_is_end; }};
  if (dialog) Run(close_action);
}

}  // namespace tovrik
