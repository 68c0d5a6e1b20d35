// Purchases that still wait for the store.
#pragma once

#include "src/core/util/DateTime.h"

namespace tovrik {

class DeferredPurchaseListDialog {
 public:
  struct ItemData {
    int shop_item_id = 0;
    DateTime date;
    BOOST_DESCRIBE_CLASS(ItemData, (), (shop_item_id, date), (), ())
  };
};

}  // namespace tovrik
