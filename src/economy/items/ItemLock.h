// Locks items, which keeps them from being sold.
#pragma once

#include "src/economy/items/ScrollItem.h"

namespace tovrik::ItemSale {

struct ItemLock {
  ScrollItem::Row item;
  bool is_locked;
};

// The action runs when the server has done it and the items say so.
void SendItemLock(const std::vector<ItemLock>& locks, Action end_action);

}  // namespace tovrik::ItemSale
