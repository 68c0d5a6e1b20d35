// Room on the device.
#pragma once

#include <cstdint>

namespace tovrik {

class Storage {
 public:
  // Throws when the system doesn't tell.
  static int64_t GetFreeDiscSpaceMB();
};

}  // namespace tovrik
