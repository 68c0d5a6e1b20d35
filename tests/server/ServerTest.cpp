// Talks to a running server as the app does, with a client of its own.
#include <curl/curl.h>
#include <gtest/gtest.h>
#include <openssl/evp.h>

#include <boost/asio.hpp>
#include <chrono>
#include <cmath>
#include <filesystem>
#include <map>
#include <set>
#include <thread>

#include "server/Receipt.h"
#include "tests/server/BooksBalance.h"
#include "tests/server/Device.h"

namespace json = boost::json;
using server::Answer;
using server::Device;
using server::FromBase64;
using server::ServerTest;
using server::ToBase64;

namespace {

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

TEST_F(ServerTest, SendsTheSettingsOfTheRunSealedWithTheAppsBytes) {
  const std::string sent = "0123456789abcdef0123456789ABCDEF";
  const Answer answer = Call("app/setting", {{"mojiretu", ToBase64(sent)}});
  ASSERT_EQ(answer.code, 0);
  const json::object sealed = json::parse(FromBase64(answer.res.at("res").as_string()).value()).as_object();
  const auto part = [&](const char* name) { return FromBase64(sealed.at(name).as_string()).value(); };
  const std::string text = DecryptAes256(part("c"), server::Xor(sent, part("a")), part("b"));
  const json::object settings = json::parse(FromBase64(text).value()).as_object();
  EXPECT_EQ(settings.at("user_icon_url_prefix"), json::value(_server->Address() + "/media/icon/"));
  EXPECT_EQ(settings.at("ccv"), "1");
}

TEST_F(ServerTest, KnowsADeviceAgainByItsHashedIdentity) {
  const Answer first = Login();
  ASSERT_EQ(first.code, 0);
  const std::string half = FromBase64(first.res.at("fruits").as_string()).value();
  EXPECT_EQ(server::Xor(FromBase64(first.res.at("sports").as_string()).value(), half), _settings.content_key);
  EXPECT_FALSE(first.Part("item").as_array().empty());
  EXPECT_TRUE(first.Part("tutorial").at("lock_target_param_list").is_array());

  const int64_t user_id = _user_id;
  const std::string old_token = _token;
  EXPECT_EQ(Login().code, 0);
  EXPECT_EQ(_user_id, user_id);

  // Whoever isn't that device, or has an older session, is turned away.
  const struct {
    const char* what;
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
  EXPECT_EQ(Call("home/top2", "{}").code, 0);
}

TEST_F(ServerTest, AnswersARepeatedRequestWithoutCarryingItOutAgain) {
  Login();
  const std::string body = R"([{"Key":"photo","Value":2}])";
  ASSERT_EQ(Call("mission/add_cnt", body).code, 0);
  const Answer again = Send("mission/add_cnt", body, Header());  // with the same counter
  EXPECT_EQ(json::serialize(again.res), R"({"mission_cnt_dic":[{"Key":"photo","Value":2}]})");
  EXPECT_EQ(json::serialize(Call("mission/add_cnt", body).res),
            R"({"mission_cnt_dic":[{"Key":"photo","Value":4}]})");

  const json::object old_header = Header();
  for (int i = 0; i < 40; ++i) Call("home/top2", "{}");
  EXPECT_EQ(Send("mission/add_cnt", body, old_header).code, server::ERROR_USER);
}

TEST_F(ServerTest, ChangesNameProfileAndBirthday) {
  Login();
  for (const char* name : {"", "   ", "12345678901", "a\nb"})
    EXPECT_EQ(Call("user/name_change", {{"name", name}}).res.at("is_success"), 0) << name;
  const Answer renamed = Call("user/name_change", {{"name", "十文字の名前はここまで"}});
  EXPECT_EQ(renamed.res.at("is_success"), 0) << "eleven characters";
  EXPECT_EQ(Call("user/name_change", {{"name", "たろう'); --"}}).Part("user").at("name"), "たろう'); --");

  const std::string picture = "\xff\xd8\xff\xe0 picture";
  json::object profile = {{"honor_id", 1},
                          {"is_icon_change", true},
                          {"is_honor_change", true},
                          {"img_base64", ToBase64(picture)}};
  EXPECT_EQ(Call("user/profile_change", profile).Part("user").at("honor_id"), 1);
  httplib::Client client(_server->Address());
  const std::string icon = "/media/icon/" + std::to_string(_user_id);
  EXPECT_EQ(client.Get(icon)->body, picture);
  EXPECT_EQ(client.Get(icon)->get_header_value("Content-Type"), "image/jpeg");
  profile["honor_id"] = 77;
  EXPECT_EQ(Call("user/profile_change", profile).res.at("is_success"), false) << "not owned";
  profile["is_honor_change"] = false;
  profile["img_base64"] = "";
  EXPECT_EQ(Call("user/profile_change", profile).res.at("is_success"), true);
  EXPECT_EQ(client.Get(icon)->status, 404);

  EXPECT_EQ(Call("user/birthday_change", {{"birthday", 20011341}}).res.at("is_success"), false);
  EXPECT_EQ(Call("user/birthday_change", {{"birthday", 20010203}}).Part("user").at("birthday"), 20010203);
  EXPECT_EQ(Call("user/birthday_change", {{"birthday", 19010203}}).res.at("is_success"), false)
      << "only once";
}

TEST_F(ServerTest, KeepsItemsAndPushesWhatChanged) {
  Login();
  const Answer added =
      Call("debug/add_item", R"({"add_item_data":[{"item_type":900,"item_id":0,"num":30}]})");
  EXPECT_EQ(added.Part("user_currency").at("free_currency"), 80);
  EXPECT_EQ(Call("user/item", R"({"item_data":{"item_type":[50]}})").res.at("item_data").at(0).at("num"), 3);

  // The app couldn't read a larger number, not even at its next login.
  const std::string many = R"({"add_item_data":[{"item_type":50,"item_id":1,"num":2147483647}]})";
  EXPECT_EQ(Call("debug/add_item", many).Part("item").at(0).at("num"), 2147483647);
}

TEST_F(ServerTest, SellsForThePricesOfItsTables) {
  Login();
  const auto item = [](int type, int id, int num) {
    return json::object{{"item_type", type},   {"item_id", id}, {"item_id_param1", 0},
                        {"item_id_param2", 0}, {"num", num},    {"item_num", num}};
  };
  const auto sell = [&](const json::array& items) { return Call("user/item_sale", {{"item_data", items}}); };
  const auto lock = [&](int is_locked) {
    json::object figure = item(1, 1, 1);
    figure["item_lock"] = is_locked;
    return Call("user/item_lock", {{"item_data", {figure}}}).Part("item").at(0).at("item_lock");
  };
  Call("debug/add_item", {{"add_item_data", {item(1, 1, 9), item(1, 2, 2)}}});  // to one of each
  const Answer sold = sell({item(1, 1, 2), item(1, 2, 1)});
  EXPECT_EQ(sold.res.at("item_data").at(0).at("num"), 2 * 100 + 300);
  EXPECT_EQ(sold.Part("item").as_array().size(), 3u) << "both figures and the points";

  const struct {
    const char* reason;
    json::array items;
  } REFUSED[] = {
      {"one stays", {item(1, 2, 2)}},
      {"together too many", {item(1, 1, 4), item(1, 1, 4)}},
      {"fewer than none", {item(1, 1, -1)}},
      {"no price", {item(50, 1, 1)}},
      {"never owned", {item(1, 1, 1), item(1, 3, 1)}},
      {"points", {item(901, 1, 1)}},
  };
  for (const auto& [reason, items] : REFUSED) {
    const Answer refused = sell(items);
    EXPECT_EQ(refused.code, server::ERROR_NOT_EXIST_DATA) << reason;
    EXPECT_TRUE(refused.state.empty()) << reason;
  }
  EXPECT_EQ(lock(1), 1);
  EXPECT_EQ(sell({item(1, 1, 1)}).code, server::ERROR_NOT_EXIST_DATA) << "locked";
  EXPECT_EQ(lock(0), 0);
  Call("debug/add_item", {{"add_item_data", {item(901, 1, 999999 - 1500 - 199)}}});
  EXPECT_EQ(sell({item(1, 1, 2)}).code, server::ERROR_NOT_EXIST_DATA) << "no room for the points";
  const Answer last = sell({item(1, 1, 1)});
  EXPECT_EQ(last.code, 0);
  EXPECT_EQ(last.Part("item").at(0).at("num"), 7) << "what was refused has changed nothing";
}

TEST_F(ServerTest, KeepsDocumentsUnpacked) {
  Login();
  const std::string picture = "\x89PNG\r\n picture";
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
  httplib::Client client(_server->Address());
  EXPECT_EQ(client.Get(address.substr(_server->Address().size()))->body, picture);

  EXPECT_EQ(json::serialize(Call("pose/load", {{"hash_val", hash}}).res),
            R"({"hash_val":"","pose_data_list":[]})");
  Call("pose/delete", {{"slot_id", 3}, {"item_type", 2}, {"item_id", 3}});
  EXPECT_TRUE(Call("pose/load", {{"hash_val", hash}}).res.at("pose_data_list").as_array().empty());
  EXPECT_EQ(client.Get(address.substr(_server->Address().size()))->status, 404);
}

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
  EXPECT_EQ(save(3, 0), 2);
  EXPECT_EQ(save(2, 0), 0) << "none, and not the first one again";
}

TEST_F(ServerTest, MovesAnAccountToAnotherDevice) {
  Login();
  Call("user/name_change", {{"name", "はなこ"}});
  Call("gallery/save", {{"slot_id", 2},
                        {"is_public", 0},
                        {"gallery_obj_data", ToBase64(server::Gzip("{}"))},
                        {"gallery_img_data", json::array()}});
  const json::value code = Call("inherit/make", {{"inherit_password", "secret"}}).res.at("inherit_code");
  const int64_t user_id = _user_id;
  _user_id = -1;
  const auto take = [&](const char* password) {
    return Call("inherit/input", {{"inherit_data", {{"code", code}, {"password", password}}}}).res;
  };
  EXPECT_EQ(take("Secret").at("is_success"), 0);
  const json::object account = take("secret");
  EXPECT_EQ(account.at("user_name"), "はなこ");
  EXPECT_EQ(account.at("user_id"), user_id);
  EXPECT_EQ(account.at("gallery_list").at(0).at("slot_id"), 2);
  EXPECT_EQ(take("secret").at("is_success"), 1) << "the first reply may have been lost";
  const json::object again = take("secret");

  _user_id = user_id;
  EXPECT_EQ(Login().code, 0) << "the new device hasn't come yet";
  const std::string old_device = std::exchange(_device, again.at("unique_str").as_string().c_str());
  EXPECT_EQ(Login().code, 0);
  EXPECT_EQ(Login().code, 0);
  EXPECT_EQ(take("secret").at("is_success"), 0) << "a code serves once";
  for (const std::string& device : {old_device, std::string(account.at("unique_str").as_string())}) {
    _device = device;
    EXPECT_EQ(Login().code, server::ERROR_USER) << "the account has moved";
  }
}

TEST_F(ServerTest, KnowsAnAccountOfTheGroupByACodeThatServesOnce) {
  httplib::Client client(_server->Address());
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
  const std::string code = log_in("hana", "secret");
  EXPECT_FALSE(code.empty());
  EXPECT_EQ(log_in("hana", "guess"), "");
  EXPECT_EQ(log_in("hana", "secret", "http://elsewhere.example/"), "");
  EXPECT_EQ(Call("orid/register", {{"auth_code", code}}).res.at("v3_user_id"), "hana");
  EXPECT_EQ(Call("orid/register", {{"auth_code", code}}).res.at("v3_user_id"), "");
  EXPECT_EQ(Call("inherit/check", "{}").res.at("v3_user_id"), "hana");

  const int64_t user_id = std::exchange(_user_id, -1);
  const std::string device = std::exchange(_device, "0a1b2c3d-9999-4222-8333-0123456789ab");
  EXPECT_EQ(Call("orid/inherit", {{"auth_code", code}}).res.at("user_id"), 0);
  EXPECT_EQ(Call("orid/inherit", {{"auth_code", log_in("hana", "secret")}}).res.at("user_id"), user_id);
  Login();
  EXPECT_EQ(Call("orid/register", {{"auth_code", log_in("hana", "secret")}}).res.at("v3_user_id"), "")
      << "it's another user's";
}

TEST_F(ServerTest, DeletionCanBeTakenBack) {
  Login();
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
  const int64_t user_id = std::exchange(_user_id, -1);
  const std::string device = std::exchange(_device, "0a1b2c3d-9999-4222-8333-0123456789ab");
  server::Database database(folder / "game.sqlite");
  const auto days_pass = [&](int days) {
    database.Run("UPDATE users SET is_deleted = is_deleted - ? WHERE is_deleted > 0", {days * 24 * 3600});
    EXPECT_EQ(Login().code, 0) << "another user";
    return database.Run("SELECT 1 FROM items WHERE user_id = ?", {user_id}).empty();
  };
  EXPECT_FALSE(days_pass(29));
  EXPECT_TRUE(days_pass(2));
  _user_id = user_id;
  _device = device;
  EXPECT_EQ(Login().code, server::ERROR_USER);
  std::filesystem::remove_all(folder);
}

TEST_F(ServerTest, RefusesOldVersionsMaintenanceAndYesterday) {
  Login();
  httplib::Client client(_server->Address());
  const auto set = [&](const char* name, const json::value& value) {
    EXPECT_EQ(client.Post("/control/settings", json::serialize(json::object{{name, value}}), "")->status,
              200);
  };
  set("min_rom_ver", "1.10");
  const Answer old_app = Call("app/setting", "{}");
  EXPECT_EQ(old_app.code, server::ERROR_ROM_VER);
  EXPECT_EQ(old_app.sys_info.at("url"), json::value(_settings.store_url));
  set("min_rom_ver", "1.2");

  set("maintenance", {{"mainte_type", 2}, {"override_str", "closed"}, {"override_time_str", ""}});
  EXPECT_EQ(Call("shop/list", "").sys_info.at("override_str"), "closed");
  EXPECT_EQ(Call("home/top2", "{}").code, 0);
  set("maintenance", "");
  EXPECT_EQ(client.Post("/control/settings", R"({"maintenance":"soon"})", "")->status, 400);

  set("ver", "2");
  EXPECT_EQ(Call("home/top2", "{}").code, server::ERROR_VER);
  EXPECT_EQ(Login().code, 0);

  const Answer tomorrow = Call("debug/time_ctrl", {{"param_type", 3}, {"param", "1"}});
  EXPECT_EQ(tomorrow.value.at("time_offset"), "86400");
  EXPECT_EQ(Call("home/top2", "{}").code, server::ERROR_DATE);
  EXPECT_EQ(Login().code, 0);
  EXPECT_EQ(Call("home/top2", "{}").code, 0);
}

TEST_F(ServerTest, HasToolsForDevelopersOnlyWhenItIsStartedForThem) {
  const char* const TOOLS[] = {"add_item",     "set_level",      "time_ctrl",     "get_user_data",
                               "app_sns_like", "app_sns_follow", "app_sns_block", "app_sns_cron"};
  _settings.debug = 0;
  Start();
  Login();
  for (const char* const tool : TOOLS)
    EXPECT_EQ(Post(std::string("debug/") + tool, json::serialize(json::array{Header(), "{}"}))->status, 404)
        << tool;
  EXPECT_EQ(Call("shop/in_app_purchase_start", {{"birthday", 0}, {"shop_item_id", "20002"}}).res.at("is_ok"),
            false);
  EXPECT_EQ(server::Settings().debug, 0);
}

TEST_F(ServerTest, MovesAUsersClock) {
  Login();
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
    EXPECT_NEAR(static_cast<double>(offset), static_cast<double>(ahead), 60) << param;
  }
}

