/*
 * Makes a message box from a prefab, fills it and shows it. The mask, the close button and the
 * back button lead to the same Close, which destroys the box; Tell waits for just that.
 */
#include "src/ui/DoneDialog.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiLayer.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilObject.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(DoneDialog)

DoneDialog& DoneDialog::Show(const std::string& text, Action close_callback) {
  auto& made = Resources::Load<Template>("Prefabs/DoneDialog")->Instantiate<DoneDialog>();
  Util::PutInFront(*made.Get<UiLayer>());
  made._closeCallback = std::move(close_callback);
  // The reference is to the component itself, not to a local, so it outlives this call.
  for (const Ref<Button>& button : {made._maskButton, made._closeButton})
    Util::SetButtonAct(button, [&made] { made.Close(); });
  made._text->SetText(text);
  made.Owner().SetActive(true);
  AndroidBackButtonMgr::Instance().AddBackBtnAct([&made] { made.Close(); }, made.Owner());
  return made;
}

Task DoneDialog::Tell(bool is_successful, std::string text) {
  const Ref<DoneDialog> made = Show(GetTextData(text)->text, nullptr);
  // Set before the first wait, right after Show. Show alone leaves both marks as the prefab has
  // them.
  made->_doneObject->SetActive(is_successful);
  made->_failedObject->SetActive(!is_successful);
  // The reference turns empty once the box is destroyed.
  co_await Until{[&made] { return !made; }};
}

void DoneDialog::Close() {
  Owner().Destroy();  // first, so that it goes whatever the callback does
  Run(_closeCallback);
}

}  // namespace tovrik
