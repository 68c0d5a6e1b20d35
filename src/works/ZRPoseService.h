// The server's copy of the poses that the user has saved.
#pragma once

#include "shared/Limits.h"
#include "src/figure/ZRPose.h"
#include "src/works/WorkSync.h"

namespace tovrik {

// Of released figures; for others nothing happens.
class ZRPoseService : public Singleton<ZRPoseService>, public WorkSync {
 public:
  static constexpr int SLOT_NUM = POSE_SLOTS;  // of each figure

  ZRPoseService() : WorkSync("pose", &UserEditDataCheckHashData::pose_hash_val) {}

  // The key of the figure that the pose belongs to; its slot stands in the document.
  struct ZRPoseUploadData {
    int item_type = 0;
    int item_id = 0;
    ZRPose::ModelPtr model;
  };
  // Whoever saves a slot writes its files first.
  Task Upload(ZRPoseUploadData data) { return Upload(std::vector{std::move(data)}); }
  Task Upload(const std::vector<ZRPoseUploadData>& poses);  // in one request
  // From this device; false when that can't be. The second also from the server.
  bool DeleteLocal(int slot_num, int item_id) { return WorkSync::DeleteLocal({item_id, slot_num}); }
  Task Delete(int slot_num, int item_type, int item_id);

 private:
  std::vector<WorkKey> GetKeys() const override;
  std::string GetPath(const WorkKey& key) const override;
  std::optional<Document> Read(const std::string& text, const WorkKey& key,
                               const std::string& name_end) const override;
  TaskOf<Reply> Load(WebApi_CompareRequest known) override;
  TaskOf<std::optional<std::string>> SendWorks(Works works, bool is_quiet) override;
  TaskOf<std::optional<std::string>> SendDeletion(WorkKey key, bool is_quiet) override;
};

}  // namespace tovrik
