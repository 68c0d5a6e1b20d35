#include "src/sharing/SharePicture.h"

#include "engine/assets/Resources.h"
#include "engine/graphics/Texture.h"
#include "platform/Storage.h"
#include "src/core/util/CRC32.h"

#include <random>

namespace tovrik::SNSUtil {

using engine::Pixel;
using engine::Texture;

namespace {

using Shared = std::shared_ptr<Texture>;

// All in floats of 32 bits, as the sizes are fixed by them.
int Times(float factor, int length) {
  return std::max(1, static_cast<int>(factor * static_cast<float>(length)));
}

// The middle of the picture.
Shared Cut(const Texture& picture, int width, int height) {
  return picture.Cut((picture.Width() - width) / 2, (picture.Height() - height) / 2, width, height);
}

Shared ForTwitter(const Texture& picture) {
  constexpr int LONGEST = 900, SLIMMEST = 300;
  constexpr float TALLEST = 0.5625f;
  const int width = picture.Width(), height = picture.Height();
  if (width <= LONGEST && height <= LONGEST) return Cut(picture, width, height);
  if (height < width) return picture.Scaled(LONGEST, Times(LONGEST / static_cast<float>(width), height));
  const int scaled_width = Times(LONGEST / static_cast<float>(height), width);
  if (scaled_width >= SLIMMEST) return picture.Scaled(scaled_width, LONGEST);
  return Cut(picture, width, static_cast<int>(static_cast<float>(width) / TALLEST));
}

Shared ForOthers(const Texture& picture) {
  constexpr int WIDEST = 1080;
  int width = picture.Width(), height = picture.Height();
  const float aspect = static_cast<float>(width) / static_cast<float>(height);
  if (aspect < 0.8f)
    height = Times(1.25f, width);
  else if (aspect > 1.91f)
    width = Times(1.9f, height);
  const Shared cut = Cut(picture, width, height);
  return width > WIDEST ? cut->Scaled(WIDEST, Times(WIDEST / static_cast<float>(width), height)) : cut;
}

}  // namespace

Shared Picture::ResizeTexture(const Texture& picture, bool is_twitter) {
  return is_twitter ? ForTwitter(picture) : ForOthers(picture);
}

Shared Picture::EembedData(const Texture& picture, std::string_view bytes) {
  constexpr char FILLING = '\n';
  const Shared result = Cut(picture, picture.Width(), picture.Height());
  const std::span<Pixel> pixels = result->EditPixels();
  const auto at = [&](size_t i) { return static_cast<uint8_t>(i < bytes.size() ? bytes[i] : FILLING); };
  const size_t count = std::min(std::max<size_t>((bytes.size() + 2) / 3, 1), pixels.size());
  for (size_t i = 0; i < count; ++i) pixels[i] = {at(3 * i), at(3 * i + 1), at(3 * i + 2), 255};

  std::minstd_rand random(std::random_device{}());
  const auto noise = [&] { return static_cast<uint8_t>(random() >> 8); };
  for (size_t i = count; i < static_cast<size_t>(result->Width()); ++i)
    pixels[i] = {noise(), noise(), noise(), noise()};
  return result;
}

std::string Picture::CreateDataBlock(std::string_view marker, std::string_view text) {
  const auto add = [](std::string& block, uint32_t number, int bytes) {
    while (bytes-- > 0) block += static_cast<char>(number >> (8 * bytes));
  };
  constexpr int LENGTH_BYTES = 2, SUM_BYTES = 4;
  std::string block(marker);
  add(block, static_cast<uint32_t>(marker.size() + LENGTH_BYTES + text.size() + SUM_BYTES), LENGTH_BYTES);
  block += text;
  // The sum counts its own bytes as zeros.
  add(block, CRC32::Compute(block + std::string(SUM_BYTES, '\0')), SUM_BYTES);
  return block;
}

bool Picture::SavePicture(const std::string& path, const Texture& picture, std::string_view bytes,
                          bool is_twitter) {
  Shared result = ResizeTexture(picture, is_twitter);
  const auto band = engine::Resources::Load<Texture>("Images/photoLogo");
  const int width = result->Width();
  const int height = Times(static_cast<float>(width) / static_cast<float>(band->Width()), band->Height());
  result->SetPixels(0, 0, width, height, band->Scaled(width, height)->Pixels());
  if (is_twitter) result = EembedData(*result, bytes);
  return platform::Storage::WriteFile(path, result->EncodePng());
}

}  // namespace tovrik::SNSUtil
