// Downloads of single files when they are first needed.
#pragma once

#include "src/content/DLFileInfoList.h"
#include "src/core/Basics.h"
#include "src/core/Singleton.h"

#include <optional>

namespace tovrik {

class ContentRequest;
class DownloadDialog_Lite;

// Knows the server's download list and what is installed of it. Paths are those of the list: below the
// install folder, hashed (VekPath::toProjFilePath).
class DLFileMgr : public Singleton<DLFileMgr> {
 public:
  // One download. Whoever asked for it polls it; the user may start it again after a failure.
  class DATA {
   public:
    enum class STATUS { ERROR = -1, NONE = 0, DOWNLOADING = 1, CMP = 2 };

    DATA(DLFileMgr& manager, DLFileInfoList::Row info)
        : _dl_file_mgr(manager), _dl_file_info_srv(std::move(info)) {}
    void StartDownload();
    void Update();

    bool IsEnd() const { return _status != STATUS::DOWNLOADING; }
    bool IsError() const { return _status == STATUS::ERROR; }
    bool IsDownloading() const { return _status == STATUS::DOWNLOADING; }
    std::string GetDownloadURL() const;
    std::string GetFilePath() const { return _dl_file_info_srv->GetFilePath(); }
    const std::string& GetProjPath() const { return _dl_file_info_srv->GetFileProjPath(); }
    int64_t GetFileSize_Srv() const { return _dl_file_info_srv->size; }
    int64_t GetDownloadedCmpSize() const;

    // ---- No screen calls these ----
    STATUS GetStatus() const { return _status; }

   private:
    DLFileMgr& _dl_file_mgr;
    DLFileInfoList::Row _dl_file_info_srv;
    std::shared_ptr<ContentRequest> _web_request;
    STATUS _status = STATUS::NONE;
  };

  // Fetches the server's list, after the login: the names on the server depend on it. What fails shows a
  // dialog, from which the user may try again.
  void StartupFirstConection();
  bool IsCmp_StartupConection() const { return _dl_file_list_srv.has_value(); }
  void StopFirstConnection() { _first_connection.Stop(); }

  // Whether the server has the file.
  bool ExistFile_Srv(const std::string& path) const;
  // Whether the server's list is this one, as far as is known. A list may come cut without any sign of it:
  // two that came apart tell.
  bool IsServerList(const DLFileListModel& list) const {
    return !_dl_file_list_srv || _dl_file_list_srv->IsSameAs(list);
  }
  // Whether it must be fetched: it isn't installed, or isn't as the server has it.
  bool IsDownloadRequest(const std::string& path) const;
  // Whether the device has that content of the file.
  bool IsInstalled(const std::string& path, const std::string& hash, int64_t size) const;
  // The one under way if there is one. None when the server hasn't the file, it's installed already, or there
  // is no room for it.
  std::shared_ptr<DATA> AddReqDLFile(const std::string& path);
  std::shared_ptr<DATA> AddReqDLFile_force(const std::string& path);  // also what is installed already

  // Rows of the server's list and of what is installed; none for a path that isn't there.
  DLFileInfoList::Row GetFileInfo_Svr(const std::string& path) const;

  bool IsDownloading() const;
  bool IsErrorData() const;  // some file has failed
  // Something is downloaded, or has failed and the user is asked whether to try again.
  bool IsAtWork() const { return IsDownloading() || IsErrorData(); }
  void Update();      // each frame
  void ClenupWork();  // forgets what doesn't run

  // These keep up the list of what is installed. They write a row only: many files may come in one frame.
  void ApplyDLFileList(const DLFileInfoList::Row& row);
  void AddorUpdate_LocalFileInfo_fromDLFileListModelElement(const DLFileListModel::Element& element);
  void SaveLocalFileInfoList() const { _dl_file_list_local.Save(); }
  void Clear_LocalDFFileInfoList();

  // ---- No screen calls these ----
  bool IsDownloadTarget(const std::string& path) const { return ExistFile_Srv(path); }
  DLFileInfoList::Row GetFileInfo_Svr_LowerUpperLoose(const std::string& path) const;
  DLFileInfoList::Row GetFileInfo_Local(const std::string& path) const {
    return _dl_file_list_local.GetDLFileInfo(path);
  }
  bool IsEndAll() const { return !IsDownloading(); }
  int64_t GetTotalRequestFileSize() const;  // of what is under way

 private:
  Task LoadFile_fromWebServerResponse();
  bool ReadServerList(const std::string& text);  // false for a malformed one
  Task retry_dlg_main_enumerator();
  int64_t GetDownloadedSize() const;
  int64_t GetDownloadedCmpSize() const;
  void StartDownloadDlg();

  TaskHandle _first_connection;
  TaskHandle _retry_dlg_coroutine;
  std::vector<std::shared_ptr<DATA>> _data_list;
  std::optional<DLFileInfoList> _dl_file_list_srv;  // none until it has arrived
  DLFileInfoList _dl_file_list_local;
  Ref<DownloadDialog_Lite> _download_dlg;
};

}  // namespace tovrik
