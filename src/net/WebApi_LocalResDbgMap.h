// For developers: replies that stand in for the game server's.
#pragma once

#include "src/core/Singleton.h"

#include <map>
#include <string>

namespace tovrik {

// Endpoints that are listed here aren't asked; at first none is.
class WebApi_LocalResDbgMap : public Singleton<WebApi_LocalResDbgMap> {
 public:
  bool IsDbgTarget(const std::string& end_point) const { return _api_res_map.contains(end_point); }
  std::string GetDbgLocalResponse(const std::string& end_point) const {
    const auto found = _api_res_map.find(end_point);
    return found == _api_res_map.end() ? "" : found->second;
  }

  std::map<std::string, std::string> _api_res_map;
};

}  // namespace tovrik
