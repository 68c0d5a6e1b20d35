#include "src/works/WorkOwner.h"

#include "src/core/Localization.h"
#include "src/core/OneDateOnlySettingData.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/figure/ZRPhotoDecorationModel.h"
#include "src/net/AnalysisLogData.h"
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

// Never another account's: missions, what counts as seen, what the usage log tells, what the server said
// last, unsaved work (it would be saved into its old slot), and what lists leave out (it may be just what a
// new user is led to).
std::vector<std::string> PersonalFiles(const std::string& folder) {
  std::vector<std::string> names = VekPath::GetFindFileList(folder, true, "^(filter|sort)_data_");
  names.insert(names.end(), {"mission_work.dat", "MissionNoticeData.dat", "WorkData", "shopbadge.dat",
                             "contestbadge.dat", "news_read_file.dat", "OneDateOnlySetting.dat",
                             "analysis_log.dat", ZRDataServerService::FILE_NAME});
  return names;
}

constexpr const char* TEMPLATES = "ZR_Photo_Decoration";

// In no slot: these come along as they are.
const std::vector<std::string> LOOSE_WORKS = {WorkSync::ASIDE_FOLDER, TEMPLATES};

// Moved in this order, and back in the other one: the last says whose they are.
const std::vector<std::string> WORK_FILES = {"ZR_Diorama_Data", "ZR_Data", "GalleryData",
                                             GalleryService::PUBLISHING_FILE_NAME, WorkLedger::FILE_NAME};

struct Account {
  int user_id;
  std::string user_hash;  // "": put away when numbers alone told accounts apart
};

std::string OthersFolder() {
  return VekPath::GetDataPath("OtherAccounts");
}

std::string FolderOf(const Account& account) {
  const std::string hash = account.user_hash.substr(0, 16);
  return OthersFolder() + "/" + std::to_string(account.user_id) + (hash.empty() ? "" : "_" + hash);
}

Account OfLedger() {
  const WorkLedger::MODEL& ledger = WorkLedger::Instance()._model;
  return {ledger.user_id, ledger.user_hash};
}

// Into what is there already, should the app have been killed before. Nothing is replaced: what finds its
// place taken stays where it is.
void Move(const fs::path& from, const fs::path& to) {
  std::error_code error;
  if (!fs::exists(from, error)) return;
  if (fs::is_directory(from) && fs::is_directory(to)) {
    for (const auto& entry : std::vector(fs::directory_iterator(from), fs::directory_iterator()))
      Move(entry.path(), to / entry.path().filename());
    fs::remove(from, error);
    return;
  }
  if (fs::exists(to)) return VekDbg::Log(to.string() + " is there already");
  fs::create_directories(to.parent_path(), error);
  fs::rename(from, to, error);
  if (error) VekDbg::Log(from.string() + " can't be moved: " + error.message());
}

// What is to come along, and can't be put aside, goes away with its account.
void PutAway(const std::string& folder, bool is_taken_along) {
  const auto put_away = [&folder](const std::string& name) {
    const std::string path = VekPath::GetDataPath(name);
    SavedText::WriteOrForget(path);
    Move(path, folder + "/" + name);
  };
  // Of these, one that was never written wouldn't be found.
  for (const char* const list : {"filter_data_", "sort_data_"})
    SavedText::WriteOrForget(VekPath::GetDataPath(list));
  for (const std::string& name : PersonalFiles(VekPath::GetDataDirPath())) {
    put_away(name);
    SavedText::Delete(VekPath::GetDataPath(name));  // one that a killed app has begun anew
  }
  GalleryService::DeleteGalleryDataOther();
  if (is_taken_along)
    for (WorkSync* kind : ZRDataServerService::GetKinds()) kind->SetAllAside();
  else
    std::ranges::for_each(LOOSE_WORKS, put_away);
  std::ranges::for_each(WORK_FILES, put_away);
}

