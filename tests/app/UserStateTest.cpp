/*
 * Feeds JSON to a fresh user state as a server would and checks what the parts hold afterwards.
 * Parts differ in how news meets old values: user and payment are replaced whole, the counters
 * change field by field, items and passes are merged by id, and the block list is replaced.
 * Follows and blocks can also be changed locally, without a push. The last tests work on plain
 * records and need no state.
 */
#include "src/net/IDataMgr.h"
#include "src/net/MissionRecords.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

// As the server pushes it: each part is a text in the object.
void Push(IDataMgr& state, const char* key, const char* part) {
  // The part goes in as a string value, so serializing escapes its quotes and the state has to
  // parse twice: first the object, then the text inside.
  state.UpdateIData(Util::JsonSerialize({{key, part}}));
}

TEST(UserState, StartsEmptyAndStaysSoWithoutNews) {
  IDataMgr state;
  // Nothing at all, an empty object and a key that the state doesn't know must all leave the start
  // values alone.
  for (const char* const nothing : {"", "{}", R"({"later":"{}"})"}) state.UpdateIData(nothing);
  EXPECT_EQ(state.IUser().user_id, 0);
  EXPECT_EQ(state.ITutorial().tutorial_id, -1);
  EXPECT_EQ(state.IPurchaseInfo().limit_amount, -1);
}

TEST(UserState, MostPartsAreReplacedWhole) {
  IDataMgr state;
  Push(state, "user", R"({"user_id":5,"lv":3,"name":"ミオ","login_date":"2024/05/10 08:00:00"})");
  // The name and date are missing from this push, so they fall back to their defaults instead of
  // keeping "ミオ" and the day.
  Push(state, "user", R"({"user_id":5,"lv":4})");
  EXPECT_EQ(state.IUser().lv, 4);
  EXPECT_EQ(state.IUser().name, "");
  EXPECT_EQ(state.IUser().login_date, JapanTime());

  Push(state, "payment", R"({"amount":300,"pending_shop_id_list":[8]})");
  EXPECT_EQ(state.IPurchaseInfo().limit_amount, -1);
  EXPECT_EQ(state.IPurchaseInfo().pending_shop_id_list, std::vector{8});

  Push(state, "user_currency", R"({"free_currency":70,"paid_currency":30})");
  EXPECT_EQ(state.IUserCurrency().TotalCurrency(), 100);
}

TEST(UserState, TheCountersChangeOneByOne) {
  IDataMgr state;
  IUserInfo& info = state.IUserInfo();
  Push(state, "user_info",
       R"({"action_num":9,"followed_num":2,"is_new_followed":true,"is_daily_mission_point_max":1})");
  // Names a single counter; the four values from the push before must survive, unlike in the user
  // part.
  Push(state, "user_info", R"({"present_num":1})");
  EXPECT_TRUE(info.IsExistPresent());
  EXPECT_EQ(info.action_num, 9);
  EXPECT_EQ(info.followed_num, 2);
  EXPECT_TRUE(info.is_new_followed);
  EXPECT_TRUE(info.is_daily_mission_point_max);
  // Flags may come as true and false or as 1 and 0. A 0 that is sent does clear the flag, while a
  // missing one wouldn't.
  Push(state, "user_info", R"({"is_daily_mission_point_max":0,"present_num":0})");
  EXPECT_FALSE(info.is_daily_mission_point_max);
  EXPECT_FALSE(info.IsExistPresent());
}

TEST(UserState, ItemsAndPassesAreMerged) {
  IDataMgr state;
  Push(state, "item", R"([{"item_type":1,"item_id":2,"num":1},{"item_type":1,"item_id":3,"num":1}])");
  Push(state, "item", R"([{"item_type":1,"item_id":2,"num":4}])");
  EXPECT_EQ(state.IItemMgr().inventory_item.GetHaveItemNum(1, 2, 0, 0), 4);
  EXPECT_EQ(state.IItemMgr().inventory_item.GetHaveItemNum(1, 3, 0, 0), 1);
  Push(state, "pass", R"([{"pass_id":1}])");
  EXPECT_NE(state.IPassMgr().GetPass(IPass::PassId(1)), nullptr);
}

