// What the user has bought, traded or got for a sale.
#pragma once

#include "src/ui/RewardItemDetailDialog.h"

namespace tovrik {

struct LocalizationTextData;

// "Prefabs/GotItemsDialog", in its page's scene. A single thing is shown large, several as a list.
class GotItemsDialog : public RewardItemDetailDialog {
 public:
  // The note tells that something lies in the present box. The action runs when the close has begun.
  void OpenDialog(const LocalizationTextData& text, const std::vector<ResponseItemData>& items,
                  bool is_send_present_box, Action on_close);

  Ref<RichText> _text;
  Ref<Image> _picture;
  Ref<RichText> _number;  // below the picture
  Ref<SceneObject> _have_limit_obj;

 private:
  TaskHandle _settling;  // taps don't close it yet

  ENGINE_DESCRIBE(GotItemsDialog, RewardItemDetailDialog, _text, _picture, _number, _have_limit_obj)
};

}  // namespace tovrik
