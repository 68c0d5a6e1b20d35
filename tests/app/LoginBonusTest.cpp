// What leads users back: login bonuses, banners, and what the next level brings.
#include "server/Clock.h"
#include "src/app/Footer.h"
#include "src/content/DownloadManager.h"
#include "src/core/AppSettingData.h"
#include "src/core/Localization.h"
#include "src/core/util/TimeUtil.h"
#include "src/home/HomeBannerView.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/widgets/ScrollSnap.h"
#include "tests/Noon.h"
#include "tests/app/InSampleWorld.h"

namespace tovrik {
namespace {

// Each day here is a fixed offset of the server's clock, while the app goes through its own title
// and home pages as a user would.
class LoginBonusWalk : public InSampleWorld {
 protected:
  // Puts the server's clock at noon of the given day and logs in anew through the title. The
  // offset is set, not added: day 2 is the time until noon plus 172,800 seconds, so calling it
  // twice with one day stays on that day. Noon keeps a slow run away from midnight.
  void LogInOnDay(int day) {
    server::Clock::SetAhead(UntilNoon().count() + day * 24 * 3600);
    VekApp::Instance().LoadScene("Title");
    WaitForPage("Title");
    app.Tap("Root/Start");
    WaitForPage("Home");
  }
  // Icons come from bundles.
  void TakePicture(const std::string& name) {
    app.Wait(1.2f);
    app.TakePicture(name);
  }
  // The whole text of today's card, with the amount after a line break. Callers search in it for a
  // part.
  std::string Reward() const { return app.TextOf("LoginBonusManager/LoginBonusView001/Window/Today"); }
  int Stones() const { return UserData::Instance().IDataMgr().IUserCurrency().TotalCurrency(); }
};

TEST_F(LoginBonusWalk, EachDayBringsItsReward) {
  Open("Home");
  EXPECT_FALSE(app.IsShown("LoginBonusManager")) << "on the first day the tutorial ends with it";
  // Taken before the first bonus, so that the sum after three days can be compared.
  const int stones = Stones();
  // For the second and third day the line break and the amount are enough to tell the cards apart.
  const char* const rewards[] = {"ヴェルモアストーン\n10", "\n2", "\n3"};
  for (int day = 1; day <= 3; ++day) {
    LogInOnDay(day);
    TakePicture("login-bonus-" + std::to_string(day));
    EXPECT_NE(Reward().find(rewards[day - 1]), std::string::npos) << Reward();
    EXPECT_FALSE(app.IsShown("Footer/HomeMenu"));
    if (day == 1) {
      // A look at a later day's reward opens above the card. Back has to close just that, as the
      // tap on the header below still needs the card.
      app.Tap("LoginBonusView001/Window/Calendar/Viewport/Content/Day[6]");
      TakePicture("login-bonus-reward");
      app.Back();
      app.Wait(0.5f);
    }
    app.Tap("LoginBonusView001/Window/Header");  // anywhere
    TakePicture("login-bonus-second-" + std::to_string(day));
    app.Back();
    // Closing is animated, so the loop waits for the cards to go before it expects the footer
    // back.
    WaitFor("the cards to go", [&] { return !app.IsShown("LoginBonusManager"); });
    app.Wait(1);
    EXPECT_TRUE(app.IsShown("Footer/HomeMenu"));
  }
  // Of the three rewards the first alone is paid in this currency, hence 10 and not 10 + 2 + 3.
  EXPECT_EQ(Stones(), stones + 10);
  LogInOnDay(3);
  EXPECT_FALSE(app.IsShown("LoginBonusManager")) << "once a day";

  app.Tap("Footer/HomeMenu/Tabs/Menu");
  app.Wait(0.5f);
  app.Tap("Menu1/Places/LoginBonus");
  WaitToSee("LoginBonusCheckManager/List");
  TakePicture("login-bonus-check");
  EXPECT_TRUE(app.TextOf("LoginBonusCheckManager/List/List").starts_with("ようこそボーナス"));
  app.Tap("LoginBonusCheckManager/List/List/Viewport/Content/LoginBonus");
  TakePicture("login-bonus-check-calendar");
  const std::string days = "LoginBonusCheckManager/Calendar/Days/Viewport/Content/Day";
  // The border between past and future lies between these two: Day[2] is taken, Day[3] is the one
  // to come.
  EXPECT_TRUE(app.IsShown(days + "[2]/Got"));
  EXPECT_FALSE(app.IsShown(days + "[3]/Got"));
  EXPECT_TRUE(app.IsShown(days + "[3]/Next"));
  app.Back();
  EXPECT_TRUE(app.IsShown("LoginBonusCheckManager/List"));
  app.Back();
  // Changed while the list is closing. The list opened next must take its texts in the new
  // language.
  VekApp::Instance().GetAppSettingData().localization_type = static_cast<int>(LocalizationType::En);
  app.Tap("Menu1/Places/LoginBonus");  // while it still goes
  app.Wait(0.5f);
  EXPECT_TRUE(app.TextOf("LoginBonusCheckManager/List/List").starts_with("Welcome bonus"));
  app.Back();
  app.Wait(0.5f);
  EXPECT_FALSE(app.IsShown("LoginBonusCheckManager"));
}

TEST_F(LoginBonusWalk, WaitsOnTheDeviceUntilItIsSeen) {
  constexpr const char* CARDS = "LoginBonusManager";
  Open("Home");
  // LogInOnDay would run straight through to the home page. Here the way is interrupted after the
  // login, so the steps are done one by one.
  server::Clock::SetAhead(UntilNoon().count() + 24 * 3600);
  VekApp::Instance().LoadScene("Title");
  WaitForPage("Title");
  DownloadManager::Instance().DownloadTableDataClear();  // as if the day had brought new ones
  app.Tap("Root/Start");
  // Refusing the download leads back to the title after the server has already handed out the
  // bonus. The second start must find it on the device.
  TapWhenSeen("ConfirmDialog/Window/Buttons/Cancel");
  WaitForPage("Title");
  app.Tap("Root/Start");
  TapWhenSeen("ConfirmDialog/Window/Buttons/OK");
  WaitForPage("Home");
  EXPECT_TRUE(app.IsShown(CARDS)) << "the server had told of it at the login before";

  LogInOnDay(2);
  EXPECT_NE(Reward().find("\n2"), std::string::npos) << "that of yesterday is over";
  UserData& user = UserData::Instance();
  // Puts a reply without bonuses in place of the real one and lets KeepLoginBonus fill it.
  // Whatever is counted therefore comes from the device.
  const auto count_kept = [&user](const std::string& user_hash) {
    *user._userRegisterResponse = {.user_hash = user_hash};
    user.KeepLoginBonus();
    return user._userRegisterResponse->login_bonus_data.size();
  };
  // A copy, because count_kept overwrites the reply that holds it.
  const std::string user_hash = user._userRegisterResponse->user_hash;
  // Asking for another account finds nothing and must not discard what is kept: the next line
  // still finds both.
  EXPECT_EQ(count_kept("another account"), 0u);
  EXPECT_EQ(count_kept(user_hash), 2u);
  // One day is 86,400 seconds. The same account then gets nothing, as the bonuses belong to the
  // day they were given.
  TimeUtil::SetServerUnixTime(TimeUtil::_serverUnixTime + 24 * 3600);
  EXPECT_EQ(count_kept(user_hash), 0u) << "on another day";

  // Two cards are waiting, and each Back closes one.
  for (int i = 0; i < 2; ++i) {
    app.Back();
    app.Wait(1);
  }
  EXPECT_FALSE(app.IsShown(CARDS));
  LogInOnDay(2);
  EXPECT_FALSE(app.IsShown(CARDS)) << "once";
}

TEST_F(LoginBonusWalk, TheNextLevelTellsItsRewards) {
  Open("Home");
  app.Tap("Layer/Safe/User");
  TapWhenSeen("HomeSNSView/Safe/Body/Header/User/Buttons/Profile");
  TapWhenSeen("MyProfile/Window/Level/Rewards");
  TakePicture("next-level");
  EXPECT_NE(app.TextOf("LvupRewardDialogViewWithCanvas").find("×200"), std::string::npos);
  // The reward's details open above the dialog, so the first Back closes them and the second the
  // dialog itself.
  app.Tap("LvupRewardDialogViewWithCanvas/Window/List/Viewport/Content/Reward/Icon");
  app.Wait(0.5f);
  app.Back();
  app.Wait(0.5f);
  app.Back();
  app.Wait(0.5f);
  EXPECT_FALSE(app.IsShown("LvupRewardDialogViewWithCanvas"));

  // Changed in the app's own data, to a level with no next one in the table. The dialog then shows
  // NoReward in place of a list.
  UserData::Instance().IDataMgr().IUser().lv = 1000;
  app.Tap("MyProfile/Window/Level/Rewards");
  TakePicture("no-next-level");
  EXPECT_TRUE(app.IsShown("LvupRewardDialogViewWithCanvas/Window/NoReward"));
}

// The contest's tab is the home page's.
struct Home : HomeBannerView::IHomeBannerView {
  // Keeps the last call, so that a tap on a banner can be checked without a home page.
  void ChangeMode(int mode, int mode_category) override { mode_shown = {mode, mode_category}; }
  std::pair<int, int> mode_shown;
};

TEST_F(LoginBonusWalk, BannersTurnByThemselves) {
  // Any page with a Layer/Safe will do as a place for the banners. Home stands in for their real
  // owner.
  Open("exchange");
  Home home;
  auto& banners = Resources::Load<Template>("UI/Home/HomeBannerView")
                      ->Instantiate<HomeBannerView>(app.Object("Layer/Safe"));
  banners.Owner().Rect().SetAnchoredPosition({0, -180});
  // Counts the active dots alone, since dots left inactive still are children.
  const auto dots = [&] {
    int count = 0;
    for (const SceneObject& dot : banners.Find("Dots")->Children()) count += dot.IsActiveSelf();
    return count;
  };
  const auto shown = [&] { return banners._scroll_snap->CurrentIndex(); };
  // By their priorities 4, 1 and 3 come last to first; the table doesn't know 99.
  banners.Startup({{4, ""}, {1, "2099/12/31 23:59:59"}, {99, ""}, {3, ""}}, home);
  app.Wait(1);
  app.TakePicture("banners-three");
  // Four banners were passed, but 99 is dropped, which leaves three dots.
  EXPECT_EQ(dots(), 3);
  EXPECT_TRUE(app.IsShown("HomeBannerView/Next"));
  EXPECT_EQ(shown(), 0);
  // After one second the first banner still stood there; 3.5 seconds after the start the second
  // has come without a touch.
  app.Wait(2.5f);
  EXPECT_EQ(shown(), 1);
  app.Tap("HomeBannerView/Next");
  app.Wait(1);
  EXPECT_EQ(shown(), 2);
  app.Tap("HomeBannerView/Snap");
  EXPECT_EQ(home.mode_shown, std::pair(1, -1)) << "the list of contests";
  // The argument is a step and not a position: from index 2, two back is 0.
  banners.ChangeIndex(-2);
  app.Wait(0.5f);
  EXPECT_EQ(shown(), 0);

  // Starting again replaces the earlier banners. A single one has nowhere to turn to, so the arrow
  // goes too.
  banners.Startup({{1, ""}}, home);
  app.Wait(1);
  app.TakePicture("banners-one");
  EXPECT_EQ(dots(), 1);
  EXPECT_FALSE(app.IsShown("HomeBannerView/Next"));
}

}  // namespace
}  // namespace tovrik
