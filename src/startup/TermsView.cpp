/*
 * Shows the terms and the privacy policy in a web view and waits for the user's decision. The
 * agree button gives true, the refuse button and the back key false. Whichever comes first ends
 * the wait, hides the view and is returned.
 */
#include "src/startup/TermsView.h"

#include "engine/core/Answer.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "platform/WebView.h"
#include "src/app/VekApp.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/VekWebView.h"

namespace tovrik {

ENGINE_COMPONENT(TermsView)

TaskOf<bool> TermsView::Ask() {
  const Answer<bool> agrees;
  Owner().SetActive(true);
  const auto show = [this](std::string (VekApp::*address)() const) {
    return [this, address](bool is_chosen) {
      // The tab that is switched off calls this as well, and must not load its page.
      if (is_chosen) _page->LoadURL((VekApp::Instance().*address)(), true);
    };
  };
  Util::SetToggleAct(_terms_tab, show(&VekApp::GetTermsURL));
  Util::SetToggleAct(_privacy_tab, show(&VekApp::GetPrivacyPolicyURL));
  Util::SetButtonAct(_agree_button, agrees.Gives(true));
  Util::SetButtonAct(_refuse_button, agrees.Gives(false), DEFAULT_SE::CANCEL);
  VekApp::Instance().AndroidBackBtnMgr().AddBackBtnAct(agrees.Gives(false), Owner());
  _page->Init();
  _agree_button->SetInteractable(false);
  const std::string terms = VekApp::Instance().GetTermsURL();
  // Added before the first LoadURL, so that its end isn't missed. An address that goes on after
  // that of the terms counts too. Once on, the button stays on, also on the other tab.
  _page->_web_view_object->Loaded.Add([this, terms](const std::string& url) {
    if (url.starts_with(terms)) _agree_button->SetInteractable(true);
  });
  _page->Show();
  _page->LoadURL(terms, true);
  co_await agrees;
  _page->Hide();
  Owner().SetActive(false);
  co_return *agrees;
}

}  // namespace tovrik
