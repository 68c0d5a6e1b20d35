/*
 * Collects the poses and parts of a figure that the user lacks, shows the keys needed for each
 * kind, and unlocks them all with one press. The button works only when the keys for both kinds
 * suffice. After the unlocking the window closes, a notice appears, and the caller's action runs
 * from that notice with what was unlocked.
 */
#include "src/economy/ReleaseItemAllDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "src/content/FigureTables.h"
#include "src/content/MDataMgr.h"
#include "src/core/FilledText.h"
#include "src/core/ItemParam.h"
#include "src/core/Localization.h"
#include "src/net/InventoryItem.h"
#include "src/ui/DoneDialog.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/widgets/UseItemInfoView.h"

namespace tovrik {

ENGINE_COMPONENT(ReleaseItemAllDialog)

namespace {

// Of the rows, those that the user lacks.
template <class Rows, class Id>
ReleaseKeys::ReleaseItems FindLocked(const Rows& rows, int item_type, Id id) {
  // Id is a pointer to the member that holds the row's id, so one function serves poses and parts,
  // whose ids have different names.
  ReleaseKeys::ReleaseItems locked;
  for (const auto& row : rows) {
    if (InventoryItem::OfUser().IsHaveItem(item_type, row->zr_package_id, (*row).*id, 0)) continue;
    // A row without a release entry is left out, so it is neither counted for the keys nor
    // unlocked.
    if (const auto item = MDataMgr::Instance().FindReleaseItemDataByReleaseItemId(row->release_item_id))
      locked.push_back(item);
  }
  return locked;
}

}  // namespace

void ReleaseItemAllDialog::Show(int package_id, ReleaseAction end_action) {
  const MDataMgr& master = MDataMgr::Instance();
  FilledText("release_all_check_text", {{"#NAME#", master.GetItemName(ItemType::Figure, package_id, 0, 0)}})
      ->Apply_ToUI(_description_text_1);

  ReleaseKeys::ReleaseItems items = FindLocked(master.GetMZRPoseModelMgr().GetFindDataList(package_id),
                                               ItemType::FigurePose, &MZRPoseModel::zr_pose_id);
  const ReleaseKeys::ReleaseItems parts =
      FindLocked(master.GetMZRPartsModelMgr().GetFindDataList_byZRPackageId(package_id),
                 ItemType::FigureParts, &MZRPartsModel::zr_parts_idx);
  // Asked before the parts are appended, so that each view counts its own kind only. Both calls
  // stand apart from the && below, which would skip the second one and leave its view unfilled if
  // the pose keys didn't suffice.
  const bool has_pose_keys = ReleaseKeys::ShowKeys(items, _pose_use_item_info_view, _pose_key_warning_text);
  const bool has_parts_keys =
      ReleaseKeys::ShowKeys(parts, _parts_use_item_info_view, _parts_key_warning_text);
  items.insert(items.end(), parts.begin(), parts.end());
  _release_btn->SetInteractable(has_pose_keys && has_parts_keys);
  // The list is copied into the action, as the local one is gone by the time of the press.
  Util::SetButtonAct(_release_btn, [this, items, end_action = std::move(end_action)] {
    ReleaseKeys::Release(items, [self = Ref(*this), end_action](const auto& unlocked) {
      if (!self) return;
      self->Hide();
      DoneDialog::Show(GetTextData("すべて解放しました。")->text, [self, unlocked, end_action] {
        if (self && end_action) end_action(unlocked);
      });
    });
  });
  ClosableWindow::Show();
}

}  // namespace tovrik
