/*
 * Builds the paths of the album from one folder name, takes pictures of the screen or of a single
 * camera, and writes and reads the record beside each entry. The base name ties these together:
 * CreatePhotoName makes it from the clock, the path methods put a prefix or an extension to it,
 * and CreatePhotographingData parses the date back out of it. The name prefix and the date format
 * must therefore stay the same for making names and for reading them. The methods are static, and
 * the class holds nothing but constants.
 */
#include "src/figure/Screenshot.h"

#include "engine/graphics/Photo.h"
#include "engine/graphics/Renderer.h"
#include "platform/DeviceClock.h"
#include "src/core/VekPath.h"
#include "src/core/util/DateTime.h"
#include "src/core/util/SavedRecord.h"
#include "src/figure/ZRDiorama.h"
#include "src/figure/ZRPhotoDecorationModel.h"
#include "src/net/UserData.h"
#include "src/ui/AspectMaskManager.h"

#include <boost/algorithm/string/erase.hpp>

namespace tovrik {

// ---- Paths ------------------------------------------------------------------------------------

std::string Screenshot::GetPhotographingFolderPath() {
  return VekPath::GetDataPath(FOLDER_NAME);
}
std::string Screenshot::GetFilePath(const std::string& file_name) {
  return GetPhotographingFolderPath() + "/" + file_name;
}
std::string Screenshot::GetPhotographingFilePath(const std::string& base_name, bool is_png) {
  return GetFilePath(base_name + (is_png ? ".png" : ".jpg"));
}
std::string Screenshot::GetPhotographingDataFilePath(const std::string& base_name) {
  return GetFilePath(base_name + ".json");
}
// The prefix goes before the whole base name, not before the path: "Tovrik_1" as a JPEG becomes
// "tmb_Tovrik_1.jpg", in the same folder as the picture.
std::string Screenshot::GetPhotographingThumbnailFilePath(const std::string& base_name, bool is_png) {
  return GetPhotographingFilePath("tmb_" + base_name, is_png);
}
std::string Screenshot::GetFavoritePhotoDataPath() {
  return GetFavoritePhotoDataFolderPath() + "/favorite_photo_data.json";
}
std::string Screenshot::GetMovieTmpFolderPath() {
  return VekPath::GetDataPath("TMP_" + FOLDER_NAME);
}
std::string Screenshot::GetMovieTmpFilePath(const std::string& file_name) {
  return GetMovieTmpFolderPath() + "/" + file_name;
}
std::string Screenshot::GetMovieCacheFolderPath() {
  return VekPath::GetCachePath("TMP_" + FOLDER_NAME);
}
std::string Screenshot::GetMovieCacheFilePath(const std::string& file_name) {
  return GetMovieCacheFolderPath() + "/" + file_name;
}
std::string Screenshot::GetMovieTemporaryPeristentDataFolderPath() {
  return VekPath::GetTemporaryPeristentDataPath("TMP_" + FOLDER_NAME);
}
std::string Screenshot::GetMovieTemporaryPeristentDataFilePath(const std::string& file_name) {
  return GetMovieTemporaryPeristentDataFolderPath() + "/" + file_name;
}

std::string Screenshot::dbg_GetPhotographingFilePath(const std::string& base_name, bool is_png) {
  return VekPath::GetDataPath("dbg_" + FOLDER_NAME + "/" + base_name + (is_png ? ".png" : ".jpg"));
}
std::string Screenshot::dbg_GetMovieFilePath(const std::string& base_name) {
  return VekPath::GetDataPath("dbg_" + FOLDER_NAME + "/" + base_name + ".mp4");
}

// The time runs from the year down to milliseconds, so names sort by the time that the clock
// showed. Two calls within one millisecond give the same name.
std::string Screenshot::CreatePhotoName() {
  const std::string name =
      FILENAME_PREFIX + DateTime(platform::DeviceClock::LocalNow()).Format(DATE_TIME_FORMAT);
  VekDbg::Log("file_name : " + name);
  return name;
}

// ---- Pictures ---------------------------------------------------------------------------------

TaskOf<std::shared_ptr<Texture>> Screenshot::StartScreenshotCoroutine() {
  // Goes on only at the end of the frame, so that the capture holds what this frame has drawn.
  co_await EndOfFrame{};
  co_return Renderer::CaptureScreen();
}

// Enlarges the screen's size until the photo in it is 1080 wide, but stops when the longer side
// reaches 4096. A 540 x 960 window whose photo is 540 wide gives min(2, 4.27) = 2 and so 1080 x
// 1920; a 100 x 2000 strip with a photo 100 wide gives min(10.8, 2.048) and so 205 x 4096.
glm::ivec2 Screenshot::GetPhotographedSize() {
  constexpr float LEAST_WIDTH = 1080, LONGEST_SIDE = 4096;  // of the photo; of a window that is a strip
  const Vec2 screen = Renderer::ScreenSize();
  const float larger = std::min(LEAST_WIDTH / AspectMaskManager::PhotoSize(screen).x,
                                LONGEST_SIDE / std::max(screen.x, screen.y));
  // The factor is never below 1, so a large window keeps its size, even with a side above 4096.
  return glm::ivec2(glm::round(screen * std::max(larger, 1.0f)));
}

std::shared_ptr<Texture> Screenshot::GetTextureForTargetCamera(Camera& camera, int width, int height) {
  camera.Owner().SetActive(true);
  const auto picture = TakePhoto(camera, width, height);
  // The state before the call isn't restored: another camera that was on goes off too, and the
  // main one stays on even if it was off.
  if (!camera._is_main) camera.Owner().SetActive(false);
  return picture;
}

// ---- Side records -----------------------------------------------------------------------------

namespace {

// Sorts objects into groups by type. The first of a type opens a group at the end and later ones
// join it, so groups stand in the order in which their types turn up. Two objects of one package
// make two entries.
void AddObject(PhotographingData& photo, const ZRObj& obj, std::vector<int> parts) {
  if (!obj._zr_package) return;
  auto& groups = photo.photographing_filter_data_list;
  const int type = static_cast<int>(obj.GetZRType());
  auto group = std::ranges::find(groups, type, &PhotographingFilterData::zr_type);
  // insert returns the place of the new group, so the iterator is good for the push_back below
  // whether the group was found or made.
  if (group == groups.end()) group = groups.insert(groups.end(), {.zr_type = type});
  group->zr_data_list.push_back({obj._zr_package->GetId(), std::move(parts)});
}

// When an entry of that name was taken; none for another name.
std::optional<DateTime> DateOf(const std::string& base_name) {
  try {
    // A name without the prefix passes through unchanged, so the parser alone decides whether it
    // is one of the album's.
    return DateTime::Parse(boost::erase_first_copy(base_name, Screenshot::FILENAME_PREFIX),
                           Screenshot::DATE_TIME_FORMAT);
  } catch (const std::invalid_argument&) {
    return std::nullopt;
  }
}

}  // namespace

PhotographingData Screenshot::CreatePhotographingData(const ZRDiorama& diorama,
                                                      const ZRPhotoDecorationModel& decoration,
                                                      const std::string& entry_path, bool is_diorama_mode,
                                                      bool is_ar_mode, bool is_back_cam_mode) {
  PhotographingData photo;
  photo.file_name = VekPath::GetFileNameWithoutExtension(entry_path);
  photo.extension = VekPath::GetFileExtension(entry_path);
  // For a name that holds no date the field keeps its default, and the rest of the record is still
  // filled.
  if (const auto date = DateOf(photo.file_name)) photo.photographing_date = date->ToStamp();
  photo.is_diorama_mode = is_diorama_mode;
  photo.is_ar_mode = is_ar_mode;
  photo.is_back_cam_mode = is_back_cam_mode;
  if (is_diorama_mode) photo.world_id = UserData::Instance()._select_world_id;
  // Added before the others, so that its type makes the first group. It lists no parts.
  if (diorama._zr_bg) AddObject(photo, *diorama._zr_bg, {});
  for (const Ref<ZRObj>& obj : diorama._zr_obj_list)
    if (obj) AddObject(photo, *obj, obj->GetUseZRPartsIdList());
  photo.decoration_data = {decoration.select_photo_effect_id, decoration.GetStampIdList()};
  return photo;
}

// The path comes from the record's own file_name, which must be the base name without extension,
// as ReadPhotographingData looks it up by that.
bool Screenshot::CreateAndSavePhotoDataFile(const PhotographingData& photo) {
  return WriteDocument(photo, GetPhotographingDataFilePath(photo.file_name));
}

std::shared_ptr<PhotographingData> Screenshot::ReadPhotographingData(const std::string& base_name) {
  return ReadSavedRecord<PhotographingData>(GetPhotographingDataFilePath(base_name));
}

}  // namespace tovrik
