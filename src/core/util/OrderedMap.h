// A map that keeps its keys in the order in which they were added. For a handful of keys.
#pragma once

#include <algorithm>
#include <utility>
#include <vector>

namespace tovrik {

template <class Key, class Value>
class OrderedMap {
 public:
  using Entries = std::vector<std::pair<Key, Value>>;

  Value& operator[](const Key& key) {
    const auto found = std::ranges::find(_entries, key, &Entries::value_type::first);
    return found != _entries.end() ? found->second : _entries.emplace_back(key, Value()).second;
  }
  const Value* Find(const Key& key) const {
    const auto found = std::ranges::find(_entries, key, &Entries::value_type::first);
    return found != _entries.end() ? &found->second : nullptr;
  }
  void clear() { _entries.clear(); }
  auto begin() const { return _entries.begin(); }
  auto end() const { return _entries.end(); }

 private:
  Entries _entries;
};

}  // namespace tovrik
