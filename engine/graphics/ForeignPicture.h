// Pictures that anybody may have made.
#pragma once

#include "engine/graphics/Texture.h"

namespace engine {

// As Texture::Decode, but smaller if it has a longer side than that. Throws std::length_error, before
// anything is unpacked, when even that would take too much memory.
std::shared_ptr<Texture> DecodeForeign(std::string_view bytes, int longest_side);
// Whether that can be done, to the last row; of a JPEG it's told in half the time.
bool CanDecodeForeign(std::string_view bytes);

}  // namespace engine
