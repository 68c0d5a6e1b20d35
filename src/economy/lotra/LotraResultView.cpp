/*
 * Fills the result screen of a draw and then reveals its items in turn. SetData prepares
 * everything while the items are hidden: their pictures, the stones and points the user now has,
 * the state of a box and the button that draws again. Show then activates the view and starts one
 * delayed task per item. Both go through ItemView, which picks the single view or the list by the
 * stored number of results, so SetData has to come before Show. The buttons lead back to the page,
 * which does the drawing and the change of view.
 */
#include "src/economy/lotra/LotraResultView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/browse/ItemDetailInfoView.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/FilledText.h"
#include "src/core/ItemParam.h"
#include "src/core/util/UtilPicture.h"
#include "src/core/util/UtilText.h"
#include "src/economy/items/ItemDetailDialog.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/ui/ShowViews.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(LotraResultItemView)
ENGINE_COMPONENT(LotraResultView)

// ---- One item ---------------------------------------------------------------------------------

void LotraResultItemView::SetData(const ResponseLotraResultData& result) {
  // Each result must carry at least one item; the first one is what is shown.
  const ResponseLotraItem& item = result.item.front();
  const ItemCommonData data = MDataMgr::Instance().GetItemCommonData(
      item.item_type, item.item_id, item.item_id_param1, item.item_id_param2);
  // The new picture is loaded by a coroutine, so without this the old one could be seen until it
  // is there.
  _item_image->SetSprite(Util::NullSprite());  // of the last draw
  // A view with a name field is the roomy kind and gets the large picture; the others get the
  // ordinary icon.
  const auto load_icon =
      _item_name ? &Util::SetItemLargeIconImageAssetBundle : &Util::SetItemIconImageAssetBundle;
  CoroutineHandler::StartStaticCoroutine(load_icon(_item_image, item.item_type, item.item_id,
                                                   item.item_id_param1, item.item_id_param2, nullptr));
  if (_item_name) MDataMgr::Instance().SetText(_item_name, data.disp_name_id);
  _new_obj->SetActive(item.new_flg != 0);
  _item_rarity_view->LoadRarityImage(data.rank);
  for (const auto& [decoration, rank] : {std::pair(_rank4_front_obj, 4), std::pair(_rank4_back_obj, 4),
                                         std::pair(_rank5_front_obj, 5), std::pair(_rank5_back_obj, 5)})
    decoration->SetActive(data.rank == rank);
  // Holds its own copy of the result, as the reply may be gone when the button is pressed. The
  // item is set at the press, just before the dialog opens.
  const Action open_detail = [this, result] {
    _detail_view->SetItem(result);
    _detail_view->OpenDialog("", SimpleDialog::SimpleDialogButtonType::Close, nullptr, nullptr, nullptr);
  };
  Util::SetButtonAct(_detail_button, open_detail, DEFAULT_SE::NONE);
  Hide();
}

// ---- All of them ------------------------------------------------------------------------------

void LotraResultView::SetData(const LotraPage::OnLotraData& draw, const ResponseLotraResultModel& reply,
                              bool is_lotra_delete) {
  const ApiLotraMgr::LotraDataModel& lotra = *draw.data;
  ShowItems(reply.result_data);
  _stone_num_text->SetText(
      Util::WithSeparators(UserData::Instance().IDataMgr().IUserCurrency().TotalCurrency()));
  _get_over_obj->SetActive(reply.is_send_present_box != 0);
  ShowPoints(lotra.model->point_id, draw.now_point);
  Util::SetButtonAct(_top_button, [this] { _lotra_page->OnLotraResultToTop(); });
  SetupOneMore(draw, reply, is_lotra_delete);
  _lotra_delete_text_group_obj->SetActive(is_lotra_delete);
  _box_get_num_group_obj->SetActive(lotra.IsBox());
  // What has been taken out so far: a box of 100 with 30 left shows 70.
  _box_get_num_text->SetText(Util::WithSeparators(lotra.box_max_num - lotra.box_num));
  _box_complete_obj->SetActive(lotra.IsBox() && lotra.box_num == 0);
}

