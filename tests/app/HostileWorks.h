// Posts and rooms of somebody who wants to freeze the apps of others. HostileWorksTest.cpp meets them, and so
// does tools/Storm.cpp.
#pragma once

#include "tests/app/SocialStage.h"

namespace tovrik {

class HostileWorks : public SocialStage {
 public:
  HostileWorks();

  // Each tells what went wrong: "" when the app went on, with little memory.
  std::string SeePosts();
  std::string VisitRooms();

 private:
  void TestBody() override {}
};

}  // namespace tovrik
