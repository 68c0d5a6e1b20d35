// The user's published exhibition rooms.
#pragma once

#include "src/core/Singleton.h"

#include <string>

namespace tovrik {

class GalleryService : public Singleton<GalleryService> {
 public:
  void Init() {}
  std::string _gallery_url_prefix;  // without a slash at its end
};

}  // namespace tovrik
