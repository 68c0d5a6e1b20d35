#include "src/net/OpenPayment.h"

#include "platform/Preferences.h"
#include "src/core/util/TimeUtil.h"
#include "src/core/util/UtilJson.h"
#include "src/net/SendMessage.h"

#include <algorithm>

namespace tovrik {

namespace {

constexpr const char* KEY = "OpenPayment";

JapanTime after_answered;  // payments until then are known

bool IsPayment(const std::string& end_point) {
  constexpr std::string_view PAYMENTS[] = {"shop/buy", "exchange/purchases", "lotra/result",
                                           "user/item_release"};
  return std::ranges::find(PAYMENTS, end_point) != std::end(PAYMENTS);
}

}  // namespace

void OpenPayment::Begin(const std::string& end_point) {
  if (!IsPayment(end_point)) return;
  WebApi_LastPayment::Request question;
  question.end_point = end_point;
  // The time of the server's last reply, whatever the device's clock says.
  question.since = std::max(TimeUtil::GetServerTime(), after_answered);
  platform::Preferences::SetText(KEY, question.CreateJson());
}

void OpenPayment::End(const std::string& end_point) {
  if (!IsPayment(end_point)) return;
  platform::Preferences::Remove(KEY);
  after_answered = TimeUtil::GetServerTime() + std::chrono::seconds(1);
}

bool OpenPayment::IsAny() {
  return platform::Preferences::Has(KEY);
}

TaskOf<WebApi_LastPayment::Response> OpenPayment::Ask() {
  const auto question =
      Util::JsonDeserialize<WebApi_LastPayment::Request>(platform::Preferences::GetText(KEY));
  const auto reply = co_await SendMessage<WebApi_LastPayment>(*question);
  platform::Preferences::Remove(KEY);
  co_return reply;
}

const char* OpenPayment::Comfort(const std::string& end_point) {
  if (end_point == WebApi_ApiInAppPurchase::END_POINT) return "支払ったものは次の開始時に届きます。";
  return IsPayment(end_point) ? "支払いが済んでいれば次の開始時にわかります。" : nullptr;
}

}  // namespace tovrik
