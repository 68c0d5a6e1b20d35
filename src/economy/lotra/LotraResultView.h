// What a draw has brought.
#pragma once

#include "src/economy/lotra/LotraPage.h"

namespace engine {
class Button;
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

namespace ItemSale {
class ItemDetailDialog;
}
class ItemRarityView;

class LotraResultItemView : public Component {
 public:
  // Leaves it hidden.
  void SetData(const ResponseLotraResultData& result);
  void Show() { Owner().SetActive(true); }
  void Hide() { Owner().SetActive(false); }

  Ref<Image> _item_image;
  Ref<RichText> _item_name;  // where there is room for it, and for the large picture
  Ref<ItemRarityView> _item_rarity_view;
  Ref<SceneObject> _new_obj;
  Ref<SceneObject> _rank4_front_obj;
  Ref<SceneObject> _rank4_back_obj;
  Ref<SceneObject> _rank5_front_obj;
  Ref<SceneObject> _rank5_back_obj;
  Ref<Button> _detail_button;
  Ref<ItemSale::ItemDetailDialog> _detail_view;

 private:
  ENGINE_DESCRIBE(LotraResultItemView, Component, _item_image, _item_name, _item_rarity_view, _new_obj,
                  _rank4_front_obj, _rank4_back_obj, _rank5_front_obj, _rank5_back_obj, _detail_button,
                  _detail_view)
};

// Filled while the presentation covers it; from Show on the items appear one after the other.
class LotraResultView : public Component {
 public:
  // The draw's lotra is as it is after it, or as it was if it's gone.
  void SetData(const LotraPage::OnLotraData& draw, const ResponseLotraResultModel& reply,
               bool is_lotra_delete);
  void Show();
  void Hide() { Owner().SetActive(false); }

  Ref<LotraPage> _lotra_page;
  Ref<RichText> _stone_num_text;
  Ref<Button> _top_button;
  Ref<Button> _one_more_button;
  Ref<RichText> _one_more_num_text;
  Ref<Image> _one_more_num_icon;
  Ref<SceneObject> _get_over_obj;  // something waits in the present box
  Ref<SceneObject> _box_get_num_group_obj;
  Ref<RichText> _box_get_num_text;
  Ref<SceneObject> _box_complete_obj;
  Ref<RichText> _get_lotra_point_text;
  Ref<SceneObject> _get_lotra_point_obj;
  Ref<SceneObject> _result_item_parent;
  Ref<LotraResultItemView> _result_item_base;
  Ref<LotraResultItemView> _single_item;  // in place of the list, for an item that came alone
  Ref<SceneObject> _lotra_delete_text_group_obj;
  Ref<Image> _point_icon;
  Ref<RichText> _point_num_text;
  float _display_delay_total_time = 2.5;  // seconds

 private:
  void ShowItems(const std::vector<ResponseLotraResultData>& results);
  Ref<LotraResultItemView> ItemView(size_t i) const {
    return _result_item_num == 1 ? _single_item : _result_item_list[i];
  }
  void ShowPoints(int point_id, int now_point);
  void SetupOneMore(const LotraPage::OnLotraData& draw, const ResponseLotraResultModel& reply,
                    bool is_lotra_delete);
  static Task WaitShowResultItem(Ref<LotraResultItemView> cell, float time);

  std::vector<Ref<LotraResultItemView>> _result_item_list;
  size_t _result_item_num = 0;

  ENGINE_DESCRIBE(LotraResultView, Component, _lotra_page, _stone_num_text, _top_button, _one_more_button,
                  _one_more_num_text, _one_more_num_icon, _get_over_obj, _box_get_num_group_obj,
                  _box_get_num_text, _box_complete_obj, _get_lotra_point_text, _get_lotra_point_obj,
                  _result_item_parent, _result_item_base, _single_item, _lotra_delete_text_group_obj,
                  _point_icon, _point_num_text, _display_delay_total_time)
};

}  // namespace tovrik
