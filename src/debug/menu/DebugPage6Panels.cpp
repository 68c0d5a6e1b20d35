#include "src/debug/menu/DebugPage6Panels.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/InputField.h"
#include "src/core/util/UtilRandom.h"
#include "src/core/util/UtilText.h"
#include "src/debug/menu/DebugPageView.h"
#include "src/debug/menu/DummyPosts.h"
#include "src/debug/menu/DummyUsers.h"
#include "src/debug/menu/Numbers.h"
#include "src/net/SendMessage.h"
#include "src/net/WebApi_Debug.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT_BASE(DebugPage6Panel)
ENGINE_COMPONENT(DebugPage6_self)
ENGINE_COMPONENT(DebugPage6_another)
ENGINE_COMPONENT(DebugPage6_existing)

using Follow = WebApi_DebugSnsFollowAtRandom;
using Like = WebApi_DebugSnsLikeAtRandom;
using Block = WebApi_DebugSnsBlockAtRandom;

namespace {

Follow::Request FollowRequest(bool is_all_remove, bool is_add_follower, bool is_existing, int number,
                              int users) {
  Follow::Request request;
  request.is_all_remove = is_all_remove;
  request.is_add_follower = is_add_follower;
  request.use_existing_user_data = is_existing;
  request.follow_num = number;
  request.use_existing_user_num = users;
  return request;
}

Like::Request LikeRequest(bool is_all_remove, bool is_existing, int number, int users) {
  Like::Request request;
  request.is_all_remove = is_all_remove;
  request.use_existing_user_data = is_existing;
  request.like_num = number;
  request.use_existing_user_num = users;
  return request;
}

Block::Request BlockRequest(bool is_all_remove, bool is_existing, int number, int users) {
  Block::Request request;
  request.is_all_remove = is_all_remove;
  request.use_existing_user_data = is_existing;
  request.block_num = number;
  request.use_existing_user_num = users;
  return request;
}

template <class Message>
Task AskOnce(typename Message::Request request, std::shared_ptr<std::string> replies) {
  const typename Message::Response reply = co_await SendMessage<Message>(request);
  *replies += "\n→ " + ToJson(reply, JsonStyle::Compact);
}

// As the user who is logged in, or else as each of the new ones.
template <class Message>
Task Ask(Ref<DebugPage6Panel> panel, typename Message::Request request, int new_users) {
  const auto replies = std::make_shared<std::string>();
  const std::function<Task()> ask = [request, replies] { return AskOnce<Message>(request, replies); };
  if (new_users > 0)
    co_await DebugCreateUser(new_users, ask);
  else
    co_await ask();
  DebugPageView::ShowResult(*panel, Message::END_POINT + (" " + request.CreateJson()) + *replies);
}

// Counts those that the server took.
Task PostDummies(int count, std::shared_ptr<int> taken) {
  DummyPosts posts;
  posts.LoadDummyImg();
  for (const DummySnsData& dummy : posts.CreateDummySnsDataList(count))
    co_await DummyPosts::WebApiPost(posts.CreatePost(dummy), taken);
}

}  // namespace

// ---- What all have ----------------------------------------------------------------------------

// Numbers below 2, and what is none, become 1.
void DebugPage6Panel::Init() {
  for (InputField* const field : Owner().GetAllBelow<InputField>(true)) {
    field->SetTextQuietly("1");
    field->Ended().Set([field = Ref<InputField>(field)](const std::string& text) {
      if (ReadNumber(text).value_or(0) < 2) field->SetTextQuietly("1");
    });
  }
}

int DebugPage6Panel::Number(const std::string& field) const {
  return ReadNumber(Find(field)->Get<InputField>()->GetText()).value_or(1);
}

template <class Message>
void DebugPage6Panel::BindRequest(const std::string& button, std::function<typename Message::Request()> make,
                                  const std::string& users) {
  Util::SetButtonAct(Owner(), button, [this, make = std::move(make), users] {
    StartTask(Ask<Message>(*this, make(), users.empty() ? 0 : Number(users)));
  });
}

// ---- The panels -------------------------------------------------------------------------------

std::string DebugPage6_self::GetText() const {
  return "ログインしているユーザーとして\n選択された実行内容を行う\n※対象はランダム";
}

