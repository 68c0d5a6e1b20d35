/*
 * Fixes the text that goes to the server and what is read from its replies, then how the API
 * managers keep a reply and pass it on. Most tests need no connection: WithoutServer holds a
 * manager of its own, which builds a body from CreateRequest or takes a reply's text through
 * Receive. One test runs a scripted server, to check the order of sending and of callbacks.
 * ApiManager and UserData are single instances for the process, so what a test leaves in them is
 * there for the next.
 */
#include "src/core/BootSetting.h"
#include "src/economy/ExchangeApi.h"
#include "src/economy/LotraApi.h"
#include "src/missions/MissionRewardAcquiredDialog.h"
#include "src/net/GZipEntity.h"
#include "src/net/UserData.h"
#include "src/net/WebApi_AppSNS.h"
#include "src/net/WebApi_Home.h"
#include "src/net/WebApi_Mission.h"
#include "src/net/WebApi_Shop.h"
#include "src/net/WebApi_User.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/net/apimgr/ItemApi.h"
#include "src/net/apimgr/PresentApi.h"
#include "src/net/apimgr/TutorialApi.h"
#include "src/net/apimgr/UserApi.h"
#include "tests/app/ApiReplies.h"
#include "tests/app/App.h"
#include "tests/app/ScriptedServer.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

// Manager is named by the caller, the data types are deduced. A new manager for each call keeps
// one case's request out of the next; CreateRequest has to come before Body.
template <class Manager, class... Data>
std::string BodyOf(const Data&... data) {
  WithoutServer<Manager> manager;
  manager.CreateRequest(data...);
  return manager.Body();
}

