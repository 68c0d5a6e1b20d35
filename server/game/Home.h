// Notices for one user, on the home page.
#pragma once

#include "server/game/Call.h"

namespace server {

constexpr int64_t NOTICE_OF_MUTED_POST = 1;  // of "m_individual_notice"
// Tells a user something on his next visit to the home page, until he has dismissed it.
void SendNotice(Call& call, int64_t user_id, int64_t notice_type_id);
// Any call's header may bring what the user has dismissed since the one before.
void DismissNotices(Call& call);

}  // namespace server
