// Unlocks all poses and parts of a figure at once.
#pragma once

#include "src/economy/ReleaseKeys.h"
#include "src/ui/CostQuestion.h"

namespace tovrik {

// Placed in a page and used again and again.
class ReleaseItemAllDialog : public CostQuestion {
 public:
  // The action runs only when they were unlocked and the user has seen so.
  void Show(int package_id, ReleaseAction end_action);

  Ref<RichText> _description_text_1;
  // Poses and parts are paid with keys of their own.
  Ref<UseItemInfoView> _pose_use_item_info_view;
  Ref<UseItemInfoView> _parts_use_item_info_view;
  Ref<RichText> _pose_key_warning_text;
  Ref<RichText> _parts_key_warning_text;
  Ref<Button> _release_btn;

 private:
  using ClosableWindow::Show;

  ENGINE_DESCRIBE(ReleaseItemAllDialog, CostQuestion, _description_text_1, _pose_use_item_info_view,
                  _parts_use_item_info_view, _pose_key_warning_text, _parts_key_warning_text, _release_btn)
};

}  // namespace tovrik
