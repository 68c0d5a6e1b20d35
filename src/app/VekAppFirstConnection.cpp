// The app root's part that fetches the settings of a run.
#include "src/app/VekApp.h"
#include "src/content/DownloadManager.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilHash.h"
#include "src/core/util/UtilJson.h"
#include "src/net/AppSNS.h"
#include "src/net/AuthInfo.h"
#include "src/net/ServerUrlMgr.h"
#include "src/net/UserData.h"
#include "src/net/UserIcon.h"
#include "src/net/VekHttp.h"
#include "src/sharing/SNSUtil.h"
#include "src/works/GalleryService.h"

#include <openssl/rand.h>

namespace tovrik {

namespace {

std::string RandomBytes(size_t count) {
  std::string bytes(count, '\0');
  // RAND_bytes returns 1 when it worked. After anything else the string could still hold its
  // zeros, so it must not be used.
  if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), static_cast<int>(count)) != 1)
    throw std::runtime_error("there are no random numbers");
  return bytes;
}

// All that the server sends here is needed: what is missing throws.
std::string TextIn(const boost::json::value& document, std::string_view key) {
  // as_string throws too, when the value is there but isn't a string.
  return std::string(document.as_object().at(key).as_string());
}

// Takes off one slash at most: "a/" becomes "a", "a//" becomes "a/", and an empty address stays
// empty.
std::string WithoutLastSlash(std::string address) {
  if (address.ends_with('/')) address.pop_back();
  return address;
}

}  // namespace

Task VekApp::StartApplicationFirstConnection_Enumerator() {
  // Reset for each run, or the wait at the end would be over at once on a second one.
  _isEndFirstConnection = false;
  ServerUrlMgr& addresses = ServerUrlMgr::Instance();
  co_await addresses.Setup_Enumerator();
  // Ends with _isEndFirstConnection still false, as no settings were fetched.
  if (!addresses._is_server_url) {
    ErrorDialog::Create()
        ->SetWindowText(GetTextData("通信エラーが発生しました。"))
        .SetVekErrorCode("9898-0000-0000")
        .Show(ErrorDialog::DialogType::TYPE_BUTTON_ONE, ErrorDialog::FadeType::TYPE_LIGHT);
    co_return;
  }
  if (UserData::Instance()._user_data.user_id < 0) UserData::LoadUserData();

  // 32 bytes are the length of an AES-256 key. The callback holds the same bytes, since
  // ApplyFirstConnection needs them to build the key for the reply.
  const std::string bytes = RandomBytes(32);
  VekHttp::RequestHttpCoroutine(
      "app/setting", Util::JsonSerialize({{"mojiretu", Util::ToBase64(bytes)}}),
      [this, bytes](const std::string& reply) { ApplyFirstConnection(reply, bytes); }, nullptr, nullptr,
      VekHttp::LoadingPanelMode::MODE_LIGHT, VekHttp::HttpErrorDialogType::TOP_RETRY);
  co_await Until{[this] { return _isEndFirstConnection; }};
}

// The settings come encrypted: the key is what we sent, XORed with the server's mask.
void VekApp::ApplyFirstConnection(const std::string& reply, const std::string& sent_bytes) {
  // The reply is JSON whose "res" is Base64 of a second JSON, with the mask in "a" and the
  // encrypted settings in "c".
  const boost::json::value envelope = ParseJson(Util::FromBase64(TextIn(ParseJson(reply), "res")));
  const std::string mask = Util::FromBase64(TextIn(envelope, "a"));
  // An empty mask would make the loop below divide by zero.
  if (mask.empty()) throw std::runtime_error("the server's settings have no mask");
  std::string key = sent_bytes;
  // A mask shorter than the key repeats: with 4 bytes of mask, key[5] is XORed with mask[1].
  for (size_t i = 0; i < key.size(); ++i) key[i] = static_cast<char>(key[i] ^ mask[i % mask.size()]);
  const std::string plain =
      Util::DecryptAES256(TextIn(envelope, "c"), Util::FromBase64(TextIn(envelope, "b")), key).value_or("");
  const boost::json::value settings = ParseJson(Util::FromBase64(plain));

  SNSUtil::TwitterLib::SetAPIKey(TextIn(settings, "twitter_api_key"), TextIn(settings, "twitter_api_secret"));
  AppSNSConstant::UrlPrefix = WithoutLastSlash(TextIn(settings, "app_sns_url_prefix"));
  UserIcon::IconURLPrefix = WithoutLastSlash(TextIn(settings, "user_icon_url_prefix"));
  GalleryService::Instance()._gallery_url_prefix =
      WithoutLastSlash(TextIn(settings, "gallery_url_prefix"));
  TermsVer = TextIn(settings, "terms_ver");
  // The one setting that may be left out. The value held before then stays.
  if (settings.as_object().contains("ccv")) AuthInfo()._ccv = TextIn(settings, "ccv");
  // The local value is stored after the clearing. If the app ends between the two, the next run
  // finds them different again and clears once more.
  if (GetCCV_Local() != GetCCV_Server()) {
    DownloadManager::Instance().DownloadDataClear();
    SetCCV_Local(GetCCV_Server());
  }
  // Last, so whoever waits for the flag finds all the settings in place.
  _isEndFirstConnection = true;
}

}  // namespace tovrik
