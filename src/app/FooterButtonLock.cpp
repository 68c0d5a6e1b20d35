/*
 * Covers a button with a lock that can be tapped by switching its own object on, and uncovers it
 * by switching that off.
 */
#include "src/app/FooterButtonLock.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(FooterButtonLock)

void FooterButtonLock::ShowLock(Action action) {
  Owner().SetActive(true);
  Util::SetButtonAct(_button, std::move(action));
}

void FooterButtonLock::HideLock() {
  Owner().SetActive(false);
}

}  // namespace tovrik
