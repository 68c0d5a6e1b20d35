// The buttons that draw: for one and for ten, each with stones, tickets or a discount, and for a whole box.
#pragma once

#include "src/economy/lotra/LotraPage.h"

namespace engine {
class Button;
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

using DrawAction = std::function<void(const LotraPage::OnLotraData&)>;

class LotraButton : public Component {
 public:
  // The item is what it's paid with.
  void SetData(const LotraPage::LotraData& lotra, int lotra_count, int use_item_type, int use_item_id,
               DrawAction action, bool is_all_lotra = false);
  // For a box that holds too little.
  void Disable(bool shows_warning);
  void Show() { Owner().SetActive(true); }
  void Hide() { Owner().SetActive(false); }

  Ref<Button> _button;
  Ref<RichText> _button_text;
  Ref<Image> _use_icon;
  Ref<RichText> _use_value_text;
  Ref<SceneObject> _warning_text_group_obj;

 private:
  ENGINE_DESCRIBE(LotraButton, Component, _button, _button_text, _use_icon, _use_value_text,
                  _warning_text_group_obj)
};

struct LotraDiscountData {
  std::shared_ptr<const MLotraDiscountModel> model;
  int uses = 0;  // that the user has had
  int Left() const { return model->discount_count - uses; }
};

class LotraDiscountButton : public LotraButton {
 public:
  void SetData(const LotraPage::LotraData& lotra, int lotra_count, const LotraDiscountData& discount,
               DrawAction action);

  Ref<RichText> _discount_text;
  Ref<SceneObject> _disable_obj;  // covers it once it is used up
  Ref<RichText> _disable_text;

 private:
  ENGINE_DESCRIBE(LotraDiscountButton, LotraButton, _discount_text, _disable_obj, _disable_text)
};

// All buttons for one number of draws.
class LotraUseTypeButton : public Component {
 public:
  void SetData(const LotraPage::LotraData& lotra, int inventory_ticket_num, const DrawAction& action);
  Ref<SceneObject> FindLotraButtonObj() const;

  Ref<LotraDiscountButton> _discount_lotra_button;  // beside the others
  Ref<LotraDiscountButton> _free_lotra_button;      // in their place
  Ref<LotraButton> _stone_lotra_button;
  Ref<LotraButton> _ticket_lotra_button;
  int _lotra_target = 0;  // 0: one draw, 1: ten

 private:
  int Count() const { return _lotra_target == 0 ? 1 : 10; }
  bool ShowDiscount(Ref<LotraDiscountButton> button, bool is_free, const LotraPage::LotraData& lotra,
                    const DrawAction& action) const;

  ENGINE_DESCRIBE(LotraUseTypeButton, Component, _discount_lotra_button, _free_lotra_button,
                  _stone_lotra_button, _ticket_lotra_button, _lotra_target)
};

class LotraButtonView : public Component {
 public:
  void SetData(const LotraPage::LotraData& lotra, int inventory_ticket_num, const DrawAction& action);
  Ref<SceneObject> FindLotraButtonObj(int lotra_button_type) const;  // 1: the first, else the second

  Ref<LotraButton> _lotra_all_button1;
  Ref<LotraUseTypeButton> _lotra_use_type_button1;
  Ref<LotraUseTypeButton> _lotra_use_type_button2;

 private:
  ENGINE_DESCRIBE(LotraButtonView, Component, _lotra_all_button1, _lotra_use_type_button1,
                  _lotra_use_type_button2)
};

}  // namespace tovrik
