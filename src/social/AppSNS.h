// Records of the in-app social network that travel with replies of the game server.
#pragma once

#include "src/core/util/DateTime.h"

#include <string>

namespace tovrik {

struct AppSNSConstant {
  inline static std::string UrlPrefix;  // of pictures and movies, without a slash at its end
};

namespace AppSNS {

struct AppSNSUser {
  int user_id = 0;
  std::string name;
  StampedDateTime icon_set_date;
  BOOST_DESCRIBE_CLASS(AppSNSUser, (), (user_id, name, icon_set_date), (), ())
};

struct AppSNSFollowUser : AppSNSUser {
  StampedDateTime follow_date;
  BOOST_DESCRIBE_CLASS(AppSNSFollowUser, (AppSNSUser), (follow_date), (), ())
};

struct AppSNSBlockUser : AppSNSUser {
  StampedDateTime block_date;
  BOOST_DESCRIBE_CLASS(AppSNSBlockUser, (AppSNSUser), (block_date), (), ())
};

}  // namespace AppSNS

}  // namespace tovrik
