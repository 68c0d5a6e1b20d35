// All that the user owns: the client's copy.
#pragma once

#include "src/core/ItemParam.h"
#include "src/net/apimgr/ResponseItemData.h"

#include <map>
#include <memory>
#include <span>

namespace tovrik {

// Records are replaced by later ones with the same key but never removed: one with `num` 0 is no longer
// owned. Where an item type is asked for, the type of a package may be given instead.
class InventoryItem {
 public:
  using ItemList = std::vector<std::shared_ptr<ResponseItemData>>;

  static const InventoryItem& OfUser();

  // Takes the records over; with `is_count_only` those that are known just take the new count.
  void UpdateInventoryItem(const std::vector<ResponseItemData>& items, bool is_count_only);
  void UpdateInventoryItem(const std::vector<RewardItemData>& items, bool is_count_only);
  void UpdateInventoryItem(std::shared_ptr<ResponseItemData> item, bool is_count_only, bool is_add);

  // None when it was never owned.
  std::shared_ptr<ResponseItemData> Find(int item_type, int item_id, int param1, int param2) const;
  bool IsHaveItem(int item_type, int item_id, int param1, int param2) const;
  bool IsHaveItem(ZR_TYPE type, int item_id, int param1, int param2) const;
  int GetHaveItemNum(int item_type, int item_id, int param1, int param2) const;
  int GetHaveItemNum(ZR_TYPE type, int package_id) const;
  // In the order in which they first came; none when there never was one.
  const ItemList* GetItemList(int item_type) const;
  ItemList GetItemList(std::span<const int> item_types) const;

  // ---- No screen calls these ----
  std::shared_ptr<ResponseItemData> Find(ZR_TYPE type, int item_id, int param1, int param2) const;
  // As UpdateInventoryItem, but the counts are added to what is there.
  void AddInventoryItem(const std::vector<RewardItemData>& items, bool is_count_only);
  const std::map<int, ItemList>& GetItemDic() const { return _inventory_dictionary; }
  const ItemList* GetItemList(ZR_TYPE type) const;
  int GetHaveItemKindNum() const { return static_cast<int>(_inventory_dictionary.size()); }
  int GetHaveItemKindNumByItemType(int item_type) const;
  int GetHaveItemKindNumByItemType(ZR_TYPE type) const;

 private:
  std::map<int, ItemList> _inventory_dictionary;
};

class IItemMgr {
 public:
  void Update(std::string_view text);

  InventoryItem inventory_item;
};

}  // namespace tovrik
