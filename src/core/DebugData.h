// Switches for developers.
#pragma once

#include "src/core/Singleton.h"

namespace tovrik {

struct DebugDataModel {
  bool is_force_lite_model = false;
  bool is_force_hi_model = false;
  bool is_disable_hash_data = false;
};

class DebugData : public Singleton<DebugData> {
 public:
  // Never, so the switches have no effect.
  bool IsUseDebugData() const { return false; }
  DebugDataModel& Data() { return _data; }

 private:
  DebugDataModel _data;
};

}  // namespace tovrik
