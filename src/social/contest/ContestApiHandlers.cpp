/*
 * Sends a user's contest actions to the server through static calls that hold no state of their
 * own. Reading the contest, voting and withdrawing go through StartCall, the last two sorting the
 * reply by IsDone. Entering takes more steps: a task looks up the contest, reads and encodes the
 * photo if it changes, and sends the request last, so a failure on the way sends nothing.
 */
#include "src/social/contest/ContestApiHandlers.h"

#include "engine/core/Work.h"
#include "platform/Storage.h"
#include "src/core/util/UtilHash.h"
#include "src/figure/Screenshot.h"
#include "src/social/SocialCall.h"
#include "src/ui/LightLoadingPanel.h"

namespace tovrik {

namespace AppSNS::Contest {

void ContestGetApiHandler::GetData(int contest_id, Callback callback) {
  StartCall<WebApi_GetContestJoinInfo>({.contest_id = contest_id}, std::move(callback));
}

void ContestVoteApiHandler::StartVote(int contest_id, int64_t man_id, int vote_num, Action callback,
                                      Action refused_callback) {
  StartCall<WebApi_VoteContest>(
      {.contest_id = contest_id, .man_id = man_id, .vote_num = vote_num},
      [callback, refused_callback](const auto& reply) { Run(IsDone(reply) ? callback : refused_callback); });
}

void ContestRevokeApiHandler::Revoke(int contest_id, Action callback) {
  StartCall<WebApi_RevokeContestJoinInfo>({.contest_id = contest_id}, [callback](const auto& reply) {
    if (IsDone(reply)) Run(callback);
  });
}

}  // namespace AppSNS::Contest

namespace Contest {

namespace {

// None when it can't be read.
TaskOf<std::optional<std::string>> ReadPhoto(std::string name) {
  // The job has its own copy of the name, so it doesn't depend on the coroutine's parameter.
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
  WebApi_PostContestJoinInfo::Request body{
      .contest_id = contest->contest_id, .comment = data._comment, .is_change_img = data._isChangeImage};
  if (data._isChangeImage) {
    // Lives outside the block, which ends the panel as soon as the file is read, before a refusal
    // is shown or the request is sent.
    std::optional<std::string> picture;
    {
      const LightLoadingPanel panel;  // a second tap would send it twice
      picture = co_await ReadPhoto(data._originalFileName);
    }
    if (!picture) {
      AppSNS::TellRefusal("データの読み込みに失敗しました");
      co_return;
    }
    body.img_base64 = std::move(*picture);
    body.meta_json = data._metaData;
    body.original_file_name = data._originalFileName;
  }
  const auto reply = co_await SendMessage<WebApi_PostContestJoinInfo>(std::move(body));
  if (AppSNS::IsDone(reply) && callback) callback(reply);
}

}  // namespace

void ContestPostApiHandler::StartPost(AppSNS::Contest::PostData post_data, Callback callback) {
  // Run by the app's behaviour rather than a screen, and given its own data and callback, so the
  // caller may go before it ends.
  VekApp::Instance().GetVekSystemBehaviour().StartTask(Post(std::move(post_data), std::move(callback)));
}

}  // namespace Contest

}  // namespace tovrik
