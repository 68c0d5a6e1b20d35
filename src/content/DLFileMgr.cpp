#include "src/content/DLFileMgr.h"

#include "src/content/ContentRequest.h"
#include "src/content/DownloadDialog_Lite.h"
#include "src/core/AppRoot.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/core/util/Storage.h"
#include "src/core/util/UtilFile.h"
#include "src/net/VekHttp.h"
#include "src/ui/ErrorDialog.h"

#include <algorithm>
#include <filesystem>

namespace tovrik {

namespace {

using Dialog = ErrorDialog;

Dialog& ShowError(const std::string& key) {
  return ErrorDialog::ShowForApp(GetTextData(key), Dialog::DialogType::TYPE_BUTTON_ONE,
                                 Dialog::FadeType::TYPE_LIGHT);
}

Dialog& AskToRetry(const std::string& key) {
  return ShowError(key)
      .SetDialogType(Dialog::DialogType::TYPE_BUTTON_TWO)
      .SetButton2(GetTextData("リトライ"), nullptr)
      .RecommendButton2();
}

int64_t FreeSpaceMB() {
  try {
    return Storage::GetFreeDiscSpaceMB();
  } catch (const std::filesystem::filesystem_error&) {
    return 0;
  }
}

constexpr const char* NO_ROOM = "ストレージの空き容量が不足しています。";

// A silent server is given up after a minute. The user may leave before, as from calls to the game server.
Task WaitForReply(std::shared_ptr<ContentRequest> request) {
  using Clock = std::chrono::steady_clock;
  while (!request->IsDone()) {
    const Clock::time_point end = Clock::now() + VekHttp::_patience;
    co_await Until{[&request, &end] { return request->IsDone() || Clock::now() >= end; }};
    if (request->IsDone()) co_return;
    const auto dialog = Dialog::Create();
    dialog->SetWindowText(GetTextData("サーバーの応答に時間がかかっています。"))
        .SetButton2(GetTextData("待つ"), nullptr)
        .RecommendButton2()
        .Show(Dialog::DialogType::TYPE_BUTTON_TWO, Dialog::FadeType::TYPE_LIGHT);
    co_await Until{[&request, &dialog] { return request->IsDone() || !dialog->IsShowDialog(); }};
    dialog->Close();
  }
}

}  // namespace

// ---- The server's list ------------------------------------------------------------------------

void DLFileMgr::StartupFirstConection() {
  _dl_file_list_srv.reset();
  _dl_file_list_local = DLFileInfoList::LoadFile();
  _first_connection.Stop();
  _first_connection = CoroutineHandler::StartStaticCoroutine(LoadFile_fromWebServerResponse());
}

Task DLFileMgr::LoadFile_fromWebServerResponse() {
  while (true) {
    // The version isn't needed here, but both must be reachable.
    std::shared_ptr<ContentRequest> list;
    bool is_error = false;
    for (const std::string& name : {GetWebListFileName(), GetVerDataFileName()}) {
      const std::string url = VekPath::GetDownloadUrl(name);
      const auto request = ContentRequest::Send(url);
      VekDbg::DebugReportLog(url);
      co_await WaitForReply(request);
      if (!list) list = request;
      if (!request->IsError()) continue;
      is_error = true;
      VekDbg::DebugReportLog("res_code=" + std::to_string(request->Status()) + " " + url);
      break;
    }
    if (!is_error && ReadServerList(list->Bytes())) co_return;
    // Whatever was pressed: another failure may have put its own buttons there. On the way to the title this
    // task ends.
    co_await AskToRetry("通信エラーが発生しました。").WaitAnswer();
    co_await Until{[] { return !AppRoot::Get().IsFade(-1); }};
  }
}

bool DLFileMgr::ReadServerList(const std::string& text) {
  try {
    DLFileInfoList files;
    files.SetupFromCSVFileList(text);
    _dl_file_list_srv = std::move(files);
    return true;
  } catch (const std::invalid_argument& error) {
    VekDbg::LogError(std::string("The download list can't be read: ") + error.what());
    return false;
  }
}

DLFileInfoList::Row DLFileMgr::GetFileInfo_Svr(const std::string& path) const {
  return _dl_file_list_srv ? _dl_file_list_srv->GetDLFileInfo(path) : nullptr;
}

DLFileInfoList::Row DLFileMgr::GetFileInfo_Svr_LowerUpperLoose(const std::string& path) const {
  return _dl_file_list_srv ? _dl_file_list_srv->GetDLFileInfoLowerUpperLoose(path) : nullptr;
}

bool DLFileMgr::ExistFile_Srv(const std::string& path) const {
  return GetFileInfo_Svr(path) != nullptr;
}

bool DLFileMgr::IsDownloadRequest(const std::string& path) const {
  const auto on_server = GetFileInfo_Svr(path);
  return !on_server || !IsInstalled(path, on_server->hash, on_server->size);
}

bool DLFileMgr::IsInstalled(const std::string& path, const std::string& hash, int64_t size) const {
  const auto installed = _dl_file_list_local.GetDLFileInfo(path);
  return installed && installed->hash == hash && IsWholeFile(installed->GetFilePath(), size);
}

// ---- Downloads --------------------------------------------------------------------------------

std::shared_ptr<DLFileMgr::DATA> DLFileMgr::AddReqDLFile(const std::string& path) {
  return IsDownloadRequest(path) ? AddReqDLFile_force(path) : nullptr;
}

std::shared_ptr<DLFileMgr::DATA> DLFileMgr::AddReqDLFile_force(const std::string& path) {
  const auto row = GetFileInfo_Svr(path);
  if (!row) {
    VekDbg::LogError("NotFound ProjectZR Download Data " + path);
    return nullptr;
  }
  const auto running = std::ranges::find_if(
      _data_list, [&](const auto& data) { return data->IsDownloading() && data->GetProjPath() == path; });
  if (running != _data_list.end()) return *running;
  constexpr int64_t MB = 1024 * 1024;
  if (FreeSpaceMB() <= (row->size + GetDownloadedSize()) / MB) {
    ShowError(NO_ROOM);
    return nullptr;
  }
  // One that has failed would run beside the new one when the user tries again.
  std::erase_if(_data_list, [&](const auto& data) { return data->GetProjPath() == row->GetFileProjPath(); });
  const auto data = std::make_shared<DATA>(*this, row);
  _data_list.push_back(data);
  StartDownloadDlg();
  _download_dlg->AddEndVal(static_cast<float>(row->size));
  data->StartDownload();
  return data;
}

void DLFileMgr::StartDownloadDlg() {
  if (!_download_dlg) _download_dlg = DownloadDialog_Lite::Create();
  if (_download_dlg->IsActive())
    _download_dlg->ReStartDlg();
  else
    _download_dlg->StartDlg();
}

void DLFileMgr::Update() {
  if (_retry_dlg_coroutine.IsRunning() || _data_list.empty()) return;
  for (const auto& data : _data_list) data->Update();
  const bool is_dialog_active = _download_dlg && _download_dlg->IsActive();
  if (IsDownloading()) {
    if (is_dialog_active) _download_dlg->SetNowVal(static_cast<float>(GetDownloadedCmpSize()));
    return;
  }
  if (is_dialog_active) _download_dlg->EndDlg(true);
  if (!IsErrorData())
    ClenupWork();
  else if (!AppRoot::Get().IsLeavingScene())  // the question would come up on the next page
    _retry_dlg_coroutine = CoroutineHandler::StartStaticCoroutine(retry_dlg_main_enumerator());
}

bool DLFileMgr::IsDownloading() const {
  return std::ranges::any_of(_data_list, &DATA::IsDownloading);
}

bool DLFileMgr::IsErrorData() const {
  return std::ranges::any_of(_data_list, &DATA::IsError);
}

int64_t DLFileMgr::GetTotalRequestFileSize() const {
  int64_t size = 0;
  for (const auto& data : _data_list)
    if (data->IsDownloading()) size += data->GetFileSize_Srv();
  return size;
}

void DLFileMgr::ClenupWork() {
  std::erase_if(_data_list, [](const auto& data) { return !data->IsDownloading(); });
}

Task DLFileMgr::retry_dlg_main_enumerator() {
  const bool has_room = Storage::HasRoomFor(GetDownloadedSize());
  Dialog& dialog = AskToRetry(has_room ? "通信エラーが発生しました。" : NO_ROOM);
  dialog.SetButton1(nullptr, [this] {
    ClenupWork();  // else the same question would come again before the title does
    AppRoot::Get().LoadScene("Title");
  });
  if (co_await dialog.WaitAnswer() != Dialog::Status::CLICK_BUTTON2) co_return;
  // What has changed since the list was read can't come as that says.
  const auto list = ContentRequest::Send(VekPath::GetDownloadUrl(GetWebListFileName()));
  co_await WaitForReply(list);
  if (!list->IsError()) ReadServerList(list->Bytes());
  for (const auto& data : _data_list) {
    if (!data->IsError()) continue;
    StartDownloadDlg();
    data->StartDownload();
    _download_dlg->SetEndVal(static_cast<float>(GetDownloadedSize()));  // it may have left meanwhile
  }
}

int64_t DLFileMgr::GetDownloadedSize() const {
  int64_t size = 0;
  for (const auto& data : _data_list) size += data->GetFileSize_Srv();
  return size;
}

int64_t DLFileMgr::GetDownloadedCmpSize() const {
  int64_t size = 0;
  for (const auto& data : _data_list) size += data->GetDownloadedCmpSize();
  return size;
}

// ---- What is installed ------------------------------------------------------------------------

void DLFileMgr::ApplyDLFileList(const DLFileInfoList::Row& row) {
  _dl_file_list_local.ApplyDLFileInfo(row);
  DLFileInfoList::SaveRow(*row);
}

void DLFileMgr::AddorUpdate_LocalFileInfo_fromDLFileListModelElement(
    const DLFileListModel::Element& element) {
  if (const auto row = _dl_file_list_local.GetDLFileInfo(element.hash_file_path))
    row->SetData_fromDLFileListModelElement(element);
  else
    _dl_file_list_local.Add_fromDLFileListModelElement(element);
  DLFileInfoList::SaveRow(*DLFileInfo::Create_from_DLFileListModel_Element(element));
}

void DLFileMgr::Clear_LocalDFFileInfoList() {
  _dl_file_list_local.Clear();
  _dl_file_list_local.Save();
}

// ---- One download -----------------------------------------------------------------------------

void DLFileMgr::DATA::StartDownload() {
  try {
    _status = STATUS::DOWNLOADING;
    if (const auto row = _dl_file_mgr.GetFileInfo_Svr(GetProjPath())) _dl_file_info_srv = row;
    if (VekPath::ExistFile(GetFilePath())) Util::DeleteFile(GetFilePath());
    const std::string url = GetDownloadURL();
    VekDbg::DebugReportLog("Download URL:" + url);
    _web_request = ContentRequest::Send(url, GetFilePath(), Md5In(_dl_file_info_srv->hash));
  } catch (const std::exception&) {
    _status = STATUS::ERROR;
  }
}

void DLFileMgr::DATA::Update() {
  if (!IsDownloading() || !_web_request->IsDone()) return;
  if (_web_request->IsError() || !IsWholeFile(GetFilePath(), GetFileSize_Srv())) {
    VekDbg::DebugReportLog("<color=red>ERROR DLFileMgr:Data:" + std::to_string(_web_request->Status()) + ":" +
                           GetDownloadURL() + "->" + GetFilePath() + "</color>");
    _status = STATUS::ERROR;
    return;
  }
  _status = STATUS::CMP;
  _dl_file_mgr.ApplyDLFileList(_dl_file_info_srv);
}

std::string DLFileMgr::DATA::GetDownloadURL() const {
  return VekPath::GetDownloadUrl(GetProjPath(), false, true);
}

int64_t DLFileMgr::DATA::GetDownloadedCmpSize() const {
  return _web_request ? _web_request->GetDownloadedBytes() : 0;
}

}  // namespace tovrik
