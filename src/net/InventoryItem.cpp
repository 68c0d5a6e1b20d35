/*
 * Keeps the user's items in one list for each item type, where a record is identified by its item
 * id and two parameters. The public ways to update all end in the UpdateInventoryItem that takes a
 * single record, which decides between adding, replacing and changing the count. The questions go
 * through Find or read the lists directly, and the overloads with a ZR_TYPE first turn it into an
 * item type. IItemMgr feeds in what the server pushes.
 */
#include "src/net/InventoryItem.h"

#include "src/core/VekDbg.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"

#include <algorithm>

namespace tovrik {

namespace {

// The key is captured by value, so the predicate doesn't depend on the caller's variables. It
// dereferences each entry, which is why no null may get into a list.
auto HasKey(int item_id, int param1, int param2) {
  return [=](const std::shared_ptr<ResponseItemData>& item) {
    return item->item_id == item_id && item->item_id_param1 == param1 && item->item_id_param2 == param2;
  };
}

// Each record is copied into an object of its own, so the inventory never shares one with the
// caller's vector.
template <class Item>
void Merge(InventoryItem& inventory, const std::vector<Item>& items, bool is_count_only, bool is_add) {
  for (const Item& item : items)
    inventory.UpdateInventoryItem(std::make_shared<ResponseItemData>(item), is_count_only, is_add);
}

}  // namespace

const InventoryItem& InventoryItem::OfUser() {
  return UserData::Instance().IDataMgr().IItemMgr().inventory_item;
}

void InventoryItem::UpdateInventoryItem(const std::vector<ResponseItemData>& items, bool is_count_only) {
  Merge(*this, items, is_count_only, false);
}

void InventoryItem::UpdateInventoryItem(const std::vector<RewardItemData>& items, bool is_count_only) {
  Merge(*this, items, is_count_only, false);
}

void InventoryItem::AddInventoryItem(const std::vector<RewardItemData>& items, bool is_count_only) {
  Merge(*this, items, is_count_only, true);
}

void InventoryItem::UpdateInventoryItem(std::shared_ptr<ResponseItemData> item, bool is_count_only,
                                        bool is_add) {
  // Keeps nulls out of the lists, whose entries are used without a check.
  if (!item) return;
  // Creates the list of a type seen for the first time. A record is then added to it below, so a
  // list that exists isn't empty.
  ItemList& items = _inventory_dictionary[item->item_type];
  const auto known =
      std::ranges::find_if(items, HasKey(item->item_id, item->item_id_param1, item->item_id_param2));
  // A new key is stored as it came, whatever the two flags say: even a count-only update adds the
  // whole record.
  if (known == items.end()) {
    items.push_back(std::move(item));
    return;
  }
  // Worked out before the move below, which leaves `item` null. With 3 known and 2 coming in,
  // adding gives 5 and updating gives 2.
  const int num = is_add ? (*known)->num + item->num : item->num;
  // Replacing puts another object in the list, so holders of the old pointer keep the old data. A
  // count-only update changes the shared object, and they see the new count.
  if (!is_count_only) *known = std::move(item);
  (*known)->num = num;
}

std::shared_ptr<ResponseItemData> InventoryItem::Find(int item_type, int item_id, int param1,
                                                      int param2) const {
  const auto items = _inventory_dictionary.find(item_type);
  if (items == _inventory_dictionary.end()) return nullptr;
  const auto found = std::ranges::find_if(items->second, HasKey(item_id, param1, param2));
  return found == items->second.end() ? nullptr : *found;
}

std::shared_ptr<ResponseItemData> InventoryItem::Find(ZR_TYPE type, int item_id, int param1,
                                                      int param2) const {
  return Find(ItemParam::OfPackage(type), item_id, param1, param2);
}

bool InventoryItem::IsHaveItem(int item_type, int item_id, int param1, int param2) const {
  return GetHaveItemNum(item_type, item_id, param1, param2) > 0;
}

bool InventoryItem::IsHaveItem(ZR_TYPE type, int item_id, int param1, int param2) const {
  return IsHaveItem(ItemParam::OfPackage(type), item_id, param1, param2);
}

// Gives 0 both for an item that was never there and for a record whose count has dropped to 0.
int InventoryItem::GetHaveItemNum(int item_type, int item_id, int param1, int param2) const {
  const auto item = Find(item_type, item_id, param1, param2);
  return item ? item->num : 0;
}

// Finds only records whose two parameters are both 0.
int InventoryItem::GetHaveItemNum(ZR_TYPE type, int package_id) const {
  return GetHaveItemNum(ItemParam::OfPackage(type), package_id, 0, 0);
}

const InventoryItem::ItemList* InventoryItem::GetItemList(int item_type) const {
  const auto found = _inventory_dictionary.find(item_type);
  if (found == _inventory_dictionary.end()) {
    VekDbg::Log("アイテムデータ 無し : item_type = " + std::to_string(item_type));
    return nullptr;
  }
  VekDbg::Log("アイテムデータ数 : " + std::to_string(found->second.size()));
  return &found->second;
}

const InventoryItem::ItemList* InventoryItem::GetItemList(ZR_TYPE type) const {
  return GetItemList(ItemParam::OfPackage(type));
}

// The result follows the order of `item_types`, and a type given twice comes twice. The list is
// the caller's own, but its records are shared with the inventory.
InventoryItem::ItemList InventoryItem::GetItemList(std::span<const int> item_types) const {
  ItemList all;
  for (const int item_type : item_types)
    if (const auto found = _inventory_dictionary.find(item_type); found != _inventory_dictionary.end())
      all.insert(all.end(), found->second.begin(), found->second.end());
  return all;
}

// Counts records, not pieces, and includes those whose count is 0.
int InventoryItem::GetHaveItemKindNumByItemType(int item_type) const {
  const auto found = _inventory_dictionary.find(item_type);
  return found == _inventory_dictionary.end() ? 0 : static_cast<int>(found->second.size());
}

int InventoryItem::GetHaveItemKindNumByItemType(ZR_TYPE type) const {
  return GetHaveItemKindNumByItemType(ItemParam::OfPackage(type));
}

// Pushed counts replace the known ones instead of adding to them. Items the text doesn't mention
// stay as they are.
void IItemMgr::Update(std::string_view text) {
  inventory_item.UpdateInventoryItem(engine::FromJson<std::vector<ResponseItemData>>(text), false);
}

}  // namespace tovrik
