/*
 * Keeps furnished rooms as JSON documents with two picture folders per slot, and exchanges them
 * with the server. An upload writes the document first, then sends it with its pictures as Base64,
 * and the reply decides whether the new file stays or the former one comes back. The overrides
 * near the end serve WorkSync: they name the slots, read rooms that came from elsewhere, and send
 * or delete rooms. A visited room goes its own way into a reserved slot. Saving and syncing share
 * the id of the public slot, which is held in memory and in a small file.
 */
#include "src/works/GalleryService.h"

#include "src/content/GalleryTables.h"
#include "src/content/MDataMgr.h"
#include "src/core/AppRoot.h"
#include "src/core/Localization.h"
#include "src/core/SizeFitting.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/UtilFile.h"
#include "src/core/util/UtilHash.h"
#include "src/core/util/UtilPicture.h"
#include "src/core/util/UtilText.h"
#include "src/figure/Screenshot.h"
#include "src/net/SendMessage.h"
#include "src/net/UserData.h"
#include "src/ui/ErrorDialog.h"
#include "src/works/DioramaSlotService.h"
#include "src/works/SlotFiles.h"
#include "src/works/WorkingDataService.h"

#include <filesystem>

namespace tovrik {

namespace {

std::string PublishingFilePath() {
  return VekPath::GetDataPath(GalleryService::PUBLISHING_FILE_NAME);
}

}  // namespace

void GalleryService::Init() {
  // A missing or damaged record leaves the default, -1, so no room counts as public until the
  // server has answered. Deleting a damaged file makes it look the same as a missing one to
  // IsRecordLost.
  const auto record = ReadSavedRecord<GalleryPublishingData>(PublishingFilePath(), "公開中のギャラリー");
  _gallery_publishing_data = record ? *record : GalleryPublishingData();
  if (!record) SavedText::Delete(PublishingFilePath());  // the next check asks the server
}

bool GalleryService::IsRecordLost() const {
  // It looks at the file, not at the member: the -1 in memory can also mean that no room is
  // public, which is a valid record.
  return !SavedText::Read(PublishingFilePath());
}

void GalleryService::UpdateSlotIdPublishedGallery(int slot_id) {
  // Memory and file change together, so that a restart finds the same public slot. -1 closes
  // whichever room was open.
  _gallery_publishing_data.publishing_slot_id = slot_id;
  WriteSavedRecord(_gallery_publishing_data, PublishingFilePath(), "公開中のギャラリーを保存");
}

// ---- Files ------------------------------------------------------------------------------------

int GalleryService::GetFreeSlotId() {
  // A slot is free when its document doesn't exist; leftover pictures don't count. With rooms in
  // slots 1 and 3, the result is 2.
  for (int slot_id = 1; slot_id <= GALLERY_DATA_CNT; ++slot_id)
    if (!VekPath::FileExists(GetGalleryDataPath(slot_id))) return slot_id;
  return -1;
}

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
std::string GalleryService::GetRoomPicturePath(int slot_id, const std::string& edit_date) {
  // The hash turns the date into characters that fit a file name. A new date gives a new name, so
  // the picture of an earlier state is no longer found, and RemoveImgRedundantGallery clears it
  // away.
  return GetDioramaThumbnailPathForGallery(slot_id, "room_" + Util::ConvertMd5(edit_date) + ".jpg");
}
std::string GalleryService::GetGalleryImgForCDN(int user_id, const std::string& image_name) const {
  return Util::Format("{0}/{1}/{2}", _gallery_url_prefix, user_id, image_name);
}

std::string GalleryService::CopyDioramaThumbnail(int slot_id, const ZRDiorama& diorama) {
  // The returned name is what the room must store, as it can differ from the diorama's own.
  std::string name = diorama._img_file;
  if (!VekPath::IsPlainFileName(name)) return name;  // a document's words
  // The bytes come from the picture beside the diorama's document in its slot; the name in the
  // diorama serves for the copy alone.
  const std::string picture =
      platform::Storage::ReadFile(
          SlotFiles::GetImagePath(DioramaSlotService::GetZRDioramaDataPath(diorama._slot_num)))
          .value_or("");
  const auto there = platform::Storage::ReadFile(GetDioramaThumbnailPathForGallery(slot_id, name));
  // The same name with other bytes belongs to an earlier diorama that may still stand in the room,
  // so it mustn't be overwritten. The newcomer gets the hash of its bytes in front: a second
  // "a.jpg" becomes "<hash>_a.jpg". With equal bytes the name stays, and the existing file is used
  // again.
  if (there && *there != picture) name = Util::ConvertMd5(picture) + "_" + name;
  const std::string target = GetDioramaThumbnailPathForGallery(slot_id, name);
  const bool is_copied =
      !picture.empty() && !VekPath::FileExists(target) && platform::Storage::WriteFile(target, picture);
  VekDbg::LogFormat("サムネコピー : {0}", {is_copied ? "True" : "False"});
  return name;
}

bool GalleryService::CopyExhibitionImg(int slot_id, const std::string& photo_name) {
  // The album's name comes without an extension: it is read as PNG and stored in the room as JPG.
  const auto photo = Util::LoadTexture(Screenshot::GetFilePath(photo_name + ".png"));
  if (!photo) return false;  // deleted from the album meanwhile
  // The longer side alone decides the ratio, and both sides are scaled by it, so the photo keeps
  // its proportions. For 1920 x 1080 the calculation gets 1920.
  const auto longer = static_cast<float>(std::max(photo->Width(), photo->Height()));
  const float ratio = RatioCalculation::LimitedCalculateInDefaultValue(
      RatioCalculation::DefaultType::W512H512, false, longer, 1);
  const bool is_saved = Util::SaveTextureToApp(Util::ResizeTexture(photo, ratio),
                                               GetExhibitionImgPath(slot_id, photo_name + ".jpg"), 1, false);
  VekDbg::LogFormat("ABC 保存成功か : {0}", {is_saved ? "True" : "False"});
  return is_saved;
}

namespace {

std::vector<std::string> PictureNamesOf(const GalleryDataModel& gallery) {
  std::vector<std::string> names;
  // An item without a picture adds an empty name, which matches no file. Names that occur twice
  // stay in the list twice.
  for (const GalleryItemModel& item : gallery.gallery_item_list)
    names.push_back(item.zr_diorama_model ? item.zr_diorama_model->img_file
                                          : item.picture_local_path.value_or(""));
  return names;
}

}  // namespace

void GalleryService::RemoveImgRedundantGallery(int slot_id) {
  const std::string path = GetGalleryDataPath(slot_id);
  // Without a document nothing can show the pictures, so all of them go. A document that is there
  // but can't be read is another matter: its pictures are kept, since it isn't known which ones it
  // needs.
  if (!VekPath::FileExists(path)) return RemoveAllImg_forSlotNum(slot_id);
  const auto gallery = GalleryDataModel::CreateLoad(path);
  if (!gallery) return VekDbg::LogError("該当ギャラリーデータなし : [ " + path + " ]");
  std::vector<std::string> used = PictureNamesOf(*gallery);
  // The room's own picture isn't named by an item, so it has to be added here, or it would be
  // deleted with the rest. It counts for the current edit date alone.
  used.push_back(VekPath::GetFileName(GetRoomPicturePath(slot_id, gallery->edit_date)));
  for (const std::string& folder :
       {GetDioramaThumbnailFolderPath(slot_id), GetExhibitionImgFolderPath(slot_id)})
    for (const std::string& file : VekPath::GetFindFileList(folder, true, ".*"))
      if (std::ranges::count(used, file) == 0) Util::DeleteFile(folder + "/" + file);
}

void GalleryService::RemoveAllImg_forSlotNum(int slot_id) {
  std::error_code ignored;
  // The error code keeps this from throwing. A folder that doesn't exist is no error.
  std::filesystem::remove_all(GetGalleryImgFolderPath(slot_id), ignored);
}

bool GalleryService::CopyAllImg(int from_slot_id, int to_slot_id) {
  const std::string from = GetGalleryImgFolderPath(from_slot_id);
  std::error_code error;
  // A room without a picture folder has nothing to copy, and that counts as success. Files of the
  // same name are replaced, while others in the target folder stay; whoever needs an exact copy
  // has to empty it before.
  if (std::filesystem::exists(from))
    std::filesystem::copy(
        from, GetGalleryImgFolderPath(to_slot_id),
        std::filesystem::copy_options::recursive | std::filesystem::copy_options::overwrite_existing, error);
  return !error;
}

void GalleryService::DeleteGalleryDataOther() {
  // The document and the pictures of the visited room go together, so that the next visit can't
  // show frames from this one.
  SavedText::Delete(GetGalleryDataPath(OTHER_USER_GALLERY_SLOT_ID));
  RemoveAllImg_forSlotNum(OTHER_USER_GALLERY_SLOT_ID);
}

// ---- The server's copy ------------------------------------------------------------------------

namespace {

using ImageList = std::vector<WebApi_GallerySave::GalleryImgSaveData>;

std::string FolderOf(int slot_id, int type) {
  // Whatever isn't a thumbnail ends in the photo folder. Types that come from the server must
  // therefore be checked first, as PicturesOf does.
  return type == static_cast<int>(GalleryService::GalleryImgDataType::Thumbnail)
             ? GalleryService::GetDioramaThumbnailFolderPath(slot_id)
             : GalleryService::GetExhibitionImgFolderPath(slot_id);
}

// Without their bytes.
ImageList ImagesOf(const GalleryDataModel& gallery) {
  // Dioramas give thumbnails, and objects give photos if they hold one; other kinds of item give
  // nothing. The room's own picture isn't included, SaveRequest adds it.
  ImageList images;
  const auto add = [&](GalleryService::GalleryImgDataType type, const std::string& name) {
    images.push_back({.type = static_cast<int>(type), .original_file_name = name});
  };
  for (const GalleryItemModel& item : gallery.gallery_item_list) {
    if (item.item_type == GalleryParam::ITEM_TYPE::ZR_DIORAMA && item.zr_diorama_model)
      add(GalleryService::GalleryImgDataType::Thumbnail, item.zr_diorama_model->img_file);
    const std::string photo = item.picture_local_path.value_or("");
    if (item.item_type == GalleryParam::ITEM_TYPE::OBJ && !Util::IsBlank(photo))
      add(GalleryService::GalleryImgDataType::Photo, photo);
  }
  return images;
}

// The text is sent as it was given, while the model serves to find the pictures. Its slot_id must
// be set to the slot where the files lie, because the folders are derived from it.
WebApi_GallerySave::Request SaveRequest(const GalleryDataModel& gallery, bool is_publishing,
                                        const std::string& text) {
  ImageList images = ImagesOf(gallery);
  // Its own, for the lists of the user's other devices.
  const std::string picture = GalleryService::GetRoomPicturePath(gallery.slot_id, gallery.edit_date);
  if (VekPath::FileExists(picture))
    images.push_back({.type = static_cast<int>(GalleryService::GalleryImgDataType::Thumbnail),
                      .original_file_name = VekPath::GetFileName(picture)});
  // The bytes are read last, when the list is complete, so the room's own picture gets them in the
  // same way as the others.
  for (auto& image : images)
    image.img_base64 =
        SlotFiles::ReadImage_Base64(FolderOf(gallery.slot_id, image.type), image.original_file_name);
  WebApi_GallerySave::Request body;
  body.SetRequest(gallery.slot_id, is_publishing, text, std::move(images));
  return body;
}

// Another user's words, perhaps: they may name a file of this room, and nothing else.
std::vector<WorkSync::Picture> PicturesOf(int slot_id, const GalleryService::ServerData& record) {
  using Type = GalleryService::GalleryImgDataType;
  // A plain name can't lead out of the folder, and the two known types choose between two folders
  // of this slot. An entry that fails either test is logged and left out, and the others still
  // come.
  std::vector<WorkSync::Picture> pictures;
  for (const WebApi_GalleryLoad::GalleryImgLoadData& image : record.gallery_img_data) {
    const std::string& name = image.original_file_name;
    const bool is_thumbnail = image.type == static_cast<int>(Type::Thumbnail);
    const bool is_photo = image.type == static_cast<int>(Type::Photo);
    if (!VekPath::IsPlainFileName(name) || (!is_thumbnail && !is_photo))
      VekDbg::LogError("A room names a picture that it can't have: " + name);
    else
      pictures.push_back({image.file_path, FolderOf(slot_id, image.type) + "/" + name});
  }
  return pictures;
}

}  // namespace

// The room is shared and not referenced, because this coroutine needs it after several waits, when
// the caller may have let go of it.
TaskOf<bool> GalleryService::UploadGalleryData(std::shared_ptr<const GalleryDataModel> gallery,
                                               bool is_publishing) {
  const WorkKey key{.slot_num = gallery->slot_id};
  const std::string text = Util::JsonSerializeObject(*gallery);
  WorkingDataService::Instance().NoteSaving(text);
  // The former text has to be read before the new one is written over it; it is what a refusal
  // brings back.
  const auto before = platform::Storage::ReadFile(GetPath(key));
  const bool is_written = platform::Storage::WriteFile(GetPath(key), text);
  // Noted before the first wait, since the app can be killed while the request is on its way.
  NoteSending(key, text);
  WebApi_GallerySave::Request body = SaveRequest(*gallery, is_publishing, text);
  body.known_hash_list = GetKnownHashes(key);
  const auto reply = co_await SendMessage<WebApi_GallerySave>(std::move(body));
  // Asked after the wait, as the public slot may have changed meanwhile, and before the update
  // below, since the result compares the wish with the former state.
  const bool is_public = gallery->slot_id == GetSlotIdPublishedGallery();
  if (reply.is_success != 0) {
    const bool is_taken = !Util::IsBlank(reply.hash_val);
    // Before the reply's hash: after a kill in between, the next start asks which room is public.
    if (is_taken && (is_publishing || is_public))
      UpdateSlotIdPublishedGallery(is_publishing ? gallery->slot_id : -1);
    // Else the next start fetches it.
    if (is_written && is_taken) NoteSent(key, text, reply.hash_val);
    // A blank hash means that the room wasn't taken. That is a failure only if its visibility
    // should have changed: a public room that stays public gives true, a private one that was to
    // be opened gives false.
    co_return is_taken || is_publishing == is_public;
  }
  // The slot has what it had. Only a room that was to be shown for the first time is saved all the same.
  if (!is_publishing || is_public) {
    // A slot that had no file before gets none now, so it counts as free again for GetFreeSlotId.
    if (before)
      platform::Storage::WriteFile(GetPath(key), *before);
    else
      SavedText::Delete(GetPath(key));
  }
  const auto dialog = ErrorDialog::Create();
  dialog->SetWindowText(GetTextData(reply.error_msg))
      .SetButton1(GetTextData("OK"), [] {})
      .Show(ErrorDialog::DialogType::TYPE_BUTTON_ONE, ErrorDialog::FadeType::TYPE_LIGHT);
  // The result comes after the user has closed the message, so the caller can't move on beneath
  // it.
  co_await dialog->WaitAnswer();
  co_return false;
}

TaskOf<GalleryService::ServerData> GalleryService::DownloadGalleryData(int target_user_id) {
  WebApi_GalleryLoad::Request body;
  body.target_user_id = target_user_id;
  return SendMessage<WebApi_GalleryLoad>(body);
}

TaskOf<GalleryService::ServerData> GalleryService::DownloadMyGalleryData() {
  return DownloadGalleryData(UserData::Instance()._user_data.user_id);
}

namespace {

// The app would never have let anybody furnish it. The room itself may cost some on top, as on the server.
// Some things cost nothing: there mustn't be thousands of them either.
bool IsTooLarge(const GalleryDataModel& gallery) {
  // Both sums have the same limit, and reaching it exactly is still allowed. A diorama counts once
  // as an item and once more for each of its objects: with 40 of them it makes 41 things. An
  // object that the master table doesn't know costs nothing but still counts as a thing. Interior
  // objects add to the number, not to the cost.
  const MDataMgr& master = MDataMgr::Instance();
  int cost = 0;
  size_t things = gallery.gallery_item_list.size();
  for (const GalleryItemModel& item : gallery.gallery_item_list) {
    if (item.zr_diorama_model) {
      cost += item.zr_diorama_model->GetCost();
      things += item.zr_diorama_model->_zr_obj_snapshot_model_list.size();
    } else if (const auto row = master.GetMGalleryObjModelMgr().Find(item.gallery_obj_id)) {
      cost += row->cost;
    }
  }
  if (gallery.interior_save_data) things += gallery.interior_save_data->interior_obj_list.size();
  return cost > GALLERY_MAX_COST || things > size_t{GALLERY_MAX_COST};
}

}  // namespace

TaskOf<int> GalleryService::DownloadOtherGalleryData(int target_user_id) {
  // The former visit is removed before the request, so that a failed download leaves no old room
  // to walk into.
  DeleteGalleryDataOther();
  const ServerData record = co_await DownloadGalleryData(target_user_id);
  const auto gallery = ParseSavedRecord<GalleryDataModel>(record.gallery_obj_data, "A visited room");
  if (!gallery) co_return -1;
  // Tested before saving: an oversized room leaves no file, and none of its pictures are fetched.
  if (IsTooLarge(*gallery)) co_return TOO_LARGE;
  co_await SaveOtherGalleryData(record);
  co_return gallery->interior_save_data ? gallery->interior_save_data->gallery_base_id : -1;
}

Task GalleryService::SaveOtherGalleryData(ServerData record) {
  const auto gallery = ParseSavedRecord<GalleryDataModel>(record.gallery_obj_data, "A visited room");
  if (!gallery) co_return;
  // The owner's slot number would point to one of this user's own rooms. The text is serialized
  // again after the change, so that the file carries the reserved number as well.
  gallery->slot_id = OTHER_USER_GALLERY_SLOT_ID;
  // Without room for it the visit takes place all the same, but its frames are empty.
  bool is_all_written =
      SavedText::Write(GetGalleryDataPath(OTHER_USER_GALLERY_SLOT_ID), Util::JsonSerializeObject(*gallery));
  std::vector<Picture> pictures = PicturesOf(OTHER_USER_GALLERY_SLOT_ID, record);
  std::vector<std::string> shown = PictureNamesOf(*gallery);
  // Fetches what an item shows, and nothing else the server lists, such as the room's own picture.
  // Erasing the name from the list of shown ones also drops a second entry with the same name: of
  // two "a.jpg", the first stays.
  std::erase_if(pictures, [&](const Picture& picture) {
    return std::erase(shown, VekPath::GetFileName(picture.path)) == 0;  // or it has come already
  });
  std::vector<PictureDownloads::Bytes> bytes;
  PictureDownloads downloads;
  // All downloads start before the wait, and bytes[i] belongs to pictures[i], so neither list may
  // be reordered afterwards.
  for (const Picture& picture : pictures) bytes.push_back(downloads.Start(picture.url));
  co_await Until{[&downloads] { return downloads.IsEnd(); }};
  // Empty bytes mean that the server hasn't got the picture; this isn't a storage error, and the
  // frame stays empty. With &= the write takes place even after an earlier one has failed, so
  // whatever still fits is saved.
  for (size_t i = 0; i < pictures.size(); ++i)
    if (!bytes[i]->empty()) is_all_written &= platform::Storage::WriteFile(pictures[i].path, *bytes[i]);
  if (!is_all_written) AppRoot::Get().ShowInfoPopup("ストレージの空き容量が不足しています。");
}

// ---- What the check asks for ------------------------------------------------------------------

std::vector<WorkKey> GalleryService::GetKeys() const {
  std::vector<WorkKey> keys;
  // Empty slots are listed too. The visited room has no key here, so it isn't synced as one of the
  // user's own.
  for (int slot_id = 1; slot_id <= GALLERY_DATA_CNT; ++slot_id) keys.push_back({.slot_num = slot_id});
  return keys;
}

// The room's own picture isn't among these. A document that can't be read gives an empty list.
std::vector<std::string> GalleryService::GetPictures(const WorkKey& key) const {
  std::vector<std::string> paths;
  if (const auto gallery = ReadSavedRecord<GalleryDataModel>(GetPath(key)))
    for (const auto& image : ImagesOf(*gallery))
      paths.push_back(FolderOf(key.slot_num, image.type) + "/" + image.original_file_name);
  return paths;
}

std::optional<WorkSync::Document> GalleryService::Read(const std::string& text, const WorkKey& key,
                                                       const std::string& name_end) const {
  const auto gallery = ParseSavedRecord<GalleryDataModel>(text, "A room");
  if (!gallery) return std::nullopt;
  // The key decides the slot, whatever the text says, so a room that is put into another slot
  // carries the right number.
  gallery->slot_id = key.slot_num;
  // An ending that is there already isn't added again: "Room" with " (2)" becomes "Room (2)", and
  // stays so when it is read once more.
  if (!gallery->gallery_name.ends_with(name_end)) gallery->gallery_name += name_end;
  return Document{gallery->gallery_name, Util::JsonSerializeObject(*gallery)};
}

TaskOf<WorkSync::Reply> GalleryService::Load(WebApi_CompareRequest known) {
  const auto reply = co_await SendMessage<WebApi_GalleryCheckDifference>(known);
  // Without a hash there are no rooms to take over, and the public slot stays as it is.
  if (Util::IsBlank(reply.hash_val)) co_return Reply{"", {}, reply.forgotten_hash_list};
  ServerWorks works;
  // Stays -1 unless a record is marked as public; if several are, the last one counts.
  int published = -1;
  for (const ServerData& record : reply.gallery_data_list) {
    works.push_back(
        {{.slot_num = record.slot_id}, record.gallery_obj_data, PicturesOf(record.slot_id, record)});
    if (record.is_public == 1) published = record.slot_id;
  }
  // A room that the server has lost stays open, and goes there as such.
  if (published > 0 || reply.forgotten_hash_list.empty()) UpdateSlotIdPublishedGallery(published);
  co_return Reply{reply.hash_val, works, reply.forgotten_hash_list};
}

// Each goes in a request of its own.
TaskOf<std::optional<std::string>> GalleryService::SendWorks(Works works, bool is_quiet) {
  // Stays empty when there is nothing to send. Otherwise the last reply's hash is the result, as
  // it comes after all the rooms have been sent.
  std::optional<std::string> hash_val;
  for (const Work& work : works) {
    const auto gallery = ParseSavedRecord<GalleryDataModel>(work.text, "A room");
    // The first failure ends the whole run without a hash, though rooms before it may have reached
    // the server already.
    if (!gallery) co_return std::nullopt;
    gallery->slot_id = work.key.slot_num;
    // Sending mustn't change who can see the room, so it goes with the visibility that is stored
    // on this device.
    const bool is_published = gallery->slot_id == GetSlotIdPublishedGallery();
    WebApi_GallerySave::Request body = SaveRequest(*gallery, is_published, work.text);
    body.known_hash_list = GetKnownHashes(work.key);
    const auto reply = co_await SendMessage<WebApi_GallerySave>(std::move(body), is_quiet);
    hash_val = HashOf(reply);
    // The hash is tested first: without one there may be no reply to look into.
    if (!hash_val || reply->is_success == 0) co_return std::nullopt;
  }
  co_return hash_val;
}

// Tells the server alone; the files on the device and the stored public slot aren't touched here.
TaskOf<std::optional<std::string>> GalleryService::SendDeletion(WorkKey key, bool is_quiet) {
  WebApi_GalleryDelete::Request body;
  body.slot_id = key.slot_num;
  body.known_hash_list = GetKnownHashes(key);
  const auto reply = co_await SendMessage<WebApi_GalleryDelete>(body, is_quiet);
  co_return HashOf(reply);
}

}  // namespace tovrik
