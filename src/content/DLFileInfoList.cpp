#include "src/content/DLFileInfoList.h"

#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"

#include <boost/algorithm/string/predicate.hpp>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace tovrik {

std::shared_ptr<DLFileInfo> DLFileInfo::Create_from_DLFileListModel_Element(
    const DLFileListModel::Element& element) {
  auto row = std::make_shared<DLFileInfo>();
  row->SetData_fromDLFileListModelElement(element);
  row->file_name_hash = element.file_name_hash;
  return row;
}

void DLFileInfo::SetData_fromDLFileListModelElement(const DLFileListModel::Element& element) {
  file_proj_convert_path = element.hash_file_path;
  hash = element.hash;
  size = element.size;
  default_install = element.default_install;
}

std::string DLFileInfo::GetFilePath() const {
  return VekPath::GetInstallDataPath_SimpleNoHash(file_proj_convert_path);
}

uint32_t DLFileInfoList::CalcHash(std::string_view path) {
  uint32_t hash = 0;
  for (size_t i = 0; i < path.size(); ++i)
    hash ^= static_cast<uint32_t>(static_cast<unsigned char>(path[i])) << (i % 4 * 8);
  return hash;
}

void DLFileInfoList::SetupFromCSVFileList(std::string_view text) {
  SetupFromFileListJson({DLFileListModel::ReadCSVFileList(text)});
}

void DLFileInfoList::SetupFromFileListJson(const FileListJson<DLFileListModel::Row>& list) {
  Clear();
  for (const DLFileListModel::Row& row : list.element_list) Add_fromDLFileListModelElement(*row);
}

DLFileInfoList::Row DLFileInfoList::GetDLFileInfo(const std::string& path) const {
  const uint32_t hash = CalcHash(path);
  const auto found = std::ranges::find_if(_dl_file_info_list, [&](const Row& row) {
    return row->file_name_hash == hash && row->file_proj_convert_path == path;
  });
  return found == _dl_file_info_list.end() ? nullptr : *found;
}

// The name hash tells the cases apart, so it is of no use here.
DLFileInfoList::Row DLFileInfoList::GetDLFileInfoLowerUpperLoose(const std::string& path) const {
  const auto found = std::ranges::find_if(
      _dl_file_info_list, [&](const Row& row) { return boost::iequals(row->file_proj_convert_path, path); });
  return found == _dl_file_info_list.end() ? nullptr : *found;
}

void DLFileInfoList::ApplyDLFileInfo(const std::string& path, const std::string& hash, int64_t size) {
  ApplyDLFileInfo(std::make_shared<DLFileInfo>(DLFileInfo{
      .file_proj_convert_path = path, .hash = hash, .size = size, .file_name_hash = CalcHash(path)}));
}

void DLFileInfoList::ApplyDLFileInfo(const Row& row) {
  if (const Row found = GetDLFileInfo(row->file_proj_convert_path)) {
    found->hash = row->hash;
    found->size = row->size;
  } else {
    _dl_file_info_list.push_back(row);
  }
}

void DLFileInfoList::Add_fromDLFileListModelElement(const DLFileListModel::Element& element) {
  _dl_file_info_list.push_back(DLFileInfo::Create_from_DLFileListModel_Element(element));
}

bool DLFileInfoList::IsSameAs(const DLFileListModel& list) const {
  return std::ranges::equal(
      _dl_file_info_list, list.element_list(), [](const Row& row, const DLFileListModel::Row& other) {
        return row->hash == other->hash && row->file_proj_convert_path == other->hash_file_path;
      });
}

// Rows since the last save of the list, a line for each.
static std::string NewRowsPath() {
  return VekPath::GetDataPath("DLWorkData/new_files.dat");
}

DLFileInfoList DLFileInfoList::LoadFile() {
  DLFileInfoList list;
  if (const auto saved = ReadSavedRecord<DLFileInfoList>(FilePath())) list = std::move(*saved);
  std::erase(list._dl_file_info_list, nullptr);
  std::istringstream lines(platform::Storage::ReadFile(NewRowsPath()).value_or(""));
  for (std::string line; std::getline(lines, line);)
    if (const Row row = ParseSavedRecord<DLFileInfo>(line, NewRowsPath())) list.ApplyDLFileInfo(row);
  return list;
}

void DLFileInfoList::Save() const {
  std::error_code ignored;
  if (Save(FilePath())) std::filesystem::remove(NewRowsPath(), ignored);
}

bool DLFileInfoList::Save(const std::string& path) const {
  return platform::Storage::WriteFile(path, Util::JsonSerializeObject(*this));
}

// Each begins a line of its own, whatever a killed app has left before it.
void DLFileInfoList::SaveRow(const DLFileInfo& row) {
  std::ofstream(NewRowsPath(), std::ios::app) << "\n" + Util::JsonSerializeObject_WebApi(row);
}

std::string DLFileInfoList::FilePath() {
  return VekPath::GetDataPath("DLWorkData/work_file_list.dat");
}

}  // namespace tovrik
