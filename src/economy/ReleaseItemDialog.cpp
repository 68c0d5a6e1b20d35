/*
 * Shows one pose or part with its icon, names and details, either with a button to unlock it or as
 * already unlocked. Both ways go through ShowItem, which finds the entry, opens the window and
 * fills it. A press leads to Release, which closes the window after the unlocking and opens a
 * notice, from which the caller's action runs.
 */
#include "src/economy/ReleaseItemDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/ItemParam.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/ui/DoneDialog.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/widgets/UseItemInfoView.h"

namespace tovrik {

ENGINE_COMPONENT(ReleaseItemDialog)

void ReleaseItemDialog::Show(int release_item_data_id, ReleaseAction end_action) {
  const ReleaseItem item = ShowItem(release_item_data_id);
  // ShowItem hasn't opened the window in this case, and the action won't run.
  if (!item) return;
  // Switched on each time, because ShowReleased may have switched both off in this same window.
  _release_item_group_obj->SetActive(true);
  _release_button->Owner().SetActive(true);
  ReleaseKeys::ShowQuestion(*item, _release_check_text);
  // The button can be pressed only when the user has the keys for this one item.
  _release_button->SetInteractable(ReleaseKeys::ShowKeys({item}, _use_item_info_view, _have_warning_text));
  Util::SetButtonAct(_release_button,
                     [this, item, end_action = std::move(end_action)] { Release(item, end_action); });
}

void ReleaseItemDialog::ShowReleased(int release_item_data_id) {
  if (!ShowItem(release_item_data_id)) return;
  _release_item_group_obj->SetActive(false);
  _release_button->Owner().SetActive(false);
}

ReleaseItemDialog::ReleaseItem ReleaseItemDialog::ShowItem(int release_item_data_id) {
  const MDataMgr& master = MDataMgr::Instance();
  const ReleaseItem item = master.GetMReleaseItemDataModelMgr().GetFindData(release_item_data_id);
  if (!item) {
    VekDbg::LogError("There is nothing to release: " + std::to_string(release_item_data_id));
    return nullptr;
  }
  ClosableWindow::Show();
  // An icon still loading for the item shown before must not arrive after the new one and replace
  // it.
  _icon_task.Stop();
  _icon_task = StartTask(Util::SetItemLargeIconImageAssetBundle(
      _item_large_icon, item->item_type, item->item_id, item->item_id_param1, item->item_id_param2));
  master.SetTextItemName(_item_name_text, item->item_type, item->item_id, item->item_id_param1,
                         item->item_id_param2);
  const ItemCommonData data =
      master.GetItemCommonData(item->item_type, item->item_id, item->item_id_param1, item->item_id_param2);
  master.SetTextItemCodeName(_item_code_name_text, data, false);
  _item_cost_text->SetText(std::to_string(data.cost));
  master.SetBrandName(_item_brand_text, data.brand_id);
  master.SetTitleName(_item_title_text, data.title_id);
  // Hides the parent along with the label when there is no value: a cost of 0 hides its whole
  // line, a cost of 5 shows it.
  for (const auto& [label, value] :
       {std::pair(_item_cost_text, data.cost), std::pair(_item_brand_text, data.brand_id),
        std::pair(_item_title_text, data.title_id)})
    label->Owner().Parent()->SetActive(value > 0);
  return item;
}

void ReleaseItemDialog::Release(const ReleaseItem& item, const ReleaseAction& end_action) {
  ReleaseKeys::Release({item}, [self = Ref(*this), item, end_action](const auto& items) {
    // The dialog may be gone by the time the unlocking is done; then neither the notice nor the
    // action follows.
    if (!self) return;
    self->Hide();
    // Every type other than a pose gets the text for parts.
    const char* const text =
        item->item_type == ItemType::FigurePose ? "ポーズを解放しました。" : "パーツを解放しました。";
    // Kept so that GetConfirmationDialogOkButtonObj can find the button of the notice.
    self->_confirmation_dialog = DoneDialog::Show(GetTextData(text)->text, [self, items, end_action] {
      if (self && end_action) end_action(items);
    });
  });
}

Ref<SceneObject> ReleaseItemDialog::GetReleaseButtonObj() const {
  return _release_button->Owner();
}

Ref<SceneObject> ReleaseItemDialog::GetConfirmationDialogOkButtonObj() const {
  // None until an item was unlocked here and its notice opened.
  return _confirmation_dialog ? Ref<SceneObject>(_confirmation_dialog->_closeButton->Owner()) : nullptr;
}

}  // namespace tovrik
