/*
 * Sends one request and keeps its answer in the object. Both entry points go through Start(),
 * which resets the state and then either answers from the local debug map or hands the request to
 * VekHttp. Either way ends in Complete(), which stores the result and runs the completion. The
 * object must be owned by a shared_ptr, as the callbacks keep it alive through shared_from_this().
 */
#include "src/net/uncalled/VekWebApi_Old.h"

#include "src/net/VekHttp.h"
#include "src/net/WebApi_LocalResDbgMap.h"

namespace tovrik {

Task VekWebApi_Old::StartRequest(std::string end_point, std::string body_json) {
  // Held in the coroutine's frame, as the condition below reads a member through a bare this.
  const auto self = shared_from_this();
  Start(end_point, body_json, {}, false);
  co_await Until{[this] { return _is_cmp; }};
}

void VekWebApi_Old::StartRequest_CB(std::string end_point, std::string body_json,
                                    std::function<void(VekWebApi_Old&)> completion) {
  // A bare this is enough: the callbacks that Start() hands out hold the object while this runs.
  const Action complete = [this, completion = std::move(completion)] {
    if (completion) completion(*this);
  };
  Start(end_point, body_json, complete, true);
}

void VekWebApi_Old::Start(const std::string& end_point, const std::string& body_json,
                          const Action& completion, bool tells_failure) {
  _response.clear();
  _is_cmp = false;
  _is_ok = false;
  const WebApi_LocalResDbgMap& local = WebApi_LocalResDbgMap::Instance();
  // Here the completion runs before Start() returns.
  if (local.IsDbgTarget(end_point)) return Complete(local.GetDbgLocalResponse(end_point), true, completion);

  const auto self = shared_from_this();
  Action failed_action;
  if (tells_failure) failed_action = [self, completion] { self->Complete("", false, completion); };
  VekHttp::RequestHttpCoroutine(
      end_point, body_json,
      [self, completion](const std::string& response) { self->Complete(response, true, completion); }, {},
      failed_action, VekHttp::LoadingPanelMode::MODE_LIGHT, VekHttp::HttpErrorDialogType::TOP_RETRY);
}

void VekWebApi_Old::Complete(const std::string& response, bool is_ok, const Action& completion) {
  _response = response;
  _is_ok = is_ok;
  // Set before the completion runs, so that GetResponse() already works inside it.
  _is_cmp = true;
  Run(completion);
}

}  // namespace tovrik
