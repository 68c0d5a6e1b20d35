// Each post's record, which comes with many replies.
#pragma once

#include "src/net/AppSNS.h"

namespace tovrik::AppSNS {

// For the posts of a reply: those of which screens have a record already become that one, brought up to date.
// So all of them see what the user does to a post in one place.
void ShareRecords(std::vector<std::shared_ptr<AppSNSData>>& posts);

}  // namespace tovrik::AppSNS
