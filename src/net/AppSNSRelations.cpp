/*
 * Keeps the users that the player follows and those he has blocked, in two classes built alike.
 * Update replaces a whole list with the one in a JSON text, while SetFollowStatus and
 * SetBlockStatus change a single entry through the shared SetStatus. Users are matched by id
 * alone.
 */
#include "src/net/AppSNSRelations.h"

#include "src/core/util/TimeUtil.h"

#include <algorithm>

namespace tovrik {

namespace {

template <class User>
auto FindUser(const std::vector<User>& users, int64_t user_id) {
  return std::ranges::find(users, user_id, &User::user_id);
}

// `date` selects the member that gets the current time in Japan. Starting twice keeps the first
// entry and its date; ending for an unknown user changes nothing.
template <class User>
void SetStatus(std::vector<User>& users, const AppSNS::AppSNSUser& user, JapanTime User::*date,
               bool is_start) {
  const auto known = FindUser(users, user.user_id);
  if (is_start && known == users.end()) {
    User added;
    // Copies only the common part, so the record's own date is still to be set.
    static_cast<AppSNS::AppSNSUser&>(added) = user;
    added.*date = TimeUtil::GetNowInJapan();
    users.push_back(std::move(added));
  } else if (!is_start && known != users.end()) {
    users.erase(known);
  }
}

}  // namespace

void IAppSNSFollowMgr::Update(std::string_view text) {
  _list = engine::FromJson<std::vector<AppSNS::AppSNSFollowUser>>(text);
}

bool IAppSNSFollowMgr::IsFollow(int64_t user_id) const {
  return FindUser(_list, user_id) != _list.end();
}

void IAppSNSFollowMgr::SetFollowStatus(const AppSNS::AppSNSUser& user, bool is_start) {
  SetStatus(_list, user, &AppSNS::AppSNSFollowUser::follow_date, is_start);
}

void IAppSNSBlockMgr::Update(std::string_view text) {
  _list = engine::FromJson<std::vector<AppSNS::AppSNSBlockUser>>(text);
}

bool IAppSNSBlockMgr::IsBlock(int64_t user_id) const {
  return FindUser(_list, user_id) != _list.end();
}

void IAppSNSBlockMgr::SetBlockStatus(const AppSNS::AppSNSUser& user, bool is_start) {
  SetStatus(_list, user, &AppSNS::AppSNSBlockUser::block_date, is_start);
}

}  // namespace tovrik
