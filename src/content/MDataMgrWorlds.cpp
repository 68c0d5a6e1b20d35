/*
 * Narrows packages and items to those that a world admits. For each world a WorldFilter looks up
 * the row and the exclusions once and is then asked about each element, so what passes keeps the
 * order of the input. The filter for several worlds runs the one for a single world id by id and
 * merges the results.
 */
#include "src/content/MDataMgr.h"

#include "src/content/FigureTables.h"
#include "src/content/TextTables.h"
#include "src/core/VekDbg.h"

// What belongs to a world.
namespace tovrik {

namespace {

// When no world is found for the id, _world is null and Takes refuses everything.
class WorldFilter {
 public:
  WorldFilter(const MDataMgr& master, int world_id)
      : _world(master.GetMWorldModelMgr().Find(world_id)),
        _exclusions(master.GetMWorldExclusionModelMgr().FindFromWorldId(world_id)) {}

  bool Takes(int title_id, int item_type, int item_id) const {
    // An exclusion counts only when type and id both match: one for type 3, id 7 leaves type 4, id
    // 7 in.
    return _world && _world->Contains(title_id, true) &&
           std::ranges::none_of(_exclusions, [&](const auto& excluded) {
             return excluded->item_type == item_type && excluded->item_id == item_id;
           });
  }

 private:
  MWorldModelMgr::RowPtr _world;
  MWorldExclusionModelMgr::List _exclusions;
};

}  // namespace

MZRPackageModelMgr::List MDataMgr::FilterPackageList_ForWorldId(
    int world_id, const MZRPackageModelMgr::List& packages) const {
  const WorldFilter filter(*this, world_id);
  MZRPackageModelMgr::List taken;
  std::ranges::copy_if(packages, std::back_inserter(taken), [&](const auto& package) {
    // Exclusions are compared by item type, so the package's own type is translated first.
    const int item_type = GetItemTypeForZRType(static_cast<int>(package->zr_type));
    return filter.Takes(package->title_id, item_type, package->id);
  });
  return taken;
}

MDataMgr::ItemList MDataMgr::FilterItemDataList_ForWorldId(int world_id, const ItemList& items) const {
  const WorldFilter filter(*this, world_id);
  ItemList taken;
  std::ranges::copy_if(items, std::back_inserter(taken), [&](const auto& item) {
    // The title that Takes needs comes from the item's common data, looked up by type, id and both
    // parameters.
    const ItemCommonData row =
        GetItemCommonData(item->item_type, item->item_id, item->item_id_param1, item->item_id_param2);
    return filter.Takes(row.title_id, item->item_type, item->item_id);
  });
  return taken;
}

MDataMgr::ItemList MDataMgr::FilterItemDataList_ForWorldIdList(const std::vector<int>& world_ids,
                                                               const ItemList& items) const {
  ItemList all;
  for (const int world_id : world_ids) {
    // An item taken by two worlds is added once, at its first place: A, B and then B, C give A, B,
    // C. Repeats within the given list collapse here too, which they don't in the filter for one
    // world.
    for (const auto& item : FilterItemDataList_ForWorldId(world_id, items))
      if (std::ranges::none_of(all, [&](const auto& taken) {
            return taken->item_id == item->item_id && taken->item_id_param1 == item->item_id_param1 &&
                   taken->item_id_param2 == item->item_id_param2;  // all are of one type
          }))
        all.push_back(item);
    // Written after each world, so the number is the running total.
    VekDbg::LogFormat("ABC stamp ret_list : {0}", {std::to_string(all.size())});
  }
  return all;
}

}  // namespace tovrik