TEST(Messages, RequestsHaveTheirExactText) {
  // The two kinds of goods share one format. Stones leave exchange_id at 0, while a good's
  // exchange_item_id goes out as shop_item_id, 42 below.
  MShopModel stones;
  stones.shop_item_id = 7;
  MExchangeShopModel good;
  good.exchange_id = 3;
  good.exchange_item_id = 42;

  // Whole texts are compared, so the order of members and their defaults count too. A request
  // without members is either "{}" or no text at all, depending on its type. Unset ids go out as
  // -1, a missing lock record as null. meta_json is text inside JSON, so its quotes are escaped,
  // and man_id is a number beyond 32 bits.
  const std::pair<std::string, const char*> cases[] = {
      {WebApi_UserTwitterUnauthcs::Request().CreateJson(), "{}"},
      {WebApi_MissionList::Request().CreateJson(), ""},
      {WebApi_MissionCntList::Request().CreateJson(), ""},
      {WebApi_MissionAddCnt::Request{{{"A", 2}, {"B", 5}}}.CreateJson(),
       R"([{"Key":"A","Value":2},{"Key":"B","Value":5}])"},
      {WebApi_MissionAcquiredReward::Request{.mission_id_ary = {4, 2}}.CreateJson(),
       R"({"mission_id_ary":[4,2]})"},
      {WebApi_InheritInput::Request{.inherit_data = {.code = "c", .password = "p"}}.CreateJson(),
       R"({"inherit_data":{"code":"c","password":"p"}})"},
      {WebApi_UserProfileChange::Request().CreateJson(),
       R"({"honor_id":-1,"is_icon_change":false,"is_honor_change":false,"img_base64":""})"},
      {WebApi_AppSNSPost::Request{.meta_json = R"({"a":1})"}.CreateJson(),
       R"({"meta_json":"{\"a\":1}","original_file_name":"","thumnail_img_base64":"","img_base64":"",)"
       R"("is_movie":false,"movie_base64":"","contest_id":-1})"},
      {WebApi_AppSNSReport::Request{.report_type = WebApi_AppSNSReport::Art, .man_id = 9'000'000'000}
           .CreateJson(),
       R"({"report_type":2,"man_id":9000000000})"},

      {BodyOf<ApiItemMgr>(), R"({"item_data":{"item_type":[0]}})"},
      {BodyOf<ApiUserPhotoEffectMgr>(), R"({"item_data":{"item_type":[30]}})"},
      {BodyOf<ApiItemSaleMgr>(std::vector<RquestItemSaleData>{{1, 2, 3, 4, 5}}),
       R"({"item_data":[{"item_type":1,"item_id":2,"item_id_param1":3,"item_id_param2":4,"item_num":5}]})"},
      {BodyOf<ApiItemLockMgr>(std::nullopt), R"({"item_data":null})"},
      {BodyOf<ApiPresentGetMgr>(), R"({"present_get_data":[]})"},
      {BodyOf<ApiPresentListMgr>(), ""},
      {BodyOf<ApiPurchasesMgr>(stones),
       R"({"purchases_data":[{"exchange_id":0,"shop_item_id":7,"purchases_num":1}]})"},
      {BodyOf<ApiExchangeShopMgr>(3), R"({"exchange_id":3})"},
      {BodyOf<ApiExchangePurchasesMgr>(good),
       R"({"purchases_data":[{"exchange_id":3,"shop_item_id":42,"purchases_num":1}]})"},
      {BodyOf<ApiLotraResultMgr>(
           RequestLotraResultModel{.is_all = 1, .discount_id = -1, .lotra_data = RequestLotraData{5, 10, 1}}),
       R"({"is_all":1,"discount_id":-1,"lotra_data":{"lotra_id":5,"lotra_num":10,"use_ticket":1}})"},
      {BodyOf<ApiTutorialSaveMgr>(TutorialSaveData{12, 1}),
       R"({"tutorial_data":{"tutorial_id":12,"is_skip":1}})"},
  };
  for (const auto& [body, expected] : cases) EXPECT_EQ(body, expected);
}

TEST(Messages, DocumentsArePackedOnTheirWayUp) {
  const std::string document = R"({"figures":["ア","イ"]})";
  WebApi_ZRPoseSave::ZRPoseServerSaveData pose;
  pose.SetData(4, document, {.img_base64 = "AA==", .original_file_name = "p.jpg"}, 2, 71);
  // Packed by the same compressor as the expected value, so this shows that the document is
  // packed, not what the packed bytes are.
  EXPECT_EQ(pose.pose_obj_data, GZipEntity::Instance().compressGZip(document));

  WebApi_ZRPoseSave::Request request;
  request.SetData({pose});
  // Emptied so that the text below can be written out; the packed document would stand there
  // otherwise.
  pose.pose_obj_data = "";
  EXPECT_EQ(request.pose_data_list[0].slot_id, 4);
  EXPECT_EQ(engine::ToJson(pose, engine::JsonStyle::Compact),
            R"({"slot_id":4,"item_type":2,"item_id":71,"pose_obj_data":"",)"
            R"("pose_img_data":{"img_base64":"AA==","original_file_name":"p.jpg"},"known_hash_list":null})");
}

TEST(Messages, RepliesAreRead) {
  // The members of the base come with the reply's own; flags may be numbers, lists and records null. Null in
  // a list of records is none of them.
  const auto inherit = WebApi_InheritInput::Response::Create_fromJson(
      R"({"is_success":1,"user_name":"ミオ","user_id":88,"unique_str":"u","gallery_list":[
          {"slot_id":2,"is_public":1,"gallery_obj_data":"{}","gallery_img_data":null}],"unknown":[1]})");
  // The unknown member at the end of the reply is passed over, not refused.
  EXPECT_EQ(inherit.is_success, 1);
  EXPECT_EQ(inherit.user_id, 88);
  EXPECT_EQ(inherit.user_name, "ミオ");
  EXPECT_EQ(inherit.gallery_list.at(0).slot_id, 2);

  const auto home = WebApi_HomeTop2::Response::Create_fromJson(
      R"({"is_exit_present_data":1,"trend_limit_date":"2023/04/01 09:05:07","sns_follow_data_list":null,
          "sns_data_list_new":[null,{"man_id":5000000000,"created_at":"2023/04/01 00:00:00","action_num":3}],
          "contest_result_data_list":[null,
            {"contest_id":1,"contest_data_list":[null,{"user_name":"a","rank":2}]}],
          "sns_pickup_data_list":[null],"home_banner_data":[null],"notice_list":[null]})");
  // The server's times are read as Japanese time, whatever zone the device is in.
  EXPECT_EQ(home.trend_limit_date, JapanTime(2023, 4, 1, 9, 5, 7));
  // The null before it is dropped, so the record has index 0. Its id is beyond 32 bits, and the
  // reaction text it doesn't mention stays at -1.
  EXPECT_EQ(home.sns_data_list_new.at(0)->man_id, 5'000'000'000);
  EXPECT_EQ(home.sns_data_list_new[0]->reaction_text_id, -1);
  EXPECT_EQ(home.contest_result_data_list.at(0).contest_data_list.at(0)->rank, 2);

  // The status may come as a number or as the same number in quotes.
  for (const char* const status : {"4", "\"4\""}) {
    const auto contest = WebApi_GetContestJoinInfo::Response::Create_fromJson(
        std::string(R"({"img_url":"works/7_","contest_status":)") + status + "}");
    EXPECT_EQ(contest.contest_status, AppSNS::Contest::ContestStatus::VotePeriod);
    // The reply holds only the start of the address; the number of the picture is appended.
    EXPECT_EQ(contest.ImageURL(), "works/7_1");
  }

  const auto reaction = WebApi_AppSNSReaction::Response::Create_fromJson(R"({"own_data":null})");
  EXPECT_EQ(reaction.own_data, nullptr);
}

