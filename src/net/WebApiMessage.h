// The messages of the game server's newer endpoints. Each is a struct with its END_POINT, a Request and a
// Response, whose fields are the keys of the JSON. SendMessage sends them.
//
// A refusal is data: `is_success` is false, and `error_msg` the key of the text to show.
#pragma once

#include "engine/data/Json.h"

namespace tovrik {

template <class Request>
struct WebApiRequest {
  std::string CreateJson() const {
    return engine::ToJson(static_cast<const Request&>(*this), engine::JsonStyle::Compact);
  }
};

template <class Response>
struct WebApiResponse {
  // Throws JsonError for a text that is no such reply.
  static Response Create_fromJson(std::string_view text) { return engine::FromJson<Response>(text); }
};

// The reply of endpoints that just accept or refuse.
struct WebApiResult : WebApiResponse<WebApiResult> {
  bool is_success = false;
  std::string error_msg;
  BOOST_DESCRIBE_CLASS(WebApiResult, (), (is_success, error_msg), (), ())
};

// The request of endpoints that need nothing: an object without fields.
struct WebApiEmptyRequest : WebApiRequest<WebApiEmptyRequest> {
  BOOST_DESCRIBE_CLASS(WebApiEmptyRequest, (), (), (), ())
};

// A few want no body at all.
struct WebApiNoBody {
  std::string CreateJson() const { return ""; }
};

}  // namespace tovrik
