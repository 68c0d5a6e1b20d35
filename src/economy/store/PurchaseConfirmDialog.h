// Tells what was bought and has arrived.
#pragma once

#include "src/core/Host.h"
#include "src/ui/AnimEndBehaviour.h"

namespace engine {
class Button;
class RichText;
class UiLayer;
}  // namespace engine

namespace tovrik {

class PurchaseConfirmDialog : public AnimEndBehaviour {
 public:
  struct IPurchaseConfirmDialog {
    virtual ~IPurchaseConfirmDialog() = default;
    virtual void OnClose() = 0;
  };

  void Init(Host<IPurchaseConfirmDialog> host);
  void OnBackKey() override { HideAnim(); }
  void OnHideCallback() override;

  Ref<Button> _maskButton;
  Ref<Button> _ok_button;
  Ref<RichText> _text;

 private:
  Host<IPurchaseConfirmDialog> _interfaceObject;

  ENGINE_DESCRIBE(PurchaseConfirmDialog, AnimEndBehaviour, _maskButton, _ok_button, _text)
};

// The same in front of every page, for one showing.
class PurchaseConfirmDialogWithCanvas : public Component,
                                        public PurchaseConfirmDialog::IPurchaseConfirmDialog {
 public:
  // The callback runs when it has closed.
  static PurchaseConfirmDialogWithCanvas& Create(Action end_callback);
  void SetStoreItemIdList(const std::vector<int>& shop_item_ids);
  void SetText(const std::string& text);
  void Show() { _purchaseConfirmDialog->Show(); }
  void OnClose() override;

  Ref<UiLayer> _canvas;
  Ref<PurchaseConfirmDialog> _purchaseConfirmDialog;

 private:
  Action _endCallback;

  ENGINE_DESCRIBE(PurchaseConfirmDialogWithCanvas, Component, _canvas, _purchaseConfirmDialog)
};

}  // namespace tovrik
