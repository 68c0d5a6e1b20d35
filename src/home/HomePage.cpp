#include "src/home/HomePage.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Texture.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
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
  app.FadeInScene();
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
