// Which notices the user has dismissed.
#pragma once

#include <vector>

namespace tovrik::IndividualNotice {

class IndividualNoticeUtil {
 public:
  // Type ids that the server doesn't know of yet: the next request takes them along.
  inline static std::vector<int> _displayedNoticeTypeIdList;
};

}  // namespace tovrik::IndividualNotice
