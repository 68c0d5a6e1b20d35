// Where photos lie.
#pragma once

#include "engine/data/Json.h"

#include <string>
#include <vector>

namespace tovrik {

class Screenshot {
 public:
  static std::string GetFilePath(const std::string& file_name);
  static std::string GetPhotographingFilePath(const std::string& base_name, bool is_png);
  static std::string GetFavoritePhotoDataPath();
};

struct FavoritePhotoData {
  std::vector<std::string> photo_name_list;
  std::vector<std::string> movie_name_list;
  BOOST_DESCRIBE_CLASS(FavoritePhotoData, (), (photo_name_list, movie_name_list), (), ())
};

}  // namespace tovrik
