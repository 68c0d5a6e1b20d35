// What an offer of the shop or the exchange consists of, as a strip to choose from.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Button;
class Image;
class RichText;
class ScrollView;
}  // namespace engine

namespace tovrik {

class ShopItemSetDetailView;

class ShopItemSetInfo : public Component {
 public:
  struct SetItemData {
    int item_type = 0;
    int item_id = 0;
    int item_id_param1 = 0;
    int item_id_param2 = 0;
    int num = 0;
    std::string detail_image_id;  // several, between commas
    BOOST_DESCRIBE_CLASS(SetItemData, (),
                         (item_type, item_id, item_id_param1, item_id_param2, num, detail_image_id), (), ())
  };
  struct SetItemParam {
    std::vector<SetItemData> record_data;  // the main item first
    BOOST_DESCRIBE_CLASS(SetItemParam, (), (record_data), (), ())
  };
  using SelectFunc = std::function<void(const SetItemData&)>;

  // The items of a row's `item_json`; none, with an error line, when it can't be read.
  static std::vector<SetItemData> ReadItems(const std::string& item_json);

  // Chooses the first one.
  void SetData(const std::vector<SetItemData>& items, SelectFunc on_select);

  Ref<SceneObject> _scroll_item_parent;
  Ref<ScrollView> _scroll_rect;
  Ref<ShopItemSetDetailView> _item_set_detail_view_base;
  Ref<RichText> _detail_num_text;

 private:
  void OnSelectItem(Ref<ShopItemSetDetailView> view);

  std::vector<Ref<ShopItemSetDetailView>> _item_set_detail_view_list;
  Ref<ShopItemSetDetailView> _select_detail_view;
  SelectFunc _onSelectFunc;

  ENGINE_DESCRIBE(ShopItemSetInfo, Component, _scroll_item_parent, _scroll_rect, _item_set_detail_view_base,
                  _detail_num_text)
};

// One of them.
class ShopItemSetDetailView : public Component {
 public:
  void SetData(const ShopItemSetInfo::SetItemData& item, Action on_tap);
  void SetSelect(bool is_selected);
  const ShopItemSetInfo::SetItemData& GetSetItemData() const { return _set_item_data; }

  Ref<Image> _item_image;
  Ref<Button> _item_button;
  Ref<SceneObject> _select_object;
  Ref<SceneObject> _not_have_object;  // for what the user hasn't got yet
  Ref<RichText> _num_text;

 private:
  ShopItemSetInfo::SetItemData _set_item_data;
  TaskHandle _loading;  // of the icon

  ENGINE_DESCRIBE(ShopItemSetDetailView, Component, _item_image, _item_button, _select_object,
                  _not_have_object, _num_text)
};

}  // namespace tovrik
