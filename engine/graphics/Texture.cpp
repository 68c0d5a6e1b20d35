/*
 * Keeps pictures as pixels in memory and sends them to the GPU when GpuName asks for them. While
 * _file holds the encoded bytes, the pixels may be dropped after the upload and decoded again.
 * Reading them through Pixels ends that: the file's bytes go and the pixels stay, so no edit is
 * lost to a later decoding. Edits note a range of rows and a new revision, and the next GpuName
 * sends just those rows. A texture made for a render target passes revision and GPU name on from
 * it.
 */
#include "engine/graphics/Texture.h"

#include "engine/base/Log.h"
#include "engine/data/WholeFile.h"
#include "engine/graphics/Gpu.h"
#include "engine/graphics/RenderTarget.h"

#include <GLES3/gl3.h>

namespace engine {

namespace {

size_t PixelCount(int width, int height) {
  // Runs in the constructors' initialisers, so a bad size throws before the fill constructor
  // allocates anything.
  if (width < 1 || height < 1 || width > Texture::LARGEST_SIDE || height > Texture::LARGEST_SIDE)
    throw std::invalid_argument("a picture can't be " + std::to_string(width) + " x " +
                                std::to_string(height));
  return static_cast<size_t>(width) * static_cast<size_t>(height);
}

// Which source pixels make one pixel of a scaled row or column, and how much each counts.
struct Mix {
  // weights[k] belongs to source pixel first + k; together they make 1.
  int first = 0;
  std::vector<float> weights;
};

// Each new pixel reaches over its neighbours' middles, in the larger of the two scales: linear when it grows,
// an average of all that it covers when it shrinks.
std::vector<Mix> MixesFor(int from, int to) {
  // From 4 pixels to 2, step and reach are 2. The first new pixel has its middle at 0.5 and takes
  // sources 0, 1 and 2 with 0.75, 0.75 and 0.25, each then divided by 1.75.
  const float step = static_cast<float>(from) / static_cast<float>(to);
  const float reach = std::max(step, 1.0f);
  std::vector<Mix> mixes(static_cast<size_t>(to));
  for (int i = 0; i < to; ++i) {
    Mix& mix = mixes[static_cast<size_t>(i)];
    const float middle = (static_cast<float>(i) + 0.5f) * step - 0.5f;
    mix.first = std::clamp(static_cast<int>(std::ceil(middle - reach)), 0, from - 1);
    // Never below first, so there is at least one weight.
    const int last = std::clamp(static_cast<int>(std::floor(middle + reach)), mix.first, from - 1);
    float sum = 0;
    for (int source = mix.first; source <= last; ++source)
      sum +=
          mix.weights.emplace_back(std::max(0.0f, 1 - std::abs(static_cast<float>(source) - middle) / reach));
    // At the borders part of the reach is cut off; without this the picture would fade there.
    for (float& weight : mix.weights) weight /= sum;
  }
  return mixes;
}

}  // namespace

Pixel ToPixel(Color color) {
  const auto byte = [](float share) {
    // Clamped first, as a byte would wrap around. A share of 0.5 gives 127.5 and becomes 128.
    return static_cast<uint8_t>(std::lround(std::clamp(share, 0.0f, 1.0f) * 255));
  };
  return {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
}

Texture::Texture(int width, int height, Pixel fill)
    : _width(width), _height(height), _pixels(PixelCount(width, height), fill) {}

Texture::Texture(int width, int height, std::vector<Pixel> pixels)
    : _width(width), _height(height), _pixels(std::move(pixels)) {
  // Asks the member, because the parameter has been moved from.
  if (_pixels.size() != PixelCount(width, height))
    throw std::invalid_argument("the pixels don't fit the picture's size");
}

std::shared_ptr<Texture> Texture::Of(std::shared_ptr<const RenderTarget> target) {
  auto texture = std::make_shared<Texture>(1, 1);
  texture->_target = std::move(target);
  return texture;
}

std::shared_ptr<Texture> Texture::FromFile(const std::string& path) {
  const std::optional<std::string> bytes = ReadWholeFile(path);
  if (!bytes) {
    Log::Warning("there is no picture " + path);
    return nullptr;
  }
  try {
    return Decode(*bytes);
  } catch (const std::exception& error) {
    Log::Error(path + " can't be read as a picture: " + error.what());
    return nullptr;
  }
}

const std::shared_ptr<Texture>& Texture::White() {
  // One object for all who ask: an edit to it would show everywhere.
  static const auto white = std::make_shared<Texture>(1, 1);
  return white;
}

const std::shared_ptr<Texture>& Texture::Black() {
  static const auto black = std::make_shared<Texture>(1, 1, Pixel{0, 0, 0, 255});
  return black;
}

void Texture::KeepPixels() const {
  if (_pixels.empty()) _pixels = std::move(Decode(_file)->_pixels);
  // From here on the pixels are the only copy. GpuName drops them only while there are file bytes.
  _file = {};
}

std::span<Pixel> Texture::EditPixels() {
  // Called for its effect: it brings the pixels back and lets go of the file before they are
  // changed.
  Pixels();
  // Marks all rows, since the caller may write to any. Writes belong before the next GpuName,
  // which clears the mark.
  MarkChanged(0, _height);
  return _pixels;
}

void Texture::SetPixels(int x, int y, int width, int height, std::span<const Pixel> pixels) {
  if (width < 0 || height < 0 || pixels.size() != static_cast<size_t>(width) * static_cast<size_t>(height))
    throw std::invalid_argument("the pixels don't fit the rectangle's size");
  // With x = -2 and a width of 5, left is 0 and right is 3, and each source row is read from its
  // third pixel on.
  const int left = std::max(x, 0), right = std::min(x + width, _width);
  const int bottom = std::max(y, 0), top = std::min(y + height, _height);
  if (left >= right || bottom >= top) return;
  Pixels();
  for (int row = bottom; row < top; ++row) {
    const auto from = pixels.begin() + static_cast<ptrdiff_t>(row - y) * width + (left - x);
    std::copy(from, from + (right - left), _pixels.begin() + static_cast<ptrdiff_t>(row) * _width + left);
  }
  MarkChanged(bottom, top);
}

std::shared_ptr<Texture> Texture::Cut(int x, int y, int width, int height) const {
  auto part = std::make_shared<Texture>(width, height, Pixel{0, 0, 0, 0});
  // Pastes the whole picture, shifted, into a transparent one; SetPixels clips what falls outside.
  part->SetPixels(-x, -y, _width, _height, Pixels());
  return part;
}

std::shared_ptr<Texture> Texture::Scaled(int width, int height) const {
  // Comes first, as _pixels may be empty until then and is copied on the next line.
  const std::span<const Pixel> pixels = Pixels();
  if (width == _width && height == _height) return std::make_shared<Texture>(width, height, _pixels);
  // Made before the mixes: its constructor throws for a side below 1, by which MixesFor would
  // divide.
  auto scaled = std::make_shared<Texture>(width, height);
  const std::vector<Mix> columns = MixesFor(_width, width);
  const std::vector<Mix> rows = MixesFor(_height, height);
  // Colours count by their alpha, or what is invisible would show at the edges.
  std::vector<Vec4> line(static_cast<size_t>(_width));
  auto out = scaled->_pixels.begin();
  for (const Mix& row : rows) {
    // Two passes: source rows are mixed into one line of the old width, then its columns into new
    // pixels.
    std::fill(line.begin(), line.end(), Vec4(0));
    for (size_t i = 0; i < row.weights.size(); ++i) {
      const Pixel* source = &pixels[(static_cast<size_t>(row.first) + i) * line.size()];
      for (Vec4& sum : line) {
        const float alpha = row.weights[i] * static_cast<float>(source->a);
        sum += Vec4(static_cast<float>(source->r) * alpha, static_cast<float>(source->g) * alpha,
                    static_cast<float>(source->b) * alpha, alpha);
        ++source;
      }
    }
    for (const Mix& column : columns) {
      Vec4 sum(0);
      for (size_t i = 0; i < column.weights.size(); ++i)
        sum += line[static_cast<size_t>(column.first) + i] * column.weights[i];
      const auto round = [](float value) { return static_cast<uint8_t>(std::min(value + 0.5f, 255.0f)); };
      // The lower limit keeps a fully transparent pixel from dividing by 0. Opaque red mixed
      // evenly with invisible white gives an alpha sum of 127.5 and stays pure red, with an alpha
      // of 128.
      const float alpha = std::max(sum.a, 0.0001f);
      *out++ = {round(sum.r / alpha), round(sum.g / alpha), round(sum.b / alpha), round(sum.a)};
    }
  }
  return scaled;
}

void Texture::SetSurface(Edge across, Edge upwards, bool is_smooth) {
  const Surface surface{across, upwards, is_smooth};
  if (std::exchange(_surface, surface) == surface) return;
  // Makes the next GpuName upload everything again, with the new filters and edges.
  _gpu = {};
  _revision = NewRevision();
}

void Texture::MarkChanged(int first_row, int end_row) {
  _revision = NewRevision();
  // An empty range is replaced, not widened: rows 5 to 8 would otherwise become 0 to 8. A later 10
  // to 12 makes it 5 to 12.
  const bool none = _first_changed == _end_changed;
  _first_changed = none ? first_row : std::min(_first_changed, first_row);
  _end_changed = none ? end_row : std::max(_end_changed, end_row);
}

uint64_t Texture::Revision() const {
  return _target ? _target->Revision() : _revision;
}

unsigned Texture::GpuName() const {
  if (!Gpu::IsRunning()) return 0;
  if (_target) return _target->GpuTexture();
  if (!_gpu) {
    // Not through KeepPixels, which would forget the file and so keep the pixels in memory for
    // good.
    if (_pixels.empty()) _pixels = std::move(Decode(_file)->_pixels);
    _gpu = GpuObject(GpuObject::Kind::Texture);
    Gpu::EditTexture(_gpu.Name());
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, _width, _height, 0, GL_RGBA, GL_UNSIGNED_BYTE, _pixels.data());
    if (_surface) glGenerateMipmap(GL_TEXTURE_2D);
    const Surface surface = _surface.value_or(Surface{Edge::Clamp, Edge::Clamp, true});
    // Filters with mipmaps are used only where mipmaps were made; a texture that lacks them would
    // be incomplete and not show.
    const GLint smooth = _surface ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                    surface.is_smooth ? smooth : GL_NEAREST_MIPMAP_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, surface.is_smooth ? GL_LINEAR : GL_NEAREST);
    const auto set_edge = [](GLenum direction, Edge edge) {
      glTexParameteri(GL_TEXTURE_2D, direction,
                      edge == Edge::Clamp    ? GL_CLAMP_TO_EDGE
                      : edge == Edge::Repeat ? GL_REPEAT
                                             : GL_MIRRORED_REPEAT);
    };
    set_edge(GL_TEXTURE_WRAP_S, surface.across);
    set_edge(GL_TEXTURE_WRAP_T, surface.upwards);
    // Swapping with an empty vector frees the memory, which clear() wouldn't.
    if (!_file.empty()) std::vector<Pixel>().swap(_pixels);
  } else if (_first_changed != _end_changed) {
    Gpu::EditTexture(_gpu.Name());
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, _first_changed, _width, _end_changed - _first_changed, GL_RGBA,
                    GL_UNSIGNED_BYTE,
                    &_pixels[static_cast<size_t>(_first_changed) * static_cast<size_t>(_width)]);
    if (_surface) glGenerateMipmap(GL_TEXTURE_2D);
  }
  _first_changed = _end_changed = 0;
  return _gpu.Name();
}

}  // namespace engine
