/*
 * Checks how pictures are read, written and changed. Files go through Texture::Decode or FromFile,
 * and pictures from elsewhere through DecodeForeign, which also limits their size. Expected pixels
 * are compared exactly where nothing may be lost and with a tolerance where JPEG or scaling
 * rounds. Damaged input is made by cutting or changing the bytes of good files, and it must end in
 * an exception or an empty result.
 */
#include "Drawing.h"

#include "engine/assets/Resources.h"
#include "engine/graphics/ForeignPicture.h"

#include <random>

namespace engine {
namespace {

// A relative path, so the tests have to run in the folder that contains "tests".
const std::string PICTURES = "tests/data/pictures/";

// A file that can't be opened gives an empty string and no error.
std::string ReadBytes(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

TEST(Texture, ReadsAllKindsOfFiles) {
  constexpr Pixel RED{255, 0, 0, 255}, DARK{54, 54, 54, 255}, BLUE{0, 0, 255, 255}, DIM{18, 18, 18, 255};
  const struct {
    const char* file;
    Pixel upper_left, lower_left;
  } CASES[] = {{"palette.png", RED, BLUE},     {"interlaced.png", RED, BLUE}, {"deep.png", RED, BLUE},
               {"grey.png", DARK, DIM},        {"rgb.jpg", RED, BLUE},        {"grey.jpg", DARK, DIM},
               {"progressive.jpg", RED, BLUE}, {"cmyk.jpg", RED, BLUE}};
  for (const auto& [file, upper_left, lower_left] : CASES) {
    const auto picture = Texture::FromFile(PICTURES + file);
    ASSERT_TRUE(picture) << file;
    ASSERT_EQ(picture->Width(), 16) << file;
    // Rows count from the bottom: in a picture 16 high, y = 13 is near the top. The tolerance of 4
    // makes room for the losses of JPEG.
    EXPECT_TRUE(IsNear(picture->At(2, 13), upper_left, 4)) << file << picture->At(2, 13);
    EXPECT_TRUE(IsNear(picture->At(2, 2), lower_left, 4)) << file << picture->At(2, 2);
    EXPECT_TRUE(IsNear(picture->At(13, 2), {128, 128, 128, 255}, 4)) << file << picture->At(13, 2);
  }
}

TEST(Texture, PngKeepsEveryBit) {
  std::mt19937 random(1);
  Texture picture(37, 21);
  for (Pixel& pixel : picture.EditPixels()) {
    // One random number of 32 bits fills the four channels, 8 bits each. Colours under an alpha of
    // 0 occur too and must come back unchanged.
    const auto bits = random();
    pixel = {uint8_t(bits), uint8_t(bits >> 8), uint8_t(bits >> 16), uint8_t(bits >> 24)};
  }
  const auto read = Texture::Decode(picture.EncodePng());
  EXPECT_TRUE(std::ranges::equal(read->Pixels(), picture.Pixels()));
}

TEST(Texture, JpegKeepsTheLook) {
  Texture picture(32, 16, {200, 120, 40, 0});
  // Covers the lower eight rows. The points compared below lie in the middle of each half, away
  // from the edge where JPEG mixes the colours.
  picture.SetPixels(0, 0, 32, 8, std::vector<Pixel>(32 * 8, {20, 60, 220, 255}));
  const auto read = Texture::Decode(picture.EncodeJpeg());
  // JPEG has no alpha, so the 0 given above comes back as 255.
  EXPECT_TRUE(IsNear(read->At(4, 12), {200, 120, 40, 255}, 6)) << read->At(4, 12);
  EXPECT_TRUE(IsNear(read->At(4, 4), {20, 60, 220, 255}, 6)) << read->At(4, 4);
}

TEST(Texture, DamagedFilesGiveNone) {
  const std::string png = ReadBytes(PICTURES + "palette.png");
  const std::string jpeg = ReadBytes(PICTURES + "rgb.jpg");
  std::string huge = ReadBytes(PICTURES + "deep.png");
  // In a PNG the width and height stand at byte 16, four bytes each, after the mark of 8 bytes and
  // the length and name of the first chunk.
  huge.replace(16, 8, std::string("\x7f\xff\xff\xff\x7f\xff\xff\xff", 8));
  std::string huge_jpeg = jpeg;
  // After the two bytes of the frame's marker come its length (2) and the bit depth (1), so height
  // and width begin 5 bytes on. Both become 65535.
  huge_jpeg.replace(huge_jpeg.find("\xff\xc0") + 5, 4, "\xff\xff\xff\xff");
  const std::pair<const char*, std::string> CASES[] = {
      {"empty", ""},
      {"a text", "GIF89a and so on"},
      {"only a PNG's mark", png.substr(0, 8)},
      {"half a PNG", png.substr(0, png.size() / 2)},
      {"only a JPEG's mark", jpeg.substr(0, 2)},
      {"half a JPEG", jpeg.substr(0, jpeg.size() - 8)},
      {"a PNG of absurd size", huge},
      {"a JPEG of absurd size", huge_jpeg},
  };
  for (const auto& [what, bytes] : CASES) EXPECT_ANY_THROW(Texture::Decode(bytes)) << what;
  // FromFile gives an empty pointer where Decode throws, both for a missing file and for one that
  // is no picture.
  EXPECT_FALSE(Texture::FromFile("no/such/file.png"));
  EXPECT_FALSE(Texture::FromFile("CMakeLists.txt"));

  // Whatever else is wrong must do no harm either.
  std::mt19937 random(2);
  for (const auto& entry : std::filesystem::directory_iterator(PICTURES))
    for (int i = 0; i < 200; ++i) {
      std::string bytes = ReadBytes(entry.path());
      for (int change = 0; change < 3; ++change) bytes[random() % bytes.size()] = static_cast<char>(random());
      // Either outcome is fine, a picture or a std::exception. A crash or something else thrown
      // fails the test.
      try {
        Texture::Decode(bytes);
      } catch (const std::exception&) {
      }
    }
}

TEST(Texture, ForeignPicturesTakeLittleMemory) {
  const std::string small = Texture(30, 40, {9, 9, 9, 255}).EncodePng();
  EXPECT_EQ(DecodeForeign(small, 40)->Height(), 40);
  const auto shrunk = DecodeForeign(small, 20);
  // The limit of 20 halves 30 x 40 and keeps the proportions.
  EXPECT_EQ(std::pair(shrunk->Width(), shrunk->Height()), std::pair(15, 20));
  EXPECT_EQ(shrunk->At(7, 7), (Pixel{9, 9, 9, 255}));
  // Half of one column would round down to nothing, but a side never gets smaller than 1 here.
  EXPECT_EQ(DecodeForeign(Texture(1, 40).EncodeJpeg(), 20)->Width(), 1);

  std::string large = ReadBytes(PICTURES + "rgb.jpg");
  large.replace(large.find("\xff\xc0") + 5, 4, "\x17\x70\x17\x70");  // 6000 x 6000
  // The file holds a picture 16 wide, so it is the size told in its header that gets it refused.
  EXPECT_THROW(DecodeForeign(large, 20), std::length_error);
}

TEST(Texture, WhatCanBeDecodedIsToldBefore) {
  std::mt19937 random(3);
  int whole = 0, damaged = 0;
  for (const auto& entry : std::filesystem::directory_iterator(PICTURES))
    for (int i = 0; i < 100; ++i) {
      std::string bytes = ReadBytes(entry.path());
      // Of three rounds one leaves the file whole, one cuts it at a random place, down to nothing,
      // and one changes a single byte.
      if (i % 3 == 1) bytes.resize(random() % bytes.size());
      if (i % 3 == 2) bytes[random() % bytes.size()] = static_cast<char>(random());
      bool is_whole = true;
      try {
        DecodeForeign(bytes, 20);
      } catch (const std::exception&) {
        is_whole = false;
      }
      // CanDecodeForeign must foretell exactly whether DecodeForeign throws, in both directions.
      ASSERT_EQ(CanDecodeForeign(bytes), is_whole) << entry.path() << " " << i;
      ++(is_whole ? whole : damaged);
    }
  // Both outcomes have to occur often, or an answer that is the same each time could pass.
  EXPECT_GT(std::min(whole, damaged), 100);
}

TEST(Texture, CutsBeyondItsEdges) {
  Texture picture(4, 4, {9, 9, 9, 255});
  // Of the 2 x 2 block just its first pixel lands inside, at 3, 3; the others are dropped.
  picture.SetPixels(3, 3, 2, 2, std::vector<Pixel>(4, {1, 2, 3, 4}));
  const auto part = picture.Cut(2, 2, 3, 3);
  EXPECT_EQ(part->At(0, 0), (Pixel{9, 9, 9, 255}));
  EXPECT_EQ(part->At(1, 1), (Pixel{1, 2, 3, 4}));
  // Pixel 2, 2 of the part is 4, 4 of the picture, which is outside and therefore clear.
  EXPECT_EQ(part->At(2, 2), (Pixel{0, 0, 0, 0}));
}

TEST(Texture, ScalesSmoothly) {
  // Fine lines become their mean, far down as well; what is see-through gives no colour.
  Texture lines(1000, 600, {255, 0, 0, 255});
  // Makes a chequerboard of solid red and fully transparent green. The mean alpha is about 128,
  // and as colours count by their alpha, no green gets into the red.
  for (int y = 0; y < 600; ++y)
    for (int x = y % 2; x < 1000; x += 2)
      lines.EditPixels()[static_cast<size_t>(y * 1000 + x)] = {0, 255, 0, 0};
  const auto small = lines.Scaled(7, 5);
  for (const Pixel& pixel : small->Pixels()) EXPECT_TRUE(IsNear(pixel, {255, 0, 0, 128})) << pixel;

  Texture steps(2, 1, {0, 0, 0, 255});
  steps.SetPixels(1, 0, 1, 1, std::vector<Pixel>{{200, 200, 200, 255}});
  const auto wide = steps.Scaled(8, 3);
  EXPECT_EQ(wide->At(0, 2), (Pixel{0, 0, 0, 255}));
  EXPECT_EQ(wide->At(7, 0), (Pixel{200, 200, 200, 255}));
  // The middle of pixel 3 lies at 3.5 / 8 * 2 - 0.5 = 0.375 between the two source pixels, and 200
  // * 0.375 is 75. Pixels 0 and 7 lie beyond the outer middles and keep the pure colours.
  EXPECT_TRUE(IsNear(wide->At(3, 1), {75, 75, 75, 255})) << wide->At(3, 1);
}

TEST(Texture, SpritesKnowTheirBorders) {
  // The process number keeps test runs at the same time out of each other's folder.
  const auto folder = std::filesystem::temp_directory_path() / ("sprites" + std::to_string(getpid()));
  std::filesystem::create_directories(folder);
  // Each stream is a temporary that closes at the end of its statement, so the files are complete
  // before they are loaded.
  std::ofstream(folder / "window.png", std::ios::binary) << Texture(6, 4).EncodePng();
  std::ofstream(folder / "window.sprite.json") << R"({ "border": [1, 2, 3, 4], "pivot": [0, 1] })";
  Resources::AddFolder(folder);
  const auto sprite = Resources::Load<Sprite>("window");
  // Removed before the checks, since a failing ASSERT leaves the test at once and would leave the
  // folder behind.
  std::filesystem::remove_all(folder);
  ASSERT_TRUE(sprite);
  EXPECT_EQ(sprite->area, (Box2{0, 0, 6, 4}));
  EXPECT_EQ(sprite->border, Vec4(1, 2, 3, 4));
  EXPECT_EQ(sprite->pivot, Vec2(0, 1));
}

}  // namespace
}  // namespace engine
