/*
 * Fills the rows of the pose and parts lists, and keeps them right while things are unlocked. Rows
 * come from the master tables through SetPose and SetParts, or from the user's saved slots through
 * CreateUserRows. Unlock and Take open the dialogs, and the items that these report are written
 * back into the rows before the caller's action runs. The cells then show each row's state, with
 * key icons that are loaded when first needed.
 */
#include "src/browse/DataSelectScroller.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "shared/Limits.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/ItemParam.h"
#include "src/core/Localization.h"
#include "src/core/util/PlainText.h"
#include "src/core/util/UtilObject.h"
#include "src/core/util/UtilText.h"
#include "src/economy/ReleaseItemDialog.h"
#include "src/economy/ReleaseMissingItmeDialog.h"
#include "src/figure/ZRObj.h"
#include "src/net/InventoryItem.h"
#include "src/ui/ControlSound.h"
#include "src/ui/UtilBinding.h"
#include "src/works/SlotFiles.h"

namespace tovrik {

ENGINE_COMPONENT(DataSelectScroller)
ENGINE_COMPONENT(PoseSelectScroller)

// ---- Rows -------------------------------------------------------------------------------------

void DataSelectScrollerData::SetItem(int type, int id, int param1) {
  SetItemIcon(type, id, param1);
  item_type = type;
  item_id = id;
  item_id_param1 = param1;
  item_id_param2 = 0;
  // Looked up once, when the row is made; UpdateScrollData keeps it right afterwards.
  is_getting = InventoryItem::OfUser().IsHaveItem(type, id, param1, 0);
}

void DataSelectScrollerData::SetRelease(int release_item_id) {
  const auto release = MDataMgr::Instance().FindReleaseItemDataByReleaseItemId(release_item_id);
  // Without release data the id stays -1, which Unlock and the buttons take as a row that can't be
  // unlocked.
  if (!release) return;
  release_item_data_id = release->release_item_data_id;
  release_key_item_id = release->release_key_item_id;
  needs_release_item_num = release->needs_release_key_num;
}

void DataSelectScrollerData::SetPose(const MZRPoseModel& pose) {
  // A preset has no slot, so -1 is passed; saved poses get their key from the pose itself.
  key = ZRPose::s_GetUniqueName(true, pose.name, -1);
  name = pose.name;
  is_preset = true;
  SetText(MDataMgr::Instance().GetTextData(pose.disp_name_id));
  SetItem(ItemType::FigurePose, pose.zr_package_id, pose.zr_pose_id);
  SetRelease(pose.release_item_id);
  cost = pose.GetCost(pose.zr_package_id);
  missing_zr_obj_data_list = pose.CheckMissingParts(pose.zr_package_id);
}

void DataSelectScrollerData::SetParts(const MZRPartsModel& parts) {
  // Parts have one name for both uses. Their list of missing parts stays empty, so Unlock goes
  // straight to the release dialog.
  key = name = parts.parts_name;
  SetText(MDataMgr::Instance().GetTextData(parts.disp_name_id));
  SetItem(ItemType::FigureParts, parts.zr_package_id, parts.zr_parts_idx);
  SetRelease(parts.release_item_id);
  cost = parts.cost;
}

namespace {

// A saved pose belongs to the user, so it counts as owned and its release id stays -1. It can
// still miss parts, which are looked up for the figure's package.
std::shared_ptr<DataSelectScrollerData> CreateUserRow(const ZRPose& pose, const std::string& figure_name,
                                                      int package_id) {
  const auto row = std::make_shared<DataSelectScrollerData>();
  row->key = pose.GetUniqueName();
  row->name = pose._name;
  row->text = Util::PlainText(pose._name);
  row->image_path = SlotFiles::GetImagePath(ZRObj::s_GetZRPosePath_User(figure_name, pose._slot_num));
  row->load_mode = Scroller::LOAD_MODE::app;
  row->cost = pose.GetCost(package_id);
  row->missing_zr_obj_data_list = pose._parts.CheckMissingParts(package_id);
  row->is_getting = true;
  return row;
}

// Has neither key nor name; is_slot_empty tells the lists to treat it as a free slot.
std::shared_ptr<DataSelectScrollerData> CreateEmptyRow(int slot_num) {
  const auto row = std::make_shared<DataSelectScrollerData>();
  const auto text = GetTextData("スロット");
  row->slot_name_text = text->text + std::to_string(slot_num);
  row->slot_name_text_font_name = text->font_name;
  row->is_slot_empty = true;
  row->image_path = "Style/Icon/plus";
  row->load_mode = Scroller::LOAD_MODE::resources;
  return row;
}

}  // namespace

Scroller::Rows PoseSelectScroller::CreateUserRows(const std::string& figure_name) {
  const auto rows = std::make_shared<std::vector<Row>>();
  const auto package = MDataMgr::Instance().GetMZRPackageModelMgr().GetFindData_byName(figure_name);
  const ZRObj::PoseList poses = ZRObj::s_LoadPoseAll_User(figure_name);
  // One row for each slot, free or not, in slot order: slot 3 is at index 2. The edit list finds a
  // renamed pose by this rule, so free slots must not be skipped.
  for (int slot = 1; slot <= POSE_SLOTS; ++slot) {
    const auto pose = std::ranges::find(poses, slot, &ZRPose::_slot_num);
    const auto row = pose == poses.end() ? CreateEmptyRow(slot)
                                         : CreateUserRow(**pose, figure_name, package ? package->id : 0);
    row->slot_num = slot;
    rows->push_back(row);
  }
  return rows;
}

// ---- What was unlocked ------------------------------------------------------------------------

void DataSelectScroller::Unlock(const DataSelectScrollerData& row, Ref<ReleaseItemDialog> dialog,
                                Ref<ReleaseMissingItmeDialog> parts_dialog, Action end_action) {
  if (row.release_item_data_id == -1) return;
  // Copies the id instead of the row, which is only a reference and may be gone when the dialogs
  // answer.
  const Action unlock = [this, dialog, id = row.release_item_data_id, end_action = std::move(end_action)] {
    dialog->Show(id, [this, end_action](const ItemList& items) {
      UpdateScrollData(items);
      Run(end_action);
    });
  };
  // Nothing is missing, so the release dialog opens without the one for parts.
  if (row.missing_zr_obj_data_list.empty()) return unlock();
  // The parts come first, and the release dialog follows from this callback.
  parts_dialog->ShowPartsReleaseDialogAtPoseRelease(row.missing_zr_obj_data_list,
                                                    [this, unlock](const ItemList& items) {
                                                      UpdateScrollerData_byMissingParts(items);
                                                      unlock();
                                                    });
}

void DataSelectScroller::Take(const DataSelectScrollerData& pose, Ref<ReleaseMissingItmeDialog> parts_dialog,
                              Action action) {
  // A complete pose needs no question, and the action runs before this method returns.
  if (pose.missing_zr_obj_data_list.empty()) return Run(action);
  parts_dialog->ShowPartsReleaseDialogAtPoseSelection(
      pose.missing_zr_obj_data_list,
      [this, action = std::move(action)](const ItemList& items, bool should_execute) {
        // Parts that were unlocked count even if the user then decides against the action.
        UpdateScrollerData_byMissingParts(items);
        if (should_execute) Run(action);
      });
}

// Only ever sets the flag, so a row that is already owned stays so. One item may match several
// rows.
void DataSelectScroller::UpdateScrollData(const ItemList& items) {
  for (int i = 0; i < GetScrollerDataCount(); ++i) {
    const auto row = GetData<DataSelectScrollerData>(i);
    if (std::ranges::any_of(items, [&row](const auto& item) { return IsSameItem(*row, item); }))
      row->is_getting = true;
  }
  RefreshItemView();
}

// Removes the unlocked parts from every row, since several poses can miss the same one. A row
// whose list becomes empty loses its "Missing" mark with the refresh.
void DataSelectScroller::UpdateScrollerData_byMissingParts(const ItemList& items) {
  for (int i = 0; i < GetScrollerDataCount(); ++i)
    std::erase_if(GetData<DataSelectScrollerData>(i)->missing_zr_obj_data_list,
                  [&items](const MissingZRObjData& missing) {
                    return std::ranges::any_of(items, [&missing](const ResponseItemData& item) {
                      return IsSameItem(item, missing.response_item_data);
                    });
                  });
  RefreshItemView();
}

// ---- Cells ------------------------------------------------------------------------------------

void PoseSelectScroller::UpdateItemView(int index, SceneObject& view) {
  DataSelectScroller::UpdateItemView(index, view);
  const auto row = GetData<DataSelectScrollerData>(index);
  if (!row) return;
  // Marked only on owned poses; for locked ones Unlock asks about the parts.
  Util::SetActive_ObjPath(view, "Missing", row->is_getting && !row->missing_zr_obj_data_list.empty());
  Util::SetActive_ObjPath(view, "Empty", row->is_slot_empty);
  if (row->is_slot_empty) ControlSound::Set({view.Get<Button>()}, DEFAULT_SE::NONE);
  Util::SetUIText(view, "Empty/Text", row->slot_name_text, row->slot_name_text_font_name);
}

void PoseSelectScroller::ShowKeys(SceneObject& keys, const DataSelectScrollerData& row) {
  const int key_id = row.release_key_item_id;
  const int owned = InventoryItem::OfUser().GetHaveItemNum(ItemType::ReleaseKey, key_id, 0, 0);
  // With 2 keys owned and 5 needed this reads "2/5".
  Util::SetUIText(keys, "Text", Util::Format("{0}/{1}", owned, row.needs_release_item_num));
  // The first call for a key stores an empty entry, which also marks it as requested. Later calls
  // find the entry and start no second load, and the icon stays hidden until the entry is filled.
  const auto [icon, is_new] = _release_key_sprite_dic.try_emplace(key_id);
  keys.Find("Icon")->Get<Image>()->SetSprite(icon->second);
  Util::SetActive_ObjPath(keys, "Icon", static_cast<bool>(icon->second));
  if (is_new) StartTask(LoadReleaseKeyIcon(key_id));
}

Task PoseSelectScroller::LoadReleaseKeyIcon(int key_item_id) {
  const auto icon = co_await Util::LoadItemSmallIcon_ABFile_Async(ItemType::ReleaseKey, key_item_id);
  // The empty entry stays, so a failed load isn't tried again until Destroy clears the map.
  if (!icon) co_return;
  _release_key_sprite_dic[key_item_id] = icon;
  // Cells that were drawn without the icon have to be drawn again.
  RefreshItemView();
}

void PoseSelectScroller::Destroy() {
  // Tasks stop before the map is cleared, or a late icon could be written into it again.
  StopTasks();
  _release_key_sprite_dic.clear();
  DataSelectScroller::Destroy();
}

}  // namespace tovrik
