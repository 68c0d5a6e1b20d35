// The usual way to talk to the newer endpoints: sends a message, waits for its success, and gives the reply.
//
//   const auto reply = co_await SendMessage<WebApi_Foo>(body);
#pragma once

#include "engine/core/Answer.h"
#include "src/core/AppRoot.h"
#include "src/core/CoroutineHandler.h"
#include "src/net/VekWebApi.h"

#include <memory>
#include <optional>

namespace tovrik {

template <class Message>
TaskOf<typename Message::Response> SendMessage(
    typename Message::Request body,
    VekHttp::LoadingPanelMode panel_mode = VekHttp::LoadingPanelMode::MODE_LIGHT) {
  using Response = typename Message::Response;
  const Answer<Response> reply;
  {
    // The queue alone keeps it: once the user goes on without it, this task ends.
    const auto request = VekWebApi::CreateAdd_Request(Message::END_POINT, body.CreateJson());
    request->SetLoadinPanelMode(panel_mode);
    // Read as a part of the call, which asks the user what to do when that is impossible.
    request->SetCmpActOR([reply, read = std::weak_ptr(request)] {
      reply.Give(Response::Create_fromJson(read.lock()->GetResponse()));
    });
  }
  co_await reply;
  co_return *reply;
}

// For what can wait: one that is `quiet` gives none after a failure, instead of asking the user what to do.
template <class Message>
TaskOf<std::optional<typename Message::Response>> SendMessage(typename Message::Request body, bool is_quiet) {
  if (!is_quiet) co_return co_await SendMessage<Message>(std::move(body));
  const Answer<typename Message::Response> reply;
  VekHttp::SuccessAction read = [reply](const std::string& text) {
    reply.Give(Message::Response::Create_fromJson(text));
  };
  // On its own: should the page of whoever asks go, it still gives up a silent server, and its panel with it.
  const TaskHandle call = CoroutineHandler::StartStaticCoroutine(
      VekHttp::RequestHttp(Message::END_POINT, body.CreateJson(), read, {}, {},
                           VekHttp::LoadingPanelMode::MODE_LIGHT, VekHttp::HttpErrorDialogType::NONE));
  co_await call;
  // Some refusals lead to the title, whoever asked.
  if (!reply.IsGiven()) co_await Until{[] { return !AppRoot::Get().IsLeavingScene(); }};
  co_return reply.IsGiven() ? std::optional(*reply) : std::nullopt;
}

}  // namespace tovrik
