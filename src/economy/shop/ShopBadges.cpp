// What is new in the shop: the server tells when it changed a tab, the device knows when the user saw it.
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/economy/shop/ShopPage.h"
#include "src/economy/shop/ShopTypeView.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/net/apimgr/ApiManager.h"

namespace tovrik {

// The number that a tab's times are kept under, in the server's list and the device's record
// alike. Digital items get one for each kind, so kind 4 gives 30004. Stones and passes have one
// for the whole tab and ignore the kind. Other types give 0.
int ShopPage::GetInnerKeyFromShopType(int shop_type, int shop_kind) {
  switch (shop_type) {
    case STONE:
    case PASS:
      return shop_type * 10000;
    case DIGITAL_ITEM:
      return 30000 + shop_kind;
    default:
      return 0;
  }
}

// ---- The device's record ------------------------------------------------------------------------

static std::string BadgeFile() {
  return VekPath::GetDataPath("shopbadge.dat");
}

// A file that isn't there reads as empty text.
void ShopPage::BadgeManager::Load() {
  _dict = ShopBadge::ReadTimes(SavedText::Read(BadgeFile()).value_or(""));
}

// A tab that was never seen counts as seen one second after the default time. A change time that
// is itself still the default is then older and brings no badge, while any real one is later and
// does.
JapanTime ShopPage::BadgeManager::GetShowTime(int key) const {
  const auto found = _dict.find(key);
  return found != _dict.end() ? found->second : JapanTime() + std::chrono::seconds(1);
}

JapanTime ShopPage::BadgeManager::GetShowTime(int shop_type, int shop_kind) const {
  return GetShowTime(GetInnerKeyFromShopType(shop_type, shop_kind));
}

// Each call writes the whole record again, so nothing has to be saved when the app ends.
void ShopPage::BadgeManager::SetShowTime(int key, JapanTime time) {
  _dict[key] = time;
  Save();
}

void ShopPage::BadgeManager::Save() const {
  Util::JsonDict times;
  // JSON keys are strings, so the number is turned into text here.
  for (const auto& [key, time] : _dict) times[std::to_string(key)] = time.InJapan().ToStamp();
  SavedText::Write(BadgeFile(), Util::JsonSerialize(times));
}

// ---- Outside the shop ---------------------------------------------------------------------------

bool ShopPage::IsShowBadge(int key) {
  // A tab without an entry has no badge. A change at the very moment of the last look still counts
  // as new.
  const auto& changed = UserData::Instance().IDataMgr().IShop().badge_times;
  const auto found = changed.find(key);
  return found != changed.end() && found->second >= BadgeManager::Instance().GetShowTime(key);
}

bool ShopPage::IsShowShopCategoryBadge(SHOP_TYPE shop_type) {
  if (shop_type != DIGITAL_ITEM) return IsShowBadge(GetInnerKeyFromShopType(shop_type, 0));
  // Kinds start at 1, and the first one with news settles it.
  for (int kind = 1; kind <= static_cast<int>(SHOP_KIND::OTHER); ++kind)
    if (IsShowBadge(GetInnerKeyFromShopType(shop_type, kind))) return true;
  return false;
}

bool ShopPage::IsShowShopBadge() {
  return IsShowShopCategoryBadge(STONE) || IsShowShopCategoryBadge(PASS) ||
         IsShowShopCategoryBadge(DIGITAL_ITEM);
}

// ---- On its tabs --------------------------------------------------------------------------------

void ShopPage::ShowBadge() {
  // A tab without offers has no news. Here an offer must have started after it was last shown: one
  // that started at that same moment isn't new.
  const auto has_news = [](SHOP_TYPE type, int kind) {
    const auto offers = kind == static_cast<int>(SHOP_KIND::PICKUP) ? Shop().FindShopDataByPickup(type)
                                                                    : Shop().FindShopDataByKey(type, kind);
    return offers && std::ranges::any_of(*offers, [](const Offer& offer) {
             return offer->startDateTime > offer->lastShowTime;
           });
  };
  _stoneNewBadge->SetActive(has_news(STONE, 0));
  _passNewBadge->SetActive(has_news(PASS, 0));
  bool has_new_item = false;
  // The loop doesn't stop at the first hit, because each category's own badge must be switched on
  // or off.
  for (int kind = 1; kind <= static_cast<int>(SHOP_KIND::OTHER); ++kind) {
    const bool is_new = has_news(DIGITAL_ITEM, kind);
    _shop_type3_view->ShowCategoryNewBadge(static_cast<SHOP_KIND>(kind), is_new);
    has_new_item = has_new_item || is_new;
  }
  _digitalItemNewBadge->SetActive(has_new_item);
}

}  // namespace tovrik
