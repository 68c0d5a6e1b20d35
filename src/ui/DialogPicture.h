#pragma once

#include "src/core/Common.h"

namespace engine {
class Image;
}

namespace tovrik {

class SimpleDialog;

// Shows in an open message box what `shown` shows: the thing that it tells about. Its next text comes
// without.
void ShowPicture(SimpleDialog& dialog, const Ref<Image>& shown);

}  // namespace tovrik
