/*
 * Keeps a list of open payments as JSON in the device's preferences; its methods load the list,
 * change it and save it again. Begin adds an entry when a paying call starts and End takes it out,
 * except for a draw, which waits for SetDrawsShown. What is left over is handled from the front:
 * Ask puts the question to the server and SetTold removes the entry. The links from calls to
 * entries live in memory only, so they end with the run while the entries remain.
 */
#include "src/net/OpenPayment.h"

#include "platform/Preferences.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/TimeUtil.h"
#include "src/net/SendMessage.h"
#include "src/net/UserData.h"

#include <algorithm>
#include <map>

namespace tovrik {

namespace {

constexpr const char* KEY = "OpenPayments";
constexpr std::string_view DRAW = "lotra/result";

// As the device remembers it.
struct Payment {
  int user_id = 0;
  int number = 0;
  WebApi_LastPayment::Request question;
  BOOST_DESCRIBE_CLASS(Payment, (), (user_id, number, question), (), ())
};

std::map<int, int> numbers;  // by the calls of this run
std::vector<int> answered_draws;
int last_number = 0;       // none comes twice: a late answer would end another payment
JapanTime after_answered;  // payments until then are known

// As the server books for this user, whose clock the debug menu may have moved.
JapanTime TimeOfLastReply() {
  return TimeUtil::DateTimeFormUnixTime(TimeUtil::_serverUnixTime + TimeUtil::_timeOffset);
}

// None of a user who had this device before.
std::vector<Payment> Load() {
  const auto saved = ParseSavedRecord<std::vector<Payment>>(platform::Preferences::GetText(KEY), KEY);
  std::vector<Payment> payments = saved ? *saved : std::vector<Payment>();
  // Since callers save what they loaded, entries of another user also vanish from the device with
  // the next Save.
  std::erase_if(payments, [user_id = UserData::GetLoadUserId_fromUserDataFile()](const Payment& payment) {
    return payment.user_id != user_id;
  });
  return payments;
}

void Save(const std::vector<Payment>& payments) {
  if (payments.empty())
    platform::Preferences::Remove(KEY);
  else
    platform::Preferences::SetText(KEY, ToJson(payments));
}

bool IsPayment(const std::string& end_point) {
  constexpr std::string_view PAYMENTS[] = {"shop/buy", "exchange/purchases", DRAW, "user/item_release"};
  return std::ranges::find(PAYMENTS, end_point) != std::end(PAYMENTS);
}

}  // namespace

void OpenPayment::Begin(int call, const std::string& end_point) {
  if (!IsPayment(end_point)) return;
  std::vector<Payment> payments = Load();
  Payment payment;
  payment.user_id = UserData::GetLoadUserId_fromUserDataFile();
  // Continues from the larger of this run's last number and the last stored one. After a restart
  // with 7 stored, the next is 8; if that entry then goes, the following one is still 9.
  payment.number = last_number = std::max(last_number, payments.empty() ? 0 : payments.back().number) + 1;
  payment.question.end_point = end_point;
  // Whatever the device's clock says.
  const JapanTime now = TimeOfLastReply();
  // Normally the later of the two times, but at most a second past now. With now at 12:00:00, an
  // after_answered of 11:58:00 gives 12:00:00, and one of 12:30:00, possible once the clock was
  // moved back, gives 12:00:01.
  const JapanTime since = std::clamp(after_answered, now, now + std::chrono::seconds(1));
  payment.question.since = since;
  // Who repeats one that may be lost isn't told of the new one in its place.
  for (Payment& earlier : payments)
    if (earlier.question.end_point == end_point && earlier.question.since < since)
      earlier.question.until = std::min(earlier.question.until, since);
  numbers[call] = payment.number;
  payments.push_back(std::move(payment));
  Save(payments);
}

void OpenPayment::End(int call) {
  const auto number = numbers.find(call);
  // Either the call pays for nothing or LeaveCalls has dropped it. In the latter case its entry
  // stays stored.
  if (number == numbers.end()) return;
  std::vector<Payment> payments = Load();
  const auto payment = std::ranges::find(payments, number->second, &Payment::number);
  if (payment != payments.end() && payment->question.end_point == DRAW)
    answered_draws.push_back(payment->number);
  else if (payment != payments.end())
    payments.erase(payment);
  Save(payments);
  numbers.erase(number);
  // Begin takes this as the earliest start of the next payment, which keeps the one just answered
  // out of its time span.
  after_answered = TimeOfLastReply() + std::chrono::seconds(1);
}

void OpenPayment::SetDrawsShown() {
  std::vector<Payment> payments = Load();
  // Draws that are still without an answer stay in the list.
  std::erase_if(payments, [](const Payment& payment) {
    return std::ranges::find(answered_draws, payment.number) != answered_draws.end();
  });
  Save(payments);
  answered_draws.clear();
}

// The stored entries aren't touched. A late End then finds no number and leaves its entry open, as
// do draws that were answered but not shown.
void OpenPayment::LeaveCalls() {
  numbers.clear();
  answered_draws.clear();
}

bool OpenPayment::IsAny() {
  return platform::Preferences::Has(KEY) && !Load().empty();
}

TaskOf<std::optional<WebApi_LastPayment::Response>> OpenPayment::Ask() {
  // Throws on an empty list, so IsAny has to be true before this is called.
  const std::vector<Payment> payments = Load();
  co_return co_await SendMessage<WebApi_LastPayment>(payments.at(0).question, true);
}

void OpenPayment::SetTold() {
  std::vector<Payment> payments = Load();
  // New entries go to the back, so the front is still the one that Ask asked about.
  if (!payments.empty()) payments.erase(payments.begin());
  Save(payments);
}

const char* OpenPayment::Comfort(const std::string& end_point) {
  if (end_point == WebApi_ApiInAppPurchase::END_POINT) return "支払ったものは次の開始時に届きます。";
  return IsPayment(end_point) ? "支払いが済んでいれば次の開始時にわかります。" : nullptr;
}

}  // namespace tovrik
