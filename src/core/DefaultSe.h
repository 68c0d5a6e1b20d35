// The sounds that controls make.
#pragma once

#include <boost/describe.hpp>

namespace tovrik {

enum class DEFAULT_SE { NONE = -1, OK, CANCEL, SHUTTER, SLIDE };
BOOST_DESCRIBE_ENUM(DEFAULT_SE, NONE, OK, CANCEL, SHUTTER, SLIDE)

}  // namespace tovrik
