// PNG and JPEG, read and written.
#include "engine/graphics/ForeignPicture.h"

#include <jerror.h>
#include <jpeglib.h>
#include <png.h>

#include <csetjmp>
#include <cstdio>

namespace engine {

namespace {

// A small file may claim any size.
constexpr size_t MOST_PIXELS = 100'000'000;         // 400 MB
constexpr size_t MOST_FOREIGN_PIXELS = 25'000'000;  // 100 MB, for as long as it is made smaller

// Must run before memory is taken for the pixels. The sides are checked first, so their product is
// only formed from numbers within the limit.
void CheckSize(size_t width, size_t height, size_t most_pixels = MOST_PIXELS) {
  constexpr auto LARGEST = static_cast<size_t>(Texture::LARGEST_SIDE);
  if (width == 0 || height == 0 || width > LARGEST || height > LARGEST || width * height > most_pixels)
    throw std::length_error("a picture of " + std::to_string(width) + " x " + std::to_string(height) +
                            " pixels");
}

// ---- PNG ----

struct PngImage : png_image {
  // The library wants the struct zeroed and its version set before the first call.
  PngImage() : png_image{} { version = PNG_IMAGE_VERSION; }
  ~PngImage() { png_image_free(this); }
  PngImage(const PngImage&) = delete;
  PngImage& operator=(const PngImage&) = delete;
};

std::shared_ptr<Texture> DecodePng(std::string_view bytes) {
  PngImage image;
  if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size()))
    throw std::runtime_error(image.message);
  CheckSize(image.width, image.height);
  // The library converts whatever the file holds to four bytes a pixel, the layout that Pixel must
  // have.
  image.format = PNG_FORMAT_RGBA;
  // Without this, files with 16 bits a channel would be taken as linear light and come out with
  // wrong brightness.
  image.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;
  // Signed, because the distance of rows is negated below.
  const int width = static_cast<int>(image.width);
  std::vector<Pixel> pixels(size_t{image.width} * image.height);
  // A negative distance of rows: the file starts at the top.
  if (!png_image_finish_read(&image, nullptr, pixels.data(), -width * 4, nullptr))
    throw std::runtime_error(image.message);
  return std::make_shared<Texture>(width, static_cast<int>(image.height), std::move(pixels));
}

// ---- JPEG ----

// The library leaves a failed call through `failed`. Between setting it and the end of the calls there must
// be nothing that needs a destructor.
struct JpegErrors {
  // Must stay the first member: the handlers get a pointer to it and cast that to the whole
  // struct.
  jpeg_error_mgr base;
  std::jmp_buf failed;
  char message[JMSG_LENGTH_MAX];

  jpeg_error_mgr* Prepare() {
    jpeg_std_error(&base);
    // The library's own handler would end the process. This one must not return either, so it
    // jumps to the latest setjmp, and each method that calls the library has to set its own first.
    base.error_exit = [](j_common_ptr codec) {
      auto& errors = *reinterpret_cast<JpegErrors*>(codec->err);
      codec->err->format_message(codec, errors.message);
      std::longjmp(errors.failed, 1);
    };
    // Missing data is only a warning to the library, which then paints the rest grey.
    base.emit_message = [](j_common_ptr codec, int level) {
      // Only these three warnings become errors, as they mean lost data; others are dropped
      // silently.
      const int code = codec->err->msg_code;
      if (level < 0 && (code == JWRN_JPEG_EOF || code == JWRN_HIT_MARKER || code == JWRN_HUFF_BAD_CODE))
        codec->err->error_exit(codec);
    };
    return &base;
  }
};

// Used in steps: ReadHead, then a check of the size, then sizing the buffers, then ReadRows or
// SkipRows. The buffers are members filled from outside, so a jump out of the library passes over
// no destructor.
struct JpegReader {
  jpeg_decompress_struct codec{};
  JpegErrors errors{};
  std::vector<Pixel> pixels;
  std::vector<uint8_t> inks;  // one row of a picture for print, or one that nobody wants to see

  // Set before the codec is created, since creating it can already fail. The codec points to
  // errors from now on, hence no copying. Zeroed, it may be destroyed even if ReadHead never ran.
  JpegReader() { codec.err = errors.Prepare(); }
  ~JpegReader() { jpeg_destroy_decompress(&codec); }
  JpegReader(const JpegReader&) = delete;
  JpegReader& operator=(const JpegReader&) = delete;

