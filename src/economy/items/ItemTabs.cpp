/*
 * Holds the fixed table of what each tab lists and tells of its items, and finds the tab for an
 * item type. The table is built once and its rows are picked by the tab's number; the search goes
 * through the same rows, so listing and telling agree.
 */
#include "src/economy/items/ItemTabs.h"

#include "src/core/ItemParam.h"

namespace tovrik::ItemSale {

const ItemTab& ItemTab::Of(ItemToggleType type) {
  using enum Sort::SortType;
  static const std::vector<Sort::SortType> WITHOUT_COST = {ReleaseDate, ItemName, GetTime};
  static const std::vector<Sort::SortType> WITH_COST = {ReleaseDate, ItemName, Cost, GetTime};
  // In the order of ItemToggleType.
  static const ItemTab TABS[] = {
      {{ItemType::Point, ItemType::Ticket, ItemType::ReleaseKey}, {}, false, true, false, false, false},
      {{ItemType::Figure}, WITH_COST, true, true, true, true, true},
      {{ItemType::Diorama}, WITH_COST, false, false, true, true, true},
      {{ItemType::DioramaParts}, WITH_COST, true, true, true, true, true},
      {{ItemType::Stamp}, WITHOUT_COST, false, false, false, true, true},
      {{ItemType::PhotoEffect}, WITHOUT_COST, false, false, false, true, true},
      {{ItemType::Bgm}, WITHOUT_COST, false, false, false, true, false},
      {{ItemType::GalleryBase}, WITH_COST, false, false, true, true, false},
      {{ItemType::GalleryObj}, WITH_COST, true, true, true, true, false},
  };
  // The number is used as it is, without a range check, so a new tab needs its row at the same
  // place as its enumerator.
  return TABS[static_cast<size_t>(type)];
}

ItemToggleType FindItemTab(int item_type) {
  // No row lists these two, so the search below would give Item for them.
  if (item_type == ItemType::Se || item_type == ItemType::Voice) return ItemToggleType::Sound;
  for (int i = 0; i <= static_cast<int>(ItemToggleType::GalleryItem); ++i) {
    const auto tab = static_cast<ItemToggleType>(i);
    if (std::ranges::count(ItemTab::Of(tab).item_types, item_type) > 0) return tab;
  }
  return ItemToggleType::Item;
}

}  // namespace tovrik::ItemSale
