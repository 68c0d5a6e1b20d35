/*
 * Fetches the pending purchases, lists them in a dialog and cleans up after it. The controller's
 * Show starts a coroutine that waits for the reply, makes the dialog, fills it and then waits
 * until it is gone. Closing runs the other way: a button hides the dialog, OnHideCallback calls
 * the host's OnClose, and the controller destroys the object, which ends the wait.
 */
#include "src/economy/store/DeferredPurchaseListDialog.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "src/content/EconomyTables.h"
#include "src/core/AppRoot.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/util/TimeUtil.h"
#include "src/economy/store/ShopItemName.h"
#include "src/net/SendMessage.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(DeferredPurchaseListItem)
ENGINE_COMPONENT(DeferredPurchaseListDialog)

void DeferredPurchaseListItem::SetData(const std::string& name, const JapanTime& date) {
  _itemNameText->SetText(name);
  // 08:00 in Japan reads 23:00 of the day before on a device set to UTC.
  _dateText->SetText(TimeUtil::ToDeviceTime(date).Format("yyyy-MM-dd HH:mm:ss"));
}

// ---- The dialog -------------------------------------------------------------------------------

void DeferredPurchaseListDialog::Init(Host<IDeferredPurchaseListDialog> host) {
  _interfaceObject = host;
  for (const Ref<Button>& button : {_maskButton, _backButton})
    Util::SetButtonAct(button, [this] {
      if (_interfaceObject) _interfaceObject->OnButtonDown();
      HideAnim();
    });
}

void DeferredPurchaseListDialog::SetData(const std::vector<ItemData>& purchases) {
  MShopModelMgr rows;
  rows.Load();
  for (const ItemData& purchase : purchases) {
    // Rows are added and none are cleared, so a dialog takes one call of SetData.
    SceneObject& row = _listObject->Owner().Copy(_scrollRect->_content);
    row.Get<DeferredPurchaseListItem>()->SetData(ShopItemName(rows, purchase.shop_item_id), purchase.date);
    row.SetActive(true);
  }
  _noneObject->SetActive(purchases.empty());
}

void DeferredPurchaseListDialog::OnHideCallback() {
  if (_interfaceObject) _interfaceObject->OnClose();
}

// ---- Its controller ---------------------------------------------------------------------------

std::shared_ptr<DeferredPurchaseListDialogCtrl> DeferredPurchaseListDialogCtrl::Create() {
  return std::make_shared<DeferredPurchaseListDialogCtrl>();
}

void DeferredPurchaseListDialogCtrl::Show() {
  // The coroutine holds a shared pointer to the controller, which so lives on when the caller lets
  // go of it.
  CoroutineHandler::StartStaticCoroutine(ShowUntilClosed(shared_from_this()));
}

Task DeferredPurchaseListDialogCtrl::ShowUntilClosed(std::shared_ptr<DeferredPurchaseListDialogCtrl> list) {
  const auto reply = co_await SendMessage<WebApi_ApiInAppPurchaseGetPending>({});
  Ref<DeferredPurchaseListDialog>& dialog = list->_deferredPurchaseListDialog;
  dialog = Resources::Load<Template>("Prefabs/DeferredPurchaseListDialog")
               ->Instantiate<DeferredPurchaseListDialog>(AppRoot::Get().DialogParent());
  dialog->Init(*list);
  dialog->SetData(reply.item_data_list);
  dialog->Show();
  // Returning earlier would let go of the controller, which may have no other owner, while the
  // dialog still needs it to close.
  co_await Until{[&dialog] { return !dialog; }};
}

void DeferredPurchaseListDialogCtrl::Close() {
  if (_deferredPurchaseListDialog) _deferredPurchaseListDialog->Owner().Destroy();
}

}  // namespace tovrik
