// A client of the tests' own that talks to a running server as the app does.
#pragma once

#include <gtest/gtest.h>

#include <boost/json.hpp>
#include <filesystem>
#include <fstream>

#include "server/Clock.h"
#include "server/Codec.h"
#include "server/Server.h"
#include "server/game/Call.h"
#include "tests/Client.h"
#include "tests/Noon.h"

namespace server {

namespace json = boost::json;

struct Answer {
  // Stays -1 when `Send` got no reply, so a test that expects 0 fails.
  int64_t code = -1;
  json::object res, value, state, sys_info;
  std::string vek_error_code;

  // The parts of the state are JSON texts within JSON, so each is parsed once more. It throws if
  // the server has sent no such part; `state` tells which there are.
  json::value Part(const char* name) const { return json::parse(state.at(name).as_string()); }
};

inline json::object ParseObject(const json::value& text) {
  // The server sends an empty text where it has nothing to say, which isn't valid JSON.
  return text.as_string().empty() ? json::object() : json::parse(text.as_string()).as_object();
}

// The bytes of one of the small pictures that tests share.
inline std::string ReadPicture(const std::string& name) {
  // The path is relative, so the tests have to run from the top folder of the sources. A missing
  // file gives an empty text, not an error.
  std::ifstream file("tests/data/pictures/" + name, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

// A device that talks to a server.
class Device {
 public:
  Client::Reply Post(const std::string& endpoint, const std::string& body) {
    return Client(_address).Post("/api/" + endpoint, _headers, body, "application/json");
  }

  // The header of the device, with `changes`.
  json::object Header(const json::object& changes = {}) {
    json::object header = {{"user_id", _user_id}, {"unique_str", _device}, {"token", _token},
                           {"counter", _counter}, {"ver", _ver},           {"data_ver", ""},
                           {"rom_ver", "1.2.0"},  {"language_code", "ja"}};
    // A user who is known goes by a hash, and only a device without a number shows its plain name.
    // `changes` come after this, so a test can replace the identity too.
    if (_user_id > 0) header["unique_str"] = Identity(_user_id);
    for (const auto& [name, value] : changes) header[name] = value;
    return header;
  }

  std::string Identity(int64_t user_id) const {
    // The number is part of the hash, so one device has a different identity for each user.
    return ToBase64(Sha256(_device + TOVRIK_TOKEN_SALT + std::to_string(user_id)));
  }

  Answer Call(const std::string& endpoint, const std::string& body, const json::object& changes = {}) {
    // Each call has a new counter. A test that wants to repeat a request exactly uses `Send` with
    // a header that it has kept.
    ++_counter;
    return Send(endpoint, body, Header(changes));
  }
  Answer Call(const std::string& endpoint, const json::object& body) {
    return Call(endpoint, json::serialize(body));
  }

  Answer Send(const std::string& endpoint, const std::string& body, const json::object& header) {
    // The body travels as a text inside the array, not as an object.
    const Client::Reply result = Post(endpoint, json::serialize(json::array{header, body}));
    if (!result || result->status != 200) {
      // Marks the test as failed but doesn't end it: the caller gets an empty answer.
      ADD_FAILURE() << endpoint << " gave no reply" << (result ? ": " + result->body : "");
      return {};
    }
    // A reply is JSON, packed by gzip and written as Base64, so it's undone from the outside in.
    const json::object reply = json::parse(Gunzip(FromBase64(result->body).value()).value()).as_object();
    Answer answer;
    answer.code = reply.at("code").as_int64();
    answer.value = ParseObject(reply.at("value"));
    answer.res = ParseObject(answer.value.at("res"));
    answer.state = ParseObject(reply.at("i_data_str"));
    answer.sys_info = ParseObject(reply.at("sys_info_json_str"));
    answer.vek_error_code = reply.at("vek_error_code").as_string().c_str();
    return answer;
  }

  // As the app does it: the first reply gives the token that a login has to bring.
  Answer Login() {
    const Answer settings = Call("app/setting", {{"mojiretu", ToBase64(std::string(32, '0'))}});
    // An empty token means that there is nothing to replace, and the old one stays.
    if (settings.value.at("token") != "") _token = settings.value.at("token").as_string().c_str();
    const Answer answer = Call("user/register", R"({"push_id":null,"adid":null,"country_code":"JP"})");
    // After a refusal the number of the user is left alone, so a test can try again or look at the
    // code.
    if (answer.code != 0) return answer;
    _user_id = answer.Part("user").at("user_id").as_int64();
    _token = answer.value.at("token").as_string().c_str();
    _ver = answer.value.at("ver").as_string().c_str();
    return answer;
  }

  std::string _address;
  httplib::Headers _headers;
  std::string _device = "0a1b2c3d-1111-4222-8333-0123456789ab";
  std::string _token, _ver;
  int64_t _user_id = -1;
  int64_t _counter = 0;
};

// A server at noon, with a device that isn't logged in yet.
class ServerTest : public testing::Test, protected Device {
 protected:
  ServerTest() {
    // Has to come before `Start`, so that the server never sees another time than noon.
    Clock::SetAhead(UntilNoon().count());
    Start();
  }
  // There is a folder only if a test has put it into `_settings.data`.
  ~ServerTest() override { std::filesystem::remove_all(_folder); }

  void Start() {
    // The old server must be gone before the new one opens the same data. The port is chosen anew
    // at each start, so the address is fetched again as well.
    _server.reset();
    _server = std::make_unique<Server>(_settings);
    _address = _server->Address();
  }

  const std::string _folder = testing::TempDir() + "tovrik_server_" + std::to_string(getpid());
  Settings _settings = {.port = 0, .debug = 1};
  std::unique_ptr<Server> _server;
};

}  // namespace server