TEST(Messages, OnlyDamagedRewardsPassForEmpty) {
  // A cut-off or empty text gives a reply with default values here, so the caller gets no
  // exception. The other two replies throw, and the last of them is well-formed JSON: its content
  // alone is refused.
  EXPECT_EQ(WebApi_MissionAcquiredReward::Response::Create_fromJson("{\"before_lv\":").before_lv, 0);
  EXPECT_EQ(WebApi_MissionAcquiredPointReward::Response::Create_fromJson("").reward_json_str_ary.size(), 0u);
  EXPECT_THROW(WebApi_MissionList::Response::Create_fromJson("<html>"), engine::JsonError);
  EXPECT_THROW(WebApi_AppSNSFollow::Response::Create_fromJson(R"({"is_success":1})"), engine::JsonError);
}

TEST(Messages, RewardTexts) {
  EXPECT_TRUE(RewardItemData::CreateRewardItemDataList("").empty());
  const auto rewards = RewardItemData::CreateRewardItemDataList(R"([{"item_type":50,"item_id":1,"num":3}])");
  EXPECT_EQ(rewards.at(0).num, 3);

  const std::string points = R"({"item_type":901,"item_id":54,"num":20})",
                    tickets = R"({"item_type":50,"item_id":1,"num":1})";
  // The texts are lists of their own, joined in order: 2 + 0 + 1 = 3 rewards. The points appear
  // twice with 20 and aren't added up to 40; an empty text adds nothing.
  const auto all = MissionRewardItemList::Read({"[" + points + "," + tickets + "]", "", "[" + points + "]"});
  ASSERT_EQ(all.size(), 3u) << "each reward counts by itself";
  EXPECT_EQ(all[1].num, 1);
  EXPECT_EQ(all[2].num, 20);
}

TEST(ApiManager, KeepsOneManagerWithItsReply) {
  auto& api = ApiManager::Instance();
  EXPECT_EQ(&api.GetTypeApiMgr<ApiUserChangeNameMgr>(), &api.GetTypeApiMgr<ApiUserChangeNameMgr>());
  // The extra parentheses keep the macro from taking the comma between the template arguments as
  // its own.
  EXPECT_EQ((api.GetResponse<ApiUserChangeNameMgr, ResponseUserChangeNameModel>()), nullptr);

  // This manager is separate from the one ApiManager keeps. A refusal by the server is still a
  // reply and can be read; asking for it as another type gives null.
  WithoutServer<ApiUserChangeNameMgr> manager;
  manager.Receive(R"({"is_success":0,"error_msg":"使えない名前です"})");
  EXPECT_EQ(manager.GetResponse<ResponseUserChangeNameModel>()->error_msg, "使えない名前です");
  EXPECT_EQ(manager.GetResponse<ResponseItemModel>(), nullptr);
  manager.ClearAll();
  EXPECT_EQ(manager.Response(), nullptr);
  // An empty text leaves no reply, rather than one with default values.
  manager.Receive("");
  EXPECT_EQ(manager.Response(), nullptr);
}

