// The usual way to talk to the newer endpoints: sends a message, waits for its success, and gives the reply.
//
//   const auto reply = co_await SendMessage<WebApi_Foo>(body);
#pragma once

#include "src/net/VekWebApi.h"

#include <memory>
#include <optional>

namespace tovrik {

template <class Message>
TaskOf<typename Message::Response> SendMessage(typename Message::Request body) {
  using Response = typename Message::Response;
  const auto request = VekWebApi::CreateAdd_Request(Message::END_POINT, body.CreateJson());
  // Read as a part of the call, which asks the user what to do when that is impossible.
  const auto reply = std::make_shared<std::optional<Response>>();
  request->SetCmpActOR([reply, read = std::weak_ptr(request)] {
    *reply = Response::Create_fromJson(read.lock()->GetResponse());
  });
  co_await Until{[&reply] { return reply->has_value(); }};
  co_return **reply;
}

}  // namespace tovrik
