// The download list and what of it is installed.
#pragma once

#include "src/core/Singleton.h"

namespace tovrik {

class DownloadManager : public Singleton<DownloadManager> {
 public:
  // Forgets and deletes all downloaded content.
  void DownloadDataClear();
  void Setup_AfterLogin() {}
  void Reset() {}
};

}  // namespace tovrik
