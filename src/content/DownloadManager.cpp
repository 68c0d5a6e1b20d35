#include "src/content/DownloadManager.h"

#include "src/core/VekDbg.h"

namespace tovrik {

void DownloadManager::DownloadDataClear() {
  VekDbg::Log("All DownloadDataClear Clear");
}

}  // namespace tovrik
