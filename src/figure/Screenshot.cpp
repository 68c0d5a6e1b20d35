#include "src/figure/Screenshot.h"

#include "src/core/VekPath.h"

namespace tovrik {

std::string Screenshot::GetFilePath(const std::string& file_name) {
  return VekPath::GetDataPath("Tovrik/" + file_name);
}

std::string Screenshot::GetPhotographingFilePath(const std::string& base_name, bool is_png) {
  return GetFilePath(base_name + (is_png ? ".png" : ".jpg"));
}

std::string Screenshot::GetFavoritePhotoDataPath() {
  return GetFilePath("FavoritePhotoData/favorite_photo_data.json");
}

}  // namespace tovrik
