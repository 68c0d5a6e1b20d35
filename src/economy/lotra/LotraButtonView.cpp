/*
 * Decides which draw buttons a lotra offers, what each costs and what a press sends.
 * LotraButtonView hands the lotra and the ticket count to two groups, one per number of draws, and
 * handles the whole-box button itself. A group looks for discounts first and then shows at most
 * one ordinary button, for tickets or stones. Each button builds its request when filled but
 * writes the payment into the shared lotra only when pressed, just before it calls the action.
 * Filling enables a button, so Disable has to come after SetData.
 */
#include "src/economy/lotra/LotraButtonView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/FilledText.h"
#include "src/core/ItemParam.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilText.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(LotraButton)
ENGINE_COMPONENT(LotraDiscountButton)
ENGINE_COMPONENT(LotraUseTypeButton)
ENGINE_COMPONENT(LotraButtonView)

static constexpr int STONE_ID = 1;

// ---- One button -------------------------------------------------------------------------------

void LotraButton::SetData(const LotraPage::LotraData& lotra, int lotra_count, int use_item_type,
                          int use_item_id, DrawAction action, bool is_all_lotra) {
  // A ticket pays for one draw, so ten draws need 10. Stones cost the price times the count, 50 *
  // 10 = 500 for example, except for a whole box, which has a price of its own.
  const int price = use_item_type == ItemType::Ticket ? lotra_count
                    : is_all_lotra                    ? lotra->model->price_get_all
                                                      : lotra->model->price * lotra_count;
  FilledText("lotra_num", {{"#VALUE#", lotra_count}})->Apply_ToUI(_button_text);
  _use_value_text->SetText(Util::WithSeparators(price));
  CoroutineHandler::StartStaticCoroutine(
      Util::SetItemSmallIconImageAssetBundle(_use_icon, use_item_type, use_item_id));
  // Undoes an earlier Disable, since the same button is filled again after draws. The warning
  // group may be none.
  if (_warning_text_group_obj) _warning_text_group_obj->SetActive(false);
  _button->SetInteractable(true);
  Util::SetButtonAct(_button, [=, action = std::move(action)] {
    // Done at the press, not at the fill: all buttons share this lotra, and the last one filled
    // would otherwise decide what every one of them pays with.
    lotra->use_item_data = {ResponseItemData{.item_type = use_item_type, .item_id = use_item_id}};
    action({.data = lotra, .lotraCount = lotra_count, .need_num = price, .is_all_lotra = is_all_lotra});
  });
}

void LotraButton::Disable(bool shows_warning) {
  _button->SetInteractable(false);
  if (_warning_text_group_obj) _warning_text_group_obj->SetActive(shows_warning);
}

void LotraDiscountButton::SetData(const LotraPage::LotraData& lotra, int lotra_count,
                                  const LotraDiscountData& discount, DrawAction action) {
  const MLotraDiscountModel& row = *discount.model;
  // The base builds a request at the ordinary price and the wrapper corrects it before passing it
  // on. With a price of 50 and a discount price of 30, need_num arrives as 50 and leaves as 30.
  // The model is captured as a shared pointer, so it lives as long as the button's action.
  LotraButton::SetData(lotra, lotra_count, ItemType::Stone, STONE_ID,
                       [lotra, model = discount.model, action = std::move(action)](auto request) {
                         lotra->lotra_discount_id = model->lotra_discount_id;
                         request.need_num = model->discount_price;
                         request.is_discount = true;
                         action(request);
                       });
  MDataMgr::Instance().SetTextReplace(_discount_text, row.discount_text_id, [&](const std::string& text) {
    return FillText(text, {{"#COUNT#", discount.Left()}});
  });
  _use_icon->Owner().Parent()->SetActive(row.discount_price > 0);
  // Replaces the ordinary price that the base has just written. A price of 0 or less shows the
  // text for free instead, and the icon's row is hidden.
  if (row.discount_price > 0)
    _use_value_text->SetText(Util::WithSeparators(row.discount_price));
  else
    GetTextData("discount_free")->Apply_ToUI(_use_value_text);
  // A discount allowed 3 times and used 3 times has 0 left. It stays visible under its cover, but
  // can't be pressed.
  const bool is_used_up = discount.Left() <= 0;
  _disable_obj->SetActive(is_used_up);
  if (!is_used_up) return;
  GetTextData(row.discount_type == MLotraDiscountModel::DAILY ? "lotra_discount_purchases_count_over_period"
                                                              : "lotra_discount_purchases_count_over_dayly")
      ->Apply_ToUI(_disable_text);
  // Must follow the base's SetData, which made the button pressable again.
  Disable(false);
}

// ---- The buttons for one number of draws ------------------------------------------------------

