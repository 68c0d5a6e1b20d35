/*
 * Fills the records that upload dioramas, poses and galleries: the JSON document is packed with
 * gzip and the images are moved in. None of these functions touches `known_hash_list`; a caller
 * sets it separately, or the save applies to whatever is there.
 */
#include "src/net/WebApi_UserContent.h"

#include "src/net/GZipEntity.h"

namespace tovrik {

void WebApi_ZRDioramaSave::ZRDioramaServerSaveData::SetData(int slot, std::string_view json,
                                                            ZRDioramaImgSaveData image) {
  slot_id = slot;
  diorama_obj_data = GZipEntity::Instance().compressGZip(json);
  diorama_img_data = std::move(image);
}

// Type and id come last here, though the fields stand right after the slot. All three are ints, so
// the compiler won't notice a swap.
void WebApi_ZRPoseSave::ZRPoseServerSaveData::SetData(int slot, std::string_view json,
                                                      ZRPoseImgSaveData image, int type, int id) {
  slot_id = slot;
  item_type = type;
  item_id = id;
  pose_obj_data = GZipEntity::Instance().compressGZip(json);
  pose_img_data = std::move(image);
}

void WebApi_GallerySave::Request::SetRequest(int slot, bool is_open, std::string_view json,
                                             std::vector<GalleryImgSaveData> images) {
  slot_id = slot;
  // The field is an int, so true is stored as 1 and false as 0.
  is_public = is_open;
  gallery_obj_data = GZipEntity::Instance().compressGZip(json);
  gallery_img_data = std::move(images);
}

}  // namespace tovrik
