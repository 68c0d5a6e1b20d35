// Pictures in files, read beside the frames.
#pragma once

#include "engine/graphics/Texture.h"
#include "src/core/Basics.h"

namespace tovrik {

// None for what is no picture, or a far too large one.
TaskOf<std::shared_ptr<Texture>> ReadPictureFile(std::string path);

}  // namespace tovrik
