/*
 * Fits dioramas to the common sync in WorkSync: a work is known by its slot number alone, and the
 * overrides turn works into requests and replies back into works. Uploads are packed as documents
 * and handed to Send, while pictures are read from the slot's files when the request is built.
 */
#include "src/works/ZRDioramaService.h"

#include "src/net/SendMessage.h"
#include "src/works/DioramaSlotService.h"
#include "src/works/SlotFiles.h"

namespace tovrik {

Task ZRDioramaService::Upload(const std::vector<ZRDiorama::ModelPtr>& models) {
  Works works;
  for (const ZRDiorama::ModelPtr& model : models)
    works.push_back({{.slot_num = model->slot_num}, Util::JsonSerializeObject(*model)});
  return Send(std::move(works));
}

bool ZRDioramaService::DeleteLocal(int slot_num) {
  // The files go first. If that fails, the entry in DioramaSlotService stays too, so the list
  // doesn't lose a diorama that is still on the device.
  const bool is_deleted = WorkSync::DeleteLocal({.slot_num = slot_num});
  if (is_deleted) DioramaSlotService::Instance().RemoveZRDioramaData(slot_num);
  return is_deleted;
}

std::vector<WorkKey> ZRDioramaService::GetKeys() const {
  std::vector<WorkKey> keys;
  // Each slot from 1 to SLOT_NUM gets a key, whether or not it holds a diorama.
  for (int slot_num = 1; slot_num <= DioramaSlotService::SLOT_NUM; ++slot_num)
    keys.push_back({.slot_num = slot_num});
  return keys;
}

std::string ZRDioramaService::GetPath(const WorkKey& key) const {
  return DioramaSlotService::GetZRDioramaDataPath(key.slot_num);
}

std::optional<WorkSync::Document> ZRDioramaService::Read(const std::string& text, const WorkKey& key,
                                                         const std::string& name_end) const {
  return ReadAs(ZRDiorama::MODEL::CreateLoad_fromJsonStr(text), key, name_end);
}

TaskOf<WorkSync::Reply> ZRDioramaService::Load(WebApi_CompareRequest known) {
  const auto reply = co_await SendMessage<WebApi_ZRDioramaLoad>(known);
  ServerWorks works;
  for (const auto& record : reply.diorama_data_list) {
    const WorkKey key{.slot_num = record.slot_id};
    works.push_back({key, record.diorama_obj_data, {}});
    // A record without an image gives a work with an empty picture list. Otherwise the server's
    // file path is paired with the local path it belongs at.
    if (record.diorama_img_data)
      works.back().pictures.push_back({record.diorama_img_data->file_path, GetPicturePath(key)});
  }
  co_return Reply{reply.hash_val, works, reply.forgotten_hash_list};
}

TaskOf<std::optional<std::string>> ZRDioramaService::SendWorks(Works works, bool is_quiet) {
  WebApi_ZRDioramaSave::Request body;
  for (const Work& work : works) {
    auto& slot = body.diorama_data_list.emplace_back();
    // The picture comes from the disk, not from the model, which is why a slot's files must be
    // written before Upload.
    slot.SetData(work.key.slot_num, work.text, SlotFiles::ReadImage(GetPath(work.key)));
    slot.known_hash_list = GetKnownHashes(work.key);
  }
  const auto reply = co_await SendMessage<WebApi_ZRDioramaSave>(body, is_quiet);
  co_return HashOf(reply);
}

TaskOf<std::optional<std::string>> ZRDioramaService::SendDeletion(WorkKey key, bool is_quiet) {
  WebApi_ZRDioramaDelete::Request body;
  body.SetData(key.slot_num);
  body.known_hash_list = GetKnownHashes(key);
  const auto reply = co_await SendMessage<WebApi_ZRDioramaDelete>(body, is_quiet);
  co_return HashOf(reply);
}

void ZRDioramaService::OnUpdated() {
  // The slot service reads its dioramas anew, so that it doesn't go on with what it loaded before
  // the update.
  DioramaSlotService::Instance().LoadDioramaData();
}

}  // namespace tovrik
