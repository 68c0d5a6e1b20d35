// A furnished exhibition room, as it is saved.
#pragma once

#include "src/content/GalleryParam.h"
#include "src/figure/ZRDiorama.h"

namespace tovrik {

struct GalleryItemModel {
  // Of a diorama only its name counts.
  bool IsValEqual(const GalleryItemModel& other) const;

  int unique_id = -1;
  GalleryParam::ITEM_TYPE item_type = GalleryParam::ITEM_TYPE::NONE;
  int gallery_obj_id = 0;
  Vec3 pos{0};
  Quat rot{0, 0, 0, 0};
  ZRDiorama::ModelPtr zr_diorama_model;                // the whole of it: its slot may change
  std::optional<std::string> picture_local_path = "";  // of a frame's photo, in the room's folder for them
  BOOST_DESCRIBE_CLASS(GalleryItemModel, (),
                       (unique_id, item_type, gallery_obj_id, pos, rot, zr_diorama_model, picture_local_path),
                       (), ())
};

struct InteriorObjSaveData {
  GalleryParam::GalleryObjType gallery_obj_type = GalleryParam::GalleryObjType::None;
  int gallery_obj_id = 0;
  BOOST_DESCRIBE_CLASS(InteriorObjSaveData, (), (gallery_obj_type, gallery_obj_id), (), ())
};

struct InteriorSaveData {
  bool IsValEqual(const InteriorSaveData& other) const;

  int gallery_base_id = 0;
  std::vector<InteriorObjSaveData> interior_obj_list;
  BOOST_DESCRIBE_CLASS(InteriorSaveData, (), (gallery_base_id, interior_obj_list), (), ())
};

struct GalleryDataModel {
  // None when the file is missing or damaged.
  static std::shared_ptr<GalleryDataModel> CreateLoad(const std::string& file_path);
  const GalleryItemModel* GetFindGalleryItemModel(int unique_id) const;
  // Whether both show the same room, in whatever order things stand in the lists.
  bool IsValEqual(const GalleryDataModel& other) const;

  std::vector<GalleryItemModel> gallery_item_list;
  std::shared_ptr<InteriorSaveData> interior_save_data;
  int gallery_item_unique_id_seed = 0;
  int slot_id = 0;
  int max_cost = 0;
  int cost = 0;
  std::string edit_date;
  std::string gallery_name;
  BOOST_DESCRIBE_CLASS(GalleryDataModel, (),
                       (gallery_item_list, interior_save_data, gallery_item_unique_id_seed, slot_id, max_cost,
                        cost, edit_date, gallery_name),
                       (), ())

  // ---- No screen calls these ----
  // Whether the other is made of the same things, wherever they stand in it.
  bool IsReuseOK(const GalleryDataModel& other) const;
};

}  // namespace tovrik
