/*
 * Fills the home page's user panel from the user record that UserData holds. UpdateUserInfo copies
 * the values into the widgets once, so it has to be called again after the name, level, experience
 * or icon has changed.
 */
#include "src/home/PlayerInfo.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "src/content/MDataMgr.h"
#include "src/content/SocialTables.h"
#include "src/core/util/PlainText.h"
#include "src/core/util/UtilPicture.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/net/UserIcon.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(PlayerInfo)

void PlayerInfo::Init(Action action) {
  Util::SetButtonAct(_button, std::move(action));
}

void PlayerInfo::UpdateUserInfo() {
  const IUser& user = UserData::Instance().IDataMgr().IUser();
  _playerNameText->SetText(Util::PlainText(user.name));
  _lvText->SetText("Lv." + std::to_string(user.lv));
  _expGage->SetValue(MDataMgr::Instance().GetMUserLvExpHolder().GetProgress(user.lv, user.exp));
  ShowUserIcon(*_userIconImage);
}

void PlayerInfo::ShowUserIcon(Image& image) {
  auto icon = Util::LoadTexture(UserIcon::GetUserIconPath());
  // The default picture is tried only if the user's own doesn't load. If both fail, the image is
  // given the null sprite, so it doesn't keep the one it had.
  if (!icon) icon = Util::LoadTexture(UserIcon::GetDefaultUserIconPath());
  image.SetSprite(icon ? Sprite::Of(icon) : Util::NullSprite());
}

}  // namespace tovrik
