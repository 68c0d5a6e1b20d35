// Keeps folders of downloaded pictures small.
#pragma once

#include "src/core/Common.h"

#include <limits>

namespace tovrik {

// Deletes what was last written more than two days ago, what is empty, and what is more than `max_files`; one
// a frame, and none while `is_stopped`, which must outlive the task.
Task TrimCache(std::string folder, const bool& is_stopped,
               size_t max_files = std::numeric_limits<size_t>::max());

}  // namespace tovrik
