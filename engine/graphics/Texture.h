// Pictures: pixels in memory, and a copy of them on the GPU once something draws them.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/base/Math.h"
#include "engine/graphics/Appearance.h"
#include "engine/graphics/GpuObject.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace engine {

class RenderTarget;

struct Pixel {
  uint8_t r = 255, g = 255, b = 255, a = 255;
  bool operator==(const Pixel&) const = default;
};
Pixel ToPixel(Color color);

// Pixels stand in rows from the lower left upwards, 8 bits a channel, colours not multiplied with their
// alpha. Works without a renderer: only drawing needs a GPU.
//
// A picture from a file gives up its pixels once the GPU has them, and decodes them anew for whoever reads
// them after all. So it is read on the main thread; others may go on with what Pixels gave there.
class Texture : public Asset {
 public:
  static constexpr int LARGEST_SIDE = 16384;

  // Throws for sizes that no picture has, and when the number of pixels isn't that of the size.
  Texture(int width, int height, Pixel fill = {});
  Texture(int width, int height, std::vector<Pixel> pixels);

  // Shows what cameras draw into the target. Only the GPU has its pixels: to the program it is 1 x 1.
  static std::shared_ptr<Texture> Of(std::shared_ptr<const RenderTarget> target);

  // PNG or JPEG, told apart by content. Throws on damaged data.
  static std::shared_ptr<Texture> Read(const AssetFile& file);
  static std::shared_ptr<Texture> Decode(std::string_view bytes);
  // None and a log line for a missing or damaged file.
  static std::shared_ptr<Texture> FromFile(const std::string& path);
  static const std::shared_ptr<Texture>& White();
  static const std::shared_ptr<Texture>& Black();

  int Width() const { return _width; }
  int Height() const { return _height; }
  std::span<const Pixel> Pixels() const {
    if (!_file.empty()) KeepPixels();
    return _pixels;
  }
  Pixel At(int x, int y) const {
    return Pixels()[static_cast<size_t>(y) * static_cast<size_t>(_width) + static_cast<size_t>(x)];
  }
  // Changes reach the screen with the next picture.
  std::span<Pixel> EditPixels();
  // What lies outside the picture is left out.
  void SetPixels(int x, int y, int width, int height, std::span<const Pixel> pixels);
  // For surfaces in the world: what lies beyond the picture's edges, and whether its pixels melt into each
  // other. The GPU gets smaller copies of it for the distance (mipmaps); they cost too much for what UI
  // shows.
  enum class Edge { Clamp, Repeat, Mirror };
  void SetSurface(Edge across, Edge upwards, bool is_smooth = true);

  // New pictures. Parts of `area` outside this one are transparent.
  std::shared_ptr<Texture> Cut(int x, int y, int width, int height) const;
  std::shared_ptr<Texture> Scaled(int width, int height) const;  // smooth, also far down

  std::string EncodePng() const;  // lossless to the bit, alpha included
  std::string EncodeJpeg(int quality = 75) const;

  // Another one after each change, never one that another texture had.
  uint64_t Revision() const;

  // For the renderer: the GPU's name of the texture, with all pixels up to date.
  unsigned GpuName() const;

 private:
  int _width;
  int _height;
  mutable std::vector<Pixel> _pixels;
  mutable std::string _file;  // as long as nobody has read the pixels
  struct Surface {
    Edge across, upwards;
    bool is_smooth;
    bool operator==(const Surface&) const = default;
  };
  std::optional<Surface> _surface;

  void KeepPixels() const;
  void MarkChanged(int first_row, int end_row);
  uint64_t _revision = NewRevision();
  mutable GpuObject _gpu;
  std::shared_ptr<const RenderTarget> _target;
  // Rows that the GPU doesn't know yet.
  mutable int _first_changed = 0;
  mutable int _end_changed = 0;
};

// A rectangle of a texture, as images and sprites show it. Files load as textures and as sprites alike; a
// file "window.sprite.json" beside the picture gives a sprite its border and pivot.
class Sprite : public Asset {
 public:
  static std::shared_ptr<Sprite> Read(const AssetFile& file);
  // The whole texture.
  static std::shared_ptr<Sprite> Of(std::shared_ptr<Texture> texture, Vec2 pivot = {0.5f, 0.5f});
  static std::shared_ptr<Sprite> Of(std::shared_ptr<Texture> texture, Box2 pixels, Vec2 pivot = {0.5f, 0.5f});

  std::shared_ptr<Texture> texture;
  Box2 area;                  // in pixels
  Vec2 pivot{0.5f};           // in 0..1
  Vec4 border{0};             // left, bottom, right, top: what a sliced image keeps unscaled
  float pixels_per_unit = 1;  // layout units; world sprites are 0.01 times as large

  Vec2 Size() const { return Vec2(area.width, area.height) / pixels_per_unit; }
};

}  // namespace engine
