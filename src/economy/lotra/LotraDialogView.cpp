/*
 * Fills the two windows around paying for a draw: the question whether to pay, and the notice that
 * too little is there. Both take the first entry of use_item_data as the payment and show the
 * owned number against the needed one through ShowUse. The question opens with dead buttons that a
 * short task arms; confirming then closes the window and hands the count to the caller's action.
 * The notice leads to the shop shelf that fits the payment.
 */
#include "src/economy/lotra/LotraDialogView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "src/app/VekApp.h"
#include "src/content/MDataMgr.h"
#include "src/core/FilledText.h"
#include "src/core/ItemParam.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilText.h"
#include "src/economy/shop/ShopOffer.h"
#include "src/economy/shop/ShopPage.h"
#include "src/net/UtilStone.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/WebviewDialogView.h"
#include "src/ui/widgets/UseItemInfoView.h"

namespace tovrik {

ENGINE_COMPONENT(LotraDialogView)
ENGINE_COMPONENT(LotraShortageDialog)

namespace {

void ShowUse(UseItemInfoView& view, const ResponseItemData& item, int owned, int used) {
  view.SetItemIcon(item.item_type, item.item_id, item.item_id_param1, item.item_id_param2);
  view.SetItemValue(owned, used);
}

}  // namespace

void LotraDialogView::OpenDialog(const LotraPage::OnLotraData& request,
                                 std::function<void(int count)> action) {
  // use_item_data must hold at least one entry, since front() has no answer for an empty list.
  const ResponseItemData& payment = request.data->use_item_data.front();
  VekDbg::LogFormat("use_item_type = {0} use_item_id = {1} use_item_id_param1 = {2} use_item_id_param2 = {3}",
                    {std::to_string(payment.item_type), std::to_string(payment.item_id),
                     std::to_string(payment.item_id_param1), std::to_string(payment.item_id_param2)});
  ShowText(request);
  ShowUse(*_use_item_info_view, payment, ShopOffer::OwnedNum(payment), request.need_num);
  // A free draw has nothing to compare, so the numbers filled in above are hidden.
  _use_item_info_view->Owner().SetActive(request.need_num > 0);
  // With a box_max_num of 10, a box draw of 3 shows the warning and a draw of 10 doesn't.
  const bool has_box_warning = request.data->IsBox() && request.lotraCount != request.data->box_max_num;
  _box_lotra_warning_text->Owner().SetActive(has_box_warning);
  FilledText("box_lotra_warning_text", {{"#VALUE#", request.data->box_max_num}})
      ->Apply_ToUI(_box_lotra_warning_text);
  GetTextData("get_item_warning_present_box_text")->Apply_ToUI(_get_item_warning_text);
  Util::SetButtonAct(_payment_services_button, [] {
    Prefab::WebviewDialogView::OpenPage(VekApp::Instance().GetSpecifiedCommercialTransactionLawURL());
  });
  Show();
  // This also drops the handlers of an earlier opening, which still hold its action and count.
  for (const Ref<Button>& button : {_mask, _close_button, _ok_button})
    Util::SetButtonAct(button, nullptr, DEFAULT_SE::NONE);
  // If the dialog is opened again within the delay, the older task would arm the buttons too early
  // and with the older action.
  _arming.Stop();
  _arming = StartTask(SetButtonActionDelay(std::move(action), request.lotraCount));
}

void LotraDialogView::ShowText(const LotraPage::OnLotraData& request) {
  const ResponseItemData& payment = request.data->use_item_data.front();
  const bool is_stone = payment.item_type == ItemType::Stone;
  // Only stones are split into paid and free. For tickets 0 goes in, so that their number isn't
  // taken for stones.
  const Util::StoneNum stones = Util::GetUseStoneNum(is_stone ? request.need_num : 0);
  // The kind of payment is tested before the price: a ticket draw with need_num 0 still gets the
  // ticket text.
  const char* const key = !is_stone               ? "lotra_dialog_ticket_text"
                          : request.need_num == 0 ? "lotra_dialog_free_text"
                                                  : "lotra_dialog_item_text";
  FilledText(key, {{"#STONE_NAME#", ShopOffer::NameOf(payment)},
                   {"#ITEM_NAME#", MDataMgr::Instance().GetTextString(request.data->model->name_id)},
                   {"#USE_NUM#", Util::WithSeparators(request.need_num)},
                   {"#COUNT#", request.lotraCount},
                   {"#PAID_STONE_NUM#", Util::WithSeparators(stones.paid)},
                   {"#FREE_STONE_NAME#", Util::WithSeparators(stones.free)}})
      ->Apply_ToUI(_dialog_text);
}

// Both parameters are values because the coroutine goes on after OpenDialog has returned, when its
// request may be gone.
Task LotraDialogView::SetButtonActionDelay(std::function<void(int count)> action, int count) {
  co_await Seconds{0.3f};
  BindClosing();
  Util::SetButtonAct(_ok_button, [this, action = std::move(action), count] {
    // A second tap during the closing animation ends here, so that one opening gives one draw.
    if (IsClosing()) return;
    HideAnim();
    action(count);
  });
}

void LotraShortageDialog::OpenDialog(const LotraPage::LotraData& lotra, int have_num, int need_num) {
  const ResponseItemData& payment = lotra->use_item_data.front();
  ShowUse(*_use_item_info_view, payment, have_num, need_num);
  ShopOffer::ShowShortage(_shortage_warning_text, payment);
  using SHOP_KIND = ShopPage::SHOP_KIND;
  // Stones have a shelf without a kind; every other payment leads to the tickets among the digital
  // items.
  const ShopPage::Params shelf =
      payment.item_type == ItemType::Stone
          ? ShopPage::Params{.SELECT_SHOP_TYPE = ShopPage::STONE, .SELECT_SHOP_KIND = SHOP_KIND::NONE}
          : ShopPage::Params{.SELECT_SHOP_TYPE = ShopPage::DIGITAL_ITEM,
                             .SELECT_SHOP_KIND = SHOP_KIND::TICKET};
  Util::SetButtonAct(_shop_button,
                     [shelf] { VekApp::Instance().LoadScene("shop", ParamsStr::Write(shelf)); });
  Show();
}

}  // namespace tovrik
