// The news: the list in its tabs, the notices' pages, and what is marked as read.
#include "engine/core/Work.h"
#include "engine/ui/Text.h"
#include "src/app/NewsDialog.h"
#include "src/app/NewsReadData.h"
#include "src/core/AppSettingData.h"
#include "tests/app/InSampleWorld.h"

namespace tovrik {
namespace {

// Walks through the news from the title page, in a sample world with a server behind it. The
// helpers turn the list and its tabs into short texts, so that a single comparison covers the
// order, the titles and the marks.
class NewsWalk : public InSampleWorld {
 protected:
  // All is read from the device again.
  void StartAgain() {
    VekApp::Instance().LoadScene("Title");
    app.Wait(0.5f);
    WaitForPage("Title");
    app.Wait(0.5f);
  }
  void OpenNews() {
    app.Tap("Root/Safe/Buttons/News");
    WaitToSee("NewsDialog/Window/List");
  }
  // Pictures come from the server.
  void TakePicture(const std::string& name) {
    // Waiting and finishing work take turns, because a reply that is handled in one round may
    // start the next request, such as the one for a picture.
    for (int i = 0; i < 20; ++i) {
      app.Wait(0.1f);
      FinishWork();
    }
    app.TakePicture(name);
  }
  void Read(int row) {
    app.Tap(rows + "[" + std::to_string(row) + "]/Title");
    // In the full list the newest notice, number 6, stands on top: row 0 is 6, row 1 is 5. This
    // doesn't hold in the other tabs, where rows are left out.
    WaitForNotice(6 - row);
  }
  void WaitForNotice(int id) {
    // The mark is set only when the notice has come, so it serves as the sign that the request is
    // done; the page itself still has to be drawn after that.
    WaitFor("the notice", [&] { return VekApp::Instance().GetNewsReadData().IsRead(id); });
    WaitForWebPage();
  }
  // "*" for what is new.
  std::string Rows() const {
    std::string text;
    for (const SceneObject& row : app.Object("NewsDialog/Window/List/Notices/Viewport/Content").Children())
      text +=
          row.Find("Title")->Get<RichText>()->GetText() + (row.Find("Line/New")->IsActive() ? "*\n" : "\n");
    return text;
  }
  std::string Badges() const {
    std::string tabs;
    // The first letters differ, so one character is enough for a tab: AIEU means that all four
    // have a badge.
    for (const char* tab : {"All", "Important", "Events", "Updates"})
      if (app.IsShown(std::string("NewsDialog/Window/List/Tabs/") + tab + "/Badge")) tabs += tab[0];
    return tabs;
  }
  // The first row answers to this path alone or with [0], later ones need their index.
  const std::string rows = "NewsDialog/Window/List/Notices/Viewport/Content/Notice";
};

TEST_F(NewsWalk, RemembersWhatWasRead) {
  Start();
  OpenNews();
  TakePicture("news");
  EXPECT_EQ(Badges(), "AIEU");
  app.Tap("NewsDialog/Window/List/Tabs/Important");
  TakePicture("news-important");
  EXPECT_EQ(Rows(), "Tovrikへようこそ*\nスタンプの位置がずれる不具合について*\n");
  for (const int row : {0, 1}) {
    app.Tap(rows + "[" + std::to_string(row) + "]/Title");
    // The important tab holds only the notices 6 and 2, so the rule in Read would wait for 5 in
    // the second row.
    WaitForNotice(row == 0 ? 6 : 2);
    if (row == 0) TakePicture("news-notice");
    app.Back();
    EXPECT_TRUE(app.IsShown("NewsDialog/Window/List")) << "the back key leads to the list first";
  }
  // Both important notices are read, so that badge goes. The other tabs still hold unread ones and
  // keep theirs.
  EXPECT_EQ(Badges(), "AEU");
  app.Back();
  app.Step(2);
  EXPECT_FALSE(app.IsShown("NewsDialog"));

  StartAgain();
  OpenNews();
  EXPECT_EQ(Badges(), "AEU");
  // The first title has lost its star although the list was loaded afresh: what was read is kept
  // on the device, not in the list.
  EXPECT_TRUE(Rows().starts_with("Tovrikへようこそ\n灯りの街フォトウィーク*\n")) << Rows();
  app.Tap("NewsDialog/Window/List/AllRead");
  EXPECT_EQ(Badges(), "");
  TakePicture("news-all-read");
  app.Tap("NewsDialog/Window/List/Close");
  app.Step(2);
  EXPECT_FALSE(app.IsShown("NewsDialog"));
}

TEST_F(NewsWalk, SpeaksTheUsersLanguage) {
  Start();
  VekApp::Instance().GetAppSettingData().localization_type = static_cast<int>(LocalizationType::De);
  OpenNews();
  TakePicture("news-german");
  EXPECT_TRUE(Rows().starts_with("Willkommen bei Tovrik*\n")) << Rows();
  Read(1);
  TakePicture("news-german-notice");
}

TEST_F(NewsWalk, LosesNothingThroughFailures) {
  Start();
  // The server answers that path with status 500 for the given number of times and properly after
  // that.
  const auto fail = [&](const char* path, int times) {
    server.GetFaults().Add({{"path", path}, {"status", 500}, {"times", times}});
  };
  const std::string retry = "ErrorDialogCanvas/Window/Buttons/Button2";
  // Four failures bring up the error dialog, and the list loads when it is opened again.
  fail("/api/notice/list", 4);
  fail("/media/posts/news_lotra.jpg", 9);
  app.Tap("Root/Safe/Buttons/News");
  TapWhenSeen("ErrorDialogCanvas/Window/Buttons/Button1");  // to the title
  app.Wait(0.5f);
  WaitForPage("Title");
  app.Wait(0.5f);
  OpenNews();  // once, though the first request was never answered
  EXPECT_FALSE(app.IsShown("NewsDialog[1]"));
  // A picture that can't be loaded takes its banner away and leaves the row; no error dialog comes
  // for it.
  WaitFor("the pictures", [&] { return !app.IsShown(rows + "[3]/Banner"); });

  fail("/api/notice/content", 4);
  app.Tap(rows + "/Title");
  WaitToSee(retry);
  // A notice whose page has failed must stay unread, or its star would vanish before anyone saw
  // the text.
  EXPECT_FALSE(VekApp::Instance().GetNewsReadData().IsRead(6));
  app.Tap(retry);
  WaitFor("the page", [] { return VekApp::Instance().GetNewsReadData().IsRead(6); });
}

TEST_F(NewsWalk, TellsAllWhoWantedItOfItsEnd) {
  Start();
  std::string ended;
  // The second call comes before the first dialog is seen and joins it: one press of the back key
  // ends both, and the callbacks run in the order of the calls.
  for (const char who : {'1', '2'})
    VekApp::Instance().ShowNewsDialog(nullptr, nullptr, [&ended, who] { ended += who; });
  WaitToSee("NewsDialog/Window/List");
  app.Back();
  app.Step(2);
  EXPECT_EQ(ended, "12");
  EXPECT_FALSE(app.IsShown("NewsDialog"));
}

TEST_F(NewsWalk, TabsHoldWhatBelongsThere) {
  Start();
  using Tab = NewsData::NewsTabType;
  NewsData news;
  const auto notice = [](int id, int type) {
    return NewsDataModel{.id = id, .type = type, .release_at = "2024/04/02 12:00:00"};
  };
  // By the cases below, types 1 and 5 belong to the important tab, 2 to events and 3 to updates,
  // while 6 appears under all only.
  news.SetNewsDataModelList({notice(1, 1), notice(2, 3), notice(3, 5), notice(4, 6), notice(5, 2)});
  NewsReadData& read = VekApp::Instance().GetNewsReadData();
  for (const int id : {1, 2, 3}) read.AddReadId(id);
  const struct {
    Tab tab;
    int max;
    std::vector<int> ids;
    bool is_unread;
  } cases[] = {{Tab::TAB_TYPE_ALL, 100, {1, 2, 3, 4, 5}, true},
               {Tab::TAB_TYPE_ALL, 2, {1, 2}, false},
               {Tab::TAB_TYPE_IMPORTANT, 100, {1, 3}, false},
               {Tab::TAB_TYPE_EVENT, 100, {5}, true},
               {Tab::TAB_TYPE_UPDATE, 100, {2}, false}};
  for (const auto& [tab, max, ids, is_unread] : cases) {
    std::vector<int> found;
    for (const NewsDataModel& entry : news.GetNewsDataModelList_byType(tab, max)) found.push_back(entry.id);
    EXPECT_EQ(found, ids);
    EXPECT_EQ(news.UnreadNewsExists_byType(tab, max), is_unread);
  }
  // The release time is written with slashes and the last visit with dashes, so they have to be
  // compared as times. As plain text the slash sorts behind the dash, and even the equal pair
  // would look new. An empty visit means that everything is new.
  for (const auto& [last, is_new] : {std::pair("", true), std::pair("2024-04-02 11:59:59", true),
                                     std::pair("2024-04-02 12:00:00", false)}) {
    read.last_news_acquisition_time_str = last;
    EXPECT_EQ(news.ExistsNewlyNews(), is_new) << last;
  }
  news.MakeReadAll();
  // Only 4 and 5 are added; the numbers that were already read don't appear twice.
  EXPECT_EQ(read.read_id_list, (std::vector{1, 2, 3, 4, 5}));
}

}  // namespace
}  // namespace tovrik
