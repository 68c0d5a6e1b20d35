#include "src/content/DLFileListModel.h"

#include "src/core/AppSettingData.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <stdexcept>

namespace tovrik {

namespace {

std::vector<std::string_view> Split(std::string_view text, char separator) {
  std::vector<std::string_view> parts;
  for (size_t end = 0; end != text.npos; text.remove_prefix(std::min(end + 1, text.size()))) {
    end = text.find(separator);
    parts.push_back(text.substr(0, end));
  }
  return parts;
}

template <class T>
T ReadNumber(std::string_view column) {
  while (!column.empty() && (column.back() == ' ' || column.back() == '\r')) column.remove_suffix(1);
  T number{};
  const char* const end = column.data() + column.size();
  if (const auto [stop, error] = std::from_chars(column.data(), end, number);
      error != std::errc() || stop != end)
    throw std::invalid_argument("\"" + std::string(column) + "\" in the download list is no number");
  return number;
}

// Files are written and deleted at these paths, so none may lead elsewhere.
bool IsInsideInstallFolder(std::string_view path) {
  return std::ranges::none_of(Split(path, '/'), [](std::string_view segment) {
    return segment.empty() || segment == "." || segment == ".." || segment.find('\\') != segment.npos ||
           segment.find('\0') != segment.npos;
  });
}

std::string ListPath(const std::string& name) {
  return AppSettingData::Instance().GetLanguaueCode() + "/" + name + VekPath::GetBuildTargetString();
}

}  // namespace

bool IsWholeFile(const std::string& path, int64_t size) {
  std::error_code error;
  const auto found = std::filesystem::file_size(path, error);
  return !error && static_cast<int64_t>(found) == size;
}

std::string Md5In(const std::string& hash) {
  const bool is_md5 = hash.size() == 32 && hash.find_first_not_of("0123456789abcdef") == hash.npos;
  return is_md5 ? hash : "";
}

DLFileListModel::Element DLFileListModel::Element::InitWithCSVLineData(
    const std::vector<std::string_view>& columns) {
  if (columns.size() < 5) throw std::invalid_argument("a row of the download list is too short");
  return {.hash = std::string(columns[1]),
          .size = ReadNumber<int64_t>(columns[2]),
          .default_install = ReadNumber<int>(columns[3]) == 1,
          .hash_file_path = std::string(columns[0]),
          .file_name_hash = ReadNumber<uint32_t>(columns[4])};
}

bool DLFileListModel::Element::IsDefaultInstallTarget() const {
  return default_install ||
         AppSettingData::Instance().GetDataDownloadMode() == AppSettingData::DATA_DOWNLOAD_MODE::FULL;
}

std::string DLFileListModel::Element::GetFilePath() const {
  return VekPath::GetInstallDataPath_SimpleNoHash(hash_file_path);
}

DLFileListModel::DLFileListModel(const std::vector<Row>& rows) {
  for (const Row& row : rows) Add(row);
}

std::vector<DLFileListModel::Row> DLFileListModel::ReadCSVFileList(std::string_view text) {
  std::vector<Row> rows;
  for (const std::string_view line : Split(text, '\n')) {
    const auto row = std::make_shared<Element>(Element::InitWithCSVLineData(Split(line, ',')));
    if (IsInsideInstallFolder(row->hash_file_path))
      rows.push_back(row);
    else
      VekDbg::LogError("The download list names a file outside the install folder: " + row->hash_file_path);
  }
  return rows;
}

void DLFileListModel::Add(const Row& row) {
  _by_path.emplace(row->hash_file_path, _element_list.size());
  _element_list.push_back(row);
}

bool DLFileListModel::Contains(const Row& row) const {
  return std::ranges::find(_element_list, row) != _element_list.end();
}

DLFileListModel::Row DLFileListModel::GetFindElement(const std::string& path) const {
  const auto found = _by_path.find(path);
  return found == _by_path.end() ? nullptr : _element_list[found->second];
}

bool DLFileListModel::IsInEqualFile(const Element& element) const {
  const Row found = GetFindElement(element.hash_file_path);
  return found && found->hash == element.hash && element.IsWhole();
}

int64_t DLFileListModel::GetInstallTotalSize() const {
  int64_t size = 0;
  for (const Row& row : _element_list)
    if (row->IsDefaultInstallTarget()) size += row->size;
  return size;
}

int64_t DLFileListModel::GetTotalSize() const {
  int64_t size = 0;
  for (const Row& row : _element_list) size += row->size;
  return size;
}

std::string GetWebListFileName() {
  return ListPath("web_download_list_");
}
std::string GetVerDataFileName() {
  return ListPath("ver_data_") + ".json";
}

}  // namespace tovrik