void LotraUseTypeButton::SetData(const LotraPage::LotraData& lotra, int inventory_ticket_num,
                                 const DrawAction& action) {
  const int mode = lotra->model->lotra_mode;
  const bool takes_tickets_only = mode == MLotraModel::TICKET;
  // ShowDiscount also shows or hides the button, and the && skips it for a lotra that takes
  // tickets only. That is why the free button is hidden separately below.
  const bool is_free = !takes_tickets_only && ShowDiscount(_free_lotra_button, true, lotra, action);
  if (takes_tickets_only)
    _free_lotra_button->Hide();
  else
    ShowDiscount(_discount_lotra_button, false, lotra, action);
  // Both go first, so every way out from here leaves at most one of them visible.
  _stone_lotra_button->Hide();
  _ticket_lotra_button->Hide();
  // A free draw takes the place of the ordinary button. MULTIPLE drops the button for one draw and
  // SINGLE the one for ten; a paid discount has been handled by then and isn't affected.
  if (is_free || mode == (_lotra_target == 0 ? MLotraModel::MULTIPLE : MLotraModel::SINGLE)) return;

  // With 4 tickets the single draw uses tickets and the ten draws use stones. If the lotra takes
  // tickets only, the button for ten still shows tickets but is disabled.
  const bool has_tickets = inventory_ticket_num >= Count();
  const bool uses_tickets = takes_tickets_only || has_tickets;
  const Ref<LotraButton> button = uses_tickets ? _ticket_lotra_button : _stone_lotra_button;
  if (uses_tickets)
    button->SetData(lotra, Count(), ItemType::Ticket, lotra->model->ticket_id, action);
  else
    button->SetData(lotra, Count(), ItemType::Stone, STONE_ID, action);
  button->Show();
  // Too little in the box is tested before missing tickets, so the warning appears even when both
  // are true. It is shown for ten draws only.
  if (!lotra->Holds(Count()))
    button->Disable(Count() > 1);
  else if (uses_tickets && !has_tickets)
    button->Disable(false);
}

// The cheapest that there is for this number of draws. False when it can't be used for this lotra now.
bool LotraUseTypeButton::ShowDiscount(Ref<LotraDiscountButton> button, bool is_free,
                                      const LotraPage::LotraData& lotra, const DrawAction& action) const {
  LotraDiscountData best;
  for (const ResponseLotraDiscountData& data : lotra->lotra_discount_list) {
    const auto row = MDataMgr::Instance().GetMLotraDiscountModelMgr().Find(data.lotra_discount_id);
    // Skips discounts without a row, those for the other number of draws, and those of the other
    // kind; a price of 0 or less counts as free.
    if (!row || row->discount_target != _lotra_target || (row->discount_price <= 0) != is_free) continue;
    // Strictly less, so among equal prices the first in the list stays.
    if (!best.model || row->discount_price < best.model->discount_price)
      best = {row, data.discount_purchases_count};
  }
  // A used-up free draw gives way to the ordinary button, while a used-up paid discount still
  // counts as usable and is shown covered. The model is tested first because Left() reads it.
  const bool is_usable = best.model && lotra->Holds(Count()) && (!is_free || best.Left() > 0);
  if (is_usable) button->SetData(lotra, Count(), best, action);
  button->Owner().SetActive(is_usable);
  return is_usable;
}

Ref<SceneObject> LotraUseTypeButton::FindLotraButtonObj() const {
  if (_free_lotra_button->Owner().IsActive()) return _free_lotra_button->Owner();
  // Stones are the fallback: their object is returned even when neither button is active. The paid
  // discount is never returned.
  const bool is_ticket = !_stone_lotra_button->Owner().IsActive() && _ticket_lotra_button->Owner().IsActive();
  return is_ticket ? _ticket_lotra_button->Owner() : _stone_lotra_button->Owner();
}

// ---- All of them ------------------------------------------------------------------------------

void LotraButtonView::SetData(const LotraPage::LotraData& lotra, int inventory_ticket_num,
                              const DrawAction& action) {
  // Both get the same ticket count and differ only by their _lotra_target.
  _lotra_use_type_button1->SetData(lotra, inventory_ticket_num, action);
  _lotra_use_type_button2->SetData(lotra, inventory_ticket_num, action);
  const bool has_box_button = lotra->IsBox() && lotra->model->lotra_mode != MLotraModel::TICKET;
  _lotra_all_button1->Owner().SetActive(has_box_button);
  if (!has_box_button) return;
  _lotra_all_button1->SetData(lotra, lotra->box_max_num, ItemType::Stone, STONE_ID, action, true);
  // Only a full box can be bought whole: with 99 of 100 left the button stays visible but
  // disabled, without a warning.
  if (lotra->box_num < lotra->box_max_num) _lotra_all_button1->Disable(false);
}

Ref<SceneObject> LotraButtonView::FindLotraButtonObj(int lotra_button_type) const {
  return (lotra_button_type == 1 ? _lotra_use_type_button1 : _lotra_use_type_button2)->FindLotraButtonObj();
}

}  // namespace tovrik
