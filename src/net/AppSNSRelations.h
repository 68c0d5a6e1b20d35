// Whom the user follows and has blocked in the in-app social network.
#pragma once

#include "src/net/AppSNS.h"

#include <vector>

namespace tovrik {

class IAppSNSFollowMgr {
 public:
  void Update(std::string_view text);
  const std::vector<AppSNS::AppSNSFollowUser>& GetFollowList() const { return _list; }
  bool IsFollow(int64_t user_id) const;
  // After a request of the user, until the server pushes the list again.
  void SetFollowStatus(const AppSNS::AppSNSUser& user, bool is_start);

 private:
  std::vector<AppSNS::AppSNSFollowUser> _list;
};

class IAppSNSBlockMgr {
 public:
  void Update(std::string_view text);
  const std::vector<AppSNS::AppSNSBlockUser>& GetBlockList() const { return _list; }
  bool IsBlock(int64_t user_id) const;
  void SetBlockStatus(const AppSNS::AppSNSUser& user, bool is_start);

 private:
  std::vector<AppSNS::AppSNSBlockUser> _list;
};

}  // namespace tovrik
