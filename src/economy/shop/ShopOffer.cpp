#include "src/economy/shop/ShopOffer.h"

#include "src/core/Localization.h"
#include "src/core/util/UtilText.h"
#include "src/economy/shop/ShopItemSetInfo.h"
#include "src/economy/store/InAppPurchaseController.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"

namespace tovrik::ShopOffer {

std::string GetPriceText(const MShopModel& row) {
  if (row.pay_type != MShopModel::PayType::RealMoney) return Util::WithSeparators(row.price);
  if (row.price == 0) return GetTextData("shop_pay_price_free")->text;
  const auto info = InAppPurchaseController::GetLocalizedInfo(row.google_store_item_id);
  return info ? info->_priceString : "";
}

std::shared_ptr<IPass> FindValidPass(const MShopModel& row) {
  const auto items = ShopItemSetInfo::ReadItems(row.item_json);
  if (items.empty()) return nullptr;
  const auto pass =
      UserData::Instance().IDataMgr().IPassMgr().GetPass(static_cast<IPass::PassId>(items.front().item_id));
  return pass && pass->IsValid() ? pass : nullptr;
}

}  // namespace tovrik::ShopOffer