  bool ReadHead(std::string_view bytes) {
    if (setjmp(errors.failed) != 0) return false;
    jpeg_create_decompress(&codec);
    // The bytes aren't copied; they must stay until the last row is read.
    jpeg_mem_src(&codec, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
    jpeg_read_header(&codec, TRUE);
    return true;
  }

  bool IsForPrint() const { return codec.jpeg_color_space == JCS_CMYK || codec.jpeg_color_space == JCS_YCCK; }

  bool ReadRows() {
    if (setjmp(errors.failed) != 0) return false;
    // The library can't turn inks into RGB, so it hands them out as they are and MixInks does the
    // rest.
    codec.out_color_space = IsForPrint() ? JCS_CMYK : JCS_EXT_RGBA;
    jpeg_start_decompress(&codec);
    while (codec.output_scanline < codec.output_height) {
      // Textures begin with the bottom row: of 100 rows, the file's first goes to row 99.
      Pixel* row = &pixels[size_t{codec.output_width} * (codec.output_height - 1 - codec.output_scanline)];
      // Whether inks is empty decides the path, so it must be sized for exactly the pictures for
      // print.
      JSAMPROW into = inks.empty() ? reinterpret_cast<JSAMPROW>(row) : inks.data();
      jpeg_read_scanlines(&codec, &into, 1);
      if (!inks.empty()) MixInks(row);
    }
    jpeg_finish_decompress(&codec);
    return true;
  }

  // An eighth of the size takes all of the data, and little of the work.
  bool SkipRows() {
    // inks must hold four bytes for each pixel of the full width, which is ample: a width of 1000
    // shrinks to 125. The rows overwrite each other, as only success matters.
    if (setjmp(errors.failed) != 0) return false;
    codec.out_color_space = IsForPrint() ? JCS_CMYK : JCS_EXT_RGBA;
    codec.scale_num = 1;
    codec.scale_denom = 8;
    jpeg_start_decompress(&codec);
    JSAMPROW into = inks.data();
    while (codec.output_scanline < codec.output_height) jpeg_read_scanlines(&codec, &into, 1);
    jpeg_finish_decompress(&codec);
    return true;
  }

  void MixInks(Pixel* row) const {
    const int flip = codec.saw_Adobe_marker ? 0 : 255;  // such files store how much light each ink leaves
    for (size_t x = 0; x < codec.output_width; ++x) {
      // XOR with 255 is the same as 255 minus the value: a stored ink of 55 leaves a light of 200.
      // If black leaves 102, the mixed channel is 200 * 102 / 255 = 80.
      const auto light = [&](size_t ink) { return inks[x * 4 + ink] ^ flip; };
      const auto mix = [&](size_t ink) { return static_cast<uint8_t>(light(ink) * light(3) / 255); };
      row[x] = {mix(0), mix(1), mix(2), 255};
    }
  }
};

std::shared_ptr<Texture> DecodeJpeg(std::string_view bytes) {
  JpegReader reader;
  jpeg_decompress_struct& codec = reader.codec;
  if (!reader.ReadHead(bytes)) throw std::runtime_error(reader.errors.message);
  CheckSize(codec.image_width, codec.image_height);
  // Memory is taken here, outside the methods that set a jump, so that a failed allocation can
  // throw as usual.
  reader.pixels.resize(size_t{codec.image_width} * codec.image_height);
  if (reader.IsForPrint()) reader.inks.resize(size_t{codec.image_width} * 4);
  if (!reader.ReadRows()) throw std::runtime_error(reader.errors.message);
  return std::make_shared<Texture>(static_cast<int>(codec.image_width), static_cast<int>(codec.image_height),
                                   std::move(reader.pixels));
}

struct JpegWriter {
  jpeg_compress_struct codec{};
  JpegErrors errors{};
  unsigned char* bytes = nullptr;
  unsigned long size = 0;

  JpegWriter() { codec.err = errors.Prepare(); }
  ~JpegWriter() {
    jpeg_destroy_compress(&codec);
    std::free(bytes);
  }
  JpegWriter(const JpegWriter&) = delete;
  JpegWriter& operator=(const JpegWriter&) = delete;

