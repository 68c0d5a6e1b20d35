/*
 * Builds content from source tables and pictures in a temporary world folder, then loads the
 * result with the app's own classes, so the builder and its reader are tested against each other.
 * Put() writes a source, Build() returns the faults found, and List() reads the download list,
 * whose rows carry the hash of each file. Comparing lists and file times before and after a build
 * shows what was made anew. Several tests build repeatedly into the same folder and depend on what
 * the earlier build left there.
 */
#include "content/builder/Builder.h"
#include "engine/graphics/Texture.h"
#include "src/app/VekApp.h"
#include "src/content/ABMgr.h"
#include "src/content/DLFileInfoList.h"
#include "src/content/DLFileListModel.h"
#include "src/content/ItemTables.h"
#include "src/content/UtilLoader.h"
#include "src/core/AppSettingData.h"
#include "src/core/DebugData.h"
#include "src/core/util/UtilHash.h"
#include "tests/app/App.h"

#include <gmock/gmock.h>

namespace tovrik {
namespace {

using testing::Contains;
using testing::HasSubstr;
using testing::Not;

class ContentBuilderTest : public testing::Test {
 protected:
  void Put(const std::string& path, const std::string& bytes) {
    platform::Storage::WriteFile(order.world / path, bytes);
  }
  std::vector<std::string> Build() { return builder::Builder(order).Build(); }
  std::string Read(const std::string& path) {
    // A file that is missing reads as empty, so it fails a comparison instead of stopping the
    // test.
    return platform::Storage::ReadFile(order.out / "hash" / path).value_or("");
  }
  std::string List() { return Read("en/" + Util::ConvertMd5Path("web_download_list_android")); }

  App app;
  // Stands after app, since members are made in this order and the data folder is asked for here.
  const builder::Order order{
      platform::Storage::DataFolder() / "world", platform::Storage::DataFolder() / "out", "key", {"en"}};
};

TEST_F(ContentBuilderTest, SaysWhatIsWrongWhere) {
  // The first row has three faults: text 5 and brand 3 are in neither table below, and colour is
  // no known column. The second row refers to text 6, which exists.
  Put("tables/m_stamp.json", R"({"record_data":[{"stamp_id":7,"stamp_name_id":5,"brand_id":3,"colour":1},
                                                {"stamp_id":8,"stamp_name_id":6}]})");
  Put("tables/m_text.json", R"({"record_data":[{"text_id":6,"jp_text":"星","en_text":"Star"}]})");
  Put("tables/m_brand.json", R"({"record_data":[{"brand_id":2}]})");
  Put("tables/m_series.json", R"({"record_data":[{"series_id":"three"}]})");
  // Lamp gets a folder with a broken model and Bench gets none, for two different messages.
  Put("tables/m_zr_package.json", R"({"record_data":[{"id":1,"name":"Lamp"},{"id":2,"name":"Bench"}]})");
  Put("bundles/ZR_Data/Lamp/lamp/Lamp.glb", "no model");
  const std::vector<std::string> faults = Build();
  for (const char* fault :
       {"tables/m_stamp.json, row 1: stamp_name_id: there is no text 5",
        "tables/m_stamp.json, row 1: brand_id: there is no 3 in m_brand",
        "tables/m_stamp.json, row 1: unknown column colour", "tables/m_text.json, row 1: there is no fr_text",
        "tables/m_series.json: record_data[0].series_id", "tables/m_title.json: is missing",
        "bundles/ZR_Data/Lamp/lamp/Lamp.glb: it is no binary glTF",
        "bundles/ZR_Data/Bench/bench: is missing, for package 2",
        "bundles/stamp/000007: is missing, for stamp 7"})
    EXPECT_THAT(faults, Contains(HasSubstr(fault)));
  // Guards against a check that complains about good references too.
  EXPECT_THAT(faults, Not(Contains(HasSubstr("there is no text 6"))));
}

