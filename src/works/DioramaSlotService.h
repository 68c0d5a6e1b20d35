// The user's saved dioramas, by slot.
#pragma once

#include "shared/Limits.h"
#include "src/core/Singleton.h"
#include "src/figure/ZRDiorama.h"

namespace tovrik {

// Knows all documents of the folder. Whoever writes one tells it.
class DioramaSlotService : public Singleton<DioramaSlotService> {
 public:
  static constexpr int SLOT_NUM = DIORAMA_SLOTS;
  using ModelPtr = ZRDiorama::ModelPtr;

  DioramaSlotService() { LoadDioramaData(); }

  static std::string GetZRDioramaDataFolderPath();
  static std::string GetZRDioramaDataFileName(int slot_num);  // without extension
  static std::string GetZRDioramaDataPath(int slot_num);
  static std::string GetThumbnailPath(int slot_num);  // "" when there is none

  void LoadDioramaData();
  void ResetData();
  // Into its slot, in place of what is there. False when it can't be written; that stays then.
  bool Save(const ModelPtr& model);
  // The same for one that is written already.
  void UpdateZRDioramaData(const ModelPtr& model);
  void RemoveZRDioramaData(const ModelPtr& model);
  void RemoveZRDioramaData(int slot_num) { RemoveZRDioramaData(GetZRDioramaModel_bySlotNum(slot_num)); }

  void AddWorldCnt(int world_id, int cnt) { _diorama_world_cnt_dic[world_id] += cnt; }
  // A saved diorama that moves to another world is counted where it was until the folder is read anew.
  int GetDioramaCntAppropriateInWorld(int world_id) const;
  ModelPtr GetZRDioramaModel_bySlotNum(int slot_num) const;
  const std::vector<ModelPtr>& GetZRDioramaModelList() const { return _load_diorama_data_list; }
  static int GetSlotUnusedNum();  // the lowest; -1 when all have files, be they damaged

  // ---- No screen calls these ----
  ModelPtr GetZRDioramaModel_byUniqueName(const std::string& unique_name) const;
  int GetZRDioramaNum() const { return static_cast<int>(_load_diorama_data_list.size()); }
  bool IsSlotEmpty(int slot_num) const { return !GetZRDioramaModel_bySlotNum(slot_num); }
  bool IsVacantSlot() const { return _used_slot_num_list.size() < SLOT_NUM; }

 private:
  void Add(const ModelPtr& model);

  std::map<int, int> _diorama_world_cnt_dic;
  std::vector<ModelPtr> _load_diorama_data_list;
  std::vector<int> _used_slot_num_list;
};

}  // namespace tovrik