TEST_F(ServerTest, RefusesWhatItCantRead) {
  Login();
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
  };
  for (const auto& [endpoint, body] : WRONG)
    EXPECT_EQ(Call(endpoint, std::string(body)).code, server::BAD_REQUEST) << endpoint << " " << body;
}

TEST_F(ServerTest, ServesPagesAndNothingBeside) {
  httplib::Client client(_server->Address());
  const struct {
    const char* path;
    const char* contains;
  } PAGES[] = {
      {"/pages/help/help.html", "id=\"menu2.2\""},
      {"/pages/terms/terms.html", "<h1>"},
      {"/pages/privacy/privacypolicy.html", "<h1>"},
      {"/pages/copyright/copyright.html", "<li>Boost"},
      {"/pages/law/specified_commercial_transaction_law.html", "<h1>"},
      {"/pages/law/payment_services_act_law.html", "<h1>"},
      {"/pages/style.css", "body"},
      {"/api/Enquire/contact_input.php", "<form"},
  };
  for (const auto& [path, contains] : PAGES) {
    const httplib::Result page = client.Get(path);
    EXPECT_EQ(page->status, 200) << path;
    EXPECT_NE(page->body.find(contains), std::string::npos) << path;
  }
  for (const char* path : {"/pages/../World.json", "/pages/%2e%2e/World.json", "/pages//etc/passwd",
                           "/pages/help", "/data/anything", "/media/..%2fgame.sqlite"})
    EXPECT_EQ(client.Get(path)->status, 404) << path;

  const httplib::MultipartFormDataItems enquiry = {{"mail", "a@b.example", "", ""}, {"text", "質問", "", ""}};
  EXPECT_NE(client.Post("/api/Enquire/contact_input.php", enquiry)->body.find("送信しました"),
            std::string::npos);
}

