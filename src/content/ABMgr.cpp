/*
 * Loads bundle files that several callers share, and counts their use by category.
 * LoadABFile_Async finds or makes one DATA a file and one Handle a category in it, and Update then
 * takes each DATA step by step from download to an open bundle or an error. Callers wait on a
 * Task, take assets from the handle and pay each load back with one Unload. When a file's counts
 * are down to zero its bundle is unloaded, and the DATA leaves the manager with its last handle.
 * DATA and Handle hold each other, so taking the handle off the list is what lets both go.
 */
#include "src/content/ABMgr.h"

#include "src/content/DLFileMgr.h"
#include "src/content/SeekableAesStream.h"
#include "src/core/AppSettingData.h"
#include "src/core/DebugData.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"

#include <algorithm>
#include <fstream>

namespace tovrik {

// One bundle file.
struct ABMgr::DATA {
  // A DATA starts at DOWNLOAD, DOWNLOAD_CMP or ERROR, depending on where its file is. Waiting ends
  // at AB_LOAD_CMP and at ERROR alike.
  enum class STATUS { ERROR = -1, NONE = 0, DOWNLOAD, DOWNLOAD_CMP, AB_LOAD, AB_LOAD_CMP };

  DATA(std::string proj_file_path, bool is_file_notfound_error);
  std::string FilePath() const { return VekPath::GetInstallDataPath_SimpleNoHash(_proj_file_path); }

  void Update();
  bool IsLoadEndOrError() const { return _status == STATUS::AB_LOAD_CMP || _status == STATUS::ERROR; }
  int GetTotalCnt() const;
  HandlePtr GetHandle(const std::string& category) const;
  void UnloadBundle();

  std::string _proj_file_path;
  STATUS _status = STATUS::NONE;
  std::vector<HandlePtr> _handle_list;  // one a category
  // Null unless this DATA has asked for a download; OnABLoadEnd tells by it whether the file was
  // just fetched.
  std::shared_ptr<DLFileMgr::DATA> _dl_file_data;
  // Empty until StartABLoad succeeds, and again after UnloadBundle.
  std::optional<BundleRequest> _ab_create_request;

