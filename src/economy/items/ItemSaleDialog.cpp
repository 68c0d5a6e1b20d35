/*
 * Lets the user choose how many copies to sell and sends the sale. OpenDialog sets the limit from
 * the copies and the room left for points; after that each number button goes through SetSaleNum,
 * which keeps the number, the texts and the button states in step. The reply closes this dialog
 * and opens a second one with the outcome. The row, the points owned and the limit are taken once
 * at opening, and the other methods rely on them.
 */
#include "src/economy/items/ItemSaleDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/content/ItemTables.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/FilledText.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilText.h"
#include "src/net/InventoryItem.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/net/apimgr/ItemApi.h"
#include "src/ui/DialogPicture.h"
#include "src/ui/SimpleDialog.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/widgets/LongPressButton.h"

namespace tovrik::ItemSale {

ENGINE_COMPONENT(ItemSaleDialog)

static constexpr int ZR_POINT = 1;  // the point that items are sold for

void ItemSaleDialog::OpenDialog(const ScrollItem::Row& row, Action on_sale_end) {
  _row = row;
  _onSaleEndFunc = std::move(on_sale_end);
  _have_zr_point = InventoryItem::OfUser().GetHaveItemNum(ItemType::Point, ZR_POINT, 0, 0);
  const auto point = MDataMgr::Instance().GetMPointModelMgr().Find(ZR_POINT);
  // With a maximum of 1000, 900 owned and a price of 30, room is 100 and pays for 3 copies. Of 10
  // copies 3 can then be sold, of 2 copies only 1. An unknown point gives no room, and a negative
  // result ends as 0. The price is a divisor, so it must not be 0.
  const int room = point ? point->max_num - _have_zr_point : 0;
  // One copy stays, and no point is lost.
  _sale_max_num =
      std::max(std::min(_row->_item_data->num - 1, room / _row->_item_common_data.change_gold), 0);
  ShowTexts();
  SetButton();
  // Needs the limit from above, as the plus and max buttons are switched by comparing with it.
  SetSaleNum(0);
  Show();
}

void ItemSaleDialog::ShowTexts() {
  const MDataMgr& master = MDataMgr::Instance();
  const ResponseItemData& item = *_row->_item_data;
  _loading.Stop();
  _loading = CoroutineHandler::StartStaticCoroutine(Util::SetItemLargeIconImageAssetBundle(
      _item_icon, item.item_type, item.item_id, item.item_id_param1, item.item_id_param2));
  CoroutineHandler::StartStaticCoroutine(
      Util::SetItemSmallIconImageAssetBundle(_get_gold_icon, ItemType::Point, ZR_POINT));
  // Has to come before the sale text, which reads the point's name back from this label.
  master.SetTextItemName(_get_gold_name_text, ItemType::Point, ZR_POINT, 0, 0);
  FilledText("dialog_sale_text", {{"#NAME#", _row->_item_common_data.disp_name},
                                  {"#POINT_NAME#", _get_gold_name_text->GetText()}})
      ->Apply_ToUI(_sale_text);
}

void ItemSaleDialog::SetButton() {
  Util::SetButtonAct(_ok_button, [this] { SendApiItemSale(); });
  Util::SetButtonAct(_min_button, [this] { SetSaleNum(0); });
  Util::SetButtonAct(_max_button, [this] { SetSaleNum(_sale_max_num); });
  Util::SetLongPressButtonAct(_minus_button, [this](int count) { AddSaleNum(-1, count, *_minus_button); });
  Util::SetLongPressButtonAct(_plus_button, [this](int count) { AddSaleNum(1, count, *_plus_button); });
}

void ItemSaleDialog::AddSaleNum(int way, int count, LongPressButton& button) {
  // Up to a count of 10 the number moves by 1, from 11 on by 10. The clamp cuts the last step: at
  // 25 of 30, a step of 10 gives 30.
  SetSaleNum(std::clamp(_sale_num + way * (count <= 10 ? 1 : 10), 0, _sale_max_num));
  // SetSaleNum turns the button off at its end of the range, and the press still going on is ended
  // with it.
  if (!button.IsInteractable()) button.SetForceEndPress();
}

void ItemSaleDialog::SetSaleNum(int num) {
  _sale_num = num;
  const int have_num = _row->_item_data->num;
  // In the example at the limit, 3 copies at 30 on top of 900 show 990, within the maximum of
  // 1000.
  const int point = _have_zr_point + num * _row->_item_common_data.change_gold;
  for (const auto& [label, value] : {std::pair(_have_value_text, have_num),
                                     {_after_have_value_text, have_num - num},
                                     {_sale_value_text, num},
                                     {_have_gold_text, _have_zr_point},
                                     {_after_have_gold_text, point}})
    label->SetText(Util::WithSeparators(value));
  // Minus and min go off at 0, plus and max at the limit. With a limit of 0 all five buttons are
  // off.
  _ok_button->SetInteractable(num > 0);
  _minus_button->SetInteractable(num > 0);
  _min_button->SetInteractable(num > 0);
  _plus_button->SetInteractable(num < _sale_max_num);
  _max_button->SetInteractable(num < _sale_max_num);
}

void ItemSaleDialog::SendApiItemSale() {
  _ok_button->SetInteractable(false);  // a second finger sells nothing more
  const ResponseItemData& item = *_row->_item_data;
  ApiManager& api = ApiManager::Instance();
  api.CreateRequest<ApiItemSaleMgr>(std::vector<RquestItemSaleData>{
      {item.item_type, item.item_id, item.item_id_param1, item.item_id_param2, _sale_num}});
  // A reply that comes after the dialog has been destroyed is dropped.
  api.SendApi<ApiItemSaleMgr>([self = Ref(*this)] {
    if (self) self->EndApiItemSale();
  });
}

void ItemSaleDialog::EndApiItemSale() {
  Close();
  const auto reply = ApiManager::Instance().GetTypeApiMgr<ApiItemSaleMgr>().Response();
  if (reply->item_data.empty()) {  // it was locked or sold elsewhere: the list shows what there is now
    // Run at once here, and the message below gets no action, so it runs just once. After a sale
    // it is handed to the closing message instead.
    Run(_onSaleEndFunc);
    _item_sale_end_dialog->OpenDialog(GetTextData("売却できません"),
                                      GetTextData("dialog_sale_changed_message"), nullptr);
    return;
  }
  // The message tells what the reply says was gained, not the sum worked out in SetSaleNum.
  const ResponseItemData& gained = reply->item_data.front();
  const auto text = FilledText(
      "dialog_sale_end_message",
      {{"#SALE_NAME#", _row->_item_common_data.disp_name},
       {"#SALE_VALUE#", _sale_num},
       {"#GET_NAME#", MDataMgr::Instance().GetItemName(gained.item_type, gained.item_id,
                                                       gained.item_id_param1, gained.item_id_param2)},
       {"#GET_VALUE#", gained.num}});
  _item_sale_end_dialog->OpenDialog(GetTextData("売却完了"), text, _onSaleEndFunc);
  ShowPicture(*_item_sale_end_dialog, _item_icon);
}

}  // namespace tovrik::ItemSale
