/*
 * Checks how enciphered bundle files are read, shared between claimants and given back. The stream
 * is tested on its own first; the other tests install small bundles through the fixture, load them
 * through a manager and step frames by hand until the loading is done. The managers are singletons
 * that outlive a single test, so claims and handles matter beyond the line that makes them. The
 * later tests cover what happens when loads are cut short, overtaken by others or fail.
 */
#include "content/builder/BundleFile.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/Image.h"
#include "platform/Storage.h"
#include "src/app/VekApp.h"
#include "src/content/ABMgr.h"
#include "src/content/SeekableAesStream.h"
#include "src/content/UtilLoader.h"
#include "src/content/uncalled/ABMgr_old.h"
#include "src/content/uncalled/HandleManager.h"
#include "src/core/AppSettingData.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilHash.h"
#include "tests/app/App.h"

#include <gtest/gtest.h>
#include <boost/algorithm/string/case_conv.hpp>

#include <sstream>

namespace tovrik {
namespace {

constexpr const char* NAME = "6148a9afb43869b5a993fec9751be5a5";

// Cuts the result to the number of bytes actually read, so a read across the end gives a shorter
// string and one at the end an empty one.
std::string Read(SeekableAesStream& stream, uint64_t position, size_t size) {
  std::string bytes(size, '\0');
  stream.Seek(position);
  bytes.resize(stream.Read(bytes.data(), size));
  return bytes;
}

TEST(SeekableAesStream, GivesEveryByteByItsPlace) {
  const auto base = std::make_shared<std::stringstream>(std::string(9000, '\0'));
  SeekableAesStream stream(base, "TESTKEY", NAME);
  const std::string whole = Read(stream, 0, 10000);
  ASSERT_EQ(whole.size(), 9000u);
  // The base holds zero bytes, so this pins the cipher itself. Writing and reading back would
  // agree under any cipher, while a changed one could no longer read existing files.
  EXPECT_EQ(Util::ToHex(whole.substr(0, 16)), "71030877733f46ec6e4ba3332ff2c27f");
  // The places are chosen for their edges: 20 lies inside the second 16-byte AES block, 4090 to
  // 4130 crosses 4096, 3 to 8203 is long and unaligned, 8999 has one byte left and 9000 none.
  for (const auto& [position, size] :
       {std::pair<size_t, size_t>{20, 1}, {4090, 40}, {3, 8200}, {8999, 5}, {9000, 5}})
    EXPECT_EQ(Read(stream, position, size), whole.substr(position, size)) << position;

  std::string text = "a plain text of some length";
  stream.Seek(5);
  // A stringstream keeps its write position apart from its read position, so the base is set to 5
  // as well.
  base->seekp(5);
  // Write enciphers the caller's buffer in place. That is why text now equals the bytes in the
  // base, and why the plain words are spelled out again for the last check.
  stream.Write(text.data(), text.size());
  EXPECT_EQ(base->str().substr(5, text.size()), text);
  EXPECT_EQ(Read(stream, 5, text.size()), "a plain text of some length");
}

class BundlesTest : public testing::Test {
 protected:
  // The members are built before this body runs. The password has to match the default key of
  // Install, or the installed bundles can't be opened.
  BundlesTest() {
    VekApp::Instance().GetAppSettingData().data_download_mode = AppSettingData::DATA_DOWNLOAD_MODE::FULL;
    ABMgr::AssetBundlePassword = "key";
  }

  // A bundle with one text.
  std::string Install(const std::string& name, const std::string& key = "key") {
    // With two strings the second is the key; with three they are the asset and its bytes.
    return Install(name, name + ".txt", name, key);
  }
  std::string Install(const std::string& name, const std::string& asset, const std::string& bytes,
                      const std::string& key = "key") {
    const std::string path = VekPath::GetABDataPath(name);
    const std::string bundle = builder::PackBundle({{VekPath::GetABResourcesPath(asset), bytes}});
    // The file's name goes into the enciphering together with the key, so a bundle copied to
    // another name would not decipher.
    platform::Storage::WriteFile(path, builder::Encipher(bundle, key, VekPath::GetFileName(path)));
    return path;
  }
  // The manager is updated by hand after each frame of the app; loading advances here, so a test
  // that doesn't step sees no bundle open.
  void Step(int frames) {
    for (int i = 0; i < frames; ++i) {
      app.Step();
      bundles.Update();
    }
  }
  static bool IsOpen(const ABMgr::HandlePtr& handle) { return handle->GetAssetBundle() != nullptr; }

