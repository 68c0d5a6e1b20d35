// The app's messages to the local server: whatever one of them says, the other has to understand.
#include "server/Codec.h"
#include "server/Server.h"
#include "src/app/VekApp.h"
#include "src/core/BootSetting.h"
#include "src/economy/ExchangeApi.h"
#include "src/economy/LotraApi.h"
#include "src/figure/PhotographingData.h"
#include "src/net/VekHttp.h"
#include "src/net/WebApi_AppSNS.h"
#include "src/net/WebApi_Debug.h"
#include "src/net/WebApi_Home.h"
#include "src/net/WebApi_Mission.h"
#include "src/net/WebApi_Report.h"
#include "src/net/WebApi_Shop.h"
#include "src/net/WebApi_User.h"
#include "src/net/apimgr/DebugApi.h"
#include "src/net/apimgr/ItemApi.h"
#include "src/net/apimgr/NewsApi.h"
#include "src/net/apimgr/PresentApi.h"
#include "src/net/apimgr/TutorialApi.h"
#include "src/net/apimgr/UserApi.h"
#include "src/net/uncalled/SNSApi.h"
#include "src/works/GalleryDataModel.h"
#include "tests/app/ApiReplies.h"
#include "tests/app/FreshDevice.h"
#include "tests/app/ScriptedServer.h"

#include <gtest/gtest.h>

#include <set>

namespace tovrik {
namespace {

// Reading leaves out what a record has no field for, so a member with another name would be missed silently.
void ExpectSameKeys(const boost::json::value& reply, const boost::json::value& record,
                    const std::string& place) {
  // Goes down the reply and the record side by side and looks one way only: each key of the reply
  // must be in the record, while a key that only the record has is passed over. Numbers and
  // strings end the descent without being compared, so a wrong value isn't noticed here.
  if (const auto* members = reply.if_object()) {
    for (const auto& [key, value] : *members) {
      const std::string inner = place + "." + std::string(key);
      // A null record member or one of another kind has no keys, so all the reply's keys at that
      // level are reported. The place grows on the way down: for a reply {"a":[{"b":1}]} from
      // "lotra/check" the inner key is called "lotra/check.a[].b".
      const boost::json::value* known = record.is_object() ? record.get_object().if_contains(key) : nullptr;
      EXPECT_TRUE(known) << "the app doesn't know " << inner;
      // An unknown member isn't entered, so a whole missing object gives one failure and not one
      // more for each key inside it.
      if (known != nullptr) ExpectSameKeys(value, *known, inner);
    }
  } else if (reply.is_array() && record.is_array()) {
    const auto& items = reply.get_array();
    const auto& known = record.get_array();
    // The lengths have to agree before known[i] is read below. A failed ASSERT leaves only this
    // call; the callers go on with the next member.
    ASSERT_EQ(items.size(), known.size()) << place;
    for (size_t i = 0; i < items.size(); ++i) ExpectSameKeys(items[i], known[i], place + "[]");
  }
}

// Sends requests to a server within the test and holds each reply against what the app's own types
// make of it. Members are built in the order they are declared, so the server is there before the
// app's driver and outlives it, and the constructor's body can already ask for its address.
class Endpoints : public testing::Test {
 protected:
  Endpoints() {
    VekApp::Instance().Startup();
    BootSetting::Data().SetApiServerUrl(_server.Address() + "/api");
  }

  // `read` throws for a reply that it can't read.
  void Ask(const std::string& end_point, const std::string& body, VekHttp::SuccessAction read) {
    // The callbacks below hold references to this variable and to the parameters, so Ask must not
    // return before one of them has run. That is what the wait at the end is for.
    bool is_end = false;
    VekHttp::RequestHttpCoroutine(
        end_point, body,
        [&](const std::string& reply) {
          // Comes before is_end is set, so a reply that makes `read` throw never counts as
          // answered.
          read(reply);
          is_end = true;
        },
        {},
        [&] {
          // A refusal ends the wait but fails nothing by itself. Each test compares the whole set
          // at its end, which shows both an unexpected refusal and an expected one that didn't
          // come. An end point refused twice is in it once.
          _refused.insert(end_point);
          is_end = true;
        },
        VekHttp::LoadingPanelMode::MODE_NONE, VekHttp::HttpErrorDialogType::NONE);
    WaitForServer(_app, end_point, [&] { return is_end; });
  }
  // For messages that are plain structs. Without an argument the request goes out with the default
  // value of each field.
  template <class Message>
  void Ask(const typename Message::Request& request = {}) {
    Ask(Message::END_POINT, request.CreateJson(), [](const std::string& reply) {
      // A message type without a Response has nothing to read the reply into; then it is enough
      // that the server didn't refuse. The check depends on the template parameter, so such a type
      // compiles instead of being an error.
      if constexpr (requires { typename Message::Response; })
        Compare(Message::END_POINT, reply, Message::Response::Create_fromJson(reply));
    });
  }
  // For managers, which build the request from the data and keep the reply themselves. The test
  // takes the end point and the body from the manager, sends them through Ask and hands the reply
  // back. The callback refers to the local manager, which works because Ask waits.
  template <class Manager, class... Data>
  void AskManager(const Data&... data) {
    WithoutServer<Manager> manager;
    manager.CreateRequest(data...);
    Ask(manager.GetEndPoint(), manager.Body(), [&](const std::string& reply) {
      manager.Receive(reply);
      // Compare needs a record to dereference. Throwing here also keeps the request from counting
      // as answered.
      if (!manager.Response()) throw std::runtime_error("an empty reply");
      Compare(manager.GetEndPoint(), reply, *manager.Response());
    });
  }
  template <class Record>
  static void Compare(const std::string& end_point, const std::string& reply, const Record& record) {
    // The record is written out as JSON again. A member that reading dropped is missing from that
    // second text, and so the comparison finds it.
    ExpectSameKeys(engine::ParseJson(reply), engine::ParseJson(engine::ToJson(record)), end_point);
  }

