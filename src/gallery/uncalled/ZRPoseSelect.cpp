/*
 * Lets the user pick a pose from two lists and gives its key back as the result of a task. Choose
 * builds both lists, fills the scroller and waits; a tap on a row stores its key and ends the
 * sheet, which wakes the task. The tabs just swap which of the finished lists is shown.
 */
#include "src/gallery/uncalled/ZRPoseSelect.h"

#include "engine/core/ComponentType.h"
#include "src/content/MDataMgr.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilObject.h"
#include "src/core/util/UtilText.h"
#include "src/economy/ShopTagButton.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(ZRPoseSelectScroller)
ENGINE_COMPONENT(ZRPoseSelect)

void ZRPoseSelectScroller::UpdateItemView(int index, SceneObject& view) {
  PoseSelectScroller::UpdateItemView(index, view);
  const auto row = GetData<DataSelectScrollerData>(index);
  if (!row) return;
  // A release_item_data_id of -1 means that no item unlocks the pose, so no keys are shown.
  const bool is_unlockable = !row->is_getting && row->release_item_data_id != -1;
  // Comes after the base class has filled the cell, to override what it did with "Missing".
  if (!row->is_getting) Util::SetActive_ObjPath(view, "Missing", false);
  Util::SetActive_ObjPath(view, "Lock/Unlock", is_unlockable);
  if (is_unlockable) ShowKeys(*view.Find("Lock/Unlock"), *row);
}

// ---- Rows -------------------------------------------------------------------------------------

Scroller::Rows ZRPoseSelect::CreatePresetPoseDataList(const MZRPackageModel& package) {
  const auto rows = std::make_shared<std::vector<Scroller::Row>>();
  for (const auto& pose :
       SortedForList(MDataMgr::Instance().GetMZRPoseModelMgr().GetFindDataList(package.id))) {
    const auto row = std::make_shared<DataSelectScrollerData>();
    row->SetPose(*pose);
    rows->push_back(row);
  }
  return rows;
}

Scroller::Rows ZRPoseSelect::CreateUserPoseDataList(const MZRPackageModel& package) {
  const Scroller::Rows rows = PoseSelectScroller::CreateUserRows(package.name);
  // Empty slots have nothing to choose.
  std::erase_if(*rows, [](const Scroller::Row& row) {
    return static_cast<const DataSelectScrollerData&>(*row).is_slot_empty;
  });
  // The key is what Choose returns and what the sort below compares, so it has to be set before
  // sorting.
  for (const Scroller::Row& row : *rows) row->key = static_cast<const DataSelectScrollerData&>(*row).name;
  std::ranges::stable_sort(*rows, {},
                           [order = TextOrder()](const Scroller::Row& row) { return order(row->key); });
  return rows;
}

// ---- The sheet --------------------------------------------------------------------------------

TaskOf<std::string> ZRPoseSelect::Choose(int zr_package_id) {
  // Cleared for each opening; if the sheet closes without a tap, the result is "" and not the pose
  // chosen last time.
  _chosen_pose.clear();
  Owner().SetActive(true);
  const auto package = MDataMgr::Instance().GetMZRPackageModelMgr().GetFindData(zr_package_id);
  // For an unknown figure both lists are this empty one, so ShowList can always read them and
  // shows _none_obj.
  const auto none = std::make_shared<std::vector<Scroller::Row>>();
  _preset_pose_scroller_data_list = package ? CreatePresetPoseDataList(*package) : none;
  _user_pose_scroller_data_list = package ? CreateUserPoseDataList(*package) : none;
  _preset_pose_tab->SetButtonFunc([this] { ShowList(true); });
  _user_pose_tab->SetButtonFunc([this] { ShowList(false); });
  // Stores the key before End, because the task returns _chosen_pose once it sees the end.
  _scroller->_item_listener = [this](const Scroller::Row& row) {
    _chosen_pose = row->key;
    End();
  };
  ShowList(true);
  co_await Open();
  co_await Until{[this] { return IsEnd(); }};
  co_await Close();
  co_return _chosen_pose;
}

void ZRPoseSelect::OnDisabled() {
  // Clears the scroller whenever the sheet is disabled; ShowList starts it anew.
  _scroller->Destroy();
}

void ZRPoseSelect::ShowList(bool is_preset) {
  _preset_pose_tab->SetSelected(is_preset);
  _user_pose_tab->SetSelected(!is_preset);
  const Scroller::Rows& rows = is_preset ? _preset_pose_scroller_data_list : _user_pose_scroller_data_list;
  _none_obj->SetActive(rows->empty());
  _scroller->Startup(Scroller::SCROLL_MODE::vertical, rows);
}

}  // namespace tovrik
