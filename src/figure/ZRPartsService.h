// Sees to it that who owns a figure owns its default parts.
#pragma once

#include "src/core/Basics.h"
#include "src/core/Singleton.h"

namespace tovrik {

class ZRPartsService : public Singleton<ZRPartsService> {
 public:
  // Asks the server for those that are missing. Pages that show figures or parts do so first.
  Task ReleasePossessionFigureDefaultParts();
};

}  // namespace tovrik
