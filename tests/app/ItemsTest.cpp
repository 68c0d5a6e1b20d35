/*
 * Checks an inventory that merges items by type and id, and passes whose use depends on the app's
 * clock. The inventory cases feed in small lists and compare the order, counts and identity of
 * what comes out. The pass cases set the clock through TimeUtil's static fields and then ask IPass
 * what it allows or says. SetClock doesn't put those fields back, so a case that depends on the
 * time has to set its own clock.
 */
#include "src/core/util/TimeUtil.h"
#include "src/net/IDataMgr.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

RewardItemData Item(int type, int id, int num) {
  RewardItemData item;
  item.item_type = type;
  item.item_id = id;
  item.num = num;
  return item;
}

std::string Keys(const InventoryItem::ItemList& items) {
  std::string keys;
  for (const auto& item : items)
    keys += std::to_string(item->item_id) + "x" + std::to_string(item->num) + " ";
  return keys;
}

TEST(InventoryItem, MergesByKeyAndKeepsTheOrder) {
  InventoryItem items;
  items.UpdateInventoryItem(std::vector{Item(1, 10, 3), Item(1, 20, 1), Item(21, 10, 4)}, false);
  // Item 10 is known, so its count becomes 0 in its old first place; 30 is new and goes to the
  // end, and 20, which this update doesn't name, stays.
  items.UpdateInventoryItem(std::vector{Item(1, 30, 1), Item(1, 10, 0)}, false);
  EXPECT_EQ(Keys(*items.GetItemList(1)), "10x0 20x1 30x1 ");

  // What is used up is still known.
  EXPECT_FALSE(items.IsHaveItem(1, 10, 0, 0));
  EXPECT_NE(items.Find(1, 10, 0, 0), nullptr);
  EXPECT_EQ(items.Find(1, 10, 0, 1), nullptr);
  EXPECT_EQ(items.GetHaveItemKindNumByItemType(1), 3);
  // Two fits the types 1 and 21, not the four items.
  EXPECT_EQ(items.GetHaveItemKindNum(), 2);

  EXPECT_EQ(items.GetItemList(5), nullptr);
  EXPECT_EQ(items.GetHaveItemKindNumByItemType(5), 0);
  EXPECT_EQ(Keys(items.GetItemList(std::vector{21, 5, 1})), "10x4 10x0 20x1 30x1 ");
}

TEST(InventoryItem, AddsCounts) {
  for (const bool is_count_only : {true, false}) {
    InventoryItem items;
    items.UpdateInventoryItem(std::vector{Item(1, 10, 3)}, false);
    const auto known = items.Find(1, 10, 0, 0);
    known->item_lock = 1;
    // 3 + 2 gives 5 either way. Counting only changes the known object, so its lock stays;
    // otherwise another object takes its place, with the lock at 0.
    items.AddInventoryItem({Item(1, 10, 2)}, is_count_only);
    EXPECT_EQ(items.GetHaveItemNum(1, 10, 0, 0), 5);
    EXPECT_EQ(items.Find(1, 10, 0, 0) == known, is_count_only);
    EXPECT_EQ(items.Find(1, 10, 0, 0)->item_lock, is_count_only ? 1 : 0);
  }
}

TEST(InventoryItem, PackagesHaveItemTypes) {
  InventoryItem items;
  // One id under three types, with three different counts, so that a mix-up of types shows in the
  // number.
  items.UpdateInventoryItem(std::vector{Item(1, 7, 1), Item(11, 7, 2), Item(12, 7, 3)}, false);
  EXPECT_EQ(items.GetHaveItemNum(ZR_TYPE::ZR, 7), 1);
  EXPECT_EQ(items.GetHaveItemNum(ZR_TYPE::BG, 7), 2);
  EXPECT_EQ(items.Find(ZR_TYPE::OBJ, 7, 0, 0)->num, 3);
}

class Passes : public testing::Test {
 protected:
  // The app's clock shows that time for the rest of the test, up to a second.
  static void SetClock(const JapanTime& now) {
    // These go to zero first: measured against a clock that an earlier call had shifted, the new
    // offset would be wrong by that shift.
    TimeUtil::_serverUnixTime = TimeUtil::_deviceUnixTime = TimeUtil::_timeOffset = 0;
    const auto difference = now - TimeUtil::GetNowInJapan();
    TimeUtil::_timeOffset = std::chrono::round<std::chrono::seconds>(difference).count();
  }
};

TEST_F(Passes, CanBeUsedOnceADayFromFour) {
  IPass pass;
  pass.last_use_date = JapanTime(2024, 5, 10, 3, 30);
  pass.limit_date = JapanTime(2024, 6, 1);
  SetClock(JapanTime(2024, 5, 10, 3, 59));
  EXPECT_FALSE(pass.IsAvailable());
  SetClock(JapanTime(2024, 5, 10, 4, 10));
  EXPECT_TRUE(pass.IsAvailable());
  SetClock(JapanTime(2024, 6, 1, 0, 0, 5));
  EXPECT_FALSE(pass.IsValid());
  EXPECT_FALSE(pass.IsAvailable());
  EXPECT_FALSE(IPass().IsAvailable());
}

TEST_F(Passes, TellWhatIsLeftInTheLargestUnit) {
  SetClock(JapanTime(2024, 5, 10, 12));
  const std::pair<std::chrono::seconds, const char*> cases[] = {
      {std::chrono::hours(29), "1日"},    {std::chrono::hours(23), "22時間"},
      {std::chrono::minutes(59), "58分"}, {std::chrono::seconds(30), "1分未満"},
      {std::chrono::seconds(-5), ""},
  };
  for (const auto& [left, expected] : cases) {
    IPass pass;
    // Two seconds less than the round value keep the clock's rounding from tipping a case: 23
    // hours become 22:59:58, which is cut to 22時間.
    pass.limit_date = JapanTime(2024, 5, 10, 12) + left - std::chrono::seconds(2);
    EXPECT_EQ(pass.GetLimitText(), expected);
  }
}

TEST_F(Passes, AreMergedByTheirNumber) {
  IPassMgr passes;
  passes.Update(R"([{"pass_id":3,"last_use_date":"2024/05/10 00:00:00","limit_date":"2024/06/01 00:00:00"},
                    {"pass_id":"4","limit_date":"2024/06/02 00:00:00"}])");
  // Pass 3 gets its new limit, while 4, not named here, keeps its own.
  passes.Update(R"([{"pass_id":3,"limit_date":"2024/07/01 00:00:00"}])");
  EXPECT_EQ(passes.GetPass(IPass::PassId(3))->limit_date, JapanTime(2024, 7, 1));
  EXPECT_EQ(passes.GetPass(IPass::PassId(4))->limit_date, JapanTime(2024, 6, 2));
  EXPECT_EQ(passes.GetPass(IPass::PassId(5)), nullptr);
}

}  // namespace
}  // namespace tovrik
