/*
 * Drives the counting of missions from a report up to the notice on the screen and the request to
 * the server. A report goes to MissionService, the shared MissionNoticeManager adds it to the
 * counts it was given, and a goal that is reached shows up as a notice. The goals come from the
 * small tables in the fixture, the replies from a scripted server, so expected texts and counts
 * can be worked out from the numbers here. Unsent counts and waiting notices are also kept in
 * files, which some tests reload to stand for a restart.
 */
#include "src/app/UserLogin.h"
#include "src/app/VekApp.h"
#include "src/core/AppSettingData.h"
#include "src/core/BootSetting.h"
#include "src/core/Localization.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/TimeUtil.h"
#include "src/missions/MissionNoticeManager.h"
#include "src/missions/MissionService.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "tests/app/App.h"
#include "tests/app/Master.h"
#include "tests/app/ScriptedServer.h"

#include <gtest/gtest.h>

#include <set>

namespace tovrik {
namespace {

constexpr const char* NOTICE = "Canvas/Safe/Notice";
// A reset time far ahead, so that a count given with it stays valid for the whole test.
constexpr const char* NEVER = "2099-01-01 00:00:00";

class MissionsTest : public testing::Test {
 protected:
  MissionsTest() {
    app.LoadScene("RecordingA");
    BootSetting::Data().SetApiServerUrl(server.Address());
    notices = VekApp::Instance().GetMissionNoticeManager();
  }

  static void Report(const std::string& counter, int cnt = 1) {
    MissionService::Instance().AddMissionCnt(counter, cnt);
  }
  // PHOTO starts one short of its first goal of 5, so a single report completes a mission; the
  // other two start at 0 with a goal of 1.
  void KnowCounts() {
    notices->SetIMissionCntModelList(
        {{"PHOTO", NEVER, 4}, {"LOOK_DAILY", NEVER, 0}, {"POST_WEEKLY", NEVER, 0}});
  }
  // The notices that come now, one after the other.
  std::string Told() {
    std::string told;
    // Two steps give a waiting notice time to appear. The loop ends when none has come after them,
    // so a call also empties the queue for the next check.
    for (app.Step(2); app.IsShown(NOTICE); app.Step(2)) {
      told += app.TextOf(std::string(NOTICE) + "/Name") + ".";
      app.WaitFor("the notice to go", [&] { return !app.IsShown(NOTICE); });
    }
    return told;
  }
  void GoTo(const std::string& scene) {
    VekApp::Instance().LoadScene(scene);
    // The active scene changes only after LoadScene has returned, perhaps after a request has been
    // answered, so the name is awaited before anything is checked.
    WaitForServer(app, scene, [&] { return VekApp::GetActiveScene() == scene; });
  }
  // What the server has got: its counts, and how many reports there were. One that is sent again keeps its
  // number.
  std::string Sent() const {
    std::string sent;
    // A set, because a repeated report brings the same number: it raises the total only once,
    // while its counts are still listed again in the text.
    std::set<int64_t> numbers;
    for (const auto& request : server.Requests()) {
      if (request.end_point != "mission/add_cnt") continue;
      const boost::json::value report = boost::json::parse(request.body);
      for (const auto& entry : report.as_array())
        if (entry.at("Key") == "REPORT_NUMBER")
          numbers.insert(entry.at("Value").as_int64());
        else
          sent += std::string(entry.at("Key").as_string()) + serialize(entry.at("Value")) + " ";
    }
    return sent + "in " + std::to_string(numbers.size());
  }

