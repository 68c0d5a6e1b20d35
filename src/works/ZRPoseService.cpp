#include "src/works/ZRPoseService.h"

#include "src/content/MDataMgr.h"
#include "src/core/util/UtilText.h"
#include "src/figure/ZRObj.h"
#include "src/net/SendMessage.h"
#include "src/works/SlotFiles.h"
#include "src/works/ZRDataServerService.h"

namespace tovrik {

Task ZRPoseService::Upload(ZRPoseUploadData data) {
  const auto package = MDataMgr::Instance().GetMZRPackageModelMgr().GetFindData(data.item_id);
  if (!package) co_return;
  const ZRPose::MODEL& model = *data.model;
  const std::string file_name = model.img_file.value_or("");
  WebApi_ZRPoseSave::ZRPoseServerSaveData sent;
  sent.SetData(
      model.slot_num, Util::JsonSerializeObject(model),
      {.img_base64 = SlotFiles::ReadImage_Base64(ZRObj::GetZRPoseDirPath_User(package->name), file_name),
       .original_file_name = file_name},
      data.item_type, data.item_id);
  WebApi_ZRPoseSave::Request body;
  body.pose_data_list.push_back(std::move(sent));
  const auto reply = co_await SendMessage<WebApi_ZRPoseSave>(body);
  ZRDataServerService::Instance().SetHashForPose(reply.hash_val);
}

Task ZRPoseService::Delete(int slot_num, int item_type, int item_id) {
  WebApi_ZRPoseDelete::Request body;
  body.SetData(slot_num, item_type, item_id);
  const auto reply = co_await SendMessage<WebApi_ZRPoseDelete>(body);
  ZRDataServerService::Instance().SetHashForPose(reply.hash_val);
}

Task ZRPoseService::DifferencialCheckAndDownload() {
  ZRDataServerService& data_server = ZRDataServerService::Instance();
  WebApi_ZRPoseLoad::Request body;
  body.hash_val = data_server._user_edit_data_check_hash_data.pose_hash_val;
  const auto reply = co_await SendMessage<WebApi_ZRPoseLoad>(body);
  if (Util::IsBlank(reply.hash_val)) co_return;
  if (co_await UpdateLocalData(reply.pose_data_list)) data_server.SetHashForPose(reply.hash_val);
}

TaskOf<bool> ZRPoseService::UpdateLocalData(ServerDataList list) {
  struct NewLocalData {
    std::string path;
    ZRPose::ModelPtr model;  // none: to be deleted
    PictureDownloads::Bytes picture;
  };
  std::vector<NewLocalData> slots;
  PictureDownloads downloads;
  const auto figures =
      MDataMgr::Instance().GetMZRPackageModelMgr().GetFindDataList_byZRType(ZRPackage::ZR_TYPE::ZR);
  for (const auto& figure : figures)
    for (int slot_num = 1; slot_num <= SLOT_NUM; ++slot_num) {
      const std::string path = ZRObj::s_GetZRPosePath_User(figure->name, slot_num);
      const auto record = std::ranges::find_if(
          list, [&](const auto& entry) { return entry.item_id == figure->id && entry.slot_id == slot_num; });
      if (record == list.end()) {
        slots.push_back({path, nullptr, nullptr});
        continue;
      }
      const auto model = ZRPose::MODEL::Create_fromJsonStr(record->pose_obj_data);
      const auto& image = record->pose_img_data;
      if (model) slots.push_back({path, model, downloads.Start(image ? image->file_path : "")});
    }
  co_await Until{[&downloads] { return downloads.IsEnd(); }};

  bool is_written = true;
  for (const NewLocalData& slot : slots) {
    if (!slot.model)
      SlotFiles::Delete(slot.path);
    else if (!SlotFiles::Write(*slot.model, slot.path, *slot.picture))
      is_written = false;
  }
  co_return is_written;
}

}  // namespace tovrik
