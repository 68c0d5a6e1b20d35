/*
 * Passes a common button's action, label and state on to the button and the text it refers to.
 */
#include "src/ui/widgets/CmnButton.h"

#include "engine/core/ComponentType.h"
#include "src/content/MDataMgr.h"
#include "src/core/Localization.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(CmnButton)

void CmnButton::SetButtonAct(Action act, DEFAULT_SE se_id) {
  Util::SetButtonAct(_button, std::move(act), se_id);
}

void CmnButton::ChangeButtonTextByKey(const std::string& key) {
  // Until the table is set up, the label keeps the text it has; the call is not made up for later.
  if (LocalizationTableStringManager::IsSetup())
    LocalizationTableStringManager::Instance().SetText(_button_text, key);
}

void CmnButton::ChangeButtonTextByTextId(int text_id) {
  MDataMgr::Instance().SetText(_button_text, text_id);
}

void CmnButton::SetInteractable(bool is_interactable) {
  if (_button) _button->SetInteractable(is_interactable);
}

}  // namespace tovrik
