// What is laid on a photo: an effect and stamps. Also as a template that the user keeps.
#pragma once

#include "src/figure/IStamp.h"

namespace tovrik {

// What the places of stamps were measured on: they are saved as pixels.
struct StampScreen {
  Vec2 middle{0};
  float pixels_per_unit = 0;
  BOOST_DESCRIBE_CLASS(StampScreen, (), (middle, pixels_per_unit), (), ())
};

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
  // Where they were on the photo, whatever size the screen had then.
  std::vector<IStampModel> GetStampsOn(const StampScreen& screen) const;
  // Whether a photo would look the same.
  bool IsValEqual(const ZRPhotoDecorationModel& other) const;

  std::string name;
  std::vector<IStampModel> i_stamp_model_list;
  int select_photo_effect_id = 0;
  std::optional<std::string> _update_date;  // when it was saved last
  int world_id = -1;
  std::optional<StampScreen> stamp_screen;  // older ones have none: their pixels are taken as they are
  BOOST_DESCRIBE_CLASS(ZRPhotoDecorationModel, (),
                       (name, i_stamp_model_list, select_photo_effect_id, _update_date, world_id,
                        stamp_screen),
                       (), ())
};

}  // namespace tovrik
