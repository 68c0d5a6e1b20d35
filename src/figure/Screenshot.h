// The album: its folder, and photos taken for it. An entry is a picture or movie with a side record and a
// thumbnail, all named by the time at which it was taken.
#pragma once

#include "engine/graphics/Camera.h"
#include "src/core/Common.h"
#include "src/figure/PhotographingData.h"

namespace tovrik {

class ZRDiorama;
struct ZRPhotoDecorationModel;

class Screenshot {
 public:
  inline static const std::string FOLDER_NAME = "Tovrik";
  inline static const std::string FILENAME_PREFIX = "Tovrik_";
  static constexpr const char* DATE_TIME_FORMAT = "yyyyMMddHHmmssfff";

  // ---- Paths ----
  static std::string GetPhotographingFolderPath();
  static std::string GetFilePath(const std::string& file_name);
  static std::string GetPhotographingFilePath(const std::string& base_name, bool is_png);
  static std::string GetPhotographingDataFilePath(const std::string& base_name);
  static std::string GetPhotographingThumbnailFilePath(const std::string& base_name, bool is_png = false);
  static std::string GetFavoritePhotoDataFolderPath() { return GetFilePath("FavoritePhotoData"); }
  static std::string GetFavoritePhotoDataPath();
  // Where movies are made.
  static std::string GetMovieTmpFolderPath();
  static std::string GetMovieTmpFilePath(const std::string& file_name);
  // By the present time.
  static std::string CreatePhotoName();

  // ---- Pictures ----
  static TaskOf<std::shared_ptr<Texture>> StartScreenshotCoroutine();
  // The screen's as photos are taken: a small window gives no smaller ones.
  static glm::ivec2 GetPhotographedSize();
  // Of a camera that may be switched off; it is afterwards, unless it is the main one.
  static std::shared_ptr<Texture> GetTextureForTargetCamera(Camera& camera, int width, int height);

  // ---- Side records ----
  static PhotographingData CreatePhotographingData(const ZRDiorama& diorama,
                                                   const ZRPhotoDecorationModel& decoration,
                                                   const std::string& entry_path, bool is_diorama_mode,
                                                   bool is_ar_mode, bool is_back_cam_mode);
  // False when it can't be written.
  static bool CreateAndSavePhotoDataFile(const PhotographingData& photo);
  // None when it is missing or damaged.
  static std::shared_ptr<PhotographingData> ReadPhotographingData(const std::string& base_name);

  // ---- No screen calls these ----
  static std::string GetMovieThumbnailFilePath(const std::string& base_name) { return "tmb_" + base_name; }
  static std::string GetMovieCacheFolderPath();
  static std::string GetMovieCacheFilePath(const std::string& file_name);
  static std::string GetMovieTemporaryCacheFolderPath() { return GetMovieCacheFolderPath(); }
  static std::string GetMovieTemporaryPeristentDataFolderPath();
  static std::string GetMovieTemporaryPeristentDataFilePath(const std::string& file_name);
  // An album beside the user's own, for trying things out.
  static std::string dbg_GetPhotographingFilePath(const std::string& base_name, bool is_png);
  static std::string dbg_GetMovieFilePath(const std::string& base_name);
};

struct FavoritePhotoData {
  std::vector<std::string> photo_name_list;
  std::vector<std::string> movie_name_list;
  BOOST_DESCRIBE_CLASS(FavoritePhotoData, (), (photo_name_list, movie_name_list), (), ())
};

}  // namespace tovrik
