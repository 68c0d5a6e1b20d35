// The list that poses and parts of a figure are chosen from.
#pragma once

#include "src/browse/ItemSelectScroller.h"
#include "src/content/FigureTables.h"

namespace tovrik {

class ReleaseItemDialog;
class ReleaseMissingItmeDialog;

struct DataSelectScrollerData : ItemSelectScrollerData {
  // All of it, as the tables have it.
  void SetPose(const MZRPoseModel& pose);  // the key is its unique name
  void SetParts(const MZRPartsModel& parts);

  // How it is unlocked.
  int needs_release_item_num = 0;
  int release_item_data_id = -1;  // -1: it can't be
  int release_key_item_id = 0;

  int item_type = 0;
  int item_id = -1;
  int item_id_param1 = -1;
  int item_id_param2 = -1;
  std::vector<MissingZRObjData> missing_zr_obj_data_list;  // parts that it uses and the user lacks

  // Of the user's own ones.
  int slot_num = -1;
  std::string slot_name_text;
  std::string slot_name_text_font_name;
  bool is_slot_empty = false;

 private:
  void SetItem(int type, int id, int param1);
  void SetRelease(int release_item_id);
};

// Rows of the tables in the order in which their lists show them.
template <class Rows>
Rows SortedForList(Rows rows) {
  std::ranges::stable_sort(
      rows, {}, [](const auto& row) { return std::pair(row->sort_order, row->GetUniqueNo_bySort()); });
  return rows;
}

class DataSelectScroller : public ItemSelectScroller {
 public:
  using ItemList = std::vector<ResponseItemData>;

  // Offers to unlock a row that the user lacks, and before it the parts that it misses. What was unlocked
  // shows at once; the action runs then.
  void Unlock(const DataSelectScrollerData& row, Ref<ReleaseItemDialog> dialog,
              Ref<ReleaseMissingItmeDialog> parts_dialog, Action end_action = {});
  // Runs the action once the user has unlocked the parts that the pose misses, or wants it without them.
  void Take(const DataSelectScrollerData& pose, Ref<ReleaseMissingItmeDialog> parts_dialog, Action action);
  // The user has unlocked them: as rows, and as parts that rows miss.
  void UpdateScrollData(const ItemList& items);
  void UpdateScrollerData_byMissingParts(const ItemList& items);

 private:
  ENGINE_DESCRIBE(DataSelectScroller, ItemSelectScroller)
};

// A cell also shows "Missing" for a pose with parts that the user lacks, and "Empty" for a free slot.
class PoseSelectScroller : public DataSelectScroller {
 public:
  // The user's poses of a figure, and its free slots.
  static Rows CreateUserRows(const std::string& figure_name);

  void UpdateItemView(int index, SceneObject& view) override;
  void Destroy() override;

 protected:
  // The keys that the user has and needs to unlock a row, on an object with "Icon" and "Text".
  void ShowKeys(SceneObject& keys, const DataSelectScrollerData& row);

 private:
  Task LoadReleaseKeyIcon(int key_item_id);

  std::map<int, std::shared_ptr<Sprite>> _release_key_sprite_dic;  // none while it is loaded

  ENGINE_DESCRIBE(PoseSelectScroller, DataSelectScroller)
};

}  // namespace tovrik
