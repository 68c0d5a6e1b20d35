// Payments whose answer hasn't come: the connection broke, or the app was killed meanwhile.
#pragma once

#include "engine/core/Task.h"
#include "src/core/Basics.h"
#include "src/net/WebApi_Shop.h"

namespace tovrik {

// The server may have done one with stones, points, tickets or keys, or never heard of it. The device
// remembers the last one until home has asked. One with money is the store's to remember.
class OpenPayment {
 public:
  // Of every call; those that pay for nothing don't count.
  static void Begin(const std::string& end_point);
  static void End(const std::string& end_point);
  static bool IsAny();
  // What has come of it.
  static TaskOf<WebApi_LastPayment::Response> Ask();
  // The key of what its user has to know when such a call fails; none for the others.
  static const char* Comfort(const std::string& end_point);
};

}  // namespace tovrik
