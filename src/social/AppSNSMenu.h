// What one can do about another user, or about what they have posted: block and report.
#pragma once

#include "src/core/Host.h"
#include "src/net/AppSNS.h"
#include "src/social/FrontWindow.h"

namespace tovrik::AppSNS {

//   AppSNSMenu& menu = AppSNSMenu::Create(*this);
//   menu.SetData(post);   // or SetUser
//   menu.Show();
class AppSNSMenu : public FrontWindow {
 public:
  class IAppSNSMenu {
   public:
    virtual ~IAppSNSMenu() = default;
    virtual void Report(bool is_user) = 0;  // the server has accepted it
    virtual void Block(const AppSNSUser& user) = 0;
  };

  static AppSNSMenu& Create(Host<IAppSNSMenu> host);
  void SetData(const std::shared_ptr<AppSNSDataSuperClass>& post);
  void SetUser(int user_id, const std::string& user_name, bool is_already_report);

  Ref<Button> _blockButton;
  Ref<Button> _reportButton;
  Ref<SceneObject> _alreadyReportObject;

 private:
  void AskToBlock();
  void AskToReport();
  void SendReport();

  Host<IAppSNSMenu> _interfaceObject;
  std::shared_ptr<AppSNSDataSuperClass> _appSNSDataSuperClass;  // none: it is about the user
  AppSNSUser _user;

  ENGINE_DESCRIBE(AppSNSMenu, FrontWindow, _blockButton, _reportButton, _alreadyReportObject)
};

}  // namespace tovrik::AppSNS