TEST_F(ServerTest, PagesSpeakTheLanguageOfTheUser) {
  httplib::Client client(_server->Address());
  const std::string pages = "server/pages/";
  const auto language_of = [&](const std::string& path, const httplib::Headers& headers) {
    const httplib::Result page = client.Get(path, headers);
    EXPECT_EQ(page->status, 200) << path;
    const size_t start = page->body.find("lang=\"") + 6;
    return page->body.substr(start, page->body.find('"', start) - start);
  };
  size_t count = 0;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(pages + "ja")) {
    if (!entry.is_regular_file()) continue;
    const std::string path = "/pages/" + std::filesystem::relative(entry, pages + "ja").string();
    for (const char* language : {"ja", "en", "fr", "de", "ko", "zh-TW", "es"})
      EXPECT_EQ(language_of(path, {{"Accept-Language", language}}), language) << path;
    ++count;
  }
  EXPECT_GT(count, 5u);
  const std::string help = "/pages/help/help.html";
  EXPECT_EQ(language_of(help, {{"Accept-Language", "pt-BR, zh-Hant;q=0.8, en;q=0.5"}}), "zh-TW");
  EXPECT_EQ(language_of(help, {{"Accept-Language", "pt-BR"}}), "en");
  EXPECT_EQ(language_of(help + "?language=fr", {{"Accept-Language", "de"}}), "fr") << "the app knows better";
}

TEST_F(ServerTest, FormsKeepWhatIsKnown) {
  httplib::Client client(_server->Address());
  const std::string form = "/api/Enquire/contact_input.php?language=en&user_id=";
  EXPECT_NE(client.Get(form + "1234")->body.find("value=\"1234\""), std::string::npos);
  EXPECT_EQ(client.Get(form + "%22%3E%3Cscript%3E")->body.find("<script"), std::string::npos);
  const httplib::MultipartFormDataItems incomplete = {{"mail", "", "", ""},
                                                      {"text", "What now? {{mail}}", "", ""}};
  const std::string again = client.Post(form + "1234", incomplete)->body;
  EXPECT_NE(again.find("class=\"refused\""), std::string::npos);
  EXPECT_NE(again.find(">What now? {{mail}}<"), std::string::npos);
}

TEST_F(ServerTest, TellsItsAddressesWrapped) {
  httplib::Client client(_server->Address());
  const httplib::Result result =
      client.Post("/switch_server/get_url.php", "v=1.0&p=a", "application/x-www-form-urlencoded");
  const std::string text = server::Xor(FromBase64(result->body).value(), TOVRIK_SHARED_PASSWORD);
  EXPECT_EQ(json::parse(text.substr(16)).at("ApiServerUrl"), json::value(_server->Address() + "/api"));
  EXPECT_EQ(server::Xor(FromBase64(server::WrapText("abc", "k1")).value(), "k1"), "352441c200000000abc");
}

TEST_F(ServerTest, StrikesWithTheFaultsThatTestsAskFor) {
  Login();
  httplib::Client client(_server->Address());
  const auto add = [&](const json::object& fault) {
    return client.Post("/control/faults", json::serialize(fault), "")->status;
  };
  EXPECT_EQ(add({{"stattus", 500}}), 400);

  add({{"path", "/api/home"}, {"status", 500}, {"times", 2}, {"skip", 1}});
  const std::string request = json::serialize(json::array{Header(), "{}"});
  for (const int status : {200, 500, 500, 200}) EXPECT_EQ(Post("home/top2", request)->status, status);
  EXPECT_EQ(json::parse(client.Get("/control/requests")->body).at("/api/home/top2"), 4);

  add({{"code", 9003}, {"sys_info", {{"mainte_type", 2}}}});
  EXPECT_EQ(Call("home/top2", "{}").sys_info.at("mainte_type"), 2);
  add({{"code", 55}, {"vek_error_code", "1234-5678"}});
  EXPECT_EQ(Call("home/top2", "{}").vek_error_code, "1234-5678");

  add({{"broken", "base64"}});
  EXPECT_FALSE(FromBase64(Post("home/top2", request)->body));
  add({{"broken", "gzip"}});
  EXPECT_FALSE(server::Gunzip(FromBase64(Post("home/top2", request)->body).value()));
  add({{"broken", "json"}});
  EXPECT_EQ(server::Gunzip(FromBase64(Post("home/top2", request)->body).value()), "{\"code\":0,");
  add({{"broken", "body"}});
  EXPECT_EQ(Post("home/top2", request)->body, "");

  add({{"cut", 10}});
  EXPECT_EQ(Post("home/top2", request).error(), httplib::Error::Read);
  add({{"cut", -1}});
  EXPECT_EQ(Post("home/top2", request).error(), httplib::Error::Read);
  add({{"status", 302}, {"location", "/api/elsewhere"}});
  EXPECT_EQ(Post("home/top2", request)->get_header_value("Location"), "/api/elsewhere");

  add({{"path", "/pages"}, {"bytes_per_second", 1000}, {"delay_ms", 100}});
  const auto start = std::chrono::steady_clock::now();
  EXPECT_GT(client.Get("/pages/contact/thanks.html")->body.size(), 300u);
  EXPECT_GT(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(400));

  // Carried out, but the reply is lost: the repeated request gets it.
  add({{"status", 503}, {"handled", true}});
  ++_counter;
  const std::string count = json::serialize(json::array{Header(), R"([{"Key":"a","Value":1}])"});
  EXPECT_EQ(Post("mission/add_cnt", count)->status, 503);
  EXPECT_EQ(json::serialize(Send("mission/add_cnt", R"([{"Key":"a","Value":1}])", Header()).res),
            R"({"mission_cnt_dic":[{"Key":"a","Value":1}]})");
}

