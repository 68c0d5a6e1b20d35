/*
 * Makes up posts and sends them to the server. The constructor keeps the packages by type,
 * CreateDummySnsDataList draws from them, and CreatePost turns one draw into metadata with a
 * picture and a thumbnail, which WebApiPost encodes and sends. LoadDummyImg has to run before
 * CreatePost, because GetDummyImg reads the picture list with a checked index and throws while the
 * list is empty.
 */
#include "src/debug/menu/DummyPosts.h"

#include "engine/assets/Resources.h"
#include "engine/graphics/Photo.h"
#include "engine/graphics/Texture.h"
#include "src/content/MDataMgr.h"
#include "src/core/VekDbg.h"
#include "src/core/util/DateTime.h"
#include "src/core/util/UtilHash.h"
#include "src/core/util/UtilJson.h"
#include "src/core/util/UtilPicture.h"
#include "src/core/util/UtilRandom.h"
#include "src/core/util/UtilText.h"
#include "src/figure/Screenshot.h"
#include "src/net/SendMessage.h"
#include "src/net/WebApi_AppSNS.h"

#include <set>

namespace tovrik {

namespace {

// 0 or more, below the limit.
int Draw(int limit) {
  return Util::DrawNumber(0, limit - 1);
}

DummySnsData::List Pick(const DummySnsData::List& packages, int count) {
  DummySnsData::List picked;
  // Each draw is from the full list, so a package can come twice. An empty list ends the loop at
  // once, which keeps Draw from getting a limit of 0.
  for (int i = 0; i < count && !packages.empty(); ++i)
    picked.push_back(packages[static_cast<size_t>(Draw(static_cast<int>(packages.size())))]);
  return picked;
}

// Those that one of its poses uses.
std::vector<int> PartsOfAnyPose(int package_id) {
  const MDataMgr& master = MDataMgr::Instance();
  const MZRPoseModelMgr::List poses = master.GetMZRPoseModelMgr().GetFindDataList(package_id);
  std::vector<int> parts;
  if (poses.empty()) return parts;
  // One pose is drawn for each call, and only its parts are returned. Names without a row in the
  // parts table are left out.
  const auto& pose = poses[static_cast<size_t>(Draw(static_cast<int>(poses.size())))];
  for (const std::string& name : pose->GetUseAllPartsNameList())
    if (const auto part = master.GetMZRPartsModelMgr().GetFindData_byName(package_id, name))
      parts.push_back(part->zr_parts_idx);
  return parts;
}

}  // namespace

DummyPosts::DummyPosts() {
  const MZRPackageModelMgr& packages = MDataMgr::Instance().GetMZRPackageModelMgr();
  _zr_list = packages.GetFindDataList_byZRType(ZR_TYPE::ZR);
  _bg_list = packages.GetFindDataList_byZRType(ZR_TYPE::BG);
  _obj_list = packages.GetFindDataList_byZRType(ZR_TYPE::OBJ);
}

// ---- What they show ---------------------------------------------------------------------------

// Never nothing, and no prop without a background.
std::vector<DummySnsData> DummyPosts::CreateDummySnsDataList(int count) const {
  std::vector<DummySnsData> dummies;
  for (int i = 0; i < count; ++i) {
    // The limits are exclusive: at most four figures and four props. For backgrounds the only
    // possible draw is 0, so one comes in only through the props below.
    int figures = Draw(ZR_MAX_NUM), backgrounds = Draw(BG_MAX_NUM);
    const int props = Draw(OBJ_MAX_NUM);
    if (figures + backgrounds + props == 0) figures = 1;
    if (props > 0) backgrounds = 1;
    dummies.push_back({Pick(_zr_list, figures), Pick(_bg_list, backgrounds), Pick(_obj_list, props)});
  }
  return dummies;
}

// Writes one group for each type that was drawn, in the order background, figures, props. Only
// figures get parts; a figure drawn twice has two entries, each with a pose drawn for itself.
std::vector<PhotographingFilterData> DummyPosts::CreateFilterData(const DummySnsData& dummy) {
  std::vector<PhotographingFilterData> groups;
  for (const auto& [type, packages] : {std::pair(ZR_TYPE::BG, &dummy.bg_list),
                                       {ZR_TYPE::ZR, &dummy.zr_list},
                                       {ZR_TYPE::OBJ, &dummy.obj_list}}) {
    if (packages->empty()) continue;
    PhotographingFilterData group{.zr_type = static_cast<int>(type)};
    for (const auto& package : *packages)
      group.zr_data_list.push_back(
          {package->id, type == ZR_TYPE::ZR ? PartsOfAnyPose(package->id) : std::vector<int>()});
    groups.push_back(std::move(group));
  }
  return groups;
}

std::string DummySnsData::CreateObjNameStr() const {
  std::string lines;
  // A package that was drawn more than once still gets a single line.
  std::set<int> written;
  for (const List* packages : {&zr_list, &bg_list, &obj_list})
    for (const auto& package : *packages)
      if (written.insert(package->id).second)
        lines += Util::Format(
            "{0} : {1}\n", package->id,
            MDataMgr::Instance().GetItemName(ItemParam::OfPackage(package->zr_type), package->id, 0, 0));
  return lines;
}

// ---- Their pictures ---------------------------------------------------------------------------

void DummyPosts::LoadDummyImg() {
  // Loading again replaces the pictures, so the indexes of GetDummyImg keep matching the names,
  // which run from 000 to 009.
  _dummy_img_list.clear();
  for (size_t i = 0; i < DUMMY_IMG_NUM; ++i)
    _dummy_img_list.push_back(Resources::Load<Texture>("SNS/DummyImg/DbgSnsBaseImg_" + Util::Digits(i, 3)));
}

std::shared_ptr<Texture> DummyPosts::GetDummyImg() const {
  constexpr std::array<int, DUMMY_IMG_NUM> ENDS = {40, 50, 60, 70, 80, 90, 93, 96, 99, 100};  // in percent
  // Finds the first end above the drawn number: 39 gives picture 0, 40 gives picture 1 and 99
  // gives picture 9. The width of each step is its share, so picture 0 has 40 of the 100 numbers
  // and picture 9 has one.
  const auto end = std::ranges::upper_bound(ENDS, Draw(100));
  return _dummy_img_list.at(static_cast<size_t>(end - ENDS.begin()));
}

DummyPosts::PostData DummyPosts::CreatePost(const DummySnsData& dummy) const {
  PostData post;
  PhotographingData& photo = post.photo_data;
  photo.file_name = Screenshot::CreatePhotoName();
  photo.extension = ".png";
  // Read back from the file name instead of from the clock, so that the name and the date tell the
  // same moment.
  photo.photographing_date = DateTime::Parse(photo.file_name.substr(Screenshot::FILENAME_PREFIX.size()),
                                             Screenshot::DATE_TIME_FORMAT)
                                 .ToStamp();
  photo.is_diorama_mode = !dummy.bg_list.empty();
  photo.photographing_filter_data_list = CreateFilterData(dummy);
  post.tex = GetDummyImg();
  post.thumbnailTexture = post.tex;
  Util::ProcessImageForThumbnail(post.thumbnailTexture, 256, 256);
  return post;
}

// The parameters are held by value because the coroutine outlives the call that starts it: the
// textures and the counter have to last through the awaits. A post that the server refuses is only
// logged and leaves the counter as it was.
Task DummyPosts::WebApiPost(PostData post, std::shared_ptr<int> taken) {
  WebApi_AppSNSPost::Request body;
  body.img_base64 = Util::ToBase64(co_await EncodeJpegLater(post.tex));
  body.thumnail_img_base64 = Util::ToBase64(co_await EncodeJpegLater(post.thumbnailTexture));
  body.meta_json = Util::JsonSerializeObject_WebApi(post.photo_data);
  body.original_file_name = post.photo_data.GetFileName();
  const auto reply = co_await SendMessage<WebApi_AppSNSPost>(std::move(body));
  VekDbg::Log(reply.is_success ? "ABC 成功" : "ABC 失敗");
  if (reply.is_success && taken) ++*taken;
}

}  // namespace tovrik