void DebugPage6_self::Init() {
  DebugPage6Panel::Init();
  Util::SetButtonAct(Owner(), "Post/Do", [this] { StartTask(Post(Number("Post/Number"))); });
  BindRequest<Follow>("Follow/Do",
                      [this] { return FollowRequest(false, false, false, Number("Follow/Number"), 0); });
  BindRequest<Follow>("Follow/RemoveAll", [] { return FollowRequest(true, false, false, 0, 0); });
  BindRequest<Follow>("Follower/Do",
                      [this] { return FollowRequest(false, true, false, Number("Follower/Number"), 0); });
  BindRequest<Follow>("Follower/RemoveAll", [] { return FollowRequest(true, true, false, 0, 0); });
  BindRequest<Like>("Like/Do", [this] { return LikeRequest(false, false, Number("Like/Number"), 0); });
  BindRequest<Like>("Like/RemoveAll", [] { return LikeRequest(true, false, 0, 0); });
  BindRequest<Block>("Mute/Do", [this] { return BlockRequest(false, false, Number("Mute/Number"), 0); });
  BindRequest<Block>("Mute/RemoveAll", [] { return BlockRequest(true, false, 0, 0); });
}

Task DebugPage6_self::Post(int count) const {
  const auto taken = std::make_shared<int>(0);
  co_await PostDummies(count, taken);
  DebugPageView::ShowResult(*this, Util::Format("投稿 : {0}件", *taken));
}

std::string DebugPage6_another::GetText() const {
  return "入力されたユーザー数分新規ユーザーを作成し\n別ユーザーとして選択した実行内容を行う\n※対象はランダ"
         "ム";
}

void DebugPage6_another::Init() {
  DebugPage6Panel::Init();
  Util::SetButtonAct(Owner(), "CreateUser/Do",
                     [this] { StartTask(CreateUsers(Number("CreateUser/Number"))); });
  BindPosts("Post/Do", [this] { return Number("Post/Number"); });
  BindPosts("Post/Random", [] { return Util::DrawNumber(1, 99); });
  BindRequest<Follow>(
      "Follow/Do", [this] { return FollowRequest(false, false, false, Number("Follow/Number"), 0); },
      "Follow/Users");
  BindRequest<Like>(
      "Like/Do", [this] { return LikeRequest(false, false, Number("Like/Number"), 0); }, "Like/Users");
  BindRequest<Block>(
      "Mute/Do", [this] { return BlockRequest(false, false, Number("Mute/Number"), 0); }, "Mute/Users");
}

Task DebugPage6_another::CreateUsers(int count) const {
  std::string made = "作成したユーザー :";
  for (const int id : co_await DebugCreateUser(count)) made += " " + std::to_string(id);
  DebugPageView::ShowResult(*this, made);
}

void DebugPage6_another::BindPosts(const char* button, std::function<int()> count) {
  Util::SetButtonAct(Owner(), button, [this, count = std::move(count)] {
    StartTask(PostAsNewUsers(Number("Post/Users"), count));
  });
}

Task DebugPage6_another::PostAsNewUsers(int users, std::function<int()> count) const {
  const auto taken = std::make_shared<int>(0);
  const std::function<Task()> post = [count, taken] { return PostDummies(count(), taken); };
  co_await DebugCreateUser(users, post);
  DebugPageView::ShowResult(*this, Util::Format("投稿 : {0}人で{1}件", users, *taken));
}

std::string DebugPage6_existing::GetText() const {
  return "DBに登録されているユーザーを使用し選択された実行内容を行う\n※ユーザー数や投稿数が登録数より多い場合"
         "超過分は実"
         "行されません\n※対象はランダム";
}

void DebugPage6_existing::Init() {
  DebugPage6Panel::Init();
  BindRequest<Follow>("Follow/Do", [this] {
    return FollowRequest(false, false, true, Number("Follow/Number"), Number("Follow/Users"));
  });
  BindRequest<Like>("Like/Do",
                    [this] { return LikeRequest(false, true, Number("Like/Number"), Number("Like/Users")); });
  BindRequest<Block>(
      "Mute/Do", [this] { return BlockRequest(false, true, Number("Mute/Number"), Number("Mute/Users")); });
}

}  // namespace tovrik