// In which a page comes over TLS; 0 when it doesn't.
long HttpVersion(int port, const std::string& authority_file) {
  CURL* const curl = curl_easy_init();
  curl_easy_setopt(curl, CURLOPT_URL,
                   ("https://localhost:" + std::to_string(port) + "/pages/style.css").c_str());
  curl_easy_setopt(curl, CURLOPT_CAINFO, authority_file.c_str());
  curl_easy_setopt(curl, CURLOPT_NOBODY, 1L);
  long version = 0;
  if (curl_easy_perform(curl) == CURLE_OK) curl_easy_getinfo(curl, CURLINFO_HTTP_VERSION, &version);
  curl_easy_cleanup(curl);
  return version;
}

TEST_F(ServerTest, OutlastsARestartAndSpeaksTls) {
  _settings.data = _folder;
  _settings.tls_port = 0;
  _settings.http2_port = 0;
  Start();
  Login();
  Call("user/name_change", {{"name", "じろう"}});
  const std::string picture = "\x89PNG\r\n picture";
  const json::object pose = {
      {"slot_id", 1},
      {"item_type", 2},
      {"item_id", 1},
      {"pose_obj_data", ToBase64(server::Gzip("{}"))},
      {"pose_img_data", {{"img_base64", ToBase64(picture)}, {"original_file_name", ""}}}};
  _headers = {{"Host", "elsewhere.example"}};
  Call("pose/save", {{"pose_data_list", {pose}}});
  Start();
  const Answer loaded = Call("pose/load", {{"hash_val", ""}});
  ASSERT_EQ(loaded.code, 0) << "the session goes on";
  const std::string address =
      loaded.res.at("pose_data_list").at(0).at("pose_img_data").at("file_path").as_string().c_str();
  ASSERT_TRUE(address.starts_with(_address + "/media/")) << address;
  EXPECT_EQ(httplib::Client(_address).Get(address.substr(_address.size()))->body, picture);
  EXPECT_EQ(Login().Part("user").at("name"), "じろう");

  EXPECT_EQ(HttpVersion(_server->TlsPort(), _server->AuthorityFile()), CURL_HTTP_VERSION_1_1);
  EXPECT_EQ(HttpVersion(_server->Http2Port(), _server->AuthorityFile()), CURL_HTTP_VERSION_2_0);
  EXPECT_EQ(HttpVersion(_server->TlsPort(), "/etc/ssl/certs/ca-certificates.crt"), 0) << "not vouched for";
}

TEST_F(ServerTest, KnowsALoginThatIsSentAgain) {
  json::object first = Header();
  EXPECT_EQ(Login().code, 0);
  const auto replay = [&](const json::object& header) { return Send("user/register", "{}", header); };
  EXPECT_EQ(replay(first).value.at("token"), json::value(_token)) << "the reply may have been lost";
  EXPECT_EQ(Call("home/top2", "{}").code, 0);
  EXPECT_NE(replay(first).code, 0);

  // The app starts again.
  _token = "";
  const Answer settings = Call("app/setting", {{"mojiretu", ToBase64(std::string(32, '0'))}});
  _token = settings.value.at("token").as_string().c_str();
  const json::object login = Header();
  const Answer opened = replay(login);
  _token = opened.value.at("token").as_string().c_str();
  EXPECT_EQ(replay(login).value.at("token"), json::value(_token));
  EXPECT_EQ(Call("home/top2", "{}").code, 0);
  const Answer refused = replay(login);
  EXPECT_NE(refused.code, 0);
  EXPECT_NE(refused.code, server::ERROR_USER) << "the app would give the account up";
  EXPECT_EQ(Call("home/top2", "{}").code, 0) << "the owner stays";
}

TEST_F(ServerTest, GivesTheLoginBonusOnceADay) {
  _settings.tutorial = 0;
  Start();
  EXPECT_EQ(Login().res.at("login_bonus_data").as_array().size(), 2u) << "no tutorial brings it";
  const auto log_in = [&](int day) {
    server::Clock::SetAhead(UntilNoon().count() + day * 86400);
    const Answer settings = Call("app/setting", {{"mojiretu", ToBase64(std::string(32, '0'))}});
    if (settings.value.at("token") != "") _token = settings.value.at("token").as_string().c_str();
    const auto steps = [&] {
      const Answer answer = Call("user/register", "{}");
      std::string text = std::to_string(answer.Part("user_currency").at("free_currency").as_int64());
      for (const json::value& bonus : answer.res.at("login_bonus_data").as_array())
        text += " " + std::to_string(bonus.at("login_bonus_id").as_int64()) + ":" +
                std::to_string(bonus.at("reward_index").as_int64());
      return std::pair(text, answer.value.at("token"));
    };
    const auto first = steps();
    EXPECT_EQ(steps(), first) << "its reply may have been lost";
    _token = first.second.as_string().c_str();
    EXPECT_EQ(Call("home/top2", "{}").code, 0);
    return first.first;
  };
  EXPECT_EQ(log_in(0), "60");
  EXPECT_EQ(log_in(4), "60 1:1 2:1") << "days may be left out";
  const json::object stamp = {{"item_type", 21}, {"item_id", 3}, {"num", 1}};
  EXPECT_EQ(Call("debug/add_item", {{"add_item_data", {stamp}}}).code, 0);
  for (int day = 5; day <= 8; ++day) log_in(day);
  EXPECT_EQ(log_in(9), "85 1:6 2:6");
  const json::value presents = Call("present/list", "").res.at("present_list");
  const bool is_kept = std::ranges::any_of(presents.as_array(), [](const json::value& present) {
    return present.at("item_type") == 21 && present.at("title_text") == "ログインボーナス";
  });
  EXPECT_TRUE(is_kept) << "nobody can have two of the stamp";
  EXPECT_EQ(log_in(10), "85 2:0") << "the one is over, the other begins again";
  const json::value next = Call("user/tomorrow_bonus", "").res.at("login_bonus_data");
  EXPECT_EQ(next.as_array().size(), 1u);
  EXPECT_EQ(next.at(0).at("reward_index"), 1);
}

class PresentBox : public ServerTest {
 protected:
  PresentBox() {
    _settings.data = _folder;
    Start();
    Login();
  }
  ~PresentBox() override { EXPECT_TRUE(server::BooksBalance(_folder)); }

  // The index of a present in the box; 0 when there is none.
  int64_t Find(const char* list, int64_t type, int64_t id) {
    const Answer box = Call("present/list", "");
    for (const json::value& present : box.res.at(list).as_array())
      if (present.at("item_type") == type && present.at("item_id") == id)
        return present.at("index").as_int64();
    return 0;
  }
  Answer Get(const json::array& indexes) { return Call("present/get", {{"present_get_data", indexes}}); }
  Answer Sell(const json::array& indexes) { return Call("present/sale", {{"present_sale_data", indexes}}); }
  void Add(int64_t type, int64_t id, int64_t num) {
    const json::object item = {{"item_type", type}, {"item_id", id}, {"num", num}};
    EXPECT_EQ(Call("debug/add_item", {{"add_item_data", {item}}}).code, 0);
  }
  void LogInDaysLater(int days) {
    server::Clock::SetAhead(UntilNoon().count() + days * 24 * 3600);
    Login();
  }

  enum { CRATE = 106 };  // 99 of them can be held, and each sells for 5
};

