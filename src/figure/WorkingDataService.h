// Work that was interrupted, for taking it up again.
#pragma once

#include "src/core/Singleton.h"

namespace tovrik {

class WorkingDataService : public Singleton<WorkingDataService> {
 public:
  void Init() {}
};

}  // namespace tovrik