 private:
  void Download();
  void StartABLoad();
  void OnABLoadEnd();
};

using STATUS = ABMgr::DATA::STATUS;

ABMgr::DATA::DATA(std::string proj_file_path, bool is_file_notfound_error)
    : _proj_file_path(std::move(proj_file_path)) {
  // In FULL mode the files should be on the device, so one is fetched only if it is missing and
  // the server has it. In the other modes the download manager decides, even about a file that is
  // there.
  const bool is_everything_installed =
      AppSettingData::Instance().GetDataDownloadMode() == AppSettingData::DATA_DOWNLOAD_MODE::FULL;
  const DLFileMgr& downloads = DLFileMgr::Instance();
  const bool is_there = VekPath::ExistFile(FilePath());
  // Even then one may have been damaged, and deleted for it.
  if (is_everything_installed ? !is_there && downloads.ExistFile_Srv(_proj_file_path)
                              : downloads.IsDownloadRequest(_proj_file_path)) {
    Download();
  } else if (is_there) {
    _status = STATUS::DOWNLOAD_CMP;
  } else {
    // The caller still gets a handle, whose waiting ends at once. Only the first caller's flag
    // counts, as later ones find this DATA already made.
    _status = STATUS::ERROR;
    if (is_file_notfound_error) VekDbg::LogError("File Not Found :" + FilePath());
  }
}

void ABMgr::DATA::Download() {
  _dl_file_data = DLFileMgr::Instance().AddReqDLFile(_proj_file_path);
  _status = STATUS::DOWNLOAD;
}

void ABMgr::DATA::Update() {
  switch (_status) {
    case STATUS::DOWNLOAD:
      // While the download manager is at work, a failed download isn't final: the status stays at
      // DOWNLOAD, and whoever waits goes on waiting.
      if (_dl_file_data && _dl_file_data->IsError() && DLFileMgr::Instance().IsAtWork())
        break;  // the user may try it again
      if (!_dl_file_data || _dl_file_data->IsError())
        _status = STATUS::ERROR;
      else if (_dl_file_data->IsEnd())
        _status = STATUS::DOWNLOAD_CMP;
      break;
    case STATUS::DOWNLOAD_CMP:
      // Success isn't checked here. If no request came of it, the next Update finds it empty and
      // sets ERROR.
      StartABLoad();
      _status = STATUS::AB_LOAD;
      break;
    case STATUS::AB_LOAD:
      if (!_ab_create_request)
        _status = STATUS::ERROR;
      else if (_ab_create_request->IsDone())
        OnABLoadEnd();
      break;
    case STATUS::ERROR:
    case STATUS::NONE:
    case STATUS::AB_LOAD_CMP:
      break;
  }
}

void ABMgr::DATA::StartABLoad() {
  const std::string path = FilePath();
  VekDbg::Log(path);
  std::unique_ptr<ReadStream> stream;
  // With the debug switch on, the file is read as it is; otherwise through the AES stream, which
  // is also given the file's name. A file that doesn't open on the second way leaves `stream`
  // null.
  if (DebugData::IsOn(&DebugDataModel::_is_disable_hash_data)) {
    stream = FileStream::Open(path);
  } else if (auto file = std::make_shared<std::fstream>(path, std::ios::in | std::ios::binary); *file) {
    stream = std::make_unique<SeekableAesStream>(file, AssetBundlePassword, VekPath::GetFileName(path));
  }
  if (!stream) return VekDbg::LogError("Vek Asset Bundle Load Error:" + path);
  _ab_create_request = Bundle::OpenAsync(std::move(stream), path);
}

// What can't be read is fetched anew: it would stay damaged for ever.
void ABMgr::DATA::OnABLoadEnd() {
  _status = STATUS::AB_LOAD_CMP;
  if (_ab_create_request->Result()) return;
  _status = STATUS::ERROR;
  VekPath::FileDelete(FilePath());
  // Limits the repair to one try. Download sets _dl_file_data, so a file that still can't be read
  // after it was fetched ends in ERROR instead of being fetched for ever.
  const bool is_just_fetched = _dl_file_data != nullptr;
  if (!is_just_fetched && DLFileMgr::Instance().ExistFile_Srv(_proj_file_path)) Download();
}

int ABMgr::DATA::GetTotalCnt() const {
  int total = 0;
  // A handle that was given back too often must not use up another one's count: -1 and 1 make 1
  // here, not 0, and the bundle stays open.
  for (const HandlePtr& handle : _handle_list) total += std::max(0, handle->GetCnt());
  return total;
}

ABMgr::HandlePtr ABMgr::DATA::GetHandle(const std::string& category) const {
  const auto found = std::find_if(_handle_list.begin(), _handle_list.end(),
                                  [&](const HandlePtr& handle) { return handle->GetCategory() == category; });
  return found == _handle_list.end() ? nullptr : *found;
}

void ABMgr::DATA::UnloadBundle() {
  VekDbg::Log(FilePath());
  const auto bundle = _ab_create_request ? _ab_create_request->Result() : nullptr;
  if (bundle)
    bundle->Unload();
  else if (IsLoadEndOrError())
    VekDbg::LogError(FilePath() + ":アセットバンドルデータなし");
  _ab_create_request.reset();
  _status = STATUS::ERROR;  // whoever still waits goes on without it
}

// ---- Handles ----------------------------------------------------------------------------------

std::string ABMgr::Handle::GetFilePath_ProjLocal() const {
  std::string path = _data->FilePath();
  const std::string folder = VekPath::GetVekAssetsDirPath("");
  return path.starts_with(folder) ? path.substr(folder.size()) : path;
}

bool ABMgr::Handle::IsLoadEnd() const {
  // Also true after an error, so GetAssetBundle can still be null.
  return _data->IsLoadEndOrError();
}

namespace {

// Keeps what it waits for, as the caller may have let go of its handle.
Task WaitUntil(std::function<bool()> holds) {
  // The lambda may refer to `holds`, as a parameter taken by value lives in the coroutine's frame
  // until the waiting ends.
  co_await Until{[&holds] { return holds(); }};
}

}  // namespace

Task ABMgr::Handle::WaitLoad() {
  return WaitUntil([data = _data] { return data->IsLoadEndOrError(); });
}

std::shared_ptr<Bundle> ABMgr::Handle::GetAssetBundle() const {
  const bool is_loaded = _data->_status == STATUS::AB_LOAD_CMP && _data->_ab_create_request;
  return is_loaded ? _data->_ab_create_request->Result() : nullptr;
}

std::shared_ptr<Asset> ABMgr::Handle::LoadAsset(const std::string& name, const AssetType& type,
                                                bool is_notfound_error) {
  if (name.empty()) return nullptr;
  const std::shared_ptr<Bundle> bundle = GetAssetBundle();
  if (!bundle) {
    // Nobody misses what was given back, and a failed download has a question of its own.
    const bool is_download_lost = _data->_dl_file_data && _data->_dl_file_data->IsError();
    // Reports only a missing bundle. An asset that isn't in an open bundle gives null and a log
    // entry, whatever is_notfound_error says.
    if (is_notfound_error && _cnt > 0 && !is_download_lost) {
      const std::string error = "Load Error " + name;
      VekDbg::Log(error);
      // Always the same place, as the support team knows the error by it.
      VekDbg::ErrorReportDlg(GetTextData("データの読み込みに失敗しました"), error, "ABMgr_Handle", 57);
    }
    return nullptr;
  }
  auto asset = bundle->Load(name, type);
  if (!asset) {
    VekDbg::Log("LoadAsset NULL :" + name);
    // Lists what the bundle does have, so that a misspelt name can be found in the log.
    for (const std::string& path : bundle->Names()) VekDbg::Log(":Path:" + path);
  }
  return asset;
}

void ABMgr::Handle::Unload() {
  --_cnt;
  // Only logged: Release below treats a count under zero like zero.
  if (_cnt < 0) VekDbg::Log("Access Cnt Error 確保と開放の数が合っていない可能性あり");
  Release();
}

void ABMgr::Handle::Unload_Force() {
  _cnt = 0;
  Release();
}

void ABMgr::Handle::Release() {
  // Covers all categories of the file. If this handle falls to 0 while another has 2, the total is
  // 2: the bundle stays open, and only this handle leaves the list.
  const int total = _data->GetTotalCnt();
  VekDbg::LogFormat("handle cnt:{0} / AB TotalCnt:{1} ", {std::to_string(_cnt), std::to_string(total)});
  if (total < 1) _data->UnloadBundle();
  if (_cnt > 0) return;
  std::erase_if(_data->_handle_list, [this](const HandlePtr& handle) { return handle.get() == this; });
  // _data keeps the DATA alive while the manager drops its own pointer.
  if (_data->_handle_list.empty()) ABMgr::Instance().RemoveData(*_data);
}

// ---- The manager ------------------------------------------------------------------------------

ABMgr::~ABMgr() {
  for (const auto& data : _data_list) data->_handle_list.clear();  // they hold each other
}

void ABMgr::Update() {
  // One step a call, so a file that is already on the device needs several calls before its bundle
  // is open.
  for (const auto& data : _data_list) data->Update();
}

ABMgr::HandlePtr ABMgr::LoadABFile_Async(const std::string& file_path, const std::string& category,
                                         bool is_file_notfound_error) {
  VekDbg::Log("LoadABFile_Async:" + file_path);
  const std::string proj_file_path = VekPath::toProjFilePath(file_path);
  std::shared_ptr<DATA> data = GetFindData(proj_file_path);
  if (!data) {
    data = std::make_shared<DATA>(proj_file_path, is_file_notfound_error);
    _data_list.push_back(data);
  }
  HandlePtr handle = data->GetHandle(category);
  if (!handle) {
    handle = std::make_shared<Handle>(data, category);
    data->_handle_list.push_back(handle);
  }
  // Counts each call, also when the handle was there: two loads of a file in one category share
  // one handle with a count of 2 and need two calls of Unload.
  handle->AddCnt(1);
  return handle;
}

Task ABMgr::LoadABFile_Coroutine(std::string file_path, std::function<void(HandlePtr)> load_end_act,
                                 std::string category) {
  const HandlePtr handle = LoadABFile_Async(file_path, category);
  co_await handle->WaitLoad();
  // Called after a failure too, so the function has to check the bundle. The count raised above
  // stays until somebody unloads the handle.
  if (load_end_act) load_end_act(handle);
}

ABMgr::HandlePtr ABMgr::GetFindHandle(const std::string& file_path, const std::string& category) const {
  const std::shared_ptr<DATA> data = GetFindData(VekPath::toProjFilePath(file_path));
  return data ? data->GetHandle(category) : nullptr;
}

bool ABMgr::ExistABFile(const std::string& file_path) const {
  return DLFileMgr::Instance().ExistFile_Srv(VekPath::toProjFilePath(file_path));
}

bool ABMgr::IsLoadEnd_All() const {
  // True as well when nothing has been asked for.
  return std::all_of(_data_list.begin(), _data_list.end(),
                     [](const auto& data) { return data->IsLoadEndOrError(); });
}

bool ABMgr::IsLoadEnd_Category(const std::string& category) const {
  return std::all_of(_data_list.begin(), _data_list.end(), [&](const auto& data) {
    // A file without a handle of this category doesn't hold up the waiting.
    return data->IsLoadEndOrError() || !data->GetHandle(category);
  });
}

Task ABMgr::WaitLoadAll() {
  return WaitUntil([this] { return IsLoadEnd_All(); });
}

Task ABMgr::WaitLoadCategory(std::string category) {
  // The text is moved into the lambda, as the waiting outlasts this call. The manager itself is
  // only pointed to and has to live until then.
  return WaitUntil([this, category = std::move(category)] { return IsLoadEnd_Category(category); });
}

void ABMgr::Unload_Category(const std::string& category) {
  // GetHandles returns copies, which keep the handles alive and let Release shorten the lists
  // while this loop runs.
  for (const HandlePtr& handle : GetHandles(category)) handle->Unload();
}

void ABMgr::UnloadCategory_Force(const std::string& category) {
  for (const HandlePtr& handle : GetHandles(category)) handle->Unload_Force();
}

void ABMgr::UnloadAll_Force() {
  // Both lists are copied, since Unload_Force removes entries from the real ones.
  for (const auto& data : std::vector(_data_list))
    for (const HandlePtr& handle : std::vector(data->_handle_list)) handle->Unload_Force();
}

std::shared_ptr<ABMgr::DATA> ABMgr::GetFindData(const std::string& proj_file_path) const {
  const auto found = std::find_if(_data_list.begin(), _data_list.end(),
                                  [&](const auto& data) { return data->_proj_file_path == proj_file_path; });
  return found == _data_list.end() ? nullptr : *found;
}

std::vector<ABMgr::HandlePtr> ABMgr::GetHandles(const std::string& category) const {
  std::vector<HandlePtr> handles;
  for (const auto& data : _data_list)
    if (HandlePtr handle = data->GetHandle(category)) handles.push_back(std::move(handle));
  return handles;
}

void ABMgr::RemoveData(const DATA& data) {
  // Compared by address, so only this very object goes.
  std::erase_if(_data_list, [&](const auto& other) { return other.get() == &data; });
}

}  // namespace tovrik
