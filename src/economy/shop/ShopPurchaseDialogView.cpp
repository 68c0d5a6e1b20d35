/*
 * Fills one dialog for two kinds of offer, those of the shop and those of the exchange. Each
 * public OpenDialog first calls the private one, which resets all shared parts to a plain state,
 * and then writes its own text and costs over that. On OK the dialog closes and hands the row to
 * the callback its page has set; the purchase itself happens there. Since the same dialog is
 * opened again and again, whatever one variant changes must be reset in the private OpenDialog.
 */
#include "src/economy/shop/ShopPurchaseDialogView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/app/VekApp.h"
#include "src/content/MDataMgr.h"
#include "src/core/FilledText.h"
#include "src/core/ItemParam.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilText.h"
#include "src/economy/shop/ShopItemSetInfo.h"
#include "src/economy/shop/ShopOffer.h"
#include "src/economy/shop/ShopPictures.h"
#include "src/economy/shop/WarningTovrikDialog.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/net/UtilStone.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/WebviewDialogView.h"
#include "src/ui/widgets/UseItemInfoView.h"

namespace tovrik {

ENGINE_COMPONENT(ShopPurchaseDialogView)

void ShopPurchaseDialogView::OpenDialog(const std::shared_ptr<ApiShopMgr::ShopDataModel>& offer) {
  const auto row = offer->model;
  // Must come before ShowMoney, which hides and shows parts that this call resets. The lambda
  // keeps the row by its shared pointer, so it is still there when OK is tapped, and it reads the
  // callback only then.
  OpenDialog(row->thumbnail_image_id, row->item_json, [this, row] {
    if (_on_shop_purchase) _on_shop_purchase(row);
  });
  const std::string name = MDataMgr::Instance().GetTextString(row->name_id);
  if (row->pay_type == MShopModel::PayType::RealMoney)
    ShowMoney(*row, name);
  else
    ShowStones(*row, name);
}

void ShopPurchaseDialogView::OpenDialog(const std::shared_ptr<ApiExchangeShopMgr::ShopDataModel>& offer) {
  const auto row = offer->model;
  OpenDialog(row->thumbnail_image_id, row->item_json, [this, row] {
    if (_on_exchange_purchase) _on_exchange_purchase(row);
  });
  // An offer without data on what it is paid with gets an empty item, so the lines below need no
  // special case.
  const ResponseItemData money = offer->use_item_data ? *offer->use_item_data : ResponseItemData();
  _confirmation_text->SetText(FilledText("purchase_dialog_item_text",
                                         {{"#STONE_NAME#", ShopOffer::NameOf(money)},
                                          {"#USE_NUM#", Util::WithSeparators(row->price)},
                                          {"#ITEM_NAME#", MDataMgr::Instance().GetTextString(row->name_id)}})
                                  ->text);
  _use_item_info_view->SetItemIcon(money.item_type, money.item_id, money.item_id_param1,
                                   money.item_id_param2);
  // Puts what the user has beside what the offer costs.
  _use_item_info_view->SetItemValue(money.num, row->price);
}

// What all offers have in common, with all that only some have left out.
void ShopPurchaseDialogView::OpenDialog(int thumbnail_image_id, const std::string& item_json,
                                        Action purchase) {
  ClosableWindow::Show();
  Util::SetButtonAct(  // only Cancel looks cancelled
      _mask, [this] { Close(); }, DEFAULT_SE::CANCEL);
  // A picture still loading for the offer before would otherwise arrive late and replace the new
  // one.
  _loading.Stop();
  _loading = StartTask(ShopPictures::ShowThumbnail(_item_image, thumbnail_image_id));
  Util::SetButtonAct(_ok_button, [this, purchase = std::move(purchase)] {
    // Closing starts before the purchase, which may open other dialogs.
    HideAnim();
    purchase();
  });
  // From here on the traces of an earlier ShowMoney are undone: a pending payment had swapped the
  // OK button, and the two law buttons were on. Without this an offer for stones could open with
  // no way to confirm it.
  _ok_button->Owner().SetActive(true);
  _ok_button_invalid_object->SetActive(false);
  _pendingPurchaseObject->SetActive(false);
  _low1Button->Owner().SetActive(false);
  _low2Button->Owner().SetActive(false);
  _use_item_info_view->Show();
  _warning_tovrik_button->Owner().SetActive(IsExistFigure(item_json));
  Util::SetButtonAct(_warning_tovrik_button, [this] { _warning_tovrik_dialog->OpenDialog(false); });
}

// Reads the item list of the row and stops at the first figure. A list without one, or an empty
// one, hides the warning button.
bool ShopPurchaseDialogView::IsExistFigure(const std::string& item_json) {
  return std::ranges::any_of(ShopItemSetInfo::ReadItems(item_json),
                             [](const auto& item) { return item.item_type == ItemType::Figure; });
}

// Changes the plain state for payment through the store: no stone balance, but the two buttons for
// the legal pages. The price is the text from ShopOffer::GetPriceText, not the number in the row.
void ShopPurchaseDialogView::ShowMoney(const MShopModel& row, const std::string& name) {
  _confirmation_text->SetText(
      FilledText("purchase_dialog_real_money_text",
                 {{"#PRODUCT_NAME#", name}, {"#PRICE#", ShopOffer::GetPriceText(row)}})
          ->text);
  _use_item_info_view->Hide();
  _low1Button->Owner().SetActive(true);
  _low2Button->Owner().SetActive(true);
  const VekApp& app = VekApp::Instance();
  Util::SetButtonAct(_low1Button, [address = app.GetSpecifiedCommercialTransactionLawURL()] {
    Prefab::WebviewDialogView::OpenPage(address);
  });
  Util::SetButtonAct(_low2Button, [address = app.GetPayMentServicesActLawURL()] {
    Prefab::WebviewDialogView::OpenPage(address);
  });
  const auto& pending = UserData::Instance().IDataMgr().IPurchaseInfo().pending_shop_id_list;
  const bool is_pending = std::ranges::find(pending, row.shop_item_id) != pending.end();
  _ok_button->Owner().SetActive(!is_pending);
  _ok_button_invalid_object->SetActive(is_pending);
  _pendingPurchaseObject->SetActive(is_pending);
}

// Names the whole price first and then, on a new line, how it divides into paid and free stones.
// Both numbers come from GetUseStoneNum, and the placeholder #FREE_STONE_NAME# takes a number too.
void ShopPurchaseDialogView::ShowStones(const MShopModel& row, const std::string& name) {
  const Util::StoneNum used = Util::GetUseStoneNum(row.price);
  _confirmation_text->SetText(
      FilledText("purchase_dialog_item_text", {{"#STONE_NAME#", GetTextData("ヴェルモアストーン")->text},
                                               {"#USE_NUM#", Util::WithSeparators(row.price)},
                                               {"#ITEM_NAME#", name}})
          ->text +
      "\n" +
      FilledText("purchase_dialog_stone_text", {{"#PAID_STONE_NUM#", Util::WithSeparators(used.paid)},
                                                {"#FREE_STONE_NAME#", Util::WithSeparators(used.free)}})
          ->text);
  _use_item_info_view->SetItemIcon(ItemType::Stone, 1, 0, 0);
  // The balance is the user's total, set against the full price.
  _use_item_info_view->SetItemValue(UserData::Instance().IDataMgr().IUserCurrency().TotalCurrency(),
                                    row.price);
}

}  // namespace tovrik
