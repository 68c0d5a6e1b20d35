// A dictionary that forgets what was not used for longest.
#pragma once

#include "src/core/VekDbg.h"
#include "src/core/util/UtilText.h"

#include <limits>
#include <list>
#include <unordered_map>

namespace tovrik {

// Adding an entry and reading it both count as its use. Each operation takes constant time.
template <class K, class V>
class LastRecentUseDict {
 public:
  struct ChainNode {
    K _key;
    V _data;
  };

  // The entries, the most recently used first.
  const std::list<ChainNode>& Values() const { return _chain; }
  void SetDataMaxNum(int max_num) { _maxNum = max_num; }

  // A key that is there keeps its data, with an error line.
  void SetData(const K& key, V data) {
    if (_dict.contains(key))
      return VekDbg::LogError(Util::Format("logical error : key={0} is aleardy exist", key));
    if (static_cast<int>(_dict.size()) >= _maxNum) RemoveLast();
    _chain.push_front({key, std::move(data)});
    _dict[key] = _chain.begin();
  }
  // An empty value for a key that isn't there.
  V GetData(const K& key) {
    const auto found = _dict.find(key);
    if (found == _dict.end()) return V();
    _chain.splice(_chain.begin(), _chain, found->second);
    return found->second->_data;
  }
  void RemoveData(const K& key) {
    const auto found = _dict.find(key);
    if (found == _dict.end())
      return VekDbg::LogError(Util::Format("logical error : key={0} is not exist", key));
    _chain.erase(found->second);
    _dict.erase(found);
  }
  void RemoveLast() {
    if (_chain.empty()) return;
    _dict.erase(_chain.back()._key);
    _chain.pop_back();
  }
  void Clear() {
    _dict.clear();
    _chain.clear();
  }

 private:
  int _maxNum = std::numeric_limits<int>::max();
  std::list<ChainNode> _chain;
  std::unordered_map<K, typename std::list<ChainNode>::iterator> _dict;
};

}  // namespace tovrik
