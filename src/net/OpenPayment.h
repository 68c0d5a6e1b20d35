// Payments whose user hasn't seen what came of them: the connection broke, or the app was killed meanwhile.
#pragma once

#include "engine/core/Task.h"
#include "src/core/Basics.h"
#include "src/net/WebApi_Shop.h"

namespace tovrik {

// The server may have done them with stones, points, tickets or keys, or never heard of them. The device
// remembers them until home has told its user. Those with money are the store's to remember.
class OpenPayment {
 public:
  // Of every call, by its number in this run; those that pay for nothing don't count.
  static void Begin(int call, const std::string& end_point);
  // Its answer is there. A draw's results are shown only after a while, and it stays open until then.
  static void End(int call);
  static void SetDrawsShown();
  // Nobody waits for the answers of calls that are under way, nor for results: home tells what has come of
  // them.
  static void LeaveCalls();
  // Of the present user.
  static bool IsAny();
  // What has come of the first one, which stays until it's told. None where the server can't say.
  static TaskOf<std::optional<WebApi_LastPayment::Response>> Ask();
  static void SetTold();
  // The key of what its user has to know when such a call fails; none for the others.
  static const char* Comfort(const std::string& end_point);
};

}  // namespace tovrik
