#include "src/social/AppSNSApiHandlers.h"

#include "engine/base/Log.h"
#include "engine/core/Work.h"
#include "engine/graphics/Texture.h"
#include "platform/Storage.h"
#include "src/core/Localization.h"
#include "src/core/VekPath.h"
#include "src/core/util/TimeUtil.h"
#include "src/core/util/UtilHash.h"
#include "src/core/util/UtilJson.h"
#include "src/figure/Screenshot.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/social/SocialCall.h"
#include "src/ui/LightLoadingPanel.h"
#include "src/ui/SimpleDialogWithCanvas.h"

namespace tovrik::AppSNS {

namespace {

constexpr const char* REQUEST_DATE = "yyyy-MM-dd HH:mm:ss";

void MarkAsUploaded(const std::string& photo_name, bool is_uploaded) {
  const auto photo = Screenshot::ReadPhotographingData(photo_name);
  if (!photo) return;
  photo->is_uploaded_sns = is_uploaded;
  Screenshot::CreateAndSavePhotoDataFile(*photo);
}

// ---- Posts ------------------------------------------------------------------------------------

std::string ReadFile(const std::string& path) {
  if (auto bytes = platform::Storage::ReadFile(path)) return std::move(*bytes);
  throw std::runtime_error(path + " is missing");
}

std::string ReadAsJpeg(const std::string& path) {
  std::string bytes = ReadFile(path);
  return path.ends_with(".png") ? Texture::Decode(bytes)->EncodeJpeg() : bytes;
}

WebApi_AppSNSPost::Request CreatePost(const AppSNSPostApiHandler::PostData& data) {
  const auto photo = engine::FromJson<PhotographingData>(data._metaData);
  const std::string png = Screenshot::GetPhotographingThumbnailFilePath(photo.file_name, true);
  const std::string jpeg = Screenshot::GetPhotographingThumbnailFilePath(photo.file_name, false);

  WebApi_AppSNSPost::Request post;
  post.contest_id = data._contest_id;
  post.thumnail_img_base64 = Util::ToBase64(ReadAsJpeg(VekPath::ExistFile(png) ? png : jpeg));
  post.is_movie = data._isVideo;
  if (data._isVideo)
    post.movie_base64 = Util::ToBase64(ReadFile(Screenshot::GetFilePath(photo.GetFileName())));
  else
    post.img_base64 =
        Util::ToBase64(ReadAsJpeg(Screenshot::GetFilePath(data._originalFileName + photo.extension)));
  post.meta_json = data._metaData;
  post.original_file_name = data._originalFileName;
  return post;
}

// None when a file of it can't be read.
TaskOf<std::optional<WebApi_AppSNSPost::Request>> CreatePostElsewhere(AppSNSPostApiHandler::PostData data) {
  return Work([data]() -> std::optional<WebApi_AppSNSPost::Request> {
    try {
      return CreatePost(data);
    } catch (const std::exception& error) {
      Log::Info("the post can't be made: " + std::string(error.what()));  // VekDbg is the main thread's
      return std::nullopt;
    }
  });
}

Task SendPost(AppSNSPostApiHandler::PostData data, Action callback, Action refused_callback) {
  std::optional<WebApi_AppSNSPost::Request> post;
  {
    const LightLoadingPanel panel;  // reading a film takes a while, and nobody is to cancel it meanwhile
    TaskOf<std::optional<WebApi_AppSNSPost::Request>> creation = CreatePostElsewhere(data);
    post = co_await std::move(creation);
  }
  if (!post) {
    TellRefusal("データの読み込みに失敗しました");
    Run(refused_callback);
    co_return;
  }
  const auto reply = co_await SendMessage<WebApi_AppSNSPost>(std::move(*post));
  if (!IsDone(reply)) {
    Run(refused_callback);
    co_return;
  }
  if (data._contest_id < 0) MarkAsUploaded(data._originalFileName, true);
  Run(callback);
}

}  // namespace

void TellRefusal(const std::string& key) {
  ErrorDialog::Create()
      ->SetWindowText(GetTextData(key))
      .SetButton1(GetTextData("OK"), [] {})
      .Show(ErrorDialog::DialogType::TYPE_BUTTON_ONE, ErrorDialog::FadeType::TYPE_LIGHT);
}

void AppSNSPostApiHandler::StartPost(PostData post_data, Action callback, Action refused_callback) {
  VekApp::Instance().GetVekSystemBehaviour().StartTask(
      SendPost(std::move(post_data), std::move(callback), std::move(refused_callback)));
}

void AppSNSRevokeApiHandler::StartRevoke(std::vector<int64_t> data_man_ids, Action callback) {
  StartCall<WebApi_AppSNSRevoke>({.data_man_id_list = std::move(data_man_ids)},
                                 [callback](const auto& reply) {
                                   if (!IsDone(reply)) return;
                                   for (const std::string& name : reply.revoke_list)
                                     if (VekPath::IsPlainFileName(name)) MarkAsUploaded(name, false);
                                   Run(callback);
                                 });
}

void AppSNSRevokeApiHandler::ShowContestRevokeConfirmDialogView(Action ok_callback) {
  SimpleDialogWithCanvas::CreateDeleteDialogWithCanvas().Show(GetTextData("コンテスト_取り下げ_title"),
                                                              GetTextData("コンテスト_取り下げ_text"),
                                                              std::move(ok_callback));
}

// ---- What others have posted ------------------------------------------------------------------

void AppSNSActionApiHandler::StartAction(std::shared_ptr<AppSNSData> post, Action callback) {
  if (std::exchange(post->is_action_open, true)) return;  // a second tap would take the first one back
  const WebApi_AppSNSAction::Request body{.data_man_id = post->man_id,
                                          .action = static_cast<int>(ActionType::Nice)};
  StartCall<WebApi_AppSNSAction>(body, [post, callback](const auto& reply) {
    post->is_action_open = false;
    if (!IsDone(reply)) return;
    const bool is_nice = post->action == static_cast<int>(ActionType::None);
    post->action = static_cast<int>(is_nice ? ActionType::Nice : ActionType::None);
    post->action_num += is_nice ? 1 : -1;
    Run(callback);
  });
}

void AppSNSActionListApiHandler::StartGetActionList(int64_t data_man_id, JapanTime last_data_create_at,
                                                    Callback callback) {
  const WebApi_AppSNSActionList::Request body{
      .data_man_id = data_man_id, .last_data_create_at = last_data_create_at.InJapan().Format(REQUEST_DATE)};
  StartCall<WebApi_AppSNSActionList>(body, [callback](const auto& reply) {
    if (callback) callback({.ActionedUserList = reply.user_list, .IsListEnd = reply.is_list_end});
  });
}

void AppSNSReactionApiHandler::StartReaction(std::shared_ptr<AppSNSData> post, int reaction_text_id,
                                             int reaction_icon_id, bool is_delete, Callback callback) {
  const WebApi_AppSNSReaction::Request body{.data_man_id = post->man_id,
                                            .is_delete = is_delete,
                                            .reaction_text_id = reaction_text_id,
                                            .reaction_icon_id = reaction_icon_id};
  StartCall<WebApi_AppSNSReaction>(body, [post, body, callback](const auto& reply) {
    if (!IsDone(reply)) return;
    AppSNSReactionApiHandler result;
    const bool had_reaction = post->reaction_text_id != -1 || post->reaction_icon_id != -1;
    if (body.is_delete) {
      post->reaction_text_id = post->reaction_icon_id = -1;
      if (had_reaction) --post->reaction_num;
    } else {
      if (!had_reaction) ++post->reaction_num;
      post->reaction_text_id = body.reaction_text_id;
      post->reaction_icon_id = body.reaction_icon_id;
      result = {
          .ReactionUserList = reply.user_list,
          .IsListEnd = reply.is_list_end,
          .OwnReaction = reply.own_data,
          .LastDataCreateAt = TimeUtil::TryParseDateString(reply.last_data_create_at).value_or(JapanTime())};
    }
    if (callback) callback(result);
  });
}

void AppSNSReactionListApiHandler::StartGetActionList(int64_t data_man_id, JapanTime last_data_create_at,
                                                      int data_offset, Callback callback) {
  const WebApi_AppSNSReactionList::Request body{
      .data_man_id = data_man_id,
      .offset = data_offset,
      .last_data_create_at = last_data_create_at.InJapan().Format(REQUEST_DATE)};
  StartCall<WebApi_AppSNSReactionList>(body, [callback](const auto& reply) {
    if (callback)
      callback({.ReactionUserList = reply.user_list,
                .IsListEnd = reply.is_list_end,
                .IsDataDelete = reply.is_delete,
                .OwnReaction = reply.own_data});
  });
}

void AppSNSReportApiHandler::StartReportArt(std::shared_ptr<AppSNSDataSuperClass> work, Action callback) {
  const bool is_entry = dynamic_cast<const ContestData*>(work.get()) != nullptr;
  const WebApi_AppSNSReport::Request body{
      .report_type = is_entry ? WebApi_AppSNSReport::ContestArt : WebApi_AppSNSReport::Art,
      .man_id = work->man_id};
  StartCall<WebApi_AppSNSReport>(body, [work, callback](const auto& reply) {
    if (!IsDone(reply)) return;
    work->is_report = true;
    Run(callback);
  });
}

// ---- Other users ------------------------------------------------------------------------------

void AppSNSReportApiHandler::StartReportUser(int64_t user_id, Action callback) {
  StartCall<WebApi_AppSNSReport>({.report_type = WebApi_AppSNSReport::User, .man_id = user_id},
                                 [callback](const auto& reply) {
                                   if (IsDone(reply)) Run(callback);
                                 });
}

void AppSNSBlockApiHandler::StartBlock(AppSNSUser user, bool is_start_block, Action callback) {
  IDataMgr& own = UserData::Instance().IDataMgr();
  own.IAppSNSBlockMgr().SetBlockStatus(user, is_start_block);
  if (is_start_block) own.IAppSNSFollowMgr().SetFollowStatus(user, false);
  StartCall<WebApi_AppSNSBlock>({.block_user_id = user.user_id, .is_block = is_start_block},
                                [callback](const auto& reply) {
                                  if (IsDone(reply)) Run(callback);
                                });
}

void AppSNSFollowApiHandler::StartFollow(AppSNSUser user, bool is_start_follow, Action callback,
                                         Action refused_callback) {
  UserData::Instance().IDataMgr().IAppSNSFollowMgr().SetFollowStatus(user, is_start_follow);
  StartCall<WebApi_AppSNSFollow>(
      {.follow_user_id = user.user_id, .is_start_follow = is_start_follow},
      [callback, refused_callback](const auto& reply) { Run(IsDone(reply) ? callback : refused_callback); });
}

}  // namespace tovrik::AppSNS
