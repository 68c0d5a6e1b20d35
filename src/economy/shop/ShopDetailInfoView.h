// What there is to know about an offer: its pictures, what it consists of, and each of these things.
#pragma once

#include "src/economy/ExchangeApi.h"
#include "src/economy/shop/ShopItemSetInfo.h"
#include "src/ui/BannerView.h"

namespace engine {
class GroupAlpha;
}

namespace tovrik {

class ItemDetailInfoView;

// The pictures to page through.
class ShopDetailBannerView : public BannerView {
 public:
  void LoadBannerImage(const std::vector<int>& image_ids) override;
  bool IsLoading() const { return *_loading_count > 0; }

 private:
  static Task LoadImageAssetBundle(Ref<BannerItemView> item, int image_id,
                                   std::shared_ptr<int> loading_count);

  std::shared_ptr<int> _loading_count = std::make_shared<int>(0);  // of the pictures that are to be seen now

  ENGINE_DESCRIBE(ShopDetailBannerView, BannerView)
};

// The pictures of the main item, how many the user has, and what it costs to place.
class ShopDetailImageView : public Component {
 public:
  void SetData(const ShopItemSetInfo::SetItemData& item, bool is_real_money);
  bool IsLoading() const { return _shop_detail_banner_view->IsLoading(); }

  Ref<ShopDetailBannerView> _shop_detail_banner_view;
  Ref<RichText> _have_num_text;  // both go with the rows that they stand in
  Ref<RichText> _cost_text;

 private:
  ENGINE_DESCRIBE(ShopDetailImageView, Component, _shop_detail_banner_view, _have_num_text, _cost_text)
};

class ShopDetailInfoView : public Component {
 public:
  void SetData(const ApiShopMgr::ShopDataModel& offer);
  void SetData(const ApiExchangeShopMgr::ShopDataModel& offer);

  Ref<ShopDetailImageView> _shop_detail_image_view;
  Ref<ShopItemSetInfo> _shop_item_set_info;
  Ref<RichText> _shop_item_name_text;
  Ref<RichText> _shop_item_description_text;
  Ref<SceneObject> _limit_time_object;
  Ref<RichText> _limit_time_text;
  Ref<GroupAlpha> _set_item_canvas_group;
  Ref<ItemDetailInfoView> _item_detail_info_view;

 private:
  void ShowOffer(int name_id, int description_id, const std::string& item_json, const std::string& end_time,
                 bool is_real_money);
  void OnSelectItemSet(const ShopItemSetInfo::SetItemData& item);
  Task WaitLoad();

  bool _is_set = false;  // of several things
  TaskHandle _wait_load;

  ENGINE_DESCRIBE(ShopDetailInfoView, Component, _shop_detail_image_view, _shop_item_set_info,
                  _shop_item_name_text, _shop_item_description_text, _limit_time_object, _limit_time_text,
                  _set_item_canvas_group, _item_detail_info_view)
};

}  // namespace tovrik
