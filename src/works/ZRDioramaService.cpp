#include "src/works/ZRDioramaService.h"

#include "src/core/VekPath.h"
#include "src/core/util/UtilText.h"
#include "src/net/SendMessage.h"
#include "src/works/DioramaSlotService.h"
#include "src/works/SlotFiles.h"
#include "src/works/ZRDataServerService.h"

namespace tovrik {

Task ZRDioramaService::Upload(ZRDiorama::ModelPtr model) {
  WebApi_ZRDioramaSave::ZRDioramaServerSaveData data;
  data.SetData(model->slot_num, Util::JsonSerializeObject(*model),
               {.img_base64 = SlotFiles::ReadImage_Base64(DioramaSlotService::GetZRDioramaDataFolderPath(),
                                                          model->img_file),
                .original_file_name = model->img_file});
  WebApi_ZRDioramaSave::Request body;
  body.diorama_data_list.push_back(std::move(data));
  const auto reply = co_await SendMessage<WebApi_ZRDioramaSave>(body);
  ZRDataServerService::Instance().SetHashForDiorama(reply.hash_val);
}

Task ZRDioramaService::Delete(int slot_num) {
  WebApi_ZRDioramaDelete::Request body;
  body.SetData(slot_num);
  const auto reply = co_await SendMessage<WebApi_ZRDioramaDelete>(body);
  ZRDataServerService::Instance().SetHashForDiorama(reply.hash_val);
}

Task ZRDioramaService::DifferencialCheckAndDownload() {
  ZRDataServerService& data_server = ZRDataServerService::Instance();
  WebApi_ZRDioramaLoad::Request body;
  body.hash_val = data_server._user_edit_data_check_hash_data.diorama_hash_val;
  const auto reply = co_await SendMessage<WebApi_ZRDioramaLoad>(body);
  if (Util::IsBlank(reply.hash_val)) co_return;
  // Not before all is there: whatever interrupts it, the next start begins anew.
  if (co_await UpdateLocalData(reply.diorama_data_list)) data_server.SetHashForDiorama(reply.hash_val);
}

TaskOf<bool> ZRDioramaService::UpdateLocalData(ServerDataList list) {
  struct NewLocalData {
    int slot_num;
    ZRDiorama::ModelPtr model;  // none: to be deleted
    PictureDownloads::Bytes picture;
  };
  std::vector<NewLocalData> slots;
  PictureDownloads downloads;
  for (int slot_num = 1; slot_num <= DioramaSlotService::SLOT_NUM; ++slot_num) {
    const auto record = std::ranges::find(list, slot_num, [](const auto& entry) { return entry.slot_id; });
    if (record == list.end()) {
      slots.push_back({slot_num, nullptr, nullptr});
      continue;
    }
    const auto model = ZRDiorama::MODEL::CreateLoad_fromJsonStr(record->diorama_obj_data);
    const auto& image = record->diorama_img_data;
    if (model) slots.push_back({slot_num, model, downloads.Start(image ? image->file_path : "")});
  }
  co_await Until{[&downloads] { return downloads.IsEnd(); }};

  DioramaSlotService& local = DioramaSlotService::Instance();
  bool is_written = true;
  for (const NewLocalData& slot : slots) {
    const std::string path = DioramaSlotService::GetZRDioramaDataPath(slot.slot_num);
    if (!slot.model) {
      SlotFiles::Delete(path);
      local.RemoveZRDioramaData(slot.slot_num);
    } else if (SlotFiles::Write(*slot.model, path, *slot.picture)) {
      local.UpdateZRDioramaData(slot.model);
    } else {
      is_written = false;
    }
  }
  co_return is_written;
}

}  // namespace tovrik