  bool Write(const Texture& picture, int quality) {
    if (setjmp(errors.failed) != 0) return false;
    jpeg_create_compress(&codec);
    jpeg_mem_dest(&codec, &bytes, &size);
    codec.image_width = static_cast<JDIMENSION>(picture.Width());
    codec.image_height = static_cast<JDIMENSION>(picture.Height());
    codec.input_components = 4;
    // The fourth byte is skipped, as JPEG knows no transparency; colors are written as if opaque.
    codec.in_color_space = JCS_EXT_RGBX;
    // Needs the color space from above, and resets the quality, which therefore has to be set
    // after it.
    jpeg_set_defaults(&codec);
    jpeg_set_quality(&codec, quality, TRUE);
    jpeg_start_compress(&codec, TRUE);
    while (codec.next_scanline < codec.image_height) {
      const Pixel* row =
          &picture.Pixels()[size_t{codec.image_width} * (codec.image_height - 1 - codec.next_scanline)];
      // The library's interface takes no const pointers, but it only reads from this one.
      JSAMPROW from = reinterpret_cast<JSAMPROW>(const_cast<Pixel*>(row));
      jpeg_write_scanlines(&codec, &from, 1);
    }
    // Only this stores the final address and length in bytes and size.
    jpeg_finish_compress(&codec);
    return true;
  }
};

}  // namespace

std::shared_ptr<Texture> Texture::Decode(std::string_view bytes) {
  // The first bytes decide, not a file name; the decoders find out whether the rest is sound.
  const bool is_png = bytes.starts_with("\x89PNG");
  if (!is_png && !bytes.starts_with("\xFF\xD8"))
    throw std::runtime_error(bytes.empty() ? "an empty file" : "neither PNG nor JPEG");
  auto picture = is_png ? DecodePng(bytes) : DecodeJpeg(bytes);
  picture->_file = bytes;
  return picture;
}

// Reads the head first, to refuse pictures over the stricter limit before memory is taken for
// their pixels. If the head can't be read, Decode meets the same trouble and throws with the
// reason.
std::shared_ptr<Texture> DecodeForeign(std::string_view bytes, int longest_side) {
  PngImage png;
  JpegReader jpeg;
  if (bytes.starts_with("\x89PNG") && png_image_begin_read_from_memory(&png, bytes.data(), bytes.size()))
    CheckSize(png.width, png.height, MOST_FOREIGN_PIXELS);
  else if (bytes.starts_with("\xFF\xD8") && jpeg.ReadHead(bytes))
    CheckSize(jpeg.codec.image_width, jpeg.codec.image_height, MOST_FOREIGN_PIXELS);
  auto picture = Texture::Decode(bytes);  // which tells what else is wrong
  const int longer = std::max(picture->Width(), picture->Height());
  if (longer <= longest_side) return picture;
  // For a longest side of 1000, 4000 x 3000 becomes 1000 x 750. A side of 2 beside one of 3000
  // would be rounded down to 0, hence the 1.
  const auto shrunk = [&](int side) { return std::max(side * longest_side / longer, 1); };
  return picture->Scaled(shrunk(picture->Width()), shrunk(picture->Height()));
}

bool CanDecodeForeign(std::string_view bytes) {
  try {
    // All but JPEG is decoded in full. With the largest side as the limit, nothing is scaled.
    if (!bytes.starts_with("\xFF\xD8")) return DecodeForeign(bytes, Texture::LARGEST_SIDE) != nullptr;
    JpegReader jpeg;
    if (!jpeg.ReadHead(bytes)) return false;
    CheckSize(jpeg.codec.image_width, jpeg.codec.image_height, MOST_FOREIGN_PIXELS);
    // SkipRows writes here for every kind of JPEG, not just those for print.
    jpeg.inks.resize(size_t{jpeg.codec.image_width} * 4);
    return jpeg.SkipRows();
  } catch (const std::exception&) {
    return false;
  }
}

std::string Texture::EncodePng() const {
  PngImage image;
  image.width = static_cast<png_uint_32>(_width);
  image.height = static_cast<png_uint_32>(_height);
  image.format = PNG_FORMAT_RGBA;
  image.flags = PNG_IMAGE_FLAG_FAST;
  // An upper bound that the macro works out from the format and size; writing replaces it with the
  // true length.
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
  const auto bytes = std::make_unique_for_overwrite<char[]>(size);  // far more than it will need
  if (!png_image_write_to_memory(&image, bytes.get(), &size, 0, Pixels().data(), -_width * 4, nullptr))
    throw std::runtime_error(image.message);
  return std::string(bytes.get(), size);
}

std::string Texture::EncodeJpeg(int quality) const {
  JpegWriter writer;
  if (!writer.Write(*this, quality)) throw std::runtime_error(writer.errors.message);
  // Copies the bytes before the writer frees them.
  return std::string(reinterpret_cast<const char*>(writer.bytes), writer.size);
}

}  // namespace engine
