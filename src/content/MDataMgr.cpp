#include "src/content/MDataMgr.h"

#include "engine/text/Text.h"
#include "src/core/VekDbg.h"

namespace tovrik {

MDataMgr::MDataMgr() = default;
MDataMgr::~MDataMgr() = default;

void MDataMgr::StartupLoad() {
  std::exception_ptr failure;
  const auto load = [&failure](MModelMgrBase& table) {
    try {
      table.Load();
    } catch (const std::exception&) {
      if (!failure) failure = std::current_exception();
    }
  };
  std::apply([&load](auto&... tables) { (load(tables), ...); }, _tables);
  if (failure) std::rethrow_exception(failure);
}

// ---- Texts ------------------------------------------------------------------------------------

MDataMgr::TextData MDataMgr::GetTextData(int text_id) const {
  return GetMTextModelMgr().FindTextData(text_id);
}

std::string MDataMgr::GetTextString(int text_id) const {
  if (const TextData text = GetTextData(text_id)) return text->text;
  VekDbg::LogErrorFormat("指定文字なし GetTextString({0})", {std::to_string(text_id)});
  return "";
}

void MDataMgr::SetText(Ref<RichText> label, int text_id) const {
  GetMTextModelMgr().SetText(text_id, label);
}
void MDataMgr::SetText(Ref<RichText> label, const TextData& text) const {
  GetMTextModelMgr().SetText(text, label);
}
void MDataMgr::SetTextReplace(Ref<RichText> label, int text_id,
                              const MTextModelMgr::ReplaceTextDelegate& replace) const {
  GetMTextModelMgr().SetText(text_id, label, replace);
}
void MDataMgr::SetText_TimeWordRep(Ref<RichText> label, int text_id, const std::string& time_stamp) const {
  GetMTextModelMgr().SetText_TimeWordRep(text_id, label, time_stamp);
}

// ---- Names ------------------------------------------------------------------------------------

static std::string TextOf(const MDataMgr::TextData& text) {
  return text ? text->text : "";
}

std::string MDataMgr::GetBrandName(int brand_id) const {
  return TextOf(GetTextData(GetDispNameId_byBrandId(brand_id)));
}
std::string MDataMgr::GetSeriesName(int series_id) const {
  return TextOf(GetTextData(GetDispNameId_bySeriesId(series_id)));
}
std::string MDataMgr::GetTitleName(int title_id) const {
  return TextOf(GetTitleData(title_id));
}
MDataMgr::TextData MDataMgr::GetTitleData(int title_id) const {
  return GetTextData(GetDispNameId_byTitleId(title_id));
}

void MDataMgr::SetBrandName(Ref<RichText> label, int brand_id) const {
  SetText(label, GetDispNameId_byBrandId(brand_id));
}
void MDataMgr::SetSeriesName(Ref<RichText> label, int series_id) const {
  SetText(label, GetDispNameId_bySeriesId(series_id));
}
void MDataMgr::SetTitleName(Ref<RichText> label, int title_id) const {
  SetText(label, GetDispNameId_byTitleId(title_id));
}

std::string MDataMgr::GetWorldName(int world_id) const {
  const auto world = GetMWorldModelMgr().Find(world_id);
  return world ? TextOf(GetTextData(world->disp_name_id)) : "";
}

void MDataMgr::SetWorldName(Ref<RichText> label, int world_id) const {
  if (const auto world = GetMWorldModelMgr().Find(world_id))
    SetText(label, world->disp_name_id);
  else if (label)
    label->SetText("");
}

// ---- Items ------------------------------------------------------------------------------------

namespace {

bool IsPartOfPackage(int item_type) {
  return item_type == ItemType::FigurePose || item_type == ItemType::FigureParts;
}

// Calls visit(row, field of the name's text, field of the place in lists), if the item has a row.
template <class Visit>
void VisitRow(const MDataMgr& master, int item_type, int item_id, int param1, Visit visit) {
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
  if constexpr (requires { row.brand_id; }) TakeOrigin(item, row);
  if constexpr (requires { row.cost; }) item.cost = row.cost;
  if constexpr (requires { row.release_date; }) item.release_date = row.release_date;
  item.max_num = row.max_num;
  item.rank = row.rank;
  item.change_gold = row.change_gold;
  item.code_name = row.code_name;
}

void TakeRow(ItemCommonData& item, const MHonor& row) {
  item.brand_id = item.series_id = item.title_id = item.change_gold = -1;
  item.max_num = item.rank = 1;
  item.description_id = row.description_text_id;
  item.sort_order = 0;
}

void TakeRow(ItemCommonData&, const MSetItemModel&) {}  // sets have a name only

}  // namespace

MDataMgr::TextData MDataMgr::GetItemNameTextData(int item_type, int item_id, int param1, int) const {
  TextData text;
  VisitRow(*this, item_type, item_id, param1,
           [&](const auto&, int name_id, int) { text = GetTextData(name_id); });
  return text;
}

std::string MDataMgr::GetItemName(int item_type, int item_id, int param1, int param2) const {
  return TextOf(GetItemNameTextData(item_type, item_id, param1, param2));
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
  if (!IsDataExistMTable(item_type, item_id, param1, param2)) return item;
  VisitRow(*this, item_type, item_id, param1, [&](const auto& row, int name_id, int order) {
    item.disp_name_id = name_id;
    item.disp_name = GetTextString(name_id);
    item.sort_order = order;
    TakeRow(item, row);
  });
  if (IsPartOfPackage(item_type)) TakeOrigin(item, *GetMZRPackageModelMgr().Find(item_id));
  return item;
}

bool MDataMgr::IsDataExistMTable(int item_type, int item_id, int param1, int) const {
  if (item_type == ItemType::SetItem) return false;
  if (IsPartOfPackage(item_type) && !GetMZRPackageModelMgr().Find(item_id)) return false;
  bool has_row = false;
  VisitRow(*this, item_type, item_id, param1, [&](const auto&, int, int) { has_row = true; });
  return has_row;
}

int MDataMgr::GetItemTypeForZRType(int package_type) {
  switch (static_cast<ZRPackage::ZR_TYPE>(package_type)) {
    case ZRPackage::ZR_TYPE::BG:
      return ItemType::Diorama;
    case ZRPackage::ZR_TYPE::OBJ:
      return ItemType::DioramaParts;
    default:
      return ItemType::Figure;
  }
}

// ---- Worlds -----------------------------------------------------------------------------------

namespace {

class WorldFilter {
 public:
  WorldFilter(const MDataMgr& master, int world_id)
      : _world(master.GetMWorldModelMgr().Find(world_id)),
        _exclusions(master.GetMWorldExclusionModelMgr().FindFromWorldId(world_id)) {}

