// Room on the device.
#pragma once

#include <cstdint>

namespace tovrik {

class Storage {
 public:
  // Where downloads and the user's files go. Throws when the system doesn't tell.
  static int64_t GetFreeDiscSpaceMB();
  // Whether a file of that size could be written there now, by all limits that the system sets.
  static bool HasRoomFor(int64_t bytes);
};

}  // namespace tovrik
