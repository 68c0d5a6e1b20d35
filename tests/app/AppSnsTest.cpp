// The app's own social network: the feed, a post's page, and the calls behind them.
#include "engine/graphics/Renderer.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/video/MovieWriter.h"
#include "src/core/AppSettingData.h"
#include "src/core/util/UtilHash.h"
#include "src/figure/Screenshot.h"
#include "src/social/DeleteDoneObject.h"
#include "src/social/uncalled/HorizontalAppSNSObject.h"
#include "tests/app/SampleAlbum.h"
#include "tests/app/SocialStage.h"

namespace tovrik {

namespace {

using namespace AppSNS;

constexpr const char* LIST = "AppSNSView/List";
const std::string POSTS = "AppSNSView/List/Viewport/Content";

// The feed as a user sees it: Shown() reads the cells from the screen, and PullEnd() makes the
// gesture that asks for the next page.
class AppSnsFeed : public SocialStage {
 protected:
  // What is in view, by the number of nices, which is that of the post.
  std::string Shown() const {
    std::vector<std::pair<float, std::string>> cells;
    for (SceneObject& cell : app.Object(POSTS).Children()) {
      // Cells that are switched off can remain in the list and must not be read.
      if (!cell.IsActive()) continue;
      const Vec2 place = cell.Rect().AnchoredPosition();
      // The user's own posts have their number in another place, as one can't give oneself a nice.
      const bool is_own = cell.Find("actionInvalid")->IsActive();
      // Sorts by row and then by column, as one reads. A cell at x 360, y -400 gets 4360, after
      // the one at x 0 with 4000 and before the next row. This holds while x stays below ten times
      // the height of a row.
      cells.emplace_back(-place.y * 10 + place.x,
                         cell.Find(is_own ? "actionInvalid/_actionNumText" : "action/_actionNumText")
                             ->Get<Text>()
                             ->GetText());
    }
    std::ranges::sort(cells);
    std::string shown;
    for (const auto& [place, number] : cells) shown += number + " ";
    return shown;
  }
  void PullEnd() {
    // The list has to be at its end first; only a pull beyond that asks for more.
    app.Get<ScrollView>(LIST).SetNormalizedPosition(Axis::Vertical, 0);
    app.Step(2);
    app.Drag(LIST, {0, 200});
    app.Wait(0.5f);
  }
};

TEST_F(AppSnsFeed, IsReadPageByPage) {
  OpenStage();
  UserData::Instance().IDataMgr().IAppSNSBlockMgr().SetBlockStatus({.user_id = 66}, true);
  // The replies to one call are given in the order of these lines. This page has a post of the
  // user's own, a movie, one by the blocked user 66 and one with is_mute.
  Answer("get_data", PageOf({Post(8, OwnId()), With(Post(9), "is_movie", true), Post(10, 66),
                             With(Post(3), "is_mute", true), Post(7), Post(6), Post(5), Post(4)}));
  // Post 7 comes a second time, post 1 is by the blocked user, and the flag says that the list
  // ends here.
  Answer("get_data", PageOf({Post(7), Post(2), Post(1, 66)}, true));
  Answer("get_data", PageOf({Post(12), Post(11)}));
  Page()._feed->EnableMultiColnumMode(true);
  Page()._feed->Search({.SearchType = SearchType::Keyword, .Keyword = "neko"});
  WaitForPages(1);
  app.Wait(4);  // until the notice of a mission has gone
  app.TakePicture("sns-feed-grid");
  // Post 3, the one with is_mute, leads; the others follow from new to old, whatever their order
  // in the reply. Post 10 is missing because its user is blocked.
  EXPECT_EQ(Shown(), "3 9 8 7 6 5 4 ");
  EXPECT_EQ(Asked("get_data")["keyword"], "neko");
  // There is nothing in the list yet, which the first request tells with -1.
  EXPECT_EQ(Asked("get_data")["head_man_id"], -1);

  app.Drag(LIST, {0, 30});  // the first of a list never asks for more
  PullEnd();
  WaitForPages(2);
  EXPECT_EQ(Asked("get_data")["head_man_id"], 10) << "also what a blocked user has posted";
  EXPECT_EQ(Asked("get_data")["last_man_id"], 3);
  EXPECT_EQ(Asked("get_data")["search_param"], "next");
  // Of the second page only post 2 is new: 7 is already there and 1 is blocked.
  EXPECT_EQ(Shown(), "3 9 8 7 6 5 4 2 ");
  PullEnd();
  EXPECT_EQ(game.Count("app_sns/get_data"), 2u) << "there was no more";

  // Pulling down at the top asks for newer posts, which go in front of 9 but behind post 3.
  app.Drag(LIST, {0, -600});
  WaitForPages(3);
  EXPECT_TRUE(Asked("get_data")["is_up_scroll"].as_bool());
  EXPECT_EQ(Shown(), "3 12 11 9 8 7 6 5 4 2 ");
  app.Drag(LIST, {0, -600});
  app.Wait(1);
  EXPECT_EQ(game.Count("app_sns/get_data"), 3u) << "just refreshed";

  Page()._feed->EnableMultiColnumMode(false);
  app.Wait(0.5f);
  app.TakePicture("sns-feed-list");

  // The search starts over and gets the last reply, 12 and 11, once more. The next page must then
  // go on from 11 and not from the 3 or 2 of the former list.
  Page()._feed->ReSearch();
  WaitForPages(4);
  PullEnd();
  WaitForPages(5);
  EXPECT_EQ(Asked("get_data")["last_man_id"], 11) << "of what the list shows by now";
}

TEST_F(AppSnsFeed, DropsWhatBelongsToAnEarlierSearch) {
  OpenStage();
  Answer("get_data", PageOf({Post(1), Post(2)}));
  Answer("get_data", PageOf({With(Post(4), "action_num", 5), With(Post(3), "action_num", 9), Post(5)}));
  Page()._feed->EnableMultiColnumMode(true);
  Page()._feed->Search({.SearchType = SearchType::Keyword, .Keyword = "a"});
  // The second search starts before the first has its answer. That answer still arrives, but must
  // neither be shown nor count as a page.
  Page()._feed->Search(
      {.SearchType = SearchType::ActionRanking, .ActionRankingType = ActionRankingType::ALL});
  WaitForPages(1);
  WaitFor("both replies", [&] { return game.Count("app_sns/get_data") == 2; });
  // A ranking goes by nices, not by age: post 3 has 9, posts 4 and 5 have 5 each.
  EXPECT_EQ(Shown(), "9 5 5 ");
  EXPECT_EQ(Page()._pages, 1);
}

TEST_F(AppSnsFeed, TakesPostsBack) {
  OpenStage();
  Answer("get_data", PageOf({Post(1, OwnId()), Post(2, OwnId())}));
  Answer("get_data", PageOf({Post(1, OwnId())}));
  // The reply names the photos whose posts were withdrawn. The first name would lead out of the
  // album's folder, and the file there has to stay as it is.
  Answer("revoke", {{"is_success", true}, {"revoke_list", {"../photo", "photo"}}});
  PhotographingData photo;
  photo.file_name = "photo";
  photo.is_uploaded_sns = true;
  ASSERT_TRUE(Screenshot::CreateAndSavePhotoDataFile(photo));
  const std::string outside = Screenshot::GetPhotographingDataFilePath("../photo");
  platform::Storage::WriteFile(outside, "{}");

  AppSNSView& feed = *Page()._feed;
  feed.EnableMultiColnumMode(true);
  feed.Search({.SearchType = SearchType::UserId, .SearchUserId = OwnId()});
  WaitForPages(1);
  feed.EnableRevokeMode(true);
  // The newest post comes first, so obj1 is post 2.
  app.Tap(POSTS + "/obj1");
  EXPECT_TRUE(feed.IsExistRevokeSelect());
  app.TakePicture("sns-feed-withdraw");
  feed.RevokeSelectedData();
  app.Wait(0.5f);
  app.TakePicture("sns-feed-withdraw-question");
  app.Tap("SimpleDialog/Window/Buttons/OK");
  // After the withdrawal the feed loads itself again, and the second reply has only post 1.
  WaitForPages(2);
  EXPECT_EQ(serialize(Asked("revoke")["data_man_id_list"]), "[2]");
  EXPECT_EQ(Shown(), "1 ");
  EXPECT_FALSE(feed.IsRevokeMode());
  // The photo is no longer marked as posted.
  EXPECT_FALSE(Screenshot::ReadPhotographingData("photo")->is_uploaded_sns);
  EXPECT_EQ(platform::Storage::ReadFile(outside), "{}") << "no photo of the album";
}

TEST_F(AppSnsFeed, ShowsContests) {
  OpenStage();
  const auto entry = [](int64_t man_id, int rank, int points) {
    boost::json::object record = Post(man_id, 1000 + static_cast<int>(man_id));
    // The entries of a contest come without these fields, so reading them must not depend on any
    // of them.
    for (const char* field : {"is_movie", "action_num", "action", "reaction_num"}) record.erase(field);
    record["rank"] = rank;
    record["ranking_point"] = points;
    return record;
  };
  const boost::json::object reply = {
      {"contest_data_list", {entry(1, 2, 1234), entry(2, 1, 5678), entry(3, 3, 9)}}};
  Answer("get_data", reply);
  AppSNSView& feed = *Page()._feed;
  feed.EnableMultiColnumMode(true);
  feed.Search({.SearchType = SearchType::ContestALL, .ContestId = 4});
  WaitForPages(1);
  app.Wait(4);  // until the notice of a mission has gone
  // In the list of entries the first of the reply stays first, although its rank is 2.
  EXPECT_EQ(app.TextOf(POSTS + "/obj1/Contest/_rankingPointText"), "1,234票");
  app.TakePicture("sns-contest-entries");

  feed.EnableMultiColnumMode(false);
  feed.Search({.SearchType = SearchType::ContestResultRanking1, .ContestId = 4});
  WaitForPages(2);
  app.Wait(0.5f);
  // The results are ordered by rank, so entry 2 leads now, out of the same reply.
  EXPECT_EQ(app.TextOf(POSTS + "/obj1/Image/Contest/_rankText"), "1位");
  app.TakePicture("sns-contest-results");
  app.Tap(POSTS + "/obj1/userInfo/_userIcon");
  EXPECT_EQ(Page()._log, "user こはる ");
}

// ---- A post -----------------------------------------------------------------------------------

class AppSnsPost : public SocialStage {
 protected:
  // Brings the post into the feed as the only one and opens it by a tap. It counts the pages from
  // where they stand, so a test can call it more than once.
  void OpenPost(const boost::json::object& post) {
    const int pages = Page()._pages;
    Answer("get_data", PageOf({post}));
    Page()._feed->Search({.SearchType = SearchType::None});
    WaitForPages(pages + 1);
    app.Tap("AppSNSView/List/Viewport/Content/obj1");
    WaitToSee("AppSNSDialogView2");
    app.Wait(4);  // until the notice of a mission has gone
  }
  static boost::json::object Reaction(int user_id, const std::string& name, int text_id, int icon_id,
                                      int hour) {
    return {{"user_id", user_id},
            {"name", name},
            {"icon_set_date", "2025/01/01 00:00:00"},
            {"text_id", text_id},
            {"icon_id", icon_id},
            {"reaction_date", "2025/06/18 " + std::to_string(hour) + ":00:00"}};
  }
  // One page of reactions as the server sends it. The user's own comes beside the list, as null if
  // there is none.
  static boost::json::object Reactions(boost::json::array users, boost::json::value own, bool is_end) {
    return {{"is_success", true},
            {"is_delete", false},
            {"user_list", std::move(users)},
            {"own_data", std::move(own)},
            {"is_list_end", is_end},
            {"last_data_create_at", "2025/06/18 12:00:00"}};
  }
  // The users in the order of the list.
  std::string Names() const {
    // The map sorts the rows by their distance from the top, since their order as children needn't
    // be that on the screen.
    std::map<float, std::string> names;
    for (SceneObject& row : app.Object(CONTENT).Children())
      if (row.IsActive() && row.Name().starts_with("obj"))
        names[-row.Rect().AnchoredPosition().y] = row.Find("_nameText")->Get<Text>()->GetText();
    std::string list;
    for (const auto& [place, name] : names) list += name + " ";
    return list;
  }
  void ScrollTo(float position) {
    app.Get<ScrollView>("AppSNSDialogView2/Safe/List").SetNormalizedPosition(Axis::Vertical, position);
    app.Step(3);
  }
  static inline const std::string CONTENT = "AppSNSDialogView2/Safe/List/Viewport/Content";
};

TEST_F(AppSnsPost, IsAnsweredTo) {
  OpenStage();
  // At 12 o'clock, later than the reactions of the others.
  const auto own = [](int text_id, int icon_id) { return Reaction(OwnId(), "me", text_id, icon_id, 12); };
  Answer("reaction_list",
         Reactions({Reaction(2, "<b>ねこ</b>", 2, 3, 10), Reaction(3, "Max", -1, 2, 11)}, nullptr, true));
  OpenPost(With(Post(4), "user_name", "<size=200>とても長い名前のユーザーさん"));
  WaitFor("the reactions", [&] { return Names() != ""; });
  // The newest is first, and tags in a name appear as plain text instead of changing the font.
  EXPECT_EQ(Names(), "Max <b>ねこ</b> ");
  app.TakePicture("sns-post");
  ScrollTo(0);
  app.TakePicture("sns-post-reactions");
  ScrollTo(0.3f);
  // There is nothing to send before a text or an icon has been chosen.
  EXPECT_FALSE(app.IsShown(CONTENT + "/Answer/Send"));

  app.Tap(CONTENT + "/Answer/Text");
  app.Wait(0.5f);
  app.TakePicture("sns-reaction-texts");
  app.Tap("View/Window/List/Viewport/Content/obj4/_button");
  app.Wait(0.5f);
  app.Tap(CONTENT + "/Answer/Icon");
  app.Wait(0.5f);
  app.TakePicture("sns-reaction-icons");
  app.Tap("View/Window/List/Viewport/Content/Grid/Icon(Clone)");
  app.Wait(0.5f);
  app.TakePicture("sns-post-reaction-chosen");

  const boost::json::object others = Reaction(3, "Max", -1, 2, 11);
  // The own reaction is in the list and beside it, yet may appear only once.
  Answer("reaction", Reactions({others, own(4, 1)}, own(4, 1), false));
  app.Tap(CONTENT + "/Answer/Send");
  WaitFor("the own reaction", [&] { return Names() == "me Max "; });
  EXPECT_EQ(Asked("reaction")["reaction_text_id"], 4);
  EXPECT_EQ(Asked("reaction")["reaction_icon_id"], 1);
  // Up by one from 3; deleting it below brings the number back to 3.
  EXPECT_EQ(app.TextOf(CONTENT + "/Post/Reactions/Number"), "4");
  EXPECT_FALSE(app.IsShown(CONTENT + "/Answer/Send"));

  Answer("reaction", {{"is_success", true}});
  app.Tap(CONTENT + "/Answer/Delete");
  WaitFor("its end", [&] { return Names() == "Max "; });
  EXPECT_EQ(app.TextOf(CONTENT + "/Post/Reactions/Number"), "3");

  // Two taps are one "nice", however late its answer comes.
  Answer("action", {{"is_success", true}});
  const auto post = std::make_shared<AppSNSData>();
  int answers = 0;
  // The second call comes while the first is still on its way. It must neither send a request nor
  // count a second nice.
  for (int tap = 0; tap < 2; ++tap) AppSNSActionApiHandler::StartAction(post, [&] { ++answers; });
  WaitFor("the nice", [&] { return answers > 0; });
  app.Wait(0.5f);
  EXPECT_EQ(game.Count("app_sns/action"), 1u);
  EXPECT_EQ(post->action_num, 1);
}

TEST_F(AppSnsPost, ShowsReactionsPageByPage) {
  OpenStage();
  boost::json::array first, second;
  for (int i = 0; i < 20; ++i) first.push_back(Reaction(100 + i, std::to_string(i), 1, 1, 11));
  // The second page begins with user 119, the last of the first page, as happens when the list
  // shifts between two requests.
  for (int i = 19; i < 25; ++i) second.push_back(Reaction(100 + i, std::to_string(i), 1, 1, 10));
  // User 103 is the one named "3", who is missing from the names below.
  UserData::Instance().IDataMgr().IAppSNSBlockMgr().SetBlockStatus({.user_id = 103}, true);
  Answer("reaction_list", Reactions(first, Reaction(OwnId(), "me", 1, 1, 9), false));
  Answer("reaction_list", Reactions(second, nullptr, true));
  Answer("reaction_list", Reactions({Reaction(200, "new", 1, 1, 12)}, nullptr, true));
  // The text id tells the app that the user has already answered this post.
  OpenPost(With(Post(4), "reaction_text_id", 1));
  WaitFor("the reactions", [&] { return Names() != ""; });
  Renderer::SetScreenSize(1536, 2048);
  app.Step(3);
  EXPECT_GT(app.Object(CONTENT + "/Image").Rect().Width(), 900) << "the window got wider";
  ScrollTo(0.6f);
  app.TakePicture("sns-post-tablet");
  ScrollTo(1);
  // The user's own reaction leads although it is the oldest, at 9 o'clock.
  EXPECT_TRUE(Names().starts_with("me 0 1 2 4 ")) << Names();

  const auto pull_end = [&] {
    ScrollTo(0);
    app.Drag("AppSNSDialogView2/Safe/List", {0, 200});
    app.Wait(0.5f);
  };
  pull_end();  // the first of a list never asks for more
  pull_end();
  WaitFor("the next page", [&] { return game.Count("app_sns/reaction_list") == 2; });
  // The offset is what the server has sent, 20 with the blocked user counted. The 19 that are
  // shown would fetch one reaction twice.
  EXPECT_EQ(Asked("reaction_list")["offset"], 20) << "the user's own came apart";
  app.Wait(0.5f);
  ScrollTo(0);
  // The repeated 19 is there only once.
  EXPECT_TRUE(Names().ends_with("18 19 20 21 22 23 24 ")) << Names();

  // The same post again goes on with what is there.
  app.Tap("AppSNSDialogView2/Safe/TitleBar/Back");
  app.Tap("AppSNSView/List/Viewport/Content/obj1");
  WaitToSee("AppSNSDialogView2");
  // Closing the post has kept both pages, so opening it again asks for nothing.
  EXPECT_EQ(game.Count("app_sns/reaction_list"), 2u);
  ScrollTo(0);
  EXPECT_TRUE(Names().ends_with("23 24 ")) << Names();

  // Unless others have answered since.
  app.Tap("AppSNSDialogView2/Safe/TitleBar/Back");
  // A changed number of reactions tells that the kept list is out of date; it is then loaded from
  // the start.
  const boost::json::object answered = With(Post(4), "reaction_num", 4);
  Answer("get_data", PageOf({answered}));
  Page()._feed->Search({.SearchType = SearchType::None});  // gets the former reply once more
  WaitForPages(2);
  OpenPost(answered);
  WaitFor("the new one", [&] { return Names() == "new "; });
}

TEST_F(AppSnsPost, ClosesWhenItWasWithdrawn) {
  OpenStage();
  boost::json::object gone = Reactions({}, nullptr, true);
  // The call itself succeeds; only this flag says that the post no longer exists.
  gone["is_delete"] = true;
  Answer("reaction_list", gone);
  OpenPost(Post(4));
  WaitToSee("ErrorDialogCanvas");
  app.Tap("ErrorDialogCanvas/Window/Buttons/Button1");
  // Confirming the message closes the post too, since there is nothing left to show.
  WaitFor("the feed", [&] { return !app.IsShown("AppSNSDialogView2"); });
  EXPECT_EQ(Page()._log, "close ");
  app.Tap("AppSNSView/List/Viewport/Content/obj1");
  WaitToSee("ErrorDialogCanvas");
}

TEST_F(AppSnsPost, LeadsToItsMenu) {
  OpenStage();
  VekApp::Instance().GetAppSettingData().localization_type = static_cast<int>(LocalizationType::De);
  Answer("reaction_list", Reactions({}, nullptr, true));
  Answer("report", {{"is_success", true}});
  Answer("block", {{"is_success", false}, {"error_msg", "現在利用できません"}});
  Answer("block", {{"is_success", true}});
  OpenPost(Post(4));
  // Opens the menu, and with an item also taps that and agrees to the question. Without an item
  // the menu stays open.
  const auto choose = [&](const char* item) {
    app.Tap("AppSNSDialogView2/Safe/TitleBar/Menu");
    app.Wait(0.5f);
    if (!item) return;
    app.Tap("AppSNSMenu/Window/" + std::string(item));
    app.Wait(0.5f);
    app.Tap("SimpleDialog/Window/Buttons/OK");
  };
  app.TakePicture("sns-post-german");
  choose("Report");
  WaitFor("the report", [&] { return !app.IsShown("AppSNSMenu"); });
  EXPECT_EQ(Asked("report")["report_type"], 2);
  choose(nullptr);
  app.TakePicture("sns-menu-german");
  // A post can be reported once; afterwards the menu no longer offers it.
  EXPECT_FALSE(app.IsShown("AppSNSMenu/Window/Report"));
  app.Tap("AppSNSMenu/Window/Close");
  app.Wait(0.5f);

  choose("Block");
  WaitToSee("ErrorDialogCanvas");
  EXPECT_TRUE(app.IsShown("AppSNSDialogView2")) << "it was refused";
  app.Tap("ErrorDialogCanvas/Window/Buttons/Button1");
  app.Wait(0.5f);
  // The refusal leaves post and menu open, so the menu is closed here before it is opened for the
  // second try.
  app.Tap("AppSNSMenu/Window/Close");
  app.Wait(0.5f);
  choose("Block");
  WaitFor("the feed", [&] { return !app.IsShown("AppSNSDialogView2"); });
  // The user blocked is the author of the post, not the post itself.
  EXPECT_EQ(Asked("block")["block_user_id"], 1000);
  EXPECT_FALSE(app.IsShown("AppSNSView/List/Viewport/Content/obj1")) << "nothing of that user";
}

TEST_F(AppSnsPost, PlaysAMovie) {
  OpenStage();
  const std::string path = testing::TempDir() + "post.mp4";
  // A small film of one colour, about two seconds long. It has to be finished before the file is
  // read, as the stage serves its bytes.
  MovieWriter writer(path, {480, 600, 10});
  for (double time = 0; time < 2; time += 0.1)
    writer.AddPicture(time, std::vector<Pixel>(480 * 600, Pixel{40, 80, 220}));
  writer.Finish();
  Answer("reaction_list", Reactions({}, nullptr, true));
  movie = *platform::Storage::ReadFile(path);
  OpenPost(With(Post(4), "is_movie", true));
  const std::string player = CONTENT + "/Movie/MoviePlayer(Clone)";
  WaitFor("the movie", [&] { return app.Object(CONTENT + "/Movie").Rect().Height() > 900; });
  EXPECT_TRUE(app.IsShown(player));
  app.TakePicture("sns-post-movie");
  Page()._dialog->ShowMovie(path);  // as when the user's icon was late
  app.Tap("AppSNSDialogView2/Safe/TitleBar/Back");
  app.Step(2);
  // The movie was shown twice, and going back must remove the player of the first time as well as
  // the second.
  EXPECT_FALSE(app.Object(CONTENT + "/Movie").Find("MoviePlayer(Clone)")) << "it would go on";
}

// ---- Posting ----------------------------------------------------------------------------------

class AppSnsPosting : public SocialStage {
 protected:
  // What the album hands over for a post: the photo's record as JSON and the name its files go by.
  static AppSNSPostApiHandler::PostData DataOf(const std::string& name) {
    const auto record = Screenshot::ReadPhotographingData(name);
    return {._metaData = Util::JsonSerializeObject(*record), ._originalFileName = name};
  }
  static bool IsMarked(const std::string& name) {
    return Screenshot::ReadPhotographingData(name)->is_uploaded_sns;
  }
  // Pictures and films travel as base64 text; this decodes a field of the last request to compare
  // it with the file.
  std::string Sent(const char* field) const {
    return Util::FromBase64(std::string_view(Asked("post").at(field).as_string()));
  }
};

TEST_F(AppSnsPosting, SendsWhatIsInTheAlbum) {
  OpenStage();
  Answer("post", {{"is_success", true}});
  int posted = 0;
  const auto post = [&](const AppSNSPostApiHandler::PostData& data) {
    // Each post waits for its own callback, so the request looked at afterwards belongs to it.
    const int before = posted;
    AppSNSPostApiHandler::StartPost(data, [&] { ++posted; });
    WaitFor("the post", [&] { return posted > before; });
  };
  const std::string png = SampleAlbum::Add({2025, 5, 1}),
                    jpeg = SampleAlbum::Add({2025, 5, 2}, {.extension = ".jpg"});
  auto entry = DataOf(png);
  entry._contest_id = 7;
  post(entry);
  EXPECT_FALSE(IsMarked(png)) << "an entry of a contest is no post";
  EXPECT_EQ(Asked("post")["contest_id"], 7);
  post(DataOf(png));
  EXPECT_TRUE(IsMarked(png));
  // The file is a PNG, but it is sent as a JPEG, which begins with the bytes FF D8.
  EXPECT_TRUE(Sent("img_base64").starts_with("\xFF\xD8")) << "no JPEG";
  EXPECT_EQ(Sent("thumnail_img_base64"),
            platform::Storage::ReadFile(Screenshot::GetPhotographingThumbnailFilePath(png)));
  post(DataOf(jpeg));
  // A photo that is already a JPEG goes out byte for byte, without losing quality by a second
  // encoding.
  EXPECT_EQ(Sent("img_base64"), platform::Storage::ReadFile(Screenshot::GetFilePath(jpeg + ".jpg")));

  auto film = DataOf(SampleAlbum::Add({2025, 5, 3}, {.extension = ".mp4"}));
  film._isVideo = true;
  // The content needn't be a real film, as it is sent unread.
  platform::Storage::WriteFile(Screenshot::GetFilePath(film._originalFileName + ".mp4"), "a film");
  post(film);
  EXPECT_EQ(Sent("movie_base64"), "a film");
  EXPECT_EQ(Sent("img_base64"), "");

  // Without its file a photo can't be posted. The user is told, no fifth request goes out and the
  // callback isn't called.
  std::filesystem::remove(Screenshot::GetFilePath(jpeg + ".jpg"));
  AppSNSPostApiHandler::StartPost(DataOf(jpeg), [&] { ++posted; });
  WaitToSee("ErrorDialogCanvas");
  EXPECT_EQ(game.Count("app_sns/post"), 4u);
  EXPECT_EQ(posted, 4);
}

// ---- Small things -----------------------------------------------------------------------------

TEST_F(AppSnsFeed, HasSmallCompanions) {
  // One host for both objects, so that a single log shows what each of them reported.
  struct StripHost : HorizontalAppSNSObject::IHorizontalAppSNSObject, DeleteDoneObject::IDeleteDoneObject {
    void OnClick(const HorizontalAppSNSObject::Post& post) override {
      log += std::to_string(post->man_id) + " ";
    }
    void Close() override { log += "closed "; }
    std::string log;
  } host;
  OpenStage();
  app.LoadDocument(R"({ "name": "Strip", "rect": { "anchor": "fill_top", "size": [0, 200] },
    "HorizontalAppSNSObject": { "_customScroll": "List", "_listElementObject": "Post" },
    "children": [
      { "name": "List", "use": "Style/ListView", "ScrollView": { "_horizontal": true, "_vertical": false }, "CustomScroll": {} },
      { "name": "Post", "rect": { "size": [200, 200] }, "Image": {}, "Button": {}, "children": [ { "name": "image", "Image": { "_catches_touches": false } } ] } ] })");
  auto& strip = app.Get<HorizontalAppSNSObject>("Strip");
  strip.Init(host, Page()._media);
  const auto post = std::make_shared<AppSNSData>();
  post->man_id = 5;
  // The same post fills two cells; tapping the second shows that a cell knows its own entry.
  strip.SetData({post, post});
  strip.Show();
  app.Tap("Strip/List/Viewport/Content/obj2");

  app.LoadDocument(
      R"({ "name": "Done", "DeleteDoneObject": { "_maskButton": "", "_closeButton": "Close", "_waitTime": 2 },
    "Button": {}, "Image": {}, "children": [ { "name": "Close", "Button": {}, "Image": {} } ] })");
  auto& done = app.Get<DeleteDoneObject>("Done");
  done.Init(host);
  done.Show();
  app.Tap("Done/Close");
  // The button closes it before the waiting time of 2 seconds is over.
  EXPECT_FALSE(app.IsShown("Done"));
  done.Show();
  const auto now = platform::DeviceClock::Now();
  // Moving the device's clock replaces real waiting. After 1 second the notice is still there;
  // after 3 it has closed by itself.
  platform::DeviceClock::Set(now + std::chrono::seconds(1));
  app.Step();
  EXPECT_TRUE(app.IsShown("Done"));
  platform::DeviceClock::Set(now + std::chrono::seconds(3));
  app.Step();
  EXPECT_FALSE(app.IsShown("Done"));
  // One tap and two closings: the button and the elapsed time each report to the host exactly
  // once.
  EXPECT_EQ(host.log, "5 closed closed ");
}

}  // namespace
}  // namespace tovrik