  App app;
  ABMgr& bundles = ABMgr::Instance();
};

TEST_F(BundlesTest, OpenWhileAnyCategoryClaimsThem) {
  const std::string path = Install("lamp");
  const auto shop = bundles.LoadABFile_Async(path, "shop");
  std::string windows_path = VekPath::toProjFilePath(path);
  std::replace(windows_path.begin(), windows_path.end(), '/', '\\');
  // The same file in another spelling, relative and with backslashes, must give the same handle
  // and add a second claim to it.
  EXPECT_EQ(bundles.LoadABFile_Async(windows_path, "shop"), shop);
  const auto home = bundles.LoadABFile_Async(path, "home");
  EXPECT_NE(home, shop);
  // Another category has a handle of its own and leaves this count at 2.
  EXPECT_EQ(shop->GetCnt(), 2);
  Step(1);
  // One frame is too few and three are enough; other tests step three for the same reason.
  EXPECT_FALSE(shop->IsLoadEnd());
  Step(2);
  ASSERT_TRUE(shop->IsLoadEnd());
  EXPECT_EQ(shop->LoadAsset<TextFile>("lamp.txt")->text, "lamp");
  EXPECT_EQ(shop->LoadAsset<TextFile>("chair.txt"), nullptr);

  bundles.UnloadCategory_Force("home");
  EXPECT_EQ(bundles.GetFindHandle(path, "home"), nullptr);
  home->Unload();  // once too often: the other's claims stay
  // Gives back one of the two claims, so the bundle stays open until the second call.
  bundles.Unload_Category("shop");
  EXPECT_TRUE(IsOpen(shop));
  EXPECT_EQ(bundles.GetFindHandle(path, "shop"), shop);
  bundles.Unload_Category("shop");
  EXPECT_FALSE(IsOpen(shop));
  EXPECT_EQ(bundles.GetFindHandle(path, "shop"), nullptr);
  EXPECT_TRUE(bundles.IsLoadEnd_All());

  const auto again = bundles.LoadABFile_Async(path, "shop");
  EXPECT_NE(again, shop);
  // The handle is still waiting to be loaded; the steps that follow must not bring it back.
  bundles.UnloadAll_Force();  // before it has begun to load
  Step(3);
  EXPECT_EQ(bundles.GetFindHandle(path, "shop"), nullptr);
}

TEST_F(BundlesTest, OlderManagersOpenFilesInClearAndKeepWhatWasLoaded) {
  const std::string path = VekPath::GetABDataPath("lamp");
  // Written without Encipher, since this manager reads plain files. The asset is stored as
  // "lamp.txt" and later found as "lamp".
  platform::Storage::WriteFile(path, builder::PackBundle({{"lamp.txt", "lamp"}}));
  ABMgr_old& older = ABMgr_old::Instance();
  const auto handle = older.LoadABFile_Async(path);
  // The path is compared without regard to case, and this call counts as a second claim, so two
  // unloads are needed below.
  EXPECT_EQ(older.LoadABFile_Async(boost::to_upper_copy(path)), handle);
  const TaskHandle loading = CoroutineHandler::StartStaticCoroutine(handle->WaitLoad());
  Step(3);
  EXPECT_FALSE(loading.IsRunning());
  const auto text = handle->LoadAsset<TextFile>("lamp");
  ASSERT_NE(text, nullptr);
  handle->Unload();
  EXPECT_NE(handle->LoadAsset<TextFile>("lamp"), nullptr);
  handle->Unload();
  EXPECT_EQ(handle->LoadAsset<TextFile>("lamp", text), text);  // the fallback
  EXPECT_EQ(older.GetFindHandle(path), nullptr);

  HandleManager& kept = HandleManager::Instance();
  for (const char* key : {"shop/a", "shop/b", "home/a"}) kept.AddHandle(key, text);
  kept.AddHandleList("home/b", {text, text});
  // Counted with five references held by the manager: one each for the three keys and two in the
  // list. Releasing "shop/" drops two and "home/b" two more, which makes 4; "home/a" keeps its
  // own.
  const long holders = text.use_count();
  kept.Relese_PrefixSearch("shop/");
  kept.Relese("home/b");
  EXPECT_EQ(text.use_count(), holders - 4);
  EXPECT_TRUE(kept.Exists("home/a"));
  EXPECT_FALSE(kept.Exists("shop/a") || kept.Exists("home/b"));
}

// Closing a window, or the way to the title, must not leave others waiting, nor take their bundles along.
TEST_F(BundlesTest, EachGivesBackItsOwnClaimAndNobodyWaitsForEver) {
  const std::string path = Install("lamp");
  // Held by pointer so that it can be given back while the second claim on the same file lives on,
  // before loading has begun.
  auto first = std::make_unique<ABMgr::Claim>(path);
  const ABMgr::Claim second(path);
  const auto wait = [&second] { return CoroutineHandler::StartStaticCoroutine(second->WaitLoad()); };
  first.reset();
  const TaskHandle loading = wait();
  Step(3);
  EXPECT_TRUE(loading.IsCompleted());
  EXPECT_TRUE(second->LoadAsset<TextFile>("lamp.txt"));

  const ABMgr::Claim third(Install("chair"));
  const TaskHandle in_vain = CoroutineHandler::StartStaticCoroutine(third->WaitLoad());
  EXPECT_TRUE(in_vain.IsRunning());
  // Closes the bundle under a coroutine that is still waiting for it; the wait must end rather
  // than hang.
  bundles.UnloadAll_Force();
  Step(2);
  EXPECT_TRUE(in_vain.IsCompleted());
  // Nobody misses what he has given back.
  EXPECT_FALSE(third->LoadAsset<TextFile>("chair.txt", nullptr, true));
  EXPECT_FALSE(VekApp::Instance().GetErrorDialog().IsShowDialog());
}

TEST_F(BundlesTest, IconsKeepNoFileOpen) {
  const auto open_files = [] {
    // Linux lists the open descriptors here. The listing holds one itself, but it does so in both
    // counts, so they can be compared.
    return std::distance(std::filesystem::directory_iterator("/proc/self/fd"), {});
  };
  const std::string name = "item_icon/" + Util::CreateItemIconName(1, 2);
  Install(name, name + ".png", Texture::White()->EncodePng());
  const auto before = open_files();
  const auto icon = CoroutineHandler::instance().StartTask(Util::LoadItemIcon_ABFile_Async(1, 2));
  Step(5);
  // The first test asks whether the task has finished, the second whether it found an icon.
  ASSERT_TRUE(icon.Result() && *icon.Result());
  EXPECT_EQ((*icon.Result())->texture->Width(), Texture::White()->Width());
  EXPECT_EQ(open_files(), before);
}

// The first icon's bundle has yet to be opened, the second's is open.
TEST_F(BundlesTest, AnImageKeepsTheIconThatWasAskedForLast) {
  const auto install = [this](int id) {
    const std::string name = "item_icon/" + Util::CreateItemIconName(1, id);
    return Install(name, name + ".png", Texture::White()->EncodePng());
  };
  install(2);
  const ABMgr::Claim opened(install(3));
  Step(5);
  Image& image = SceneObject::Create("Icon").Add<Image>();
  // Icon 2 is asked for first but has to wait for its file, while icon 3 is set at once from the
  // open bundle. When 2 arrives during the later steps, it must not replace 3.
  for (const int id : {2, 3})
    CoroutineHandler::StartStaticCoroutine(Util::SetItemIconImageAssetBundle(image, 1, id));
  const std::shared_ptr<Sprite> asked_last = image.GetSprite();
  ASSERT_TRUE(asked_last);
  Step(5);
  EXPECT_EQ(image.GetSprite(), asked_last);
}

TEST_F(BundlesTest, FailuresEndEveryWait) {
  app.ExpectError("can't be read as a bundle");
  app.ExpectError("File Not Found :");
  app.ExpectError("アセットバンドルデータなし");
  const auto missing = bundles.LoadABFile_Async(VekPath::GetABDataPath("nothing"), "shop", true);
  // A file that isn't there fails at once, without a frame passing.
  EXPECT_TRUE(missing->IsLoadEnd());
  // Enciphered with a key other than the manager's, it deciphers to bytes that are no bundle, so
  // this failure shows up while loading.
  const auto foreign = bundles.LoadABFile_Async(Install("foreign", "another key"), "shop");
  Step(3);
  EXPECT_TRUE(bundles.IsLoadEnd_Category("shop"));
  for (const auto& handle : {missing, foreign}) {
    EXPECT_FALSE(IsOpen(handle));
    EXPECT_EQ(handle->LoadAsset<TextFile>(""), nullptr);
    EXPECT_EQ(handle->LoadAsset<TextFile>("a.txt"), nullptr);
  }
  EXPECT_FALSE(VekPath::ExistFile(VekPath::GetABDataPath("foreign")));  // to be fetched anew
  // It stays failed while it is claimed, whatever has been installed since.
  EXPECT_EQ(bundles.LoadABFile_Async(Install("nothing"), "shop"), missing);
  EXPECT_FALSE(IsOpen(missing));
  // Drops both claims on the failed handle, so the next request makes a new one and reads the file
  // installed above.
  missing->Unload_Force();
  const auto found = bundles.LoadABFile_Async(VekPath::GetABDataPath("nothing"), "shop");
  Step(3);
  EXPECT_TRUE(IsOpen(found));
}

}  // namespace
}  // namespace tovrik
