// What is known of an item, as a part of several pages.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Button;
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

struct ItemCommonData;
class WorldAvailableDialog;

// Rows without data are hidden. Ids of texts, brands and series count from 1.
class ItemDetailInfoView : public Component {
 public:
  void SetItemName(int disp_name_id);
  void SetCodeName(const ItemCommonData& item, bool is_enpty_hide);
  void SetCodeName(int item_type, int item_id, int item_id_param1, int item_id_param2, bool is_enpty_hide);
  void SetBarand(int brand_id);
  void SetTitle(int title_id);
  void SetDescription(int description_id);
  // To the item's page in the web.
  void SetupWebButton(int item_type, int item_id, bool is_hide);
  // To the worlds that it can be used in.
  void SetupWorldButton(int title_id, int item_type, int item_id, bool is_hide);

  // The code name, brand and series each stand in a row of their own.
  Ref<RichText> _item_name_text;
  Ref<RichText> _item_code_name_text;
  Ref<RichText> _description_text;
  Ref<RichText> _bland_text;
  Ref<RichText> _series_text;
  Ref<Button> _web_button;
  Ref<Button> _world_button;
  Ref<SceneObject> _dialog_parent;             // none: there is no world button
  Ref<SceneObject> _tovrik_original_icon_obj;  // for items without a page in the web

 private:
  void ShowCodeNameRow();

  Ref<WorldAvailableDialog> _world_available_dialog;

  ENGINE_DESCRIBE(ItemDetailInfoView, Component, _item_name_text, _item_code_name_text, _description_text,
                  _bland_text, _series_text, _web_button, _world_button, _dialog_parent,
                  _tovrik_original_icon_obj)
};

class ItemRarityView : public Component {
 public:
  void LoadRarityImage(int rarity);  // 0: none

  Ref<Image> _rarity_image;

 private:
  ENGINE_DESCRIBE(ItemRarityView, Component, _rarity_image)
};

}  // namespace tovrik
