// How one server is set up: from "settings.json" in its data folder and from the command line, which wins.
#pragma once

#include <boost/describe/class.hpp>
#include <optional>
#include <string>
#include <vector>

#include "shared/Secrets.h"

namespace server {

struct Settings {
  std::string host = "127.0.0.1";
  int port = 8780;      // 0: any that is free
  int tls_port = -1;    // -1: no TLS
  int http2_port = -1;  // -1: no HTTP/2
  std::string address;  // under which the app reaches the server, when it isn't host and port
  std::string data;     // folder of users, icons and certificates; empty: nothing is kept
  std::string content;  // folder that the data server hands out
  std::string world;    // document of the sample world; empty: the one that comes with the server
  std::string tables;   // folder of that world's tables; empty: those of the sample world in "content"
  int tutorial = 1;     // 0: users know the way, nothing is explained or locked
  int first_bonus = 1;  // 0: no login bonus on a user's first day, unless a tutorial ends with it
  int debug = 0;        // 1: answers the tools for developers, who may become any user and own anything
  std::string token_salt = TOVRIK_TOKEN_SALT;
  std::string text_password = TOVRIK_SHARED_PASSWORD;
  std::string content_key = "tovrik-local-world";
  // By which the outside network knows the app.
  std::string twitter_key = "tovrik-app";
  std::string twitter_secret = "tovrik-local-app";
  // What a running server can change, too: see Game::Setting.
  std::string ver = "1";
  std::string data_ver = "1";
  std::string ccv = "1";
  std::string terms_ver = "1";
  std::string min_rom_ver;
  std::string store_url = "https://store.example/tovrik";
  std::string maintenance;  // {"mainte_type":1,"override_str":"","override_time_str":""}; empty: none
};
BOOST_DESCRIBE_STRUCT(Settings, (),
                      (host, port, tls_port, http2_port, address, data, content, world, tables, tutorial,
                       first_bonus, debug, token_salt, text_password, content_key, twitter_key,
                       twitter_secret, ver, data_ver, ccv, terms_ver, min_rom_ver, store_url, maintenance))

// Arguments have the form --name=value. Throws with a plain message when one is unknown or unusable.
Settings ReadSettings(const std::vector<std::string>& arguments);
std::string DescribeSettings();
// None when there is no setting of that name.
std::optional<std::string> GetSetting(const Settings& settings, const std::string& name);

}  // namespace server
