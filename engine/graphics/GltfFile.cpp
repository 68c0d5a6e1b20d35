/*
 * Opens binary glTF files and hands out their numbers row by row, with checks against damaged or
 * oversized ones. Parse checks the header and the JSON before the library sees them, and refuses
 * required extensions that would change more than a material. Accessors then pass through CountOf,
 * which holds them to a budget of rows for the whole file, and through the bounds checks of the
 * row reader. The free functions at the end convert coordinates and colours.
 */
#include "engine/graphics/GltfFile.h"

#include "engine/base/Log.h"
#include "engine/data/Json.h"

#include <algorithm>
#include <cstring>

namespace engine::gltf {

namespace {

// Turns one stored number into a double. With is_part, whole numbers become shares of their type's
// largest value: a byte of 255 gives 1. A signed byte of -128 would give -1.008 and is held at -1.
double NumberAt(const unsigned char* bytes, int type, bool is_part) {
  const auto read = [&]<class T>(T number) {
    // Copied rather than cast, because the bytes may lie at an address that isn't aligned for the
    // type.
    std::memcpy(&number, bytes, sizeof(T));
    if constexpr (std::integral<T>)
      return is_part ? std::max(static_cast<double>(number) / std::numeric_limits<T>::max(), -1.0)
                     : static_cast<double>(number);
    else
      return static_cast<double>(number);
  };
  switch (type) {
    case TINYGLTF_COMPONENT_TYPE_BYTE:
      return read(int8_t{});
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE:
      return read(uint8_t{});
    case TINYGLTF_COMPONENT_TYPE_SHORT:
      return read(int16_t{});
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT:
      return read(uint16_t{});
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT:
      return read(uint32_t{});
    case TINYGLTF_COMPONENT_TYPE_FLOAT:
      return read(float{});
    default:
      throw std::runtime_error("numbers of an unknown type");
  }
}

bool IsRead(const std::string& extension) {
  constexpr std::array READ{"KHR_lights_punctual", "KHR_materials_emissive_strength", "KHR_materials_unlit",
                            "KHR_mesh_quantization", "KHR_texture_transform"};
  return std::ranges::find(READ, extension) != READ.end();
}

tinygltf::Model Parse(const AssetFile& file) {
  // Twelve bytes of file header and eight of the first chunk's header. That chunk holds the JSON,
  // and its length stands at byte 12.
  constexpr size_t HEADER = 20;
  const auto* bytes = reinterpret_cast<const unsigned char*>(file.bytes.data());
  uint32_t length = 0;
  if (file.bytes.size() >= HEADER) std::memcpy(&length, bytes + 12, sizeof(length));
  // A file shorter than the header leaves the length at 0 and is refused by the first test, so the
  // subtraction can't wrap around.
  if (length == 0 || length > file.bytes.size() - HEADER) throw std::runtime_error("the file is cut off");
  // Refuses what is nested too deeply for the library.
  ParseJson(std::string_view(file.bytes).substr(HEADER, length));

  tinygltf::TinyGLTF reader;
  // Pictures stay as they are until a material wants them, and nothing is read from other files.
  reader.SetImageLoader(
      [](tinygltf::Image* image, int, std::string*, std::string*, int, int, const unsigned char* data,
         int size, void*) {
        // A picture in a buffer view can be fetched from there later. One that was written into
        // the JSON has no other place, so its bytes are kept here.
        if (image->bufferView < 0) image->image.assign(data, data + size);
        return true;
      },
      nullptr);
  reader.SetFsCallbacks(
      {[](const std::string&, void*) { return false; }, [](const std::string& path, void*) { return path; },
       [](std::vector<unsigned char>*, std::string*, const std::string&, void*) { return false; },
       [](std::string*, const std::string&, const std::vector<unsigned char>&, void*) { return false; },
       nullptr});
  tinygltf::Model model;
  std::string error;
  std::string warning;
  // The library takes the bytes as they are, so its own messages become the reason of the
  // exception.
  if (!reader.LoadBinaryFromMemory(&model, &error, &warning, bytes, static_cast<unsigned>(file.bytes.size())))
    throw std::runtime_error(error.empty() ? "no glTF" : error);
  // Without a refinement of its material a model still shows its shape.
  for (const std::string& needed : model.extensionsRequired)
    if (!IsRead(needed) && !needed.starts_with("KHR_materials_"))
      throw std::runtime_error("the extension " + needed + " is not supported");
  return model;
}

}  // namespace

File::File(const AssetFile& file) : _path(file.path), _model(Parse(file)) {}

Bytes File::BytesOf(int view_index) const {
  const tinygltf::BufferView& view = At(_model.bufferViews, view_index, "buffer view");
  const std::vector<unsigned char>& data = At(_model.buffers, view.buffer, "buffer").data;
  // Compared by subtraction, as the sum of offset and length could overflow and seem to fit.
  if (view.byteOffset > data.size() || view.byteLength > data.size() - view.byteOffset)
    throw std::runtime_error("a buffer view reaches beyond its buffer");
  return Bytes(data).subspan(view.byteOffset, view.byteLength);
}

void File::ForEachRow(const Rows& rows, const std::function<void(size_t, const Row&)>& use) const {
  // This also checks the view's index, which is used without a check for the stride below.
  const Bytes bytes = BytesOf(rows.view);
  // The library gives -1 for types it doesn't know. As 0 they make the row size 0, which is
  // refused below.
  const auto width =
      static_cast<size_t>(std::max(tinygltf::GetNumComponentsInType(static_cast<uint32_t>(rows.type)), 0));
  const auto number_size = static_cast<size_t>(
      std::max(tinygltf::GetComponentSizeInBytes(static_cast<uint32_t>(rows.number_type)), 0));
  const size_t row_size = width * number_size;
  const size_t given_step = _model.bufferViews[static_cast<size_t>(rows.view)].byteStride;
  // A stride of 0 means that the rows follow each other without gaps.
  const size_t step = given_step == 0 ? row_size : given_step;
  if (row_size == 0 || step < row_size || rows.offset > bytes.size())
    throw std::runtime_error("a damaged accessor");
  const size_t room = bytes.size() - rows.offset;
  // The last row needs only its own size, not a whole step. Three rows of 12 bytes at a step of 16
  // need 2 * 16 + 12 = 44: with that much room, (44 - 12) / 16 = 2 is just enough. Dividing avoids
  // a product that could overflow.
  if (rows.count > 0 && (room < row_size || rows.count - 1 > (room - row_size) / step))
    throw std::runtime_error("an accessor reaches beyond its buffer view");

  Row numbers{};
  for (size_t row = 0; row < rows.count; ++row) {
    const unsigned char* at = bytes.data() + rows.offset + row * step;
    for (size_t i = 0; i < width; ++i)
      numbers[i] = NumberAt(at + i * number_size, rows.number_type, rows.is_part);
    use(row, numbers);
  }
}

size_t File::CountOf(int accessor_index) const {
  const tinygltf::Accessor& accessor = At(_model.accessors, accessor_index, "accessor");
  // A small file could ask for the same numbers again and again, or for many that it hasn't.
  if (accessor.count > _rows_left ||
      (accessor.bufferView < 0 && std::ranges::none_of(_model.buffers, [&](const tinygltf::Buffer& buffer) {
         return buffer.data.size() >= accessor.count;
       })))
    throw std::runtime_error("the model is too large");
  return accessor.count;
}

void File::ForEachRow(int accessor_index, const std::function<void(size_t, const Row&)>& use) {
  // CountOf has refused any count above what is left, so this can't go below zero. Reading the
  // same accessor twice is charged twice.
  _rows_left -= CountOf(accessor_index);
  const tinygltf::Accessor& accessor = _model.accessors[static_cast<size_t>(accessor_index)];
  const Rows all{accessor.bufferView, accessor.byteOffset,    accessor.count,
                 accessor.type,       accessor.componentType, accessor.normalized};
  // Without a view the plain rows aren't reported at all. glTF takes them as zeros, so the caller
  // has to start from those.
  if (accessor.bufferView >= 0) ForEachRow(all, use);
  // Sparse rows replace some of the plain ones. They are reported after them under the same row
  // number, so a caller must let the later value win.
  const auto& changed = accessor.sparse;
  if (!changed.isSparse) return;
  if (changed.count < 0 || static_cast<size_t>(changed.count) > accessor.count ||
      changed.indices.byteOffset < 0 || changed.values.byteOffset < 0)
    throw std::runtime_error("a damaged accessor");
  std::vector<size_t> places;
  const auto count = static_cast<size_t>(changed.count);
  ForEachRow(Rows{changed.indices.bufferView, static_cast<size_t>(changed.indices.byteOffset), count,
                  TINYGLTF_TYPE_SCALAR, changed.indices.componentType},
             [&](size_t, const Row& numbers) {
               // Put as a negation so that NaN is refused too, since any comparison with it is
               // false.
               if (!(numbers[0] >= 0 && numbers[0] < static_cast<double>(accessor.count)))
                 throw std::runtime_error("a damaged accessor");
               places.push_back(static_cast<size_t>(numbers[0]));
             });
  // Read with the same count as the places, so each row here has its place.
  ForEachRow(Rows{changed.values.bufferView, static_cast<size_t>(changed.values.byteOffset), count,
                  accessor.type, accessor.componentType, accessor.normalized},
             [&](size_t row, const Row& numbers) { use(places[row], numbers); });
}

// Gathers what the file has but this code doesn't read into one warning, together with what was
// noted in _unused before. Call it after the model has been used, or later notes are missing from
// the warning.
void File::TellUnused() {
  if (!_model.animations.empty()) AddUnused("animations");
  if (!_model.cameras.empty()) AddUnused("cameras");
  for (const std::string& extension : _model.extensionsUsed)
    if (!IsRead(extension)) AddUnused(extension);
  std::string list;
  for (const std::string& each : _unused) list += (list.empty() ? "" : ", ") + each;
  if (!list.empty()) Log::Warning(_path + " has what isn't used: " + list);
}

// Gives the standard for what isn't a number, and for what isn't finite as a float.
float NumberOr(float standard, const tinygltf::Value& value) {
  const auto number = static_cast<float>(value.GetNumberAsDouble());
  return value.IsNumber() && std::isfinite(number) ? number : standard;
}

// Flips the x axis, which turns glTF's right-handed space into a left-handed one. Points, turns
// and matrices of a model must all go through these functions, or its parts no longer fit
// together.
Vec3 Mirrored(Vec3 vector) {
  return {-vector.x, vector.y, vector.z};
}
Quat Mirrored(Quat turn) {
  // A mirrored turn runs the other way round y and z, but the same way round x: a quarter turn to
  // the left becomes one to the right.
  return {turn.w, turn.x, -turn.y, -turn.z};
}
Mat4 Mirrored(const Mat4& matrix) {
  const Mat4 mirror = Mat4(Vec4(-1, 0, 0, 0), Vec4(0, 1, 0, 0), Vec4(0, 0, 1, 0), Vec4(0, 0, 0, 1));
  // The mirror is its own inverse, so a mirrored matrix applied to a mirrored point gives the
  // mirrored result. A shift by 5 along x becomes one by -5.
  return mirror * matrix * mirror;
}

// Turns linear light into a colour as seen: 0.5 becomes about 0.73. Opacity is no light and stays
// linear. Missing parts count as 1, so an empty list gives opaque white.
Color SeenColor(const std::vector<double>& light) {
  const auto part = [&](size_t i) {
    return light.size() > i ? static_cast<float>(std::pow(std::clamp(light[i], 0.0, 1.0), 1 / 2.2)) : 1.0f;
  };
  return {part(0), part(1), part(2),
          light.size() > 3 ? static_cast<float>(std::clamp(light[3], 0.0, 1.0)) : 1.0f};
}

}  // namespace engine::gltf
