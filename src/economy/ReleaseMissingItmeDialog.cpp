/*
 * Lists the parts a pose lacks, shows their common price and lets the user unlock them or go on
 * without them. The public entries turn their input into a list of release items and meet in the
 * private Show, which sets up the one window for unlocking or for selecting a pose. From there the
 * unlock button sends the request and answers after a done message, while the pose-only button
 * answers at once with an empty list. The tick for today is handled when the window hides.
 */
#include "src/economy/ReleaseMissingItmeDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "src/content/MDataMgr.h"
#include "src/core/ItemParam.h"
#include "src/core/Localization.h"
#include "src/core/OneDateOnlySettingData.h"
#include "src/net/InventoryItem.h"
#include "src/ui/DoneDialog.h"
#include "src/ui/Scroller.h"
#include "src/ui/widgets/CmnButton.h"
#include "src/ui/widgets/UseItemInfoView.h"

namespace tovrik {

ENGINE_COMPONENT(ReleaseMissingItmeDialog)

namespace {

// What can't be unlocked isn't offered.
ReleaseKeys::ReleaseItems FindReleaseItems(const std::vector<MissingZRObjData>& missing) {
  ReleaseKeys::ReleaseItems items;
  for (const MissingZRObjData& part : missing) {
    const ResponseItemData& key = part.response_item_data;
    if (const auto item = MDataMgr::Instance().GetMReleaseItemDataModelMgr().GetFindData_byItemId(
            key.item_type, key.item_id, key.item_id_param1, key.item_id_param2))
      items.push_back(item);
  }
  return items;
}

// Lets a ReleaseAction stand where Show wants a SelectAction: the flag is dropped, and an empty
// action becomes one that does nothing.
ReleaseMissingItmeDialog::SelectAction WithoutAnswer(ReleaseAction action) {
  return [action = std::move(action)](const auto& items, bool) {
    if (action) action(items);
  };
}

}  // namespace

void ReleaseMissingItmeDialog::ShowPartsReleaseDialogAtPoseRelease(
    const std::vector<MissingZRObjData>& missing, ReleaseAction end_action) {
  Show(DIALOG_TYPE::POSE_RELEASE, FindReleaseItems(missing), WithoutAnswer(std::move(end_action)));
}

void ReleaseMissingItmeDialog::ShowPartsReleaseDialogAtPoseRelease(int release_item_id,
                                                                   ReleaseAction end_action) {
  const MDataMgr& master = MDataMgr::Instance();
  const auto release = master.GetMReleaseItemModelMgr().GetFindData(release_item_id);
  ReleaseKeys::ReleaseItems parts;
  if (release)
    parts = master.GetMReleaseItemDataModelMgr().GetFindDataList_byItemType(
        ItemType::FigureParts, release->GetReleaseItemDataIdList());
  // Parts the user owns are dropped, so the window may open with an empty list and only the
  // pose-only button left to use.
  std::erase_if(parts, [](const auto& part) {
    return InventoryItem::OfUser().IsHaveItem(part->item_type, part->item_id, part->item_id_param1, 0);
  });
  Show(DIALOG_TYPE::POSE_RELEASE, parts, WithoutAnswer(std::move(end_action)));
}

void ReleaseMissingItmeDialog::ShowPartsReleaseDialogAtPoseSelection(
    const std::vector<MissingZRObjData>& missing, SelectAction end_action) {
  // With the dialog switched off for today the caller still gets its answer, an empty list and
  // true, so that it can go on.
  if (OneDateOnlySettingData::Instance().ShouldShowMissingPartsReleaseDialog())
    Show(DIALOG_TYPE::POSE_SELECT, FindReleaseItems(missing), end_action);
  else if (end_action)
    end_action({}, true);
}

void ReleaseMissingItmeDialog::Show(DIALOG_TYPE type, const ReleaseKeys::ReleaseItems& parts,
                                    const SelectAction& end_action) {
  const bool is_select = type == DIALOG_TYPE::POSE_SELECT;
  ClosableWindow::Show();
  _warning_description_obj->SetActive(!is_select);
  _dialog_disp_limit_obj->SetActive(is_select);
  // The window is reused: without this a tick from last time would still be set and count again on
  // hiding.
  _dialog_disp_limit_tgl->SetValueQuietly(false);
  ShowList(parts);
  const bool has_keys = ReleaseKeys::ShowKeys(parts, _use_item_info_view, _release_key_missing_text);
  // ShowKeys also returns true for an empty list, hence the second test.
  _parts_release_button->SetInteractable(has_keys && !parts.empty());
  SetHideAnimFunc([this] { KeepChoiceOfToday(); });
  // The captures are copies because the parameters are references that need not outlive this call.
  _parts_release_button->SetButtonAct([this, is_select, parts, end_action] {
    ReleaseKeys::Release(parts, [self = Ref(*this), is_select, end_action](const auto& items) {
      if (!self) return;
      self->Close();
      const char* const text =
          is_select ? "パーツを解放しました。" : "パーツを解放しました。\n次はポーズです。";
      // The caller hears of the parts through the done message, not straight from the reply.
      DoneDialog::Show(GetTextData(text)->text, [self, items, end_action] {
        if (self && end_action) end_action(items, true);
      });
    });
  });
  _pose_only_button->ChangeButtonTextByKey(is_select ? "このまま使う" : _pose_only_text_key);
  _pose_only_button->SetButtonAct([this, end_action] {
    Close();
    if (end_action) end_action({}, true);
  });
}

void ReleaseMissingItmeDialog::ShowList(const ReleaseKeys::ReleaseItems& parts) {
  const MDataMgr& master = MDataMgr::Instance();
  const auto rows = std::make_shared<std::vector<Scroller::Row>>();
  for (const auto& part : parts) {
    const auto row = std::make_shared<ScrollerData>();
    // The row's index before it is added: "0", "1" and so on.
    row->key = std::to_string(rows->size());
    row->SetText(master.GetItemNameTextData(part->item_type, part->item_id, part->item_id_param1,
                                            part->item_id_param2));
    row->SetItemIcon(part->item_type, part->item_id, part->item_id_param1, part->item_id_param2);
    rows->push_back(row);
  }
  _scroller->Startup(Scroller::SCROLL_MODE::vertical, rows);
}

void ReleaseMissingItmeDialog::OnHideCallback() {
  // ShowList fills the scroller anew on the next Show.
  _scroller->Destroy();
}

void ReleaseMissingItmeDialog::KeepChoiceOfToday() {
  // Show hides the toggle's object before a pose is unlocked, so there a tick can't be saved.
  if (!_dialog_disp_limit_obj->IsActiveSelf() || !_dialog_disp_limit_tgl->Value()) return;
  OneDateOnlySettingData& today = OneDateOnlySettingData::Instance();
  today.should_show_missing_parts_release_dialog = 1;
  today.Save();
}

}  // namespace tovrik
