// The download list as the on-demand downloads see it.
#pragma once

#include "src/content/DLFileListModel.h"

namespace tovrik {

struct DLFileInfo {
  std::string file_proj_convert_path;  // below the install folder; its segments are hashed
  std::string hash;                    // of the content
  int64_t size = 0;
  bool default_install = false;
  uint32_t file_name_hash = 0;
  BOOST_DESCRIBE_CLASS(DLFileInfo, (), (file_proj_convert_path, hash, size, default_install, file_name_hash),
                       (), ())

  static std::shared_ptr<DLFileInfo> Create_from_DLFileListModel_Element(
      const DLFileListModel::Element& element);
  void SetData_fromDLFileListModelElement(const DLFileListModel::Element& element);
  const std::string& GetFileProjPath() const { return file_proj_convert_path; }
  std::string GetFilePath() const;
};

// One list holds what the server has, another what was installed from it.
class DLFileInfoList {
 public:
  using Row = std::shared_ptr<DLFileInfo>;

  // Tells most paths apart without comparing them.
  static uint32_t CalcHash(std::string_view path);

  // Throws std::invalid_argument for a malformed list.
  void SetupFromCSVFileList(std::string_view text);
  void SetupFromFileListJson(const FileListJson<DLFileListModel::Row>& list);
  // The first row of that path; none also when its name hash is wrong.
  Row GetDLFileInfo(const std::string& path) const;
  // Takes over the row's hash and size, or the row itself when there is none of its path.
  void ApplyDLFileInfo(const Row& row);
  void Add_fromDLFileListModelElement(const DLFileListModel::Element& element);
  // Whether both list the same files in the same order.
  bool IsSameAs(const DLFileListModel& list) const;
  void Clear() { _dl_file_info_list.clear(); }

  // Empty when the file is missing or damaged.
  static DLFileInfoList LoadFile();
  void Save() const;
  bool Save(const std::string& path) const;  // a copy elsewhere; false when it can't be written
  // Keeps one row without writing the whole list: it is there at the next start, however this run ends.
  static void SaveRow(const DLFileInfo& row);
  static std::string FilePath();

  // ---- No screen calls these ----
  void ApplyDLFileInfo(const std::string& path, const std::string& hash, int64_t size);
  Row GetDLFileInfoLowerUpperLoose(const std::string& path) const;  // in upper or lower case

 private:
  std::vector<Row> _dl_file_info_list;

  BOOST_DESCRIBE_CLASS(DLFileInfoList, (), (), (), (_dl_file_info_list))
};

}  // namespace tovrik
