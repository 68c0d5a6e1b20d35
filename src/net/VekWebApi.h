// The app-wide queue of game-server requests. WebApiMessage.h shows a call.
#pragma once

#include "src/core/Singleton.h"
#include "src/net/VekHttp.h"

#include <memory>
#include <vector>

namespace tovrik {

// A queued request. It completes only when it has succeeded: whoever waits for it goes on with a reply or
// never.
class VekWebApi_ReqData : public std::enable_shared_from_this<VekWebApi_ReqData> {
 public:
  enum class STATUS { None = 0, Standby = 1, Request = 2, Cmp = 3 };

  void Init() { _status = STATUS::Standby; }
  void SetEndPoint(std::string end_point) { _end_point = std::move(end_point); }
  void SetBodyJson(std::string body_json) { _body_json = std::move(body_json); }
  // Both before the queue takes the request, so in the frame in which it was added.
  void SetCmpActOR(Action cmp_act) { _cmp_act = std::move(cmp_act); }
  void SetLoadinPanelMode(VekHttp::LoadingPanelMode mode) { _loading_panel_mode = mode; }

  bool HasPanel() const { return _loading_panel_mode != VekHttp::LoadingPanelMode::MODE_NONE; }
  bool IsStandby() const { return _status == STATUS::Standby; }
  bool IsCmp() const { return _status == STATUS::Cmp; }
  Task WaitCmp();
  // Empty until it is complete.
  std::string GetResponse() const { return IsCmp() && _is_ok ? _response : ""; }

  // Sends it and waits for its completion, or until the user has gone on without it.
  Task StartRequest();

 private:
  void OnSuccess(const std::string& response);

  std::string _end_point;
  std::string _body_json;
  std::string _response;
  bool _is_ok = false;
  bool _is_left = false;  // the user went on elsewhere after its failure
  STATUS _status = STATUS::None;
  Action _cmp_act;
  VekHttp::LoadingPanelMode _loading_panel_mode = VekHttp::LoadingPanelMode::MODE_LIGHT;
};

// One request at a time, in the order in which they were added.
class VekWebApi : public Singleton<VekWebApi> {
 public:
  static std::shared_ptr<VekWebApi_ReqData> CreateAdd_Request(std::string end_point, std::string body_json);
  std::shared_ptr<VekWebApi_ReqData> CreateAdd_Request_m(std::string end_point, std::string body_json);

  void Statup();
  // Drops all requests. A call that is under way goes on, and still completes its request if it succeeds.
  void ReStart();
  std::shared_ptr<VekWebApi_ReqData> GetTargetStandbyData() const;

 private:
  Task Serve();
  Task KeepFingersOff();

  std::vector<std::shared_ptr<VekWebApi_ReqData>> _data_list;
  TaskHandle _task, _panel_task;
};

}  // namespace tovrik
