// Several users of one social network.
#include "tests/server/BooksBalance.h"
#include "tests/server/Device.h"

namespace server {

namespace {

// Sent as both the thumbnail and the photo of a post, so that tests can compare what the server
// hands out with it byte for byte.
const std::string PICTURE = ReadPicture("rgb.jpg");

// What shows the package 1, as the app keeps it beside a photo.
constexpr char META[] =
    R"({"file_name":"a","photographing_filter_data_list":[{"zr_type":0,"zr_data_list":[{"zr_package_id":1}]}]})";

// The fixture is itself a device: a bare Call, Login or _user_id belongs to the first user, and
// *this can be passed wherever a helper takes a Device&. Further users come from Other and talk to
// the same server.
class SocialTest : public ServerTest {
 protected:
  SocialTest() { Login(); }

  // Takes over the fixture's server address and appends the name to the default device text, which
  // keeps this device apart from the fixture's. Two calls with one name in a test would give the
  // same device text, so each user there needs a name of his own. The login has to come before the
  // change of name, which is made for the user logged in.
  Device Other(const std::string& name) {
    Device other;
    other._address = _address;
    other._device += name;
    other.Login();
    other.Call("user/name_change", {{"name", name}});
    return other;
  }
  // A contest_id of -1 marks an ordinary post that enters no contest. Tests that need a movie or a
  // bad picture change the returned object before they send it.
  static json::object Photo(int64_t contest_id = -1) {
    return {{"meta_json", META},
            {"original_file_name", "20250618"},
            {"thumnail_img_base64", ToBase64(PICTURE)},
            {"img_base64", ToBase64(PICTURE)},
            {"is_movie", false},
            {"movie_base64", ""},
            {"contest_id", contest_id}};
  }
  // The changes have to win over the defaults in Join: Query(2, {{"search_user_id", 7}}) must ask
  // for user 7, not 0. With -1 for both the head and the last work, a query has no bounds and asks
  // for the first page.
  static json::object Query(int type, const json::object& changes = {}) {
    return Join(changes, {{"is_request_trend", false},
                          {"is_up_scroll", false},
                          {"head_man_id", -1},
                          {"last_man_id", -1},
                          {"search_type", type},
                          {"search_user_id", 0},
                          {"keyword", ""},
                          {"action_ranking_type", 0},
                          {"contest_id", 0},
                          {"search_param", ""}});
  }
  // The numbers of the works that a device gets.
  static std::vector<int64_t> Works(const json::object& reply) {
    std::vector<int64_t> ids;
    // Ordinary posts and contest entries come in separate lists, and at() throws if one is absent,
    // so a reply must hold both even when one is empty. The order within the reply is kept, which
    // the paging tests rely on.
    for (const char* list : {"sns_data_list", "contest_data_list"})
      for (const json::value& work : reply.at(list).as_array()) ids.push_back(work.at("man_id").as_int64());
    return ids;
  }
  // Posts a photo, and gives its record.
  static json::object Post(Device& device) {
    EXPECT_EQ(device.Call("app_sns/post", Photo()).res.at("is_success"), true);
    // Search type 2 lists the posts of one user, newest first, so element 0 is the one just
    // posted. If the user has no posts at all, at(0) throws and the test ends there.
    return device.Call("app_sns/get_data", Query(2, {{"search_user_id", device._user_id}}))
        .res.at("sns_data_list")
        .at(0)
        .as_object();
  }
};

TEST_F(SocialTest, PostsCountForMissions) {
  for (int posts = 1; posts <= 2; ++posts) {
    // The reply to a post already holds the new counts: both counters stand at 1 after the first
    // post and at 2 after the second.
    const json::value counts = Call("app_sns/post", Photo()).Part("mission_cnt");
    ASSERT_EQ(counts.as_array().size(), 2u) << "of all time, and of the week";
    for (const json::value& count : counts.as_array()) EXPECT_EQ(count.at("cnt"), posts);
  }
}

TEST_F(SocialTest, HandsOutPostsOfAnySize) {
  Device other = Other("hanako");
  const json::object photo = Post(other);
  json::object movie = Photo();
  // 20 << 20 is 20,971,520 bytes, which Base64 turns into about 28 million characters, so the
  // request is far larger than that of a photo.
  const std::string film(20 << 20, 'f');
  movie["is_movie"] = true;
  movie["movie_base64"] = ToBase64(film);
  const Answer posted = other.Call("app_sns/post", movie);
  // Movies and photos are counted apart: the photo that Post sent before and this movie give one
  // each.
  EXPECT_EQ(posted.Part("app_sns_info").at("post_movie_num"), 1);
  EXPECT_EQ(posted.Part("app_sns_info").at("daily_post_photo_num"), 1);

  const json::object reply = Call("app_sns/get_data", Query(0)).res;
  const json::value& newest = reply.at("sns_data_list").at(0);
  EXPECT_EQ(newest.at("is_movie"), true);
  EXPECT_EQ(newest.at("user_name"), "hanako");
  Client client(_address);
  // A file's path is the prefix from the record plus one digit: 1 is the photo, 2 the metadata, 3
  // the film. The metadata must come back exactly as it was sent.
  const auto load = [&](const json::value& post, const char* medium) {
    return client.Get("/media/sns/" + std::string(post.at("file_path_prefix").as_string()) + medium);
  };
  EXPECT_EQ(load(newest, "3")->body, film);
  // The request for the movie held a photo too, yet a movie's record offers none under 1.
  EXPECT_EQ(load(newest, "1")->status, 404);
  EXPECT_EQ(load(photo, "1")->body, PICTURE);
  EXPECT_EQ(load(photo, "2")->body, META);

  // 999999 is the number of no post here. It is passed over without failing the request, and the
  // reply lists the original file name of the one that was withdrawn.
  const Answer withdrawn = other.Call("app_sns/revoke", {{"data_man_id_list", {photo.at("man_id"), 999999}}});
  EXPECT_EQ(withdrawn.res.at("revoke_list"), json::array{"20250618"});
  EXPECT_EQ(load(photo, "1")->status, 404);
  // Whoever still has the withdrawn post on the screen may like it; the reply then says that it is
  // gone.
  EXPECT_EQ(Call("app_sns/action", {{"data_man_id", photo.at("man_id")}, {"action", 1}}).res.at("is_delete"),
            true);
}

TEST_F(SocialTest, GoesOnWhereThePageEndedWhateverComesAndGoes) {
  Device other = Other("hanako");
  std::vector<int64_t> posts;
  // posts runs from the oldest to the newest: 0 to 19 are hanako's, 20 to 39 taro's. The feed runs
  // the other way.
  for (int i = 0; i < 20; ++i) posts.push_back(Post(other).at("man_id").as_int64());
  Device third = Other("taro");
  for (int i = 0; i < 20; ++i) posts.push_back(Post(third).at("man_id").as_int64());
  const json::object query = Query(0);
  const json::object first = Call("app_sns/get_data", query).res;
  std::vector<int64_t> seen = Works(first);
  // A page holds 30 works, so the first one goes from posts[39] down to posts[10], and ten of the
  // forty are left for the next.
  ASSERT_EQ(seen.size(), 30u);

  Device jiro = Other("jiro");
  const int64_t newer = Post(jiro).at("man_id").as_int64();
  // The page's first work, posts[39], is taro's own, but its last, posts[10], is hanako's. He
  // can't withdraw hers, so it is still among the 38 counted at the end.
  third.Call("app_sns/revoke", {{"data_man_id_list", {seen.front(), seen.back()}}});
  other.Call("app_sns/revoke", {{"data_man_id_list", {posts[5]}}});
  // The app goes on naming the works at the two ends of its list, even when one of them has been
  // withdrawn. The server must find the place by number, without needing the work itself.
  const json::object bounds = {{"head_man_id", seen.front()}, {"last_man_id", seen.back()}};
  // Scrolling up asks for what is newer than the head: just jiro's post. Since is_list_reset is
  // false, the app keeps the list it has and puts the new work on top.
  const json::object head = Call("app_sns/get_data", Query(0, Join({{"is_up_scroll", true}}, bounds))).res;
  EXPECT_EQ(Works(head), std::vector{newer});
  EXPECT_EQ(head.at("is_list_reset"), false);
  const json::object second =
      Call("app_sns/get_data", Query(0, Join({{"search_param", head.at("search_param")}}, bounds))).res;
  std::vector<int64_t> rest = Works(second);
  // Behind posts[0] there may be posts of the people whom the server plays, so only the first nine
  // are compared. The minimum keeps resize from filling up a list that is too short with zeros.
  rest.resize(std::min<size_t>(rest.size(), 9));
  // Starts right below posts[10] and leaves out posts[5], which was withdrawn between the two
  // pages.
  EXPECT_EQ(rest, (std::vector{posts[9], posts[8], posts[7], posts[6], posts[4], posts[3], posts[2], posts[1],
                               posts[0]}));

  for (const Device* friends : {&other, &third})
    Call("app_sns/follow", {{"follow_user_id", friends->_user_id}, {"is_start_follow", true}});
  const json::object followed = Call("app_sns/get_data", Query(3)).res;
  // Here the bounds stay at -1, and only search_param is handed back, so that text alone has to
  // tell where the first page ended.
  const json::object more =
      Call("app_sns/get_data", Query(3, {{"search_param", followed.at("search_param")}})).res;
  seen = Works(followed);
  ASSERT_EQ(seen.size(), 30u);
  std::ranges::copy(Works(more), std::back_inserter(seen));
  // 40 posts by the two followed users, less posts[39] and posts[5], make 38. Jiro isn't followed,
  // so his doesn't count.
  EXPECT_EQ(seen.size(), 38u) << "two were withdrawn";
  // With greater_equal as the order, two equal neighbours count as unsorted, so this demands
  // strictly falling numbers, and with them no duplicates.
  EXPECT_TRUE(std::ranges::is_sorted(seen, std::greater_equal())) << "none twice";
  EXPECT_EQ(more.at("is_list_end"), true);
}

TEST_F(SocialTest, FindsPostsInEachWay) {
  Device other = Other("hanako");
  const json::object post = Post(other);
  const int64_t man_id = post.at("man_id").as_int64();
  // This like and the follow below are what the cases "liked" and "followed" find the post by, so
  // they must come before the table is run.
  EXPECT_EQ(Call("app_sns/action", {{"data_man_id", man_id}, {"action", 1}}).res.at("is_success"), true);
  EXPECT_EQ(Call("app_sns/follow", {{"follow_user_id", other._user_id}, {"is_start_follow", true}})
                .Part("app_sns_follow")
                .at(0)
                .at("name"),
            "hanako");
  const struct {
    const char* what;
    int type;
    json::object changes;
    // Compared with a count of the post's number, so true demands that it is listed exactly once,
    // not just at least once.
    bool is_found;
  } CASES[] = {
      {"newest", 0, {}, true},
      {"a figure's name", 1, {{"keyword", "mano-tan"}}, true},
      {"in another language", 1, {{"keyword", "マノたん"}}, true},
      {"a name that it doesn't show", 1, {{"keyword", "Kitsune"}}, false},
      {"in wide letters", 1, {{"keyword", "Ｍａｎｏ-tan"}}, true},
      {"a user's name, with a wide blank behind it", 1, {{"keyword", "Hanako　"}}, true},
      {"no word", 1, {}, true},
      {"a user", 2, {{"search_user_id", other._user_id}}, true},
      {"another user", 2, {{"search_user_id", _user_id}}, false},
      {"followed", 3, {}, true},
      {"liked", 4, {}, true},
      {"ranking of six hours", 5, {{"action_ranking_type", 1}}, true},
      {"ranking of the day", 5, {{"action_ranking_type", 2}}, true},
  };
  for (const auto& [what, type, changes, is_found] : CASES)
    EXPECT_EQ(std::ranges::count(Works(Call("app_sns/get_data", Query(type, changes)).res), man_id), is_found)
        << what;
  std::vector<int64_t> likes;
  const json::object best = Call("app_sns/get_data", Query(5, {{"action_ranking_type", 5}})).res;
  for (const json::value& liked : best.at("sns_data_list").as_array())
    likes.push_back(liked.at("action_num").as_int64());
  // Plain greater lets works with equally many likes stand side by side, unlike the check for
  // duplicates in the paging test.
  EXPECT_TRUE(std::ranges::is_sorted(likes, std::greater()));
  // The test itself gave one like to one post, so a larger number at the top must come from the
  // people whom the server plays.
  EXPECT_GT(likes.at(0), 1);
  // Taro follows hanako and then deletes his account. His follow must go with him, which leaves
  // the fixture's user as the only follower in the profile below.
  Device leaving = Other("taro");
  leaving.Call("app_sns/follow", {{"follow_user_id", other._user_id}, {"is_start_follow", true}});
  leaving.Call("user/delete_register", "");
  const json::object profile = Call("app_sns/get_data", Query(2, {{"search_user_id", other._user_id}})).res;
  EXPECT_EQ(profile.at("search_user_name"), "hanako");
  EXPECT_EQ(profile.at("followed_num"), 1);
  EXPECT_EQ(profile.at("total_action_num"), 1);
  EXPECT_EQ(profile.at("sns_data_list").at(0).at("action"), 1);
  // Seven hours past noon the like is out of reach of ranking 1, which covers six hours, but still
  // within ranking 2, which covers the day.
  Clock::SetAhead(UntilNoon().count() + 7 * 3600);
  for (const auto& [type, is_found] : {std::pair(1, false), {2, true}}) {
    const json::object liked = Call("app_sns/get_data", Query(5, {{"action_ranking_type", type}})).res;
    EXPECT_EQ(std::ranges::count(Works(liked), man_id), is_found)
        << "ranking " << type << ", after seven hours";
  }
}

TEST_F(SocialTest, TellsWhoReacted) {
  Device other = Other("hanako");
  const json::value man_id = Post(other).at("man_id");
  // Every call sends a text and no icon, shown by the icon number -1. The reply's own_data is the
  // reaction of the user who asks.
  const auto react = [&](Device& device, int text_id, bool is_delete = false) {
    return device
        .Call("app_sns/reaction", {{"data_man_id", man_id},
                                   {"is_delete", is_delete},
                                   {"reaction_text_id", text_id},
                                   {"reaction_icon_id", -1}})
        .res;
  };
  EXPECT_EQ(react(*this, 1).at("own_data").at("text_id"), 1);
  // A second reaction of the same user replaces the first: the list below has one entry, with text
  // 2.
  EXPECT_EQ(react(*this, 2).at("own_data").at("text_id"), 2);
  // No text has the number 999, so the reaction is refused and the one before it stays.
  EXPECT_EQ(react(*this, 999).at("is_success"), false);
  EXPECT_EQ(react(other, 1).at("is_success"), false) << "a user's own post";
  const auto list_from = [&](int offset) {
    return other
        .Call("app_sns/reaction_list",
              {{"data_man_id", man_id}, {"offset", offset}, {"last_data_create_at", "2025-06-18 23:00:00"}})
        .res;
  };
  const json::object list = list_from(0);
  ASSERT_EQ(list.at("user_list").as_array().size(), 1u);
  EXPECT_EQ(list.at("user_list").at(0).at("text_id"), 2);
  // Hanako asks for the list of her own post, to which she can't react, so she has no reaction to
  // show.
  EXPECT_EQ(list.at("own_data"), nullptr);

  Device next = Other("taro");
  react(next, 3);
  // A text number of -1 with is_delete takes the reaction back, which leaves only taro in the
  // list.
  EXPECT_EQ(react(*this, -1, true).at("own_data"), nullptr);
  // The app has already shown one entry and asks from offset 1. Taro is now the first of one, so
  // plain counting would skip him and give an empty page; he must be in it all the same.
  EXPECT_EQ(list_from(1).at("user_list").as_array().size(), 1u) << "who has moved up isn't skipped";
}

TEST_F(SocialTest, KeepsApartWhoBlocksAndMutesWhatManyReport) {
  Device taro = Other("taro"), jiro = Other("jiro");
  // Four days pass between the first accounts and those made from here on. Taro, jiro and the
  // fixture's user are thereby old enough for their reports to count.
  Clock::SetAhead(UntilNoon().count() + 4 * 86400);
  // The cast gives all three pointers one type, without which the type of the braced list can't be
  // deduced.
  for (Device* device : {static_cast<Device*>(this), &taro, &jiro}) device->Login();
  Device other = Other("hanako");
  const json::object post = Post(other), mine = Post(*this);
  // Looks only at the first page of the feed. That is enough because the test makes few posts, and
  // the newest come first.
  const auto sees = [&](Device& device, const json::object& work) {
    return std::ranges::count(Works(device.Call("app_sns/get_data", Query(0)).res),
                              work.at("man_id").as_int64());
  };
  Call("app_sns/follow", {{"follow_user_id", other._user_id}, {"is_start_follow", true}});
  const Answer blocked = other.Call("app_sns/block", {{"block_user_id", _user_id}, {"is_block", true}});
  EXPECT_EQ(blocked.Part("app_sns_block").at(0).at("user_id"), _user_id);
  // One block works in both directions: neither user sees the other's posts, though only hanako
  // asked for it.
  EXPECT_FALSE(sees(*this, post));
  EXPECT_FALSE(sees(other, mine));
  // The block also refuses a new follow by the blocked user, until it is lifted.
  EXPECT_EQ(Call("app_sns/follow", {{"follow_user_id", other._user_id}, {"is_start_follow", true}})
                .res.at("is_success"),
            false);
  other.Call("app_sns/block", {{"block_user_id", _user_id}, {"is_block", false}});
  EXPECT_TRUE(sees(*this, post));

  const json::object report = {{"report_type", 2}, {"man_id", post.at("man_id")}};
  // Three accounts made today and two older ones report the post. Only the older two count, so it
  // stays visible.
  for (const char* name : {"ichiro", "saburo", "shiro"}) Other(name).Call("app_sns/report", report);
  for (Device* device : {&taro, &jiro}) device->Call("app_sns/report", report);
  EXPECT_TRUE(sees(*this, post)) << "those who came today don't count";
  // The third report from an account that isn't new, after taro's and jiro's, is the one that
  // hides the post.
  Call("app_sns/report", report);
  EXPECT_FALSE(sees(*this, post));
  // Its own user still gets the hidden post in the profile, marked as muted.
  EXPECT_EQ(other.Call("app_sns/get_data", Query(2, {{"search_user_id", other._user_id}}))
                .res.at("sns_data_list")
                .at(0)
                .at("is_mute"),
            true);

  const auto notices = [&] {
    return other.Call("home/top2", {{"is_request_trend", false}}).res.at("notice_list").as_array();
  };
  ASSERT_EQ(notices().size(), 1u) << "its user is told";
  const json::value type = notices().at(0).at("notice_type_id");
  EXPECT_EQ(type, 1);
  // The app reports dismissed notices as JSON text inside a JSON field, so this object is
  // serialized before it goes into the third argument of Call.
  const json::object dismissed = {{"individual_notice_type_id_list", json::array{type}}};
  other.Call("notice/list", R"({"notice_list_data":{}})",
             {{"backsize_data_json", json::serialize(dismissed)}});
  EXPECT_EQ(notices().size(), 0u);
}

TEST_F(SocialTest, OpensARoomToThoseWhoMayMeet) {
  Device other = Other("hanako");
  // Builds a room of the given number of things, whose object numbers alternate between 0 and 999,
  // and sends it as the app does: JSON, packed by gzip, then as Base64.
  const auto save = [&](int things, int is_public) {
    json::array list;
    for (int i = 0; i < things; ++i)
      list.push_back({{"item_type", "OBJ"}, {"gallery_obj_id", i % 2 == 0 ? 0 : 999}});
    const std::string room = json::serialize(json::object{{"gallery_item_list", list}});
    return other
        .Call("gallery/save", {{"slot_id", 1},
                               {"is_public", is_public},
                               {"gallery_obj_data", ToBase64(Gzip(room))},
                               {"gallery_img_data", json::array()}})
        .res;
  };
  // Asks in two ways that must agree: the profile's flag, and the room itself, which loads with
  // slot 1 (the one that save uses) when open and slot 0 when closed.
  const auto is_open = [&] {
    const bool is_shown = Call("app_sns/get_data", Query(2, {{"search_user_id", other._user_id}}))
                              .res.at("is_open_gallery")
                              .as_bool();
    EXPECT_EQ(Call("gallery/load", {{"target_user_id", other._user_id}}).res.at("slot_id"), int{is_shown});
    return is_shown;
  };
  EXPECT_EQ(save(3000, 0).at("is_success"), 1) << "nobody else opens it";
  // The same 3000 things that were fine in a private room are too many for a public one. The
  // refusal carries a text for the user, and the room stays closed to others.
  const json::object refused = save(3000, 1);
  EXPECT_EQ(refused.at("is_success"), 0);
  EXPECT_NE(refused.at("error_msg"), "");
  EXPECT_FALSE(is_open());
  EXPECT_EQ(save(400, 1).at("is_success"), 1);
  EXPECT_TRUE(is_open());
  // Whichever of the two blocks the other, the room is closed to the visitor, and it must open
  // again once the block is lifted.
  for (Device* const blocker : {&other, static_cast<Device*>(this)}) {
    const int64_t blocked = blocker == &other ? _user_id : other._user_id;
    blocker->Call("app_sns/block", {{"block_user_id", blocked}, {"is_block", true}});
    EXPECT_FALSE(is_open());
    blocker->Call("app_sns/block", {{"block_user_id", blocked}, {"is_block", false}});
  }
  EXPECT_TRUE(is_open());
  other.Call("user/delete_register", "");
  EXPECT_FALSE(is_open());
}

TEST_F(SocialTest, RefusesPicturesThatNobodyCouldOpen) {
  // Without its last eight bytes the picture still begins like a JPEG, so a look at the first
  // bytes isn't enough to refuse it.
  const std::string broken = PICTURE.substr(0, PICTURE.size() - 8);
  std::string huge = PICTURE;
  // FF C0 begins the frame header of a baseline JPEG: two bytes of marker, two of length and one
  // of precision, then height and width with two bytes each. Offset 5 is thus the height, and
  // 0x270F is 9999. The test picture has to be a baseline JPEG for this to hit the size.
  huge.replace(huge.find("\xff\xc0") + 5, 4, "\x27\x0f\x27\x0f");  // 9999 x 9999
  // Each of the six posts has one bad part and one good one, so the thumbnail and the photo must
  // both be checked.
  for (const char* const part : {"thumnail_img_base64", "img_base64"})
    for (const std::string& picture : {broken, huge, std::string("a text")}) {
      json::object photo = Photo();
      photo[part] = ToBase64(picture);
      const Answer refused = Call("app_sns/post", photo);
      EXPECT_EQ(refused.code, 0) << "any other would end the app's page";
      EXPECT_EQ(refused.res.at("is_success"), false) << part;
    }
  const json::object profile = {
      {"honor_id", -1}, {"is_icon_change", true}, {"is_honor_change", false}, {"img_base64", ToBase64(huge)}};
  EXPECT_EQ(Call("user/profile_change", profile).res.at("is_success"), false);
  // After all the refusals a good picture is still accepted.
  EXPECT_EQ(Post(*this).at("is_movie"), false);
}

// A device may call itself whatever it likes.
TEST_F(SocialTest, KnowsWhomTheServerPlays) {
  // With a data folder the game is kept in a file there, which outlasts the restart below and
  // which the test can open itself.
  _settings.data = _folder;
  Start();
  // A device text that begins with people/ must not make its user one of those whom the server
  // plays: is_played has to be 0 for him at the end.
  _device = "people/1/0a1b2c3d-1111-4222-8333";
  // The number from the constructor's login belongs to the server that ran before. -1 lets the
  // login make a new user in the new database.
  _user_id = -1;
  Login();
  const auto count_posts = [&] { return Works(Call("app_sns/get_data", Query(0)).res).size(); };
  // Nobody has posted anything in this test, so a full page of 30 comes from the people whom the
  // server plays.
  EXPECT_EQ(count_posts(), 30u);

  // Earlier versions had no column for it.
  _server.reset();
  Database database(_folder + "/game.sqlite");
  const auto count_users = [&] { return database.Find("SELECT count(*) AS num FROM users").at("num"); };
  const json::value users = count_users();
  // SQLite refuses to drop a column that an index still uses, so the index goes first.
  database.RunScript("DROP INDEX played_users; ALTER TABLE users DROP COLUMN is_played");
  Start();
  EXPECT_EQ(count_posts(), 30u);
  // The start has to add the column again and recognise the played users already there. Were it to
  // miss them and make new ones, the number of users would grow.
  EXPECT_EQ(count_users(), users);
  EXPECT_EQ(database.Find("SELECT is_played FROM users WHERE user_id = ?", {_user_id}).at("is_played"), 0);
}

TEST_F(SocialTest, ActsAtRandomForTheDebugPages) {
  Call("app_sns/get_data", Query(0));
  // The name of the field for the number differs from page to page, so it is passed as count, and
  // each call asks for 3. The changes come first in Join to win over the defaults.
  const auto act = [&](const char* what, const char* count, json::object changes) {
    return Call(std::string("debug/app_sns_") + what, Join(changes, {{"is_all_remove", false},
                                                                     {"is_add_follower", false},
                                                                     {"use_existing_user_data", false},
                                                                     {"use_existing_user_num", 0},
                                                                     {count, 3}}))
        .res;
  };
  EXPECT_EQ(act("follow", "follow_num", {}).at("followed_num"), 3);
  EXPECT_EQ(act("follow", "follow_num", {{"is_add_follower", true}}).at("followed_num"), 3);
  // The first call made the user follow three, the second gave him three followers. Removing
  // reports 3, not 6, so followers aren't counted among his follows.
  EXPECT_EQ(act("follow", "follow_num", {{"is_all_remove", true}}).at("removed_follow_num"), 3);
  EXPECT_EQ(act("like", "like_num", {}).at("liked_num"), 3);
  EXPECT_EQ(act("like", "like_num", {{"is_all_remove", true}}).at("removed_like_num"), 3);
  EXPECT_EQ(act("block", "block_num", {}).at("blocked_num"), 3);
  EXPECT_EQ(act("block", "block_num", {{"is_all_remove", true}}).at("removed_block_num"), 3);
}

// The contests of the world have a month for each phase: in June the third takes entries, the second votes.
TEST_F(SocialTest, LeadsContestsThroughTheirPhases) {
  constexpr int64_t DAY = 24 * 3600;
  // Goes to noon, far from midnight, when contests change, and from four, when the game's day
  // does. Day 0 is 18 June, so day 20 is 8 July, day 50 is 7 August and day 80 is 6 September.
  const auto go_to = [&](int64_t day) {
    Clock::SetAhead(UntilNoon().count() + day * DAY);
    Login();
  };
  const auto statuses = [&] {
    std::map<int64_t, int64_t> result;
    const json::object list = Call("app_sns/get_contest_list", {{"offset", 0}}).res;
    for (const json::value& contest : list.at("contest_status_list").as_array())
      result[contest.at("contest_id").as_int64()] = contest.at("status").as_int64();
    return result;
  };
  const auto entry = [&](int64_t contest_id) {
    return Call("app_sns/get_contest_join_info", {{"contest_id", contest_id}}).res;
  };
  // The types from 50 on list the works of one contest: 50 gives its entries, 52 those with the
  // user's votes, 53 the ranking.
  const auto list = [&](int type, int64_t contest_id) {
    return Call("app_sns/get_data", Query(type, {{"contest_id", contest_id}}))
        .res.at("contest_data_list")
        .as_array();
  };
  const auto vote_as = [](Device& voter, int64_t contest_id, const json::value& man_id, int count) {
    return voter.Call("app_sns/contest_vote",
                      {{"contest_id", contest_id}, {"man_id", man_id}, {"vote_num", count}});
  };
  const auto vote = [&](int64_t contest_id, const json::value& man_id, int count) {
    return vote_as(*this, contest_id, man_id, count);
  };
  // This login in May comes before the second contest's votes. The newcomer further down has none
  // like it, and his vote is refused.
  go_to(-20);  // before the votes began
  go_to(0);
  // Status 1 is yet to come, 2 takes entries, 4 takes votes, and 6 is over with its results out. A
  // contest passes through 5 while its votes are being counted.
  EXPECT_EQ(statuses(), (std::map<int64_t, int64_t>{{1, 6}, {2, 4}, {3, 2}, {4, 1}}));
  EXPECT_GT(list(54, 1).size(), 5u);

  // The second one's votes cost a ticket each.
  const json::object ticket = {
      {"item_type", 50}, {"item_id", 201}, {"item_id_param1", 0}, {"item_id_param2", 0}};
  Call("debug/add_item", {{"add_item_data", {Join({{"num", 2}}, ticket)}}});
  const json::array entries = list(50, 2);
  ASSERT_GT(entries.size(), 5u);
  const json::value chosen = entries[0].at("man_id");
  const json::object pull = {{"contest_id", 2},
                             {"is_up_scroll", true},
                             {"head_man_id", chosen},
                             {"last_man_id", entries.back().at("man_id")}};
  EXPECT_EQ(Call("app_sns/get_data", Query(50, pull)).res.at("is_list_reset"), true)
      << "the app would show new entries below all others";
  // Reads the tickets from the parts that a login sends, and gives 0 if the user has none.
  const auto tickets = [&] {
    const json::value items = Login().Part("item");
    for (const json::value& item : items.as_array())
      if (item.at("item_type") == 50 && item.at("item_id") == 201) return item.at("num").as_int64();
    return int64_t{0};
  };
  // Taken after the two tickets were added, since a new user may have some already. The checks
  // below therefore compare with this number and not with 2.
  const int64_t had = tickets();
  Device newcomer = Other("hana");
  EXPECT_EQ(vote_as(newcomer, 2, chosen, 1).res.at("is_success"), false) << "anybody can come in many times";
  EXPECT_EQ(vote(2, chosen, 2).res.at("is_success"), true);
  // Repeats the vote before it. The two tickets are paid once, so had - 2 remain, and a vote with
  // had tickets must then be refused.
  Send("app_sns/contest_vote",
       json::serialize(json::object{{"contest_id", 2}, {"man_id", chosen}, {"vote_num", 2}}), Header());
  EXPECT_EQ(tickets(), had - 2) << "the app sends it again when it got no reply";
  EXPECT_EQ(vote(2, chosen, static_cast<int>(had)).res.at("is_success"), false) << "more than he has";
  EXPECT_EQ(vote(3, chosen, 1).res.at("is_success"), false) << "takes entries";
  EXPECT_EQ(list(52, 2).at(0).at("vote"), 2);

  EXPECT_EQ(Call("app_sns/post", Photo(3)).Part("mission_cnt").at(0).at("cnt"), 1);
  EXPECT_EQ(Call("app_sns/post", Photo(3)).res.at("is_success"), true) << "replaces it";
  // The second contest is taking votes in June, so it no longer accepts entries.
  EXPECT_EQ(Call("app_sns/post", Photo(2)).res.at("is_success"), false);
  const json::object mine = entry(3);
  EXPECT_EQ(mine.at("is_join"), true);
  // This reply gives the status as text, whereas the list of contests gives it as a number.
  EXPECT_EQ(mine.at("contest_status"), "2");
  EXPECT_EQ(mine.at("meta_json"), META);
  // Taro and saburo get their accounts in June, so that they aren't new when they report in July.
  Device muted = Other("jiro"), taro = Other("taro"), saburo = Other("saburo");
  muted.Call("app_sns/post", Photo(3));
  const json::object report = {
      {"report_type", 3},
      {"man_id", muted.Call("app_sns/get_contest_join_info", {{"contest_id", 3}}).res.at("man_id")}};

  go_to(20);  // July: five votes for the whole contest
  // With those of taro and saburo this makes three reports that count, enough to hide jiro's
  // entry.
  Call("app_sns/report", report);
  for (Device* device : {&taro, &saburo}) {
    device->Login();
    device->Call("app_sns/report", report);
  }
  EXPECT_EQ(statuses().at(3), 4);
  EXPECT_EQ(vote(3, mine.at("man_id"), 0).res.at("is_success"), false) << "his own";
  const json::value other = list(50, 3).back().at("man_id");
  // Votes 0 to 4 are accepted and the sixth, i = 5, is refused. Free votes are sent with a
  // vote_num of 0, as only tickets have a number to give.
  for (int i = 0; i < 6; ++i) EXPECT_EQ(vote(3, other, 0).res.at("is_success"), i < 5) << i;
  const json::array counters =
      Call("mission/get_cnt_list", "{}").res.at("i_mission_cnt_model_list").as_array();
  // The result is dereferenced at once, so the counter must be in the list. It stands at 1 after
  // five votes for one entry: it counts works, not votes, and June's vote in the second contest
  // isn't in it.
  const json::value& works = *std::ranges::find_if(
      counters, [](const json::value& counter) { return counter.at("mission_cnt_id") == "CONTEST_VOTE_2"; });
  EXPECT_EQ(works.at("cnt"), 1) << "each contest's missions start anew";
  // While the votes run, an entry can't be withdrawn as an ordinary post can.
  EXPECT_EQ(Call("app_sns/revoke", {{"data_man_id_list", {mine.at("man_id")}}}).res.at("is_success"), false);

  // 43 days after noon of 18 June is noon of 31 July; 13 hours more make it one in the morning of
  // 1 August.
  Clock::SetAhead(UntilNoon().count() + 43 * DAY + 13 * 3600);  // the night after the last votes
  Login();
  EXPECT_EQ(entry(3).at("contest_status"), "5");
  EXPECT_EQ(entry(3).at("ranking"), 0) << "the results aren't out";
  go_to(50);  // August
  const int64_t rank = entry(3).at("ranking").as_int64();
  EXPECT_GT(rank, 0);
  const auto prizes = [](Device& device) {
    const json::object box = device.Call("present/list", "{}").res;
    return std::ranges::count_if(box.at("present_list").as_array(), [](const json::value& present) {
      return present.at("title_text") == "コンテストの賞品";
    });
  };
  // Every visible entry gets one prize, the first ten a second and the winner a third: rank 1 gets
  // 3, rank 7 gets 2, rank 40 gets 1.
  const int won = rank == 1 ? 3 : rank <= 10 ? 2 : 1;
  EXPECT_EQ(prizes(*this), won) << rank;
  Login();
  EXPECT_EQ(prizes(*this), won) << "only once";
  muted.Login();
  EXPECT_EQ(muted.Call("app_sns/get_contest_join_info", {{"contest_id", 3}}).res.at("ranking"), 0);
  EXPECT_EQ(prizes(muted), 0) << "nobody sees that entry";

  Device winner = Other("hanako");
  // One contest follows another each month, so after the third in June and the fourth in July, the
  // fifth takes entries in August and votes in September.
  EXPECT_EQ(winner.Call("app_sns/post", Photo(5)).res.at("is_success"), true);
  go_to(80);  // September
  winner.Login();
  const json::value best = winner.Call("app_sns/get_contest_join_info", {{"contest_id", 5}}).res.at("man_id");
  Call("debug/add_item", {{"add_item_data", {Join({{"num", 900}}, ticket)}}});
  // The fifth contest takes tickets, like the second. 900 votes at once are enough to put hanako's
  // entry first.
  EXPECT_EQ(vote(5, best, 900).res.at("is_success"), true);
  EXPECT_EQ(list(53, 5).at(0).at("man_id"), best);
  EXPECT_EQ(list(53, 5).at(1).at("rank"), 2);
  winner.Call("user/delete_register", "");
  // The ranks close up when an account is deleted: who was second moves to 1 and leaves no gap.
  EXPECT_EQ(list(53, 5).at(0).at("rank"), 1) << "the first one has left";
}

// Whenever somebody comes, the others have been there, and there is something going on.
TEST_F(SocialTest, GoesOnLiving) {
  constexpr int64_t DAY = 24 * 3600;
  // The file is needed because the test reads and changes the database beside the server.
  _settings.data = _folder;
  Start();
  _user_id = -1;
  Login();
  Call("app_sns/get_data", Query(0));
  // An earlier version had planned no more posts.
  Database(_folder + "/game.sqlite").RunScript("DELETE FROM plans WHERE deed = 'post'");
  // The server is started anew for days 25, 90 and 1600, but keeps running for 2500, 2400 and
  // 2402. So it has to fill long gaps both at a start and while it runs, and go on after the clock
  // went back by 100 days.
  for (const int64_t day : {25, 90, 1600, 2500, 2400, 2402}) {  // once it is set back
    Clock::SetAhead(UntilNoon().count() + day * DAY);
    if (day < 2000) Start();  // the last time it has run on
    Login();
    const json::object feed = Call("app_sns/get_data", Query(0)).res;
    // Compares dates as text, which works because DateText and created_at share one form with the
    // largest unit first. Only the first page is counted, so 30 is the most it can give.
    const auto posted_since = [&](int64_t days) {
      const std::string start = DateText(Clock::Now() - days * DAY);
      return std::ranges::count_if(feed.at("sns_data_list").as_array(), [&](const json::value& post) {
        return post.at("created_at").as_string() >= start;
      });
    };
    EXPECT_GE(posted_since(1), 1) << day;
    EXPECT_GE(posted_since(7), 10) << day;
    const json::object latest = Call("app_sns/get_data", Query(5, {{"action_ranking_type", 1}})).res;
    EXPECT_FALSE(Works(latest).empty()) << "those of the last six hours";
    std::set<int64_t> phases;
    const json::object contests = Call("app_sns/get_contest_list", {{"offset", 0}}).res;
    EXPECT_LE(contests.at("contest_status_list").as_array().size(), 7u) << day;
    for (const json::value& contest : contests.at("contest_status_list").as_array()) {
      const int64_t phase = contest.at("status").as_int64();
      phases.insert(phase);
      // Whoever opens a contest that takes votes must find something to vote for.
      if (phase == 4) {
        const json::object entries =
            Call("app_sns/get_data", Query(50, {{"contest_id", contest.at("contest_id")}})).res;
        EXPECT_GT(Works(entries).size(), 5u) << day;
      }
    }
    for (const int phase : {1, 2, 4, 6}) EXPECT_TRUE(phases.contains(phase)) << phase << " on day " << day;
    const json::object news = Call("notice/list", R"({"notice_list_data":{"region":"JPN"}})").res;
    EXPECT_GE(news.at("notice_list").at(0).at("release_at").as_string(), DateText(Clock::Now() - 31 * DAY));
    // Counts posts outside contests that use a picture from the album. Equal numbers of posts and
    // of different prefixes mean that no picture is in use twice.
    const json::object album =
        Database(_folder + "/game.sqlite")
            .Find(
                "SELECT count(*) AS posts, count(DISTINCT file_path_prefix) AS pictures "
                "FROM works WHERE contest_id = -1 AND file_path_prefix GLOB 'album/*'");
    EXPECT_EQ(album.at("posts"), album.at("pictures")) << "nobody's page shows a picture twice";
    EXPECT_GT(album.at("pictures").as_int64(), 65) << "all take their turn";
  }
}

// What its list begins with goes on with the next page, whatever people have posted again since.
TEST_F(SocialTest, PicksOneSubjectForTheWholeDay) {
  for (int day = 1; day <= 15; ++day) {
    std::set<json::string> subjects;
    for (const int hours : {-7, 12}) {
      // Seven hours before noon is five in the morning, twelve after it is midnight. Both lie in
      // the same day of the game, which lasts until four, though the date has changed by the
      // second.
      Clock::SetAhead(UntilNoon().count() + (24 * day + hours) * 3600);
      Login();
      subjects.insert(Call("app_sns/get_data", Query(6)).res.at("pickup_keyword").as_string());
    }
    EXPECT_EQ(subjects.size(), 1u) << "day " << day << ": " << *subjects.begin() << ", "
                                   << *subjects.rbegin();
  }
}

// A contest begins at midnight, the game's day at four.
TEST_F(SocialTest, KeepsWhatWasAchievedInAnEvent) {
  constexpr int64_t DAY = 24 * 3600;
  Call("mission/add_cnt", R"([{"Key":"ZR_EDIT_MOVIE_SAVE","Value":1}])");
  // Twelve and a half days after noon of 18 June, and 1800 seconds more. The new contest has
  // begun, but in the game it is still 30 June.
  Clock::SetAhead(UntilNoon().count() + 12 * DAY + DAY / 2 + 1800);
  const json::value user = Login().Part("user");  // half past midnight, on the first of July
  EXPECT_EQ(user.at("exp"), 20);
  // Joins all matching presents into one text without a separator, so a reward sent twice would
  // read "901 x100901 x100" and fail the comparison.
  const auto presents = [&] {
    std::string found;
    const json::object box = Call("present/list", "{}").res;
    for (const json::value& present : box.at("present_list").as_array())
      if (present.at("title_text") == "ミッションのごほうび")
        found += json::serialize(present.at("item_type")) + " x" + json::serialize(present.at("item_num"));
    return found;
  };
  EXPECT_EQ(presents(), "901 x100");
  const json::value entry =
      Call("app_sns/get_data", Query(50, {{"contest_id", 3}})).res.at("contest_data_list").at(0).at("man_id");
  Call("app_sns/contest_vote", {{"contest_id", 3}, {"man_id", entry}, {"vote_num", 0}});
  // Noon of 1 July, when the game's day has changed as well. The mission of the new event can be
  // collected, and June's reward must not come again.
  Clock::SetAhead(UntilNoon().count() + 13 * DAY);
  Login();
  const json::object voted = {{"mission_id_ary", {302}}};
  EXPECT_EQ(Call("mission/acquired_reward", voted).res.at("reward_json_str_ary").as_array().size(), 1u);
  EXPECT_EQ(presents(), "901 x100") << "only once";
}

// Every third contest takes nothing but tickets: who was there before gets some for it.
TEST_F(SocialTest, SendsTicketsForVotes) {
  const auto tickets = [&](int64_t day) {
    Clock::SetAhead(UntilNoon().count() + day * 24 * 3600);
    Login();
    // Opened twice, since a second visit must not send the tickets again; they would appear twice
    // in the text.
    Call("home/top2", "{}");
    Call("home/top2", "{}");
    std::string found;
    const json::object box = Call("present/list", "{}").res;
    for (const json::value& present : box.at("present_limit_list").as_array())
      if (present.at("item_id") == 201)
        found += json::serialize(present.at("item_num")) + " until " +
                 std::string(present.at("expiration_at").as_string());
    return found;
  };
  EXPECT_EQ(tickets(0), "") << "new users bring their own";
  // In September the fifth contest takes votes, and its three tickets last until the end of that
  // month. By October they have run out, and the sixth contest needs none.
  EXPECT_EQ(tickets(80), "3 until 2025/09/30 23:59");
  EXPECT_EQ(tickets(110), "") << "October";
}

// A new user isn't alone: his first post is answered within minutes.
TEST_F(SocialTest, AnswersToPosts) {
  Call("user/name_change", {{"name", "taro"}});
  const json::value man_id = Post(*this).at("man_id");
  // Only the clock is moved here; the query that follows must already show the likes and reactions
  // due by then.
  Clock::SetAhead(UntilNoon().count() + 10 * 60);
  const json::object post = Call("app_sns/get_data", Query(2, {{"search_user_id", _user_id}}))
                                .res.at("sns_data_list")
                                .at(0)
                                .as_object();
  // Lower bounds, as more of the played people may have answered by then.
  EXPECT_GE(post.at("action_num").as_int64(), 2);
  EXPECT_GE(post.at("reaction_num").as_int64(), 1);
}

}  // namespace

}  // namespace server
