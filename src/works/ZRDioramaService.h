// The server's copy of the user's saved dioramas.
#pragma once

#include "src/figure/ZRDiorama.h"
#include "src/works/WorkSync.h"

namespace tovrik {

class ZRDioramaService : public Singleton<ZRDioramaService>, public WorkSync {
 public:
  ZRDioramaService() : WorkSync("diorama", &UserEditDataCheckHashData::diorama_hash_val) {}

  // Whoever saves a slot writes its files first.
  Task Upload(ZRDiorama::ModelPtr model) { return Upload(std::vector{std::move(model)}); }
  Task Upload(const std::vector<ZRDiorama::ModelPtr>& models);  // in one request
  // From this device; false when that can't be. The second also from the server.
  bool DeleteLocal(int slot_num);
  Task Delete(int slot_num) { return WorkSync::Delete({.slot_num = slot_num}); }

 private:
  std::vector<WorkKey> GetKeys() const override;
  std::string GetPath(const WorkKey& key) const override;
  std::optional<Document> Read(const std::string& text, const WorkKey& key,
                               const std::string& name_end) const override;
  TaskOf<Reply> Load(WebApi_CompareRequest known) override;
  TaskOf<std::optional<std::string>> SendWorks(Works works, bool is_quiet) override;
  TaskOf<std::optional<std::string>> SendDeletion(WorkKey key, bool is_quiet) override;
  void OnUpdated() override;
};

}  // namespace tovrik
