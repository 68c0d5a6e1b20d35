// Asks whether a pose or part shall be unlocked with keys. No screen calls this.
#pragma once

#include "src/economy/items/ReleaseItemManager.h"
#include "src/ui/CostQuestion.h"

namespace engine {
class RichText;
}

namespace tovrik {

class UseItemInfoView;

namespace ItemSale {

// "UI/Items/ReleaseItemCheckDialog".
class ReleaseItemCheckDialog : public CostQuestion {
 public:
  // Opens it. The action runs when the user agrees, and is to unlock the item.
  void SetData(const ReleaseTargetItemData& target,
               std::function<void(const ReleaseTargetItemData&)> on_release);

 private:
  Ref<UseItemInfoView> _use_item_info_view;
  Ref<RichText> _release_check_text;
  Ref<RichText> _have_warning_text;
  Ref<Button> _release_button;

  ENGINE_DESCRIBE(ReleaseItemCheckDialog, CostQuestion, _use_item_info_view, _release_check_text,
                  _have_warning_text, _release_button)
};

}  // namespace ItemSale

}  // namespace tovrik
