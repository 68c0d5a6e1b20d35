/*
 * Renames, copies and deletes files, answering false with a log line for ordinary failures. Try
 * runs the work of each function and catches what the library or Refuse throws.
 */
#include "src/core/util/UtilFile.h"

#include "src/core/VekDbg.h"

#include <filesystem>

namespace tovrik::Util {

namespace fs = std::filesystem;

namespace {

template <class Call>
bool Try(Call&& call) {
  try {
    call();
    return true;
  } catch (const fs::filesystem_error& error) {
    if (error.code() == std::errc::permission_denied || error.code() == std::errc::filename_too_long) throw;
    VekDbg::Log(std::string("error : ") + error.what());
    return false;
  }
}

void Refuse(const std::string& path, std::errc reason) {
  throw fs::filesystem_error("refused", path, std::make_error_code(reason));
}

}  // namespace

bool RenameFile(const std::string& old_path, const std::string& new_path) {
  return Try([&] {
    // rename alone can replace an existing file without an error.
    if (fs::exists(new_path)) Refuse(new_path, std::errc::file_exists);
    fs::rename(old_path, new_path);
  });
}

bool CopyFile(const std::string& source, const std::string& target) {
  return Try([&] { fs::copy_file(source, target); });
}

bool DeleteFile(const std::string& path) {
  return Try([&] {
    // remove would also take an empty directory.
    if (fs::is_directory(path)) Refuse(path, std::errc::is_a_directory);
    // A missing file makes remove return false without throwing, so Try still gives true.
    fs::remove(path);
  });
}

}  // namespace tovrik::Util