TEST_F(ContentBuilderTest, MakesWhatTheAppLoadsAndOnlyWhatHasChanged) {
  Put("tables/m_stamp.json", R"({"record_data":[{"stamp_id":7}]})");
  Put("bundles/stamp/000007/000007.png", Texture(300, 150, {255, 0, 0, 255}).EncodePng());
  Put("bundles/tips/tips_000001/tips_000001.png", Texture(4, 4).EncodePng());
  Build();
  const std::string list = List();
  DLFileInfoList rows;
  rows.SetupFromCSVFileList(list);

  // The folder of the hashed files is laid out as the app installs them.
  std::filesystem::copy(order.out / "hash", VekPath::GetDataPath("app_data"),
                        std::filesystem::copy_options::recursive);
  MStampModelMgr stamps;
  stamps.Load();
  ASSERT_EQ(stamps.GetList().size(), 1u);
  VekApp::Instance().GetAppSettingData().data_download_mode = AppSettingData::DATA_DOWNLOAD_MODE::FULL;
  // Must equal the key in the order above, with which the bundles were built.
  ABMgr::AssetBundlePassword = "key";
  const auto picture = [&](const std::string& path, const std::string& name) {
    EXPECT_NE(rows.GetDLFileInfo(VekPath::toProjFilePath(path)), nullptr) << name;
    const auto bundle = ABMgr::Instance().LoadABFile_Async(path);
    // Loading is spread over frames, and Update() is called by hand to carry it on.
    for (int i = 0; i < 3; ++i) {
      app.Step();
      ABMgr::Instance().Update();
    }
    return bundle->LoadAsset<Texture>(name);
  };
  EXPECT_NE(picture(VekPath::GetABPath_Stamp(7), stamps.GetList()[0]->GetImagePath()), nullptr);
  EXPECT_NE(picture(VekPath::GetABDataPath("tips/tips_000001"),
                    VekPath::GetABResourcesPath("tips/common/tips_000001.png")),
            nullptr);
  const std::string icon = Util::CreateItemIconName(21, 7);
  // No icon was put among the sources, only the stamp's picture. That is 300 by 150, and scaled to
  // a width of 256 it becomes 128 high.
  const auto icon_picture =
      picture(VekPath::GetABPath_ItemIcon(icon), VekPath::GetABResourcesPath("item_icon/" + icon + ".png"));
  ASSERT_NE(icon_picture, nullptr);
  EXPECT_EQ(icon_picture->Width(), 256);
  EXPECT_EQ(icon_picture->Height(), 128);

  const auto time_of = [&](const std::string& path) {
    return std::filesystem::last_write_time(order.out / "hash" / VekPath::toProjFilePath(path));
  };
  const auto stamp_time = time_of(VekPath::GetABPath_Stamp(7));
  const auto tips_time = time_of(VekPath::GetABDataPath("tips/tips_000001"));
  // Only the stamp's source changes, so its bundle must get a later time while that of the tips,
  // left alone, keeps the old one.
  Put("bundles/stamp/000007/000007.png", Texture(200, 100).EncodePng());
  Build();
  EXPECT_GT(time_of(VekPath::GetABPath_Stamp(7)), stamp_time);
  EXPECT_EQ(time_of(VekPath::GetABDataPath("tips/tips_000001")), tips_time);
  EXPECT_NE(List(), list);

  const std::string last = List();
  // Begins like a PNG but ends at once, so looking at the first bytes wouldn't be enough to find
  // the damage.
  Put("bundles/stamp/000007/000007.png", "\x89PNG and no more");
  EXPECT_THAT(Build(),
              Contains(HasSubstr("bundles/stamp/000007/000007.png: is no picture, or a damaged one")));
  EXPECT_EQ(List(), last);  // with the last good one

  // With nothing left to reuse, all is made again from the first picture. An equal list means that
  // the output depends on the sources and not on when or how often it was built.
  std::filesystem::remove_all(order.out);
  Put("bundles/stamp/000007/000007.png", Texture(300, 150, {255, 0, 0, 255}).EncodePng());
  Build();
  EXPECT_EQ(List(), list);  // the same bytes again
}

TEST_F(ContentBuilderTest, HandsOutWhatFitsTogetherHoweverItEnds) {
  Put("tables/m_stamp.json", R"({"record_data":[{"stamp_id":7}]})");
  Build();
  const std::string list = List();
  Put("tables/m_stamp.json", R"({"record_data":[{"stamp_id":8}]})");
  Put("tables/m_zr_package.json", R"({"record_data":[{"id":1,"name":"Lamp"}]})");
  Put("bundles/ZR_Data/Lamp/lamp/Lamp.glb", "no model");
  builder::Order ended = order;
  // Throws from the progress message, which breaks the build off in the middle. The copied order
  // has the same output folder, so the files of the first build are at stake.
  ended.tell = [](const std::string& line) {
    if (line.starts_with("Looking at")) throw std::runtime_error("killed");
  };
  EXPECT_THROW(builder::Builder(ended).Build(), std::runtime_error);
  EXPECT_EQ(List(), list);
  // The first pass looks at what the broken build left, which must still be the old list; the
  // second looks after a full build, which must give a new one. In both, each listed hash has to
  // fit the bytes of its file.
  for (const bool is_complete : {false, true}) {
    if (is_complete) Build();
    EXPECT_EQ(List() != list, is_complete);
    for (const auto& row : DLFileListModel::ReadCSVFileList(List()))
      EXPECT_EQ(Util::ConvertMd5(Read(row->hash_file_path)), row->hash) << row->hash_file_path;
  }
}

TEST_F(ContentBuilderTest, LeavesAllInClearForDevelopers) {
  if (!HAS_DEBUG_TOOLS) GTEST_SKIP() << "a build for users";
  // Makes the app look for files under their plain names, so it has to be set before anything is
  // loaded from the normal folder.
  DebugData::Instance().Data()._is_disable_hash_data = true;
  Put("tables/m_stamp.json", R"({"record_data":[{"stamp_id":7}]})");
  Put("bundles/stamp/000007/000007.png", Texture(300, 150, {255, 0, 0, 255}).EncodePng());
  Build();
  // Takes the readable copy that the same build writes beside the hashed one.
  std::filesystem::copy(order.out / "normal", VekPath::GetDataPath("app_data"),
                        std::filesystem::copy_options::recursive);
  EXPECT_TRUE(VekPath::ExistFile(VekPath::GetDataPath("app_data/common/mdata/m_stamp.json")));
  MStampModelMgr stamps;
  stamps.Load();
  VekApp::Instance().GetAppSettingData().data_download_mode = AppSettingData::DATA_DOWNLOAD_MODE::FULL;
  const auto bundle = ABMgr::Instance().LoadABFile_Async(VekPath::GetABPath_Stamp(7));
  for (int i = 0; i < 3; ++i) {
    app.Step();
    ABMgr::Instance().Update();
  }
  // The picture's path comes from the table just loaded, so table and bundle are both proved
  // readable.
  EXPECT_NE(bundle->LoadAsset<Texture>(stamps.GetList().at(0)->GetImagePath()), nullptr);
}

}  // namespace
}  // namespace tovrik
