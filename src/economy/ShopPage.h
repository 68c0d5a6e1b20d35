// The shop's types and badges, as far as the whole app knows them.
#pragma once

#include "src/core/Singleton.h"
#include "src/core/util/DateTime.h"
#include "src/net/ShopBadge.h"

#include <map>

namespace tovrik {

class ShopPage {
 public:
  enum SHOP_TYPE { STONE = 1, PASS = 2, DIGITAL_ITEM = 3 };
  enum class SHOP_KIND {
    NONE,
    PICKUP,
    TICKET,
    SET_ITEM,
    FIGURE,
    DIORAMA_BASE,
    DIORAMA_PARTS,
    STAMP,
    SOUND,
    GALLERY_BASE,
    GALLERY_INTERIOR,
    GALLERY_ITEM,
    OTHER
  };

  // Whether any category has something that the user hasn't seen.
  static bool IsShowShopBadge() { return false; }

  class BadgeManager : public Singleton<BadgeManager> {
   public:
    // When the user last saw that tab; for one never seen a second after the earliest date.
    DateTime GetShowTime(int shop_type, int shop_kind) const;

   private:
    static int TabKey(int shop_type, int shop_kind);
    std::map<int, DateTime> _show_times;
  };

  using IShopBadge = ShopBadge;
};

}  // namespace tovrik
