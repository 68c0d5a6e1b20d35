/*
 * Hands an address to the desktop together with a fallback, which builds a new dialog from its
 * template to show the address. Each dialog destroys itself once hidden, so the reference from
 * ShowAddress must not be kept beyond that.
 */
#include "src/ui/BrowserDialog.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/input/Clipboard.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiLayer.h"
#include "platform/Desktop.h"
#include "src/core/AppRoot.h"
#include "src/core/util/UtilObject.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(BrowserDialog)

void BrowserDialog::OpenWebPage(const std::string& url) {
  platform::Desktop::OpenWebPage(url, [url] { ShowAddress(url); });
}

BrowserDialog& BrowserDialog::ShowAddress(const std::string& url) {
  auto& dialog = Resources::Load<Template>("Prefabs/BrowserDialog")->Instantiate<BrowserDialog>();
  Util::PutInFront(*dialog.Get<UiLayer>());
  dialog._address->SetText(url);
  // Copying leaves the dialog open. The address is captured by value, as this runs long after
  // ShowAddress has returned.
  Util::SetButtonAct(dialog._copy_button, [url] {
    Clipboard::SetText(url);
    AppRoot::Get().ShowInfoPopup("コピーしました。");
  });
  dialog.Show();
  return dialog;
}

void BrowserDialog::OnHideCallback() {
  Owner().Destroy();
}

}  // namespace tovrik