void LotraResultView::ShowItems(const std::vector<ResponseLotraResultData>& results) {
  // Has to be set before ItemView is called below, which decides by it between the single view and
  // the list.
  _result_item_num = results.size();
  ShowViews(_result_item_list, results.size(), _result_item_base->Owner(), _result_item_parent);
  _single_item->Hide();
  // With one result the single view is filled instead, so the list's own view must not stay
  // visible from here or from an earlier draw.
  for (const Ref<LotraResultItemView>& item : _result_item_list) item->Hide();
  for (size_t i = 0; i < results.size(); ++i) ItemView(i)->SetData(results[i]);
}

void LotraResultView::ShowPoints(int point_id, int now_point) {
  _point_icon->Owner().Parent()->SetActive(point_id > 0);
  const int count = InventoryItem::OfUser().GetHaveItemNum(ItemType::Point, point_id, 0, 0);
  // The count is the one after the draw, now_point the one noted when it was asked for: 120 before
  // and 130 now give a gain of 10, shown as "(+10)". Lotras without a point have no gain, which
  // also hides the message about it.
  const int gain = point_id > 0 ? count - now_point : 0;
  _get_lotra_point_obj->SetActive(gain > 0);
  if (point_id <= 0) return;
  CoroutineHandler::StartStaticCoroutine(
      Util::SetItemSmallIconImageAssetBundle(_point_icon, ItemType::Point, point_id));
  const std::string added = gain > 0 ? "<color=\"red\">(+" + std::to_string(gain) + ")</color>" : "";
  _point_num_text->SetText(Util::WithSeparators(count) + added);
  const std::string name = MDataMgr::Instance().GetItemName(ItemType::Point, point_id, 0, 0);
  FilledText("get_lotra_point_text", {{"#NAME#", name}, {"#VALUE#", gain}})
      ->Apply_ToUI(_get_lotra_point_text);
}

// The same again, unless it was a discount, or there is nothing left to draw or to pay with.
void LotraResultView::SetupOneMore(const LotraPage::OnLotraData& draw, const ResponseLotraResultModel& reply,
                                   bool is_lotra_delete) {
  // Starts as a copy, so the number of draws and the whole-box choice carry over; price and points
  // are worked out anew below.
  LotraPage::OnLotraData again = draw;
  const ResponseItemData& payment = draw.data->use_item_data.front();
  const bool is_ticket = payment.item_type == ItemType::Ticket;
  // One ticket pays for one draw, while stones cost the price for each: at a price of 50, ten
  // draws need 500 stones or 10 tickets.
  again.need_num = is_ticket ? draw.lotraCount : draw.data->model->price * draw.lotraCount;
  // The next gain has to be counted from here. With the old number the points of this draw would
  // be reported a second time.
  again.now_point = InventoryItem::OfUser().GetHaveItemNum(ItemType::Point, draw.data->model->point_id, 0, 0);
  // Tickets are judged by what the reply says is left, and a reply without that entry counts as
  // none. Stones are not checked here, so the button may be offered without enough of them.
  const bool has_tickets =
      !is_ticket || (!reply.use_item_data.empty() && reply.use_item_data.front().num >= draw.lotraCount);
  const bool is_offered =
      !is_lotra_delete && !draw.is_discount && has_tickets && draw.data->Holds(draw.lotraCount);
  _one_more_button->Owner().SetActive(is_offered);
  if (!is_offered) return;
  Util::SetButtonAct(_one_more_button, [this, again] { _lotra_page->OnLotraButton(again); });
  _one_more_num_text->SetText(Util::WithSeparators(again.need_num));
  CoroutineHandler::StartStaticCoroutine(
      Util::SetItemSmallIconImageAssetBundle(_one_more_num_icon, payment.item_type, payment.item_id,
                                             payment.item_id_param1, payment.item_id_param2));
}

void LotraResultView::Show() {
  Owner().SetActive(true);
  // Spreads the starts over the total time: 10 items in 2.5 seconds come 0.25 apart, the first at
  // once and the last after 2.25. The lower bound of 1 avoids a division by zero when there are no
  // results.
  const float delay = _display_delay_total_time / static_cast<float>(std::max<size_t>(1, _result_item_num));
  for (size_t i = 0; i < _result_item_num; ++i)
    StartTask(WaitShowResultItem(ItemView(i), delay * static_cast<float>(i)));
}

Task LotraResultView::WaitShowResultItem(Ref<LotraResultItemView> cell, float time) {
  if (time > 0) co_await Seconds{time};
  cell->Show();
}

}  // namespace tovrik
