// For pages that consist of pictures.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

// Shows the page once its pictures are there; what takes longer than a moment appears later.
void FadeInWithPictures(Component& page);

}  // namespace tovrik
