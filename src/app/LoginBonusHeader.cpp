/*
 * Fills a bonus header from its master row and an end date, both for the rows of the list and for
 * the detail window.
 */
#include "src/app/LoginBonusHeader.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/content/EconomyTables.h"
#include "src/content/MDataMgr.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilText.h"

namespace tovrik {

ENGINE_COMPONENT(LoginBonusHeader)

void LoginBonusHeader::SetData(const MLoginBonusModel& login_bonus, const std::string& end_date,
                               bool tells_of_no_limit) {
  // One name serves both the sprite and the localized lettering, so the two have to be named
  // alike.
  const std::string logo = "logo" + Util::Digits(login_bonus.logo_id, 4);
  _logo_image->SetSprite(Resources::Load<Sprite>("LoginBonus/" + logo));
  const Ref<LocalizationImage> lettering = _logo_image->Get<LocalizationImage>();
  lettering->SetData(logo);
  lettering->UpdateLocalizationData(true);
  _logo_back_image->SetSprite(
      Resources::Load<Sprite>("LoginBonus/LogoBack" + Util::Digits(login_bonus.logo_back_id, 4)));
  MDataMgr::Instance().SetText(_title_text, login_bonus.title_id);
  const bool is_limited = LocalizationTableStringManager::Instance().SetDateTextFromDateString(
      _end_time_text, end_date, true, tells_of_no_limit);
  // The end time is hidden only if there is no limit and the caller doesn't want that told. A
  // caller that passes true keeps the text visible in either case.
  _end_time_text->Owner().SetActive(is_limited || tells_of_no_limit);
}

}  // namespace tovrik
