#include "src/works/GalleryService.h"

#include "src/core/CoroutineHandler.h"
#include "src/core/Localization.h"
#include "src/core/SizeFitting.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/UtilFile.h"
#include "src/core/util/UtilPicture.h"
#include "src/core/util/UtilText.h"
#include "src/figure/Screenshot.h"
#include "src/net/SendMessage.h"
#include "src/ui/ErrorDialog.h"
#include "src/works/DioramaSlotService.h"
#include "src/works/SlotFiles.h"
#include "src/works/ZRDataServerService.h"

#include <filesystem>

namespace tovrik {

namespace {

std::string PublishingFilePath() {
  return VekPath::GetDataPath("UserGalleryData.dat");
}

}  // namespace

void GalleryService::Init() {
  const auto record = ReadSavedRecord<GalleryPublishingData>(PublishingFilePath(), "公開中のギャラリー");
  if (record)
    _gallery_publishing_data = *record;
  else
    UpdateSlotIdPublishedGallery(-1);
}

void GalleryService::UpdateSlotIdPublishedGallery(int slot_id) {
  _gallery_publishing_data.publishing_slot_id = slot_id;
  WriteSavedRecord(_gallery_publishing_data, PublishingFilePath(), "公開中のギャラリーを保存");
}

// ---- Files ------------------------------------------------------------------------------------

std::string GalleryService::GetGalleryDataJsonName(int slot_id) {
  return "gallery_data_" + std::to_string(slot_id) + ".json";
}
std::string GalleryService::GetGalleryDataPath(const std::string& json_name) {
  return VekPath::GetDataPath("GalleryData/" + json_name);
}
std::string GalleryService::GetGalleryDataPath(int slot_id) {
  return GetGalleryDataPath(GetGalleryDataJsonName(slot_id));
}
std::string GalleryService::GetGalleryImgFolderPath(int slot_id) {
  return VekPath::GetDataPath("GalleryData/Img_" + std::to_string(slot_id));
}
std::string GalleryService::GetDioramaThumbnailFolderPath(int slot_id) {
  return GetGalleryImgFolderPath(slot_id) + "/Thumbnail";
}
std::string GalleryService::GetDioramaThumbnailPathForGallery(int slot_id, const std::string& image_name) {
  return GetDioramaThumbnailFolderPath(slot_id) + "/" + image_name;
}
std::string GalleryService::GetExhibitionImgFolderPath(int slot_id) {
  return GetGalleryImgFolderPath(slot_id) + "/Exhibition";
}
std::string GalleryService::GetExhibitionImgPath(int slot_id, const std::string& photo_name) {
  return GetExhibitionImgFolderPath(slot_id) + "/" + photo_name;
}
std::string GalleryService::GetGalleryImgForCDN(int user_id, const std::string& image_name) const {
  return Util::Format("{0}/{1}/{2}", _gallery_url_prefix, user_id, image_name);
}

void GalleryService::CopyDioramaThumbnail(int slot_id, const ZRDiorama& diorama) {
  if (!VekPath::IsPlainFileName(diorama._img_file)) return;  // a document's words
  const std::string source =
      SlotFiles::GetImagePath(DioramaSlotService::GetZRDioramaDataPath(diorama._slot_num));
  const std::string target = GetDioramaThumbnailPathForGallery(slot_id, diorama._img_file);
  VekPath::CreateDirPath(target, true);
  const bool is_copied = Util::CopyFile(source, target);
  VekDbg::LogFormat("サムネコピー : {0}", {is_copied ? "True" : "False"});
}

void GalleryService::CopyExhibitionImg(int slot_id, const std::string& photo_name) {
  const auto photo = Util::LoadTexture(Screenshot::GetFilePath(photo_name + ".png"));
  if (!photo) return;  // deleted from the album meanwhile
  const auto longer = static_cast<float>(std::max(photo->Width(), photo->Height()));
  const float ratio = RatioCalculation::LimitedCalculateInDefaultValue(
      RatioCalculation::DefaultType::W512H512, false, longer, 1);
  const bool is_saved = Util::SaveTextureToApp(Util::ResizeTexture(photo, ratio),
                                               GetExhibitionImgPath(slot_id, photo_name + ".jpg"), 1, false);
  VekDbg::LogFormat("ABC 保存成功か : {0}", {is_saved ? "True" : "False"});
}

void GalleryService::RemoveImgRedundantGallery(int slot_id) {
  const std::string path = GetGalleryDataPath(slot_id);
  if (!VekPath::FileExists(path)) return RemoveAllImg_forSlotNum(slot_id);
  std::vector<std::string> used;
  try {
    const auto gallery = GalleryDataModel::CreateLoad(path);
    for (const GalleryItemModel& item : gallery->gallery_item_list)
      used.push_back(item.zr_diorama_model ? item.zr_diorama_model->img_file
                                           : item.picture_local_path.value_or(""));
  } catch (const std::exception&) {
    VekDbg::LogError("該当ギャラリーデータなし : [ " + path + " ]");
    return;
  }
  for (const std::string& folder :
       {GetDioramaThumbnailFolderPath(slot_id), GetExhibitionImgFolderPath(slot_id)})
    for (const std::string& file : VekPath::GetFindFileList(folder, true, ".*"))
      if (std::ranges::count(used, file) == 0) Util::DeleteFile(folder + "/" + file);
}

void GalleryService::RemoveAllImg_forSlotNum(int slot_id) {
  std::error_code ignored;
  std::filesystem::remove_all(GetGalleryImgFolderPath(slot_id), ignored);
}

void GalleryService::DeleteGalleryDataOther() {
  Util::DeleteFile(GetGalleryDataPath(OTHER_USER_GALLERY_SLOT_ID));
  RemoveAllImg_forSlotNum(OTHER_USER_GALLERY_SLOT_ID);
}

// ---- The server's copy ------------------------------------------------------------------------

namespace {

using ImageList = std::vector<WebApi_GallerySave::GalleryImgSaveData>;

ImageList ImagesOf(const GalleryDataModel& gallery) {
  ImageList images;
  const auto add = [&](GalleryService::GalleryImgDataType type, const std::string& folder,
                       const std::string& name) {
    images.push_back({.type = static_cast<int>(type),
                      .img_base64 = SlotFiles::ReadImage_Base64(folder, name),
                      .original_file_name = name});
  };
  for (const GalleryItemModel& item : gallery.gallery_item_list) {
    if (item.item_type == GalleryItem::ITEM_TYPE::ZR_DIORAMA && item.zr_diorama_model)
      add(GalleryService::GalleryImgDataType::Thumbnail,
          GalleryService::GetDioramaThumbnailFolderPath(gallery.slot_id), item.zr_diorama_model->img_file);
    const std::string photo = item.picture_local_path.value_or("");
    if (item.item_type == GalleryItem::ITEM_TYPE::OBJ && !Util::IsBlank(photo))
      add(GalleryService::GalleryImgDataType::Photo,
          GalleryService::GetExhibitionImgFolderPath(gallery.slot_id), photo);
  }
  return images;
}

}  // namespace

TaskOf<bool> GalleryService::UploadGalleryData(std::shared_ptr<const GalleryDataModel> gallery,
                                               bool is_publishing) {
  WebApi_GallerySave::Request body;
  body.SetRequest(gallery->slot_id, is_publishing, Util::JsonSerializeObject(*gallery), ImagesOf(*gallery));
  const auto reply = co_await SendMessage<WebApi_GallerySave>(body);
  ZRDataServerService::Instance().SetHashForGallery(reply.hash_val);
  if (reply.is_success != 0) co_return true;
  const auto dialog = ErrorDialog::Create();
  dialog->SetWindowText(GetTextData(reply.error_msg))
      .SetButton1(GetTextData("OK"), [] {})
      .Show(ErrorDialog::DialogType::TYPE_BUTTON_ONE, ErrorDialog::FadeType::TYPE_LIGHT);
  co_await dialog->WaitAnswer();
  co_return false;
}

Task GalleryService::Delete(int slot_id) {
  WebApi_GalleryDelete::Request body;
  body.slot_id = slot_id;
  const auto reply = co_await SendMessage<WebApi_GalleryDelete>(body);
  ZRDataServerService::Instance().SetHashForGallery(reply.hash_val);
}

TaskOf<GalleryService::ServerData> GalleryService::DownloadGalleryData(int target_user_id) {
  WebApi_GalleryLoad::Request body;
  body.target_user_id = target_user_id;
  return SendMessage<WebApi_GalleryLoad>(body);
}

TaskOf<int> GalleryService::DownloadOtherGalleryData(int target_user_id) {
  DeleteGalleryDataOther();
  const ServerData record = co_await DownloadGalleryData(target_user_id);
  const auto gallery = ParseSavedRecord<GalleryDataModel>(record.gallery_obj_data, "A visited room");
  if (!gallery) co_return -1;
  co_await SaveGalleryData(OTHER_USER_GALLERY_SLOT_ID, record);
  co_return gallery->interior_save_data ? gallery->interior_save_data->gallery_base_id : -1;
}

TaskOf<bool> GalleryService::SaveGalleryData(int slot_id, ServerData record) {
  const auto gallery = ParseSavedRecord<GalleryDataModel>(record.gallery_obj_data, "A room");
  if (!gallery) co_return true;  // damaged: what the device has stays
  const bool is_own = slot_id != OTHER_USER_GALLERY_SLOT_ID;
  if (!is_own) gallery->slot_id = slot_id;
  if (is_own && record.is_public == 1) UpdateSlotIdPublishedGallery(slot_id);
  bool is_written = platform::Storage::WriteFile(
      GetGalleryDataPath(slot_id), is_own ? record.gallery_obj_data : Util::JsonSerializeObject(*gallery));

  std::vector<std::pair<std::string, PictureDownloads::Bytes>> pictures;
  PictureDownloads downloads;
  for (const WebApi_GalleryLoad::GalleryImgLoadData& image : record.gallery_img_data) {
    // Another user's words: they may name a file of this room, and nothing else.
    const std::string& name = image.original_file_name;
    const bool is_thumbnail = image.type == static_cast<int>(GalleryImgDataType::Thumbnail);
    const bool is_photo = image.type == static_cast<int>(GalleryImgDataType::Photo);
    if (!VekPath::IsPlainFileName(name) || (!is_thumbnail && !is_photo)) {
      VekDbg::LogError("A room names a picture that it can't have: " + name);
      continue;
    }
    VekDbg::Log("download file path : " + image.file_path);
    pictures.emplace_back(
        is_thumbnail ? GetDioramaThumbnailPathForGallery(slot_id, name) : GetExhibitionImgPath(slot_id, name),
        downloads.Start(image.file_path));
  }
  co_await Until{[&downloads] { return downloads.IsEnd(); }};
  for (const auto& [path, bytes] : pictures)
    if (!bytes->empty() && !platform::Storage::WriteFile(path, *bytes)) is_written = false;
  co_return is_written;
}

Task GalleryService::DifferencialCheckAndDownload() {
  ZRDataServerService& data_server = ZRDataServerService::Instance();
  WebApi_GalleryCheckDifference::Request body;
  body.hash_val = data_server._user_edit_data_check_hash_data.gallery_hash_val;
  const auto reply = co_await SendMessage<WebApi_GalleryCheckDifference>(body);
  if (Util::IsBlank(reply.hash_val)) co_return;
  if (co_await UpdateLocalData(reply.gallery_data_list)) data_server.SetHashForGallery(reply.hash_val);
}

TaskOf<bool> GalleryService::UpdateLocalData(std::vector<ServerData> records) {
  int published = -1;
  std::vector<TaskHandleOf<bool>> saving;
  std::vector<int> missing;
  for (int slot_id = 1; slot_id <= GALLERY_DATA_CNT; ++slot_id) {
    const auto record = std::ranges::find(records, slot_id, &ServerData::slot_id);
    if (record == records.end()) {
      missing.push_back(slot_id);
      continue;
    }
    if (record->is_public == 1) published = slot_id;
    saving.push_back(CoroutineHandler::instance().StartTask(SaveGalleryData(slot_id, *record)));
  }
  co_await Until{[&saving] { return std::ranges::none_of(saving, &TaskHandle::IsRunning); }};
  for (const int slot_id : missing) {
    Util::DeleteFile(GetGalleryDataPath(slot_id));
    RemoveAllImg_forSlotNum(slot_id);
  }
  UpdateSlotIdPublishedGallery(published);
  co_return std::ranges::all_of(saving, [](const auto& task) { return task.Result() && *task.Result(); });
}

}  // namespace tovrik
