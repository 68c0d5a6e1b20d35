// Who a user is: devices, logins, profiles, moving house and leaving for good.
#include <sys/fsuid.h>

#include <boost/asio.hpp>
#include <filesystem>
#include <future>

#include "shared/Accounts.h"
#include "tests/server/Device.h"

namespace asio = boost::asio;
namespace json = boost::json;
using asio::ip::tcp;
using server::Answer;
using server::FromBase64;
using server::ServerTest;
using server::ToBase64;

namespace {

// Both servers give the same number to their first user, so the number can't tell whose account it
// is. `user_hash` can: it stays the same at one server and differs at the next.
TEST_F(ServerTest, TellsItsAccountsFromThoseOfALostServer) {
  const json::value hash = Login().res.at("user_hash");
  // With -1 as its number, `Header` sends the plain device name in place of the hashed identity,
  // as a device does that has no account yet.
  const int64_t user_id = std::exchange(_user_id, -1);
  EXPECT_EQ(Login().res.at("user_hash"), hash);
  // No data folder is set, so the new server knows nothing of the old one's users.
  Start();
  _user_id = -1;
  EXPECT_NE(Login().res.at("user_hash"), hash);
  EXPECT_EQ(_user_id, user_id) << "numbers begin anew";
}

TEST_F(ServerTest, KnowsADeviceAgainByItsHashedIdentity) {
  const Answer first = Login();
  ASSERT_EQ(first.code, 0);
  const std::string half = FromBase64(first.res.at("fruits").as_string()).value();
  // The content key comes in two parts: the bytes of `sports` combined by exclusive or with those
  // of `fruits` give it back.
  EXPECT_EQ(server::Xor(FromBase64(first.res.at("sports").as_string()).value(), half), _settings.content_key);
  EXPECT_FALSE(first.Part("item").as_array().empty());
  EXPECT_TRUE(first.Part("tutorial").at("lock_target_param_list").is_array());

  const int64_t user_id = _user_id;
  // Kept before the second login replaces `_token`, so that it stands for an older session below.
  const std::string old_token = _token;
  EXPECT_EQ(Login().code, 0);
  EXPECT_EQ(_user_id, user_id);

  // Whoever isn't that device, or has an older session, is turned away.
  const struct {
    const char* what;
    // `Header` puts these in last, so each replaces what the device would send. With only
    // `user_id` changed, for example, the identity is still that of the real user, and the two no
    // longer match.
    json::object changes;
  } REFUSED[] = {
      {"plain identity", {{"unique_str", _device}}},
      {"another user's identity", {{"unique_str", Identity(user_id + 1)}}},
      {"unknown user", {{"user_id", user_id + 1}}},
      {"no user", {{"user_id", -1}, {"unique_str", ""}}},
      {"older session", {{"token", old_token}}},
      {"no counter", {{"counter", nullptr}}},
  };
  for (const auto& refused : REFUSED)
    EXPECT_EQ(Call("home/top2", "{}", refused.changes).code, server::ERROR_USER) << refused.what;
  // The session has outlived all the refused calls, so nobody can end it by sending a bad header.
  EXPECT_EQ(Call("home/top2", "{}").code, 0);
}

TEST_F(ServerTest, KnowsALoginThatIsSentAgain) {
  // This is the header of a device without number or token, made before `Login` changes both.
  // `replay` sends it by `Send`, which leaves the counter as it is, where `Call` would raise it.
  json::object first = Header();
  EXPECT_EQ(Login().code, 0);
  const auto replay = [&](const json::object& header) { return Send("user/register", "{}", header); };
  EXPECT_EQ(replay(first).value.at("token"), json::value(_token)) << "the reply may have been lost";
  // This call brings the new token, which shows that the reply to the login has arrived. From here
  // on the same login isn't answered with a token again.
  EXPECT_EQ(Call("home/top2", "{}").code, 0);
  EXPECT_NE(replay(first).code, 0);

  // The app starts again.
  _token = "";
  // This is the first half of `Device::Login` done by hand, so that the header of the second half
  // can be kept and sent several times.
  const Answer settings = Call("app/setting", {{"mojiretu", ToBase64(std::string(32, '0'))}});
  _token = settings.value.at("token").as_string().c_str();
  const json::object login = Header();
  const Answer opened = replay(login);
  _token = opened.value.at("token").as_string().c_str();
  // Until the token is used, the repeated login gives the same one, not a second session that
  // would shut out the first.
  EXPECT_EQ(replay(login).value.at("token"), json::value(_token));
  EXPECT_EQ(Call("home/top2", "{}").code, 0);
  const Answer refused = replay(login);
  // The refusal must have another code than that of an unknown user, and must leave the owner's
  // session as it was.
  EXPECT_NE(refused.code, 0);
  EXPECT_NE(refused.code, server::ERROR_USER) << "the app would give the account up";
  EXPECT_EQ(Call("home/top2", "{}").code, 0) << "the owner stays";
}

TEST_F(ServerTest, ChangesNameProfileAndBirthday) {
  Login();
  // No name may be empty, of blanks alone, too long or of two lines. The third has blanks outside
  // ASCII: the wide space, the space of no width and the Hangul filler.
  for (const char* name : {"", "   ", "\u3000\u200B\u3164", "12345678901", "a\nb"})
    EXPECT_EQ(Call("user/name_change", {{"name", name}}).res.at("is_success"), 0) << name;
  // The limit counts characters, not bytes: these eleven take 33 bytes in UTF-8, and the eleven
  // digits above are refused just the same.
  const Answer renamed = Call("user/name_change", {{"name", "十文字の名前はここまで"}});
  EXPECT_EQ(renamed.res.at("is_success"), 0) << "eleven characters";
  // Quote, bracket and dashes come back as typed, so the name isn't taken for a part of an SQL
  // statement. Only the wide blank at its end is cut.
  EXPECT_EQ(Call("user/name_change", {{"name", "たろう'); --\u3000"}}).Part("user").at("name"),
            "たろう'); --")
      << "as it's looked for, without the blank behind it";

  const std::string picture = server::ReadPicture("rgb.jpg");
  // The profile can only show an honour that the user owns, so the one with id 1 is given first.
  // The change to 77 further down lacks this.
  Call("debug/add_item", R"({"add_item_data":[{"item_type":60,"item_id":1,"num":1}]})");
  json::object profile = {{"honor_id", 1},
                          {"is_icon_change", true},
                          {"is_honor_change", true},
                          {"img_base64", ToBase64(picture)}};
  EXPECT_EQ(Call("user/profile_change", profile).Part("user").at("honor_id"), 1);
  Client client(_server->Address());
  const std::string icon = "/media/icon/" + std::to_string(_user_id);
  EXPECT_EQ(client.Get(icon)->body, picture);
  EXPECT_EQ(client.Get(icon)->get_header_value("Content-Type"), "image/jpeg");
  profile["honor_id"] = 77;
  EXPECT_EQ(Call("user/profile_change", profile).res.at("is_success"), false) << "not owned";
  // The honour 77 is still in the request but no longer counts. As `is_icon_change` is still true,
  // the empty picture takes the old one away, and its address then answers 404.
  profile["is_honor_change"] = false;
  profile["img_base64"] = "";
  EXPECT_EQ(Call("user/profile_change", profile).res.at("is_success"), true);
  EXPECT_EQ(client.Get(icon)->status, 404);

  // A birthday is a number of the form year, month, day. The first has month 13 and day 41, the
  // second is the 31st of February.
  for (const int no_day : {20011341, 20010231})
    EXPECT_EQ(Call("user/birthday_change", {{"birthday", no_day}}).res.at("is_success"), false) << no_day;
  EXPECT_EQ(Call("user/birthday_change", {{"birthday", 20010203}}).Part("user").at("birthday"), 20010203);
  // This is a day like the one before, so it's refused only because a birthday has been set.
  EXPECT_EQ(Call("user/birthday_change", {{"birthday", 19010203}}).res.at("is_success"), false)
      << "only once";
}

TEST_F(ServerTest, MovesAnAccountToAnotherDevice) {
  Login();
  Call("user/name_change", {{"name", "はなこ"}});
  // Something to find again: the new device must be told of slot 2 in `gallery_list`.
  Call("gallery/save", {{"slot_id", 2},
                        {"is_public", 0},
                        {"gallery_obj_data", ToBase64(server::Gzip("{}"))},
                        {"gallery_img_data", json::array()}});
  const json::value code = Call("inherit/make", {{"inherit_password", "secret"}}).res.at("inherit_code");
  const int64_t user_id = _user_id;
  // From here on the calls come from a device without an account, while the account stays with the
  // number kept in `user_id`.
  _user_id = -1;
  const auto take = [&](const char* password) {
    return Call("inherit/input", {{"inherit_data", {{"code", code}, {"password", password}}}}).res;
  };
  // The password has to match to the letter: a capital S is enough to be refused.
  EXPECT_EQ(take("Secret").at("is_success"), 0);
  const json::object account = take("secret");
  EXPECT_EQ(account.at("user_name"), "はなこ");
  EXPECT_EQ(account.at("user_id"), user_id);
  EXPECT_EQ(account.at("gallery_list").at(0).at("slot_id"), 2);
  EXPECT_EQ(take("secret").at("is_success"), 1) << "the first reply may have been lost";
  // The same code has now been taken three times, which is allowed until the new device logs in.
  // The identity in this last reply is the one that counts; the one from the first reply is
  // refused below.
  const json::object again = take("secret");

  _user_id = user_id;
  EXPECT_EQ(Login().code, 0) << "the new device hasn't come yet";
  // The server names the new device itself. `Identity` hashes that name with the number of the
  // user, as it did with the old name.
  const std::string old_device = std::exchange(_device, again.at("unique_str").as_string().c_str());
  EXPECT_EQ(Login().code, 0);
  EXPECT_EQ(Login().code, 0);
  // The login of the new device has used up the code, so not even the right password helps now.
  EXPECT_EQ(take("secret").at("is_success"), 0) << "a code serves once";
  // Neither the device that gave the account away nor the identity that a later reply replaced
  // gets in. Both are told that the account has moved, so the app can say more than that the user
  // is unknown.
  for (const std::string& device : {old_device, std::string(account.at("unique_str").as_string())}) {
    _device = device;
    const Answer refused = Login();
    EXPECT_EQ(refused.code, server::ERROR_USER);
    EXPECT_EQ(refused.vek_error_code, tovrik::ACCOUNT_HAS_MOVED);
  }
}

TEST_F(ServerTest, KnowsAnAccountOfTheGroupByACodeThatServesOnce) {
  Client client(_server->Address());
  // Logs in as a browser does and gives the code from the address that the reply leads to, or an
  // empty text when there is none.
  const auto log_in = [&](const std::string& account, const std::string& password,
                          const std::string& target = "http://127.0.0.1:9/") {
    const auto reply = client.Post(
        "/api/group/login?state=s&return=" + target,
        httplib::MultipartFormDataItems{{"account", account, "", ""}, {"password", password, "", ""}});
    const std::string place = reply->get_header_value("Location");
    const size_t code = place.find("?code=");
    return code == std::string::npos ? "" : place.substr(code + 6, place.find('&') - code - 6);
  };
  Login();
  // Nobody has made the account before: the first login under a name creates it with the password
  // given. The guess that follows is then measured against that password.
  const std::string code = log_in("hana", "secret");
  EXPECT_FALSE(code.empty());
  EXPECT_EQ(log_in("hana", "guess"), "");
  EXPECT_EQ(log_in("hana", "secret", "http://elsewhere.example/"), "");
  // With `is_question` the server only says whose code it is. Neither is the account joined to the
  // user nor the code used up, which is why the next registration works with the same code and
  // only the one after it fails.
  EXPECT_EQ(Call("orid/register", {{"auth_code", code}, {"is_question", 1}}).res.at("v3_user_id"), "hana");
  EXPECT_EQ(Call("inherit/check", "{}").res.at("v3_user_id"), "") << "the user may still say no";
  EXPECT_EQ(Call("orid/register", {{"auth_code", code}}).res.at("v3_user_id"), "hana");
  EXPECT_EQ(Call("orid/register", {{"auth_code", code}}).res.at("v3_user_id"), "");
  EXPECT_EQ(Call("inherit/check", "{}").res.at("v3_user_id"), "hana");

  // Turns this device into another one without an account, which then wants the first user's.
  const int64_t user_id = std::exchange(_user_id, -1);
  const std::string device = std::exchange(_device, "0a1b2c3d-9999-4222-8333-0123456789ab");
  // The code went with the registration above, so it gives user 0 here. A fresh one from a new
  // login finds the user.
  EXPECT_EQ(Call("orid/inherit", {{"auth_code", code}}).res.at("user_id"), 0);
  EXPECT_EQ(Call("orid/inherit", {{"auth_code", log_in("hana", "secret")}}).res.at("user_id"), user_id);
  // This makes a second user, as the device still has -1 for its number. The group account belongs
  // to the first and can't be joined to this one as well.
  Login();
  EXPECT_EQ(Call("orid/register", {{"auth_code", log_in("hana", "secret")}}).res.at("v3_user_id"), "")
      << "it's another user's";
}

TEST_F(ServerTest, LetsNobodyGuessPasswords) {
  // The data has to lie in a file, so that the test can reach into the database below.
  _settings.data = _folder;
  Start();
  Login();
  const json::value code = Call("inherit/make", {{"inherit_password", "secret"}}).res.at("inherit_code");
  const auto take = [&](const char* password) {
    return Call("inherit/input", {{"inherit_data", {{"code", code}, {"password", password}}}});
  };
  for (int i = 0; i < 5; ++i) EXPECT_EQ(take("guess").res.at("is_success"), 0);
  // After five wrong tries even the right password gets `has_to_wait`. The app can thus tell a
  // pause from a wrong password.
  EXPECT_EQ(take("secret").res.at("has_to_wait"), 1) << "not called wrong, but not tried either";
  // Moves the last wrong try ten seconds into the past, which spares the test the waiting. The
  // server is running meanwhile and must read the time from the database, not from its memory.
  server::Database(_folder + "/game.sqlite").Run("UPDATE wrong_passwords SET last_time = last_time - 10");
  EXPECT_EQ(take("secret").res.at("is_success"), 1);
}

// Logs in to a group account, and gives the status and the page that a browser gets.
Client::Reply LogInToGroup(const std::string& address, const char* password) {
  // Each call has a client of its own, so it can be made from several threads at once. A login
  // that succeeds answers 303 and leads back to `return`; one that fails shows a page.
  return Client(address).Post(
      "/api/group/login?state=s&return=http://127.0.0.1:9/",
      httplib::MultipartFormDataItems{{"account", "hana", "", ""}, {"password", password, "", ""}});
}

TEST_F(ServerTest, ASecondClickLogsInToo) {
  const auto click = [this] { return LogInToGroup(_address, "secret")->status; };
  // The two logins run at the same time, so both may try to create the account. The one that comes
  // too late must still be let in, as its password is the same.
  std::future<int> first = std::async(std::launch::async, click);
  EXPECT_EQ(click(), 303);
  EXPECT_EQ(first.get(), 303) << "both found no such account";
}

TEST_F(ServerTest, WhoTriesPasswordsKeepsNobodyWaiting) {
  Login();
  // The body has the fields of both endpoints, so the same text serves for `inherit/input` and
  // `inherit/make`.
  const std::string guess = json::serialize(json::array{
      Header(), R"({"inherit_password":"guess","inherit_data":{"code":"a","password":"guess"}})"});
  const std::string form =
      "--b\r\nContent-Disposition: form-data; name=\"account\"\r\n\r\na\r\n"
      "--b\r\nContent-Disposition: form-data; name=\"password\"\r\n\r\nguess\r\n--b--\r\n";
  const std::pair<std::string, std::string> tries[] = {
      {"inherit/input", guess}, {"inherit/make", guess}, {"group/login?return=http://127.0.0.1:9/", form}};
  asio::io_context context;
  std::vector<tcp::socket> others;
  for (int i = 0; i < 60; ++i) {
    // The sixty requests take turns among the three endpoints, which makes twenty for each.
    const auto& [endpoint, body] = tries[i % 3];
    others.emplace_back(context).connect(
        {asio::ip::make_address("127.0.0.1"), static_cast<unsigned short>(_server->Port())});
    // Only sends, and never reads: the replies stay in the sockets, where they are counted at the
    // end. The sockets are kept open, since a server may drop the work of those who leave.
    asio::write(
        others.back(),
        asio::buffer("POST /api/" + endpoint +
                     " HTTP/1.1\r\nContent-Type: multipart/form-data; boundary=b\r\nContent-Length: " +
                     std::to_string(body.size()) + "\r\n\r\n" + body));
  }
  EXPECT_EQ(Call("inherit/check", "{}").code, 0);
  // Bytes that wait in a socket mean that its request has been answered. Fewer than ten of the
  // sixty may be so far when the ordinary call comes back, so it can't have waited for the line of
  // passwords to end.
  EXPECT_LT(std::ranges::count_if(others, [](const tcp::socket& other) { return other.available() > 0; }), 10)
      << "this call came last";
}

// All users of a machine come from one address.
TEST_F(ServerTest, WhoGuessesKeepsNobodyElseOut) {
  if (geteuid() != 0) GTEST_SKIP() << "only root can act for another user";
  const auto is_told = [&](const char* password, const std::string& state) {
    // The page names its state in the class of its body, which tells a wrong password, `refused`,
    // from a try that wasn't made, `paused`.
    return LogInToGroup(_address, password)->body.find("<body class=\"" + state + "\">") != std::string::npos;
  };
  // Creates the account as the user who runs the test, before the other user begins to guess.
  EXPECT_EQ(LogInToGroup(_address, "secret")->status, 303);
  // Waits for the end of the thread, so that all wrong tries are counted before the owner comes
  // back.
  std::async(std::launch::async, [&] {
    // Linux keeps this id for each thread and gives it to the sockets that the thread opens. The
    // guesses thus belong to another user of the machine, though they come from the same address.
    setfsuid(65534);  // of this thread alone
    for (int i = 0; i < 5; ++i) EXPECT_TRUE(is_told("guess", "refused"));
    EXPECT_TRUE(is_told("secret", "paused"));
  }).get();
  EXPECT_EQ(LogInToGroup(_address, "secret")->status, 303) << "its owner";
}

TEST_F(ServerTest, KeepsNoHashThatIsQuickToTry) {
  _settings.data = _folder;
  Start();
  Login();
  const json::value code = Call("inherit/make", {{"inherit_password", "secret"}}).res.at("inherit_code");
  // As earlier versions had them.
  const std::string of_code = server::ToHex(server::Sha256(std::string(code.as_string()) + "\nsecret"));
  // Both old forms are a plain SHA-256 of two lines, the second being the password. The first line
  // is the code for a move and the name for a group account.
  const std::string of_account = server::ToHex(server::Sha256("hana\nsecret"));
  server::Database database(_folder + "/game.sqlite");
  database.Run("UPDATE users SET inherit_password = ? WHERE user_id = ?", {of_code, _user_id});
  database.Run("INSERT INTO group_accounts (account, password) VALUES ('hana', ?)", {of_account});
  // The new server finds the old hashes in the file as it starts, and has to replace them then,
  // without knowing the passwords.
  Start();
  // The two tables are joined without a condition, so a row comes back if either of the old hashes
  // is still there. That the accounts themselves weren't lost is seen from the logins below.
  EXPECT_TRUE(database
                  .Run("SELECT 1 FROM users, group_accounts WHERE inherit_password = ? OR password = ?",
                       {of_code, of_account})
                  .empty());
  // The page, with status 200, is the refusal. The replaced hash must still tell a wrong password
  // from the right one.
  EXPECT_EQ(LogInToGroup(_address, "guess")->status, 200);
  EXPECT_EQ(LogInToGroup(_address, "secret")->status, 303);
  const json::object typed = {{"code", code}, {"password", "secret"}};
  EXPECT_EQ(Call("inherit/input", {{"inherit_data", typed}}).res.at("is_success"), 1);
}

// The machine's clock was wrong for a while.
TEST_F(ServerTest, TimesThatLieAheadCountAsNow) {
  // Without the tutorial a login brings its bonus at once, and the bonus is how the test sees
  // whether a new day has begun.
  _settings.tutorial = 0;
  Start();
  const auto log_in = [&](int day) {
    // Days are counted from noon of today, so a smaller number than before turns the clock back.
    server::Clock::SetAhead(UntilNoon().count() + day * 86400);
    return Login().res.at("login_bonus_data").as_array().size();
  };
  log_in(0);
  EXPECT_EQ(log_in(400), 2u);
  const json::value code = Call("inherit/make", {{"inherit_password", "secret"}}).res.at("inherit_code");
  const auto take = [&](const char* password) {
    return Call("inherit/input", {{"inherit_data", {{"code", code}, {"password", password}}}});
  };
  // The wrong tries are noted at day 400 and lie far ahead once the clock is right again.
  for (int i = 0; i < 5; ++i) take("guess");
  EXPECT_EQ(take("secret").res.at("has_to_wait"), 1);

  // The last bonus seems to be from day 400. Day 1 therefore brings none, but day 2 does, so the
  // user needn't wait until day 401.
  EXPECT_EQ(log_in(1), 0u);
  EXPECT_EQ(log_in(2), 2u);
  // The pause for wrong passwords doesn't last until day 400 either.
  EXPECT_EQ(take("secret").res.at("is_success"), 1);
}

TEST_F(ServerTest, DeletionCanBeTakenBack) {
  Login();
  // The account is only marked: from now on calls and logins are answered with
  // `ERROR_DELETE_USER`, and `user/delete_cancel` is the one that must still work.
  Call("user/delete_register", "");
  EXPECT_EQ(Call("home/top2", "{}").code, server::ERROR_DELETE_USER);
  EXPECT_EQ(Login().code, server::ERROR_DELETE_USER);
  EXPECT_EQ(Call("user/delete_cancel", "").code, 0);
  EXPECT_EQ(Login().code, 0);
}

TEST_F(ServerTest, DeletesAnAccountForGoodAfterThirtyDays) {
  const std::filesystem::path folder = _folder;
  _settings.data = folder;
  Start();
  Login();
  Call("user/delete_register", "");
  // Sets number and device aside and goes on as another user, since the deleted one couldn't make
  // the server do anything.
  const int64_t user_id = std::exchange(_user_id, -1);
  const std::string device = std::exchange(_device, "0a1b2c3d-9999-4222-8333-0123456789ab");
  server::Database database(folder / "game.sqlite");
  const auto days_pass = [&](int days) {
    // Lets the days pass by moving the time of the deletion back. The condition leaves alone those
    // with 0, who haven't asked to be deleted.
    database.Run("UPDATE users SET is_deleted = is_deleted - ? WHERE is_deleted > 0", {days * 24 * 3600});
    // The server must clear up by itself while others use it, so somebody logs in before the items
    // of the deleted user are counted.
    EXPECT_EQ(Login().code, 0) << "another user";
    return database.Run("SELECT 1 FROM items WHERE user_id = ?", {user_id}).empty();
  };
  EXPECT_FALSE(days_pass(29));
  // The steps add up: 29 days keep the items, and 29 + 2 = 31 are beyond the thirty.
  EXPECT_TRUE(days_pass(2));
  EXPECT_EQ(Call("home/top2", "{}").code, 0);
  // A plan for time 0 is long due, so the next call carries it out. It has one of the played users
  // follow somebody whose row is gone.
  database.Run(
      "INSERT INTO plans (time, user_id, deed, target) SELECT 0, min(user_id), 'follow', ? FROM users WHERE "
      "is_played = 1",
      {user_id});
  EXPECT_EQ(Call("home/top2", "{}").code, 0) << "somebody was about to follow the one who has left";
  _user_id = user_id;
  _device = device;
  // The device that comes back is told that the account is missing, which is another answer than
  // for one that has moved.
  EXPECT_EQ(Login().vek_error_code, tovrik::ACCOUNT_IS_MISSING);
  std::filesystem::remove_all(folder);
}

}  // namespace
