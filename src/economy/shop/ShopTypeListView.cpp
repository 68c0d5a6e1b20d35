#include "src/economy/shop/ShopTypeListView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/content/MDataMgr.h"
#include "src/core/util/TimeUtil.h"
#include "src/economy/shop/ShopItemSetInfo.h"
#include "src/economy/shop/ShopScrollItem.h"
#include "src/net/InventoryItem.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(ShopTypeListView)
ENGINE_COMPONENT(ShopType3_ListView)

void ShopTypeListView::SetData(ApiShopMgr::ShopDataList offers, OnShopItemDetailDelegate on_tap) {
  std::vector<Vek::VekVerticalScrollView::Data> rows;
  for (const Offer& offer : offers) {
    offer->isShowNew = offer->startDateTime > offer->lastShowTime;
    offer->lastShowTime = TimeUtil::GetServerTime();
    if (!IsListed(*offer)) continue;
    const auto row = std::make_shared<ShopScrollItemModel>();
    row->_item_unique_id = offer->model->shop_item_id;
    row->_shop_data = offer;
    rows.push_back(row);
  }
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

namespace {

using Filter = ShopFilter::ShopFilterData;
using Items = std::vector<ShopItemSetInfo::SetItemData>;

ItemCommonData DataOf(const ShopItemSetInfo::SetItemData& item) {
  return MDataMgr::Instance().GetItemCommonData(item.item_type, item.item_id, item.item_id_param1,
                                                item.item_id_param2);
}

// The offer itself is looked at, and then what it has first.
bool CheckInputText(const Filter& filter, const MShopModel& row, const Items& items) {
  if (filter.input_text.empty()) return true;
  const MDataMgr& master = MDataMgr::Instance();
  const auto finds = [&](int series_id, int title_id, const std::string& name) {
    using enum FigureFilter::InputSearchType;
    return (series_id > 0 && filter.Finds(Series, master.GetSeriesName(series_id))) ||
           (title_id > 0 && filter.Finds(Title, master.GetTitleName(title_id))) || filter.Finds(Name, name);
  };
  if (finds(row.series_id, 0, master.GetTextString(row.name_id))) return true;
  if (items.empty()) return false;
  const ItemCommonData main = DataOf(items.front());
  return finds(main.series_id, main.title_id, main.disp_name);
}

bool CheckBrandId(const Filter& filter, const MShopModel& row, const Items& items) {
  return filter.select_brand_id == -1 || row.brand_id == filter.select_brand_id ||
         (!items.empty() && DataOf(items.front()).brand_id == filter.select_brand_id);
}

bool CheckShopOther(const Filter& filter, const std::string& end_time, const Items& items) {
  const auto is_on = [&](ShopFilter::FilterShopOther flag) {
    const auto place = static_cast<size_t>(flag);
    return place < filter.shop_other_flg_list.size() && filter.shop_other_flg_list[place];
  };
  if (is_on(ShopFilter::FilterShopOther::TimeLimit) && end_time.empty()) return false;
  return !is_on(ShopFilter::FilterShopOther::NotHave) || std::ranges::any_of(items, [](const auto& item) {
    return !InventoryItem::OfUser().IsHaveItem(item.item_type, item.item_id, item.item_id_param1,
                                               item.item_id_param2);
  });
}

}  // namespace

bool ShopType3_ListView::IsListed(const ApiShopMgr::ShopDataModel& offer) const {
  if (!ShopTypeListView::IsListed(offer)) return false;
  const MShopModel& row = *offer.model;
  const Items items = ShopItemSetInfo::ReadItems(row.item_json);
  return CheckInputText(_shop_filter_data, row, items) && CheckBrandId(_shop_filter_data, row, items) &&
         CheckShopOther(_shop_filter_data, offer.end_time, items);
}

void ShopType3_ListView::SetData(ApiShopMgr::ShopDataList offers, OnShopItemDetailDelegate on_tap) {
  Util::SetButtonAct(_shop_filter_button, [this] {
    _shop_filter_dialog->OpneDialog([this](const Filter& filter) { OnFilterExe(filter); });
  });
  _shop_data_list = std::move(offers);
  _onShopItemDetailDelegate = std::move(on_tap);
  ShopTypeListView::SetData(_shop_data_list, _onShopItemDetailDelegate);
}

void ShopType3_ListView::OnFilterExe(const Filter& filter) {
  _shop_filter_data = filter;
  ShopTypeListView::SetData(_shop_data_list, _onShopItemDetailDelegate);
  _shop_filter_setting_obj->SetActive(!_shop_filter_dialog->IsDefaultFilter());
}

}  // namespace tovrik
