// The purchases that the user still has to pay for.
#pragma once

#include "src/core/Host.h"
#include "src/net/WebApi_Shop.h"
#include "src/ui/AnimEndBehaviour.h"

namespace engine {
class Button;
class RichText;
class ScrollView;
}  // namespace engine

namespace tovrik {

class DeferredPurchaseListItem : public Component {
 public:
  void SetData(const std::string& name, const JapanTime& date);

  Ref<RichText> _itemNameText;
  Ref<RichText> _dateText;

 private:
  ENGINE_DESCRIBE(DeferredPurchaseListItem, Component, _itemNameText, _dateText)
};

class DeferredPurchaseListDialog : public AnimEndBehaviour {
 public:
  using ItemData = WebApi_ApiInAppPurchaseGetPending::ItemData;
  // What the dialog tells its owner. OnButtonDown comes from the two buttons before the hiding
  // starts, OnClose from OnHideCallback.
  struct IDeferredPurchaseListDialog {
    virtual ~IDeferredPurchaseListDialog() = default;
    virtual void OnButtonDown() = 0;
    virtual void OnClose() = 0;
  };

  void Init(Host<IDeferredPurchaseListDialog> host);
  void SetData(const std::vector<ItemData>& purchases);
  // Hides without OnButtonDown, so an owner hears of the back key only through OnClose.
  void OnBackKey() override { HideAnim(); }
  void OnHideCallback() override;

  Ref<ScrollView> _scrollRect;
  Ref<DeferredPurchaseListItem> _listObject;  // what rows are copied from
  Ref<SceneObject> _noneObject;
  Ref<Button> _maskButton;
  Ref<Button> _backButton;

 private:
  // Set by Init and tested before use: without a host the dialog still hides, but nobody is told
  // to destroy it.
  Host<IDeferredPurchaseListDialog> _interfaceObject;

  ENGINE_DESCRIBE(DeferredPurchaseListDialog, AnimEndBehaviour, _scrollRect, _listObject, _noneObject,
                  _maskButton, _backButton)
};

// Fetches the list and shows it once.
class DeferredPurchaseListDialogCtrl : public DeferredPurchaseListDialog::IDeferredPurchaseListDialog,
                                       public std::enable_shared_from_this<DeferredPurchaseListDialogCtrl> {
 public:
  // Show calls shared_from_this, which throws std::bad_weak_ptr unless a shared pointer owns the
  // object, as it does for one made here.
  static std::shared_ptr<DeferredPurchaseListDialogCtrl> Create();
  void Show();
  void Close();
  void OnButtonDown() override {}
  void OnClose() override { Close(); }

 private:
  static Task ShowUntilClosed(std::shared_ptr<DeferredPurchaseListDialogCtrl> list);

  // Empty until the reply has come, and again once the dialog is destroyed, which is what the
  // coroutine waits for.
  Ref<DeferredPurchaseListDialog> _deferredPurchaseListDialog;
};

}  // namespace tovrik
