// Files and lists.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

namespace tovrik::Util {

bool DeleteFile(const std::string& path);  // a file that isn't there counts as deleted

template <class T>
void AddList_NoDuplication(std::vector<T>& list, const T& value) {
  if (std::find(list.begin(), list.end(), value) == list.end()) list.push_back(value);
}

// ---- No screen calls these ----
// False and a log line when it didn't work. What exists is never overwritten. Missing rights and names that
// no file can have throw std::filesystem::filesystem_error.
bool RenameFile(const std::string& old_path, const std::string& new_path);
bool CopyFile(const std::string& source, const std::string& target);

}  // namespace tovrik::Util