TEST_F(PresentBox, GivesEachPresentOnce) {
  const int64_t stones = Find("present_list", 900, 1);
  const json::object english = Header({{"counter", ++_counter}, {"language_code", "en"}});
  EXPECT_EQ(Send("present/list", "", english).res.at("present_list").at(0).at("title_text"),
            "Welcome! A little something for you");

  const Answer got = Get({stones, stones});
  EXPECT_EQ(got.Part("user_currency").at("free_currency"), 80);
  EXPECT_EQ(got.Part("user_info").at("present_num"), 7);
  // The reply was lost.
  EXPECT_EQ(
      Send("present/get", json::serialize(json::object{{"present_get_data", {stones, stones}}}), Header())
          .res,
      got.res);
  const Answer again = Get({stones});
  EXPECT_TRUE(again.res.at("present_get_list").as_array().empty());
  EXPECT_EQ(again.res.at("is_time_limit_over"), 0);
  const json::value history = Call("present/history", "").res.at("present_history_list");
  ASSERT_EQ(history.as_array().size(), 1u);
  EXPECT_EQ(history.at(0).at("item_num"), 30);
}

TEST_F(PresentBox, BuysWhatFindsNoRoom) {
  const int64_t crates = Find("present_list", 12, CRATE);
  Add(12, CRATE, 96);  // beside the user's own two
  const Answer got = Get({crates});
  EXPECT_EQ(got.res.at("is_have_limit_over"), 1);
  EXPECT_EQ(got.res.at("present_get_list").at(0).at("item_num"), 1) << "one fits";
  const json::value& offer = got.res.at("present_sale_info");
  EXPECT_EQ(offer.at("gold_after").as_int64() - offer.at("gold_before").as_int64(), 5);

  Add(901, 1, 999999 - 1000 - 4);
  EXPECT_EQ(Sell({crates}).res.at("sale_gold"), 0) << "too many points";
  Add(901, 1, -1);
  EXPECT_EQ(Sell({crates, crates}).res.at("sale_gold"), 5);
  EXPECT_EQ(Find("present_list", 12, CRATE), 0);
  const int64_t honor = Find("present_list", 60, 2);
  EXPECT_EQ(Sell({honor}).res.at("is_not_sale_item"), 1) << "nobody buys it";
  EXPECT_EQ(Get({honor}).res.at("present_get_list").as_array().size(), 1u);
}

TEST_F(PresentBox, WhatEndsIsGoneForGood) {
  const int64_t ticket = Find("present_limit_list", 50, 1);
  const auto ending = [this] {
    return Call("user/limit_item_list", "").res.at("item_limit_data").as_array();
  };
  ASSERT_EQ(ending().size(), 1u) << "points of the lotra";
  LogInDaysLater(8);
  EXPECT_EQ(Get({ticket}).res.at("is_time_limit_over"), 1);
  EXPECT_NE(Find("present_limit_list", 901, 1), 0);
  LogInDaysLater(0);
  EXPECT_EQ(Find("present_limit_list", 50, 1), 0);

  LogInDaysLater(61);
  EXPECT_TRUE(ending().empty());
  EXPECT_TRUE(Call("user/item", R"({"item_data":{"item_type":[901]}})").res.at("item_data").at(1).at("num") ==
              0);
}

TEST_F(ServerTest, GivesEachMissionRewardOnceADayOrWeek) {
  enum Act { DO, TAKE, TAKE_ALL, TAKE_DAILY_POINTS };
  constexpr int64_t LOGIN = 101, LOGIN_ON_THREE_DAYS = 201, DAILY_PHOTO = 103;
  const struct {
    int day;  // from a Wednesday on
    Act act;
    json::value what;
    const char* then;  // points of the day and the week, experience, rewards, and whether more are due
  } STEPS[] = {
      {0, TAKE, LOGIN, "20 0 10 1 due"},  // the points' own reward
      {0, TAKE, LOGIN, "20 0 10 0 due"},
      {0, TAKE, DAILY_PHOTO, "refused"},
      {0, TAKE, 9999, "refused"},
      {0, TAKE_DAILY_POINTS, {}, "20 0 10 1"},
      {0, TAKE_DAILY_POINTS, {}, "20 0 10 0"},
      {0, DO, "SAVE_PHOTO_DAILY", "20 0 10 0 due"},
      {0, TAKE_ALL, {}, "40 0 20 1"},
      {0, TAKE_ALL, {}, "40 0 20 0"},
      {0, DO, "SAVE_PHOTO_DAILY", "40 0 20 0"},
      {1, TAKE, DAILY_PHOTO, "refused"},
      {1, TAKE, LOGIN, "20 0 30 1 due"},
      {1, TAKE_DAILY_POINTS, {}, "20 0 30 1"},
      {1, TAKE, LOGIN_ON_THREE_DAYS, "refused"},
      {4, TAKE, LOGIN_ON_THREE_DAYS, "0 30 60 1 due"},  // still the same week: Sunday
      {4, TAKE, LOGIN_ON_THREE_DAYS, "0 30 60 0 due"},
      {5, TAKE, LOGIN, "20 0 70 1 due"},
      {5, TAKE, LOGIN_ON_THREE_DAYS, "refused"},
  };
  _settings.data = _folder;
  Start();
  int today = -1, number = 0;
  for (const auto& step : STEPS) {
    server::Clock::SetAhead(UntilNoon().count() + step.day * 86400);
    if (std::exchange(today, step.day) != step.day) {
      if (step.day > 0) {
        EXPECT_EQ(Call("home/top2", "{}").code, server::ERROR_DATE);
      }
      Login();
    }
    const auto act = [&]() -> Answer {
      switch (step.act) {
        case DO:
          return Call("mission/add_cnt",
                      json::serialize(json::array{json::object{{"Key", step.what}, {"Value", 1}}}));
        case TAKE:
          return Call("mission/acquired_reward", {{"mission_id_ary", json::array{step.what}}});
        case TAKE_ALL:
          return Call("mission/acquired_reward_all", "{}");
        default:
          return Call("mission/acquired_point_reward", {{"point_id", 54}});
      }
    };
    const Answer answer = act();
    std::string then = "refused";
    if (answer.code == 0) {
      const Answer owned = Call("user/item", R"({"item_data":{"item_type":[901]}})");
      const auto points = [&](int id) {
        for (const json::value& item : owned.res.at("item_data").as_array())
          if (item.at("item_id") == id) return std::to_string(item.at("num").as_int64());
        return std::string("0");
      };
      const json::value user =
          Call("debug/get_user_data", R"({"id_type_str":"","id_val":""})").res.at("i_user");
      const json::value* const rewards = answer.res.if_contains("reward_json_str_ary");
      then = points(54) + " " + points(55) + " " + std::to_string(user.at("exp").as_int64()) + " " +
             std::to_string(rewards ? rewards->as_array().size() : 0);
      if (answer.Part("user_info").at("is_exist_mission_reward").as_bool()) then += " due";
    }
    EXPECT_EQ(then, step.then) << "step " << number;
    ++number;
  }
  EXPECT_TRUE(server::BooksBalance(_folder));
}

TEST_F(ServerTest, LevelsBringTheirRewards) {
  Login();
  const Answer counted = Call("mission/add_cnt", R"([{"Key":"SAVE_PHOTO","Value":60}])");
  EXPECT_TRUE(counted.state.contains("user_info"));
  const Answer answer = Call("mission/acquired_reward", {{"mission_id_ary", {1, 2, 3, 3}}});
  EXPECT_EQ(answer.res.at("before_lv"), 1);
  EXPECT_EQ(answer.res.at("after_lv"), 4);
  EXPECT_EQ(answer.res.at("after_exp"), 220);
  EXPECT_EQ(answer.res.at("lv_up_reward_json_str_ary").as_array().size(), 3u);
  EXPECT_EQ(answer.Part("user").at("lv"), 4);
  EXPECT_EQ(answer.Part("user_currency").at("free_currency"), 70);
  EXPECT_EQ(answer.res.at("is_send_present_box"), 1) << "the user has the honour already";
}

