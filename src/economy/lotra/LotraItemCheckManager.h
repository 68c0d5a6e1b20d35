// What a lotra may give, and how likely that is.
#pragma once

#include "src/economy/LotraApi.h"
#include "src/ui/ClosableWindow.h"

namespace engine {
class Image;
class RichText;
class ScrollView;
}  // namespace engine

namespace tovrik {

class ItemDetailInfoView;
class ItemRarityView;

class LotraItemDetailWindow : public ClosableWindow {
 public:
  void OpenDetail(const ResponseLotraItem& item);

  Ref<Image> _item_icon;
  Ref<ItemRarityView> _item_rarity_view;
  Ref<ItemDetailInfoView> _item_detail_info_view;
  Ref<RichText> _cost_text;

 private:
  ENGINE_DESCRIBE(LotraItemDetailWindow, ClosableWindow, _item_icon, _item_rarity_view,
                  _item_detail_info_view, _cost_text)
};

// An item of a set.
class LotraItemCheckDetaliItemView : public Component {
 public:
  void SetData(const ResponseLotraItem& item, Action on_detail);

  Ref<Button> _button;
  Ref<Image> _type_icon_image;
  Ref<RichText> _item_name_text;
  Ref<RichText> _num_text;

 private:
  ENGINE_DESCRIBE(LotraItemCheckDetaliItemView, Component, _button, _type_icon_image, _item_name_text,
                  _num_text)
};

// A row: the head of a rank, or an item or set with its chance. Sets fold.
class LotraItemCheckView : public Component {
 public:
  void SetData(int rank);
  void SetData(const ResponseLotraCheckData& data);

  Ref<SceneObject> _rank_title_obj;
  Ref<Image> _rank_icon;
  Ref<SceneObject> _no_rank_obj;  // in its place
  Ref<SceneObject> _item_data_obj;
  Ref<Button> _detail_button;
  Ref<Image> _type_icon_image;
  Ref<RichText> _name_text;
  Ref<RichText> _value_text;
  Ref<SceneObject> _set_item_open_icon;  // while it is folded
  Ref<SceneObject> _set_item_object;
  Ref<LotraItemCheckDetaliItemView> _set_item_base;
  Ref<LotraItemDetailWindow> _lotra_item_detail_window;

 private:
  void ShowSet(bool is_open);
  void OpenDetail(const ResponseLotraItem& item) const { _lotra_item_detail_window->OpenDetail(item); }

  std::vector<Ref<LotraItemCheckDetaliItemView>> _set_item_list;

  ENGINE_DESCRIBE(LotraItemCheckView, Component, _rank_title_obj, _rank_icon, _no_rank_obj, _item_data_obj,
                  _detail_button, _type_icon_image, _name_text, _value_text, _set_item_open_icon,
                  _set_item_object, _set_item_base, _lotra_item_detail_window)
};

// The window. It keeps what it was filled with last.
class LotraItemCheckManager : public ClosableWindow {
 public:
  void SetData(int lotra_id, int note_text_id, const ResponseLotraCheckModel& reply);
  int LotraId() const { return _lotra_id; }

  Ref<SceneObject> _content;
  Ref<RichText> _note_text;
  Ref<LotraItemCheckView> _item_base;
  Ref<ScrollView> _scroll_rect;

 private:
  int _lotra_id = -1;
  std::vector<Ref<LotraItemCheckView>> _item_list;

  ENGINE_DESCRIBE(LotraItemCheckManager, ClosableWindow, _content, _note_text, _item_base, _scroll_rect)
};

}  // namespace tovrik
