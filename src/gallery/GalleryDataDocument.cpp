// The room as a document, and back.
#include "shared/Limits.h"
#include "src/content/MDataMgr.h"
#include "src/core/VekDbg.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/TimeUtil.h"
#include "src/gallery/GalleryData.h"
#include "src/gallery/GalleryItem_ZRDiorama.h"
#include "src/works/GalleryService.h"

namespace tovrik {

// ---- To a document ----------------------------------------------------------------------------

GalleryData::DocumentPtr GalleryData::CreateGalleryDataModel(bool is_position_check) const {
  // With is_position_check, items that failed their last position check are left out. The list of
  // those written is kept apart so that the cost below counts the same items as the document
  // holds.
  const auto document = std::make_shared<GalleryDataModel>();
  ItemList written;
  for (const Ref<GalleryItem>& item : _gallery_item_list) {
    if (is_position_check && !item->_is_pos_check_ok) continue;
    document->gallery_item_list.push_back(item->CreateGalleryItemModel());
    written.push_back(item);
  }
  // Entries that could not be loaded go back in unchanged, behind the loaded items, so that saving
  // a half-loaded room doesn't drop them. They are not in the written list and so add nothing to
  // the cost.
  std::ranges::copy(_missing_item_list, std::back_inserter(document->gallery_item_list));
  document->interior_save_data = CreateInteriorSaveData();
  document->gallery_item_unique_id_seed = GalleryItem::GetUniquIdSeed();
  document->slot_id = slot_id;
  document->max_cost = GALLERY_MAX_COST;
  document->cost = GetCost(written);
  document->edit_date = TimeUtil::GetNowDateTime().Format("yyyy/MM/dd HH:mm");
  document->gallery_name = gallery_name;
  return document;
}

std::shared_ptr<InteriorSaveData> GalleryData::CreateInteriorSaveData() const {
  const auto interior = std::make_shared<InteriorSaveData>();
  interior->gallery_base_id = _gallery_base_id;
  for (const auto& part : _interior_obj_data_list)
    interior->interior_obj_list.push_back(part->CreateInteriorObjSaveData());
  return interior;
}

// Writes the room without items that stand where they may not. The room itself keeps them, so the
// file can hold fewer items than are shown.
bool GalleryData::Save() const {
  const std::string path = GalleryService::GetGalleryDataPath(slot_id);
  const bool is_written = WriteDocument(*CreateGalleryDataModel(true), path);
  VekDbg::Log(is_written ? "ギャラリーデータを保存:" + path : "ギャラリーデータの保存に失敗");
  return is_written;
}

// Without a document the room is compared with the file of its slot, by a second call that then
// has one. A file that can't be read counts as different. Badly placed items take part here,
// although Save leaves them out.
bool GalleryData::IsValEqual(const GalleryDataModel* document) const {
  if (document) return CreateGalleryDataModel(false)->IsValEqual(*document);
  const auto saved = GalleryDataModel::CreateLoad(GalleryService::GetGalleryDataPath(slot_id));
  return saved && IsValEqual(saved.get());
}

// ---- And back ---------------------------------------------------------------------------------

namespace {

std::string PhotoFolder(int slot_id) {
  return GalleryService::GetExhibitionImgPath(slot_id, "");
}

// Tells whether an item already in the room can serve for an entry. Position and rotation don't
// matter, since SetData_fromGalleryItemModel sets them afterwards. Dioramas are compared by the
// model they hold, not by its contents, so an equal copy is not enough.
bool IsMadeFrom(const GalleryItem& item, const GalleryItemModel& entry) {
  if (item._unique_id != entry.unique_id || item._item_type != entry.item_type) return false;
  if (const auto* diorama = dynamic_cast<const GalleryItem_ZRDiorama*>(&item))
    return diorama->GetModel() == entry.zr_diorama_model;
  return item._m_gallery_obj_model && item._m_gallery_obj_model->gallery_obj_id == entry.gallery_obj_id;
}

bool IsWhole(const GalleryItem& item) {
  const auto* diorama = dynamic_cast<const GalleryItem_ZRDiorama*>(&item);
  return diorama == nullptr || diorama->IsWhole();
}

// Separates entries whose loading merely failed from those that can't be made at all, because the
// diorama has no model or the object has no row in the master data. The first kind is worth
// keeping for the next save.
bool CanBeMade(const GalleryItemModel& entry) {
  if (entry.item_type == GalleryItem::ITEM_TYPE::ZR_DIORAMA) return entry.zr_diorama_model != nullptr;
  return entry.item_type == GalleryItem::ITEM_TYPE::OBJ &&
         MDataMgr::Instance().GetMGalleryObjModelMgr().Find(entry.gallery_obj_id);
}

}  // namespace

// The path is taken by value because the coroutine is suspended while the room loads, and a
// reference might not live that long.
Task GalleryData::Load_GalleryData_IEnumerator(std::string file_path) {
  const DocumentPtr document = GalleryDataModel::CreateLoad(file_path);
  // When reading fails, the room stays as it was, since nothing has been removed yet.
  if (!document) {
    VekDbg::LogError(file_path + " can't be read");
    co_return;
  }
  document->slot_id = slot_id;  // work that was cut off may have got another
  co_await Load_GalleryData_IEnumerator_fromModel(document);
}

Task GalleryData::Load_GalleryData_IEnumerator_fromModel(DocumentPtr document) {
  // Set before any loading starts, because GetLoadedPart measures progress against it. Ten items
  // and four interior parts make 14.
  _wanted_count = document->gallery_item_list.size();
  if (document->interior_save_data) _wanted_count += document->interior_save_data->interior_obj_list.size();
  // Clears out what doesn't fit before anything new is started, so that the search by id further
  // down finds just items that may be kept.
  ResetChange(*document);
  tmp_SetBaseData_fromGalleryDataMode(*document);
  std::vector<TaskHandle> loads = Apply_InteriorSaveData(*document);
  // New ids are given after the seed has been taken from the document and before entries are
  // matched with items. They are written into the document itself, so whoever shares it, such as
  // the undo log, sees them too.
  for (GalleryItemModel& entry : document->gallery_item_list)
    if (entry.unique_id < 0) entry.unique_id = GalleryItem::CreateUniqueId();

  const std::string folder = PhotoFolder(slot_id);
  for (const GalleryItemModel& entry : document->gallery_item_list)
    if (const Ref<GalleryItem> item = GetFindGalleryItem(entry.unique_id))
      item->SetData_fromGalleryItemModel(entry, folder);
    else
      loads.push_back(StartTask(AddLoad_fromGalleryItemModel_IEnumerator(folder, false, entry)));
  // The loads run side by side, and the room is complete when none is running. Their list lives in
  // the coroutine's frame, so the reference stays valid across the wait.
  co_await Until{[&loads] {
    return std::ranges::none_of(loads, [](const TaskHandle& load) { return load.IsRunning(); });
  }};
  SortAs(*document);
  // What is still absent now has failed to load. It is remembered here and written out again by
  // CreateGalleryDataModel.
  for (const GalleryItemModel& entry : document->gallery_item_list)
    if (!GetFindGalleryItem(entry.unique_id) && CanBeMade(entry)) _missing_item_list.push_back(entry);
}

float GalleryData::GetLoadedPart() const {
  const size_t loaded = _gallery_item_list.size() + _interior_obj_data_list.size();
  // The divisor is at least 1, so an empty room gives 0 and no division by zero. It is also at
  // least what is loaded or loading: with 3 wanted, 4 loaded and 1 loading, the result is 4/5 and
  // can't exceed 1.
  const size_t wanted = std::max({_wanted_count, loaded + _loading_interior_list.size(), size_t{1}});
  return static_cast<float>(loaded) / static_cast<float>(wanted);
}

// What the document has as well stays, so that undoing shows no empty room.
void GalleryData::ResetChange(const GalleryDataModel& document) {
  _missing_item_list.clear();
  // The loop runs over a copy, so that deleting may change the real list meanwhile.
  for (const Ref<GalleryItem>& item : ItemList(_gallery_item_list)) {
    const GalleryItemModel* entry = document.GetFindGalleryItemModel(item->_unique_id);
    if (entry == nullptr || !IsMadeFrom(*item, *entry) || !IsWhole(*item)) DeleteGalleryItem(item);
  }
}

void GalleryData::tmp_SetBaseData_fromGalleryDataMode(const GalleryDataModel& document) {
  // The document's slot replaces the room's own, so a caller that must keep its slot has to write
  // it into the document first.
  slot_id = document.slot_id;
  cost = document.cost;
  max_cost = document.max_cost;
  gallery_name = document.gallery_name;
  edit_date = document.edit_date;
  GalleryItem::SetupUniquIdSeed(document.gallery_item_unique_id_seed);
}

// Keeps parts that are wanted and already there, removes the rest and starts loading what remains.
// The returned handles are for the caller to wait on.
std::vector<TaskHandle> GalleryData::Apply_InteriorSaveData(const GalleryDataModel& document) {
  for (const auto& part : std::vector(_loading_interior_list)) RemoveInteriorObj(part);
  std::vector<InteriorObjSaveData> missing;
  if (document.interior_save_data) missing = document.interior_save_data->interior_obj_list;
  for (const auto& part : std::vector(_interior_obj_data_list)) {
    const auto entry = std::ranges::find_if(missing, [&](const InteriorObjSaveData& wanted) {
      return wanted.gallery_obj_id == part->gallery_obj_id();
    });
    // Each part kept uses up one entry, so duplicates are counted properly: with two entries of
    // one id and one such part, one more is loaded. A part without its object is removed, and its
    // entry stays in the list to be loaded anew.
    if (entry == missing.end() || !part->obj)
      RemoveInteriorObj(part);
    else
      missing.erase(entry);
  }
  std::vector<TaskHandle> loads;
  for (const InteriorObjSaveData& entry : missing)
    loads.push_back(StartTask(LoadInteriorObj(entry.gallery_obj_id, {})));
  return loads;
}

TaskOf<Ref<GalleryItem>> GalleryData::AddLoad_fromGalleryItemModel_IEnumerator(std::string folder,
                                                                               bool is_create_id,
                                                                               GalleryItemModel entry) {
  // The references point to parameters in this coroutine's frame, so this action must not be used
  // after the coroutine has ended.
  const ItemAction place = [&](Ref<GalleryItem> item) {
    if (item) item->SetData_fromGalleryItemModel(entry, folder);
  };
  if (entry.item_type == GalleryItem::ITEM_TYPE::OBJ) {
    const auto row = MDataMgr::Instance().GetMGalleryObjModelMgr().Find(entry.gallery_obj_id);
    co_return co_await AddLoadGalleryItem_fromMGalleryObjModel_IEnumerator(is_create_id, row, place);
  }
  if (entry.item_type != GalleryItem::ITEM_TYPE::ZR_DIORAMA || !entry.zr_diorama_model) co_return nullptr;
  const Ref<GalleryItem_ZRDiorama> frame = GalleryItem_ZRDiorama::Create_ZRDioaramFrame(_gallery_items_base);
  place(frame);  // it is built where it stands
  co_return co_await FillFrame(frame, is_create_id, entry.zr_diorama_model, place);
}

// Things come as they are loaded.
void GalleryData::SortAs(const GalleryDataModel& document) {
  // The sort key is the place in the document: for ids 7, 3, 9, items loaded as 9, 7, 3 get keys
  // 2, 0, 1. Items it doesn't have go to the end in their present order.
  const auto& entries = document.gallery_item_list;
  std::ranges::stable_sort(_gallery_item_list, {}, [&](const Ref<GalleryItem>& item) {
    return std::ranges::find(entries, item->_unique_id, &GalleryItemModel::unique_id) - entries.begin();
  });
  if (!document.interior_save_data) return;
  const auto& parts = document.interior_save_data->interior_obj_list;
  // IsReuseOK compares the interior parts pair by pair, so without this order a room that fits
  // would be loaded again.
  std::ranges::stable_sort(_interior_obj_data_list, {}, [&](const InteriorObjData::Ptr& part) {
    return std::ranges::find(parts, part->gallery_obj_id(), &InteriorObjSaveData::gallery_obj_id) -
           parts.begin();
  });
}

// ---- Without loading anything -----------------------------------------------------------------

bool GalleryData::IsReuseOK(const GalleryDataModel& document) const {
  // The sizes must match besides each entry finding its item, or surplus items would go unnoticed.
  // A document with entries that failed to load is longer than the item list, so it leads to a
  // full load, which tries them again.
  if (!document.interior_save_data) return false;
  return _gallery_item_list.size() == document.gallery_item_list.size() &&
         std::ranges::equal(
             _interior_obj_data_list, document.interior_save_data->interior_obj_list,
             [](const InteriorObjData::Ptr& part, const auto& entry) { return part->IsValEqual(entry); }) &&
         std::ranges::all_of(document.gallery_item_list, [&](const GalleryItemModel& entry) {
           const Ref<GalleryItem> item = GetFindGalleryItem(entry.unique_id);
           return item && IsMadeFrom(*item, entry);
         });
}

// Call this just after IsReuseOK has agreed: the items found are used without a check. The base
// data comes first because the photo folder depends on slot_id.
void GalleryData::ReuseLoad_GalleryData_fromModel(const GalleryDataModel& document) {
  tmp_SetBaseData_fromGalleryDataMode(document);
  for (const GalleryItemModel& entry : document.gallery_item_list)
    GetFindGalleryItem(entry.unique_id)->SetData_fromGalleryItemModel(entry, PhotoFolder(slot_id));
}

}  // namespace tovrik
