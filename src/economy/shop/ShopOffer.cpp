/*
 * Answers what the views of the shop and the exchange ask about an offer: its price, what is left,
 * what the user owns and whether it still fits. The functions keep no state and look into the
 * user's data, the master tables and the store on each call, so an answer holds only for that
 * moment. Those that need the items read the row's JSON through ShopItemSetInfo, where an
 * unreadable row counts as one without items.
 */
#include "src/economy/shop/ShopOffer.h"

#include "src/content/ItemTables.h"
#include "src/content/MDataMgr.h"
#include "src/core/FilledText.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilText.h"
#include "src/economy/shop/ShopItemSetInfo.h"
#include "src/economy/store/InAppPurchaseController.h"
#include "src/net/IDataMgr.h"
#include "src/net/InventoryItem.h"
#include "src/net/UserData.h"

namespace tovrik::ShopOffer {

std::string GetPriceText(const MShopModel& row) {
  if (row.pay_type != MShopModel::PayType::RealMoney) return Util::WithSeparators(row.price);
  // A price of zero is told as free without asking the store.
  if (row.price == 0) return GetTextData("shop_pay_price_free")->text;
  const auto info = InAppPurchaseController::GetLocalizedInfo(row.google_store_item_id);
  // Empty when the store has no details for the item, so the caller must be ready for that.
  return info ? info->_priceString : "";
}

std::shared_ptr<IPass> FindValidPass(const MShopModel& row) {
  const auto items = ShopItemSetInfo::ReadItems(row.item_json);
  // Only the first item is looked at, and its id is taken as the id of the pass.
  if (items.empty()) return nullptr;
  const auto pass =
      UserData::Instance().IDataMgr().IPassMgr().GetPass(static_cast<IPass::PassId>(items.front().item_id));
  return pass && pass->IsValid() ? pass : nullptr;
}

bool ShowStock(Ref<RichText> label, int most, int bought) {
  const int left = most - bought;
  // With no limit, or with more bought than the limit, the label stays untouched and the caller
  // learns it from the result. With 3 of 5 bought it shows 2, and with 5 of 5 it shows 0 and still
  // returns true.
  if (most < 1 || left < 0) return false;
  FilledText("stock_text", {{"#VALUE#", left}})->Apply_ToUI(label);
  return true;
}

std::string ListAdded(const std::vector<ResponseItemData>& items) {
  std::string text = GetTextData("purchase_end_add_item_message")->text + "\n";
  for (const ResponseItemData& item : items) {
    const std::string name = MDataMgr::Instance().GetItemName(item.item_type, item.item_id,
                                                              item.item_id_param1, item.item_id_param2);
    const auto line = FilledText("purchase_end_add_item_text",
                                 {{"#ITEM_NAME#", name}, {"#ADD_NUM#", Util::WithSeparators(item.num)}});
    text += line->text + "\n";
  }
  return text;
}

int OwnedNum(const ResponseItemData& money) {
  // Stones are kept in the user's currency and not in the inventory, so they are counted there.
  if (money.item_type == ItemType::Stone)
    return UserData::Instance().IDataMgr().IUserCurrency().TotalCurrency();
  return InventoryItem::OfUser().GetHaveItemNum(money.item_type, money.item_id, money.item_id_param1,
                                                money.item_id_param2);
}

std::string NameOf(const ResponseItemData& money) {
  if (money.item_type == ItemType::Stone) return GetTextData("ヴェルモアストーン")->text;
  return MDataMgr::Instance().GetItemName(money.item_type, money.item_id, money.item_id_param1,
                                          money.item_id_param2);
}

void ShowShortage(Ref<RichText> label, const ResponseItemData& money) {
  FilledText("item_shortage_warning_dialog_text", {{"#NAME#", NameOf(money)}})->Apply_ToUI(label);
}

bool HasRoom(const std::string& item_json) {
  using Item = ShopItemSetInfo::SetItemData;
  const MDataMgr& master = MDataMgr::Instance();
  const auto items = ShopItemSetInfo::ReadItems(item_json);
  const auto is_full = [&](const Item& item) {
    const int most =
        master.GetItemCommonData(item.item_type, item.item_id, item.item_id_param1, item.item_id_param2)
            .max_num;
    // A maximum of 0 means no limit. Only what the user has now counts, not how many are offered:
    // with a maximum of 10, owning 9 leaves room even for an offer of 5.
    return most > 0 && InventoryItem::OfUser().GetHaveItemNum(
                           item.item_type, item.item_id, item.item_id_param1, item.item_id_param2) >= most;
  };
  // A part that needs no release keys and is sold together with a figure, diorama or diorama parts
  // of the same id. It can't make room by itself: if figure 12 is full, its free part 12 doesn't
  // keep the offer open.
  const auto comes_along = [&](const Item& item) {
    const auto part = master.GetMReleaseItemDataModelMgr().GetFindData_byItemId(
        item.item_type, item.item_id, item.item_id_param1, item.item_id_param2);
    return part && part->needs_release_key_num == 0 && std::ranges::any_of(items, [&item](const Item& other) {
             constexpr int PACKAGES[] = {ItemType::Figure, ItemType::Diorama, ItemType::DioramaParts};
             return other.item_id == item.item_id && std::ranges::count(PACKAGES, other.item_type) > 0;
           });
  };
  // One item that still fits and counts for itself is enough. A row without items has no room,
  // which takes the purchase button away.
  return std::ranges::any_of(items, [&](const Item& item) { return !is_full(item) && !comes_along(item); });
}

void ExplainEmptyList(Ref<LocalizationString> label, bool is_filtered) {
  label->SetKey(is_filtered ? "見つかりませんでした。" : "いま、ここに商品はありません。");
}

}  // namespace tovrik::ShopOffer
