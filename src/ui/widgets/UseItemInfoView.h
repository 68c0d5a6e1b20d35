// Shows how many of an item there are before and after some are used.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/core/Common.h"

namespace tovrik {

class UseItemInfoView : public Component {
 public:
  void SetItemIcon(int item_type, int item_id, int param1, int param2);
  void SetItemValue(int64_t before, int64_t use);
  void Show();
  void Hide();

  Ref<Image> _item_icon;
  Ref<RichText> _item_value_before_num_text;
  Ref<RichText> _item_value_after_num_text;
  Ref<RichText> _item_use_num_text;
  Color _default_text_color{0, 0, 0, 1};
  Color _shortage_text_color{0, 0, 1, 1};

  // ---- No screen calls these ----
  void HideItemIcon();

 private:
  ENGINE_DESCRIBE(UseItemInfoView, Component, _item_icon, _item_value_before_num_text,
                  _item_value_after_num_text, _item_use_num_text, _default_text_color, _shortage_text_color)
};

}  // namespace tovrik
