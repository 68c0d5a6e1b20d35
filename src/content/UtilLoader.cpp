/*
 * Builds the names of icons, sounds and world pictures, loads them from bundles or built-in
 * resources, and fetches pictures by their address. A name leads to a bundle path and an asset
 * path; LoadAlone opens a bundle for one asset, while OpenPack gives a handle from which LoadFrom
 * reads many. Setters pass the loading task to ShowIcon, which waits for it and fills the image
 * unless a later request for that image has begun. Downloads go through Fetch and Decoded, and
 * differ in what they do on failure: DownloadResourceImage asks the user, DownloadPicture only
 * logs.
 */
#include "src/content/UtilLoader.h"

#include "engine/assets/Resources.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Answer.h"
#include "engine/core/Work.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/Image.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilPicture.h"
#include "src/core/util/UtilText.h"
#include "src/net/UserData.h"
#include "src/net/curl/CurlConnection.h"
#include "src/ui/ErrorDialog.h"

namespace tovrik::Util {

using ProjectDefine::SoundType;

namespace {

// The order and the widths 3, 6, 3 and 3 are part of the asset names, so a change here makes the
// lookups miss the existing files.
std::string IconName(const std::string& kind, int type, int id, int param1, int param2) {
  return kind + "_" + Digits(type, 3) + "_" + Digits(id, 6) + "_" + Digits(param1, 3) + "_" +
         Digits(param2, 3);
}

// The path is taken by value because a coroutine keeps its parameters across a wait; a reference
// to a caller's temporary would dangle.
HandleTask OpenPack(std::string path) {
  const BundleHandle handle = ABMgr::Instance().LoadABFile_Async(VekPath::GetABDataPath(path));
  co_await handle->WaitLoad();
  co_return handle;
}

template <class T>
std::shared_ptr<T> LoadFrom(const BundleHandle& handle, const std::string& path, bool is_not_found_error) {
  // A pack that couldn't be had gives no asset, so callers may pass on an empty handle untested.
  if (!handle) return nullptr;
  return handle->LoadAsset<T>(VekPath::GetABResourcesPath(path), nullptr, is_not_found_error);
}

template <class T>
TaskOf<std::shared_ptr<T>> LoadAlone(std::string path, std::string extension, bool is_not_found_error) {
  // The claim is a local of the coroutine, so it holds the bundle through the wait and until the
  // asset has been read. The extension belongs to the asset only and is left out of the bundle's
  // path.
  const ABMgr::Claim bundle(VekPath::GetABDataPath(path));
  co_await bundle->WaitLoad();
  co_return bundle->LoadAsset<T>(VekPath::GetABResourcesPath(path + extension), nullptr, is_not_found_error);
}

// Not a coroutine itself, so references are enough: the joined strings are handed to LoadAlone by
// value before this returns.
SpriteTask LoadIcon(const std::string& kind, const std::string& name) {
  return LoadAlone<Sprite>(kind + "/" + name, ".png", true);
}

void SetPicture(const Ref<Image>& image, std::shared_ptr<Sprite> sprite) {
  if (!image) return;
  image->SetEnabled(sprite != nullptr);  // without a picture it would be a white box
  image->SetSprite(std::move(sprite));
}

// One picture on its way to an image. A later one for the same image overtakes it: views are used again, and
// what has to be downloaded comes after what is installed.
class PictureOnItsWay {
 public:
  // Marks the others before it lists itself, so it never overtakes itself. If A, B and C start for
  // one image in that order, B marks A, C marks both, and only C may still set the picture.
  explicit PictureOnItsWay(const Ref<Image>& image) : _image(image) {
    for (PictureOnItsWay* other : All())
      if (other->_image == _image) other->_is_overtaken = true;
    All().push_back(this);
  }
  // Runs however the task ends, by an exception too, so the list keeps no pointer to an object
  // that is gone.
  ~PictureOnItsWay() { std::erase(All(), this); }
  // The list holds addresses, and a copy would not be in it, so nothing could overtake the copy.
  PictureOnItsWay(const PictureOnItsWay&) = delete;
  PictureOnItsWay& operator=(const PictureOnItsWay&) = delete;
  bool IsOvertaken() const { return _is_overtaken; }

