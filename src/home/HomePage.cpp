#include "src/home/HomePage.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/graphics/Texture.h"
#include "engine/text/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/economy/presents/PresentBoxManager.h"
#include "src/home/LoginBonusManager.h"
#include "src/home/LvupRewardDialogViewWithCanvas.h"
#include "src/missions/MissionNoticeManager.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/net/UserIcon.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/net/apimgr/PresentApi.h"
#include "src/ui/UtilBinding.h"

#include <utility>

namespace tovrik {

ENGINE_COMPONENT(HomePage)

void HomePage::StartFrame() {
  PageBase::StartFrame();
  VekApp& app = VekApp::Instance();
  app.CrearPrevSceneData();
  if (const Ref<Footer> footer = app.Footer()) {
    footer->ShowHomeMenu();
    footer->_back_btn_act = app.ActionToConfirmAppEnd();
    footer->_present_btn_act = [this] { ShowPresentDialog(); };
  }
  Util::SetButtonAct(_present_button, [this] { ShowPresentDialog(); });
  if (app.GetMissionNoticeManager()) app.GetMissionNoticeManager()->_is_enable_notice = true;
  ShowUser();
  ShowPresentBadge();
  Util::SetButtonAct(_lvup_reward_button, [] { LvupRewardDialogViewWithCanvas::Open(); });
  StartTutorial(ProjectDefine::TutorialSceneNo::Home);
  _is_present_box_open = GetParam_Int("PRESENT_BOX") == 1;
  if (!ShowLoginBonus()) ShowVarietyWindow();
  app.FadeInScene();
}

Ref<SceneObject> HomePage::FindTutorialGuidTargetObj(int script_no, const std::vector<std::string>&) {
  if (static_cast<ProjectDefine::TutorialScriptNo>(script_no) !=
      ProjectDefine::TutorialScriptNo::HomeHeaderButtonGuid)
    return nullptr;
  return _present_button->Owner();
}

// What the login has brought, once. False when it's nothing.
bool HomePage::ShowLoginBonus() {
  VekApp& app = VekApp::Instance();
  const auto& login = UserData::Instance()._userRegisterResponse;
  if (!login || login->login_bonus_data.empty() || app.IsTutorialPlaying()) return false;
  if (const Ref<Footer> footer = app.Footer()) footer->SetHomeFooterEnabled(false);
  auto& manager = Resources::Load<Template>("Prefabs/LoginBonusManager")
                      ->Instantiate<LoginBonus::LoginBonusManager>(_window_layer);
  manager.SetData(login->login_bonus_data, [this] {
    if (const Ref<Footer> footer = VekApp::Instance().Footer()) footer->ShowHomeMenu();
    ShowVarietyWindow();
  });
  return true;
}

// What the page was opened for.
void HomePage::ShowVarietyWindow() {
  if (!VekApp::Instance().IsTutorialPlaying() && std::exchange(_is_present_box_open, false))
    ShowPresentDialog();
}

void HomePage::ShowPresentDialog() {
  const Ref<Footer> footer = VekApp::Instance().Footer();
  if (footer && footer->IsShowMenuList()) footer->HideMenuList();
  ApiManager::Instance().SendApi<ApiPresentListMgr>([self = Ref(*this)] {
    if (!self || self->_present_box) return;
    self->_present_box = PresentBoxManager::Open(
        *ApiManager::Instance().GetTypeApiMgr<ApiPresentListMgr>().Response(), [self] { self->ShowUser(); });
    self->_present_box->SetHideAnimFunc([self] { self->ShowPresentBadge(); });
  });
}

void HomePage::ShowPresentBadge() {
  _puresent_badge_obj->SetActive(UserData::Instance().IDataMgr().IUserInfo().IsExistPresent());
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
