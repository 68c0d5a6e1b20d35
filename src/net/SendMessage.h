// The usual way to talk to the newer endpoints: sends a message, waits for its success, and gives the reply.
//
//   const auto reply = co_await SendMessage<WebApi_Foo>(body);
#pragma once

#include "src/core/AppRoot.h"
#include "src/net/VekWebApi.h"

#include <memory>
#include <optional>

namespace tovrik {

template <class Message>
TaskOf<typename Message::Response> SendMessage(
    typename Message::Request body,
    VekHttp::LoadingPanelMode panel_mode = VekHttp::LoadingPanelMode::MODE_LIGHT) {
  using Response = typename Message::Response;
  const auto request = VekWebApi::CreateAdd_Request(Message::END_POINT, body.CreateJson());
  request->SetLoadinPanelMode(panel_mode);
  // Read as a part of the call, which asks the user what to do when that is impossible.
  const auto reply = std::make_shared<std::optional<Response>>();
  request->SetCmpActOR([reply, read = std::weak_ptr(request)] {
    *reply = Response::Create_fromJson(read.lock()->GetResponse());
  });
  co_await Until{[&reply] { return reply->has_value(); }};
  co_return **reply;
}

// For what can wait: one that is `quiet` gives none after a failure, instead of asking the user what to do.
template <class Message>
TaskOf<std::optional<typename Message::Response>> SendMessage(typename Message::Request body, bool is_quiet) {
  if (!is_quiet) co_return co_await SendMessage<Message>(std::move(body));
  std::optional<typename Message::Response> reply;
  VekHttp::SuccessAction read = [&reply](const std::string& text) {
    reply = Message::Response::Create_fromJson(text);
  };
  Task request =
      VekHttp::RequestHttp(Message::END_POINT, body.CreateJson(), read, {}, {},
                           VekHttp::LoadingPanelMode::MODE_LIGHT, VekHttp::HttpErrorDialogType::NONE);
  co_await std::move(request);
  // Some refusals lead to the title, whoever asked.
  if (!reply) co_await Until{[] { return !AppRoot::Get().IsLeavingScene(); }};
  co_return reply;
}

}  // namespace tovrik
