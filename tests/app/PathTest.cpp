/*
 * Checks where files lie on the device, under which addresses they are downloaded, and how files
 * and folders are made, renamed, copied, deleted and listed. The fixture gives each test its own
 * FreshDevice and a fixed keyword for the hashes, so the expected names can be worked out here.
 * Tests on files write them through Make first, and later steps build on what earlier ones left on
 * the disk.
 */
#include "src/content/GalleryTables.h"
#include "src/content/MDataMgr.h"
#include "src/core/BootSetting.h"
#include "src/core/util/UtilHash.h"
#include "tests/app/FreshDevice.h"

#include <gtest/gtest.h>

#include <set>

namespace tovrik {
namespace {

using Names = std::set<std::string>;
using Status = VekPath::FILE_STATUS_CODE;

class PathTest : public testing::Test {
 protected:
  // The keyword is shared static state that goes into the hashes, so it is set before any path is
  // asked for.
  PathTest() { Util::Md5AddKeyword = "key"; }

  std::string Make(const std::string& local_path, const std::string& text = "x") {
    const std::string path = VekPath::GetDataPath(local_path);
    platform::Storage::WriteFile(path, text);
    return path;
  }

  FreshDevice device;
};

// The bundle's own name is put in lower case while its folder keeps its case: "Abc" gives
// "Abc/abc". Stamp numbers are filled up to six digits, and a backslash becomes a slash.
TEST_F(PathTest, BundlesLieInTheCommonFolderUnderHashedNames) {
  const struct {
    std::string path, bundle;
  } CASES[] = {
      {VekPath::GetABPath_Obj("Abc"), "ZR_Data/Abc/abc"},
      {VekPath::GetABPath_LiteObj("Abc"), "ZR_Data_Lite/Abc/abc"},
      {VekPath::GetABPath_Pose("Abc"), "ZR_Data/Abc/pose"},
      {VekPath::GetABPath_GalleryItem("Chair"), "GalleryItem/chair"},
      {VekPath::GetABPath_Stamp(42), "stamp/000042"},
      {VekPath::GetABPath_ItemIcon("item_icon_021"), "item_icon/item_icon_021"},
      {VekPath::GetABDataPath("Folder\\Name"), "Folder/name"},
      {VekPath::GetVekAssetsDirPath("stamp"), "stamp/"},
  };
  for (const auto& [path, bundle] : CASES)
    EXPECT_EQ(path, VekPath::PersistentDataPath + "/app_data/common/" +
                        Util::ConvertMd5Path("ab/android/" + bundle));
  EXPECT_EQ(VekPath::toProjFilePath(VekPath::GetInstallDataPath_SimpleNoHash("common/a")), "common/a");
}

TEST_F(PathTest, DownloadAddressesKeepTheLanguageInClear) {
  BootSetting::Data().SetDataServerUrl("http://server");
  // Each part of the path is hashed by itself with the keyword behind it, so "a" is hashed as
  // "akey". A leading "common" or language folder stays readable.
  const std::string a = Util::ConvertMd5("akey"), b = Util::ConvertMd5("b.jsonkey");
  EXPECT_EQ(VekPath::GetDownloadUrl("common/a/b.json"), "http://server/hash/common/" + a + "/" + b);
  EXPECT_EQ(VekPath::GetDownloadUrl("zh-TW/a"), "http://server/hash/zh-TW/" + a);
  EXPECT_EQ(VekPath::GetDownloadUrl("a/b.json"), "http://server/hash/" + a + "/" + b);
  EXPECT_EQ(VekPath::GetDownloadUrl("a"), "http://server/hash/" + a);
  // With these flags the parts go into the address as they are.
  EXPECT_EQ(VekPath::GetDownloadUrl("1f/2e", false, true), "http://server/hash/1f/2e");
}

TEST_F(PathTest, FoldersAreMadeUpToAFileInTheWay) {
  const std::string file = Make("a/file");
  EXPECT_FALSE(VekPath::CreateDirPath(file + "/b", false));
  const std::string folder = VekPath::GetDataPath("new/folder");
  // With true, the last part is taken as a file name, so the folder above it is made and nothing
  // else.
  EXPECT_TRUE(VekPath::CreateDirPath(folder + "/picture.png", true));
  EXPECT_TRUE(std::filesystem::is_directory(folder));
  EXPECT_FALSE(std::filesystem::exists(folder + "/picture.png"));
}

TEST_F(PathTest, FilesAreRenamedAndCopiedWithoutLoss) {
  const std::string a = Make("f/a.png", "a"), b = Make("f/b.png", "b");
  // The new name comes without folder or extension, and both are kept from the old path. "b" is
  // refused because f/b.png exists, whose text is checked below to be untouched.
  EXPECT_EQ(VekPath::FileRename(a, "b").status_code, Status::INPUT_VALUE_DEFICIENCY);
  EXPECT_EQ(VekPath::FileRename(a, "").status_code, Status::INPUT_VALUE_DEFICIENCY);
  EXPECT_EQ(VekPath::FileRename(a + "x", "c").status_code, Status::NOT_FOUND);
  EXPECT_EQ(VekPath::FileRename(a, "c").file_path, VekPath::GetDataPath("f/c.png"));
  EXPECT_EQ(platform::Storage::ReadFile(b), "b");

  EXPECT_EQ(VekPath::FileClone(b).file_path, VekPath::GetDataPath("f/b（1）.png"));
  EXPECT_EQ(VekPath::FileClone(b).file_path, VekPath::GetDataPath("f/b（2）.png"));
  // A folder as the target keeps the file's name. The second copy finds g/b.png already there and
  // gets the number 1.
  EXPECT_EQ(VekPath::FileClone(b, VekPath::GetDataPath("g/")).file_path, VekPath::GetDataPath("g/b.png"));
  EXPECT_EQ(VekPath::FileClone(b, VekPath::GetDataPath("g")).file_path, VekPath::GetDataPath("g/b（1）.png"));

  // Here the brackets are the narrow ones, unlike those of the copies above, so the wide "（1）" and
  // "（2）" don't count and the next free number is 2.
  Make("f/b(1).png");
  EXPECT_EQ(VekPath::GetNumberedFilename(b), "b(2)");
  EXPECT_EQ(VekPath::FileDelete(b).status_code, Status::SUCCESS);
  EXPECT_EQ(VekPath::FileDelete(b).status_code, Status::NOT_FOUND);
}

TEST_F(PathTest, ListsNamesByPatternAndWord) {
  for (const char* name : {"l/one.json", "l/two.png", "l/old/one_more.json"}) Make(name);
  const std::string folder = VekPath::GetDataPath("l");
  const auto files = [&](bool is_top_only, const auto& filter) {
    const std::vector<std::string> names = VekPath::GetFindFileList(folder, is_top_only, filter);
    return Names(names.begin(), names.end());
  };
  // A string is a pattern that names must match, while a list holds words that names must not
  // contain, so "json" leaves two.png.
  EXPECT_EQ(files(true, std::string("^one")), Names{"one.json"});
  EXPECT_EQ(files(false, std::string("^one")), (Names{"one.json", "one_more.json"}));
  EXPECT_EQ(files(false, std::vector<std::string>{"json"}), Names{"two.png"});
  EXPECT_EQ(VekPath::GetFindDirectoryList(folder, true), std::vector<std::string>{"old"});
  EXPECT_TRUE(VekPath::GetFindDirectoryList(folder + "/none", true).empty());
}

}  // namespace
}  // namespace tovrik