  // Missions 1 and 2 share the counter PHOTO, so one jump from 4 to 11 passes both goals, 5 and
  // 10. #CMP_CNT# in a name is replaced by the goal, which tells the two notices apart. The
  // highest reward step asks for 100 points of item 55, the limit that the weekly check below
  // moves across.
  Master master{{"m_mission", R"(
      {"mission_id":1,"mission_cnt_id":"PHOTO","mission_category":0,"name_text_id":1,"cmp_cnt":5},
      {"mission_id":2,"mission_cnt_id":"PHOTO","mission_category":3,"name_text_id":1,"cmp_cnt":10},
      {"mission_id":3,"mission_cnt_id":"LOOK_DAILY","mission_category":1,"name_text_id":2,"cmp_cnt":1},
      {"mission_id":4,"mission_cnt_id":"POST_WEEKLY","mission_category":2,"name_text_id":3,"cmp_cnt":1})"},
                {"m_mission_point_reward", R"(
      {"point_id":55,"progress":1,"mission_point":30},{"point_id":55,"progress":2,"mission_point":100})"},
                {"m_text", R"(
      {"text_id":1,"jp_text":"写真#CMP_CNT#枚"},{"text_id":3,"jp_text":"投稿"},
      {"text_id":2,"jp_text":"フィギュアをながめよう","en_text":"Spend a moment with a figure",
       "fr_text":"Regardez 3 créations d’autres joueurs","de_text":"Sieh dir 3 Werke von anderen an",
       "ko_text":"마음에 드는 작품에 투표하기","zh_TW_text":"欣賞3件大家的作品",
       "es_text":"Mira 3 obras de otras personas"})"}};
  // Declared before the app, so it is there when the app starts and is destroyed only after the
  // app is gone.
  ScriptedServer server;
  App app{{.width = 720, .height = 1280, .draws = true}};
  Ref<MissionNoticeManager> notices;
};

TEST_F(MissionsTest, TellOfEachGoalThatIsReached) {
  IDataMgr& state = UserData::Instance().IDataMgr();
  // The value of mission_cnt is itself JSON kept in a string, so the list is written out first and
  // then serialized a second time as a plain text value.
  const auto push = [&](int photos) {
    const std::string counts = R"([{"mission_cnt_id":"PHOTO","cnt":)" + std::to_string(photos) + "}]";
    state.UpdateIData(Util::JsonSerialize({{"mission_cnt", counts}}));
  };
  push(5);
  MissionService::Instance().Load();
  notices->SetIMissionCntModelList({{"PHOTO", NEVER, 5}});
  EXPECT_EQ(Told(), "写真5枚.") << "what the login has completed";

  KnowCounts();
  EXPECT_FALSE(MissionService::Instance().IsRewardWaiting());
  // 4 + 7 = 11 passes both photo goals at once, and the notices come in the order of the goals.
  Report("PHOTO", 7);
  EXPECT_TRUE(MissionService::Instance().IsRewardWaiting()) << "though the server doesn't know yet";
  EXPECT_EQ(Told(), "写真5枚.写真10枚.");
  Report("PHOTO");
  EXPECT_EQ(Told(), "") << "beyond all goals";
  // The local count stands at 12 by now, so the first push lowers it to 10 and stays silent. The
  // second repeats 10, which equals the goal of mission 2, and that notice comes again.
  push(10);
  EXPECT_EQ(Told(), "") << "a lower count completes nothing";
  push(10);
  EXPECT_EQ(Told(), "写真10枚.") << "the server tells of a completed mission again";

  state.IUserInfo().is_daily_mission_point_max = true;
  Report("LOOK_DAILY");
  EXPECT_EQ(Told(), "") << "the day has no more points";
  // 99 points are one short of the last reward step, so the weekly mission still counts and is
  // told. With 100 the next report is dropped, and the count stays at 1 instead of rising to 2.
  state.IItemMgr().Update(R"([{"item_type":901,"item_id":55,"num":99}])");
  Report("POST_WEEKLY");
  EXPECT_EQ(Told(), "投稿.");
  state.IItemMgr().Update(R"([{"item_type":901,"item_id":55,"num":100}])");
  Report("POST_WEEKLY");
  EXPECT_EQ(notices->GetIMissionCount("POST_WEEKLY"), 1) << "the week has no more rewards";
}

TEST_F(MissionsTest, WaitWhereNothingMayCoverThePage) {
  KnowCounts();
  // Reports made while notices are switched off must be kept for later, not lost.
  notices->_is_enable_notice = false;
  Report("PHOTO");
  Report("LOOK_DAILY");
  EXPECT_EQ(Told(), "");
  // As after a restart.
  const Ref<MissionNoticeManager> next =
      app.LoadTemplate("Prefabs/MissionNoticeManager").Get<MissionNoticeManager>();
  // A second manager takes over what the first one stored. Loading empties the store, which is why
  // the same call further down brings nothing.
  next->LoadPoolList();
  EXPECT_EQ(Told(), "写真5枚.フィギュアをながめよう.");
  next->LoadPoolList();
  EXPECT_EQ(Told(), "");
}

TEST_F(MissionsTest, SpeakTheUsersLanguage) {
  for (const auto language :
       {LocalizationType::Jp, LocalizationType::En, LocalizationType::Fr, LocalizationType::De,
        LocalizationType::Ko, LocalizationType::Zh_TW, LocalizationType::Es}) {
    VekApp::Instance().GetAppSettingData().localization_type = static_cast<int>(language);
    // Puts LOOK_DAILY back to 0; without it the report would complete the mission in the first
    // language only.
    KnowCounts();
    Report("LOOK_DAILY");
    app.Wait(1);
    if (language == LocalizationType::De) {
      EXPECT_EQ(app.TextOf(NOTICE), "Mission geschafft!\nTäglich\nSieh dir 3 Werke von anderen an");
    }
    app.TakePicture("Missions." + LanguageCodes::GetCode(language));
    // Waits until the notice has gone, so that it can't stand in the next language's picture.
    Told();
  }
}

TEST_F(MissionsTest, CountsAreSentOnceWhenAPageEnds) {
  Report("PHOTO");
  Report("PHOTO");
  GoTo("RecordingB");
  EXPECT_EQ(Sent(), "in 0") << "nobody is logged in";
  MissionService::Instance().Load();  // as after a restart
  KnowCounts();
  // 4 from the server and 2 reports still unsent. They carry the count past the goal of 5, yet no
  // notice comes, as nothing new is reported here.
  EXPECT_EQ(notices->GetIMissionCount("PHOTO"), 6) << "the server's and what it doesn't know yet";
  EXPECT_EQ(Told(), "");

  notices->StartTask(UserLogin::Instance().Login());
  WaitForServer(app, "the login", [] { return VekApp::IsLoginGame(); });
  server.Hold(true);
  VekApp::Instance().LoadScene("RecordingA");
  // The first report, PHOTO2, must be under way before more is counted. What comes after it
  // belongs to a second report, and two page changes later nothing has been sent twice.
  WaitForServer(app, "the counts", [&] { return server.Count("mission/add_cnt") == 1; });
  VekApp::Instance().LoadScene("RecordingC");  // overtakes the first change
  app.Wait(1);
  Report("PHOTO");
  Report("OTHER", 3);
  server.Hold(false);
  WaitForServer(app, "the page", [] { return VekApp::GetActiveScene() == "RecordingC"; });
  GoTo("RecordingA");
  GoTo("RecordingB");
  EXPECT_EQ(Sent(), "PHOTO2 OTHER3 PHOTO1 in 2");

  // Killed before the reply, the app sends it again under the same number.
  const auto number = [] {
    const auto report = ReadSavedRecord<std::map<std::string, int>>(MissionService::GetFilePath());
    return report->at("REPORT_NUMBER");
  };
  Report("OTHER");
  const int before = number();
  MissionService::Instance().Load();
  KnowCounts();
  Report("PHOTO");
  EXPECT_EQ(number(), before);
  // The known 4 and the new report make 5 on the device. The reply says 4 and replaces that sum;
  // it isn't added to it.
  server.Answer("mission/add_cnt", {.res = R"({"mission_cnt_dic":[{"Key":"PHOTO","Value":4}]})"});
  GoTo("RecordingA");
  EXPECT_EQ(notices->GetIMissionCount("PHOTO"), 4) << "the server had counted it before";
}

TEST_F(MissionsTest, DamagedFilesHoldNothing) {
  // The JSON breaks off in the middle. Both loaders must take such a file as empty, and counting
  // must go on from there: 4 + 1 reaches the goal of 5.
  for (const char* file : {"mission_work.dat", "MissionNoticeData.dat"})
    platform::Storage::WriteFile(VekPath::GetDataPath(file), R"([{"Key":)");
  MissionService::Instance().Load();
  notices->LoadPoolList();
  KnowCounts();
  EXPECT_EQ(Told(), "");
  Report("PHOTO");
  EXPECT_EQ(Told(), "写真5枚.");
}

TEST_F(MissionsTest, CountersStartAnewAtTheirTime) {
  TimeUtil::SetServerUnixTime(1'714'564'800);  // 2024-05-01 21:00 in Japan
  struct Case {
    const char* reset_time;
    int cnt;
  };
  // A count holds up to and including its reset time: at 21:00:00 the 3 is kept, one second past
  // the reset it is 0. An empty time counts as already over.
  for (const Case& example : {Case{"2024-05-01 21:00:00", 3}, Case{"2024-05-01 20:59:59", 0}, Case{"", 0}}) {
    notices->SetIMissionCntModelList({{"PHOTO", example.reset_time, 3}});
    EXPECT_EQ(notices->GetIMissionCount("PHOTO"), example.cnt) << example.reset_time;
  }
  notices->ResetData();
  EXPECT_EQ(notices->GetIMissionCount("PHOTO"), 0);
}

}  // namespace
}  // namespace tovrik
