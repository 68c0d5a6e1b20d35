// The user's exhibition rooms, and the one that is being visited: their files, and the server's copy.
#pragma once

#include "src/core/Singleton.h"
#include "src/net/WebApi_UserContent.h"
#include "src/works/GalleryDataModel.h"

namespace tovrik {

class ZRDiorama;

// Which own room is open to visitors.
struct GalleryPublishingData {
  int publishing_slot_id = -1;  // -1: none
  BOOST_DESCRIBE_CLASS(GalleryPublishingData, (), (publishing_slot_id), (), ())
};

class GalleryService : public Singleton<GalleryService> {
 public:
  static constexpr int GALLERY_DATA_CNT = 3;
  static constexpr int OTHER_USER_GALLERY_SLOT_ID = 999;
  enum class GalleryImgDataType { None = -1, Thumbnail = 0, Photo = 1 };
  using ServerData = WebApi_GalleryLoad::Response;

  void Init();
  int GetSlotIdPublishedGallery() const { return _gallery_publishing_data.publishing_slot_id; }
  void UpdateSlotIdPublishedGallery(int slot_id);

  // ---- Files. Pictures lie in two folders of each slot: of its dioramas, and photos in frames. ----
  static std::string GetGalleryDataJsonName(int slot_id);
  static std::string GetGalleryDataPath(const std::string& json_name);
  static std::string GetGalleryDataPath(int slot_id);
  static std::string GetGalleryImgFolderPath(int slot_id);
  static std::string GetDioramaThumbnailFolderPath(int slot_id);
  static std::string GetDioramaThumbnailPathForGallery(int slot_id, const std::string& image_name);
  static std::string GetExhibitionImgFolderPath(int slot_id);
  static std::string GetExhibitionImgPath(int slot_id, const std::string& photo_name);
  std::string GetGalleryImgForCDN(int user_id, const std::string& image_name) const;

  // Into the room, for what is placed there.
  static void CopyDioramaThumbnail(int slot_id, const ZRDiorama& diorama);
  static void CopyExhibitionImg(int slot_id, const std::string& photo_name);
  // What the saved room doesn't show.
  static void RemoveImgRedundantGallery(int slot_id);
  static void RemoveAllImg_forSlotNum(int slot_id);
  static void DeleteGalleryDataOther();

  // ---- The server's copy ----
  // False when the server refuses the room; the user has been told why then.
  TaskOf<bool> UploadGalleryData(std::shared_ptr<const GalleryDataModel> gallery, bool is_publishing);
  Task Delete(int slot_id);
  // Makes it the room that is being visited. Gives its base; -1 when there is none to see.
  TaskOf<int> DownloadOtherGalleryData(int target_user_id);
  TaskOf<ServerData> DownloadGalleryData(int target_user_id);
  // With its pictures. False when the device has no room.
  TaskOf<bool> SaveGalleryData(int slot_id, ServerData record);

  Task DifferencialCheckAndDownload();
  TaskOf<bool> UpdateLocalData(std::vector<ServerData> records);

  std::string _gallery_url_prefix;  // without a slash at its end
  GalleryPublishingData _gallery_publishing_data;
};

}  // namespace tovrik
