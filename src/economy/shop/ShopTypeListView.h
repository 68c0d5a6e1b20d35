// The offers of one tab of the shop.
#pragma once

#include "src/browse/ShopFilterDialog.h"
#include "src/economy/ShopApi.h"
#include "src/ui/VekVerticalScrollView.h"

namespace tovrik {

class LocalizationString;

class ShopTypeListView : public Component {
 public:
  using Offer = std::shared_ptr<ApiShopMgr::ShopDataModel>;
  using OnShopItemDetailDelegate = std::function<void(const Offer&)>;

  // What is listed counts as seen: it is marked as new only this time.
  virtual void SetData(ApiShopMgr::ShopDataList offers, OnShopItemDetailDelegate on_tap);
  float GetScrollPosition() const { return _scroll_view->GetScrollPosition(); }  // 1 is the top
  void SetScrollPosition(float position) { _scroll_view->SetScrollPosition(position); }
  Ref<SceneObject> FindShopItemListItemObj(const std::string& shop_item_id) const;
  void Destroy();

  Ref<Vek::VekVerticalScrollView> _scroll_view;
  Ref<LocalizationString> _no_item_text;  // of an empty list
  bool _shows_sold_out = false;           // passes can be looked at while one has them

 protected:
  virtual bool IsListed(const ApiShopMgr::ShopDataModel& offer) const;

 private:
  ENGINE_DESCRIBE(ShopTypeListView, Component, _scroll_view, _no_item_text, _shows_sold_out)
};

// Can be filtered, for as long as the page is open.
class ShopType3_ListView : public ShopTypeListView {
 public:
  void SetData(ApiShopMgr::ShopDataList offers, OnShopItemDetailDelegate on_tap) override;
  // For what is listed from then on.
  void SetShopFilterData(const ShopFilter::ShopFilterData& filter) { _shop_filter_data = filter; }

  Ref<Button> _shop_filter_button;
  Ref<SceneObject> _shop_filter_setting_obj;  // something is left out
  Ref<ShopFilter::ShopFilterDialog> _shop_filter_dialog;

 protected:
  bool IsListed(const ApiShopMgr::ShopDataModel& offer) const override;

 private:
  void OnFilterExe(const ShopFilter::ShopFilterData& filter);

  ApiShopMgr::ShopDataList _shop_data_list;  // with what the filter leaves out
  OnShopItemDetailDelegate _onShopItemDetailDelegate;
  ShopFilter::ShopFilterData _shop_filter_data;

  ENGINE_DESCRIBE(ShopType3_ListView, ShopTypeListView, _shop_filter_button, _shop_filter_setting_obj,
                  _shop_filter_dialog)
};

}  // namespace tovrik
