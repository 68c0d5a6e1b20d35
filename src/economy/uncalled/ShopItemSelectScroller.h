// A grid of all rows of a list at once, for short ones. No screen calls this.
#pragma once

#include "src/content/EconomyTables.h"
#include "src/core/Common.h"

namespace engine {
class Button;
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

// Its picture is a built-in one, "Shop/ShopItem/000000001", and there are none today: ShopPictures.h loads
// those of the shop.
class ShopItemDataView : public Component {
 public:
  using SelectFunc = std::function<void(const MShopModelMgr::RowPtr&)>;

  void SetData(const MShopModelMgr::RowPtr& row, SelectFunc on_select);

  Ref<Image> _thumbnail_image;
  Ref<RichText> _price_text;
  Ref<SceneObject> _pickup_object;
  Ref<Button> _button;

 private:
  ENGINE_DESCRIBE(ShopItemDataView, Component, _thumbnail_image, _price_text, _pickup_object, _button)
};

class ShopItemSelectScroller : public Component {
 public:
  void SetData(const MShopModelMgr::List& rows, const ShopItemDataView::SelectFunc& on_select);

  Ref<SceneObject> _content;
  Ref<ShopItemDataView> _item_base;

 private:
  std::vector<Ref<ShopItemDataView>> _item_list;  // reused by the next list

  ENGINE_DESCRIBE(ShopItemSelectScroller, Component, _content, _item_base)
};

}  // namespace tovrik
