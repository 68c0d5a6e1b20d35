#include "src/net/apimgr/ApiMgrBase.h"

#include "src/core/VekDbg.h"
#include "src/net/VekWebApi.h"

namespace tovrik {

void ApiMgrBase::SendApi(Action success_action) {
  _is_load_end = false;
  const auto request = VekWebApi::CreateAdd_Request(_end_point, _request_json);
  request->SetLoadinPanelMode(_loading_panel_mode);
  // Managers live as long as the process. The request outlives this completion, which is its own.
  request->SetCmpActOR([this, request = std::weak_ptr(request), success_action = std::move(success_action)] {
    _response_json = request.lock()->GetResponse();
    VekDbg::Log("LoadData_fromServer URL:" + _end_point + " length:" + std::to_string(_response_json.size()));
    Load();
    if (!_response) throw std::runtime_error("the reply is empty");
    _is_load_end = true;
    Run(success_action);
  });
}

}  // namespace tovrik
