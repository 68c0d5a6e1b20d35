// Icons, sounds and pictures that are downloaded.
#pragma once

#include "src/content/ABMgr.h"
#include "src/core/Basics.h"
#include "src/core/ProjectDefine.h"

namespace engine {
class AudioClip;
class Image;
class Sprite;
class Texture;
}  // namespace engine

namespace tovrik::Util {

using BundleHandle = std::shared_ptr<ABMgr::Handle>;
using SpriteTask = TaskOf<std::shared_ptr<Sprite>>;
using ClipTask = TaskOf<std::shared_ptr<AudioClip>>;
using HandleTask = TaskOf<BundleHandle>;

// Loading tasks give none for what isn't there. Packs stay open until all bundles are released, others only
// while they are read.

// ---- Icons of items ----
std::string CreateItemIconName(int type, int id, int param1 = 0, int param2 = 0);
std::string CreateItemLargeIconName(int type, int id, int param1 = 0, int param2 = 0);
std::string CreateItemSmallIconName(int type, int id, int param1 = 0, int param2 = 0);
SpriteTask LoadItemIcon_ABFile_Async(int type, int id, int param1 = 0, int param2 = 0);
SpriteTask LoadItemLargeIcon_ABFile_Async(int type, int id, int param1 = 0, int param2 = 0);
SpriteTask LoadItemSmallIcon_ABFile_Async(int type, int id, int param1 = 0, int param2 = 0);
// The old picture stays while the new one is loaded; the large and small ones clear it at once. Of two that
// are loaded for one image the later one stays, whichever comes first.
Task SetItemIconImageAssetBundle(Ref<Image> image, int type, int id, int param1 = 0, int param2 = 0,
                                 Action callback = nullptr);
Task SetItemLargeIconImageAssetBundle(Ref<Image> image, int type, int id, int param1 = 0, int param2 = 0,
                                      Action callback = nullptr);
Task SetItemSmallIconImageAssetBundle(Ref<Image> image, int type, int id, int param1 = 0, int param2 = 0,
                                      Action callback = nullptr);

// ---- Sounds, each in a bundle of its own or all of a kind in a pack ----
std::string GetSoundTypeName(ProjectDefine::SoundType type);
std::string GetSoundExtension(ProjectDefine::SoundType type);
std::string GetSoundName(ProjectDefine::SoundType type, int id);
ClipTask LoadSound_ABFile_Async(ProjectDefine::SoundType type, int id);

// ---- Pictures of worlds, in two packs ----
std::string GetWorldIconName(int world_id);
std::string GetWorldThumbnailName(int world_id);
HandleTask LoadWorldIconPack_ABHandle_Async();
HandleTask LoadWorldThumbnailPack_ABHandle_Async();
std::shared_ptr<Sprite> LoadWorldIconPackByHandle(const BundleHandle& handle, int world_id);
std::shared_ptr<Sprite> LoadWorldThumbnailPackByHandle(const BundleHandle& handle, int world_id);
SpriteTask LoadWorldIconPack_ABFile_Async(int world_id);
SpriteTask LoadWorldThumbnailPack_ABFile_Async(int world_id);
// They clear the old picture at once.
Task SetWorldIconImage(Ref<Image> image, int world_id);
Task SetWorldThumbnailImage(Ref<Image> image, int world_id);

// ---- Badges of honour ----
// The old picture stays while the new one is loaded.
Task SetHonorImage(Ref<Image> image, int honor_id);

// ---- Built in ----
std::string GetResourcesPath_ItemType(const std::string& file_name);
std::shared_ptr<Sprite> LoadItemTypeIcon(int item_type);
std::string GetResourcesPath_Rank(const std::string& file_name);
std::shared_ptr<Sprite> LoadRankIcon(int rank);

// ---- Pictures by their address ----
struct WebReply {
  bool is_connected = false;
  int status = 0;
  std::string bytes;
};
// Gives the file's bytes to the callback. After a failure the user may try again; one press does so for all
// that wait. Nothing happens without an address, nor when the picture is gone or damaged on the server.
Task DownloadResourceImage(std::string url, std::function<void(const std::string& bytes)> callback);
// For pictures that may be missing: gives none after a failure, and asks nobody.
TaskOf<std::shared_ptr<Texture>> DownloadPicture(std::string url);
bool IsError_WebRequest(const WebReply* request);

// ---- No screen calls these ----
HandleTask LoadSoundPack_ABHandle_Async(ProjectDefine::SoundType type);
std::shared_ptr<AudioClip> LoadSoundPackByHandle(const BundleHandle& handle, ProjectDefine::SoundType type,
                                                 int id);
ClipTask LoadSoundPack_ABFile_Async(ProjectDefine::SoundType type, int id);
// Where dioramas of a world are saved, below the data folder; without an id, of the world that the user is
// in.
std::string GetZRDioramaDataWorldPath();
std::string GetZRDioramaDataWorldPath(int world_id);

}  // namespace tovrik::Util
