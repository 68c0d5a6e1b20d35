// The server's dates for the user: where the device is, as the present language writes them.
#pragma once

#include "src/core/util/JapanTime.h"

#include <string>

namespace tovrik {

std::string ShownDate(const JapanTime& date);
// A text that is no date stays as it is.
std::string ShownDate(const std::string& date);

}  // namespace tovrik
