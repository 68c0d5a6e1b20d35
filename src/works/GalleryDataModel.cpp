/*
 * Compares gallery layouts at two depths: whether one has the same items in the same surroundings,
 * and whether those items also have equal values. Items are paired by unique_id, so their order in
 * the lists does not matter.
 */
#include "src/works/GalleryDataModel.h"

#include "src/core/util/SavedRecord.h"

namespace tovrik {

bool GalleryItemModel::IsValEqual(const GalleryItemModel& other) const {
  using GalleryParam::ITEM_TYPE;
  if (item_type == ITEM_TYPE::NONE) return true;
  // Near allows for small differences in place and turn.
  if (!Near(pos, other.pos) || !Near(rot, other.rot)) return false;
  if (item_type == ITEM_TYPE::OBJ)
    return gallery_obj_id == other.gallery_obj_id && picture_local_path == other.picture_local_path;
  // Dioramas match by unique name, not by object; an item without its model equals none.
  return zr_diorama_model && other.zr_diorama_model &&
         zr_diorama_model->GetUniqueName() == other.zr_diorama_model->GetUniqueName();
}

bool InteriorSaveData::IsValEqual(const InteriorSaveData& other) const {
  if (gallery_base_id != other.gallery_base_id || interior_obj_list.size() != other.interior_obj_list.size())
    return false;
  // Entries are matched by type, in any order. If this one has type 1 with id 7, the other needs
  // type 1 too, and an id of 8 there ends the comparison.
  return std::ranges::all_of(interior_obj_list, [&](const InteriorObjSaveData& own) {
    bool is_there = false;
    for (const InteriorObjSaveData& entry : other.interior_obj_list) {
      if (entry.gallery_obj_type != own.gallery_obj_type) continue;
      if (entry.gallery_obj_id != own.gallery_obj_id) return false;
      is_there = true;
    }
    return is_there;
  });
}

std::shared_ptr<GalleryDataModel> GalleryDataModel::CreateLoad(const std::string& file_path) {
  return ReadSavedRecord<GalleryDataModel>(file_path);
}

const GalleryItemModel* GalleryDataModel::GetFindGalleryItemModel(int unique_id) const {
  // The result points into the list, so it holds only until the list changes.
  const auto found = std::ranges::find(gallery_item_list, unique_id, &GalleryItemModel::unique_id);
  return found == gallery_item_list.end() ? nullptr : &*found;
}

namespace {

// As many things in the same surroundings.
bool IsAlike(const GalleryDataModel& own, const GalleryDataModel& other) {
  const auto& interior = own.interior_save_data;
  const auto& others = other.interior_save_data;
  // When either interior is missing, they are alike only if both are.
  return own.gallery_item_list.size() == other.gallery_item_list.size() &&
         (interior && others ? interior->IsValEqual(*others) : interior == others);
}

}  // namespace

bool GalleryDataModel::IsReuseOK(const GalleryDataModel& other) const {
  return IsAlike(*this, other) &&
         std::ranges::all_of(other.gallery_item_list, [&](const GalleryItemModel& item) {
           // Only the id has to exist here; the item may have moved or changed. Ids 1 and 2 fit 2
           // and 1, but not 1 and 3.
           return GetFindGalleryItemModel(item.unique_id) != nullptr;
         });
}

bool GalleryDataModel::IsValEqual(const GalleryDataModel& other) const {
  return IsAlike(*this, other) && std::ranges::all_of(gallery_item_list, [&](const GalleryItemModel& item) {
           const GalleryItemModel* same = other.GetFindGalleryItemModel(item.unique_id);
           // Unlike IsReuseOK, the partner must also agree in its values.
           return same != nullptr && item.IsValEqual(*same);
         });
}

}  // namespace tovrik
