// A page of the carousel: one lotra with all that there is to do.
#pragma once

#include "src/economy/lotra/LotraBanners.h"

namespace engine {
class RichText;
}

namespace tovrik {

class LotraButtonView;

// Shows what the user has as it is when the page is filled. Rows without data are hidden.
class LotraBannerItemView : public BannerItemView {
 public:
  void SetData(const LotraPage::LotraData& lotra, const LotraActions& actions);
  const LotraPage::LotraData& GetLotraData() const { return _lotra_data; }

  Ref<SceneObject> FindDetailButtonObj() const;
  Ref<SceneObject> FindPointObj() const;
  Ref<SceneObject> FindLotraButtonObj(int lotra_button_type) const;

  Ref<Image> _logo_image;
  Ref<RichText> _title_text;
  Ref<Image> _title_bar_image;
  Ref<RichText> _time_text;
  Ref<RichText> _description_text;
  Ref<Image> _ticket_icon;
  Ref<RichText> _ticket_num_text;
  Ref<RichText> _stone_num_text;
  Ref<Button> _lotra_check_button;
  Ref<LotraButtonView> _lotra_button_view;
  Ref<Button> _box_lotra_reset_button;
  Ref<Button> _exchange_button;
  Ref<Image> _point_icon;
  Ref<RichText> _point_num_text;
  Ref<SceneObject> _box_get_num_group_obj;
  Ref<RichText> _box_get_num_text;

 private:
  static int ShowItem(Ref<Image> icon, Ref<RichText> label, int item_type, int item_id);
  static void OpenExchange(int point_id);

  LotraPage::LotraData _lotra_data;
  std::array<TaskHandle, 2> _loading;  // of the pictures

  ENGINE_DESCRIBE(LotraBannerItemView, BannerItemView, _logo_image, _title_text, _title_bar_image, _time_text,
                  _description_text, _ticket_icon, _ticket_num_text, _stone_num_text, _lotra_check_button,
                  _lotra_button_view, _box_lotra_reset_button, _exchange_button, _point_icon, _point_num_text,
                  _box_get_num_group_obj, _box_get_num_text)
};

}  // namespace tovrik
