// The data server's list of all downloadable files.
#pragma once

#include "engine/data/Json.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace tovrik {

// Whether the file is there, and as long as the list says: what came in place of it seldom is.
bool IsWholeFile(const std::string& path, int64_t size);
// What a transfer compares the file with. The list may have hashes of other kinds: then there is none.
std::string Md5In(const std::string& hash);

// Rows of the list as the bulk download sees them. A row never changes once it is in a list, and the same row
// may stand in several.
class DLFileListModel {
 public:
  struct Element {
    std::string hash;  // of the content
    int64_t size = 0;
    bool default_install = false;
    std::string hash_file_path;  // below the install folder; its segments are hashed
    uint32_t file_name_hash = 0;
    BOOST_DESCRIBE_CLASS(Element, (), (hash, size, default_install, hash_file_path, file_name_hash), (), ())

    // Columns: path, content hash, size, 1 for the default install, hash of the path. Throws
    // std::invalid_argument when one is missing or no number.
    static Element InitWithCSVLineData(const std::vector<std::string_view>& columns);
    // Whether the bulk download fetches it in the present mode.
    bool IsDefaultInstallTarget() const;
    std::string GetFilePath() const;
    bool IsWhole() const { return IsWholeFile(GetFilePath(), size); }
  };
  using Row = std::shared_ptr<Element>;

  DLFileListModel() = default;
  explicit DLFileListModel(const std::vector<Row>& rows);

  // Reads the server's list. One malformed row spoils it all: throws std::invalid_argument. A row that leads
  // out of the install folder is left out with an error line.
  static std::vector<Row> ReadCSVFileList(std::string_view text);

  const std::vector<Row>& element_list() const { return _element_list; }
  void Add(const Row& row);
  bool Contains(const Row& row) const;                // this very row
  Row GetFindElement(const std::string& path) const;  // the first of that path, or none
  bool IsInEqualFile(const Element& element) const;   // listed with the same hash, and the file is whole
  int64_t GetInstallTotalSize() const;                // of what the bulk download fetches

  // ---- No screen calls these ----
  int64_t GetTotalSize() const;

 private:
  std::vector<Row> _element_list;
  std::unordered_map<std::string_view, size_t> _by_path;
};

// The bulk download's list of what it has installed, as a file.
template <class Row>
struct FileListJson {
  std::vector<Row> element_list;
  BOOST_DESCRIBE_CLASS(FileListJson, (), (element_list), (), ())
};

// The version of all the content.
struct VerDataJson {
  std::string data_ver;
  BOOST_DESCRIBE_CLASS(VerDataJson, (), (data_ver), (), ())
};

// Where the list and the version of the present language lie on the data server, before hashing.
std::string GetWebListFileName();
std::string GetVerDataFileName();

}  // namespace tovrik
