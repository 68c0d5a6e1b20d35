// The managers of the older endpoints: one of each, kept with its last reply until the process ends.
#pragma once

#include "src/core/Singleton.h"
#include "src/net/apimgr/ApiMgrBase.h"

#include <typeindex>
#include <unordered_map>

namespace tovrik {

class ApiManager : public Singleton<ApiManager> {
 public:
  // Created when first asked for.
  template <std::derived_from<ApiMgrBase> T>
  T& GetTypeApiMgr() {
    auto& manager = _managers[typeid(T)];
    if (!manager) manager = std::make_unique<T>();
    return static_cast<T&>(*manager);
  }
  template <class T, class... Data>
  void CreateRequest(Data&&... data) {
    GetTypeApiMgr<T>().CreateRequest(std::forward<Data>(data)...);
  }
  template <class T>
  void SendApi(Action success_action = {}) {
    GetTypeApiMgr<T>().SendApi(std::move(success_action));
  }
  // None before the first reply, and when it is no Model.
  template <class T, class Model>
  std::shared_ptr<Model> GetResponse() {
    return GetTypeApiMgr<T>().template GetResponse<Model>();
  }
  // Forgets the reply.
  template <class T>
  void ReleaseApi() {
    GetTypeApiMgr<T>().ClearAll();
  }

 private:
  std::unordered_map<std::type_index, std::unique_ptr<ApiMgrBase>> _managers;
};

}  // namespace tovrik
