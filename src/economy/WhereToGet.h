// Where a thing can be had that the user doesn't own.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

// The key of a notice for whoever taps it.
const char* GetNoticeOfMissingItem(int item_type, int item_id);

}  // namespace tovrik
