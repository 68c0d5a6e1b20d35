/*
 * Checks that IsPicture accepts whole pictures up to a given number of pixels and refuses them
 * when they are cut short, too large or have a wrong checksum. It runs over the sample pictures,
 * then forges the size of a PNG.
 */
#include "server/Picture.h"

#include <gtest/gtest.h>
#include <zlib.h>

#include "tests/server/Device.h"

namespace server {

namespace {

TEST(Picture, IsWholeAndOfABearableSize) {
  constexpr int64_t SIZE = 16 * 16;
  for (const auto& entry : std::filesystem::directory_iterator("tests/data/pictures")) {
    const std::string name = entry.path().filename();
    const std::string bytes = ReadPicture(name);
    EXPECT_TRUE(IsPicture(bytes, SIZE)) << name;
    EXPECT_FALSE(IsPicture(bytes, SIZE - 1)) << name;
    // Each shorter beginning must be refused, from the empty one up to all but the last byte.
    for (size_t size = 0; size < bytes.size(); ++size)
      EXPECT_FALSE(IsPicture(std::string_view(bytes).substr(0, size), SIZE)) << name << " cut at " << size;
  }
  std::string huge = ReadPicture("deep.png");
  // In a PNG, width and height are the four-byte numbers at 16 and 20.
  huge.replace(16, 8, std::string("\xff\xff\xff\xff\xff\xff\xff\xff"));
  EXPECT_FALSE(IsPicture(huge, MAX_PHOTO_PIXELS)) << "its checksum is wrong";
  // The checksum of a PNG's first chunk covers its type and 13 bytes of data, so 17 bytes from 12
  // on, and follows at 29 with the highest byte first. Once it is right, only the number of pixels
  // can be the reason for a refusal.
  const uLong sum = crc32(0, reinterpret_cast<const Bytef*>(huge.data()) + 12, 17);
  for (int i = 0; i < 4; ++i) huge[29 + i] = static_cast<char>(sum >> (24 - 8 * i));
  EXPECT_FALSE(IsPicture(huge, MAX_PHOTO_PIXELS));
  EXPECT_TRUE(IsPicture(huge, INT64_MAX)) << "nothing else is wrong with it";
}

}  // namespace

}  // namespace server