 private:
  // No lock guards the list, so these objects must be made and destroyed on one thread.
  static std::vector<PictureOnItsWay*>& All() {
    static auto& all = *new std::vector<PictureOnItsWay*>;  // never destroyed: tasks may go at exit
    return all;
  }
  const Ref<Image> _image;
  bool _is_overtaken = false;
};

// Enters itself in the list before it waits, so the order of the requests counts and not the order
// in which the loads finish. The callback also runs when the picture was missing or overtaken, but
// not when the loading task throws.
Task ShowIcon(Ref<Image> image, SpriteTask icon, Action callback) {
  PictureOnItsWay picture(image);  // not const: others overtake it
  std::shared_ptr<Sprite> sprite = co_await std::move(icon);
  // An overtaken task leaves the image alone, even if its own picture came last. A load that found
  // nothing passes none on, which switches the image off.
  if (!picture.IsOvertaken()) SetPicture(image, std::move(sprite));
  Run(callback);
}

ErrorDialog& ShowConnectionError() {
  return ErrorDialog::ShowForApp(GetTextData("通信エラーが発生しました。"),
                                 ErrorDialog::DialogType::TYPE_BUTTON_ONE, ErrorDialog::FadeType::TYPE_LIGHT);
}

// Turns the callback of the connection into something to wait for: the callback holds a copy of
// the answer, and giving to it resumes the wait below.
TaskOf<std::shared_ptr<WebReply>> Fetch(std::string url) {
  const Answer<std::shared_ptr<WebReply>> reply;
  const auto request = std::make_shared<LibCurl::CurlConnection::WebRequest>();
  request->URL = url;
  request->callback = [reply](const std::string&, bool is_connected, int status,
                              const std::optional<std::string>& data, const std::any&) {
    // A lost connection is a reply too, with is_connected false, and a missing body becomes an
    // empty string. Callers therefore test the reply's fields and not the pointer.
    reply.Give(std::make_shared<WebReply>(WebReply{is_connected, status, data.value_or("")}));
  };
  LibCurl::CurlConnection& connection = LibCurl::CurlConnection::Instance();
  connection.AddRequest(request);
  connection.Start();
  co_await reply;
  co_return *reply;
}

// The status counts only if the server was reached. These two say that the file isn't there, so
// another try would be of no use.
bool IsGone(const WebReply& reply) {
  return reply.is_connected && (reply.status == 404 || reply.status == 410);
}

// Three outcomes: a texture, too large, or neither for bytes that are no readable picture. Too
// large is kept apart because fetching the same file again can't help, while damaged bytes may
// come right on a second try.
struct Picture {
  std::shared_ptr<Texture> texture;  // none for what can't be shown
  bool is_too_large = false;
};
// The work holds its own share of the reply, so the bytes stay alive until they are decoded.
TaskOf<Picture> Decoded(std::shared_ptr<WebReply> reply) {
  return Work([reply = std::move(reply)]() -> Picture {
    // Failures become values here instead of reaching the waiting task. std::length_error derives
    // from std::exception, so it has to be caught first or it would count as damaged.
    try {
      return {DecodeForeignPicture(reply->bytes)};
    } catch (const std::length_error&) {
      return {.is_too_large = true};
    } catch (const std::exception&) {
      return {};
    }
  });
}

}  // namespace

// ---- Icons of items ---------------------------------------------------------------------------

std::string CreateItemIconName(int type, int id, int param1, int param2) {
  return IconName("item_icon", type, id, param1, param2);
}
std::string CreateItemLargeIconName(int type, int id, int param1, int param2) {
  return IconName("item_icon_large", type, id, param1, param2);
}
std::string CreateItemSmallIconName(int type, int id, int param1, int param2) {
  return IconName("item_icon_small", type, id, param1, param2);
}

SpriteTask LoadItemIcon_ABFile_Async(int type, int id, int param1, int param2) {
  // The kind is both the folder and the start of the name, so the two have to be changed together.
  return LoadIcon("item_icon", CreateItemIconName(type, id, param1, param2));
}
SpriteTask LoadItemLargeIcon_ABFile_Async(int type, int id, int param1, int param2) {
  return LoadIcon("item_icon_large", CreateItemLargeIconName(type, id, param1, param2));
}
SpriteTask LoadItemSmallIcon_ABFile_Async(int type, int id, int param1, int param2) {
  return LoadIcon("item_icon_small", CreateItemSmallIconName(type, id, param1, param2));
}

Task SetItemIconImageAssetBundle(Ref<Image> image, int type, int id, int param1, int param2,
                                 Action callback) {
  return ShowIcon(image, LoadItemIcon_ABFile_Async(type, id, param1, param2), std::move(callback));
}
Task SetItemLargeIconImageAssetBundle(Ref<Image> image, int type, int id, int param1, int param2,
                                      Action callback) {
  // Clearing also switches the image off, so nothing of the former item is seen during the load or
  // after one that finds nothing.
  SetPicture(image, nullptr);
  return ShowIcon(image, LoadItemLargeIcon_ABFile_Async(type, id, param1, param2), std::move(callback));
}
Task SetItemSmallIconImageAssetBundle(Ref<Image> image, int type, int id, int param1, int param2,
                                      Action callback) {
  SetPicture(image, nullptr);
  return ShowIcon(image, LoadItemSmallIcon_ABFile_Async(type, id, param1, param2), std::move(callback));
}

// ---- Sounds -----------------------------------------------------------------------------------

std::string GetSoundTypeName(SoundType type) {
  // This name serves as the prefix of a sound, the folder within a pack and the name of the pack's
  // bundle. Another type gives an empty one, so that GetSoundName begins with an underscore.
  switch (type) {
    case SoundType::Bgm:
      return "bgm";
    case SoundType::Se:
      return "se";
    case SoundType::Voice:
      return "voice";
    default:
      return "";
  }
}

std::string GetSoundExtension(SoundType type) {
  switch (type) {
    case SoundType::Bgm:
      return ProjectDefine::bgm_extension;
    case SoundType::Se:
      return ProjectDefine::se_extension;
    case SoundType::Voice:
      return ProjectDefine::voice_extension;
    default:
      return "";
  }
}

std::string GetSoundName(SoundType type, int id) {
  return GetSoundTypeName(type) + "_" + Digits(id, 4);
}

ClipTask LoadSound_ABFile_Async(SoundType type, int id) {
  // Passes false, so a missing sound isn't treated as an error, whereas LoadIcon passes true for a
  // missing icon.
  return LoadAlone<AudioClip>("sound/" + GetSoundName(type, id), GetSoundExtension(type), false);
}

HandleTask LoadSoundPack_ABHandle_Async(SoundType type) {
  return OpenPack("sound/" + GetSoundTypeName(type));
}

std::shared_ptr<AudioClip> LoadSoundPackByHandle(const BundleHandle& handle, SoundType type, int id) {
  // Within a pack the type appears twice, as folder and as prefix: a voice lies at
  // sound/voice/voice_ followed by its number and extension. A sound with its own bundle has no
  // such folder.
  return LoadFrom<AudioClip>(
      handle, "sound/" + GetSoundTypeName(type) + "/" + GetSoundName(type, id) + GetSoundExtension(type),
      false);
}

ClipTask LoadSoundPack_ABFile_Async(SoundType type, int id) {
  // The handle stays in the coroutine until the clip is read from it. To read several sounds, get
  // the handle once and call LoadSoundPackByHandle for each.
  const BundleHandle handle = co_await LoadSoundPack_ABHandle_Async(type);
  co_return LoadSoundPackByHandle(handle, type, id);
}

// ---- Pictures of worlds -----------------------------------------------------------------------

std::string GetWorldIconName(int world_id) {
  return "world_icon_" + Digits(world_id, 6);
}
std::string GetWorldThumbnailName(int world_id) {
  return "world_thumbnail_" + Digits(world_id, 6);
}

HandleTask LoadWorldIconPack_ABHandle_Async() {
  // The assets in the pack lie below this same path, so LoadWorldIconPackByHandle has to begin
  // with it too.
  return OpenPack("world_icon/icon");
}
HandleTask LoadWorldThumbnailPack_ABHandle_Async() {
  return OpenPack("world_icon/thumbnail");
}

std::shared_ptr<Sprite> LoadWorldIconPackByHandle(const BundleHandle& handle, int world_id) {
  return LoadFrom<Sprite>(handle, "world_icon/icon/" + GetWorldIconName(world_id) + ".png", true);
}
std::shared_ptr<Sprite> LoadWorldThumbnailPackByHandle(const BundleHandle& handle, int world_id) {
  return LoadFrom<Sprite>(handle, "world_icon/thumbnail/" + GetWorldThumbnailName(world_id) + ".png", true);
}

SpriteTask LoadWorldIconPack_ABFile_Async(int world_id) {
  // The id goes into the name as it is; a negative one isn't turned into 999 here, as
  // GetZRDioramaDataWorldPath does.
  const BundleHandle handle = co_await LoadWorldIconPack_ABHandle_Async();
  co_return LoadWorldIconPackByHandle(handle, world_id);
}
SpriteTask LoadWorldThumbnailPack_ABFile_Async(int world_id) {
  const BundleHandle handle = co_await LoadWorldThumbnailPack_ABHandle_Async();
  co_return LoadWorldThumbnailPackByHandle(handle, world_id);
}

Task SetWorldIconImage(Ref<Image> image, int world_id) {
  SetPicture(image, nullptr);
  return ShowIcon(image, LoadWorldIconPack_ABFile_Async(world_id), nullptr);
}
Task SetWorldThumbnailImage(Ref<Image> image, int world_id) {
  SetPicture(image, nullptr);
  return ShowIcon(image, LoadWorldThumbnailPack_ABFile_Async(world_id), nullptr);
}

// ---- Badges of honour -------------------------------------------------------------------------

Task SetHonorImage(Ref<Image> image, int honor_id) {
  // Each badge has a bundle of its own, so no pack is opened for it.
  return ShowIcon(image, LoadIcon("honor", "honor_" + Digits(honor_id, 6)), nullptr);
}

// ---- Built in ---------------------------------------------------------------------------------

std::string GetResourcesPath_ItemType(const std::string& file_name) {
  return ProjectDefine::ItemTypeResourcesPath + file_name;
}
std::shared_ptr<Sprite> LoadItemTypeIcon(int item_type) {
  // Built-in resources need no bundle and no wait, so the sprite is returned directly and not as a
  // task.
  return Resources::Load<Sprite>(GetResourcesPath_ItemType(Digits(item_type, 4)));
}
std::string GetResourcesPath_Rank(const std::string& file_name) {
  return ProjectDefine::RankResourcesPath + file_name;
}
std::shared_ptr<Sprite> LoadRankIcon(int rank) {
  return Resources::Load<Sprite>(GetResourcesPath_Rank("Rank" + Digits(rank, 3)));
}

std::string GetZRDioramaDataWorldPath() {
  // The chosen world is read at each call, so a path kept from before a change of world still
  // points to the old one.
  return GetZRDioramaDataWorldPath(UserData::Instance()._select_world_id);
}
std::string GetZRDioramaDataWorldPath(int world_id) {
  static constexpr int NO_WORLD = 999;
  // All negative ids share the folder of world 999: -1 and 999 give the same path.
  return "ZR_Diorama_Data/World" + Digits(world_id < 0 ? NO_WORLD : world_id, 6);
}

// ---- Pictures by their address ----------------------------------------------------------------

Task DownloadResourceImage(std::string url, std::function<void(const std::string& bytes)> callback) {
  if (url.empty()) co_return;
  std::shared_ptr<WebReply> reply;
  // A round ends in success, in giving up, or in a dialog and another round. Without a proper
  // answer it goes on as often as the user presses. An answer that is no picture gets one more
  // try: the first time the dialog comes, and from the second round on the task ends quietly.
  for (bool is_second = false;; is_second = true) {
    reply = co_await Fetch(url);
    // Tested before the dialog, since the user could do nothing about a file that was removed.
    if (IsGone(*reply)) co_return;
    const bool is_answered = !IsError_WebRequest(reply.get());
    // Decoding here is only a test of the bytes. The pointer is copied and not moved, because the
    // callback needs the reply's bytes after the loop.
    const Picture picture = co_await Decoded(reply);
    if (picture.is_too_large) co_return;
    // Both are needed: a server may send a picture along with an error status, and that one
    // doesn't count.
    if (is_answered && picture.texture) break;
    if (is_answered && is_second) co_return;  // no page of a network that wants a login, then
    ErrorDialog& dialog = ShowConnectionError();
    // The button has no action of its own; WaitAnswer below is what lets the loop go on.
    dialog.SetButton1(GetTextData("リトライ"), [] {});
    // Whatever was pressed: all failures share the dialog, and another may have put its own buttons there.
    co_await dialog.WaitAnswer();
  }
  // The bytes have arrived by now, so an exception comes from the callback. It is logged and the
  // user is told, but nothing is fetched again and the task ends normally.
  try {
    callback(reply->bytes);
  } catch (...) {
    Log::Exception(std::current_exception(), "DownloadResourceImage");
    ShowConnectionError();
  }
}

TaskOf<std::shared_ptr<Texture>> DownloadPicture(std::string url) {
  const std::shared_ptr<WebReply> reply = co_await Fetch(url);
  std::shared_ptr<Texture> picture;
  // The reply is shared with the decoder and not given away, as its status is still needed for the
  // log line. Bytes that can't be decoded end up there too, perhaps with status 200.
  if (!IsError_WebRequest(reply.get())) picture = (co_await Decoded(reply)).texture;
  if (!picture) VekDbg::Log("no picture at " + url + ": " + std::to_string(reply->status));
  co_return picture;
}

// Null is tested first, so the fields are read only from a real reply. When connected, only 400 to
// 599 are errors: 404 and 503 are, 304 isn't, so a reply that passes may still hold no picture.
bool IsError_WebRequest(const WebReply* request) {
  return request == nullptr || !request->is_connected || (request->status >= 400 && request->status < 600);
}

}  // namespace tovrik::Util
