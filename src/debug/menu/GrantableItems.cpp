/*
 * Builds lists of items to grant from the master tables. OfType chooses the table for a type and
 * has its rows turned into items by From, mostly through ById, Packages or OfPackages, which name
 * the columns to use. The two collective types go through Together, which calls OfType again for
 * each of their parts, so a collective type must never lead back to itself.
 */
#include "src/debug/menu/GrantableItems.h"

#include "src/content/FigureTables.h"
#include "src/content/GalleryTables.h"
#include "src/content/ItemTables.h"
#include "src/content/MDataMgr.h"
#include "src/content/SocialTables.h"

namespace tovrik::GrantableItems {

namespace {

using Items = std::vector<ResponseItemData>;

ResponseItemData Item(int type, int id, int param1 = 0) {
  return {.item_type = type, .item_id = id, .item_id_param1 = param1, .num = 1};
}

// `make` turns a row into its item.
template <class List, class Make>
Items From(const List& rows, Make make) {
  // Keeps the order of the rows and makes exactly one item of each.
  Items items;
  for (const auto& row : rows) items.push_back(make(*row));
  return items;
}

// The pointer to member says which column holds the id, so one function serves tables with
// differently named columns. With &MStampModel::stamp_id, a row whose stamp_id is 7 becomes item 7
// of the given type.
template <class List, class Row>
Items ById(int type, const List& rows, int Row::*id) {
  return From(rows, [&](const Row& row) { return Item(type, row.*id); });
}

Items Packages(int type, ZR_TYPE kind) {
  return ById(type, MDataMgr::Instance().GetMZRPackageModelMgr().GetFindDataList_byZRType(kind),
              &MZRPackageModel::id);
}

// Here the item's id is the package, and the row's own number goes into the first parameter. Pose
// 3 of package 12 becomes item 12 with parameter 3, so the id alone doesn't tell two poses of a
// package apart.
template <class Table, class Row>
Items OfPackages(int type, const Table& table, int Row::*param, int package_id) {
  const auto& rows = package_id == ANY_PACKAGE ? table.GetList() : table.FindAll(package_id);
  return From(rows, [&](const Row& row) { return Item(type, row.zr_package_id, row.*param); });
}

Items Sounds() {
  using SoundType = ProjectDefine::SoundType;
  return From(MDataMgr::Instance().GetMSoundModelMgr().GetList(), [](const MSoundModel& sound) {
    // The type comes from the row and not from what was asked for. A sound of some other kind
    // stays in the list as None.
    const int type = sound.sound_type == SoundType::Bgm     ? ItemType::Bgm
                     : sound.sound_type == SoundType::Se    ? ItemType::Se
                     : sound.sound_type == SoundType::Voice ? ItemType::Voice
                                                            : ItemType::None;
    return Item(type, sound.sound_id);
  });
}

// Release keys are tickets too.
Items Tickets() {
  return From(MDataMgr::Instance().GetMTicketModelMgr().GetList(), [](const MTicketModel& ticket) {
    const bool is_key = ticket.ticket_type == ProjectDefine::TicketType::ReleaseKey;
    return Item(is_key ? ItemType::ReleaseKey : ItemType::Ticket, ticket.ticket_id);
  });
}

Items TicketsOf(int type) {
  Items tickets = Tickets();
  // Filters the finished items instead of the rows, so that the rule for what counts as a release
  // key stands in Tickets alone.
  std::erase_if(tickets, [type](const ResponseItemData& ticket) { return ticket.item_type != type; });
  return tickets;
}

Items Together(std::initializer_list<int> types) {
  Items all;
  for (const int type : types) {
    // Asks without a package, so a collective type covers all packages even when OfType was given
    // a single one.
    const Items items = OfType(type);
    all.insert(all.end(), items.begin(), items.end());
  }
  return all;
}

}  // namespace

std::vector<int> Types() {
  using namespace ItemType;
  return {None,       Figure,       FigurePose, FigureParts, ChangeParts,  FunnelPose,
          Diorama,    DioramaParts, Stamp,      PhotoEffect, Ticket,       Honor,
          SetItem,    Bgm,          Se,         Voice,       GalleryBase,  GalleryObj,
          ReleaseKey, Stone,        Point,      Pass,        DbgFigureAll, DbgItemAll};
}

// The package narrows only poses and figure parts; the other types ignore it.
Items OfType(int item_type, int package_id) {
  const MDataMgr& master = MDataMgr::Instance();
  switch (item_type) {
    case ItemType::Figure:
      return Packages(item_type, ZR_TYPE::ZR);
    case ItemType::FigurePose:
      return OfPackages(item_type, master.GetMZRPoseModelMgr(), &MZRPoseModel::zr_pose_id, package_id);
    case ItemType::FigureParts:
      return OfPackages(item_type, master.GetMZRPartsModelMgr(), &MZRPartsModel::zr_parts_idx, package_id);
    case ItemType::Diorama:
      return Packages(item_type, ZR_TYPE::BG);
    case ItemType::DioramaParts:
      return Packages(item_type, ZR_TYPE::OBJ);
    case ItemType::Stamp:
      return ById(item_type, master.GetMStampModelMgr().GetList(), &MStampModel::stamp_id);
    case ItemType::PhotoEffect:
      return ById(item_type, master.GetMPhotoEffectModelMgr().GetList(), &MPhotoEffectModel::photo_effect_id);
    case ItemType::Ticket:
    case ItemType::ReleaseKey:
      return TicketsOf(item_type);
    case ItemType::Honor:
      return ById(item_type, master.GetMHonorHolder().GetList(), &MHonor::honor_id);
    case ItemType::Bgm:
    case ItemType::Se:
    case ItemType::Voice:
      return Sounds();
    case ItemType::GalleryBase:
      return ById(item_type, master.GetMGalleryBaseModelMgr().GetList(), &MGalleryBaseModel::gallery_base_id);
    case ItemType::GalleryObj:
      return ById(item_type, master.GetMGalleryObjModelMgr().GetList(), &MGalleryObjModel::gallery_obj_id);
    case ItemType::Stone:
      return ById(item_type, master.GetMStoneModelMgr().GetList(), &MStoneModel::stone_id);
    case ItemType::Point:
      return ById(item_type, master.GetMPointModelMgr().GetList(), &MPointModel::point_id);
    case ItemType::DbgFigureAll:
      return Together({ItemType::Figure, ItemType::FigurePose, ItemType::FigureParts});
    case ItemType::DbgItemAll: {
      // Bgm alone brings the sounds of every kind. With Se and Voice in the list as well, each
      // sound would be in the result three times.
      Items all = Together({ItemType::DbgFigureAll, ItemType::Diorama, ItemType::DioramaParts,
                            ItemType::Stamp, ItemType::Bgm, ItemType::PhotoEffect, ItemType::Point});
      // Tickets is called directly because it gives tickets and release keys in one pass, in the
      // order of their table.
      for (const Items& more :
           {Tickets(), Together({ItemType::GalleryBase, ItemType::GalleryObj, ItemType::Honor})})
        all.insert(all.end(), more.begin(), more.end());
      return all;
    }
    // None, ChangeParts, FunnelPose, SetItem and Pass are listed by Types but end here, so callers
    // have to cope with an empty list.
    default:
      return {};
  }
}

}  // namespace tovrik::GrantableItems
