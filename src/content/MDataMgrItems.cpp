/*
 * Turns an item's key, which is its type, id and parameters, into what its table row says: name,
 * code name and common data. VisitRow picks the table by type and hands the row to a visitor,
 * along with its name's text id and its order; the look-ups by key differ mainly in the visitor
 * they pass. The TakeRow overloads smooth over the differences between row types at compile time.
 * GetItemCommonData asks IsDataExistMTable first and relies on the answer later.
 */
#include "src/content/MDataMgr.h"

#include "engine/ui/Text.h"
#include "src/content/FigureTables.h"
#include "src/content/GalleryTables.h"
#include "src/content/ItemTables.h"
#include "src/content/SocialTables.h"
#include "src/core/Localization.h"

// What is behind an item's key.
namespace tovrik {

namespace {

// Their item_id is the package's id, so a row of their own isn't enough: the package is looked up
// as well.
bool IsPartOfPackage(int item_type) {
  return item_type == ItemType::FigurePose || item_type == ItemType::FigureParts;
}

// Calls visit(row, field of the name's text, field of the place in lists), if the item has a row.
template <class Visit>
void VisitRow(const MDataMgr& master, int item_type, int item_id, int param1, Visit visit) {
  // Row types differ, so name and order come as pointers to members, and the visitor has to be
  // generic. It isn't called for a null row, and whatever the caller set beforehand stays.
  const auto visit_found = [&](const auto& row, auto name, auto order) {
    if (row) visit(*row, (*row).*name, (*row).*order);
  };
  switch (item_type) {
    case ItemType::Figure:
    case ItemType::Diorama:
    case ItemType::DioramaParts:
      return visit_found(master.GetMZRPackageModelMgr().Find(item_id), &MZRPackageModel::disp_name_id,
                         &MZRPackageModel::sort_order);
    case ItemType::FigurePose:
      return visit_found(master.GetMZRPoseModelMgr().GetData(item_id, param1), &MZRPoseModel::disp_name_id,
                         &MZRPoseModel::zr_pose_id);
    case ItemType::FigureParts:
      return visit_found(master.GetMZRPartsModelMgr().GetFindData(item_id, param1),
                         &MZRPartsModel::disp_name_id, &MZRPartsModel::zr_parts_idx);
    case ItemType::Stamp:
      return visit_found(master.GetMStampModelMgr().Find(item_id), &MStampModel::stamp_name_id,
                         &MStampModel::sort_order);
    case ItemType::PhotoEffect:
      return visit_found(master.GetMPhotoEffectModelMgr().Find(item_id), &MPhotoEffectModel::disp_name_id,
                         &MPhotoEffectModel::photo_effect_id);
    case ItemType::Ticket:
    case ItemType::ReleaseKey:
      return visit_found(master.GetMTicketModelMgr().Find(item_id), &MTicketModel::ticket_name_id,
                         &MTicketModel::ticket_id);
    case ItemType::Honor:
      return visit_found(master.GetMHonorHolder().Find(item_id), &MHonor::honor_text_id, &MHonor::sort);
    case ItemType::SetItem:
      return visit_found(master.GetMSetItemModelMgr().Find(item_id), &MSetItemModel::item_set_name_id,
                         &MSetItemModel::set_item_id);
    case ItemType::Bgm:
    case ItemType::Se:
    case ItemType::Voice:
      return visit_found(master.GetMSoundModelMgr().Find(item_type, item_id), &MSoundModel::sound_name_id,
                         &MSoundModel::sound_id);
    case ItemType::GalleryBase:
      return visit_found(master.GetMGalleryBaseModelMgr().Find(item_id), &MGalleryBaseModel::disp_name_id,
                         &MGalleryBaseModel::gallery_base_id);
    case ItemType::GalleryObj:
      return visit_found(master.GetMGalleryObjModelMgr().Find(item_id), &MGalleryObjModel::disp_name_id,
                         &MGalleryObjModel::gallery_obj_id);
    case ItemType::Stone:
      return visit_found(master.GetMStoneModelMgr().Find(item_id), &MStoneModel::stone_name_id,
                         &MStoneModel::stone_id);
    case ItemType::Point:
      return visit_found(master.GetMPointModelMgr().Find(item_id), &MPointModel::point_name_id,
                         &MPointModel::point_id);
    default:
      return;
  }
}

template <class Row>
void TakeOrigin(ItemCommonData& item, const Row& row) {
  item.brand_id = row.brand_id;
  item.series_id = row.series_id;
  item.title_id = row.title_id;
  item.description_id = row.description_id;
}

template <class Row>
void TakeRow(ItemCommonData& item, const Row& row) {
  // Decided at compile time for each row type; what a row doesn't have keeps its default. A stamp
  // has a release date but no cost, so cost stays 0; a gallery base is the other way round.
  if constexpr (requires { row.brand_id; }) TakeOrigin(item, row);
  if constexpr (requires { row.cost; }) item.cost = row.cost;
  if constexpr (requires { row.release_date; }) item.release_date = row.release_date;
  // These four have no such test: a new row type must have them or get an overload of its own, or
  // it won't compile.
  item.max_num = row.max_num;
  item.rank = row.rank;
  item.change_gold = row.change_gold;
  item.code_name = row.code_name;
}

void TakeRow(ItemCommonData& item, const MHonor& row) {
  // For MHonor this overload wins over the template above. Honors get -1 for their origin, where
  // an item without a row keeps 0.
  item.brand_id = item.series_id = item.title_id = item.change_gold = -1;
  item.max_num = item.rank = 1;
  item.description_id = row.description_text_id;
  // Runs after GetItemCommonData has stored the order from the row, so this 0 replaces the honor's
  // sort.
  item.sort_order = 0;
}

// Without this overload the template would be chosen and fail to compile, as the row has no
// max_num.
void TakeRow(ItemCommonData&, const MSetItemModel&) {}  // sets have a name only

}  // namespace

MDataMgr::TextData MDataMgr::GetItemNameTextData(int item_type, int item_id, int param1, int) const {
  TextData text;
  VisitRow(*this, item_type, item_id, param1,
           [&](const auto&, int name_id, int) { text = GetTextData(name_id); });
  return text;
}

std::string MDataMgr::GetItemName(int item_type, int item_id, int param1, int param2) const {
  const TextData text = GetItemNameTextData(item_type, item_id, param1, param2);
  return text ? text->text : "";
}

void MDataMgr::SetTextItemName(Ref<RichText> label, int item_type, int item_id, int param1,
                               int param2) const {
  SetText(label, GetItemNameTextData(item_type, item_id, param1, param2));
}

std::string MDataMgr::GetItemCodeName(int item_type, int item_id, int param1, int) const {
  ItemCommonData item;
  VisitRow(*this, item_type, item_id, param1, [&](const auto& row, int, int) { TakeRow(item, row); });
  return item.code_name;
}

void MDataMgr::SetTextItemCodeName(Ref<RichText> label, const ItemCommonData& item,
                                   bool is_enpty_hide) const {
  if (!label) return;
  label->SetText(item.code_name);
  // A name switches the label's object on, which undoes an earlier hiding. An empty one hides it
  // only on request; otherwise the object stays shown or hidden as it was.
  if (!item.code_name.empty())
    label->Owner().SetActive(true);
  else if (is_enpty_hide)
    label->Owner().SetActive(false);
}

void MDataMgr::SetTextItemCodeName(Ref<RichText> label, int item_type, int item_id, int param1, int param2,
                                   bool is_enpty_hide) const {
  SetTextItemCodeName(label, GetItemCommonData(item_type, item_id, param1, param2), is_enpty_hide);
}

ItemCommonData MDataMgr::GetItemCommonData(int item_type, int item_id, int param1, int param2) const {
  ItemCommonData item;
  // Has to come first: it makes sure that the package of a pose or part exists, which the last
  // step dereferences without a test.
  if (!IsDataExistMTable(item_type, item_id, param1, param2)) return item;
  VisitRow(*this, item_type, item_id, param1, [&](const auto& row, int name_id, int order) {
    item.disp_name_id = name_id;
    item.disp_name = GetTextString(name_id);
    item.sort_order = order;
    TakeRow(item, row);
  });
  // Comes after VisitRow, so that the package's brand, series, title and description replace
  // whatever the row of the pose or part gave.
  if (IsPartOfPackage(item_type)) TakeOrigin(item, *GetMZRPackageModelMgr().Find(item_id));
  return item;
}

bool MDataMgr::IsDataExistMTable(int item_type, int item_id, int param1, int) const {
  // Sets count as missing here though they can have a row, so GetItemCommonData returns the
  // defaults for them while GetItemName still finds their name.
  if (item_type == ItemType::SetItem) return false;
  if (IsPartOfPackage(item_type) && !GetMZRPackageModelMgr().Find(item_id)) return false;
  bool has_row = false;
  // The visitor runs only if a row was found, so being called is the answer. Types without a case
  // in VisitRow give false too.
  VisitRow(*this, item_type, item_id, param1, [&](const auto&, int, int) { has_row = true; });
  return has_row;
}

int MDataMgr::GetItemTypeForZRType(int package_type) {
  return ItemParam::OfPackage(static_cast<ZR_TYPE>(package_type));
}

}  // namespace tovrik
