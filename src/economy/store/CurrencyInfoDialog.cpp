/*
 * Opens the windows about money. The balance window fills in its numbers and then goes through the
 * base OpenDialog, which sets what runs at the close, shows the window and gives the close button
 * its sound.
 */
#include "src/economy/store/CurrencyInfoDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilText.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/ui/ControlSound.h"

namespace tovrik {

ENGINE_COMPONENT(CurrencyInfoDialog)
ENGINE_COMPONENT(CurrencyBalanceDialog)
ENGINE_COMPONENT(PurchaseLimitByAgeDialog)
ENGINE_COMPONENT(CurrencyInfoDialogManager)

void CurrencyInfoDialog::OpenDialog(Action close_func) {
  SetHideAnimFunc(std::move(close_func));
  Show();
  ControlSound::Set({_close_button}, DEFAULT_SE::OK);
}

void CurrencyBalanceDialog::OpenDialog(Action close_func) {
  // The numbers are read once at the opening, so a change while the window is open shows only at
  // the next.
  const IUserCurrency& stones = UserData::Instance().IDataMgr().IUserCurrency();
  const std::string unit = GetTextData("個")->text;
  _paid_num->SetText(Util::WithSeparators(stones.paid_currency) + unit);
  _free_num->SetText(Util::WithSeparators(stones.free_currency) + unit);
  _total_num->SetText(Util::WithSeparators(stones.TotalCurrency()) + unit);
  CurrencyInfoDialog::OpenDialog(std::move(close_func));
}

}  // namespace tovrik
