/*
 * Turns a tab's offers into rows for the scroll view and hands taps back as offers. SetData marks
 * what is new, asks the virtual IsListed what to keep, and builds the rows. ShopType3_ListView
 * adds a filter to that test and keeps the whole list and the callback, so that a changed filter
 * can build the rows again from what is already there.
 */
#include "src/economy/shop/ShopTypeListView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/core/Localization.h"
#include "src/core/util/TimeUtil.h"
#include "src/economy/shop/OfferFilter.h"
#include "src/economy/shop/ShopOffer.h"
#include "src/economy/shop/ShopScrollItem.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(ShopTypeListView)
ENGINE_COMPONENT(ShopType3_ListView)

void ShopTypeListView::SetData(ApiShopMgr::ShopDataList offers, OnShopItemDetailDelegate on_tap) {
  std::vector<Vek::VekVerticalScrollView::Data> rows;
  bool is_filtered = false;
  for (const Offer& offer : offers) {
    // The comparison has to come before the time is stamped. With a start of 100 and a last show
    // of 50 the offer is new; stamped with 120, it no longer is at the next call.
    offer->isShowNew = offer->startDateTime > offer->lastShowTime;
    offer->lastShowTime = TimeUtil::GetServerTime();
    if (!IsListed(*offer)) {
      // The class name makes this the plain test, without the filter: an offer that passes here
      // was left out by the filter alone, and the text for an empty list can take that into
      // account.
      is_filtered = is_filtered || ShopTypeListView::IsListed(*offer);
      continue;
    }
    const auto row = std::make_shared<ShopScrollItemModel>();
    row->_item_unique_id = offer->model->shop_item_id;
    row->_shop_data = offer;
    rows.push_back(row);
  }
  ShopOffer::ExplainEmptyList(_no_item_text, is_filtered);
  _scroll_view->CreateScrollItem(std::move(rows), [on_tap = std::move(on_tap)](Vek::VekScrollItem& item) {
    on_tap(static_cast<ShopScrollItem&>(item).GetData()->_shop_data);
  });
}

bool ShopTypeListView::IsListed(const ApiShopMgr::ShopDataModel& offer) const {
  return _shows_sold_out || !offer.is_sold_out;
}

Ref<SceneObject> ShopTypeListView::FindShopItemListItemObj(const std::string& shop_item_id) const {
  for (const Ref<Vek::VekScrollItem>& item : _scroll_view->GetScrollItemList()) {
    const auto& data = item.As<ShopScrollItem>()->GetData();
    if (item->Owner().IsActive() && data &&
        std::to_string(data->_shop_data->model->shop_item_id) == shop_item_id)
      return item->Owner();
  }
  return nullptr;
}

void ShopTypeListView::Destroy() {
  for (const Ref<Vek::VekScrollItem>& item : _scroll_view->GetScrollItemList()) item->Destroy();
}

// ---- The filter -------------------------------------------------------------------------------

bool ShopType3_ListView::IsListed(const ApiShopMgr::ShopDataModel& offer) const {
  if (!ShopTypeListView::IsListed(offer)) return false;
  return OfferFilter::Passes(_shop_filter_data, *offer.model, offer.end_time);
}

void ShopType3_ListView::SetData(ApiShopMgr::ShopDataList offers, OnShopItemDetailDelegate on_tap) {
  Util::SetButtonAct(_shop_filter_button, [this] {
    _shop_filter_dialog->OpneDialog(
        [this](const ShopFilter::ShopFilterData& filter) { OnFilterExe(filter); });
  });
  _shop_data_list = std::move(offers);
  _onShopItemDetailDelegate = std::move(on_tap);
  ShopTypeListView::SetData(_shop_data_list, _onShopItemDetailDelegate);
}

void ShopType3_ListView::OnFilterExe(const ShopFilter::ShopFilterData& filter) {
  // Stored first, since IsListed reads it while the rows are built. The list is then passed as a
  // copy and stays whole for the next filter.
  SetShopFilterData(filter);
  ShopTypeListView::SetData(_shop_data_list, _onShopItemDetailDelegate);
  _shop_filter_setting_obj->SetActive(!_shop_filter_dialog->IsDefaultFilter());
}

}  // namespace tovrik
