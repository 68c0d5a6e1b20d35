// The usual way to talk to the newer endpoints: sends a message, waits for its success, and gives the reply.
//
//   const auto reply = co_await SendMessage<WebApi_Foo>(body);
#pragma once

#include "src/net/VekWebApi.h"

namespace tovrik {

template <class Message>
TaskOf<typename Message::Response> SendMessage(typename Message::Request body) {
  const auto request = VekWebApi::CreateAdd_Request(Message::END_POINT, body.CreateJson());
  co_await request->WaitCmp();
  co_return Message::Response::Create_fromJson(request->GetResponse());
}

}  // namespace tovrik
