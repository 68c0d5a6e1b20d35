// Sells some of an item's copies for points.
#pragma once

#include "src/economy/items/ScrollItem.h"
#include "src/ui/CostQuestion.h"

namespace tovrik {

class LongPressButton;
class SimpleDialog;

namespace ItemSale {

class ItemSaleDialog : public CostQuestion {
 public:
  // For items with a price. The action runs when the user has seen what the sale gave.
  void OpenDialog(const ScrollItem::Row& row, Action on_sale_end);

 private:
  void ShowTexts();
  void SetButton();
  void AddSaleNum(int way, int count, LongPressButton& button);
  void SetSaleNum(int num);
  void SendApiItemSale();
  void EndApiItemSale();

  Ref<Image> _item_icon;
  Ref<RichText> _sale_text;
  Ref<RichText> _have_value_text;
  Ref<RichText> _after_have_value_text;
  Ref<RichText> _sale_value_text;
  Ref<LongPressButton> _minus_button;
  Ref<LongPressButton> _plus_button;
  Ref<Button> _min_button;
  Ref<Button> _max_button;
  Ref<RichText> _get_gold_name_text;
  Ref<Image> _get_gold_icon;
  Ref<RichText> _have_gold_text;
  Ref<RichText> _after_have_gold_text;
  Ref<Button> _ok_button;
  Ref<SimpleDialog> _item_sale_end_dialog;

  ScrollItem::Row _row;
  int _have_zr_point = 0;
  int _sale_num = 0;
  int _sale_max_num = 0;
  Action _onSaleEndFunc;
  TaskHandle _loading;  // of the picture

  ENGINE_DESCRIBE(ItemSaleDialog, CostQuestion, _item_icon, _sale_text, _have_value_text,
                  _after_have_value_text, _sale_value_text, _minus_button, _plus_button, _min_button,
                  _max_button, _get_gold_name_text, _get_gold_icon, _have_gold_text, _after_have_gold_text,
                  _ok_button, _item_sale_end_dialog)
};

}  // namespace ItemSale

}  // namespace tovrik
