// Exhibition rooms: their shells, what furnishes them, and where one looks at them from.
#pragma once

#include "src/content/GalleryParam.h"
#include "src/content/MTable.h"

namespace tovrik {

struct MGalleryBaseModel : MModelBase {
  int gallery_base_id = 0;
  int gallery_base_type = 0;
  std::string default_obj_json;  // the furniture of a new room
  int disp_name_id = 0;
  int description_id = 0;
  int cost = 0;
  int brand_id = 0;
  int series_id = 0;
  int title_id = 0;
  int max_num = 0;
  int rank = 0;
  int change_gold = 0;
  std::string code_name;
  MODEL_FIELDS(MGalleryBaseModel, gallery_base_id, gallery_base_type, default_obj_json, disp_name_id,
               description_id, cost, brand_id, series_id, title_id, max_num, rank, change_gold, code_name)
};

class MGalleryBaseModelMgr
    : public MTable<MGalleryBaseModel, "m_gallery_base", &MGalleryBaseModel::gallery_base_id> {};

struct MGalleryObjModel : MModelBase {
  int gallery_obj_id = 0;
  int gallery_base_id = 0;  // the only one that it fits
  GalleryParam::GalleryObjType gallery_obj_type = GalleryParam::GalleryObjType::None;
  int gallery_obj_type_index = 0;
  int gallery_obj_type_name_id = 0;
  int disp_name_id = 0;
  int description_id = 0;
  int cost = 0;
  int brand_id = 0;
  int series_id = 0;
  int title_id = 0;
  int max_num = 0;
  int rank = 0;
  int change_gold = 0;
  std::string code_name;
  std::string model_name;
  std::string info_param_str;
  MODEL_FIELDS(MGalleryObjModel, gallery_obj_id, gallery_base_id, gallery_obj_type, gallery_obj_type_index,
               gallery_obj_type_name_id, disp_name_id, description_id, cost, brand_id, series_id, title_id,
               max_num, rank, change_gold, code_name, model_name, info_param_str)

  void Setup();  // takes the blanks out of `info_param_str`
  // Whether it has one of the names.
  bool IsInfoParam(const std::vector<std::string>& names) const;
};

class MGalleryObjModelMgr
    : public MTable<MGalleryObjModel, "m_gallery_obj", &MGalleryObjModel::gallery_obj_id> {
 public:
  // What can stand at a place of a room: 0 and None stand for any. Numbers count from 1; only the places for
  // objects have more than one.
  List FindByGalleryBaseId(int gallery_base_id, GalleryParam::GalleryObjType type, int type_no) const;
  // Of these, the ones that have all names.
  List GetDataList_byInfoParamIsAllMatch(int gallery_base_id, GalleryParam::GalleryObjType type, int type_no,
                                         const std::vector<std::string>& names) const;
};

struct MGalleryViewCameraModel : MModelBase {
  int gallery_base_id = 0;
  int cam_index = 0;
  std::string cam_data_json;
  MODEL_FIELDS(MGalleryViewCameraModel, gallery_base_id, cam_index, cam_data_json)
};

class MGalleryViewCameraModelMgr : public MTable<MGalleryViewCameraModel, "m_gallery_view_camera",
                                                 &MGalleryViewCameraModel::gallery_base_id> {
 public:
  List FindList(int gallery_base_id) const { return FindAll(gallery_base_id); }
};

}  // namespace tovrik
