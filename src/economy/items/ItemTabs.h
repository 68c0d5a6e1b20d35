// The tabs of the list of what the user owns.
#pragma once

#include "src/browse/SortDialog.h"

namespace tovrik::ItemSale {

// The names stand in those of saved files.
enum class ItemToggleType : int32_t {
  Item,
  Figure,
  Diorama,
  DioramaParts,
  Stamp,
  ArtEffect,
  Sound,
  GalleryBase,
  GalleryItem
};
BOOST_DESCRIBE_ENUM(ItemToggleType, Item, Figure, Diorama, DioramaParts, Stamp, ArtEffect, Sound, GalleryBase,
                    GalleryItem)

// What a tab lists, and what it tells of an item.
struct ItemTab {
  std::vector<int> item_types;             // in the order of the list
  std::vector<Sort::SortType> sort_types;  // that the user may choose from
  bool can_sell;                           // and lock, which keeps from it
  bool has_num;
  bool has_cost;
  bool has_web_page;
  bool has_worlds;

  static const ItemTab& Of(ItemToggleType type);
};

// The tab that tells of such an item as it should be told of, also when it doesn't list it.
ItemToggleType FindItemTab(int item_type);

}  // namespace tovrik::ItemSale
