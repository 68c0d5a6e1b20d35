#include "server/Picture.h"

#include <zlib.h>

#include <algorithm>
#include <cstddef>

namespace server {

namespace {

// Takes numbers and blocks from the front, the higher byte first. What isn't there whole reads as nothing.
struct Reader {
  std::string_view rest;

  std::string_view Take(size_t count) {
    const std::string_view taken = rest.substr(0, count);
    rest.remove_prefix(taken.size());
    return taken.size() == count ? taken : std::string_view();
  }
  int64_t Number(size_t size) {
    int64_t number = 0;
    for (const char byte : Take(size)) number = number << 8 | static_cast<unsigned char>(byte);
    return number;
  }
};

// Beyond all limits for what no app could show.
int64_t Pixels(int64_t width, int64_t height) {
  constexpr int64_t LARGEST_SIDE = 16384;
  return std::max(width, height) <= LARGEST_SIDE ? width * height : INT64_MAX;
}

// Both give how many pixels a whole picture has, and 0 for anything else. If it names several sizes, the
// largest counts.

int64_t PixelsOfPng(std::string_view bytes) {
  constexpr std::string_view START = "\x89PNG\r\n\x1a\n";
  if (!bytes.starts_with(START)) return 0;
  Reader file{bytes.substr(START.size())};
  int64_t pixels = 0;
  while (!file.rest.empty()) {
    const auto size = static_cast<size_t>(file.Number(4));
    const std::string_view chunk = file.Take(4 + size);  // with its name in front
    const auto* const data = reinterpret_cast<const unsigned char*>(chunk.data());
    if (chunk.empty() || static_cast<int64_t>(crc32_z(0, data, chunk.size())) != file.Number(4)) return 0;
    if (chunk.starts_with("IEND")) return pixels;
    if (!chunk.starts_with("IHDR")) continue;
    Reader head{chunk.substr(4)};
    const int64_t width = head.Number(4);
    pixels = std::max(pixels, Pixels(width, head.Number(4)));
  }
  return 0;
}

// A scan's data goes on until a marker; a zero behind the byte 255 makes none, nor does the number of a
// restart.
void SkipScan(Reader& file) {
  const auto is_data = [](char next) { return next == 0 || (next & 0xf8) == 0xd0; };
  size_t end = file.rest.find('\xff');
  while (end < file.rest.size() - 1 && is_data(file.rest[end + 1])) end = file.rest.find('\xff', end + 2);
  file.Take(std::min(end, file.rest.size()));
}

int64_t PixelsOfJpeg(std::string_view bytes) {
  constexpr int64_t FIRST_FRAME = 0xc0, LAST_FRAME = 0xcf, SCAN = 0xda, END = 0xd9;
  constexpr int64_t NO_FRAMES[] = {0xc4, 0xc8, 0xcc};  // though their numbers lie among them
  constexpr int MAX_SCANS = 100;                       // each may take as long as a picture of its own
  if (!bytes.starts_with("\xff\xd8\xff")) return 0;
  Reader file{bytes.substr(2)};
  int64_t pixels = 0;
  int scans = 0;
  while (file.Number(1) == 0xff) {
    file.Take(std::min(file.rest.find_first_not_of('\xff'), file.rest.size()));  // there may be any number
    const int64_t marker = file.Number(1);
    if (marker == END) return scans > 0 && scans <= MAX_SCANS ? pixels : 0;
    const int64_t size = file.Number(2);
    if (size < 2) return 0;
    Reader segment{file.Take(static_cast<size_t>(size) - 2)};
    if (marker >= FIRST_FRAME && marker <= LAST_FRAME && std::ranges::count(NO_FRAMES, marker) == 0) {
      segment.Take(1);
      const int64_t height = segment.Number(2);
      pixels = std::max(pixels, Pixels(segment.Number(2), height));
    }
    if (marker != SCAN) continue;
    ++scans;
    SkipScan(file);
  }
  return 0;
}

}  // namespace

bool IsPicture(std::string_view bytes, int64_t max_pixels) {
  const int64_t pixels = std::max(PixelsOfPng(bytes), PixelsOfJpeg(bytes));
  return pixels > 0 && pixels <= max_pixels;
}

}  // namespace server
