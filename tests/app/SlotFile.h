// A saved work without the editor that makes it.
#pragma once

#include "src/core/util/SavedRecord.h"
#include "src/works/SlotFiles.h"

namespace tovrik {

template <class T>
bool WriteSlotFile(const T& document, const std::string& path, const std::string& picture) {
  return WriteDocument(document, path) &&
         platform::Storage::WriteFile(SlotFiles::GetImagePath(path), picture);
}

}  // namespace tovrik
