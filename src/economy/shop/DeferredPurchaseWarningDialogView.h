// Tells that a purchase arrives as soon as it is paid, in front of everything.
#pragma once

#include "src/ui/ClosableWindow.h"

namespace engine {
class UiLayer;
}

namespace tovrik {

class DeferredPurchaseWarningDialogView : public ClosableWindow {
 public:
  void OnHideCallback() override { Run(_on_close); }

  Action _on_close;

 private:
  ENGINE_DESCRIBE(DeferredPurchaseWarningDialogView, ClosableWindow)
};

// Goes with its dialog.
class DeferredPurchaseWarningDialogViewWithCanvas : public Component {
 public:
  // The callback runs when the user closes it.
  static DeferredPurchaseWarningDialogViewWithCanvas& Create(Action callback);
  void Show() { _deferredPurchaseWarningDialogView->Show(); }

  Ref<UiLayer> _canvas;
  Ref<DeferredPurchaseWarningDialogView> _deferredPurchaseWarningDialogView;

 private:
  ENGINE_DESCRIBE(DeferredPurchaseWarningDialogViewWithCanvas, Component, _canvas,
                  _deferredPurchaseWarningDialogView)
};

}  // namespace tovrik
