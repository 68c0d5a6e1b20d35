// What is to be known of a picture that somebody sends, before others open it.
#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>

namespace server {

// Photos are cut from what a screen shows. What lists show many of at a time may be large only where it's a
// part of a photo.
constexpr int64_t MAX_PHOTO_PIXELS = 4096 * 4096;
constexpr int64_t MAX_ICON_PIXELS = 2160 * 2700;
constexpr int64_t MAX_THUMBNAIL_PIXELS = 1024 * 1024;
constexpr size_t MAX_PICTURE_NAME = 255;  // bytes, as files have it

// Whether it's a JPEG or PNG that is there from its first to its last byte, and unpacks to no more than that.
bool IsPicture(std::string_view bytes, int64_t max_pixels);

}  // namespace server
