/*
 * Shows the user's total of stones and gives the button its act, which leads to the stone tab of
 * the shop.
 */
#include "src/economy/shop/StoneBar.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "src/app/VekApp.h"
#include "src/core/util/UtilText.h"
#include "src/economy/shop/ShopPage.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(StoneBar)

void StoneBar::UpdateStoneValue() {
  // Before the user data is set up the text stays as it is, but the button still gets its act.
  if (UserData::IsSetup())
    _stone_value_text->SetText(
        Util::WithSeparators(UserData::Instance().IDataMgr().IUserCurrency().TotalCurrency()));
  Util::SetButtonAct(_stone_button, [] {
    // Asked at the tap, not at the update: if the shop is already open, its tab changes without
    // loading the scene again.
    if (const Ref<ShopPage> shop = PageBase::GetActivePageBase().As<ShopPage>())
      return shop->SelectShopTypeStone();
    VekApp::Instance().LoadScene(
        "shop", ParamsStr::Write(ShopPage::Params{.SELECT_SHOP_TYPE = ShopPage::STONE,
                                                  .SELECT_SHOP_KIND = ShopPage::SHOP_KIND::NONE}));
  });
}

}  // namespace tovrik