TEST_F(ServerTest, SellsInTheShopForStones) {
  _settings.tutorial = 0;
  Start();
  Login();
  const auto buy = [&](int shop_item_id, int num = 1) {
    return Call("shop/buy", {{"purchases_data", {{{"shop_item_id", shop_item_id}, {"purchases_num", num}}}}});
  };
  const auto stones = [&] { return Login().Part("user_currency").at("free_currency").as_int64(); };
  const int64_t before = stones();
  const Answer stamp = buy(3015);
  EXPECT_EQ(stamp.res.at("add_item_data").at(0).at("item_id"), 2);
  EXPECT_EQ(stones(), before - 3);
  const struct {
    const char* what;
    int shop_item_id;
    int num;
  } REFUSED[] = {{"sold out", 3015, 1},          {"all at once", 3008, 2},   {"too few stones", 3006, 1},
                 {"for money", 1001, 1},         {"a pass", 2001, 1},        {"unknown", 9999, 1},
                 {"a gift of stones", 3011, -5}, {"nothing at all", 3011, 0}};
  for (const auto& refused : REFUSED)
    EXPECT_NE(buy(refused.shop_item_id, refused.num).code, 0) << refused.what;
  EXPECT_EQ(stones(), before - 3);
  EXPECT_EQ(buy(3028).code, 0) << "it costs nothing";
  EXPECT_NE(buy(3028).code, 0);
  EXPECT_EQ(Call("shop/history", "").res.at("purchases_history").as_array().size(), 2u);

  // Two sets take turns.
  const auto offers = [&](int week) {
    server::Clock::SetAhead(UntilNoon().count() + week * 7 * 86400);
    Login();
    std::string sold;
    const json::value list = Call("shop/list", "").res.at("shop_item_data");
    for (const json::value& item : list.as_array())
      if (item.at("end_time") != "")
        sold += std::to_string(item.at("shop_item_id").as_int64()) + " " +
                item.at("end_time").as_string().c_str() + "\n";
    return sold;
  };
  const std::string first = offers(0);
  EXPECT_NE(first.find("2025/06/23"), std::string::npos) << first;
  const std::string second = offers(1);
  EXPECT_EQ(second.find(first.substr(0, 4)), std::string::npos) << second;
  EXPECT_EQ(offers(2).substr(0, 4), first.substr(0, 4));
}

TEST_F(ServerTest, TradesPointsForGoods) {
  _settings.tutorial = 0;
  _settings.data = _folder;
  Start();
  Login();
  const auto trade = [&](int id, int num = 1) {
    return Call("exchange/purchases",
                {{"purchases_data", {{{"exchange_id", 1}, {"shop_item_id", id}, {"purchases_num", num}}}}});
  };
  const auto is_refused = [](const Answer& answer) {
    return answer.code != 0 || answer.res.at("error_code") != 0;
  };
  const auto list = [&](int exchange_id) { return Call("exchange/list", {{"exchange_id", exchange_id}}); };
  const int64_t points = list(1).res.at("use_item_data").at("num").as_int64() - 100;
  const Answer stamp = trade(107);
  EXPECT_EQ(stamp.res.at("add_item_data").at(0).at("item_id"), 6);
  EXPECT_EQ(stamp.res.at("use_item_data").at("num"), points);
  EXPECT_EQ(Send("exchange/purchases", "", Header()).code, server::BAD_REQUEST);
  const struct {
    const char* what;
    int id;
    int num;
  } REFUSED[] = {{"sold out", 107, 1},
                 {"too few points", 103, 4},
                 {"too few of the other points", 202, 1},
                 {"more than there are", 103, 11},
                 {"unknown", 9999, 1},
                 {"a gift of points", 101, -5},
                 {"nothing at all", 101, 0}};
  for (const auto& refused : REFUSED) EXPECT_TRUE(is_refused(trade(refused.id, refused.num))) << refused.what;
  const Answer after = list(1);
  EXPECT_EQ(after.res.at("use_item_data").at("num"), points);
  for (const json::value& item : after.res.at("shop_item_data").as_array())
    EXPECT_EQ(item.at("purchases_count"), item.at("shop_item_id") == 107 ? 1 : 0);
  EXPECT_TRUE(is_refused(list(99)));

  // One is closed on Sundays, and has everything again on Monday.
  const auto on_day = [&](int day) {
    server::Clock::SetAhead(UntilNoon().count() + day * 86400);
    Login();
  };
  Call("debug/add_item", R"({"add_item_data":[{"item_type":50,"item_id":2,"num":9}]})");
  EXPECT_FALSE(is_refused(trade(302)));
  EXPECT_TRUE(is_refused(trade(302)));
  on_day(4);
  EXPECT_EQ(Call("exchange/top", "").res.at("exchange_data").at(2).at("end_flg"), 1);
  EXPECT_TRUE(is_refused(list(3)));
  EXPECT_TRUE(is_refused(trade(303)));
  on_day(5);
  EXPECT_FALSE(is_refused(trade(302)));
  EXPECT_TRUE(server::BooksBalance(_folder));
}

class PurchasesForMoney : public ServerTest {
 protected:
  json::value AskStore(const char* question, json::object text) {
    text["buyer"] = "somebody";
    httplib::Client client(_address);
    const httplib::Result result =
        client.Post(std::string("/store/") + question, json::serialize(text), "application/json");
    return result && result->status == 200 ? json::parse(result->body) : json::value();
  }
  // What the device gets when its user buys.
  std::string Buy(const char* product, bool is_later = false) {
    const json::value purchase = AskStore("buy", {{"order_id", std::to_string(++_orders)},
                                                  {"product_id", product},
                                                  {"profile_id", std::to_string(_user_id)},
                                                  {"is_later", is_later}});
    return purchase.at("token").as_string().c_str();
  }
  json::array Unconfirmed() {
    return AskStore("open", {{"products", {"tovrik_stone_010", "unknown"}}}).at("purchases").as_array();
  }
  Answer Register(const std::string& receipt, const char* endpoint = "shop/in_app_purchase") {
    return Call(endpoint, {{"receipt", receipt},
                           {"product_id", "tovrik_stone_120"},  // whatever it says
                           {"transaction_id", ""},
                           {"currency_code", "JPY"},
                           {"currency_price", "1"}});
  }
  void LogInOnDay(int day) {
    server::Clock::SetAhead(UntilNoon().count() + day * 86400 + 3600);
    ASSERT_EQ(Login().code, 0);
  }
  static std::string Day(const json::value& time) { return std::string(time.as_string()).substr(0, 10); }
  std::string WhyNot(int birthday, const char* shop_item_id) {
    Call("user/birthday_change", {{"birthday", birthday}});
    const Answer answer =
        Call("shop/in_app_purchase_start", {{"birthday", 19800101}, {"shop_item_id", shop_item_id}});
    EXPECT_EQ(answer.res.at("is_ok").as_bool(), !answer.res.at("product_id").as_string().empty());
    return answer.res.at("msg").as_string().c_str();
  }

  int _orders = 0;
};

