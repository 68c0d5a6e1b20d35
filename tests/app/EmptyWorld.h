// A world without anything in it: just what the app needs to get home.
#pragma once

#include "platform/DesktopStore.h"
#include "server/Settings.h"
#include "src/core/BootSetting.h"
#include "tests/app/ContentFolder.h"
#include "tests/app/Master.h"

namespace tovrik {

struct EmptyWorld {
  static std::vector<std::string> Tables() {
    std::vector<std::string> names = Master::Names();
    names.push_back("m_home_banner");  // home shows them
    names.push_back("m_shop");         // read at each login
    names.push_back("m_shop_banner");  // the shop opens without anything to sell
    return names;
  }
  static void Publish(ContentFolder& content) {
    Util::Md5AddKeyword = server::Settings().content_key;
    for (const std::string& name : Tables()) content.Put("mdata/" + name + ".json", R"({"record_data":[]})");
    content.Publish("1");
    Util::Md5AddKeyword.clear();
  }
  static void UseServer(const std::string& address) {
    BootSettingData& addresses = BootSetting::Data();
    addresses.SetApiServerUrl(address + "/api");
    addresses.SetDataServerUrl(address + "/data");
    addresses.SetHtmlServerUrl(address + "/pages");
    addresses.SetTwitterUrl(address + "/twitter");
    platform::DesktopStore::SetAddress(address + "/store");
  }
};

}  // namespace tovrik
