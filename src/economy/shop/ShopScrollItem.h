// An offer in the shop's lists.
#pragma once

#include "src/economy/ShopApi.h"
#include "src/ui/VekVerticalScrollView.h"

namespace engine {
class Button;
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

struct ShopScrollItemModel : Vek::VekScrollDataBase {
  std::shared_ptr<ApiShopMgr::ShopDataModel> _shop_data;
};

class ShopScrollItem : public Vek::VekScrollItem {
 public:
  void OnCreated() override;
  void UpdateItemData(const std::shared_ptr<Vek::VekScrollDataBase>& data) override;
  void Destroy() override;
  const std::shared_ptr<ShopScrollItemModel>& GetData() const { return _data; }

  Ref<Image> _thumb_image;
  Ref<Button> _thumb_button;
  Ref<SceneObject> _pickup_obj;
  Ref<SceneObject> _price_icon;  // of stones
  Ref<RichText> _shop_item_name_text;
  Ref<RichText> _price_text;
  Ref<RichText> _time_limit_text;  // this and the next go with the rows that they stand in
  Ref<RichText> _stock_text;
  Ref<SceneObject> _pass_active_object;  // of a pass that the user has; may be none
  Ref<RichText> _pass_limit_date_text;
  Ref<SceneObject> _new_badge_object;

 private:
  void ShowPass(const MShopModel& row);

  std::shared_ptr<ShopScrollItemModel> _data;
  TaskHandle _loading;  // of the picture

  ENGINE_DESCRIBE(ShopScrollItem, VekScrollItem, _thumb_image, _thumb_button, _pickup_obj, _price_icon,
                  _shop_item_name_text, _price_text, _time_limit_text, _stock_text, _pass_active_object,
                  _pass_limit_date_text, _new_badge_object)
};

}  // namespace tovrik
