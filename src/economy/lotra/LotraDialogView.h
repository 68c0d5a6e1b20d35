// What a draw costs: the question whether to pay it, and the notice that there isn't enough.
#pragma once

#include "src/economy/lotra/LotraPage.h"
#include "src/ui/ClosableWindow.h"
#include "src/ui/CostQuestion.h"

namespace engine {
class RichText;
}

namespace tovrik {

class UseItemInfoView;

class LotraDialogView : public CostQuestion {
 public:
  // The action is told how often to draw. It runs once. A tap that was meant for what lay here before the
  // dialog opened answers nothing.
  void OpenDialog(const LotraPage::OnLotraData& request, std::function<void(int count)> action);

  Ref<RichText> _dialog_text;
  Ref<RichText> _box_lotra_warning_text;
  Ref<RichText> _get_item_warning_text;
  Ref<UseItemInfoView> _use_item_info_view;
  Ref<Button> _ok_button;
  Ref<Button> _payment_services_button;

 private:
  void ShowText(const LotraPage::OnLotraData& request);
  // Only the back key closes it before that.
  Task SetButtonActionDelay(std::function<void(int count)> action, int count);

  TaskHandle _arming;

  ENGINE_DESCRIBE(LotraDialogView, CostQuestion, _dialog_text, _box_lotra_warning_text,
                  _get_item_warning_text, _use_item_info_view, _ok_button, _payment_services_button)
};

class LotraShortageDialog : public ClosableWindow {
 public:
  void OpenDialog(const LotraPage::LotraData& lotra, int have_num, int need_num);

  Ref<RichText> _shortage_warning_text;
  Ref<UseItemInfoView> _use_item_info_view;
  Ref<Button> _shop_button;

 private:
  ENGINE_DESCRIBE(LotraShortageDialog, ClosableWindow, _shortage_warning_text, _use_item_info_view,
                  _shop_button)
};

}  // namespace tovrik