TEST(ApiManager, SendsOneAfterTheOther) {
  ScriptedServer server;
  App app;
  app.LoadScene("RecordingA");
  // Has to be set before the first SendApi, or the requests would go elsewhere.
  BootSetting::Data().SetApiServerUrl(server.Address());
  server.Answer("exchange/list", {.res = R"({"exchange_id":1})"});
  server.Answer("exchange/list", {.res = R"({"exchange_id":2})"});

  auto& api = ApiManager::Instance();
  const auto& manager = api.GetTypeApiMgr<ApiExchangeShopMgr>();
  std::vector<int> received;
  // Both requests are made before a reply is in, through one manager. The second must therefore
  // not replace the body or the callback of the first.
  for (const int exchange_id : {1, 2}) {
    api.CreateRequest<ApiExchangeShopMgr>(exchange_id);
    api.SendApi<ApiExchangeShopMgr>([&] {
      // In the callback the manager already counts as loaded and holds the reply to this very
      // request, so it can be read there.
      EXPECT_TRUE(manager.IsLoadEnd());
      received.push_back(manager.Response()->exchange_id);
    });
  }
  // No frame has passed since sending; the callbacks run while WaitForServer lets the app go on.
  EXPECT_FALSE(manager.IsLoadEnd());
  WaitForServer(app, "both replies", [&] { return received.size() == 2; });
  EXPECT_EQ(received, (std::vector{1, 2}));

  // Requests to other end points are left out, so only the order of these two counts.
  std::vector<std::string> bodies;
  for (const auto& request : server.Requests())
    if (request.end_point == "exchange/list") bodies.push_back(request.body);
  EXPECT_EQ(bodies, (std::vector<std::string>{R"({"exchange_id":1})", R"({"exchange_id":2})"}));
}

TEST(ApiManager, ItemsByType) {
  WithoutServer<ApiItemMgr> manager;
  // Received twice to show that a reply replaces the items of the one before: type 2 has two of
  // them afterwards, not four. Within a type they keep the reply's order, so id 4 comes second.
  for (int i = 0; i < 2; ++i)
    manager.Receive(
        R"({"item_data":[{"item_type":2,"item_id":5},{"item_type":1},{"item_type":2,"item_id":4}]})");
  ASSERT_EQ(manager.GetItemDataDic().size(), 2u);
  ASSERT_EQ(manager.GetItemDataDic().at(2).size(), 2u);
  EXPECT_EQ(manager.GetItemDataDic().at(2)[1].item_id, 4);
}

TEST(ApiManager, TutorialRepliesChangeTheUserState) {
  auto& user = UserData::Instance();
  user._userRegisterResponse = std::make_shared<UserRegisterResponse>();
  // Refers to the list within the register reply, so the changes made by Receive show here.
  auto& bonuses = user._userRegisterResponse->login_bonus_data;
  bonuses = {{.login_bonus_id = 1}};
  WithoutServer<ApiTutorialSaveMgr> save;
  // A reply without the list leaves the bonuses alone; one with an empty list, further down,
  // clears them.
  save.Receive("{}");
  EXPECT_EQ(bonuses.at(0).login_bonus_id, 1);
  save.Receive(R"({"login_bonus_data":[{"login_bonus_id":6}]})");
  EXPECT_EQ(bonuses.at(0).login_bonus_id, 6);
  // The bonuses are handed over to the user's data, and the manager's reply keeps none.
  EXPECT_FALSE(save.Response()->login_bonus_data);
  save.Receive(R"({"login_bonus_data":[]})");
  EXPECT_TRUE(bonuses.empty());

  auto& locks = user.IDataMgr().ITutorial().lock_target_param_list;
  WithoutServer<ApiTutorialPartialSaveMgr> partial_save;
  partial_save.Receive(R"({"lock_target_param_list":[{"lock_target":2,"is_unlock":true}]})");
  // Unlike the bonuses, an empty list of locks changes nothing: the one from the reply before is
  // still there.
  partial_save.Receive(R"({"lock_target_param_list":[]})");
  ASSERT_EQ(locks.size(), 1u);
  EXPECT_EQ(locks[0].lock_target, ProjectDefine::ReleaseFunctionLockTarget::Lotra);
}

}  // namespace
}  // namespace tovrik
