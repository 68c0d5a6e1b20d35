// Dirty checking: tells whether a picture would come out as it did before, or has to be drawn anew.
#pragma once

#include <array>
#include <bit>
#include <cstdint>
#include <type_traits>
#include <vector>

namespace engine {

class Material;
class Texture;

// A number that nothing else has. Whatever may change takes a new one each time, so equal ones look the same.
uint64_t NewRevision();

// All that a picture depends on, one after the other.
class Appearance {
 public:
  // Numbers, and records that consist of whole ones without gaps.
  template <class T>
  requires(std::is_trivially_copyable_v<T> && !std::is_pointer_v<T> &&
           sizeof(T) % sizeof(uint32_t) == 0) void Add(const T& value) {
    const auto words = std::bit_cast<std::array<uint32_t, sizeof(T) / sizeof(uint32_t)>>(value);
    _words.insert(_words.end(), words.begin(), words.end());
  }
  void Add(bool value) { _words.push_back(value); }
  // With everything that it shows; none counts too.
  void Add(const Material* material);
  void Add(const Texture* texture);
  // Something that may change without telling.
  void AddUnknown() { _is_known = false; }

  bool IsKnown() const { return _is_known; }
  bool IsSameAs(const Appearance& other) const {
    return _is_known && other._is_known && _words == other._words;
  }

 private:
  std::vector<uint32_t> _words;
  bool _is_known = true;
};

}  // namespace engine
