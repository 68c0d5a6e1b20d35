/*
 * Brings the installed files up to the server's list. LoadAllLists waits for the list held by
 * DLFileMgr, compares the saved version and rows with the server's and works out which rows to
 * fetch. StartDownloadData then transfers them, one by one through ContentRequest or several at
 * once over libcurl. Both ways hand each finished file to OnInstalled, which moves the counters
 * and the row in DLFileMgr, while the saved list and version are written separately by the
 * WriteLocalList methods. Setup_AfterLogin has to run before the lists are loaded, since it sets
 * the paths of the saved ones.
 */
#include "src/content/DownloadManager.h"

#include "platform/Storage.h"
#include "src/content/ContentRequest.h"
#include "src/content/DLFileMgr.h"
#include "src/core/BootSetting.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/Storage.h"
#include "src/core/util/UtilText.h"
#include "src/net/curl/CurlConnection.h"
#include "src/ui/ErrorDialog.h"

#include <algorithm>
#include <deque>
#include <filesystem>

namespace tovrik {

namespace fs = std::filesystem;

using Element = DLFileListModel::Element;
using Row = DLFileListModel::Row;

namespace {

constexpr int MAX_REQUESTS = 10;  // unfinished ones on the app's connection, the game server's included

// Empties the folder but keeps the folder itself. An entry that can't be deleted is logged and the
// rest still go; a folder that isn't there gives an empty iteration.
void DeleteDirectory(const std::string& folder) {
  std::error_code error;
  for (const fs::directory_entry& entry : fs::directory_iterator(folder, error)) {
    fs::remove_all(entry.path(), error);
    if (error) VekDbg::LogError(entry.path().string() + " can't be deleted: " + error.message());
  }
}

}  // namespace

// One transfer on the app's connection.
struct DownloadManager::CurlConnectionRequestCallback : LibCurl::CurlConnection::WebRequest {
  // Set on failure too: it says only that nothing more will come, and IsSuceess tells how it went.
  bool IsEnd = false;
  bool IsSuceess = false;
  std::string Data;
  Row Element;
  bool IsLargeFile = false;  // taken from the large end of the queue

  static Request Create(const std::string& url, std::function<void(const Request&)> end) {
    const auto request = std::make_shared<CurlConnectionRequestCallback>();
    request->URL = url;
    // The callback is stored in the request itself, so a shared pointer captured here would form a
    // cycle and the request would never be freed.
    request->callback = [weak = std::weak_ptr(request), end = std::move(end)](
                            const std::string&, bool is_success, int status,
                            const std::optional<std::string>& data, const std::any&) {
      const Request done = weak.lock();
      done->IsEnd = true;
      // A transfer that ran through but was answered with 404, say, is still a failure.
      done->IsSuceess = is_success && status >= 200 && status <= 299;
      done->Data = data.value_or("");
      if (end) end(done);
    };
    return request;
  }
};

// Rows still to be requested, largest first, so that the largest and the smallest can be taken
// from the two ends without a search.
class DownloadManager::DownloadList {
 public:
  void AddRange(const std::vector<Row>& rows) {
    _list.insert(_list.end(), rows.begin(), rows.end());
    // Sorts everything again, as retried rows come back at any size: 80 and 5 joined by 20 become
    // 80, 20, 5.
    std::ranges::sort(_list, std::greater(), [](const Row& row) { return row->size; });
  }
  // Neither pop checks for an empty queue; the caller asks Left() first.
  Row PopLargeSizeFile() {
    const Row row = _list.front();
    _list.pop_front();
    return row;
  }
  Row PopSmallSizeFile() {
    const Row row = _list.back();
    _list.pop_back();
    return row;
  }
  int Left() const { return static_cast<int>(_list.size()); }