TEST(UserState, DamageEndsTheUpdateWhereItStands) {
  IDataMgr state;
  EXPECT_THROW(state.UpdateIData("[]"), engine::JsonError);
  // The state's own order counts, not that of the object: payment is written first here and still
  // isn't reached, because the broken items throw before it.
  EXPECT_THROW(state.UpdateIData(R"({"payment":"{\"amount\":1}","item":"{","user":"{\"lv\":7}"})"),
               engine::JsonError);
  EXPECT_EQ(state.IUser().lv, 7);               // comes before the items
  EXPECT_EQ(state.IPurchaseInfo().amount, -1);  // after them
}

TEST(UserState, PostsAreLimitedByDayAndInAll) {
  const IAppSNSInfo posts{.post_photo_num = 9, .daily_post_photo_num = 3, .post_movie_num = 2};
  const IAppSNSLimit limit{
      .limit_photo = 10, .daliy_limit_photo = 3, .limit_movie = 2, .daliy_limit_movie = 1};
  // The first value speaks for the day, the second for the total. Photos: 3 of 3 today, 9 of 10 in
  // all, so (false, true). Movies: none of 1 today, 2 of 2 in all, so (true, false).
  EXPECT_EQ(posts.GetCanPostPhoto(limit), std::pair(false, true));
  EXPECT_EQ(posts.GetCanPostMovie(limit), std::pair(true, false));
}

TEST(UserState, FollowingAndBlocking) {
  IDataMgr state;
  IAppSNSFollowMgr& follows = state.IAppSNSFollowMgr();
  IAppSNSBlockMgr& blocks = state.IAppSNSBlockMgr();
  Push(state, "app_sns_follow", R"([{"user_id":1,"name":"a","follow_date":"2024/05/10 08:00:00"}])");

  const AppSNS::AppSNSUser other{.user_id = 2, .name = "b"};
  // The second round changes nothing: a user who is already followed isn't listed twice.
  for (int i = 0; i < 2; ++i) follows.SetFollowStatus(other, true);
  ASSERT_EQ(follows.GetFollowList().size(), 2u);
  EXPECT_EQ(follows.GetFollowList()[1].name, "b");
  EXPECT_GT(follows.GetFollowList()[1].follow_date, JapanTime(2024, 1, 1));

  blocks.SetBlockStatus(other, true);
  // Blocking and following are kept apart, and taking back a follow that is already gone does no
  // harm.
  for (int i = 0; i < 2; ++i) follows.SetFollowStatus(other, false);
  EXPECT_TRUE(blocks.IsBlock(2));
  EXPECT_FALSE(follows.IsFollow(2));
  EXPECT_TRUE(follows.IsFollow(1));

  // An empty list is news too: it takes the place of the old one, so user 2 is no longer blocked.
  Push(state, "app_sns_block", "[]");
  EXPECT_FALSE(blocks.IsBlock(2));
}

TEST(MissionRecords, States) {
  // Completed but not yet collected is claimable, both together are clear, and without completion
  // the mission is open.
  const IMissionModel claimable{.is_cmp = 1}, clear{.is_acquired = 1, .is_cmp = 1}, open;
  EXPECT_TRUE(claimable.IsAcquiredOK() && !claimable.IsClear() && !claimable.IsNonCmp());
  EXPECT_TRUE(clear.IsClear() && !clear.IsAcquiredOK());
  EXPECT_TRUE(open.IsNonCmp());
  EXPECT_FALSE((IMissionCntModel{.reset_time = "2099-01-01 00:00:00"}).IsResetTime());
  // Without a reset time nothing is ever due.
  EXPECT_FALSE(IMissionCntModel().IsResetTime());
  EXPECT_TRUE((IMissionCntModel{.reset_time = "2024-05-11 04:00:00"}).IsResetTime());
}

}  // namespace
}  // namespace tovrik
