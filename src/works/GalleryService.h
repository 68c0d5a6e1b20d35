// The user's exhibition rooms, and the one that is being visited: their files, and the server's copy.
#pragma once

#include "shared/Limits.h"
#include "src/core/Singleton.h"
#include "src/net/WebApi_UserContent.h"
#include "src/works/GalleryDataModel.h"
#include "src/works/WorkSync.h"

namespace tovrik {

class ZRDiorama;

// Which own room is open to visitors.
struct GalleryPublishingData {
  int publishing_slot_id = -1;  // -1: none
  BOOST_DESCRIBE_CLASS(GalleryPublishingData, (), (publishing_slot_id), (), ())
};

class GalleryService : public Singleton<GalleryService>, public WorkSync {
 public:
  static constexpr const char* PUBLISHING_FILE_NAME = "UserGalleryData.dat";
  static constexpr int GALLERY_DATA_CNT = GALLERY_SLOTS;
  static constexpr int OTHER_USER_GALLERY_SLOT_ID = 999;
  static constexpr int TOO_LARGE = -2;
  enum class GalleryImgDataType { None = -1, Thumbnail = 0, Photo = 1 };
  using ServerData = WebApi_GalleryLoad::Response;

  GalleryService() : WorkSync("gallery", &UserEditDataCheckHashData::gallery_hash_val) {}
  void Init();
  int GetSlotIdPublishedGallery() const { return _gallery_publishing_data.publishing_slot_id; }
  void UpdateSlotIdPublishedGallery(int slot_id);

  // ---- Files. Pictures lie in two folders of each slot: of its dioramas, and photos in frames. ----
  static int GetFreeSlotId();  // the first; -1: all have rooms
  static std::string GetGalleryDataJsonName(int slot_id);
  static std::string GetGalleryDataPath(const std::string& json_name);
  static std::string GetGalleryDataPath(int slot_id);
  static std::string GetGalleryImgFolderPath(int slot_id);
  static std::string GetDioramaThumbnailFolderPath(int slot_id);
  static std::string GetDioramaThumbnailPathForGallery(int slot_id, const std::string& image_name);
  static std::string GetExhibitionImgFolderPath(int slot_id);
  static std::string GetExhibitionImgPath(int slot_id, const std::string& photo_name);
  // Of the room itself, for the list. By the date of saving it's known whether it shows what the room is now.
  static std::string GetRoomPicturePath(int slot_id, const std::string& edit_date);

  // Into the room, for what is placed there. The first gives the picture's name in the room: of what was in
  // the same slot before, there may be one, too.
  static std::string CopyDioramaThumbnail(int slot_id, const ZRDiorama& diorama);
  static bool CopyExhibitionImg(int slot_id, const std::string& photo_name);  // false: it can't be
  // What the saved room doesn't show.
  static void RemoveImgRedundantGallery(int slot_id);
  static void RemoveAllImg_forSlotNum(int slot_id);
  static void DeleteGalleryDataOther();
  static bool CopyAllImg(int from_slot_id, int to_slot_id);  // false: there is no room for them

  // ---- The server's copy ----
  // Writes the room's file before it is sent, so that the next start can do that, and whether it is public
  // once the server has taken it. False when it refuses the room: the user has been told why then, and the
  // slot has what it had, unless a private room was to be opened. Where another device's room is, the next
  // start keeps both; false then, if it should have been opened to visitors, or closed.
  TaskOf<bool> UploadGalleryData(std::shared_ptr<const GalleryDataModel> gallery, bool is_publishing);
  // From this device; false when that can't be. The second also from the server.
  bool DeleteLocal(int slot_id) { return WorkSync::DeleteLocal({.slot_num = slot_id}); }
  Task Delete(int slot_id) { return WorkSync::Delete({.slot_num = slot_id}); }
  // Makes it the room that is being visited. Gives its base; -1 when there is none to see, TOO_LARGE for one
  // that could freeze the app.
  TaskOf<int> DownloadOtherGalleryData(int target_user_id);
  TaskOf<ServerData> DownloadGalleryData(int target_user_id);
  Task SaveOtherGalleryData(ServerData record);  // with its pictures

  std::string _gallery_url_prefix;  // without a slash at its end
  GalleryPublishingData _gallery_publishing_data;

  // ---- No screen calls these ----
  std::string GetGalleryImgForCDN(int user_id, const std::string& image_name) const;
  TaskOf<ServerData> DownloadMyGalleryData();

 private:
  std::vector<WorkKey> GetKeys() const override;
  std::string GetPath(const WorkKey& key) const override { return GetGalleryDataPath(key.slot_num); }
  std::string GetPicturePath(const WorkKey& key) const override {
    return GetGalleryImgFolderPath(key.slot_num);
  }
  std::vector<std::string> GetPictures(const WorkKey& key) const override;
  std::optional<Document> Read(const std::string& text, const WorkKey& key,
                               const std::string& name_end) const override;
  TaskOf<Reply> Load(WebApi_CompareRequest known) override;
  bool IsRecordLost() const override;
  TaskOf<std::optional<std::string>> SendWorks(Works works, bool is_quiet) override;
  TaskOf<std::optional<std::string>> SendDeletion(WorkKey key, bool is_quiet) override;
};

}  // namespace tovrik
