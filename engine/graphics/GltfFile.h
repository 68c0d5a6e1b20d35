// What all that reads models of modelling programs shares: the parsed file, its numbers, and how its places
// and colours become ours.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/base/Math.h"

#include <tiny_gltf.h>

#include <array>
#include <functional>
#include <set>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

namespace engine::gltf {

using Bytes = std::span<const unsigned char>;
using Row = std::array<double, 16>;  // the numbers of one row of an accessor

// The file may come from anywhere, so that no number in it is believed before it was compared.
class File {
 public:
  explicit File(const AssetFile& file);

  const tinygltf::Model& Content() const { return _model; }

  Bytes BytesOf(int view_index) const;
  size_t CountOf(int accessor_index) const;
  // Calls use(row, numbers) for the rows of an accessor. Some may come twice, then the later one counts;
  // those that never come are zero.
  void ForEachRow(int accessor_index, const std::function<void(size_t, const Row&)>& use);

  // Something that the model has and the app doesn't show: one line tells of all.
  void AddUnused(const std::string& what) { _unused.insert(what); }
  void TellUnused();

 private:
  // Rows of numbers as they lie in the file.
  struct Rows {
    int view;
    size_t offset;
    size_t count;
    int type;
    int number_type;
    bool is_part = false;
  };
  void ForEachRow(const Rows& rows, const std::function<void(size_t, const Row&)>& use) const;

  const std::string _path;
  const tinygltf::Model _model;
  std::set<std::string> _unused;
  size_t _rows_left = 50'000'000;
};

// An item that the file refers to; throws when there is none.
template <class T>
const T& At(const std::vector<T>& items, int index, const char* what) {
  if (index < 0 || static_cast<size_t>(index) >= items.size())
    throw std::runtime_error(std::string("there is no ") + what + " " + std::to_string(index));
  return items[static_cast<size_t>(index)];
}

template <class Owner>
const tinygltf::Value& Extension(const Owner& owner, const char* name) {
  static const tinygltf::Value none;
  const auto found = owner.extensions.find(name);
  return found == owner.extensions.end() ? none : found->second;
}

float NumberOr(float standard, const tinygltf::Value& value);

// Modelling programs look from the other side: their x runs to the left.
Vec3 Mirrored(Vec3 vector);
Quat Mirrored(Quat turn);
Mat4 Mirrored(const Mat4& matrix);

// Files hold light, we hold colours as they are seen.
Color SeenColor(const std::vector<double>& light);

}  // namespace engine::gltf
