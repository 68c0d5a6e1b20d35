#include "src/works/WorkOwner.h"

#include "src/core/Localization.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/net/UserData.h"
#include "src/ui/ErrorDialog.h"
#include "src/works/DioramaSlotService.h"
#include "src/works/GalleryService.h"
#include "src/works/WorkSync.h"

#include <filesystem>

namespace tovrik {

namespace fs = std::filesystem;

namespace {

// What the user has done for missions, and hasn't seen of it yet: never another account's.
const std::vector<std::string> MISSION_FILES = {"mission_work.dat", "MissionNoticeData.dat"};

// Moved in this order, and back in the other one: the last says whose they are.
const std::vector<std::string> WORK_FILES = {"ZR_Diorama_Data",
                                             "ZR_Data",
                                             "GalleryData",
                                             WorkSync::ASIDE_FOLDER,
                                             GalleryService::PUBLISHING_FILE_NAME,
                                             ZRDataServerService::FILE_NAME,
                                             WorkLedger::FILE_NAME};

std::string FolderOf(int user_id) {
  return VekPath::GetDataPath("OtherAccounts/" + std::to_string(user_id));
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

void PutAway(int user_id, const std::vector<std::string>& files) {
  for (const std::string& name : files) Move(VekPath::GetDataPath(name), FolderOf(user_id) + "/" + name);
}

void BringBack(int user_id) {
  for (const auto* files : {&WORK_FILES, &MISSION_FILES})
    for (auto name = files->rbegin(); name != files->rend(); ++name)
      Move(FolderOf(user_id) + "/" + *name, VekPath::GetDataPath(*name));
  std::error_code ignored;
  fs::remove(FolderOf(user_id), ignored);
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
  const int user_id = UserData::Instance()._user_data.user_id;
  WorkLedger& ledger = WorkLedger::Instance();
  const int owner = ledger._model.user_id;
  if (owner == user_id && !fs::exists(FolderOf(user_id))) co_return;
  if (owner > 0 && owner != user_id) {
    const std::vector<WorkSync*> kinds = ZRDataServerService::GetKinds();
    const bool is_any = std::ranges::any_of(kinds, &WorkSync::IsAnythingThere);
    bool is_taken_along = false;
    if (is_any) is_taken_along = co_await AskToTakeAlong();
    PutAway(owner, MISSION_FILES);
    if (is_taken_along) {
      for (WorkSync* kind : kinds) kind->SetAllAside();
      SavedText::Delete(VekPath::GetDataPath(ZRDataServerService::FILE_NAME));
      SavedText::Delete(VekPath::GetDataPath(WorkLedger::FILE_NAME));
    } else {
      PutAway(owner, WORK_FILES);
    }
  }
  BringBack(user_id);
  ZRDataServerService::Instance().Load();
  GalleryService::Instance().Init();
  DioramaSlotService::Instance().LoadDioramaData();
  ledger.Load();
  ledger._model.user_id = user_id;
  ledger.Save();
}

}  // namespace tovrik