TEST_F(PurchasesForMoney, GiveWhatWasBoughtOnce) {
  Login();
  const std::string receipt = Buy("tovrik_stone_010");
  EXPECT_EQ(Unconfirmed().size(), 1u);
  for (int i = 0; i < 2; ++i) {
    const Answer taken = Register(receipt);
    EXPECT_EQ(taken.res.at("is_accept"), true) << "the app may not have got the first reply";
    EXPECT_EQ(taken.res.at("shop_item_id"), 1001);
  }
  EXPECT_EQ(Login().Part("user_currency").at("paid_currency"), 10);
  EXPECT_EQ(Unconfirmed().size(), 1u) << "until the device confirms it";
  AskStore("confirm", {{"order_id", "1"}});
  EXPECT_EQ(Unconfirmed().size(), 0u);

  // Nobody can write receipts of his own, or use another's.
  const std::string unpaid = Buy("tovrik_stone_010", true);
  const std::string signature = receipt.substr(receipt.find('.'));
  const json::object wish = {{"order_id", "9"},
                             {"product_id", "tovrik_stone_120"},
                             {"profile_id", std::to_string(_user_id)},
                             {"is_paid", true}};
  const std::string other_key = server::RandomBytes(server::SIGNING_KEY_SIZE);
  const std::string others = [&] {
    const int64_t user_id = std::exchange(_user_id, _user_id + 1);
    const std::string bought = Buy("tovrik_stone_010");
    _user_id = user_id;
    return bought;
  }();
  for (const std::string& refused :
       {std::string(), std::string("."), ToBase64(json::serialize(wish)) + signature,
        server::SignReceipt(wish, other_key), unpaid, others}) {
    EXPECT_EQ(Register(refused).res.at("is_accept"), false) << refused;
  }
  EXPECT_EQ(Login().Part("user_currency").at("paid_currency"), 10);
}

TEST_F(PurchasesForMoney, CanBePaidLater) {
  Login();
  const char* const pending = "shop/in_app_purchase_pending";
  const Answer noted = Register(Buy("tovrik_stone_055", true), pending);
  EXPECT_EQ(noted.res.at("is_accept"), true);
  EXPECT_EQ(noted.Part("payment").at("pending_shop_id_list"), json::array{1002});
  EXPECT_EQ(WhyNot(19900101, "1002"), "この商品は、お支払いを待っています。");
  EXPECT_EQ(WhyNot(19900101, "1001"), "");
  const json::value list = Call("shop/in_app_purchase_get_pending", "{}").res.at("item_data_list");
  ASSERT_EQ(list.as_array().size(), 1u);
  EXPECT_EQ(list.at(0).at("shop_item_id"), 1002);
  EXPECT_EQ(Day(list.at(0).at("date")), "2025/06/18");
  EXPECT_TRUE(Unconfirmed().empty());

  LogInOnDay(1);
  const json::array arrived = Unconfirmed();
  ASSERT_EQ(arrived.size(), 1u);
  const Answer paid = Register(arrived[0].at("token").as_string().c_str());
  EXPECT_EQ(paid.Part("user_currency").at("paid_currency"), 55);
  EXPECT_EQ(paid.Part("payment").at("pending_shop_id_list"), json::array());
  EXPECT_EQ(paid.Part("payment").at("amount"), 800);

  Register(Buy("tovrik_stone_010", true), pending);
  LogInOnDay(9);
  EXPECT_EQ(WhyNot(19900101, "1001"), "") << "nobody waits for ever";
}

TEST_F(PurchasesForMoney, KeepToTheLimitOfTheAge) {
  const char* const too_much = "今月の購入の上限をこえるため、購入できません。";
  Login();
  EXPECT_EQ(WhyNot(-5, "1001"), "購入には、生年月日の登録が必要です。");
  for (const char* const unknown : {"", "3001", "99", "1001 OR 1"})
    EXPECT_EQ(WhyNot(20090619, unknown), "この商品は、いま購入できません。") << unknown;
  for (int i = 0; i < 3; ++i) Register(Buy("tovrik_stone_120"));  // 4,800 yen
  EXPECT_EQ(WhyNot(20090619, "1001"), "") << "160 more";
  Register(Buy("tovrik_stone_010"));
  EXPECT_EQ(WhyNot(20090619, "1001"), too_much) << "at fifteen";
  LogInOnDay(1);
  EXPECT_EQ(WhyNot(20090619, "1001"), "") << "at sixteen";
  LogInOnDay(13);
  EXPECT_EQ(Login().Part("payment").at("amount"), 0) << "another month";
}

TEST_F(PurchasesForMoney, PassesBringSomethingEachDay) {
  LogInOnDay(0);
  const auto tickets = [&] {
    return Call("user/item", R"({"item_data":{"item_type":[50]}})").res.at("item_data").at(0).at("num");
  };
  const Answer bought = Register(Buy("tovrik_pass_030"));
  EXPECT_EQ(Day(bought.Part("pass").at(0).at("limit_date")), "2025/07/18");
  EXPECT_EQ(tickets(), 4);
  const Answer prolonged = Register(Buy("tovrik_pass_030"));
  EXPECT_EQ(Day(prolonged.Part("pass").at(0).at("limit_date")), "2025/08/17");
  EXPECT_EQ(tickets(), 4) << "once a day";
  LogInOnDay(5);
  Login();
  EXPECT_EQ(tickets(), 5);
  LogInOnDay(70);
  EXPECT_EQ(tickets(), 5) << "it's over";
}

// ---- Lotras ----

json::object Draw(int lotra, int count, const json::object& changes = {}) {
  const int ticket = changes.contains("ticket") ? 1 : 0;
  json::object request = {
      {"is_all", 0},
      {"discount_id", -1},
      {"lotra_data", {{"lotra_id", lotra}, {"lotra_num", count}, {"use_ticket", ticket}}}};
  for (const auto& [name, value] : changes) request[name] = value;
  return request;
}

std::string NameOf(const json::value& prize) {
  std::string name;
  for (const json::value& item : prize.at("item").as_array())
    for (const char* part : {"item_type", "item_id", "item_id_param1", "num"})
      name += std::to_string(item.at(part).as_int64()) + " ";
  return name;
}

TEST_F(ServerTest, DrawsAsTheShownRatesSay) {
  constexpr int CALLS = 1000, DRAWS = 10 * CALLS;
  Login();
  Call("debug/add_item", R"({"add_item_data":[{"item_type":900,"item_id":1,"num":50000}]})");
  std::map<std::string, int> drawn;
  for (int i = 0; i < CALLS; ++i) {
    const Answer answer = Call("lotra/result", Draw(1, 10));
    for (const json::value& result : answer.res.at("result_data").as_array()) ++drawn[NameOf(result)];
  }

  const json::value prizes = Call("lotra/check", Draw(1, 0)).res.at("result_data");
  EXPECT_EQ(drawn.size(), prizes.as_array().size()) << "nothing else comes out";
  double sum = 0;
  for (const json::value& prize : prizes.as_array()) {
    const double rate = static_cast<double>(prize.at("percent").as_int64()) / 100'000;
    sum += rate;
    // Bernstein's inequality: one honest server in a billion is further off with any of the prizes.
    const double rarity = std::log(2.0 * static_cast<double>(drawn.size()) * 1e9);
    const double far = rarity / 3 + std::sqrt(rarity * rarity / 9 + 2 * rarity * DRAWS * rate * (1 - rate));
    EXPECT_NEAR(drawn[NameOf(prize)], DRAWS * rate, far) << NameOf(prize);
  }
  EXPECT_NEAR(sum, 1, 0.0005);
}

