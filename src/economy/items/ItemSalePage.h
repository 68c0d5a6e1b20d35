// What the user owns: to look at, to sell and to lock.
#pragma once

#include "src/app/PageBase.h"
#include "src/economy/items/ItemTabs.h"

namespace tovrik {

namespace FigureFilter {
class FigureFilterDialog;
}

namespace ItemSale {

class ItemListManager;
class ItemToggleManager;

class ItemSalePage : public PageBase {
 public:
  void StartFrame() override;
  bool IsStartFrameCmpCustom() override { return true; }
  Ref<SceneObject> FindTutorialGuidTargetObj(int script_no, const std::vector<std::string>& params) override;

 private:
  Task Startup();
  void SetButtons();
  void LoadChoices(ItemToggleType type);
  void UpdateToggleData();
  void SetLockMode(bool is_lock_mode);
  void SendApiItemLock();

  Ref<ItemToggleManager> _item_toggle_manager;
  Ref<ItemListManager> _item_list_manager;
  Ref<Button> _sort_button;
  Ref<Button> _filter_button;
  Ref<Button> _lock_mode_button;
  Ref<Button> _lock_mode_end_button;  // in a row of its own, which is there in lock mode
  Ref<FigureFilter::FigureFilterDialog> _figure_filter_dialog;
  Ref<Sort::SortDialog> _sort_dialog;

  ENGINE_DESCRIBE(ItemSalePage, PageBase, _item_toggle_manager, _item_list_manager, _sort_button,
                  _filter_button, _lock_mode_button, _lock_mode_end_button, _figure_filter_dialog,
                  _sort_dialog)
};

}  // namespace ItemSale

}  // namespace tovrik
