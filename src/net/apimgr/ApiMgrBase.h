// The older form of a call to the game server: a manager for each endpoint, which keeps the last reply.
//
//   auto& api = ApiManager::Instance();
//   api.CreateRequest<ApiExchangeShopMgr>(exchange_id);
//   api.SendApi<ApiExchangeShopMgr>([] { ... api.GetTypeApiMgr<ApiExchangeShopMgr>().Find(id) ... });
#pragma once

#include "src/core/Basics.h"
#include "src/core/util/UtilJson.h"
#include "src/net/VekHttp.h"

#include <algorithm>

namespace tovrik {

// What all request models have in common: nothing yet.
struct RequestModelBase {
  BOOST_DESCRIBE_CLASS(RequestModelBase, (), (), (), ())
};
struct ResponseModelBase {
  virtual ~ResponseModelBase() = default;
  BOOST_DESCRIBE_CLASS(ResponseModelBase, (), (), (), ())
};

class ApiMgrBase {
 public:
  virtual ~ApiMgrBase() = default;

  // Managers that send something have a form of their own, which takes it.
  void CreateRequest() { _request_json.clear(); }
  // Queues the current body. The action runs once the reply has been read, never after a failure.
  void SendApi(Action success_action = {});
  // The last reply; none before it, and for another class.
  template <class T>
  std::shared_ptr<T> GetResponse() const {
    return std::dynamic_pointer_cast<T>(_response);
  }
  virtual void ClearAll() { _response.reset(); }
  // False from sending until the reply is there.
  bool IsLoadEnd() const { return _is_load_end; }
  const std::string& GetEndPoint() const { return _end_point; }

 protected:
  explicit ApiMgrBase(std::string end_point,
                      VekHttp::LoadingPanelMode loading_panel_mode = VekHttp::LoadingPanelMode::MODE_LIGHT)
      : _end_point(std::move(end_point)), _loading_panel_mode(loading_panel_mode) {}
  // Reads the stored text into `_response`. Throws JsonError.
  virtual void Load() = 0;
  template <class Request>
  void SetRequest(const Request& request) {
    _request_json = Util::JsonSerializeObject_WebApi(request);
  }

  std::shared_ptr<ResponseModelBase> _response;
  std::string _request_json;
  std::string _response_json;

 private:
  std::string _end_point;
  VekHttp::LoadingPanelMode _loading_panel_mode;
  bool _is_load_end = false;
};

// A manager whose replies are of class Model.
template <class Model>
class ApiMgrOf : public ApiMgrBase {
 public:
  // None before the first reply.
  std::shared_ptr<Model> Response() const { return std::static_pointer_cast<Model>(_response); }

 protected:
  using ApiMgrBase::ApiMgrBase;
  void Load() override {
    ClearAll();
    _response = Util::JsonDeserialize<Model>(_response_json);
  }

  // A list of the reply; empty without one.
  template <class Row>
  const std::vector<Row>& List(std::vector<Row> Model::*list) const {
    static const std::vector<Row> none;
    const auto response = Response();
    return response ? (*response).*list : none;
  }
  template <class Row>
  const Row* FindIn(std::vector<Row> Model::*list, int Row::*key, int id) const {
    const std::vector<Row>& rows = List(list);
    const auto found = std::ranges::find(rows, id, key);
    return found == rows.end() ? nullptr : &*found;
  }
};

}  // namespace tovrik
