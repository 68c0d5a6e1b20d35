// Unlocks a pose or a part of a figure with release keys.
#pragma once

#include "src/economy/ReleaseKeys.h"
#include "src/ui/CostQuestion.h"

namespace engine {
class Image;
}

namespace tovrik {

class DoneDialog;

// Placed in a page and used again and again.
class ReleaseItemDialog : public CostQuestion {
 public:
  // The action runs only when the item was unlocked and the user has seen so.
  void Show(int release_item_data_id, ReleaseAction end_action);
  void ShowReleased(int release_item_data_id);  // just to look at it

  // For guides.
  Ref<SceneObject> GetReleaseButtonObj() const;
  Ref<SceneObject> GetConfirmationDialogOkButtonObj() const;  // none until it is unlocked

  Ref<Image> _item_large_icon;
  Ref<RichText> _item_name_text;
  Ref<RichText> _item_code_name_text;
  Ref<RichText> _item_cost_text;  // these three go with the rows that they stand in:
  Ref<RichText> _item_brand_text;
  Ref<RichText> _item_title_text;
  Ref<SceneObject> _release_item_group_obj;  // what it costs
  Ref<UseItemInfoView> _use_item_info_view;
  Ref<RichText> _release_check_text;
  Ref<RichText> _have_warning_text;
  Ref<Button> _release_button;

 private:
  using ReleaseItem = MReleaseItemDataModelMgr::RowPtr;

  using ClosableWindow::Show;
  ReleaseItem ShowItem(int release_item_data_id);
  void Release(const ReleaseItem& item, const ReleaseAction& end_action);

  TaskHandle _icon_task;
  Ref<DoneDialog> _confirmation_dialog;

  ENGINE_DESCRIBE(ReleaseItemDialog, CostQuestion, _item_large_icon, _item_name_text, _item_code_name_text,
                  _item_cost_text, _item_brand_text, _item_title_text, _release_item_group_obj,
                  _use_item_info_view, _release_check_text, _have_warning_text, _release_button)
};

}  // namespace tovrik
