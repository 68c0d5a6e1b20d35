// Installs the content in bulk, on the download page.
#pragma once

#include "src/content/DLFileListModel.h"
#include "src/core/Basics.h"
#include "src/core/Singleton.h"

#include <optional>

namespace tovrik {

class ErrorDialog;

// Compares what is installed with the server's list, and fetches what is missing or has changed. In SPLIT
// mode that is the default install only; DLFileMgr fetches the rest one by one.
//
//   co_await manager.LoadAllLists();
//   if (manager.IsUpdateFile()) co_await manager.StartDownloadData();
//   manager.WriteLocalListFromWebList();
//
// Failures set the error flag, which the page clears.
class DownloadManager : public Singleton<DownloadManager> {
 public:
  DownloadManager();
  ~DownloadManager();

  void Setup_AfterLogin();  // where the lists lie depends on the login
  void Reset();

  // ---- The lists ----
  Task LoadDownloadList();
  // DLFileMgr's as well, which tells whether this one is cut, and without the error flag of before.
  Task LoadAllLists();
  bool IsUpdateFile() const { return !_update_file_list_model.element_list().empty(); }
  bool EqualVer() const { return _local_file_list_ver == _web_file_list_ver; }
  bool IsMissingLocalFile() const;  // of those that are listed as installed
  // Of what the mode installs.
  int64_t GetUpdateAllSizeByte() const { return _update_file_list_model.GetInstallTotalSize(); }
  float GetUpdateAllSizeKByte() const { return static_cast<float>(GetUpdateAllSizeByte()) / 1024; }
  float GetUpdateAllSizeMByte() const { return GetUpdateAllSizeKByte() / 1024; }
  int GetUpdateFileCount() const { return static_cast<int>(_update_file_list_model.element_list().size()); }

  // ---- The download ----
  // While files fail the user may try them again or give up; that ends it with the error flag.
  Task StartDownloadData();
  bool IsUpdateEnd() const { return _now_update_cnt >= GetUpdateFileCount(); }
  int64_t GetTotalDownloadSize() const { return _totalDownloadSize; }
  int64_t GetTotalDownloadedSize() const { return _totalDownloadedSize2; }  // with what is under way
  bool GetErrorFlg() const { return _download_error_flg; }
  void SetErrorFlg(bool is_error) { _download_error_flg = is_error; }
  void ErrorDownload() { _download_error_flg = true; }

  // ---- What is installed, for the next start ----
  void WriteLocalListFromWebList();     // after a download without failures
  void WriteLocalListFromSuspension();  // what an interrupted one has got
  // The version goes with them once all is there.
  void WriteAllLocalDownloadList(const std::vector<DLFileListModel::Row>& rows, const std::string& version);
  bool IsDownloadEnd() const;  // of what the mode installs
  // When nothing was to fetch, but the versions differ. None: the server's.
  void WriteVerDataFromWeb(const std::optional<std::string>& version = std::nullopt);

  // ---- Clearing ----
  void DownloadDataClear();       // all content
  void DownloadTableDataClear();  // the tables
  void CacheDataClear();
  void DeleteCacheFiles();

  // ---- No screen calls these ----
  // Asks the server whether there is something new, and runs one of the actions; either may be none.
  Task CheckUpdateAndAction(Action update_action, Action no_update_action);
  // Something new leads to the title.
  Task CheckUpdateAndTitleDialog(Action no_update_action = {});
  // For developers: the whole download without its page.
  Task DebugDataDownload();
  int64_t GetUpdateSize() const { return _update_file_list_model.GetTotalSize(); }
  int64_t GetFileSize(const std::string& path) const;  // as installed; -1 when it isn't
  int GetNowUpdateCnt() const { return _now_update_cnt; }
  int64_t GetNowUpdateSize() const { return _totalDownloadSize; }

 private:
  struct CurlConnectionRequestCallback;
  using Request = std::shared_ptr<CurlConnectionRequestCallback>;
  // What is still to fetch; the smallest file stands last.
  class DownloadList;

  Task LoadWebVerData();
  Task LoadWebDownloadList();
  TaskOf<std::optional<std::string>> LoadText(std::string url);  // none after a failure
  void Fail(const std::string& error);
  void CreateUpdateFileList();

  Task WebDownloadFile();
  Task WebDownloadCurlConnection();
  TaskOf<bool> HasNewContent();  // since its version was read
  void RequestFiles(DownloadList& queue);
  void OnPerformCallbackWebDownload(const Request& request);
  void OnInstalled(const DLFileListModel::Row& row);
  bool IsTransferring() const;
  int64_t GetRequestDownloadBytes() const;
  std::shared_ptr<ErrorDialog> ShowErrorDialog();
  void ForgetInstalledData();
  Task DebugDataDownload_STEP2();

  std::string _LocalListPath;
  std::string _LocalVerDataPath;
  DLFileListModel _local_file_list_model;
  std::string _local_file_list_ver;
  DLFileListModel _web_file_list_model;
  std::string _web_file_list_ver;
  DLFileListModel _update_file_list_model;
  int _now_update_cnt = 0;
  bool _download_error_flg = false;
  DLFileListModel _download_end_model;
  int64_t _totalDownloadSize = 0;
  int64_t _totalDownloadedSize1 = 0;  // of complete files
  int64_t _totalDownloadedSize2 = 0;
  bool _isLargeFileDownload = false;
  bool _isErrorFind = false;  // since the last retry
  std::vector<Request> _requestList;
  std::vector<DLFileListModel::Row> _retryList;
  std::weak_ptr<DownloadList> _queue;  // of the run under way; it goes with its task
};

}  // namespace tovrik
