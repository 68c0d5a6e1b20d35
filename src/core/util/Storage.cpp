#include "src/core/util/Storage.h"

#include "platform/Storage.h"

namespace tovrik {

int64_t Storage::GetFreeDiscSpaceMB() {
  const auto bytes = static_cast<int64_t>(std::filesystem::space(platform::Storage::DataFolder()).available);
  return (bytes + 1023) / 1'048'576;
}

}  // namespace tovrik
