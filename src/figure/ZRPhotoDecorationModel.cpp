/*
 * Keeps the effect and stamps of a photo as a JSON record and fits the stamps to the screen they
 * are shown on. A path is made from the template's name and then given to Save or CreateLoad.
 */
#include "src/figure/ZRPhotoDecorationModel.h"

#include "platform/DeviceClock.h"
#include "src/core/VekPath.h"
#include "src/core/util/DateTime.h"
#include "src/core/util/SavedRecord.h"
#include "src/net/UserData.h"

namespace tovrik {

ZRPhotoDecorationModel ZRPhotoDecorationModel::Create() {
  ZRPhotoDecorationModel model;
  model.world_id = UserData::Instance()._select_world_id;
  return model;
}

std::shared_ptr<ZRPhotoDecorationModel> ZRPhotoDecorationModel::CreateLoad(const std::string& file_path) {
  return ReadSavedRecord<ZRPhotoDecorationModel>(file_path);
}

bool ZRPhotoDecorationModel::Save(const std::string& file_path) {
  // GetZRPhotoDecorationPath gives "" for a refused name, so its result can be passed in
  // unchecked.
  if (file_path.empty()) return false;
  // Set before writing so that the file holds it; it stays changed even if writing fails.
  _update_date = DateTime(platform::DeviceClock::LocalNow()).ToStamp();
  return WriteDocument(*this, file_path);
}

std::string ZRPhotoDecorationModel::GetZRPhotoDecorationDirPath() {
  return VekPath::GetDataPath("ZR_Photo_Decoration");
}

std::string ZRPhotoDecorationModel::GetZRPhotoDecorationPath(const std::string& name) {
  constexpr size_t LONGEST = 240;  // bytes; file systems take 255 with all endings
  // Counts bytes, not letters: 240 bytes and ".json" make 245.
  if (!VekPath::IsPlainFileName(name) || name.size() > LONGEST) return "";
  return GetZRPhotoDecorationDirPath() + "/" + name + ".json";
}

std::vector<int> ZRPhotoDecorationModel::GetStampIdList() const {
  std::vector<int> ids;
  // One id per stamp, so a stamp used twice appears twice.
  for (const IStampModel& stamp : i_stamp_model_list) ids.push_back(stamp.stamp_id);
  return ids;
}

std::vector<IStampModel> ZRPhotoDecorationModel::GetStampsOn(const StampScreen& screen) const {
  std::vector<IStampModel> stamps = i_stamp_model_list;
  // Also keeps the division below from dividing by zero.
  if (!stamp_screen || stamp_screen->pixels_per_unit <= 0) return stamps;
  // Saved at (600, 1200) with middle (500, 1000) and 100 pixels per unit, a stamp is (100, 200)
  // off the middle. At 200 per unit growth is 2, so around middle (1000, 2000) it lands at (1200,
  // 2400).
  const float growth = screen.pixels_per_unit / stamp_screen->pixels_per_unit;
  for (IStampModel& stamp : stamps)
    stamp.pos = Vec3(screen.middle + (Vec2(stamp.pos) - stamp_screen->middle) * growth, stamp.pos.z);
  return stamps;
}

bool ZRPhotoDecorationModel::IsValEqual(const ZRPhotoDecorationModel& other) const {
  // Name, date, world and screen don't count, but the order of the stamps does.
  return select_photo_effect_id == other.select_photo_effect_id &&
         std::ranges::equal(i_stamp_model_list, other.i_stamp_model_list,
                            [](const IStampModel& a, const IStampModel& b) {
                              return a.stamp_id == b.stamp_id && Near(a.pos, b.pos) &&
                                     Near(a.scale, b.scale) && a.rot_z == b.rot_z;
                            });
}

}  // namespace tovrik
