// Fills the album, for tests and for whoever wants to try it.
#pragma once

#include "engine/graphics/Texture.h"
#include "platform/Storage.h"
#include "src/core/util/UtilJson.h"
#include "src/figure/Screenshot.h"

#include <chrono>

namespace tovrik::SampleAlbum {

inline constexpr std::chrono::days DAY{1};

// Names the record after its date, and gives that name. Movies are empty files.
inline std::string Add(const DateTime& date, PhotographingData data = {.extension = ".png"}) {
  data.file_name = Screenshot::FILENAME_PREFIX + date.Format(Screenshot::DATE_TIME_FORMAT);
  data.photographing_date = date.ToStamp();
  const auto write = [](const std::string& path, const std::string& bytes) {
    platform::Storage::WriteFile(path, bytes);
  };
  // Sky, ground and a sun that tells the hour.
  Texture photo(400, 500, {uint8_t(90 + 5 * date.Hour()), uint8_t(150 + 20 * (date.Day() % 4)), 220, 255});
  photo.SetPixels(0, 0, 400, 160,
                  std::vector<Pixel>(400 * 160, {90, uint8_t(110 + 4 * date.Hour()), 80, 255}));
  photo.SetPixels(16 * date.Hour(), 300, 60, 60, std::vector<Pixel>(60 * 60, {255, 230, 120, 255}));
  write(Screenshot::GetFilePath(data.GetFileName()), data.IsPhotoData() ? photo.EncodePng() : "");
  write(Screenshot::GetPhotographingThumbnailFilePath(data.file_name),
        photo.Cut(0, 50, 400, 400)->Scaled(256, 256)->EncodeJpeg());
  write(Screenshot::GetPhotographingDataFilePath(data.file_name), Util::JsonSerializeObject(data));
  return data.file_name;
}

// That many photos, nine a day, the latest on that date.
inline void Fill(int count, DateTime date) {
  for (int i = 0; i < count; ++i) Add(date - i / 9 * DAY - std::chrono::hours(i % 9));
}

}  // namespace tovrik::SampleAlbum
