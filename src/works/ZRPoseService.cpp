/*
 * Fits figure poses to the common sync in WorkSync. A pose is known by its figure's item id
 * together with a slot number, so the figure table decides which keys exist and where a pose lies
 * on disk. Ids that the table lacks are dropped on the way out as well as on the way in, because
 * no path can be built for them.
 */
#include "src/works/ZRPoseService.h"

#include "src/content/MDataMgr.h"
#include "src/core/ItemParam.h"
#include "src/figure/ZRObj.h"
#include "src/net/SendMessage.h"
#include "src/works/SlotFiles.h"

namespace tovrik {

Task ZRPoseService::Upload(const std::vector<ZRPoseUploadData>& poses) {
  Works works;
  // Poses of figures that aren't in the table are skipped without a message, and the rest still go
  // out in one request.
  for (const ZRPoseUploadData& pose : poses)
    if (MDataMgr::Instance().GetMZRPackageModelMgr().GetFindData(pose.item_id))
      works.push_back({{pose.item_id, pose.model->slot_num}, Util::JsonSerializeObject(*pose.model)});
  return Send(std::move(works));
}

// The item type plays no part in the key; SendDeletion names ItemType::FigurePose itself.
Task ZRPoseService::Delete(int slot_num, int /*item_type*/, int item_id) {
  return WorkSync::Delete({item_id, slot_num});
}

std::vector<WorkKey> ZRPoseService::GetKeys() const {
  std::vector<WorkKey> keys;
  const auto packages = MDataMgr::Instance().GetMZRPackageModelMgr().FindAllWhere([](const auto& row) {
    return row.zr_type == ZRPackage::ZR_TYPE::ZR || row.IsZRTypeSub(ZRPackage::ZR_TYPE_SUB::OBJ_POSE);
  });
  // Each figure that can be posed gets all its slots, empty ones too: two figures with three slots
  // each would give six keys.
  for (const auto& package : packages)
    for (int slot_num = 1; slot_num <= SLOT_NUM; ++slot_num) keys.push_back({package->id, slot_num});
  return keys;
}

std::string ZRPoseService::GetPath(const WorkKey& key) const {
  // The id must be in the table, since the row is used without a test. Keys from GetKeys meet
  // this.
  const auto figure = MDataMgr::Instance().GetMZRPackageModelMgr().GetFindData(key.item_id);
  return ZRObj::s_GetZRPosePath_User(figure->name, key.slot_num);
}

std::optional<WorkSync::Document> ZRPoseService::Read(const std::string& text, const WorkKey& key,
                                                      const std::string& name_end) const {
  return ReadAs(ZRPose::MODEL::Create_fromJsonStr(text), key, name_end);
}

TaskOf<WorkSync::Reply> ZRPoseService::Load(WebApi_CompareRequest known) {
  const auto reply = co_await SendMessage<WebApi_ZRPoseLoad>(known);
  const std::vector<WorkKey> keys = GetKeys();
  ServerWorks works;
  for (const auto& record : reply.pose_data_list) {
    const WorkKey key{record.item_id, record.slot_id};
    // Drops records of figures that GetKeys doesn't list, and slots outside 1 to SLOT_NUM, before
    // a picture path is asked for.
    if (std::ranges::count(keys, key) == 0) continue;
    works.push_back({key, record.pose_obj_data, {}});
    if (record.pose_img_data)
      works.back().pictures.push_back({record.pose_img_data->file_path, GetPicturePath(key)});
  }
  co_return Reply{reply.hash_val, works, reply.forgotten_hash_list};
}

TaskOf<std::optional<std::string>> ZRPoseService::SendWorks(Works works, bool is_quiet) {
  WebApi_ZRPoseSave::Request body;
  for (const Work& work : works) {
    auto& slot = body.pose_data_list.emplace_back();
    // As the picture is read from the slot's file, it must be on disk before the pose is sent.
    slot.SetData(work.key.slot_num, work.text, SlotFiles::ReadImage(GetPath(work.key)), ItemType::FigurePose,
                 work.key.item_id);
    slot.known_hash_list = GetKnownHashes(work.key);
  }
  const auto reply = co_await SendMessage<WebApi_ZRPoseSave>(body, is_quiet);
  co_return HashOf(reply);
}

TaskOf<std::optional<std::string>> ZRPoseService::SendDeletion(WorkKey key, bool is_quiet) {
  WebApi_ZRPoseDelete::Request body;
  body.SetData(key.slot_num, ItemType::FigurePose, key.item_id);
  body.known_hash_list = GetKnownHashes(key);
  const auto reply = co_await SendMessage<WebApi_ZRPoseDelete>(body, is_quiet);
  co_return HashOf(reply);
}

}  // namespace tovrik
