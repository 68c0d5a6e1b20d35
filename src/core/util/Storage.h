// Room on the device.
#pragma once

#include <cstdint>

namespace tovrik {

class Storage {
 public:
  // Where downloads and the user's files go. Throws when the system doesn't tell.
  static int64_t GetFreeDiscSpaceMB();
};

}  // namespace tovrik
