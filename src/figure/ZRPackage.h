// A package of the catalogue: a figure, a prop or a background.
#pragma once

namespace tovrik {

class ZRPackage {
 public:
  enum class ZR_TYPE { NONE = -1, ZR = 0, OBJ = 1, BG = 2 };
};

}  // namespace tovrik
