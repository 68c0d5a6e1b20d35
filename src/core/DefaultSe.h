// The sounds that controls make.
#pragma once

namespace tovrik {

enum class DEFAULT_SE { NONE = -1, OK, CANCEL, SHUTTER, SLIDE };

}  // namespace tovrik
