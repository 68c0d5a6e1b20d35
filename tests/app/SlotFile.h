// A saved work without the editor that makes it.
#pragma once

#include "src/core/util/SavedRecord.h"
#include "src/works/SlotFiles.h"

namespace tovrik {

template <class T>
bool WriteSlotFile(const T& document, const std::string& path, const std::string& picture) {
  return SlotFiles::Save(
      path, [&](const std::string& file) { return platform::Storage::WriteFile(file, picture); },
      [&](const std::string& file) { return WriteDocument(document, file); });
}

}  // namespace tovrik
