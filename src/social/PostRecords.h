// Each post's record, which comes with many replies.
#pragma once

#include "src/net/AppSNS.h"

namespace tovrik::AppSNS {

// The record that screens already have of the same post, brought up to date; else the new one. So all of them
// see what the user does to it in one place.
std::shared_ptr<AppSNSData> ShareRecord(const std::shared_ptr<AppSNSData>& post);

}  // namespace tovrik::AppSNS
