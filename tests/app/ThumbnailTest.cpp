/*
 * Checks how pictures are scaled, cropped, saved and loaded, and how the list of favourites is
 * read. Pictures are made in memory with a mark or a shape that shows what was done to them. The
 * tests that touch files work on a FreshDevice, which has to exist before a path is asked for.
 */
#include "engine/graphics/Texture.h"
#include "src/app/VekApp.h"
#include "src/figure/Screenshot.h"
#include "tests/app/FreshDevice.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

TEST(Thumbnail, IsTheMiddleOfAScaledPicture) {
  struct Case {
    int width, height;
    int expected_width, expected_height;
  };
  // A picture that is long in either direction is cut to a square, and one that is smaller than
  // 256 both ways keeps its size. The red mark sits in the middle and must still be there
  // afterwards.
  for (const Case& example : {Case{1024, 512, 256, 256}, Case{512, 1024, 256, 256}, Case{100, 80, 100, 80}}) {
    auto picture = std::make_shared<Texture>(example.width, example.height, Pixel{0, 0, 255, 255});
    const int center_x = example.width / 2;
    const int center_y = example.height / 2;
    picture->SetPixels(center_x - 8, center_y - 8, 16, 16, std::vector<Pixel>(256, Pixel{255, 0, 0, 255}));
    VekApp::ProcessImageForThumbnail(picture, 256, 256);
    EXPECT_EQ(picture->Width(), example.expected_width);
    EXPECT_EQ(picture->Height(), example.expected_height);
    EXPECT_EQ(picture->At(picture->Width() / 2, picture->Height() / 2), (Pixel{255, 0, 0, 255}));
  }
  const auto upright = VekApp::ResizeTexture(std::make_shared<Texture>(500, 1000), 0.5f);
  EXPECT_EQ(upright->Width(), 250);
  EXPECT_EQ(upright->Height(), 500);
  EXPECT_EQ(VekApp::ResizeTexture(std::make_shared<Texture>(300, 300), 0.3f)->Width(), 90);
}

TEST(Pictures, AreSavedHoweverNarrow) {
  const FreshDevice device;
  const std::string path = Screenshot::GetFilePath("narrow.png");
  // A tenth of the width of 1 would round to nothing. The width is held at one pixel while the
  // height goes from 2000 to 200.
  EXPECT_TRUE(VekApp::SaveTextureToApp(std::make_shared<Texture>(1, 2000), path, 0.1f, true));
  const auto saved = VekApp::LoadTexture(path);
  ASSERT_TRUE(saved);
  EXPECT_EQ(saved->Width(), 1);
  EXPECT_EQ(saved->Height(), 200);
}

TEST(FavoritePhotos, SurviveADamagedFile) {
  const FreshDevice device;
  const auto count_in = [](const char* text) {
    platform::Storage::WriteFile(Screenshot::GetFavoritePhotoDataPath(), text);
    return VekApp::LoadFavoritePhotoData().photo_name_list.size();
  };
  EXPECT_EQ(count_in(R"({"photo_name_list":["a","b"],"movie_name_list":[]})"), 2);
  // The text breaks off in the middle. The list comes back empty, without the name that could
  // still be read, and nothing is thrown.
  EXPECT_EQ(count_in(R"({"photo_name_list":["a")"), 0);
}

}  // namespace
}  // namespace tovrik
