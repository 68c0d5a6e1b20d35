// Calls to the social network that outlast the page or window that makes them.
#pragma once

#include "src/app/VekApp.h"
#include "src/app/VekAppSysObj.h"
#include "src/net/SendMessage.h"
#include "src/social/AppSNSApiHandlers.h"

namespace tovrik::AppSNS {

template <class Message>
using UseReply = std::function<void(const typename Message::Response&)>;

template <class Message>
Task SendAndUse(typename Message::Request body, UseReply<Message> use) {
  const auto reply = co_await SendMessage<Message>(std::move(body));
  if (use) use(reply);
}

template <class Message>
void StartCall(typename Message::Request body, UseReply<Message> use) {
  VekApp::Instance().GetVekSystemBehaviour().StartTask(SendAndUse<Message>(std::move(body), std::move(use)));
}

// Tells the user when it isn't so.
template <class Reply>
bool IsDone(const Reply& reply) {
  if constexpr (requires { reply.is_success; })
    if (!reply.is_success) {
      TellRefusal(reply.error_msg);
      return false;
    }
  if constexpr (requires { reply.is_delete; }) {
    if (reply.is_delete) TellRefusal("この作品は取り下げられました");
    return !reply.is_delete;
  }
  return true;
}

}  // namespace tovrik::AppSNS
