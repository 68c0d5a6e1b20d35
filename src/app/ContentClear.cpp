/*
 * Drops what is loaded before the downloaded data is deleted; the restart variant then opens the
 * title scene.
 */
#include "src/app/ContentClear.h"

#include "src/app/VekApp.h"
#include "src/content/ABMgr.h"
#include "src/content/DownloadManager.h"

namespace tovrik {

void ClearContent() {
  ABMgr::Instance().UnloadAll_Force();
  DownloadManager::Instance().DownloadDataClear();
}

void ClearContentAndRestart() {
  ClearContent();
  VekApp::Instance().LoadScene("Title");
}

}  // namespace tovrik
