// What stones pay for.
#pragma once

namespace tovrik::Util {

// Free stones are spent first. Both are -1 when the user hasn't enough.
struct StoneNum {
  int free = -1;
  int paid = -1;
  bool operator==(const StoneNum&) const = default;
};
StoneNum GetUseStoneNum(int needed);

}  // namespace tovrik::Util
