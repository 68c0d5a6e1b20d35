// How assets were kept in memory before bundles were claimed by category; ABMgr.h is today's way.
// No screen calls this.
#pragma once

#include "engine/assets/Asset.h"
#include "src/core/Singleton.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace tovrik {

// Holds what was loaded under a resource's path, until it is given back.
class HandleManager : public Singleton<HandleManager> {
 public:
  using Handle = std::shared_ptr<engine::Asset>;

  void AddHandle(const std::string& key, Handle handle) { _handles[key].push_back(std::move(handle)); }
  void AddHandleList(const std::string& key, const std::vector<Handle>& handles) {
    for (const Handle& handle : handles) AddHandle(key, handle);
  }
  bool Exists(const std::string& key) const { return _handles.contains(key); }
  void Relese(const std::string& key) { _handles.erase(key); }
  // All whose path begins like this.
  void Relese_PrefixSearch(const std::string& prefix) {
    std::erase_if(_handles, [&](const auto& entry) { return entry.first.starts_with(prefix); });
  }

 private:
  std::map<std::string, std::vector<Handle>> _handles;
};

}  // namespace tovrik
