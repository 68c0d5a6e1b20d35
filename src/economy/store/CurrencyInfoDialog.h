// What the user must be able to look up about money: his stones, and what one may spend at which age.
#pragma once

#include "src/ui/ClosableWindow.h"

namespace engine {
class RichText;
}

namespace tovrik {

class CurrencyInfoDialog : public ClosableWindow {
 public:
  // The action runs when its close begins.
  virtual void OpenDialog(Action close_func);
  void CloseDialog() { Close(); }

 private:
  ENGINE_DESCRIBE(CurrencyInfoDialog, ClosableWindow)
};

class CurrencyBalanceDialog : public CurrencyInfoDialog {
 public:
  void OpenDialog(Action close_func) override;

  Ref<RichText> _paid_num;
  Ref<RichText> _free_num;
  Ref<RichText> _total_num;

 private:
  ENGINE_DESCRIBE(CurrencyBalanceDialog, CurrencyInfoDialog, _paid_num, _free_num, _total_num)
};

class PurchaseLimitByAgeDialog : public CurrencyInfoDialog {
  ENGINE_DESCRIBE(PurchaseLimitByAgeDialog, CurrencyInfoDialog)
};

// Stands beside the footer, whose menu opens them.
class CurrencyInfoDialogManager : public Component {
 public:
  void OpenCurrencyBalanceDialog() { _currency_balance_dialog->OpenDialog(nullptr); }
  void OpenPurhcaseLimitByAgeDialog() { _purchase_limit_by_age_dialog->OpenDialog(nullptr); }

  Ref<CurrencyBalanceDialog> _currency_balance_dialog;
  Ref<PurchaseLimitByAgeDialog> _purchase_limit_by_age_dialog;

 private:
  ENGINE_DESCRIBE(CurrencyInfoDialogManager, Component, _currency_balance_dialog,
                  _purchase_limit_by_age_dialog)
};

}  // namespace tovrik