  bool Takes(int title_id, int item_type, int item_id) const {
    return _world && _world->Contains(title_id, true) &&
           std::ranges::none_of(_exclusions, [&](const auto& excluded) {
             return excluded->item_type == item_type && excluded->item_id == item_id;
           });
  }

 private:
  MWorldModelMgr::RowPtr _world;
  MWorldExclusionModelMgr::List _exclusions;
};

bool IsSameItem(const ResponseItemData& a, const ResponseItemData& b) {
  return a.item_id == b.item_id && a.item_id_param1 == b.item_id_param1 &&
         a.item_id_param2 == b.item_id_param2;
}

}  // namespace

MZRPackageModelMgr::List MDataMgr::FilterPackageList_ForWorldId(
    int world_id, const MZRPackageModelMgr::List& packages) const {
  const WorldFilter filter(*this, world_id);
  MZRPackageModelMgr::List taken;
  std::ranges::copy_if(packages, std::back_inserter(taken), [&](const auto& package) {
    const int item_type = GetItemTypeForZRType(static_cast<int>(package->zr_type));
    return filter.Takes(package->title_id, item_type, package->id);
  });
  return taken;
}

MDataMgr::ItemList MDataMgr::FilterItemDataList_ForWorldId(int world_id, const ItemList& items) const {
  const WorldFilter filter(*this, world_id);
  ItemList taken;
  std::ranges::copy_if(items, std::back_inserter(taken), [&](const auto& item) {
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
    for (const auto& item : FilterItemDataList_ForWorldId(world_id, items))
      if (std::ranges::none_of(all, [&](const auto& taken) { return IsSameItem(*taken, *item); }))
        all.push_back(item);
    VekDbg::LogFormat("ABC stamp ret_list : {0}", {std::to_string(all.size())});
  }
  return all;
}

// ---- Unlocking --------------------------------------------------------------------------------

MReleaseItemDataModelMgr::RowPtr MDataMgr::FindReleaseItemDataByReleaseItemId(int release_item_id) const {
  const auto release = GetMReleaseItemModelMgr().GetFindData(release_item_id);
  return release ? GetMReleaseItemDataModelMgr().GetFindData(release->release_item_data_id) : nullptr;
}

int MDataMgr::GetReleaseKeyItemIdByReleaseItemId(int release_item_id) const {
  const auto data = FindReleaseItemDataByReleaseItemId(release_item_id);
  return data ? data->release_key_item_id : -1;
}

MReleaseItemDataModelMgr::List MDataMgr::GetAttachmentReleaseItemDataIdList(int item_type,
                                                                            int release_item_id) const {
  const auto release = GetMReleaseItemModelMgr().GetFindData(release_item_id);
  if (!release) return {};
  return GetMReleaseItemDataModelMgr().GetFindDataList_byItemType(
      item_type, release->GetAttachmentReleaseItemDataIdList());
}

}  // namespace tovrik
