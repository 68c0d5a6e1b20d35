/*
 * Shows a package's poses and parts as pictures in two tabs and leads a tap on one to the fitting
 * dialog. SetData turns the tables into one list of targets and hands them to views that are used
 * again for the next package; a tab merely hides the views of the other kind. Whether something is
 * owned is asked of the inventory, so after an unlock the marks are worked out anew and the
 * owner's action is run.
 */
#include "src/economy/items/ReleaseItemManager.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "src/browse/DataSelectScroller.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/economy/ReleaseItemAllDialog.h"
#include "src/economy/ReleaseItemDialog.h"
#include "src/economy/ReleaseMissingItmeDialog.h"
#include "src/net/InventoryItem.h"
#include "src/ui/ShowViews.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/widgets/ToggleText.h"

namespace tovrik::ItemSale {

ENGINE_COMPONENT(ReleaseItemView)
ENGINE_COMPONENT(ReleaseItemManager)

// ---- A pose or part ---------------------------------------------------------------------------

bool ReleaseTargetItemData::IsOwned() const {
  return InventoryItem::OfUser().IsHaveItem(item_type, item_id, item_id_param1, 0);
}

bool ReleaseTargetItemData::IsMissingParts() const {
  // The parts are those attached to the pose's own release entry. With none attached nothing
  // counts as missing, as any_of is false for an empty list.
  const auto parts =
      MDataMgr::Instance().GetAttachmentReleaseItemDataIdList(ItemType::FigureParts, release_item_id);
  return std::ranges::any_of(parts, [](const auto& part) {
    return !InventoryItem::OfUser().IsHaveItem(part->item_type, part->item_id, part->item_id_param1,
                                               part->item_id_param2);
  });
}

void ReleaseItemView::SetData(const Target& target, std::function<void(const Target&)> on_release) {
  // The new target is stored and compared with the old in one go, so an unchanged view keeps its
  // picture. Otherwise the old loading is stopped first, or a late picture could land on a view
  // that now shows something else.
  if (std::exchange(_release_target_item_data, target) != target) {
    _loading.Stop();
    _thumb_image->SetEnabled(false);
    _loading = CoroutineHandler::StartStaticCoroutine(Util::SetItemIconImageAssetBundle(
        _thumb_image, target.item_type, target.item_id, target.item_id_param1));
  }
  // Bound each time, also for the same target, since the action may be another one. The lambda
  // keeps its own copy of the target.
  Util::SetButtonAct(_thumb_button, [target, on_release = std::move(on_release)] { on_release(target); });
  UpdateLock();
}

void ReleaseItemView::UpdateLock() {
  const bool is_owned = _release_target_item_data.IsOwned();
  _lock_obj->SetActive(!is_owned);
  _release_missing_obj->SetActive(is_owned && _release_target_item_data.IsMissingParts());
}

// ---- All of them ------------------------------------------------------------------------------

void ReleaseItemManager::SetData(int package_id, std::function<void(int)> update_release_all_btn) {
  _package_id = package_id;
  _update_release_all_btn_act = std::move(update_release_all_btn);
  const MDataMgr& master = MDataMgr::Instance();
  std::vector<ReleaseTargetItemData> targets;
  // Poses come first, then parts, all in one list: 5 poses and 3 parts take views 0 to 7.
  for (const auto& pose : SortedForList(master.GetMZRPoseModelMgr().GetFindDataList(package_id)))
    targets.push_back({ItemType::FigurePose, package_id, pose->zr_pose_id, pose->release_item_id});
  for (const auto& part :
       SortedForList(master.GetMZRPartsModelMgr().GetFindDataList_byZRPackageId(package_id)))
    targets.push_back({ItemType::FigureParts, package_id, part->zr_parts_idx, part->release_item_id});
  _used_view_num = targets.size();
  ShowViews(_release_item_view_list, _used_view_num, _release_item_view_base->Owner());
  for (size_t i = 0; i < _used_view_num; ++i)
    _release_item_view_list[i]->SetData(
        targets[i], [this](const ReleaseTargetItemData& chosen) { OnReleaseItem(chosen); });
  for (size_t i = 0; i < _toggles.size(); ++i) {
    _toggles[i]->SetValueChangedFunc([this, i](bool is_on) {
      if (is_on) ShowTab(i);
    });
    _toggles[i]->SetEnableToggle(true, i == 0);
  }
  // Called directly, so the first tab is laid out even if its toggle reports no change.
  ShowTab(0);
}

void ReleaseItemManager::ShowTab(size_t index) {
  const int item_type = index == 1 ? ItemType::FigureParts : ItemType::FigurePose;
  for (size_t i = 0; i < _release_item_view_list.size(); ++i) {
    ReleaseItemView& view = *_release_item_view_list[i];
    // Views past the used ones may still hold targets of an earlier package, so the type alone
    // wouldn't do.
    view.Owner().SetActive(i < _used_view_num && view.GetData().item_type == item_type);
  }
  _scroll_rect->StopMovement();
  _scroll_rect->SetNormalizedPosition(Axis::Vertical, 1);
}

void ReleaseItemManager::OnReleaseItem(const ReleaseTargetItemData& target) {
  const auto release = MDataMgr::Instance().FindReleaseItemDataByReleaseItemId(target.release_item_id);
  if (!release) return;
  const int id = release->release_item_data_id;
  if (target.IsOwned()) return _release_item_detail_dialog->ShowReleased(id);
  // The id is kept by value, because the dialogs answer after this function has returned.
  const Action unlock = [this, id] {
    _release_item_detail_dialog->Show(id, [this](const auto&) { UpdateViews(); });
  };
  if (!target.IsMissingParts()) return unlock();
  _release_missing_itme_dialog->ChangeReleasePoseOnlyButtonTextByKey("release_pose_only_button_text");
  // Missing parts come first, and the pose's own dialog opens from the reply. The views are
  // refreshed in between, so the new parts show even if the pose is then left locked.
  _release_missing_itme_dialog->ShowPartsReleaseDialogAtPoseRelease(target.release_item_id,
                                                                    [this, unlock](const auto&) {
                                                                      UpdateViews();
                                                                      unlock();
                                                                    });
}

void ReleaseItemManager::OnReleaseAllItem(int package_id) {
  _release_all_item_dialog->Show(package_id, [this](const auto&) { UpdateViews(); });
}

void ReleaseItemManager::UpdateViews() {
  // All views in use are refreshed, not just the tapped one: a new part may end the missing mark
  // on several poses.
  for (size_t i = 0; i < _used_view_num; ++i) _release_item_view_list[i]->UpdateLock();
  // SetData must have run before with a real action, as calling an empty std::function throws.
  _update_release_all_btn_act(_package_id);
}

}  // namespace tovrik::ItemSale
