// Downloads of single files while the app runs.
#pragma once

#include "src/core/Singleton.h"

namespace tovrik {

class DLFileMgr : public Singleton<DLFileMgr> {
 public:
  void Update() {}
  void ClenupWork() {}
};

}  // namespace tovrik
