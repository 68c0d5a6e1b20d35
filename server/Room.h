// Room on the disk.
#pragma once

#include <stdexcept>
#include <string>

namespace server {

// There is none for what was to be changed: nothing is. Reading goes on.
struct StorageFull : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// On a full disk no database could be opened, nor anybody log in. So a file in their folder takes up some
// room for that, made while there is enough of it; a folder without a name has none.
void KeepSpareRoom(const std::string& folder);
// False when it's used up.
bool TakeSpareRoom(const std::string& folder);

}  // namespace server
