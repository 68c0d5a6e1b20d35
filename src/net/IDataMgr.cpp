/*
 * Spreads one pushed JSON object over the members that hold the user's state. UpdateIData looks up
 * the keys it knows, unpacks the text under each and hands it to a record, a manager or a
 * listener. Some parts replace their record whole, while "user_info" goes through
 * IUserInfo::Update, which changes single fields. A key that is absent leaves its member as it
 * was.
 */
#include "src/net/IDataMgr.h"

#include "src/core/util/TimeUtil.h"

namespace tovrik {

void IUserInfo::Update(const Util::JsonDict& values) {
  const auto read = [&](const char* key, auto& field) {
    const auto* const value = values.if_contains(key);
    if (value != nullptr) engine::detail::At(key, [&] { engine::ReadValue(field, *value); });
  };
  read("present_num", present_num);
  read("action_num", action_num);
  read("followed_num", followed_num);
  read("is_new_followed", is_new_followed);
  read("is_exist_mission_reward", is_exist_mission_reward);
  // These two are numbers.
  int is_daily_max = is_daily_mission_point_max;
  int is_weekly_max = is_weekly_mission_point_max;
  read("is_daily_mission_point_max", is_daily_max);
  read("is_weekly_mission_point_max", is_weekly_max);
  // Without the key the local still holds 1 for true or 0 for false, so the flag comes back
  // unchanged. A pushed number other than 0 sets it.
  is_daily_mission_point_max = is_daily_max != 0;
  is_weekly_mission_point_max = is_weekly_max != 0;
}

void IDataMgr::UpdateIData(const std::string& text) {
  if (text.empty()) return;
  const auto parts = Util::JsonDeserializeToDict(text);
  if (!parts) throw engine::JsonError("the pushed state is no JSON object");

  // Each value is itself a JSON text.
  const auto with = [&](const char* key, auto&& apply) {
    const auto* const part = parts->if_contains(key);
    if (part == nullptr) return;
    engine::detail::At(key, [&] { apply(engine::FromJson<std::string>(*part)); });
  };
  const auto replace = [&]<class T>(const char* key, T& record) {
    // The text is parsed before the assignment, so a part that can't be read leaves the old record
    // whole.
    with(key, [&](const std::string& part) { record = engine::FromJson<T>(part); });
  };

  replace("user", _user);
  with("user_info", [&](const std::string& part) {
    const auto values = Util::JsonDeserializeToDict(part);
    if (!values) throw engine::JsonError("not an object");
    _user_info.Update(*values);
  });
  replace("user_currency", _user_currency);
  with("item", [&](const std::string& part) { _item_mgr.Update(part); });
  replace("tutorial", _tutorial);
  with("pass", [&](const std::string& part) { _pass_mgr.Update(part); });
  replace("app_sns_info", _app_sns_info);
  replace("app_sns_limit", _app_sns_limit);
  with("app_sns_follow", [&](const std::string& part) { _app_sns_follow_mgr.Update(part); });
  with("app_sns_block", [&](const std::string& part) { _app_sns_block_mgr.Update(part); });
  with("mission_cnt", [&](const std::string& part) {
    const auto counters = engine::FromJson<std::vector<IMissionCntModel>>(part);
    // The counters aren't kept here: without a listener they are parsed and dropped.
    if (OnMissionCnt) OnMissionCnt(counters);
  });
  with("payment", [&](const std::string& part) {
    _purchase_info = engine::FromJson<tovrik::IPurchaseInfo>(part);
    // Has to follow the assignment, which resets told_at, as it isn't among the fields described
    // for JSON. AmountInMonthOf needs it: told in March and asked in April, the amount is 0.
    _purchase_info.told_at = TimeUtil::GetNowInJapan();
  });
  with("shop", [&](const std::string& part) { _shop.SetData(part); });
}

}  // namespace tovrik
