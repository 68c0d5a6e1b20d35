// How the server talks: to the app as it should be, and to all that should not be.
#include <curl/curl.h>
#include <openssl/evp.h>

#include <boost/asio.hpp>
#include <chrono>
#include <fstream>
#include <set>
#include <thread>

#include "server/Database.h"
#include "server/game/Endpoints.h"
#include "tests/app/FreshDevice.h"
#include "tests/server/Device.h"

namespace json = boost::json;
using server::Answer;
using server::Device;
using server::FromBase64;
using server::ServerTest;
using server::ToBase64;

namespace {

// Undoes AES-256-CBC with OpenSSL's usual padding. The key must have 32 bytes and the vector 16,
// since OpenSSL reads that many without being told a length. The text is never longer than the
// cipher, so a buffer of that size is enough; size + rest is the length without the padding. A
// wrong key mostly shows in EVP_DecryptFinal_ex, which then finds no valid padding.
std::string DecryptAes256(const std::string& cipher, const std::string& key, const std::string& vector) {
  const auto data = [](const std::string& text) {
    return reinterpret_cast<const unsigned char*>(text.data());
  };
  std::string text(cipher.size(), '\0');
  unsigned char* const start = reinterpret_cast<unsigned char*>(text.data());
  int size = 0, rest = 0;
  EVP_CIPHER_CTX* const context = EVP_CIPHER_CTX_new();
  EVP_DecryptInit_ex(context, EVP_aes_256_cbc(), nullptr, data(key), data(vector));
  EVP_DecryptUpdate(context, start, &size, data(cipher), static_cast<int>(cipher.size()));
  EXPECT_EQ(EVP_DecryptFinal_ex(context, start + size, &rest), 1);
  EVP_CIPHER_CTX_free(context);
  text.resize(size + rest);
  return text;
}

// Plays the app's side of app/setting: it sends 32 bytes of its own and needs them again to open
// the reply.
TEST_F(ServerTest, SendsTheSettingsOfTheRunSealedWithTheAppsBytes) {
  const std::string sent = "0123456789abcdef0123456789ABCDEF";
  const Answer answer = Call("app/setting", {{"mojiretu", ToBase64(sent)}});
  ASSERT_EQ(answer.code, 0);
  const json::object sealed = json::parse(FromBase64(answer.res.at("res").as_string()).value()).as_object();
  const auto part = [&](const char* name) { return FromBase64(sealed.at(name).as_string()).value(); };
  // "a" is the key XORed with the bytes sent, so the same XOR gives the key back; "b" is the
  // vector and "c" the cipher. What comes out is Base64 once more, with the JSON inside.
  const std::string text = DecryptAes256(part("c"), server::Xor(sent, part("a")), part("b"));
  const json::object settings = json::parse(FromBase64(text).value()).as_object();
  EXPECT_EQ(settings.at("user_icon_url_prefix"), json::value(_server->Address() + "/media/icon/"));
  EXPECT_EQ(settings.at("ccv"), "1");
}

TEST_F(ServerTest, AnswersARepeatedRequestWithoutCarryingItOutAgain) {
  Login();
  // Adds 2 at a time, so the total tells how often it was carried out: 2 after the repetition, and
  // 4 only after a Call with a new counter.
  const std::string body = R"([{"Key":"SAVE_PHOTO","Value":2}])";
  ASSERT_EQ(Call("mission/add_cnt", body).code, 0);
  const Answer again = Send("mission/add_cnt", body, Header());  // with the same counter
  EXPECT_EQ(json::serialize(again.res), R"({"mission_cnt_dic":[{"Key":"SAVE_PHOTO","Value":2}]})");
  EXPECT_EQ(json::serialize(Call("mission/add_cnt", body).res),
            R"({"mission_cnt_dic":[{"Key":"SAVE_PHOTO","Value":4}]})");

  // Keeps the header with its counter while 40 other requests go by. By then the request is too
  // old to be answered again, and it must be refused rather than counted once more.
  const json::object old_header = Header();
  for (int i = 0; i < 40; ++i) Call("home/top2", "{}");
  EXPECT_EQ(Send("mission/add_cnt", body, old_header).code, server::ERROR_USER);
}

TEST_F(ServerTest, AnswersWhatHasChangedSomethingAgainAtAnyLength) {
  // Restarts the server with its data in the test's folder, so that the test can open game.sqlite
  // beside it.
  _settings.data = _folder;
  Start();
  Login();
  // Puts 400 presents straight into the table, as a quick way to a long answer.
  server::Database(_folder + "/game.sqlite")
      .Run(
          "WITH RECURSIVE numbers(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM numbers WHERE n < 400) "
          "INSERT INTO presents (user_id, item_type, item_id, item_id_param1, item_id_param2, num, title) "
          "SELECT ?, 901, 1, 0, 0, 1, 'present_shop' FROM numbers",
          {_user_id});
  json::array all;
  const json::value waiting = Call("present/list", "").res.at("present_list");
  for (const json::value& present : waiting.as_array()) all.push_back(present.at("index"));
  const std::string body = json::serialize(json::object{{"present_get_data", all}});
  const json::object taken = Call("present/get", body).res;
  // At least 400, because others may have been waiting for the user already.
  EXPECT_GE(taken.at("present_get_list").as_array().size(), 400u);
  // The presents are gone by now, so the same list can only come from the answer that was kept,
  // and it has to be kept whole.
  EXPECT_EQ(Send("present/get", body, Header()).res, taken);
}

TEST_F(ServerTest, SendsDamagedTextsWithoutTheDamage) {
  // Each byte that belongs to no valid character becomes one U+FFFD, and the quotes after a broken
  // beginning stay: \xc3 gives one, \xe3\x81 two, \xff one, and \xed\xa0\x80, a surrogate that
  // UTF-8 doesn't allow, three.
  EXPECT_EQ(server::MendUtf8("aé\xc3\"\xe3\x81\"あ\xff\xed\xa0\x80"),
            "aé\uFFFD\"\uFFFD\uFFFD\"あ\uFFFD\uFFFD\uFFFD\uFFFD");
  _settings.data = _folder;
  Start();
  Login();
  // The bytes are "a", the first two of a character of three, and "b". Written past the server,
  // they show that stored texts are mended on their way out.
  server::Database(_folder + "/game.sqlite")
      .Run("UPDATE users SET name = CAST(x'61e38162' AS TEXT) WHERE user_id = ?", {_user_id});
  EXPECT_EQ(Login().Part("user").at("name"), "a\uFFFD\uFFFDb");
}

// Whoever asks can do nothing about it, and may ask again later.
TEST_F(ServerTest, TellsItsOwnFaultsFromBadRequests) {
  _settings.data = _folder;
  Start();
  Login();
  const json::object pose = {
      {"slot_id", 1}, {"item_type", 2}, {"item_id", 1}, {"pose_obj_data", ToBase64(server::Gzip("{}"))}};
  // Shows that the pose is saved while the table exists, so that the failure below comes from the
  // missing table alone.
  EXPECT_EQ(Call("pose/save", {{"pose_data_list", {pose}}}).code, 0);
  server::Database(_folder + "/game.sqlite").Run("DROP TABLE documents");
  // The request is in order, so this must be a status of 500 and not an answer with BAD_REQUEST.
  EXPECT_EQ(Post("pose/load", json::serialize(json::array{Header(), R"({"hash_val":""})"}))->status, 500);
}

// A pose goes in as Base64 of gzip and comes out as the plain JSON text; its picture goes in as
// Base64 and comes out as an address to fetch it from.
TEST_F(ServerTest, KeepsDocumentsUnpacked) {
  Login();
  const std::string picture = server::ReadPicture("palette.png");
  const json::object pose = {
      {"slot_id", 3},
      {"item_type", 2},
      {"item_id", 3},
      {"pose_obj_data", ToBase64(server::Gzip(R"({"joints":[]})"))},
      {"pose_img_data", {{"img_base64", ToBase64(picture)}, {"original_file_name", "a.png"}}}};
  const std::string hash =
      Call("pose/save", {{"pose_data_list", {pose}}}).res.at("hash_val").as_string().c_str();
  const Answer loaded = Call("pose/load", {{"hash_val", ""}});
  EXPECT_EQ(loaded.res.at("hash_val").as_string(), hash);
  const json::value& slot = loaded.res.at("pose_data_list").at(0);
  EXPECT_EQ(slot.at("pose_obj_data"), R"({"joints":[]})");
  const std::string address = slot.at("pose_img_data").at("file_path").as_string().c_str();
  Client client(_server->Address());
  // file_path is a full address, while the client wants only the path, so the server's own address
  // is cut off its front.
  EXPECT_EQ(client.Get(address.substr(_server->Address().size()))->body, picture);

  // Whoever has the current hash gets an empty hash and an empty list, which means that nothing
  // has changed.
  EXPECT_EQ(json::serialize(Call("pose/load", {{"hash_val", hash}}).res),
            R"({"hash_val":"","pose_data_list":[]})");
  Call("pose/delete", {{"slot_id", 3}, {"item_type", 2}, {"item_id", 3}});
  EXPECT_TRUE(Call("pose/load", {{"hash_val", hash}}).res.at("pose_data_list").as_array().empty());
  // The picture goes with its pose and can't be fetched by its old address any longer.
  EXPECT_EQ(client.Get(address.substr(_server->Address().size()))->status, 404);
}

TEST_F(ServerTest, DamagedRecordsOfPicturesCountAsNone) {
  _settings.data = _folder;
  Start();
  Login();
  const json::object diorama = {{"slot_id", 3},
                                {"diorama_obj_data", ToBase64(server::Gzip("{}"))},
                                {"diorama_img_data",
                                 {{"type", 1},
                                  {"img_base64", ToBase64(server::ReadPicture("palette.png"))},
                                  {"original_file_name", ""}}}};
  Call("diorama/save", {{"diorama_data_list", {diorama}}});
  // In this order: no JSON at all, a missing key, an address outside /media/, a list with null in
  // it, and an object instead of a list. The diorama itself must still load each time, just
  // without its picture.
  for (const char* damage : {"'x' || substr(pictures, 2)", "replace(pictures, 'file_path', 'file_pati')",
                             "replace(pictures, '/media/', '/medib/')", "'[null]'", "'{}'"}) {
    server::Database(_folder + "/game.sqlite")
        .RunScript("UPDATE documents SET pictures = " + std::string(damage));
    const Answer loaded = Call("diorama/load", {{"hash_val", ""}});
    ASSERT_EQ(loaded.res.at("diorama_data_list").as_array().size(), 1u) << damage;
    EXPECT_TRUE(loaded.res.at("diorama_data_list").at(0).at("diorama_img_data").is_null()) << damage;
    // Saving over the damaged record must work as well. It also writes a whole one again, which
    // the next round then damages in its own way.
    EXPECT_EQ(Call("diorama/save", {{"diorama_data_list", {diorama}}}).code, 0) << damage;
  }
}

TEST_F(ServerTest, ReadsOnAFullDisk) {
  _settings.data = _folder;
  Start();
  Login();
  // Uses Post to see the bare HTTP status, and so raises the counter itself; with the old counter
  // the request would count as a repetition.
  const auto rename = [&] {
    ++_counter;
    return Post("user/name_change", json::serialize(json::array{Header(), R"({"name":"みどり"})"}))->status;
  };
  {
    // The disk counts as full as long as this object lives, so the end of the block ends that too.
    const tovrik::FullDisk disk;
    for (const char* endpoint : {"inherit/check", "mission/get_cnt_list"})
      EXPECT_EQ(Call(endpoint, "{}").code, 0) << endpoint;
    for (const char* endpoint : {"diorama/load", "pose/load"})
      EXPECT_EQ(Call(endpoint, {{"hash_val", ""}}).code, 0) << endpoint;
    // Reading leaves the spare file alone. The write that finds no room gives it up first, and
    // answers 507 only when that doesn't help either.
    EXPECT_TRUE(std::filesystem::exists(_folder + "/spare-room"));
    EXPECT_EQ(rename(), 507);
    EXPECT_FALSE(std::filesystem::exists(_folder + "/spare-room")) << "it was tried with that, too";
    EXPECT_EQ(Call("inherit/check", "{}").code, 0);
  }
  // With room again the same change succeeds, and without a restart.
  EXPECT_EQ(rename(), 200);
}

TEST_F(ServerTest, ReplacesOnlyDocumentsThatTheAppKnows) {
  Login();
  // Makes the list of hashes that an app sends with a document: the MD5 in hex of each text that
  // it has seen for this slot. An empty list means that it knows of none, while null stands for an
  // app that doesn't send the list.
  const auto known = [](const std::vector<std::string>& texts) {
    json::array hashes;
    for (const std::string& text : texts) hashes.push_back(json::value(server::ToHex(server::Md5(text))));
    return hashes;
  };
  const auto diorama = [](int slot, const std::string& text, const json::value& known_hashes) {
    return json::object{{"slot_id", slot},
                        {"diorama_obj_data", ToBase64(server::Gzip(text))},
                        {"known_hash_list", known_hashes}};
  };
  const auto hash_of = [](const Answer& answer) {
    return std::string(answer.res.at("hash_val").as_string());
  };
  // Returns the new hash, or an empty one when at least one of the documents wasn't taken.
  const auto save = [&](const json::array& dioramas) {
    return hash_of(Call("diorama/save", {{"diorama_data_list", dioramas}}));
  };
  // Joins the texts of all slots in the order in which they are loaded, so "abb" is "a" in slot 1
  // and "b" in slots 2 and 3.
  const auto there = [&] {
    const Answer loaded = Call("diorama/load", {{"hash_val", ""}});
    std::string texts;
    for (const json::value& slot : loaded.res.at("diorama_data_list").as_array())
      texts += slot.at("diorama_obj_data").as_string();
    return texts;
  };
  EXPECT_NE(save({diorama(1, "a", nullptr), diorama(2, "a", nullptr)}), "") << "an older app doesn't say it";
  // Slot 1 holds "a", which this app doesn't know, so it stays. Slot 2 holds the known "a" and
  // gets "b". Slot 3 is empty, so there is nothing to lose and it gets "b" as well.
  EXPECT_EQ(save({diorama(1, "b", known({})), diorama(2, "b", known({"a"})), diorama(3, "b", known({"a"}))}),
            "");
  EXPECT_EQ(there(), "abb") << "only the first has something else";
  // Slot 2 has had "b" since the last request. As the app names its own text among the known ones,
  // sending it again isn't a conflict.
  EXPECT_NE(save({diorama(2, "b", known({"a", "b"}))}), "") << "a request that is repeated";
  const auto remove = [&](const json::value& known_hashes) {
    return hash_of(Call("diorama/delete", {{"slot_id", 1}, {"known_hash_list", known_hashes}}));
  };
  // Deleting follows the same rule: slot 1 holds "a", and the app knows only "b".
  EXPECT_EQ(remove(known({"b"})), "");
  EXPECT_EQ(there(), "abb");
  EXPECT_NE(remove(known({"a"})), "");
  EXPECT_NE(remove(known({"a"})), "") << "it's gone already";
  EXPECT_EQ(there(), "bb");

  // Saves a room as public and returns the slot that visitors are shown afterwards. The answer to
  // the save isn't looked at, as the last call is meant to be refused.
  const auto open_room = [&](int slot, const json::value& known_hashes) {
    Call("gallery/save", {{"slot_id", slot},
                          {"is_public", 1},
                          {"gallery_obj_data", ToBase64(server::Gzip("{}"))},
                          {"gallery_img_data", json::array()},
                          {"known_hash_list", known_hashes}});
    return Call("gallery/load", {{"target_user_id", _user_id}}).res.at("slot_id");
  };
  EXPECT_EQ(open_room(1, known({})), 1);
  EXPECT_EQ(open_room(2, known({})), 2);
  // Slot 1 holds a room that this app doesn't know, so nothing of the request may take effect, not
  // even is_public.
  EXPECT_EQ(open_room(1, known({})), 2) << "what stays there isn't opened, and the other not closed";
}

// Else a small request could have a large document read again and again.
TEST_F(ServerTest, ReplacesWhatIsInASlotOnceInARequest) {
  _settings.data = _folder;
  Start();
  Login();
  json::array poses;
  // Slot, item type and item id together name a place. Figure 1 gets "a", "c" and "d" in a single
  // request and figure 2 gets "b", so "d" and "b" remain.
  for (const auto& [figure, text] : {std::pair(1, "a"), {2, "b"}, {1, "c"}, {1, "d"}})
    poses.push_back({{"slot_id", 1},
                     {"item_type", 2},
                     {"item_id", figure},
                     {"pose_obj_data", ToBase64(server::Gzip(text))}});
  EXPECT_NE(Call("pose/save", {{"pose_data_list", poses}}).res.at("hash_val"), "");
  std::string texts;
  const Answer loaded = Call("pose/load", {{"hash_val", ""}});
  for (const json::value& pose : loaded.res.at("pose_data_list").as_array())
    texts += pose.at("pose_obj_data").as_string();
  EXPECT_EQ(texts, "db") << "each slot has what came last";
  // "a" and "c" were passed over within the request and never stored, so there is nothing that was
  // replaced.
  EXPECT_TRUE(server::Database(_folder + "/game.sqlite").Run("SELECT * FROM past_documents").empty());
}

// Saves rooms as open or closed and asks each time which one a visitor gets; a slot_id of 0 means
// none.
TEST_F(ServerTest, VisitorsSeeTheOneRoomThatWasOpenedLast) {
  Login();
  const auto save = [&](int slot, int is_public) {
    Call("gallery/save", {{"slot_id", slot},
                          {"is_public", is_public},
                          {"gallery_obj_data", ToBase64(server::Gzip("{}"))},
                          {"gallery_img_data", json::array()}});
    return Call("gallery/load", {{"target_user_id", _user_id}}).res.at("slot_id");
  };
  EXPECT_EQ(save(1, 1), 1);
  EXPECT_EQ(save(2, 1), 2);
  // Saving another room as closed leaves the open one as it is.
  EXPECT_EQ(save(3, 0), 2);
  EXPECT_EQ(save(2, 0), 0) << "none, and not the first one again";
}

TEST_F(ServerTest, RefusesOldVersionsMaintenanceAndYesterday) {
  Login();
  Client client(_server->Address());
  // Changes one setting while the server runs, so each step below takes effect without a restart.
  const auto set = [&](const char* name, const json::value& value) {
    EXPECT_EQ(client.Post("/control/settings", json::serialize(json::object{{name, value}}), "")->status,
              200);
  };
  set("min_rom_ver", "1.10");
  // Versions are compared number by number: the device's is older than 1.10 but not older than
  // 1.2. Compared as text, "1.10" would come before "1.2" and this would not be refused.
  const Answer old_app = Call("app/setting", "{}");
  EXPECT_EQ(old_app.code, server::ERROR_ROM_VER);
  EXPECT_EQ(old_app.sys_info.at("url"), json::value(_settings.store_url));
  set("min_rom_ver", "1.2");

  set("maintenance", {{"mainte_type", 2}, {"override_str", "closed"}, {"override_time_str", ""}});
  // This kind of maintenance closes the shop, while the home screen in the next line goes on
  // working.
  EXPECT_EQ(Call("shop/list", "").sys_info.at("override_str"), "closed");
  EXPECT_EQ(Call("home/top2", "{}").code, 0);
  set("maintenance", "");
  // An empty string ends the maintenance; any other text is refused, as an object is needed.
  EXPECT_EQ(client.Post("/control/settings", R"({"maintenance":"soon"})", "")->status, 400);

  set("ver", "2");
  // A new "ver" stops the running session until the user logs in again.
  EXPECT_EQ(Call("home/top2", "{}").code, server::ERROR_VER);
  EXPECT_EQ(Login().code, 0);

  // Type 3 moves the clock by days, so "1" is 86,400 seconds. The session belongs to the day
  // before and gets ERROR_DATE until the next login.
  const Answer tomorrow = Call("debug/time_ctrl", {{"param_type", 3}, {"param", "1"}});
  EXPECT_EQ(tomorrow.value.at("time_offset"), "86400");
  EXPECT_EQ(Call("home/top2", "{}").code, server::ERROR_DATE);
  EXPECT_EQ(Login().code, 0);
  EXPECT_EQ(Call("home/top2", "{}").code, 0);
}

TEST_F(ServerTest, HasToolsForDevelopersOnlyWhenItIsStartedForThem) {
  const char* const TOOLS[] = {"add_item",     "set_level",      "time_ctrl",     "get_user_data",
                               "app_sns_like", "app_sns_follow", "app_sns_block", "app_sns_cron"};
  // Starts the server without the tools. They and the pages under /control/ must then look as if
  // they didn't exist, so 404 and not a refusal.
  _settings.debug = 0;
  Start();
  Login();
  for (const char* const tool : TOOLS)
    EXPECT_EQ(Post(std::string("debug/") + tool, json::serialize(json::array{Header(), "{}"}))->status, 404)
        << tool;
  Client client(_address);
  EXPECT_EQ(client.Post("/control/settings", R"({"min_rom_ver":"99"})", "")->status, 404);
  EXPECT_EQ(client.Get("/control/requests")->status, 404);
  // Without debug, a purchase can't be started either.
  EXPECT_EQ(Call("shop/in_app_purchase_start", {{"birthday", 0}, {"shop_item_id", "20002"}}).res.at("is_ok"),
            false);
  // The tools have to be off by default, so that they appear only where somebody asks for them.
  EXPECT_EQ(server::Settings().debug, 0);
}

// A page in the user's browser may ask by the server's address, or by a name that it has pointed here.
TEST_F(ServerTest, AnswersNoPagesOfOthers) {
  // The address by which the server is known outside. It differs from the one on which it listens,
  // and both must be accepted.
  _settings.address = "https://tovrik.example:8443";
  Start();
  const std::string port = ":" + std::to_string(_server->Port());
  // Host has to be one of the server's own names, and Origin, where there is one, has to match as
  // a whole: ":84" is just the beginning of ":8443", and "localhost.evil.example" only begins with
  // a known name. Another port on the same machine is a stranger too, and so is "null".
  const struct {
    std::string host, origin;
    bool is_answered;
  } PAGES[] = {
      {"127.0.0.1" + port, "", true},
      {"127.0.0.1" + port, "http://127.0.0.1" + port, true},
      {"localhost" + port, "http://localhost" + port, true},
      {"[::1]" + port, "http://[::1]" + port, true},
      {"tovrik.example:8443", "https://tovrik.example:8443", true},
      {"127.0.0.1" + port, "https://tovrik.example:8443", true},  // behind a proxy
      {"127.0.0.1" + port, "https://evil.example", false},
      {"127.0.0.1" + port, "http://127.0.0.1:3000", false},
      {"127.0.0.1" + port, "https://tovrik.example:84", false},
      {"127.0.0.1" + port, "null", false},
      {"evil.example" + port, "", false},
      {"evil.example" + port, "http://evil.example" + port, false},
      {"localhost.evil.example" + port, "", false},
      {"a b", "", false},
  };
  // All rows go to the same place; only the headers tell them apart.
  Client client("http://127.0.0.1" + port);
  for (const auto& [host, origin, is_answered] : PAGES) {
    httplib::Headers headers = {{"Host", host}};
    if (!origin.empty()) headers.emplace("Origin", origin);
    EXPECT_EQ(client.Get("/pages/style.css", headers)->status, is_answered ? 200 : 403)
        << host << " " << origin;
    // An empty object changes no setting. With text/plain, a browser sends a form to another site
    // without asking that site first, so the server itself has to refuse it.
    EXPECT_EQ(client.Post("/control/settings", headers, "{}", "text/plain")->status, is_answered ? 200 : 403)
        << host << " " << origin;
  }
}

TEST_F(ServerTest, MovesAUsersClock) {
  Login();
  // Type 2 moves by hours and type 3 by days, each on top of what is set already: 3 hours are
  // 10,800 seconds, and a day less makes -75,600. Type 99 goes back to 0. Type 1 sets a date and
  // time of 14 digits; here 13:00 is an hour ahead, as the clock of the tests stands near noon. A
  // date without a time and the 31st of February are refused.
  const struct {
    int type;
    const char* param;
    int64_t ahead;  // -1: refused
  } MOVES[] = {{2, "3", 3 * 3600},  {3, "-1", 3 * 3600 - 86400}, {99, "", 0},    {1, "20250618130000", 3600},
               {1, "20250231", -1}, {1, "20250231130000", -1},   {2, "abc", -1}, {99, "", 0}};
  for (const auto& [type, param, ahead] : MOVES) {
    const Answer answer = Call("debug/time_ctrl", {{"param_type", type}, {"param", param}});
    EXPECT_EQ(answer.res.at("is_success"), ahead != -1) << param;
    const int64_t offset = std::stoll(answer.value.at("time_offset").as_string().c_str());
    if (ahead == -1) continue;
    // Leaves a minute for the time that passes between the start of the test and the call.
    EXPECT_NEAR(static_cast<double>(offset), static_cast<double>(ahead), 60) << param;
  }
}

TEST_F(ServerTest, RefusesWhatItCantRead) {
  Login();
  // These fail before any endpoint sees them, so they get an HTTP status: a request has to be an
  // array of a header and a string, and the endpoint must be a known one.
  const struct {
    const char* endpoint;
    std::string request;
    int status;
  } UNREADABLE[] = {
      {"home/top2", "", 400},
      {"home/top2", "[{}", 400},
      {"home/top2", "[{},{}]", 400},
      {"home/nowhere", "[{},\"\"]", 404},
      {"../game.sqlite", "[{},\"\"]", 404},
  };
  for (const auto& [endpoint, request, status] : UNREADABLE)
    EXPECT_EQ(Post(endpoint, request)->status, status) << endpoint << " " << request;

  // Here the request can be read and only its body is wrong, so the answer is a regular one with a
  // code: bad Base64, no JSON, a number for a name, missing keys, and data that isn't gzip.
  const struct {
    const char* endpoint;
    const char* body;
  } WRONG[] = {
      {"app/setting", R"({"mojiretu":"%%%"})"},
      {"user/name_change", "no json"},
      {"user/name_change", R"({"name":5})"},
      {"user/item_sale", R"({"item_data":[5]})"},
      {"user/item_sale", R"({"item_data":[{}]})"},
      {"mission/add_cnt", R"([{"Key":"a"}])"},
      {"diorama/save", R"({"diorama_data_list":[{"slot_id":1,"diorama_obj_data":"AAAA"}]})"},
      {"debug/add_item", R"({"add_item_data":[{"num":1}]})"},
  };
  for (const auto& [endpoint, body] : WRONG)
    EXPECT_EQ(Call(endpoint, std::string(body)).code, server::BAD_REQUEST) << endpoint << " " << body;

  // Sends JSON of the wrong shape to each endpoint there is, so a new one is tested without being
  // added here. It matters only that an answer comes that Call can read.
  for (const auto& [endpoint, entry] : server::AllEndpoints())
    for (const char* body : {"null", "5", "\"a\"", "[5]"})
      if (Call(endpoint, std::string(body)).code > server::BAD_REQUEST) {  // the session may have ended
        // The list includes endpoints that change the user or the session. Taking back a deletion
        // and logging in again keeps the remaining endpoints from being refused for that reason
        // alone.
        Call("user/delete_cancel", "{}");
        Login();
      }
}

TEST_F(ServerTest, TellsItsAddressesWrapped) {
  Client client(_server->Address());
  const Client::Reply result =
      client.Post("/switch_server/get_url.php", "v=1.0&p=a", "application/x-www-form-urlencoded");
  // Once the XOR is undone, 16 characters stand before the JSON and have to be skipped; the last
  // check shows such a beginning in front of "abc".
  const std::string text = server::Xor(FromBase64(result->body).value(), TOVRIK_SHARED_PASSWORD);
  EXPECT_EQ(json::parse(text.substr(16)).at("ApiServerUrl"), json::value(_server->Address() + "/api"));
  EXPECT_EQ(server::Xor(FromBase64(server::WrapText("abc", "k1")).value(), "k1"), "352441c200000000abc");
}

TEST_F(ServerTest, StrikesWithTheFaultsThatTestsAskFor) {
  Login();
  Client client(_server->Address());
  // Orders a fault for requests to come and returns the status of the order itself.
  const auto add = [&](const json::object& fault) {
    return client.Post("/control/faults", json::serialize(fault), "")->status;
  };
  // A misspelt key is refused. Otherwise a test would wait for a fault that never comes.
  EXPECT_EQ(add({{"stattus", 500}}), 400);

  // The path is only a beginning and so fits /api/home/top2. One request is skipped and two are
  // struck, after which the fault is used up: 200, 500, 500, 200.
  add({{"path", "/api/home"}, {"status", 500}, {"times", 2}, {"skip", 1}});
  const std::string request = json::serialize(json::array{Header(), "{}"});
  for (const int status : {200, 500, 500, 200}) EXPECT_EQ(Post("home/top2", request)->status, status);
  // Requests that were struck are counted as well.
  EXPECT_EQ(json::parse(client.Get("/control/requests")->body).at("/api/home/top2"), 4);

  add({{"code", 9003}, {"sys_info", {{"mainte_type", 2}}}});
  EXPECT_EQ(Call("home/top2", "{}").sys_info.at("mainte_type"), 2);
  add({{"code", 55}, {"vek_error_code", "1234-5678"}});
  EXPECT_EQ(Call("home/top2", "{}").vek_error_code, "1234-5678");

  // A reply is JSON in gzip in Base64, and each kind of damage leaves the layers around it whole:
  // first Base64 itself can't be read, then only the gzip, then only the JSON, which breaks off.
  // "body" leaves nothing at all.
  add({{"broken", "base64"}});
  EXPECT_FALSE(FromBase64(Post("home/top2", request)->body));
  add({{"broken", "gzip"}});
  EXPECT_FALSE(server::Gunzip(FromBase64(Post("home/top2", request)->body).value()));
  add({{"broken", "json"}});
  EXPECT_EQ(server::Gunzip(FromBase64(Post("home/top2", request)->body).value()), "{\"code\":0,");
  add({{"broken", "body"}});
  EXPECT_EQ(Post("home/top2", request)->body, "");

  // The connection ends in the middle of the reply, which the client reports as a failed read and
  // not as a status.
  add({{"cut", 10}});
  EXPECT_EQ(Post("home/top2", request).error(), httplib::Error::Read);
  add({{"cut", -1}});
  EXPECT_EQ(Post("home/top2", request).error(), httplib::Error::Read);
  add({{"status", 302}, {"location", "/api/elsewhere"}});
  EXPECT_EQ(Post("home/top2", request)->get_header_value("Location"), "/api/elsewhere");

  // More than 300 bytes at 1000 a second take over 300 ms, which with the delay of 100 ms makes
  // more than 400.
  add({{"path", "/pages"}, {"bytes_per_second", 1000}, {"delay_ms", 100}});
  const auto start = std::chrono::steady_clock::now();
  EXPECT_GT(client.Get("/pages/contact/thanks.html")->body.size(), 300u);
  EXPECT_GT(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(400));

  // Carried out, but the reply is lost: the repeated request gets it.
  add({{"status", 503}, {"handled", true}});
  // A new counter for the request, which Send then repeats with the same header. The total of 1
  // shows that it was carried out once, though the first reply was a 503.
  ++_counter;
  const std::string count = json::serialize(json::array{Header(), R"([{"Key":"SAVE_PHOTO","Value":1}])"});
  EXPECT_EQ(Post("mission/add_cnt", count)->status, 503);
  EXPECT_EQ(json::serialize(Send("mission/add_cnt", R"([{"Key":"SAVE_PHOTO","Value":1}])", Header()).res),
            R"({"mission_cnt_dic":[{"Key":"SAVE_PHOTO","Value":1}]})");
}

// In which a page comes over TLS; 0 when it doesn't.
long HttpVersion(int port, const std::string& authority_file) {
  CURL* const curl = curl_easy_init();
  // curl keeps a copy of the text, so the temporary string may go at the end of the statement.
  curl_easy_setopt(curl, CURLOPT_URL,
                   ("https://localhost:" + std::to_string(port) + "/pages/style.css").c_str());
  curl_easy_setopt(curl, CURLOPT_CAINFO, authority_file.c_str());
  // Asks for the headers alone, which is enough to learn the version.
  curl_easy_setopt(curl, CURLOPT_NOBODY, 1L);
  long version = 0;
  // If the certificate isn't vouched for by authority_file, the transfer fails and the version
  // stays 0.
  if (curl_easy_perform(curl) == CURLE_OK) curl_easy_getinfo(curl, CURLINFO_HTTP_VERSION, &version);
  curl_easy_cleanup(curl);
  return version;
}

TEST_F(ServerTest, OutlastsARestartAndSpeaksTls) {
  _settings.data = _folder;
  // Port 0 lets the system choose a free one; TlsPort() and Http2Port() tell which it was.
  _settings.tls_port = 0;
  _settings.http2_port = 0;
  Start();
  Login();
  Call("user/name_change", {{"name", "じろう"}});
  const std::string picture = server::ReadPicture("palette.png");
  const json::object pose = {
      {"slot_id", 1},
      {"item_type", 2},
      {"item_id", 1},
      {"pose_obj_data", ToBase64(server::Gzip("{}"))},
      {"pose_img_data", {{"img_base64", ToBase64(picture)}, {"original_file_name", ""}}}};
  // Addresses of pictures must not be made from this header, or they would lead to a place that
  // the client named.
  _headers = {{"Host", "localhost:9"}};  // never handed on
  Call("pose/save", {{"pose_data_list", {pose}}});
  // A second start on the same folder, and on purpose without a login: the session has to come
  // from the files.
  Start();
  const Answer loaded = Call("pose/load", {{"hash_val", ""}});
  ASSERT_EQ(loaded.code, 0) << "the session goes on";
  const std::string address =
      loaded.res.at("pose_data_list").at(0).at("pose_img_data").at("file_path").as_string().c_str();
  // The address must fit the server that runs now, and the picture is then fetched from it.
  ASSERT_TRUE(address.starts_with(_address + "/media/")) << address;
  EXPECT_EQ(Client(_address).Get(address.substr(_address.size()))->body, picture);
  EXPECT_EQ(Login().Part("user").at("name"), "じろう");

  EXPECT_EQ(HttpVersion(_server->TlsPort(), _server->AuthorityFile()), CURL_HTTP_VERSION_1_1);
  EXPECT_EQ(HttpVersion(_server->Http2Port(), _server->AuthorityFile()), CURL_HTTP_VERSION_2_0);
  // The usual authorities of the system don't know the server's own one, so the connection must
  // fail. This also shows that the checks above did verify the certificate.
  EXPECT_EQ(HttpVersion(_server->TlsPort(), "/etc/ssl/certs/ca-certificates.crt"), 0) << "not vouched for";
}

TEST_F(ServerTest, GoesOnWithWhatAnEarlierVersionKept) {
  constexpr int64_t LAST_DAY = 12 * 86400;  // of a contest, and of its event in earlier versions
  _settings.data = _folder;
  // Counts for the mission on the last day of one event; after the restart it is a day later.
  server::Clock::SetAhead(UntilNoon().count() + LAST_DAY);
  Start();
  const json::value user = Login().Part("user").at("user_id");
  Call("mission/add_cnt", R"([{"Key":"ZR_EDIT_MOVIE_SAVE","Value":1}])");
  // Closes the server and its database before the tables are changed beneath it.
  _server.reset();
  server::Clock::SetAhead(UntilNoon().count() + LAST_DAY + 86400);
  // Takes away columns and a table that an earlier version didn't have yet, so that the next start
  // has to add them without losing the user.
  server::Database(_folder + "/game.sqlite")
      .RunScript(
          "ALTER TABLE users DROP COLUMN birthday; ALTER TABLE mission_days DROP COLUMN event_end; "
          "DROP TABLE trades");
  // Opens the folder to everybody, so that the check at the end shows that the start itself closes
  // it again.
  std::filesystem::permissions(_folder, std::filesystem::perms::all);
  Start();
  EXPECT_EQ(Login().Part("user").at("user_id"), user);
  // Yesterday's count belongs to the event that is over, so it earns no reward in this one.
  EXPECT_EQ(Call("mission/acquired_reward", {{"mission_id_ary", {304}}}).code, server::BAD_REQUEST)
      << "the next event begins anew";
  EXPECT_EQ(std::filesystem::status(_folder).permissions(), std::filesystem::perms::owner_all)
      << "nobody else reads who they are";
}

TEST_F(ServerTest, NamesADamagedFile) {
  _settings.data = _folder;
  // The message has to name the whole path, so the relative one of the folder wouldn't be found in
  // it.
  const std::string path = std::filesystem::absolute(_folder) / "game.sqlite";
  for (const int place : {0, 100}) {  // no database any more; one whose tables can't be read
    std::filesystem::remove(path);
    // Makes a fresh database and closes it again, so that the damage goes into a file at rest.
    Start();
    _server.reset();
    // Opened for reading and writing, the file keeps its length, and only 2000 bytes are
    // overwritten. At 0 that destroys the header of SQLite; at 100 the header stays and what
    // follows it is lost.
    std::fstream(path, std::ios::in | std::ios::out).seekp(place) << std::string(2000, 'x');
    try {
      Start();
      // Reached only when the start didn't throw, which would mean that the damage went unnoticed.
      ADD_FAILURE() << "started with damage at " << place;
    } catch (const std::exception& fault) {
      EXPECT_NE(std::string(fault.what()).find(path + " is damaged"), std::string::npos) << fault.what();
    }
  }
}

TEST_F(ServerTest, RefusesWhatWouldGrow) {
  _settings.data = _folder;
  Start();
  Login();
  server::Database database(_folder + "/game.sqlite");
  const std::string small = ToBase64(server::Gzip("{}"));
  const auto save = [&](int slot) {
    const json::object diorama = {{"slot_id", slot}, {"diorama_obj_data", small}};
    return Call("diorama/save", {{"diorama_data_list", {diorama}}}).code;
  };
  EXPECT_EQ(save(1), 0);
  // Makes the stored text 32 MiB less 2 bytes long, all spaces. The "{}" of slot 2 fills it up to
  // exactly 32 MiB, which is still allowed, and slot 3 goes beyond.
  database.Run("UPDATE documents SET text = printf('%*s', ?, '')", {(32 << 20) - 2});
  EXPECT_EQ(save(2), 0);
  EXPECT_EQ(save(3), server::BAD_REQUEST) << "the app couldn't load them all";
  const auto save_pose = [&](int slot, int type, int figure, const std::string& picture_name = "a.png") {
    const json::object picture = {{"img_base64", ToBase64(server::ReadPicture("palette.png"))},
                                  {"original_file_name", picture_name}};
    const json::object pose = {{"slot_id", slot},
                               {"item_type", type},
                               {"item_id", figure},
                               {"pose_obj_data", small},
                               {"pose_img_data", picture}};
    return Call("pose/save", {{"pose_data_list", {pose}}}).code;
  };
  EXPECT_EQ(save_pose(6, 2, 1), 0);
  // Slot 6 was the last that is allowed, so 7 and 0 lie just outside; then come an item type that
  // has no poses and a figure that doesn't exist.
  for (const auto& [slot, type, figure] : {std::tuple(7, 2, 1), {0, 2, 1}, {1, 3, 1}, {1, 2, 9999}})
    EXPECT_EQ(save_pose(slot, type, figure), server::BAD_REQUEST) << slot << " " << type << " " << figure;
  // A file name of 256 characters is too long, though the pose itself is in order.
  EXPECT_EQ(save_pose(1, 2, 1, std::string(256, 'a')), server::BAD_REQUEST);
  // Swells the stored picture to 1000 bytes below 64 MiB, which leaves just enough room for one
  // more small one. Two pictures of 32 MiB then fill it completely, and the next is refused.
  database.Run("UPDATE media SET bytes = zeroblob(?)", {(64 << 20) - 1000});
  EXPECT_EQ(save_pose(1, 2, 1), 0);
  database.Run("UPDATE media SET bytes = zeroblob(?)", {32 << 20});
  EXPECT_EQ(save_pose(2, 2, 1), server::BAD_REQUEST) << "each user has room for so many pictures";
  // A header of 3 MiB, sent to an endpoint that answers without a login.
  const json::object header = {{"rom_ver", json::string(3 << 20, '1')}};
  EXPECT_EQ(Post("app/setting", json::serialize(json::array{header, ""}))->status, 400) << "by anybody";
  // A list of 100,001 numbers is only some 200 KB long, so it is refused for the number of its
  // values and not for its size.
  std::string list = "[0";
  for (int i = 0; i < 100'000; ++i) list += ",0";
  EXPECT_EQ(Post("mission/add_cnt", "[{}," + json::serialize(json::value(list + "]")) + "]")->status, 400);
  // Announces 70 MB and sends none of them. The refusal must follow from the length alone; a
  // server that waited for the body would leave getline waiting too.
  boost::asio::ip::tcp::iostream announced("127.0.0.1", std::to_string(_server->Port()));
  announced << "POST /api/home/top2 HTTP/1.1\r\nContent-Length: 70000000\r\n\r\n" << std::flush;
  std::string status;
  std::getline(announced, status);
  EXPECT_NE(status.find(" 413 "), std::string::npos) << status;
}

TEST_F(ServerTest, ServesManyWhileOthersAreSilentOrSlow) {
  namespace asio = boost::asio;
  asio::io_context context;
  const asio::ip::tcp::endpoint place(asio::ip::make_address("127.0.0.1"), _server->Port());
  std::vector<asio::ip::tcp::socket> others;
  // Opens 1200 connections that stay open until the test ends. Every fourth sends the beginning of
  // a request, broken off at varying places; the others say nothing.
  for (int i = 0; i < 1200; ++i) {
    others.emplace_back(context).connect(place);
    const std::string start = "POST /api/home/top2 HTTP/1.1\r\nContent-Length: 1000\r\n\r\n[";
    if (i % 4 == 0) asio::write(others.back(), asio::buffer(start.data(), i % start.size()));
  }
  _server->GetFaults().Add({{"path", "/pages"}, {"delay_ms", 600'000}, {"times", 0}});
  // Takes places 1, 5, 9 and so on up to 397, which have sent nothing so far. Each asks for a page
  // that is held back for ten minutes.
  for (int i = 0; i < 100; ++i)
    asio::write(others[4 * i + 1], asio::buffer(std::string("GET /pages/style.css HTTP/1.1\r\n\r\n")));

  // None of these would wait for them to end.
  std::vector<Device> devices(200);
  std::vector<std::thread> threads;
  // Each thread works on a device of its own. The vector no longer grows, so the references stay
  // valid, while i is copied because the loop goes on changing it.
  for (size_t i = 0; i < devices.size(); ++i)
    threads.emplace_back([&device = devices[i], i, this] {
      device._address = _address;
      // Gives each device a name of its own, so that each login makes another user.
      device._device += std::to_string(i);
      EXPECT_EQ(device.Login().code, 0);
      for (const char* endpoint : {"home/top", "mission/get_cnt_list", "home/top2"})
        EXPECT_EQ(device.Call(endpoint, "{}").code, 0);
    });
  for (std::thread& thread : threads) thread.join();
  std::set<int64_t> users;
  for (const Device& device : devices) users.insert(device._user_id);
  // Fewer users than devices would mean that logins at the same moment had been mixed up.
  EXPECT_EQ(users.size(), devices.size());
}

}  // namespace
