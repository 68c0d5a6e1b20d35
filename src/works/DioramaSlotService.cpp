/*
 * Keeps the readable diorama files of one folder in memory, together with the number per world and
 * the slots in use. The constructor fills these records, and saving or removing a model updates
 * them without reading the folder again. Thumbnails and free slots are looked up on disk instead.
 */
#include "src/works/DioramaSlotService.h"

#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/works/SlotFiles.h"

namespace tovrik {

std::string DioramaSlotService::GetZRDioramaDataFolderPath() {
  return VekPath::GetDataPath("ZR_Diorama_Data");
}

std::string DioramaSlotService::GetZRDioramaDataFileName(int slot_num) {
  return "diorama_slot_" + std::to_string(slot_num);
}

std::string DioramaSlotService::GetZRDioramaDataPath(int slot_num) {
  // Slot 3 gives "diorama_slot_3.json" in the data folder.
  return GetZRDioramaDataFolderPath() + "/" + GetZRDioramaDataFileName(slot_num) + ".json";
}

std::string DioramaSlotService::GetThumbnailPath(int slot_num) {
  const std::string path = SlotFiles::GetImagePath(GetZRDioramaDataPath(slot_num));
  return VekPath::FileExists(path) ? path : "";
}

void DioramaSlotService::LoadDioramaData() {
  // Without this a second load would list and count each diorama twice.
  ResetData();
  const std::string folder = GetZRDioramaDataFolderPath();
  for (const std::string& file : VekPath::GetFindFileList(folder, true, ".*\\.json$"))
    if (const ModelPtr model = ZRDiorama::MODEL::CreateLoad(folder + "/" + file)) Add(model);
}

void DioramaSlotService::ResetData() {
  _diorama_world_cnt_dic.clear();
  _load_diorama_data_list.clear();
  _used_slot_num_list.clear();
}

// The list, the world count and the used slots change together here; RemoveZRDioramaData takes
// back all three.
void DioramaSlotService::Add(const ModelPtr& model) {
  _load_diorama_data_list.push_back(model);
  AddWorldCnt(model->world_id, 1);
  _used_slot_num_list.push_back(model->slot_num);
}

bool DioramaSlotService::Save(const ModelPtr& model) {
  // The file comes first, so a failed write leaves the records as they were.
  if (!WriteDocument(*model, GetZRDioramaDataPath(model->slot_num))) return false;
  UpdateZRDioramaData(model);
  return true;
}

void DioramaSlotService::UpdateZRDioramaData(const ModelPtr& model) {
  const auto slot = std::ranges::find(_load_diorama_data_list, model->slot_num,
                                      [](const ModelPtr& m) { return m->slot_num; });
  // A known slot keeps its place in the list and its entry among the used slots; only the model is
  // swapped.
  if (slot == _load_diorama_data_list.end())
    Add(model);
  else
    *slot = model;
}

void DioramaSlotService::RemoveZRDioramaData(const ModelPtr& model) {
  // Compares pointers, so another model object of the same slot is not found. A null from the
  // overload that takes a slot number ends at the next line, before it is read. The file itself is
  // not touched.
  const auto found = std::ranges::find(_load_diorama_data_list, model);
  if (found == _load_diorama_data_list.end()) return;
  AddWorldCnt(model->world_id, -1);
  const auto used = std::ranges::find(_used_slot_num_list, model->slot_num);
  if (used != _used_slot_num_list.end()) _used_slot_num_list.erase(used);
  _load_diorama_data_list.erase(found);
}

int DioramaSlotService::GetDioramaCntAppropriateInWorld(int world_id) const {
  // Looks up without the index operator, which would add an entry for an unknown world.
  const auto found = _diorama_world_cnt_dic.find(world_id);
  return found == _diorama_world_cnt_dic.end() ? 0 : found->second;
}

DioramaSlotService::ModelPtr DioramaSlotService::GetZRDioramaModel_bySlotNum(int slot_num) const {
  for (const ModelPtr& model : _load_diorama_data_list)
    if (model->slot_num == slot_num) return model;
  return nullptr;
}

int DioramaSlotService::GetSlotUnusedNum() {
  // Asks the disk and not the list, so a file that could not be loaded still holds its slot. With
  // files in 1, 2 and 4 the result is 3.
  for (int slot_num = 1; slot_num <= SLOT_NUM; ++slot_num)
    if (!VekPath::FileExists(GetZRDioramaDataPath(slot_num))) return slot_num;
  return -1;
}

DioramaSlotService::ModelPtr DioramaSlotService::GetZRDioramaModel_byUniqueName(
    const std::string& unique_name) const {
  for (const ModelPtr& model : _load_diorama_data_list)
    if (model->GetUniqueName() == unique_name) return model;
  return nullptr;
}

}  // namespace tovrik
