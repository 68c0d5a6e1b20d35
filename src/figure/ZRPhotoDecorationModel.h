// What is laid on a photo: an effect and stamps. Also as a template that the user keeps.
#pragma once

#include "src/figure/IStamp.h"

namespace tovrik {

struct ZRPhotoDecorationModel {
  // In the world that the user has selected.
  static ZRPhotoDecorationModel Create();
  // None for a missing or damaged file.
  static std::shared_ptr<ZRPhotoDecorationModel> CreateLoad(const std::string& file_path);
  // False when it can't be written, also for a name that no template can have.
  bool Save(const std::string& file_path);

  static std::string GetZRPhotoDecorationDirPath();
  // Users name templates: "" for a name that no file can have.
  static std::string GetZRPhotoDecorationPath(const std::string& name);
  std::string GetZRPhotoDecorationPath() const { return GetZRPhotoDecorationPath(name); }

  std::vector<int> GetStampIdList() const;
  // Whether a photo would look the same.
  bool IsValEqual(const ZRPhotoDecorationModel& other) const;

  std::string name;
  std::vector<IStampModel> i_stamp_model_list;
  int select_photo_effect_id = 0;
  std::optional<std::string> _update_date;  // when it was saved last
  int world_id = -1;
  BOOST_DESCRIBE_CLASS(ZRPhotoDecorationModel, (),
                       (name, i_stamp_model_list, select_photo_effect_id, _update_date, world_id), (), ())
};

}  // namespace tovrik
