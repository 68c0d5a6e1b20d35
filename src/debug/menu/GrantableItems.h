// What developers can be given: the items of the master tables.
#pragma once

#include "src/net/apimgr/ResponseItemData.h"

#include <vector>

namespace tovrik::GrantableItems {

constexpr int ANY_PACKAGE = -1;

// All kinds, by rising numbers; the last two stand for many.
std::vector<int> Types();
// Those of a type, one of each and in the order of their tables. Poses and parts may be those of one package.
// Sounds come all, whichever kind of them is asked for, each under its own type.
std::vector<ResponseItemData> OfType(int item_type, int package_id = ANY_PACKAGE);

}  // namespace tovrik::GrantableItems
