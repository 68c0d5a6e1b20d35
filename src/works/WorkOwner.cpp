#include "src/works/WorkOwner.h"

#include "src/core/Localization.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/net/UserData.h"
#include "src/ui/ErrorDialog.h"
#include "src/works/DioramaSlotService.h"
#include "src/works/GalleryService.h"
#include "src/works/WorkSync.h"
#include "src/works/WorkingDataService.h"

#include <filesystem>

namespace tovrik {

namespace fs = std::filesystem;

namespace {

// Never another account's: missions, what counts as seen, unsaved work (it would be saved into its old slot),
// and what lists leave out (it may be just what a new user is led to).
const std::vector<std::string> PERSONAL_FILES = {"mission_work.dat",
                                                 "MissionNoticeData.dat",
                                                 "WorkData",
                                                 "filter_data_filter_list",
                                                 "sort_data_filter_list",
                                                 "filter_data_WorldSelectGalleryFilter",
                                                 "sort_data_WorldSelectGalleryFilter",
                                                 "shopbadge.dat",
                                                 "contestbadge.dat"};

// Moved in this order, and back in the other one: the last says whose they are.
const std::vector<std::string> WORK_FILES = {"ZR_Diorama_Data",
                                             "ZR_Data",
                                             "GalleryData",
                                             WorkSync::ASIDE_FOLDER,
                                             GalleryService::PUBLISHING_FILE_NAME,
                                             ZRDataServerService::FILE_NAME,
                                             WorkLedger::FILE_NAME};

struct Account {
  int user_id;
  std::string user_hash;  // "": put away when numbers alone told accounts apart
};

std::string FolderOf(const Account& account) {
  const std::string hash = account.user_hash.substr(0, 16);
  return VekPath::GetDataPath("OtherAccounts/" + std::to_string(account.user_id) +
                              (hash.empty() ? "" : "_" + hash));
}

// Into what is there already, should the app have been killed before.
void Move(const fs::path& from, const fs::path& to) {
  std::error_code error;
  if (!fs::exists(from, error)) return;
  if (fs::is_directory(from) && fs::is_directory(to)) {
    for (const auto& entry : std::vector(fs::directory_iterator(from), fs::directory_iterator()))
      Move(entry.path(), to / entry.path().filename());
    fs::remove(from, error);
    return;
  }
  fs::create_directories(to.parent_path(), error);
  fs::rename(from, to, error);
  if (error) VekDbg::Log(from.string() + " can't be moved: " + error.message());
}

void PutAway(const Account& account, const std::vector<std::string>& files) {
  for (const std::string& name : files) Move(VekPath::GetDataPath(name), FolderOf(account) + "/" + name);
}

void BringBack(const std::string& folder) {
  for (const auto* files : {&WORK_FILES, &PERSONAL_FILES})
    for (auto name = files->rbegin(); name != files->rend(); ++name)
      Move(folder + "/" + *name, VekPath::GetDataPath(*name));
  std::error_code ignored;
  fs::remove(folder, ignored);
}

TaskOf<bool> AskToTakeAlong() {
  for (;;) {
    const auto dialog = ErrorDialog::Create();
    dialog->SetWindowText(GetTextData("この端末に、前のアカウントの\n作品があります。引き継ぎますか？"))
        .SetButton1(GetTextData("作品を引き継ぐ"), [] {})
        .SetButton2(GetTextData("引き継がない"), [] {})
        .Show(ErrorDialog::DialogType::TYPE_BUTTON_TWO, ErrorDialog::FadeType::TYPE_LIGHT);
    const ErrorDialog::Status answer = co_await dialog->WaitAnswer();
    if (answer == ErrorDialog::Status::CLICK_BUTTON1) co_return true;
    if (answer == ErrorDialog::Status::CLICK_BUTTON2) co_return false;
  }
}

}  // namespace

Task WorkOwner::Settle() {
  const UserData& data = UserData::Instance();
  const Account user = {data._user_data.user_id,
                        data._userRegisterResponse ? data._userRegisterResponse->user_hash : ""};
  const std::vector<std::string> folders = {FolderOf({user.user_id, ""}), FolderOf(user)};
  const auto exists = [](const std::string& folder) { return fs::exists(folder); };
  WorkLedger& ledger = WorkLedger::Instance();
  const Account owner = {ledger._model.user_id, ledger._model.user_hash};
  const bool is_same = ledger.BelongsTo(user.user_id);
  if (is_same && owner.user_hash == user.user_hash && std::ranges::none_of(folders, exists)) co_return;
  if (!is_same && owner.user_id > 0) {
    const std::vector<WorkSync*> kinds = ZRDataServerService::GetKinds();
    const bool is_any = std::ranges::any_of(kinds, &WorkSync::IsAnythingThere);
    bool is_taken_along = false;
    if (is_any) is_taken_along = co_await AskToTakeAlong();
    PutAway(owner, PERSONAL_FILES);
    if (is_taken_along) {
      for (WorkSync* kind : kinds) kind->SetAllAside();
      SavedText::Delete(VekPath::GetDataPath(ZRDataServerService::FILE_NAME));
      SavedText::Delete(VekPath::GetDataPath(WorkLedger::FILE_NAME));
    } else {
      PutAway(owner, WORK_FILES);
    }
  }
  for (const std::string& folder : folders) BringBack(folder);
  ZRDataServerService::Instance().Load();
  GalleryService::Instance().Init();
  DioramaSlotService::Instance().LoadDioramaData();
  WorkingDataService::Instance().Init();
  ledger.Load();
  ledger._model.user_id = user.user_id;
  ledger._model.user_hash = user.user_hash;
  ledger.Save();
}

}  // namespace tovrik
