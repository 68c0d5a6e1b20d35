#include "src/social/contest/ContestApiHandlers.h"

#include "engine/core/Work.h"
#include "platform/Storage.h"
#include "src/app/VekApp.h"
#include "src/app/VekAppSysObj.h"
#include "src/core/util/UtilHash.h"
#include "src/figure/Screenshot.h"
#include "src/net/SendMessage.h"
#include "src/social/AppSNSApiHandlers.h"

namespace tovrik {

namespace {

template <class Message>
using UseReply = std::function<void(const typename Message::Response&)>;

template <class Message>
Task SendAndUse(typename Message::Request body, UseReply<Message> use) {
  const auto reply = co_await SendMessage<Message>(std::move(body));
  if constexpr (requires { reply.is_success; })
    if (!reply.is_success) {
      AppSNS::TellRefusal(reply.error_msg);
      co_return;
    }
  if (use) use(reply);
}

void Start(Task call) {
  VekApp::Instance().GetVekSystemBehaviour().StartTask(std::move(call));
}

}  // namespace

namespace AppSNS::Contest {

void ContestGetApiHandler::GetData(int contest_id, Callback callback) {
  Start(SendAndUse<WebApi_GetContestJoinInfo>({.contest_id = contest_id}, std::move(callback)));
}

void ContestVoteApiHandler::StartVote(int contest_id, int64_t man_id, int vote_num, Action callback) {
  Start(SendAndUse<WebApi_VoteContest>({.contest_id = contest_id, .man_id = man_id, .vote_num = vote_num},
                                       [callback](const auto&) { Run(callback); }));
}

void ContestRevokeApiHandler::Revoke(int contest_id, Action callback) {
  Start(SendAndUse<WebApi_RevokeContestJoinInfo>({.contest_id = contest_id},
                                                 [callback](const auto&) { Run(callback); }));
}

}  // namespace AppSNS::Contest

namespace Contest {

namespace {

// None when it can't be read.
TaskOf<std::optional<std::string>> ReadPhoto(std::string name) {
  return Work([name]() -> std::optional<std::string> {
    const auto bytes = platform::Storage::ReadFile(Screenshot::GetFilePath(name + ".png"));
    if (!bytes) return std::nullopt;
    return Util::ToBase64(*bytes);
  });
}

Task Post(AppSNS::Contest::PostData data, ContestPostApiHandler::Callback callback) {
  const auto contest = MContest::GetSceneDefualtContestData();
  if (!contest) {
    AppSNS::TellRefusal("コンテストの受付期間ではありません。");
    co_return;
  }
  WebApi_PostContestJoinInfo::Request body{.contest_id = contest->contest_id,
                                           .comment = data._comment,
                                           .is_change_img = data._isChangeImage};
  if (data._isChangeImage) {
    auto picture = co_await ReadPhoto(data._originalFileName);
    if (!picture) {
      AppSNS::TellRefusal("通信エラーが発生しました。");
      co_return;
    }
    body.img_base64 = std::move(*picture);
    body.meta_json = data._metaData;
    body.original_file_name = data._originalFileName;
  }
  co_await SendAndUse<WebApi_PostContestJoinInfo>(std::move(body), std::move(callback));
}

}  // namespace

void ContestPostApiHandler::StartPost(AppSNS::Contest::PostData post_data, Callback callback) {
  Start(Post(std::move(post_data), std::move(callback)));
}

}  // namespace Contest

}  // namespace tovrik
