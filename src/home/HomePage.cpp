#include "src/home/HomePage.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/graphics/Texture.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/home/LoginBonusManager.h"
#include "src/missions/MissionNoticeManager.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/net/UserIcon.h"

namespace tovrik {

ENGINE_COMPONENT(HomePage)

void HomePage::StartFrame() {
  PageBase::StartFrame();
  VekApp& app = VekApp::Instance();
  app.CrearPrevSceneData();
  if (const Ref<Footer> footer = app.Footer()) {
    footer->ShowHomeMenu();
    footer->_back_btn_act = app.ActionToConfirmAppEnd();
  }
  if (app.GetMissionNoticeManager()) app.GetMissionNoticeManager()->_is_enable_notice = true;
  ShowUser();
  StartTutorial(ProjectDefine::TutorialSceneNo::Home);
  ShowLoginBonus();
  app.FadeInScene();
}

Ref<SceneObject> HomePage::FindTutorialGuidTargetObj(int script_no, const std::vector<std::string>&) {
  if (static_cast<ProjectDefine::TutorialScriptNo>(script_no) !=
      ProjectDefine::TutorialScriptNo::HomeHeaderButtonGuid)
    return nullptr;
  return _stones->Owner().Parent();
}

// What the login has brought, once.
void HomePage::ShowLoginBonus() {
  VekApp& app = VekApp::Instance();
  const auto& login = UserData::Instance()._userRegisterResponse;
  if (!login || login->login_bonus_data.empty() || app.IsTutorialPlaying()) return;
  if (const Ref<Footer> footer = app.Footer()) footer->SetHomeFooterEnabled(false);
  auto& manager = Resources::Load<Template>("Prefabs/LoginBonusManager")
                      ->Instantiate<LoginBonus::LoginBonusManager>(_window_layer);
  manager.SetData(login->login_bonus_data, [] {
    if (const Ref<Footer> footer = VekApp::Instance().Footer()) footer->ShowHomeMenu();
  });
}

void HomePage::ShowUser() {
  IDataMgr& state = UserData::Instance().IDataMgr();
  _name->SetText(state.IUser().name);
  _level->SetText("Lv. " + std::to_string(state.IUser().lv));
  _stones->SetText(std::to_string(state.IUserCurrency().TotalCurrency()));
  const auto own = VekApp::LoadTexture(UserIcon::GetUserIconPath());
  if (const auto icon = own ? Sprite::Of(own) : UserIcon::GetDefaultUserIconSprite()) _icon->SetSprite(icon);
}

}  // namespace tovrik
