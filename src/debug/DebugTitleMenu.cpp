/*
 * Builds the debug menu of the title screen, whose buttons delete downloads, user files or the
 * login. Open first restores a backed-up user, then creates the menu from its template and has
 * Initialize bind the buttons. Each deletion passes through the same chain of question, clean-up,
 * report and reload of the title scene. The clean-up functions at the top are combined from
 * smaller ones, and the order of their steps matters.
 */
#include "src/debug/DebugTitleMenu.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/core/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "src/app/ContentClear.h"
#include "src/app/UserLogin.h"
#include "src/app/VekApp.h"
#include "src/content/DownloadManager.h"
#include "src/core/BootSetting.h"
#include "src/core/BuildNumber.h"
#include "src/core/DebugData.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilText.h"
#include "src/net/UserData.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/SimpleDialog.h"
#include "src/ui/UtilBinding.h"

#include <filesystem>

namespace tovrik {

ENGINE_COMPONENT(DebugTitleMenuDialog)
ENGINE_COMPONENT(DebugTitleMenu)

namespace {

namespace fs = std::filesystem;

// Links go, what they lead to stays. What can't be deleted is told, and the rest goes all the same.
void DeleteUserFiles(const std::string& kept) {
  std::error_code error;
  // If the folder can't be opened, the error code keeps this from throwing and the iterator is
  // already at its end, so nothing is deleted.
  const fs::directory_iterator begin(VekPath::GetDataDirPath(), error);
  // The entries are listed in full before the first deletion, because a directory iterator needn't
  // cope with changes made while it runs.
  const std::vector<fs::directory_entry> entries(begin, fs::directory_iterator());
  for (const fs::directory_entry& entry : entries) {
    // Only names directly in the data folder are compared, and a kept folder stays with all it
    // holds.
    if (entry.path().filename() == kept) continue;
    // Asked before the removal, since afterwards there is nothing left to ask; it only chooses the
    // wording of the log line.
    const bool is_folder = entry.symlink_status(error).type() == fs::file_type::directory;
    fs::remove_all(entry.path(), error);
    if (error)
      VekDbg::LogFormat(is_folder ? "directory delete :{0} error:{1}" : "file delete :{0} error:{1}",
                        {entry.path().string(), error.message()});
  }
}

// Serves as a clean-up of its own for the login button and as a step of the two wider ones.
void ForgetUser() {
  UserLogin::Instance().Logout();
  UserData::DeleteLocalUserFile();
}

void ClearAllButDownloads() {
  DeleteUserFiles("app_data");
  ForgetUser();
  VekPath::Init();  // the app needs its folders
}

// VekPath::Init has to come after DeleteUserFiles, which would otherwise remove the folders again.
void ClearAll() {
  ClearContent();
  DeleteUserFiles("");
  ForgetUser();
  VekPath::Init();
}

}  // namespace

// Also runs when a question is cancelled, so the back button gets its action anew each time the
// menu appears.
void DebugTitleMenuDialog::Show() {
  Owner().SetActive(true);
  AndroidBackButtonMgr::Instance().AddBackBtnAct([this] { Hide(); }, Owner());
}

void DebugTitleMenu::Open(SceneObject& screen) {
  if (!HAS_DEBUG_TOOLS) return;
  // A failure may have led here, or a kill, while the menu was making other users.
  VekApp::Instance().HideDebugMenu();
  // The user has to be restored before the menu exists, because its buttons act on whatever user
  // data is in place.
  if (UserData::DBG_ExistsBackupUserData()) UserData::DBG_ApplyUserBackupData();
  Resources::Load<Template>("Debug/TitleMenu")->Instantiate<DebugTitleMenu>(screen).Initialize();
}

void DebugTitleMenu::Initialize() {
  const Ref<DebugTitleMenuDialog> menu = _debug_title_menu_dialog;
  Util::SetButtonAct(_debug_title_menu_button, [menu] { menu->Show(); });
  Util::SetButtonAct(menu->_background, [menu] { menu->Hide(); });
  // The lambdas below that capture this by reference refer to the manager itself, not to a local
  // variable, so they stay valid after Initialize returns for as long as the manager lives.
  DownloadManager& downloads = DownloadManager::Instance();
  BindCleanUp(menu->_cache_apart_clear_button, "title_cache_apart_dialog", "title_cache_apart_dialog_result",
              &ClearAllButDownloads);
  BindCleanUp(menu->_download_data_clear_button, "title_cache_dialog", "title_cache_dialog_result",
              &ClearContent);
  BindCleanUp(menu->_download_table_data_clear_button, "title_table_cache_dialog",
              "title_cache_dialog_result", [&downloads] { downloads.DownloadTableDataClear(); });
  BindCleanUp(menu->_cache_clear_button, "title_cache_dialog", "title_cache_dialog_result",
              [&downloads] { downloads.CacheDataClear(); });
  BindCleanUp(menu->_login_delete_button, "title_login_delete_dialog", "title_login_delete_dialog_result",
              &ForgetUser);
  BindCleanUp(menu->_all_delete_button, "title_all_delete_dialog", "title_all_delete_dialog_result",
              &ClearAll);
  // Deletes nothing, so it does without BindCleanUp and its question.
  Util::SetButtonAct(menu->_show_debug_button, [menu] {
    menu->Hide();
    VekApp::Instance().ShowDebugMenu(-1);
  });
  AccessPointDisplay();
}

// Cancel brings the menu back; OK runs the clean-up and then shows the report, and closing that
// loads the title scene again. The question and report are text keys held as bare pointers, so
// they must outlive the button, as string literals do.
void DebugTitleMenu::BindCleanUp(Ref<Button> button, const char* question, const char* report,
                                 Action clean_up) {
  using Buttons = SimpleDialog::SimpleDialogButtonType;
  // The texts are looked up at the press, not at binding. Each press copies clean_up into the
  // dialog's callback, so the button can be used again after a cancel.
  Util::SetButtonAct(button, [this, question, report, clean_up = std::move(clean_up)] {
    _debug_title_menu_dialog->Hide();
    _menu_simple_dialog->OpenDialog(
        GetTextData(question)->text, Buttons::Cancel_OK, [this] { _debug_title_menu_dialog->Show(); },
        [this, report, clean_up] {
          // Hands back no result, so the report is the same when a file couldn't be deleted; that
          // shows only in the log.
          clean_up();
          _menu_result_dialog->OpenDialog(GetTextData(report)->text, Buttons::Close, nullptr, nullptr,
                                          [] { VekApp::Instance().LoadScene("Title"); });
        },
        nullptr);
  });
}

// With local data in use the screen shows its path in place of the data server, while the log
// names the server in either case.
void DebugTitleMenu::AccessPointDisplay() {
  const BootSettingData& settings = BootSetting::Data();
  VekDbg::Log("BootSetting API : " + settings.GetApiServerUrl());
  VekDbg::Log("BootSetting DATA : " + settings.GetDataServerUrl());
  VekDbg::Log("BootSetting HTML : " + settings.GetHtmlServerUrl());
  _access_point_text->SetText(
      Util::Format("Build at：{0} \nAPI：{1} \nDATA：{2} \nHTML：{3}", SaveTimeStamp::TIME_STAMP,
                   settings.GetApiServerUrl(),
                   settings.IsUseLocalData() ? settings.GetUseLocalDataPath() : settings.GetDataServerUrl(),
                   settings.GetHtmlServerUrl()));
}

}  // namespace tovrik
