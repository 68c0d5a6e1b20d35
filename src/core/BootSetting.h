// The servers that the app talks to.
#pragma once

#include "src/core/Singleton.h"

#include "engine/data/Json.h"

#include <memory>
#include <string>

namespace tovrik {

// Built in as "SettingData/BootSettingData". Addresses have no slash at their end.
class BootSettingData {
 public:
  enum class DestinationInfo {
    Local = 0,
    Develop,
    KTW,
    VelmorFair2022,
    CBT,
    STG,
    RELEASE,
    TEST1,
    TEST2,
    TEST3,
    KTW_RELEASE
  };
  BOOST_DESCRIBE_NESTED_ENUM(DestinationInfo, Local, Develop, KTW, VelmorFair2022, CBT, STG, RELEASE, TEST1,
                             TEST2, TEST3, KTW_RELEASE)

  // None when it is missing or damaged.
  static std::unique_ptr<BootSettingData> Load();

  const std::string& GetSwitchServerUrl() const { return _SwitchServerUrl; }
  const std::string& GetDataServerUrl() const { return _DataServerUrl; }
  const std::string& GetApiServerUrl() const { return _ApiServerUrl; }
  const std::string& GetHtmlServerUrl() const { return _HtmlServerUrl; }
  const std::string& GetTwitterUrl() const { return _TwitterUrl; }
  void SetSwitchServerUrl(const std::string& url) { _SwitchServerUrl = url; }
  void SetDataServerUrl(const std::string& url) { _DataServerUrl = url; }
  void SetApiServerUrl(const std::string& url) { _ApiServerUrl = url; }
  void SetHtmlServerUrl(const std::string& url) { _HtmlServerUrl = url; }
  void SetTwitterUrl(const std::string& url) { _TwitterUrl = url; }
  DestinationInfo GetNowDestinationInfo() const { return _now_destination_info; }
  void SetNowDestinationInfo(DestinationInfo info) { _now_destination_info = info; }

  // A folder that content is read from instead of the data server.
  const std::string& GetUseLocalDataPath() const { return _use_local_data_path; }
  bool IsUseLocalData() const { return !_use_local_data_path.empty(); }
  bool IsUseLibCurl() const { return !IsUseLocalData(); }
  // Where on the data server the content lies.
  static std::string GetHash_or_Normal_Folder();

 private:
  std::string _SwitchServerUrl;  // empty: the other addresses are final
  std::string _DataServerUrl;
  std::string _ApiServerUrl;
  std::string _HtmlServerUrl;
  std::string _TwitterUrl;  // of the outside network, no server of ours
  std::string _use_local_data_path;
  DestinationInfo _now_destination_info = DestinationInfo::Local;

  BOOST_DESCRIBE_CLASS(BootSettingData, (), (), (),
                       (_SwitchServerUrl, _DataServerUrl, _ApiServerUrl, _HtmlServerUrl, _TwitterUrl,
                        _use_local_data_path, _now_destination_info))
};

// The app's copy, which the switch server may change. Without the built-in record all addresses are empty,
// and an error line says so.
class BootSetting : public Singleton<BootSetting> {
 public:
  BootSetting();
  static BootSettingData& Data() { return Instance()._data; }
  static const std::string& DataServerUrl() { return Data().GetDataServerUrl(); }
  static const std::string& ApiServerUrl() { return Data().GetApiServerUrl(); }
  static const std::string& SwitchServerUrl() { return Data().GetSwitchServerUrl(); }
  static const std::string& HtmlServerUrl() { return Data().GetHtmlServerUrl(); }
  static const std::string& TwitterUrl() { return Data().GetTwitterUrl(); }
  static BootSettingData::DestinationInfo DestinationInfo() { return Data().GetNowDestinationInfo(); }

  // ---- No screen calls these ----
  static void Reset() {}

 private:
  BootSettingData _data;
};

}  // namespace tovrik