TEST_F(ServerTest, ALotraCostsWhatItsTablesSay) {
  Login();
  Call("debug/add_item", R"({"add_item_data":[{"item_type":900,"item_id":1,"num":250}]})");  // 300 with them
  const json::object ticket = {{"ticket", 1}};
  const auto with_discount = [](int id) { return json::object{{"discount_id", id}}; };
  const struct {
    const char* what;
    json::object request;
    int stones;  // afterwards
    int tickets;
  } cases[] = {
      {"one", Draw(1, 1), 295, 3},
      {"the free one of the day", Draw(1, 1, with_discount(1)), 295, 3},
      {"and no other", Draw(1, 1, with_discount(1)), 295, 3},
      {"the second step before the first", Draw(1, 10, with_discount(3)), 295, 3},
      {"the first step for one", Draw(1, 1, with_discount(2)), 295, 3},
      {"the first step", Draw(1, 10, with_discount(2)), 270, 3},
      {"the second", Draw(1, 10, with_discount(3)), 235, 3},
      {"the third", Draw(1, 10, with_discount(4)), 195, 3},
      {"the third once more", Draw(1, 10, with_discount(4)), 195, 3},
      {"ten", Draw(1, 10), 145, 3},
      {"a discount of another lotra", Draw(2, 10, with_discount(2)), 145, 3},
      {"as often as nobody offers", Draw(1, 1000), 145, 3},
      {"less than nothing", Draw(1, -10), 145, 3},
      {"a whole box that is none", Draw(1, 10, {{"is_all", 1}}), 145, 3},
      {"tickets that aren't there", Draw(3, 10, ticket), 145, 3},
      {"a ticket", Draw(3, 1, ticket), 145, 2},
      {"stones where tickets are asked for", Draw(3, 1), 145, 2},
      {"a lotra that there isn't", Draw(9, 1), 145, 2},
      {"the whole box", Draw(2, 20, {{"is_all", 1}}), 75, 2},
      {"an empty box", Draw(2, 1), 75, 2},
  };
  const auto owned_points = [this] {
    return Call("user/item", R"({"item_data":{"item_type":[901]}})")
        .res.at("item_data")
        .at(1)
        .at("num")
        .as_int64();
  };
  int stones = 300, tickets = 3;
  int64_t points = owned_points();
  for (const auto& row : cases) {
    SCOPED_TRACE(row.what);
    const Answer answer = Call("lotra/result", row.request);
    const bool is_free = std::string(row.what) == "the free one of the day";
    const bool is_drawn = row.stones != stones || row.tickets != tickets || is_free;
    EXPECT_EQ(answer.code, is_drawn ? 0 : static_cast<int>(server::ERROR_NOT_EXIST_DATA));
    stones = row.stones;
    tickets = row.tickets;
    if (!is_drawn) continue;
    const json::value& paid = answer.res.at("use_item_data").at(0);
    EXPECT_EQ(paid.at("num"), paid.at("item_type") == 900 ? stones : tickets) << "what is left";
    points += answer.res.at("add_item_data").at(0).at("num").as_int64();
  }
  EXPECT_EQ(owned_points(), points);

  server::Clock::SetAhead(UntilNoon().count() + 86400);
  Login();
  EXPECT_EQ(Call("lotra/result", Draw(1, 1, with_discount(1))).code, 0) << "the next day brings a free one";
}

TEST_F(ServerTest, ABoxGivesAllThatIsInItOnce) {
  Login();
  Call("debug/add_item", R"({"add_item_data":[{"item_type":900,"item_id":1,"num":1000}]})");
  const auto reset = [this] { return Call("lotra/reset", json::object{{"lotra_id", 2}}); };
  for (int round = 0; round < 2; ++round) {
    std::map<std::string, int64_t> drawn, held;
    for (const int count : {1, 10, 1, 1, 1, 1, 1, 1, 1, 1, 1}) {
      EXPECT_NE(reset().code, 0) << "it isn't empty";
      const Answer answer = Call("lotra/result", Draw(2, count));
      for (const json::value& result : answer.res.at("result_data").as_array()) ++drawn[NameOf(result)];
    }
    const Answer box = Call("lotra/check", Draw(2, 0));
    for (const json::value& prize : box.res.at("result_data").as_array()) {
      EXPECT_EQ(prize.at("percent"), -1);
      EXPECT_EQ(prize.at("item_num"), 0);
      held[NameOf(prize)] = prize.at("item_max_num").as_int64();
    }
    EXPECT_EQ(drawn, held);
    EXPECT_EQ(reset().res.at("lotra_data").at(1).at("box_num"), 20);
  }
}

TEST_F(ServerTest, LetsNobodyGuessPasswords) {
  _settings.data = _folder;
  Start();
  Login();
  const json::value code = Call("inherit/make", {{"inherit_password", "secret"}}).res.at("inherit_code");
  const auto take = [&](const char* password) {
    return Call("inherit/input", {{"inherit_data", {{"code", code}, {"password", password}}}});
  };
  for (int i = 0; i < 5; ++i) EXPECT_EQ(take("guess").res.at("is_success"), 0);
  EXPECT_EQ(take("secret").code, server::BAD_REQUEST) << "not called wrong, but not tried either";
  server::Database(_folder + "/game.sqlite").Run("UPDATE wrong_passwords SET last_time = last_time - 10");
  EXPECT_EQ(take("secret").res.at("is_success"), 1);
}

TEST_F(ServerTest, RefusesWhatWouldGrow) {
  Login();
  const std::string large = ToBase64(server::Gzip(std::string(17 << 20, ' ')));
  const auto save = [&](int slot) {
    const json::object diorama = {{"slot_id", slot}, {"diorama_obj_data", large}};
    return Call("diorama/save", {{"diorama_data_list", {diorama}}}).code;
  };
  EXPECT_EQ(save(1), 0);
  EXPECT_EQ(save(2), server::BAD_REQUEST) << "the app couldn't load both";
  const std::string small = ToBase64(server::Gzip("{}"));
  const auto save_pose = [&](int slot, int type, int figure) {
    const json::object pose = {
        {"slot_id", slot}, {"item_type", type}, {"item_id", figure}, {"pose_obj_data", small}};
    return Call("pose/save", {{"pose_data_list", {pose}}}).code;
  };
  EXPECT_EQ(save_pose(6, 2, 1), 0);
  for (const auto& [slot, type, figure] : {std::tuple(7, 2, 1), {0, 2, 1}, {1, 3, 1}, {1, 2, 9999}})
    EXPECT_EQ(save_pose(slot, type, figure), server::BAD_REQUEST) << slot << " " << type << " " << figure;
  const auto save_room = [&](int slot) {
    const json::object picture = {{"type", 1},
                                  {"img_base64", ToBase64("\x89PNG\r\n" + std::string(15 << 20, ' '))},
                                  {"original_file_name", "a.png"}};
    return Call("gallery/save", {{"slot_id", slot},
                                 {"is_public", 0},
                                 {"gallery_obj_data", small},
                                 {"gallery_img_data", {picture, picture, picture}}})
        .code;
  };
  EXPECT_EQ(save_room(1), 0);
  EXPECT_EQ(save_room(2), server::BAD_REQUEST) << "each user has room for so many pictures";
  std::string list = "[0";
  for (int i = 0; i < 100'000; ++i) list += ",0";
  EXPECT_EQ(Post("mission/add_cnt", "[{}," + json::serialize(json::value(list + "]")) + "]")->status, 400);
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
  for (int i = 0; i < 1200; ++i) {
    others.emplace_back(context).connect(place);
    const std::string start = "POST /api/home/top2 HTTP/1.1\r\nContent-Length: 1000\r\n\r\n[";
    if (i % 4 == 0) asio::write(others.back(), asio::buffer(start.data(), i % start.size()));
  }
  _server->GetFaults().Add({{"path", "/pages"}, {"delay_ms", 60'000}, {"times", 0}});
  for (int i = 0; i < 100; ++i)
    asio::write(others[4 * i + 1], asio::buffer(std::string("GET /pages/style.css HTTP/1.1\r\n\r\n")));

  const auto start = std::chrono::steady_clock::now();
  std::vector<Device> devices(200);
  std::vector<std::thread> threads;
  for (size_t i = 0; i < devices.size(); ++i)
    threads.emplace_back([&device = devices[i], i, this] {
      device._address = _address;
      device._device += std::to_string(i);
      EXPECT_EQ(device.Login().code, 0);
      for (const char* endpoint : {"home/top", "mission/get_cnt_list", "home/top2"})
        EXPECT_EQ(device.Call(endpoint, "{}").code, 0);
    });
  for (std::thread& thread : threads) thread.join();
  EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(30));
  std::set<int64_t> users;
  for (const Device& device : devices) users.insert(device._user_id);
  EXPECT_EQ(users.size(), devices.size());
}

}  // namespace
