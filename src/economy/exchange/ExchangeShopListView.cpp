/*
 * Fills a grid with the offers of one tab and keeps the detail view in step with it. SetData takes
 * the whole list, drops what is sold out or filtered out, and hands the rest as row models to the
 * scroll view, whose cells draw themselves from their model. A tap on a cell opens the detail view
 * and stores the offer's id. UpdateDetailView looks for that id among the listed rows, so the new
 * list has to be set before it is called.
 */
#include "src/economy/exchange/ExchangeShopListView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilText.h"
#include "src/economy/shop/OfferFilter.h"
#include "src/economy/shop/ShopItemDetailView.h"
#include "src/economy/shop/ShopOffer.h"
#include "src/economy/shop/ShopPictures.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(ExchangeShopScrollItem)
ENGINE_COMPONENT(ExchangeShopListView)

// ---- Cells ------------------------------------------------------------------------------------

void ExchangeShopScrollItem::OnCreated() {
  // The function is looked up at the tap, so it may be set after the cell is created; without one
  // a tap does nothing.
  Util::SetButtonAct(_thumb_button, [this] {
    if (_onSelectItemFunc) _onSelectItemFunc(*this);
  });
}

void ExchangeShopScrollItem::UpdateItemData(const std::shared_ptr<Vek::VekScrollDataBase>& data) {
  VekScrollItem::UpdateItemData(data);
  // The static cast relies on SetData putting nothing but ExchangeShopScrollItemModel rows into
  // this grid.
  _data = std::static_pointer_cast<ExchangeShopScrollItemModel>(data);
  const ApiExchangeShopMgr::ShopDataModel& offer = *_data->_shop_data;
  const MExchangeShopModel& row = *offer.model;
  VekDbg::LogFormat(
      "exchange_item_id = {0}, name_id = {1}, pickup = {2}",
      {std::to_string(row.exchange_item_id), std::to_string(row.name_id), std::to_string(row.pickup)});
  MDataMgr::Instance().SetText(_item_name_text, row.name_id);
  _price_text->SetText(Util::WithSeparators(row.price));
  _pickup_obj->SetActive(row.pickup != 0);
  // The result of ShowStock switches the parent object, so the whole row goes and not just the
  // number.
  _stock_text->Owner().Parent()->SetActive(
      ShopOffer::ShowStock(_stock_text, row.purchases_count, offer.purchases_count));
  const ResponseItemData money = offer.use_item_data ? *offer.use_item_data : ResponseItemData();
  // A cell is reused for other offers. Without the stop, a picture that loads late could replace
  // that of the offer shown now.
  for (TaskHandle& loading : _loading) loading.Stop();
  _loading = {StartTask(Util::SetItemSmallIconImageAssetBundle(_price_icon, money.item_type, money.item_id,
                                                               money.item_id_param1, money.item_id_param2)),
              StartTask(ShopPictures::ShowThumbnail(_thumb_image, row.thumbnail_image_id))};
}

// ---- The grid ---------------------------------------------------------------------------------

void ExchangeShopListView::SetData(ShopDataList shop_data_list) {
  _shop_data_list = std::move(shop_data_list);
  std::vector<Vek::VekVerticalScrollView::Data> rows;
  bool is_filtered = false;
  for (const auto& offer : _shop_data_list) {
    // Stands before the filter so that sold-out goods don't count as filtered: a list with nothing
    // but sold-out offers leaves is_filtered false, and one more offer that the filter rejects
    // makes it true.
    if (offer->is_sold_out) continue;
    if (!OfferFilter::Passes(_shop_filter_data, *offer->model, offer->end_time)) {
      is_filtered = true;
      continue;
    }
    const auto row = std::make_shared<ExchangeShopScrollItemModel>();
    // UpdateDetailView finds the open offer again by this id.
    row->_item_unique_id = offer->model->exchange_item_id;
    row->_shop_data = offer;
    rows.push_back(row);
  }
  ShopOffer::ExplainEmptyList(_no_item_text, is_filtered);
  _scroll_view->CreateScrollItem(std::move(rows), [this](Vek::VekScrollItem& item) {
    OnShopItemDetail(static_cast<ExchangeShopScrollItem&>(item));
  });
  Util::SetButtonAct(_shop_filter_button, [this] {
    _shop_filter_dialog->OpneDialog(
        [this](const ShopFilter::ShopFilterData& filter) { OnFilterExe(filter); });
  });
}

void ExchangeShopListView::OnFilterExe(const ShopFilter::ShopFilterData& filter) {
  _shop_filter_data = filter;
  // The filter must be stored first, as SetData reads it. The full list is moved out and back in
  // again, so offers that an earlier filter left out return when the new one lets them pass.
  SetData(std::move(_shop_data_list));
  _shop_filter_setting_obj->SetActive(!_shop_filter_dialog->IsDefaultFilter());
}

Ref<SceneObject> ExchangeShopListView::GetScrollItemObj(int index) const {
  // The tutorial asks for a fixed number of places, which may be more than there are offers.
  if (index >= _scroll_view->GetScrollDataNum()) return nullptr;
  return _scroll_view->GetScrollItemByIndex(index)->Owner();
}

void ExchangeShopListView::Hide() {
  _shop_item_detail_view->Hide();
  _detail_item_id = -1;
}

// ---- The offer that is open -------------------------------------------------------------------

void ExchangeShopListView::OnShopItemDetail(const ExchangeShopScrollItem& item) {
  const auto& offer = item.GetData()->_shop_data;
  _detail_item_id = offer->model->exchange_item_id;
  VekDbg::Log("OnShopItemDetail : exchange_item_id = " + std::to_string(_detail_item_id));
  _shop_item_detail_view->SetData(offer);
}

void ExchangeShopListView::UpdateDetailView() {
  if (!_shop_item_detail_view->IsActive()) return;
  // Compares ids and not pointers, because a new list may bring new objects for the same offers;
  // the view gets the object of the current row.
  for (const auto& row : _scroll_view->GetScrollIItemDataList())
    if (row->_item_unique_id == _detail_item_id)
      return _shop_item_detail_view->SetData(
          static_cast<const ExchangeShopScrollItemModel&>(*row)._shop_data);
  // Reached when the open offer has been sold out or filtered out in the meantime.
  _shop_item_detail_view->Hide();
}

}  // namespace tovrik
