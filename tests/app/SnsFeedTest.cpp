// The feed of posts under a hashtag.
#include "engine/core/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "src/social/SNSSpriteHolder.h"
#include "src/social/uncalled/SNSHashTag.h"
#include "src/social/uncalled/SNSMain.h"
#include "src/ui/uncalled/ClickableLinkText.h"
#include "tests/app/InSampleWorld.h"

namespace tovrik {
namespace {

// Compares the finished markup character by character, so a change of colour, order or spacing in
// the links has to be made here as well.
TEST(HashTags, BecomeLinks) {
  // The link always shows the usual sign and ends with a plain space, whatever sign and ending the
  // text had. The target is the tag without its sign.
  const auto link = [](const std::string& tag) {
    return "<color=#ff00ff><link=\"" + tag + "\">#" + tag + " </link></color>";
  };
  // A tag ends at a space of any width, a line break or the next sign, and the space or break is
  // taken into the link. A full-width sign counts only if the text has a usual one somewhere: the
  // same ＃ねこ stays plain without it and becomes a link with it. Of two signs in a row one is
  // dropped.
  const std::vector<std::pair<std::string, std::string>> cases = {
      {"no tag, # alone", "no tag, # alone"},
      {"a #cat b", "a " + link("cat") + "b"},
      {"#a#b c", link("a") + link("b") + "c"},
      {"＃ねこ　と #いぬ\nです",
       link("ねこ") + "と " + link("いぬ") + "です"},  // full-width space, line break
      {"thin\u2009space: #x\u2009y", "thin\u2009space: " + link("x") + "y"},
      {"at the end #cat", "at the end " + link("cat")},
      {"at the end ＃ねこ", "at the end ＃ねこ"},
      {"# and ＃ねこ", "# and " + link("ねこ")},  // a usual sign is somewhere
      {"##cat b", link("cat") + "b"},
      {"#cat<<i></i>3 b", "<color=#ff00ff><link=\"cat\">#cat<<i></i>3 </link></color>b"},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(SNSHashTag::MakeTweetLinkText(text), expected);

  std::string many;
  // One tag more than is handled: the result has the length of exactly 1001 links, so the last tag
  // and the rest behind it are left out.
  for (int i = 0; i < 1002; ++i) many += "#t ";
  const std::string links = SNSHashTag::MakeTweetLinkText(many + "rest");
  EXPECT_EQ(links.size(), 1001 * link("t").size());

  // Whatever people type around a tag has to go: either kind of sign, spaces of both widths, a
  // line break, and also a space between the sign and the word.
  for (const char* typed : {"ねこ", "#ねこ", "　＃ねこ ", " # ねこ\n"})
    EXPECT_EQ(SNSHashTag::Bare(typed), "ねこ") << typed;
}

// Stands in for a picture and counts its releases. The counter is shared by all instances, so a
// test has to set it to 0 first.
struct CountedImage : IImageData {
  void Init(std::shared_ptr<Texture>) override {}
  void Release() override { ++released; }
  inline static int released = 0;
};

TEST(SNSSpriteHolder, KeepsWhatWasUsedLast) {
  CountedImage::released = 0;
  SNSSpriteHolder<CountedImage> holder;
  // Exactly as many as the holder keeps. Asking for 0 afterwards counts as use, so the next new
  // picture pushes out 1, which has then been unused the longest.
  for (int i = 0; i < 70; ++i) holder.SetImage(std::to_string(i), nullptr);
  EXPECT_TRUE(holder.GetImage("0"));
  holder.SetImage("new", nullptr);
  EXPECT_TRUE(holder.GetImage("0"));
  EXPECT_FALSE(holder.GetImage("1"));
  EXPECT_EQ(CountedImage::released, 0) << "a screen may still show it";
  holder.RemoveImage("0");
  // Removing a name that is already gone must do nothing.
  holder.RemoveImage("0");
  EXPECT_FALSE(holder.GetImage("0"));
  holder.Release();
  // When 0 was removed the holder had 70 pictures: 0, new and 2 to 69. The count matches these, so
  // the second removal added nothing.
  EXPECT_EQ(CountedImage::released, 70);
  EXPECT_FALSE(holder.GetImage("new"));
}

// The page around the feed: it starts the feed and notes what the feed reports, in order, so that
// a test can compare the whole course as one text.
class SnsFeedPage : public PageBase, public SNSMain::ISNSMain {
 public:
  void StartFrame() override {
    PageBase::StartFrame();
    // The feed has to know whom to report to before it starts to show anything.
    _feed->Init(*this);
    _feed->StartShow();
    VekApp::Instance().FadeInScene();
  }
  void OnClose() override { _log += "close "; }
  void OnSelectTweet() override { _log += "post "; }
  void OnCloseTweet() override { _log += "back "; }

  Ref<SNSMain> _feed;
  std::string _log;

  ENGINE_DESCRIBE(SnsFeedPage, PageBase, _feed)
};
ENGINE_COMPONENT(SnsFeedPage)

class SnsFeed : public InSampleWorld {
 protected:
  void OpenFeed() {
    Open("sns_feed");
    WaitForPage();
  }
  void WaitForPage() {
    // Both are needed: the loading sign may be hidden while the feed itself is still at work.
    WaitFor("the posts", [&] { return !app.IsShown("Safe/Loading") && Feed().IsLoadingEnd(); });
  }
  // One by one they come into memory.
  void WaitForPictures(size_t missing) {
    // The caller says how many pictures will never come. The number is added on the left because
    // the sizes are unsigned, and a difference could wrap round below zero.
    WaitFor("the pictures", [&] { return Pictures() + missing == Posts().size(); });
  }
  // The first drag of a list never asks for more.
  void DragOnce() { app.Drag("Safe/List", {0, 30}); }
  // Looked up anew at each call, since loading the scene again replaces the feed and a kept
  // reference would point to the old one.
  SNSMain& Feed() const { return app.Get<SNSMain>("SNSMain"); }
  std::vector<Ref<SceneObject>> Posts() const {
    std::vector<Ref<SceneObject>> posts;
    // Filtered posts stay in the list as inactive objects, so only the active ones count.
    for (SceneObject& post : app.Object("Safe/List/Viewport/Content").Children())
      if (post.IsActive()) posts.emplace_back(post);
    return posts;
  }
  // The posts in view whose pictures are there.
  size_t Pictures() const {
    return static_cast<size_t>(std::ranges::count_if(
        Posts(), [](const auto& post) { return post->template Get<Image>()->GetSprite() != nullptr; }));
  }
  float ListHeight() const { return app.Object("Safe/List/Viewport/Content").Rect().Height(); }
  int64_t Asked(const char* end_point) {
    const boost::json::object counts = server.GetFaults().Counts();
    const boost::json::value* count = counts.if_contains(std::string("/api/") + end_point);
    // An address that was never asked for has no entry, which means 0.
    return count ? count->to_number<int64_t>() : 0;
  }
  void PullEnd() {
    // Position 0 is the lower end of the list and 1 the upper one. Only a drag beyond the end asks
    // for the next page, so the list is put there first and given two steps to settle.
    app.Get<ScrollView>("Safe/List").SetNormalizedPosition(Axis::Vertical, 0);
    app.Step(2);
    app.Drag("Safe/List", {0, 200});
  }
  void TapAndWait(const std::string& path) {
    app.Tap(path);
    app.Wait(0.5f);
  }
  void Search(const std::string& typed) {
    app.Tap("Search/Field");
    app.Type(typed);
    app.Tap("Search/Change");
    WaitForPage();
  }
  void TapLink(ClickableLinkText& text, const std::string& link) {
    // Where the link ends up depends on the line breaks, so a grid of points 8 pixels apart is
    // tried around the middle of the text. FAIL ends only this helper, and the test goes on after
    // it.
    const Vec2 middle = app.PixelsAt(text);
    for (float y = -200; y < 200; y += 8)
      for (float x = -300; x < 300; x += 8)
        if (text.LinkAt(middle + Vec2(x, y)) == link)
          return app.Tap(Spot::Pixels(middle.x + x, middle.y + y));
    FAIL() << "there is no link " << link;
  }
  std::filesystem::path Cache() const { return VekPath::GetTemporaryDirPath() + "/sns"; }
};

TEST_F(SnsFeed, IsSearchedReadAndReported) {
  OpenFeed();
  WaitForPictures(1);  // one address is wrong
  app.TakePicture("sns-feed");

  DragOnce();
  const float first_page = ListHeight();
  PullEnd();
  WaitForPage();
  EXPECT_GT(ListHeight(), first_page);
  EXPECT_EQ(Asked("sns/get_data"), 2);
  app.TakePicture("sns-feed-second-page");

  // Just below the top, so that the list has a place to lose when a network is switched off and
  // on.
  app.Get<ScrollView>("Safe/List").SetNormalizedPosition(Axis::Vertical, 0.9f);
  app.Step();
  const float both = ListHeight();
  const float place = app.Object("Safe/List/Viewport/Content").Rect().AnchoredPosition().y;
  // Switching a network works on posts already loaded: the list gets shorter and comes back with
  // the same height and place, and the number of requests stays at 2.
  app.Tap("Networks/Twitter");
  EXPECT_LT(ListHeight(), both);
  app.Tap("Networks/Twitter");
  EXPECT_EQ(ListHeight(), both);
  EXPECT_EQ(app.Object("Safe/List/Viewport/Content").Rect().AnchoredPosition().y, place);
  EXPECT_EQ(Asked("sns/get_data"), 2);

  // Typed with a full-width sign and space, which have to be removed before the search to find the
  // three posts.
  Search("＃キットスーネ　");
  WaitForPictures(0);
  app.TakePicture("sns-feed-search");
  EXPECT_EQ(Posts().size(), 3u);
  EXPECT_FALSE(app.IsShown("Search/Change"));
  TapAndWait("Search/Clear");
  WaitForPage();
  EXPECT_GT(Posts().size(), 3u);

  TapAndWait("Search/Tags");
  app.TakePicture("sns-feed-categories");
  TapAndWait("Category1/Scroll View/Viewport/Content/obj2");
  app.Tap("Category2/Scroll View/Viewport/Content/obj1/checkBox");
  // Only one tag can be chosen, so ticking the third takes the mark from the first. The search
  // field then shows the chosen tag.
  app.Tap("Category2/Scroll View/Viewport/Content/obj3/checkBox");
  app.TakePicture("sns-feed-tags");
  EXPECT_FALSE(app.IsShown("Category2/Scroll View/Viewport/Content/obj1/checkBox/Box/Mark"));
  TapAndWait("Category2/SearchButton");
  WaitForPage();
  EXPECT_EQ(app.Get<InputField>("Search/Field").GetText(), "月夜の社");

  TapAndWait("Search/Clear");
  WaitForPage();

  app.Tap("Safe/List/Viewport/Content/obj1");
  const std::string window = "SNSDialogView/DialogWindow/";
  // The neighbours to the left and right are loaded too, so that a flick has something to show at
  // once.
  WaitFor("its pictures", [&] {
    return app.Get<Image>(window + "flickObject/Image").GetSprite() &&
           app.Get<Image>(window + "flickObject/ImageLeft").GetSprite() &&
           app.Get<Image>(window + "flickObject/ImageRight").GetSprite();
  });
  app.TakePicture("sns-feed-post");
  const auto picture = [&] { return app.Get<Image>(window + "flickObject/Image").GetSprite(); };
  const auto first = picture();
  std::string pages;
  // To the left means onwards, and the pages form a ring: 2, 3, then 1 again, and one flick back
  // from there leads to 3.
  for (const float way : {-150.0f, -150.0f, -150.0f, 150.0f}) {
    app.Flick(window + "flickObject", {way, 0});
    app.Step(10);
    pages += app.TextOf(window + "MediaPageText") + " ";
  }
  EXPECT_EQ(pages, "2/3 3/3 1/3 3/3 ");
  EXPECT_NE(picture(), first);
  app.TakePicture("sns-feed-post-last");

  app.Tap(window + "Report");
  app.Wait(0.5f);
  app.Tap("SNSReportDialog/Window/Scroll View/Viewport/Content/obj2/checkBox");
  app.TakePicture("sns-feed-report");
  // Four failures are enough for the app to give up and show an error. They are used up by then,
  // so trying again succeeds.
  server.GetFaults().Add({{"path", "/api/sns/report"}, {"status", 500}, {"times", 4}});
  app.Tap("SNSReportDialog/Window/OK");
  WaitToSee("ErrorDialogCanvas");
  EXPECT_TRUE(app.IsShown(window + "Report")) << "it hasn't been reported yet";
  app.Tap("ErrorDialogCanvas/Window/Buttons/Button2");  // try again
  WaitToSee(window + "Reported");
  app.TakePicture("sns-feed-reported");

  // A tag in the text of a post closes the post and searches the feed, with the same three posts
  // as when it was typed.
  TapLink(app.Get<ClickableLinkText>(window + "Scroll View/Viewport/Content/Text"), "キットスーネ");
  app.Wait(0.5f);
  WaitForPage();
  EXPECT_FALSE(app.IsShown("SNSDialogView"));
  EXPECT_EQ(Posts().size(), 3u);
  TapAndWait("TitleBar/Back");
  EXPECT_FALSE(app.IsShown("SNSMain"));
  // The post was closed by its link and the feed by the title bar, and each was reported once.
  EXPECT_EQ(app.Get<SnsFeedPage>("Page")._log, "post back close ");
}

TEST_F(SnsFeed, AsksForMoreOnlyNowAndThen) {
  OpenFeed();
  EXPECT_EQ(Asked("sns/get_data"), 1);
  DragOnce();
  const auto pull_start = [&] {
    app.Drag("Safe/List", {0, -200});
    app.Wait(1);
    WaitForPage();
  };
  const auto now = platform::DeviceClock::Now();
  // The clock stands still from here on, so the time between two requests is exactly what the test
  // sets.
  platform::DeviceClock::Set(now);
  pull_start();
  EXPECT_EQ(Asked("sns/get_data"), 2);
  pull_start();
  EXPECT_EQ(Asked("sns/get_data"), 2) << "just refreshed";
  // Six seconds after the last refresh is long enough for another one, while no time at all was
  // not.
  platform::DeviceClock::Set(now + std::chrono::seconds(6));
  pull_start();
  EXPECT_EQ(Asked("sns/get_data"), 3);
  PullEnd();
  WaitForPage();
  app.Get<ScrollView>("Safe/List").SetNormalizedPosition(Axis::Vertical, 1);
  app.Step(2);
  platform::DeviceClock::Set(now + std::chrono::seconds(12));
  pull_start();
  // Two more than before: one for the page at the end and one for the refresh at the top.
  EXPECT_EQ(Asked("sns/get_data"), 5);
  platform::DeviceClock::Set({});

  // The last page brings nothing new.
  for (int i = 0; i < 4; ++i) {
    // Four pulls bring the count from 5 to only 8, so not every pull leads to a request.
    PullEnd();
    WaitForPage();
  }
  const int64_t asked = Asked("sns/get_data");
  EXPECT_EQ(asked, 8) << "the second page is known, the third isn't";
  PullEnd();
  WaitForPage();
  EXPECT_EQ(Asked("sns/get_data"), asked) << "the end hasn't moved";
}

TEST_F(SnsFeed, GoesOnWithoutBrokenPictures) {
  server.GetFaults().Add({{"path", "/media/posts/18/"}, {"text", "no picture"}});
  OpenFeed();
  // One more than in the other tests: besides the wrong address, this post gets text where a
  // picture should be. The post itself stays in the list.
  WaitForPictures(2);
  // The server leaves out what has no picture, once it knows.
  Search("ジオラマ");
  EXPECT_EQ(Posts().size(), 2u);
}

TEST_F(SnsFeed, KeepsPicturesThatAreInUse) {
  namespace fs = std::filesystem;
  OpenFeed();
  // Sets a file's age to three days by the clock of the device. The time has to be converted, as
  // files use a clock of their own.
  const auto age = [](const fs::path& path) {
    fs::last_write_time(
        path, std::chrono::file_clock::from_sys(platform::DeviceClock::Now() - std::chrono::hours(72)));
  };
  const fs::path used = Cache() / "17_gran_sword.jpg";
  // One file for each reason to stay or go: old and unused goes, empty goes even though it is new,
  // and recent stays.
  const fs::path old = Cache() / "1_old.jpg", empty = Cache() / "1_empty.jpg", recent = Cache() / "1_new.jpg";
  for (const fs::path& path : {old, empty, recent})
    platform::Storage::WriteFile(path, path == empty ? "" : "x");
  age(used);
  age(old);
  // Opening the feed again uses the old picture from the cache, and this use is what has to save
  // it from the clean-up.
  VekApp::Instance().LoadScene("sns_feed");
  app.Wait(1);
  WaitForPage();
  WaitForPictures(1);  // the used one too
  // Started while the feed is open, the clean-up has to wait. It isn't started again below, but
  // goes on by itself once the feed is released.
  SNSMain::StartDeleteCacheFileCoroutine();
  app.Step(60);
  EXPECT_TRUE(fs::exists(old)) << "not while a feed is open";
  // The order counts: the feed is told first that it will end, then its loading runs out, and only
  // then is it released.
  Feed().WillDestory();
  WaitFor("the end of loading", [&] { return Feed().IsLoadingEnd(); });
  Feed().Release();
  app.Step(60);
  EXPECT_TRUE(fs::exists(used));
  EXPECT_TRUE(fs::exists(recent));
  EXPECT_FALSE(fs::exists(old));
  EXPECT_FALSE(fs::exists(empty));
}

}  // namespace
}  // namespace tovrik
