/*
 * Asks before it blocks or reports, sends the request once the user has agreed, and after success
 * tells the host, closes the menu and shows a popup. Whether a work is stored decides what a
 * report is about: with one it concerns the work, without one the user. Answers come later than
 * the tap, so the menu and its host are tested before they are used.
 */
#include "src/social/AppSNSMenu.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/core/AppRoot.h"
#include "src/core/Localization.h"
#include "src/social/AppSNSApiHandlers.h"
#include "src/ui/SimpleDialogWithCanvas.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::AppSNS {

ENGINE_COMPONENT(AppSNSMenu)

AppSNSMenu& AppSNSMenu::Create(Host<IAppSNSMenu> host) {
  AppSNSMenu& menu = FrontWindow::Create<AppSNSMenu>("AppSNS/AppSNSMenuWithCanvas");
  menu._interfaceObject = host;
  Util::SetButtonAct(menu._blockButton, [&menu] { menu.AskToBlock(); });
  Util::SetButtonAct(menu._reportButton, [&menu] { menu.AskToReport(); });
  return menu;
}

void AppSNSMenu::SetData(const std::shared_ptr<AppSNSDataSuperClass>& post) {
  SetUser(post->user_id, post->user_name, post->is_report);
  // Has to follow SetUser, which clears the work. The other way round, a report on a work would go
  // out as one on its user.
  _appSNSDataSuperClass = post;
}

void AppSNSMenu::SetUser(int user_id, const std::string& user_name, bool is_already_report) {
  _appSNSDataSuperClass.reset();
  _user.user_id = user_id;
  _user.name = user_name;
  _reportButton->Owner().SetActive(!is_already_report);
  _alreadyReportObject->SetActive(is_already_report);
}

void AppSNSMenu::AskToBlock() {
  SimpleDialogWithCanvas::CreateDeleteDialogWithCanvas().Show(
      GetTextData("AppSNS_ブロックユーザー_title"), GetTextData("AppSNS_ブロックユーザー_text"),
      [menu = Ref(*this), host = _interfaceObject, user = _user] {
        AppSNSBlockApiHandler::StartBlock(user, true, [menu, host, user] {
          if (host) host->Block(user);
          if (menu) menu->Close();
          AppRoot::Get().ShowInfoPopup("ブロックしました。");
        });
      });
}

void AppSNSMenu::AskToReport() {
  const char* text = _appSNSDataSuperClass ? "AppSNS_レポート作品_text" : "AppSNS_レポートユーザー_text";
  SimpleDialogWithCanvas::CreateDeleteDialogWithCanvas().Show(GetTextData("AppSNS_レポート作品_title"),
                                                              GetTextData(text), [menu = Ref(*this)] {
                                                                // If the menu has gone while the question was open,
                                                                // nothing is sent.
                                                                if (menu) menu->SendReport();
                                                              });
}

void AppSNSMenu::SendReport() {
  // Settled before the request, so the reply reports the same kind that was sent, whatever has
  // become of the menu.
  const bool is_user = !_appSNSDataSuperClass;
  const Action on_end = [menu = Ref(*this), host = _interfaceObject, is_user] {
    if (host) host->Report(is_user);
    if (menu) menu->Close();
    AppRoot::Get().ShowInfoPopup("通報しました");
  };
  if (is_user)
    AppSNSReportApiHandler::StartReportUser(_user.user_id, on_end);
  else
    AppSNSReportApiHandler::StartReportArt(_appSNSDataSuperClass, on_end);
}

}  // namespace tovrik::AppSNS
