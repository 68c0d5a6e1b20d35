#include "src/net/VekWebApi.h"

#include "src/core/CoroutineHandler.h"
#include "src/net/OpenPayment.h"
#include "src/net/WebApi_LocalResDbgMap.h"
#include "src/ui/LightLoadingPanel.h"

#include <algorithm>

namespace tovrik {

Task VekWebApi_ReqData::WaitCmp() {
  const auto self = shared_from_this();
  co_await Until{[this] { return IsCmp(); }};
}

Task VekWebApi_ReqData::StartRequest() {
  const auto self = shared_from_this();
  _is_ok = false;
  _response.clear();
  _status = STATUS::Request;
  const WebApi_LocalResDbgMap& local = WebApi_LocalResDbgMap::Instance();
  if (local.IsDbgTarget(_end_point)) {
    Guard("a local reply", [&] { OnSuccess(local.GetDbgLocalResponse(_end_point)); });
    co_return;
  }
  VekHttp::RequestHttpCoroutine(
      _end_point, _body_json, [self](const std::string& response) { self->OnSuccess(response); }, {}, {},
      _loading_panel_mode, VekHttp::HttpErrorDialogType::TOP_RETRY, [self] { self->_is_left = true; });
  co_await Until{[this] { return IsCmp() || _is_left; }};
}

void VekWebApi_ReqData::OnSuccess(const std::string& response) {
  _response = response;
  _status = STATUS::Cmp;
  _is_ok = true;
  try {
    Run(_cmp_act);
  } catch (...) {
    _status = STATUS::Request;  // the call asks the user what to do; the queue waits for the answer
    throw;
  }
}

std::shared_ptr<VekWebApi_ReqData> VekWebApi::CreateAdd_Request(std::string end_point,
                                                                std::string body_json) {
  return Instance().CreateAdd_Request_m(std::move(end_point), std::move(body_json));
}

std::shared_ptr<VekWebApi_ReqData> VekWebApi::CreateAdd_Request_m(std::string end_point,
                                                                  std::string body_json) {
  const auto request = std::make_shared<VekWebApi_ReqData>();
  request->Init();
  request->SetEndPoint(std::move(end_point));
  request->SetBodyJson(std::move(body_json));
  _data_list.push_back(request);
  return request;
}

void VekWebApi::Statup() {
  _task = CoroutineHandler::StartStaticCoroutine(Serve());
  _panel_task = CoroutineHandler::StartStaticCoroutine(KeepFingersOff());
}

void VekWebApi::ReStart() {
  for (const TaskHandle& task : {_task, _panel_task}) CoroutineHandler::StopStaticCoroutine(task);
  _data_list.clear();
  OpenPayment::LeaveCalls();
  Statup();
}

std::shared_ptr<VekWebApi_ReqData> VekWebApi::GetTargetStandbyData() const {
  const auto found = std::ranges::find_if(_data_list, &VekWebApi_ReqData::IsStandby);
  return found == _data_list.end() ? nullptr : *found;
}

Task VekWebApi::Serve() {
  for (;;) {
    if (const auto request = GetTargetStandbyData()) {
      co_await request->StartRequest();
      std::erase(_data_list, request);
    } else {
      co_await NextFrame{};
    }
  }
}

// A request's panel comes as soon as it waits, also behind one that has none: a second tap would do again, or
// take back, what the first has asked for.
Task VekWebApi::KeepFingersOff() {
  const auto is_held_up = [this] {
    return std::ranges::any_of(
        _data_list, [](const auto& request) { return request->IsStandby() && request->HasPanel(); });
  };
  for (;;) {
    co_await Until{is_held_up};
    const LightLoadingPanel panel;
    co_await Until{[&is_held_up] { return !is_held_up(); }};
  }
}

}  // namespace tovrik