 private:
  std::deque<Row> _list;
};

DownloadManager::DownloadManager() = default;
DownloadManager::~DownloadManager() = default;

void DownloadManager::Setup_AfterLogin() {
  _LocalListPath = VekPath::GetInstallDataPath_Simple("local_download_list.json");
  _LocalVerDataPath = VekPath::GetInstallDataPath_Simple("ver_data.json");
}

// With the paths empty, LoadDownloadList refuses to run until Setup_AfterLogin has set them again.
void DownloadManager::Reset() {
  DLFileMgr::Instance().StopFirstConnection();
  ForgetInstalledData();
  _LocalListPath.clear();
  _LocalVerDataPath.clear();
  _web_file_list_ver.clear();
  _download_end_model = {};
  _totalDownloadSize = _totalDownloadedSize1 = _totalDownloadedSize2 = 0;
  _download_error_flg = false;
}

void DownloadManager::ForgetInstalledData() {
  _update_file_list_model = {};
  _web_file_list_model = {};
  _local_file_list_model = {};
  _local_file_list_ver.clear();
  _now_update_cnt = 0;
}

// ---- The lists --------------------------------------------------------------------------------

Task DownloadManager::LoadAllLists() {
  DLFileMgr& files = DLFileMgr::Instance();
  files.StartupFirstConection();
  // LoadDownloadList compares against this list, and IsServerList says yes to anything while it
  // hasn't arrived. The wait has no way out on failure, because the retry dialog of DLFileMgr
  // deals with that.
  co_await Until{[&files] { return files.IsCmp_StartupConection(); }};
  SetErrorFlg(false);
  co_await LoadDownloadList();
}

Task DownloadManager::LoadDownloadList() {
  if (_LocalListPath.empty()) {
    VekDbg::LogError("DownloadManager::LoadDownloadList:Setup処理が行われないままこの関数が呼ばれた");
    co_return;
  }
  if (const auto version = ReadSavedRecord<VerDataJson>(_LocalVerDataPath))
    _local_file_list_ver = version->data_ver;
  co_await LoadWebVerData();
  if (const auto list = ReadSavedRecord<FileListJson<Row>>(_LocalListPath)) {
    // The JSON may hold null elements, and the code below dereferences each row unchecked.
    std::erase(list->element_list, nullptr);
    _local_file_list_model = DLFileListModel(list->element_list);
  }
  _update_file_list_model = {};  // of an earlier download, which has installed it
  // All three must hold, since equal versions alone wouldn't reveal a deleted file or a differing
  // list. Returning here leaves the update list empty, so there is nothing to download.
  if (!IsMissingLocalFile() && EqualVer() && DLFileMgr::Instance().IsServerList(_local_file_list_model))
    co_return;
  co_await LoadWebDownloadList();
  if (!_download_error_flg) CreateUpdateFileList();
}

// Gives the body of the answer, or nullopt if the transfer failed. The URL is taken by value
// because a coroutine keeps its parameters across suspensions, where a reference could outlive the
// caller's string.
TaskOf<std::optional<std::string>> DownloadManager::LoadText(std::string url) {
  if (!BootSetting::Data().IsUseLibCurl()) {
    const auto request = ContentRequest::Send(url);
    co_await Until{[&request] { return request->IsDone(); }};
    co_return request->IsError() ? std::nullopt : std::optional(request->Bytes());
  }
  VekDbg::Log("load:" + url);
  LibCurl::CurlConnection& connection = LibCurl::CurlConnection::Instance();
  const Request request = CurlConnectionRequestCallback::Create(url, nullptr);
  connection.AddRequest(request);
  connection.Start();
  co_await Until{[&request] { return request->IsEnd; }};
  co_return request->IsSuceess ? std::optional(request->Data) : std::nullopt;
}

Task DownloadManager::LoadWebVerData() {
  const std::string url = VekPath::GetDownloadUrl(GetVerDataFileName());
  const std::optional<std::string> text = co_await LoadText(url);
  if (!text) co_return Fail("WebVerData取得エラー [ " + url + " ]");
  try {
    // If parsing throws, the assignment doesn't happen and the former version stays.
    _web_file_list_ver = FromJson<VerDataJson>(*text).data_ver;
  } catch (const std::exception& error) {
    VekDbg::LogErrorFormat("WebVerDataFile Exception Error {0}", {error.what()});
    Fail("WebVerData解析エラー");
  }
}

Task DownloadManager::LoadWebDownloadList() {
  const std::string url = VekPath::GetDownloadUrl(GetWebListFileName());
  const std::optional<std::string> text = co_await LoadText(url);
  if (!text) co_return Fail("Webリスト取得エラー [ " + url + " ]");
  try {
    _web_file_list_model = DLFileListModel(DLFileListModel::ReadCSVFileList(*text));
    // A cut list can parse without an error, so it is compared with the copy DLFileMgr fetched on
    // its own. The throw lands in the catch below, and a mismatch ends like a malformed list.
    if (!DLFileMgr::Instance().IsServerList(_web_file_list_model))
      throw std::invalid_argument("the list came in two forms: one is cut, or has just changed");
  } catch (const std::exception& error) {
    VekDbg::LogErrorFormat("WebDownloadFile Exception Error {0}", {error.what()});
    Fail("Webリスト解析エラー");
  }
}

void DownloadManager::Fail(const std::string& error) {
  VekDbg::LogError(error);
  ErrorDownload();
}

// Sorts the server's rows into those to fetch and those that are on the device though the saved
// list doesn't say so. Rows outside the default install are left to be fetched on demand.
void DownloadManager::CreateUpdateFileList() {
  _update_file_list_model = {};
  std::vector<Row> found;
  for (const Row& row : _web_file_list_model.element_list()) {
    // Two transfers to one path would spoil the file.
    const bool is_first = _web_file_list_model.GetFindElement(row->hash_file_path) == row;
    if (!is_first || !row->IsDefaultInstallTarget() || _local_file_list_model.IsInEqualFile(*row)) continue;
    if (DLFileMgr::Instance().IsInstalled(row->hash_file_path, row->hash, row->size))
      found.push_back(row);
    else
      _update_file_list_model.Add(row);
  }
  // Has to be worked out before the local model is replaced below, as it is about the list that
  // was saved.
  const bool is_other_list = !DLFileMgr::Instance().IsServerList(_local_file_list_model);
  if (!found.empty()) {  // the app ended during a download, before it could write the list
    std::ranges::copy(_local_file_list_model.element_list(), std::back_inserter(found));
    _local_file_list_model = DLFileListModel(found);
  }
  // Nothing is left to fetch but the saved list is out of date. Writing it now spares the next
  // start the same comparison.
  if (!IsUpdateFile() && (is_other_list || !found.empty())) WriteLocalListFromWebList();
}

// Having no rows counts as missing too, which makes a first start load the server's list.
bool DownloadManager::IsMissingLocalFile() const {
  const std::vector<Row>& rows = _local_file_list_model.element_list();
  const bool is_missing =
      rows.empty() || std::ranges::any_of(rows, [](const Row& row) { return !row->IsWhole(); });
  if (is_missing) VekDbg::Log("データが不足している");
  return is_missing;
}

// Gives -1 for a path that isn't in the local list, as 0 could be a real size.
int64_t DownloadManager::GetFileSize(const std::string& path) const {
  const Row row = _local_file_list_model.GetFindElement(path);
  return row ? row->size : -1;
}

// ---- The download -----------------------------------------------------------------------------

Task DownloadManager::StartDownloadData() {
  // Those of an interrupted run may still write the same files.
  co_await Until{[this] { return !IsTransferring(); }};
  _now_update_cnt = 0;
  _totalDownloadedSize1 = _totalDownloadedSize2 = 0;
  _totalDownloadSize = GetUpdateAllSizeByte();
  if (BootSetting::Data().IsUseLibCurl()) {
    co_await WebDownloadCurlConnection();
    VekDbg::Log("DownloadEnd");
  } else {
    co_await WebDownloadFile();
  }
}

Task DownloadManager::WebDownloadFile() {
  // A copy, because the model may be replaced while this coroutine is suspended, which would
  // invalidate the loop's iterators.
  const std::vector<Row> rows = _update_file_list_model.element_list();
  for (const Row& row : rows) {
    if (!row->IsDefaultInstallTarget()) continue;
    // Finished in an earlier run: it counts as done without another transfer.
    if (_download_end_model.Contains(row)) {
      ++_now_update_cnt;
      continue;
    }
    VekDbg::Log("Download試行 : " + row->hash_file_path);
    const std::string url = VekPath::GetDownloadUrl(row->hash_file_path, false, true);
    const auto request = ContentRequest::Send(url, row->GetFilePath(), Md5In(row->hash));
    while (!request->IsDone()) {
      _totalDownloadedSize2 = _totalDownloadedSize1 + request->GetDownloadedBytes();
      co_await NextFrame{};
    }
    if (request->IsError() || !row->IsWhole()) co_return Fail("ファイルダウンロードエラー [ " + url + " ]");
    OnInstalled(row);
  }
  _totalDownloadedSize2 = _totalDownloadedSize1;
}

// Runs until as many files are installed as the queue held at the start. Failed rows go back into
// the queue without changing that total: with 50 files and 2 failures the count stops at 48 until
// the retry brings both.
Task DownloadManager::WebDownloadCurlConnection() {
  _requestList.clear();
  _retryList.clear();
  _isLargeFileDownload = _isErrorFind = false;
  const auto queue = std::make_shared<DownloadList>();
  queue->AddRange(_update_file_list_model.element_list());
  const int total = queue->Left();
  // _queue doesn't own the queue. Once this coroutine has ended, a late callback finds none and
  // requests nothing more.
  _queue = queue;
  bool is_list_old = false;

  while (_now_update_cnt < total) {
    if (!_isErrorFind) RequestFiles(*queue);  // without a connection each file would be tried in vain
    co_await NextFrame{};
    // Installed files plus what the listed requests have received: 30 MB installed and 5 MB of a
    // running file show as 35 MB.
    _totalDownloadedSize2 = _totalDownloadedSize1 + GetRequestDownloadBytes();
    // After an error the dialog waits until the running transfers have ended and the shared
    // connection is empty, so a retry can't meet an older transfer to the same path.
    if (!_isErrorFind || IsTransferring() || LibCurl::CurlConnection::Instance().GetLeft() > 0) continue;

    const std::shared_ptr<ErrorDialog> dialog = ShowErrorDialog();
    if (co_await dialog->WaitAnswer() != ErrorDialog::Status::CLICK_BUTTON2) co_return ErrorDownload();
    // Once true it stays true. If loading the new lists fails halfway, _web_file_list_ver may
    // already be the new version, and asking again would wrongly find no change.
    if (!is_list_old) is_list_old = co_await HasNewContent();
    if (is_list_old) {
      co_await LoadAllLists();
      // _isErrorFind is still set, so the loop requests nothing and comes back to the dialog.
      if (_download_error_flg) continue;
      _now_update_cnt = 0;
      // What is installed already stays in the total, so the bar doesn't start over: 30 MB done
      // and 20 MB needed by the new list make 50 MB.
      _totalDownloadSize = _totalDownloadedSize1 + GetUpdateAllSizeByte();
      // The rows have changed, so a nested run builds its own queue and total; this one has
      // nothing left to do afterwards.
      co_await WebDownloadCurlConnection();
      co_return;
    }
    _isErrorFind = false;
    // The exchange empties _retryList in the same step, so a row that fails again is listed once.
    queue->AddRange(std::exchange(_retryList, {}));
  }
  _requestList.clear();
  _totalDownloadedSize2 = _totalDownloadedSize1;
}

// Then the files of the old list can't come any more.
TaskOf<bool> DownloadManager::HasNewContent() {
  const std::optional<std::string> text = co_await LoadText(VekPath::GetDownloadUrl(GetVerDataFileName()));
  const auto version = ParseSavedRecord<VerDataJson>(text.value_or(""), GetVerDataFileName());
  // A version that can't be read counts as unchanged, and the retry goes on with the same rows.
  co_return version && version->data_ver != _web_file_list_ver;
}

// One large file runs beside a stream of small ones.
void DownloadManager::RequestFiles(DownloadList& queue) {
  LibCurl::CurlConnection& connection = LibCurl::CurlConnection::Instance();
  // The limit covers everything on the connection: with 4 requests unfinished there, 6 may be
  // added.
  for (int free = MAX_REQUESTS - connection.GetLeft(); free > 0 && queue.Left() > 0; --free) {
    // True only while no large file is running, and the exchange marks one as running at once.
    // With 6 free places and none running, the first row comes from the large end and the next
    // five from the small end.
    const bool is_large = !std::exchange(_isLargeFileDownload, true);
    const Row row = is_large ? queue.PopLargeSizeFile() : queue.PopSmallSizeFile();
    std::error_code ignored;
    // The error_code overload keeps a failed delete from throwing; the result of the transfer
    // decides.
    fs::remove(row->GetFilePath(), ignored);
    const Request request = CurlConnectionRequestCallback::Create(
        VekPath::GetDownloadUrl(row->hash_file_path, false, true),
        [this](const Request& done) { OnPerformCallbackWebDownload(done); });
    request->OutputFilePath = row->GetFilePath();
    request->OutputMd5 = Md5In(row->hash);
    request->Element = row;
    request->IsLargeFile = is_large;
    _requestList.push_back(request);
    connection.AddRequest(request);
    connection.Start();
  }
}

// Runs once for each ended transfer, good or bad. A failure only notes the row and stops new
// requests; the dialog is left to WebDownloadCurlConnection, which can wait for an answer.
void DownloadManager::OnPerformCallbackWebDownload(const Request& request) {
  // Cleared before the result is looked at, or a failed large file would keep the large end
  // blocked after the retry.
  if (request->IsLargeFile) _isLargeFileDownload = false;
  if (!request->IsSuceess || !request->Element->IsWhole()) {
    _retryList.push_back(request->Element);
    _isErrorFind = true;
    return;
  }
  // Its bytes must leave the running sum, because OnInstalled adds the full size to the finished
  // one.
  std::erase(_requestList, request);
  OnInstalled(request->Element);
  // At once, or small files would come ten a frame.
  if (const auto queue = _queue.lock(); queue && !_isErrorFind) RequestFiles(*queue);
}

// Common end of both ways of downloading. The row of DLFileMgr changes in memory only; it reaches
// the disk when the local list is written.
void DownloadManager::OnInstalled(const Row& row) {
  _download_end_model.Add(row);
  ++_now_update_cnt;
  _totalDownloadedSize1 += row->size;
  DLFileMgr::Instance().AddorUpdate_LocalFileInfo_fromDLFileListModelElement(*row);
  VekDbg::Log(Util::Format("Download完了 : {0} / {1}   size:{2} / {3} ", _now_update_cnt,
                           _update_file_list_model.element_list().size(), _totalDownloadedSize1,
                           _totalDownloadSize));
}

bool DownloadManager::IsTransferring() const {
  // Looks at IsEnd and not at whether the list is empty, because failed requests stay in it.
  return !std::ranges::all_of(_requestList, [](const Request& request) { return request->IsEnd; });
}

int64_t DownloadManager::GetRequestDownloadBytes() const {
  int64_t bytes = 0;
  for (const Request& request : _requestList) bytes += request->GetDownloadBytes();
  return bytes;
}

std::shared_ptr<ErrorDialog> DownloadManager::ShowErrorDialog() {
  auto dialog = ErrorDialog::Create();
  // Only the rest has to fit: of 500 MB with 420 MB installed, 80 MB. The answer picks the
  // message, as a full storage fails like any other transfer.
  const bool has_room = Storage::HasRoomFor(_totalDownloadSize - _totalDownloadedSize1);
  dialog
      ->SetWindowText(
          GetTextData(has_room ? "データの取得に失敗しました。" : "ストレージの空き容量が不足しています。"))
      .SetButton1(GetTextData("タイトル"),
                  [this] {
                    // Leaving for the title saves the rows finished so far, so that the next start
                    // needn't fetch them again.
                    if (IsUpdateEnd()) return;
                    VekDbg::Log("LocalListUpdate");
                    WriteLocalListFromSuspension();
                  })
      .SetButton2(GetTextData("リトライ"), nullptr)
      .RecommendButton2()
      .Show(ErrorDialog::DialogType::TYPE_BUTTON_TWO, ErrorDialog::FadeType::TYPE_LIGHT);
  return dialog;
}

// ---- What is installed ------------------------------------------------------------------------

void DownloadManager::WriteLocalListFromWebList() {
  if (!_download_error_flg)
    WriteAllLocalDownloadList(_web_file_list_model.element_list(), _web_file_list_ver);
}

// The new rows come first: a path that stands twice counts as its first row says.
void DownloadManager::WriteLocalListFromSuspension() {
  std::vector<Row> rows;
  std::ranges::copy_if(_update_file_list_model.element_list(), std::back_inserter(rows),
                       [this](const Row& row) { return _download_end_model.Contains(row); });
  std::ranges::copy(_local_file_list_model.element_list(), std::back_inserter(rows));
  WriteAllLocalDownloadList(rows, _web_file_list_ver);
}

// Writes the list first and the version last. If the app ends in between, the old version remains
// and the next start compares again.
void DownloadManager::WriteAllLocalDownloadList(const std::vector<Row>& rows, const std::string& version) {
  // Without rows the file on the device is left as it is.
  if (!rows.empty())
    platform::Storage::WriteFile(_LocalListPath, Util::JsonSerializeObject(FileListJson<Row>{rows}));
  DLFileMgr::Instance().SaveLocalFileInfoList();
  // The new version is recorded only once nothing is missing; otherwise a partial install would
  // pass for current by its version.
  if (!_download_error_flg && IsDownloadEnd()) WriteVerDataFromWeb(version);
}

void DownloadManager::WriteVerDataFromWeb(const std::optional<std::string>& version) {
  _local_file_list_ver = version.value_or(_web_file_list_ver);
  platform::Storage::WriteFile(_LocalVerDataPath,
                               Util::JsonSerializeObject(VerDataJson{_local_file_list_ver}));
}

// Checks each default row of the server's list against what was installed before and what came in
// this session. An empty server list counts as ended.
bool DownloadManager::IsDownloadEnd() const {
  return std::ranges::all_of(_web_file_list_model.element_list(), [this](const Row& row) {
    const auto has = [&row](const DLFileListModel& list) {
      const Row found = list.GetFindElement(row->hash_file_path);
      // The path alone isn't enough: a file installed with an older hash is still to be fetched.
      return found && found->hash == row->hash && found->file_name_hash == row->file_name_hash;
    };
    return !row->IsDefaultInstallTarget() || has(_local_file_list_model) || has(_download_end_model);
  });
}

// ---- Clearing ---------------------------------------------------------------------------------

void DownloadManager::DownloadDataClear() {
  const std::string folder = VekPath::GetInstallDataPath_SimpleNoHash("");
  VekDbg::Log("All DownloadDataClear Clear");
  VekDbg::Log("Dataフォルダ : " + folder);
  DeleteDirectory(folder);
  CacheDataClear();
  ForgetInstalledData();
  DLFileMgr::Instance().Clear_LocalDFFileInfoList();
}

void DownloadManager::DownloadTableDataClear() {
  const std::string folder = VekPath::GetInstallDataPath("mdata");
  VekDbg::Log("DownloadTableDataClear Clear");
  VekDbg::Log("Dataフォルダ : " + folder);
  DeleteDirectory(folder);
  CacheDataClear();
  // Empties all the lists in memory although only one folder was deleted, so they have to be
  // loaded again before the next download.
  ForgetInstalledData();
}

void DownloadManager::CacheDataClear() {
  VekDbg::Log("CacheClear");
  DeleteCacheFiles();
}

void DownloadManager::DeleteCacheFiles() {
  DeleteDirectory(VekPath::GetTemporaryDirPath());
}

}  // namespace tovrik