// Their names are those of their files: where another has come along with it, the account's own gets a
// number.
void BringBackTemplates(const std::string& folder) {
  for (const std::string& file : VekPath::GetFindFileList(folder, true, "\\.json$")) {
    const std::string path = folder + "/" + file;
    const std::string place = VekPath::GetDataPath(std::string(TEMPLATES) + "/" + file);
    const auto photo_template =
        VekPath::FileExists(place) ? ZRPhotoDecorationModel::CreateLoad(path) : nullptr;
    if (!photo_template) continue;
    photo_template->name = VekPath::GetNumberedFilename(place);
    if (photo_template->Save(photo_template->GetZRPhotoDecorationPath())) SavedText::Delete(path);
  }
}

void BringBack(const std::string& folder) {
  const auto bring_back = [&folder](const std::string& name) {
    Move(folder + "/" + name, VekPath::GetDataPath(name));
  };
  std::for_each(WORK_FILES.rbegin(), WORK_FILES.rend(), bring_back);
  BringBackTemplates(folder + "/" + TEMPLATES);
  std::ranges::for_each(LOOSE_WORKS, bring_back);
  std::error_code ignored;
  for (const std::string& name : PersonalFiles(folder)) {
    if (fs::exists(folder + "/" + name)) fs::remove_all(VekPath::GetDataPath(name), ignored);
    bring_back(name);
  }
  fs::remove(folder, ignored);
}

void Begin(const Account& user) {
  for (const std::string& folder : {FolderOf(user), FolderOf({user.user_id, ""})}) BringBack(folder);
  ZRDataServerService::Instance().Load();
  GalleryService::Instance().Init();
  DioramaSlotService::Instance().LoadDioramaData();
  WorkingDataService::Instance().Init();
  AnalysisLogData::Instance().LoadAnalysisLogSaveData();
  OneDateOnlySettingData::Instance().Load();
  WorkLedger& ledger = WorkLedger::Instance();
  ledger.Load();
  if (ledger._model.user_id > 0 && !ledger.BelongsTo(user.user_id)) {
    // Another's couldn't be put away, nor could its works: to this account they are new, and not public.
    ledger._model.work_list.clear();
    GalleryService::Instance().UpdateSlotIdPublishedGallery(-1);
  }
  ledger._model.user_id = user.user_id;
  ledger._model.user_hash = user.user_hash;
  ledger.Save();
}

// Of accounts that aren't here: their folders with documents of works.
std::vector<std::string> FoldersWithWorks() {
  std::vector<std::string> folders;
  for (const std::string& name : VekPath::GetFindDirectoryList(OthersFolder(), true, {})) {
    const std::string folder = OthersFolder() + "/" + name;
    const auto has_works = [&folder](const std::string& kind) {
      return !VekPath::GetFindFileList(folder + "/" + kind, false, "\\.json$").empty();
    };
    if (folder != FolderOf(OfLedger()) &&
        (std::ranges::any_of(LOOSE_WORKS, has_works) || std::ranges::any_of(WORK_FILES, has_works)))
      folders.push_back(folder);
  }
  return folders;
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
  const Account owner = OfLedger();
  const bool is_same = WorkLedger::Instance().BelongsTo(user.user_id);
  if (is_same && owner.user_hash == user.user_hash && !fs::exists(FolderOf(user)) &&
      !fs::exists(FolderOf({user.user_id, ""})))
    co_return;
  if (!is_same && owner.user_id > 0) {
    bool is_taken_along = false;
    if (std::ranges::any_of(ZRDataServerService::GetKinds(), &WorkSync::IsAnythingThere))
      is_taken_along = co_await AskToTakeAlong();
    PutAway(FolderOf(owner), is_taken_along);
  }
  Begin(user);
}

bool WorkOwner::IsAnythingLeft() {
  return !FoldersWithWorks().empty();
}

// Each account comes as if it had been here before this one: so a killed app loses nothing, and asks.
void WorkOwner::TakeAlongWhatWasLeft() {
  const Account user = OfLedger();
  const std::vector<std::string> folders = FoldersWithWorks();
  PutAway(FolderOf(user), false);
  for (const std::string& folder : folders) {
    BringBack(folder);
    PutAway(folder, true);
  }
  Begin(user);
}

}  // namespace tovrik
