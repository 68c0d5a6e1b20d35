/*
 * Runs both hostile visits as tests; an empty string means that the app went on.
 */
#include "tests/app/HostileWorks.h"

namespace tovrik {
namespace {

TEST(HostileWorksTest, PostsTakeLittleMemory) {
  EXPECT_EQ(HostileWorks().SeePosts(), "");
}

TEST(HostileWorksTest, RoomsAreRefusedWithAMessage) {
  EXPECT_EQ(HostileWorks().VisitRooms(), "");
}

}  // namespace
}  // namespace tovrik