  // Port 0 lets the system choose a free one, so the address has to be asked of the server and
  // can't be written down in a test.
  server::Server _server{{.port = 0, .debug = 1}};
  FreshDevice _device;
  TestDriver _app;
  std::set<std::string> _refused;
};

// All requests go to the same server in this order, so a later one meets what the earlier ones
// changed. For the end points expected in the set at the end only the refusal is tested, not the
// fields of a reply.
TEST_F(Endpoints, UnderstandTheManagers) {
  AskManager<ApiItemMgr>();
  AskManager<ApiItemSaleMgr>(std::vector<RquestItemSaleData>{{.item_type = 50, .item_id = 1, .item_num = 1}});
  AskManager<ApiItemLockMgr>(
      std::vector<RquestItemLockData>{{.item_type = 50, .item_id = 1, .item_lock = 1}});
  AskManager<ApiReleaseItemMgr>(std::vector<RequestReleaseItmeData>{{.release_item_data_id = 11001}});
  AskManager<ApiLimitItemListMgr>();
  AskManager<ApiDebugAddItemMgr>(RequestDebugAddItemModel{.add_item_data = {{.item_type = 1, .num = 1}}});
  AskManager<ApiDebugSnsCronMgr>(RequestDebugSnsCronModel{.job = "Search"});
  AskManager<ApiShopMgr>();
  AskManager<ApiPurchasesMgr>(MShopModel());
  AskManager<ApiPurchasesHistoryMgr>();
  AskManager<ApiLotraMgr>();
  AskManager<ApiLotraResultMgr>(RequestLotraResultModel{.lotra_data = RequestLotraData()});
  AskManager<ApiLotraCheckMgr>(RequestLotraResultModel{.lotra_data = RequestLotraData()});
  AskManager<ApiLotraResetMgr>(RequestLotraResetModel());
  AskManager<ApiPresentListMgr>();
  AskManager<ApiPresentGetMgr>();
  AskManager<ApiPresentSaleMgr>();
  AskManager<ApiPresentHistoryMgr>();
  AskManager<ApiExchangeMgr>();
  AskManager<ApiExchangeShopMgr>(1);
  AskManager<ApiExchangePurchasesMgr>(MExchangeShopModel());
  AskManager<ApiSNSGetDataMgr>(RequestSNSGetDataModel());
  AskManager<ApiHomeMgr>();
  AskManager<ApiNewsListMgr>(NewsListDataModel{.region = "JPN", .language = "ja", .timezone = "JST"});
  AskManager<ApiNewsContentMgr>(NewsContentDataModel{.id = 1});
  AskManager<ApiTutorialSaveMgr>(TutorialSaveData());
  AskManager<ApiTutorialPartialSaveMgr>(TutorialPartialSaveData());
  AskManager<ApiLoginBonusCheckMgr>();
  AskManager<ApiUserChangeNameMgr>(RequestUserChangeNameModel{.name = "Mika"});
  AskManager<ApiUserDeleteRegisterMgr>();
  AskManager<ApiUserDeleteCancelMgr>();
  // Without a world nothing is for sale, and nothing has a price.
  EXPECT_EQ(_refused, (std::set<std::string>{"lotra/check", "lotra/reset", "lotra/result", "shop/buy",
                                             "user/item_sale"}));
}

// No refusal is allowed here, so each request must be one that the server accepts, even where it
// has nothing but default fields. A new message that needs a valid id or text must get it here.
TEST_F(Endpoints, UnderstandTheMessages) {
  Ask<WebApi_UserProfileChange>();
  Ask<WebApi_UserBirthdayChange>();
  Ask<WebApi_UserTwitterRegister>();
  Ask<WebApi_UserTwitterUnauthcs>();
  Ask<WebApi_InheritCheck>();
  Ask<WebApi_InheritMake>({.inherit_password = "secret"});
  Ask<WebApi_InheritInput>();
  Ask<WebApi_OridRegister>({.auth_code = "mika"});
  Ask<WebApi_OridRelease>();
  Ask<WebApi_OridInherit>();
  Ask<WebApi_ApiInAppPurchaseStart>();
  Ask<WebApi_ApiInAppPurchase>();
  Ask<WebApi_ApiInAppPurchasePending>();
  Ask<WebApi_ApiInAppPurchaseGetPending>();
  Ask<WebApi_LastPayment>();
  Ask<WebApi_HomeTop2>();
  Ask<WebApi_MissionList>();
  Ask<WebApi_MissionCntList>();
  Ask<WebApi_MissionAddCnt>({.mission_cnt_dic = {{"photo", 1}}});
  Ask<WebApi_MissionAcquiredReward>();
  Ask<WebApi_MissionAcquiredRewardAll>();
  Ask<WebApi_MissionAcquiredPointReward>({.point_id = 54});
  Ask<WebApi_AnalysisLogSet>({.analysis_log_list = {AnalysisLogDataModel()}});
  Ask<WebApi_ErrorReport>();

  // Saving comes before loading, and deleting last. An empty list in a reply would match an empty
  // list in the record, and the keys of its items would go unchecked.
  Ask<WebApi_ZRDioramaSave>();
  Ask<WebApi_ZRDioramaLoad>();
  Ask<WebApi_ZRDioramaDelete>();
  Ask<WebApi_ZRPoseSave>();
  Ask<WebApi_ZRPoseLoad>();
  Ask<WebApi_ZRPoseDelete>();
  WebApi_GallerySave::Request gallery;
  gallery.SetRequest(1, true, "{}", {});
  Ask<WebApi_GallerySave>(gallery);
  Ask<WebApi_GalleryCheckDifference>();
  Ask<WebApi_GalleryLoad>({.target_user_id = 1});
  Ask<WebApi_GalleryDelete>();

  Ask<WebApi_AppSNSGetData>();
  // Somebody of those who live there has a room to visit.
  Ask(WebApi_GalleryLoad::END_POINT, WebApi_GalleryLoad::Request{.target_user_id = 2}.CreateJson(),
      [](const std::string& reply) {
        // The room is JSON inside a string, which the comparison of keys treats as a plain value.
        // So it is parsed on its own here, and it must hold at least one item.
        const auto room = WebApi_GalleryLoad::Response::Create_fromJson(reply);
        EXPECT_FALSE(engine::FromJson<GalleryDataModel>(room.gallery_obj_data).gallery_item_list.empty());
      });
  WebApi_AppSNSPost::Request post;
  post.meta_json = engine::ToJson(PhotographingData());
  // A real JPEG of 4 by 5 pixels, encoded as base64, serves as both the picture and its thumbnail.
  post.img_base64 = post.thumnail_img_base64 = server::ToBase64(Texture(4, 5).EncodeJpeg());
  Ask<WebApi_AppSNSPost>(post);
  Ask<WebApi_AppSNSAction>();
  Ask<WebApi_AppSNSActionList>();
  Ask<WebApi_AppSNSReaction>();
  Ask<WebApi_AppSNSReactionList>();
  Ask<WebApi_AppSNSFollow>();
  Ask<WebApi_AppSNSFollowList>();
  Ask<WebApi_AppSNSBlock>();
  Ask<WebApi_AppSNSReport>({.report_type = WebApi_AppSNSReport::User, .man_id = 2});
  Ask<WebApi_AppSNSRevoke>();
  Ask<WebApi_ReportSNSData>();
  Ask<WebApi_GetContestList>();
  Ask<WebApi_GetContestJoinInfo>({.contest_id = 1});
  Ask<WebApi_PostContestJoinInfo>({.contest_id = 1});
  Ask<WebApi_RevokeContestJoinInfo>();
  Ask<WebApi_VoteContest>({.contest_id = 1});
  Ask<WebApi_GetContestImage>();

  Ask<WebApi_DebugGetUserData>();
  Ask<WebApi_DebugSetLevel>({.set_level = 3});
  Ask<WebApi_DebugSnsBlockAtRandom>();
  Ask<WebApi_DebugSnsFollowAtRandom>();
  Ask<WebApi_DebugSnsLikeAtRandom>();
  Ask<WebApi_DebugTimeCtrl>();
  EXPECT_EQ(_refused, std::set<std::string>());
}

}  // namespace
}  // namespace tovrik
