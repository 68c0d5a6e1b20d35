// The app's readers of what comes from outside.
#pragma once

#include "content/sculptor/Pose.h"
#include "engine/assets/Resources.h"
#include "platform/WebPage.h"
#include "src/content/DLFileInfoList.h"
#include "src/content/FigureTables.h"
#include "src/content/GalleryTables.h"
#include "src/content/MissionTables.h"
#include "src/content/SocialTables.h"
#include "src/content/TextTables.h"
#include "src/core/util/TextUtil.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/net/VekHttp.h"
#include "src/net/WebApi_AppSNS.h"
#include "src/net/WebApi_Home.h"
#include "src/net/WebApi_Mission.h"
#include "src/net/WebApi_UserContent.h"
#include "tests/app/FreshDevice.h"
#include "tests/fuzz/Readers.h"

namespace fuzz {

using namespace tovrik;

// Damaged input may be refused, but with an exception only.
template <class Call>
void Try(Call&& call) {
  // Only standard exceptions are let pass. Anything else that is thrown, and each crash or
  // sanitizer report, still ends the run.
  try {
    call();
  } catch (const std::exception&) {
  }
}

// The bytes are read twice, straight from memory and then from the file the app keeps. The second
// way stands outside Try, so loading a damaged file must not throw.
inline void ReadDownloadList(const std::string& bytes) {
  static const FreshDevice device;
  Try([&] { DLFileInfoList().SetupFromCSVFileList(bytes); });
  platform::Storage::WriteFile(DLFileInfoList::FilePath(), bytes);
  DLFileInfoList::LoadFile().GetDLFileInfo("a");
}

// Each table gets the same bytes in a Try of its own, so one that refuses them doesn't keep the
// next from reading.
template <class... Tables>
void ReadTables(const std::string& bytes) {
  (Try([&] { Tables().SetRows(ReadRows<typename Tables::Row>(bytes)); }), ...);
}

// Damage is tried at each layer: the decoding of a response, the part common to replies, and then
// each kind of reply.
template <class... Replies>
void ReadReplies(const std::string& bytes) {
  Try([&] { VekHttp::decodeResponse(bytes); });
  Try([&] { engine::FromJson<VekHttp::BaseResponse>(bytes).Setup(); });
  (Try([&] { Replies::Create_fromJson(bytes); }), ...);
}

// After the whole input, the bytes are put as a string under each known part's name, so that they
// get past the outer JSON to the reader of that part. One state takes all of it, so later parts
// meet what earlier ones left behind.
inline void ReadState(const std::string& bytes) {
  IDataMgr state;
  Try([&] { state.UpdateIData(bytes); });
  for (const char* part :
       {"user", "user_info", "user_currency", "item", "tutorial", "pass", "app_sns_info", "app_sns_limit",
        "app_sns_follow", "app_sns_block", "mission_cnt", "payment", "shop"})
    Try([&] { state.UpdateIData(boost::json::serialize(boost::json::object{{part, bytes}})); });
}

inline void ReadUserFile(const std::string& bytes) {
  static const FreshDevice device;
  Try([&] {
    // The raw bytes test the decrypting itself. Written again with the app's own password, they
    // come through it whole and test what reads the text behind it.
    platform::Storage::WriteFile(UserData::GetUserDataPath(), bytes);
    UserData::LoadUserData();
    TextUtil::SaveTextFile_Cryptography(UserData::GetUserDataPath(), bytes, UserData::EncriptPass);
    UserData::LoadUserData();
  });
}

inline void ReadPose(const std::string& bytes) {
  // The figure is built once and has a part of each kind a pose can change, so that names in the
  // input can find something.
  static const auto figure = engine::Template::FromDocument(engine::ParseJson(R"({
    "name": "Figure", "children": [
      { "name": "Hip", "children": [ { "name": "Knee" } ] },
      { "name": "Hat", "ZRChangeParts": { "_group_name": "Head" } },
      { "name": "Wings", "ZRTransformParts": { "_group_name": "Back", "_element_list": [ { "_obj": "Hip" } ] } },
      { "name": "Sword", "ZRParts": {}, "children": [ { "name": "Root", "children": [ { "name": "Grip" } ] } ] } ] })"),
                                                            engine::Resources::Source(), "figure");
  engine::SceneObject& posed = figure->Instantiate();
  Try([&] { sculptor::ApplyPose(posed, engine::ParseJson(bytes)); });
  // Stands outside Try, so the figure goes away even when the pose is refused, and inputs don't
  // pile up in the scene.
  posed.Destroy();
}

inline void ReadPage(const std::string& bytes) {
  std::stop_source offline;
  // The stop is asked for before the page exists, so it starts out with its loading already called
  // off.
  offline.request_stop();
  const auto page = platform::WebPage::FromHtml(bytes, "http://127.0.0.1/", "ja", offline.get_token());
  // Layout comes first, as painting and finding links or places depend on where things lie.
  page->LayOut(360);
  engine::Texture picture(72, 128);
  page->Paint(picture, 20);
  page->LinkAt(30, 30);
  page->PlaceOf("a");
}

// The names are also the folders of damaged files, and what READER may be set to when fuzzing.
inline const ReaderMap APP_READERS = {
    {"download_lists", &ReadDownloadList},
    {"pages", &ReadPage},
    {"poses", &ReadPose},
    {"replies",
     &ReadReplies<WebApi_MissionCntList::Response, WebApi_MissionRewardResponse, WebApi_HomeTop2::Response,
                  WebApi_GalleryLoad::Response, WebApi_ZRPoseLoad::Response, WebApi_AppSNSGetData::Response>},
    {"states", &ReadState},
    {"tables", &ReadTables<MTextModelMgr, MZRPackageModelMgr, MZRPoseModelMgr, MGalleryObjModelMgr,
                           MHonorHolder, MAppSNSReactionTextHolder, MMissionModelMgr>},
    {"user_files", &ReadUserFile},
};

}  // namespace fuzz
