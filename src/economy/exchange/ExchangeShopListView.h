// The goods of one tab of an exchange.
#pragma once

#include "src/browse/ShopFilterDialog.h"
#include "src/economy/ExchangeApi.h"
#include "src/ui/VekVerticalScrollView.h"

namespace engine {
class Button;
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

class LocalizationString;
class ShopItemDetailView;

struct ExchangeShopScrollItemModel : Vek::VekScrollDataBase {
  std::shared_ptr<ApiExchangeShopMgr::ShopDataModel> _shop_data;
};

class ExchangeShopScrollItem : public Vek::VekScrollItem {
 public:
  void OnCreated() override;
  void UpdateItemData(const std::shared_ptr<Vek::VekScrollDataBase>& data) override;
  const std::shared_ptr<ExchangeShopScrollItemModel>& GetData() const { return _data; }

  Ref<Image> _thumb_image;
  Ref<Button> _thumb_button;
  Ref<SceneObject> _pickup_obj;
  Ref<RichText> _item_name_text;
  Ref<Image> _price_icon;
  Ref<RichText> _price_text;
  Ref<RichText> _stock_text;  // goes with the row that it stands in

 private:
  std::shared_ptr<ExchangeShopScrollItemModel> _data;
  std::array<TaskHandle, 2> _loading;  // of the pictures

  ENGINE_DESCRIBE(ExchangeShopScrollItem, VekScrollItem, _thumb_image, _thumb_button, _pickup_obj,
                  _item_name_text, _price_icon, _price_text, _stock_text)
};

// Leaves out what is sold out, and what the user's filter does. That lasts as long as the page.
class ExchangeShopListView : public Component {
 public:
  using ShopDataList = ApiExchangeShopMgr::ShopDataList;

  void SetData(ShopDataList shop_data_list);
  // Shows the new state of the offer that is open. One that isn't listed any more closes.
  void UpdateDetailView();
  // The cell in a place of the grid; none where there is no offer.
  Ref<SceneObject> GetScrollItemObj(int index) const;
  float GetScrollPosition() const { return _scroll_view->GetScrollPosition(); }  // 1 is the top
  void SetScrollPosition(float position) { _scroll_view->SetScrollPosition(position); }
  void EnableScroll() { _scroll_view->SetScrollActive(true); }
  void DisableScroll() { _scroll_view->SetScrollActive(false); }
  void Hide();

  Ref<Vek::VekVerticalScrollView> _scroll_view;
  Ref<LocalizationString> _no_item_text;  // of an empty list
  Ref<ShopItemDetailView> _shop_item_detail_view;
  Ref<Button> _shop_filter_button;
  Ref<SceneObject> _shop_filter_setting_obj;  // something is left out
  Ref<ShopFilter::ShopFilterDialog> _shop_filter_dialog;

 private:
  void OnShopItemDetail(const ExchangeShopScrollItem& item);
  void OnFilterExe(const ShopFilter::ShopFilterData& filter);

  ShopDataList _shop_data_list;  // with what is left out
  ShopFilter::ShopFilterData _shop_filter_data;
  int _detail_item_id = -1;  // cells change their offers: this is the one that is open

  ENGINE_DESCRIBE(ExchangeShopListView, Component, _scroll_view, _no_item_text, _shop_item_detail_view,
                  _shop_filter_button, _shop_filter_setting_obj, _shop_filter_dialog)
};

}  // namespace tovrik
