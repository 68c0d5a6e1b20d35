// What a user does in the in-app social network: one call to the game server each.
//
//   AppSNS::AppSNSFollowApiHandler::StartFollow(user, true, [view = Ref(*this)] { if (view) ...; });
//
// A call outlives the screen that started it. The callback, which may be none, runs only when the server has
// done what was asked; else the user is told why not. Records that are handed over are changed in place, so
// that all who show them see it.
#pragma once

#include "src/core/Basics.h"
#include "src/net/WebApi_AppSNS.h"

namespace tovrik::AppSNS {

// A dialog with the text of the key, for what the server has refused.
void TellRefusal(const std::string& key);

// Marks a post as nice, or no longer.
struct AppSNSActionApiHandler {
  static void StartAction(std::shared_ptr<AppSNSData> post, Action callback);
};

// Who has marked a post as nice.
struct AppSNSActionListApiHandler {
  std::vector<AppSNSUser> ActionedUserList;
  bool IsListEnd = false;

  using Callback = std::function<void(const AppSNSActionListApiHandler& result)>;

  // ---- No screen calls these ----
  static void StartGetActionList(int64_t data_man_id, JapanTime last_data_create_at, Callback callback);
};

// The user's own lists change at once. With its answer, and so with a refusal, the server sends them again.
struct AppSNSBlockApiHandler {
  static void StartBlock(AppSNSUser user, bool is_start_block, Action callback);
};
struct AppSNSFollowApiHandler {
  // With another action for after a refusal.
  static void StartFollow(AppSNSUser user, bool is_start_follow, Action callback, Action refused_callback);
};

// Posts a photo or movie of the album.
struct AppSNSPostApiHandler {
  struct PostData {
    int _contest_id = -1;  // the contest that it enters, if any
    bool _isVideo = false;
    std::string _metaData;          // its side record as JSON
    std::string _originalFileName;  // without extension
  };
  // With another action for when it isn't done, after which the user may try again.
  static void StartPost(PostData post_data, Action callback, Action refused_callback = {});
};

// Sets the user's reaction to a post, or takes it back. The ids are -1 for none.
struct AppSNSReactionApiHandler {
  // None of these after one was taken back.
  std::vector<AppSNSReactionUser> ReactionUserList;
  bool IsListEnd = false;
  std::shared_ptr<AppSNSReactionUser> OwnReaction;
  JapanTime LastDataCreateAt;

  using Callback = std::function<void(const AppSNSReactionApiHandler& result)>;
  static void StartReaction(std::shared_ptr<AppSNSData> post, int reaction_text_id, int reaction_icon_id,
                            bool is_delete, Callback callback);
};

// A page of the reactions that a post had at a time of the server's clock, from the entry `data_offset` on.
struct AppSNSReactionListApiHandler {
  std::vector<AppSNSReactionUser> ReactionUserList;
  bool IsListEnd = false;
  bool IsDataDelete = false;  // the post was withdrawn
  std::shared_ptr<AppSNSReactionUser> OwnReaction;

  using Callback = std::function<void(const AppSNSReactionListApiHandler& result)>;
  static void StartGetActionList(int64_t data_man_id, JapanTime last_data_create_at, int data_offset,
                                 Callback callback);
};

struct AppSNSReportApiHandler {
  static void StartReportArt(std::shared_ptr<AppSNSDataSuperClass> work, Action callback);
  static void StartReportUser(int64_t user_id, Action callback);
};

// Withdraws posts and entries of contests.
struct AppSNSRevokeApiHandler {
  static void StartRevoke(std::vector<int64_t> data_man_ids, Action callback);
  // Asks the user first, for an entry of a contest.
  static void ShowContestRevokeConfirmDialogView(Action ok_callback);
};

}  // namespace tovrik::AppSNS
