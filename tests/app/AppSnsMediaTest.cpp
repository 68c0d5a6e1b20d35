// Pictures and movies of the social network: what is loaded, kept and thrown away.
#include "src/core/CoroutineHandler.h"
#include "src/core/util/TimeUtil.h"
#include "src/social/AppSNSCache.h"
#include "src/social/CacheTrim.h"
#include "src/social/uncalled/ImageMgr.h"
#include "tests/app/Process.h"
#include "tests/app/SocialStage.h"

#include <httplib.h>

#include <random>

namespace tovrik {
namespace {

using namespace AppSNS;
namespace fs = std::filesystem;
using namespace std::chrono_literals;

// Counts how often the manager reports that its loading has ended.
class Owner : public AppSNSResourceManager::IAppSNSResourceManager {
 public:
  void OnCallbackLoadEndResource() override { ++told; }
  int told = 0;
};

class AppSnsMedia : public SocialStage {
 protected:
  // Loading moves on only when the manager is updated, so the wait has to do that itself on each
  // round.
  void Load() {
    WaitFor("the media", [&] {
      media.Update();
      return media.IsEndLoadResource();
    });
  }
  static AppSNSData PostOf(int64_t man_id) {
    AppSNSData post;
    post.man_id = man_id;
    // The addresses are built on this prefix: post 5 has "5/m", and its movie is "5/m3.mp4".
    post.file_path_prefix = std::to_string(man_id) + "/m";
    return post;
  }
  static void SetAge(const std::string& path, std::chrono::hours age) {
    // The age is counted from the app's clock, which runs ahead of the system's; the file's own
    // time of writing would be hours off. The file system has its own clock type, hence the
    // conversion.
    fs::last_write_time(path, std::chrono::file_clock::from_sys(platform::DeviceClock::Now() - age));
  }

  // Declared before the manager, so that it still exists while the manager is being destroyed.
  Owner owner;
  AppSNSResourceManager media;
};

TEST_F(AppSnsMedia, ComeOnceAndStayOnTheDevice) {
  OpenStage();
  media.Setup(owner);
  const AppSNSData post = PostOf(5);
  // The three requests come before the first is answered and must share one download and one
  // callback.
  for (int i = 0; i < 3; ++i) EXPECT_FALSE(media.GetThumbnailSpriteAndRequestLoad(post));
  Load();
  EXPECT_TRUE(media.GetThumbnailSpriteAndRequestLoad(post));
  EXPECT_EQ(downloads, 1);
  EXPECT_EQ(owner.told, 1);

  // From the device, unless it is damaged there.
  const std::string path = AppSNSCache::GetCacheFilePath(5, post.ThumbnailURL());
  // This drops the picture from memory only, so the next request finds the file and downloads
  // nothing.
  media.ReleaseSprite(path);
  media.AddAppSNSThumbnailSpriteRequest(post);
  Load();
  EXPECT_TRUE(media.GetImage(path));
  EXPECT_EQ(downloads, 1);
  media.ReleaseSprite(path);
  platform::Storage::WriteFile(path, "no picture");
  // A damaged file costs one request: this one fails and deletes it, and the next one downloads it
  // anew.
  media.AddAppSNSThumbnailSpriteRequest(post);
  Load();
  EXPECT_FALSE(fs::exists(path));
  media.ReleaseSprite(path);
  media.AddAppSNSThumbnailSpriteRequest(post);
  Load();
  EXPECT_TRUE(media.GetImage(path));
  EXPECT_EQ(downloads, 2);

  // A picture of the user's own, seen where it lies, is never deleted.
  const std::string own = VekPath::GetDataPath("own.png");
  platform::Storage::WriteFile(own, "can't be read now");
  // Address and path are the same here, which marks a file that isn't a copy from the server. It
  // stays even though it can't be read.
  media.AddImageRequest(own, own);
  Load();
  EXPECT_FALSE(media.GetImage(own));
  EXPECT_TRUE(fs::exists(own));

  media.AddAppSNSMovieRequest(post);
  Load();
  EXPECT_TRUE(fs::exists(AppSNSCache::GetCacheFilePath(5, "5/m3.mp4")));
}

TEST_F(AppSnsMedia, FollowTheUsersIcons) {
  OpenStage();
  media.Setup(owner);
  EXPECT_FALSE(media.GetUserIconSpriteAndRequestLoad(404));
  Load();
  // Asking again after a failure starts no new load. Otherwise a user without an icon would be
  // asked for on every frame.
  EXPECT_FALSE(media.GetUserIconSpriteAndRequestLoad(404));
  EXPECT_TRUE(media.IsEndLoadResource()) << "it was asked once";
  EXPECT_EQ(media.GetShownUserIcon(404), UserIcon::GetDefaultUserIconSprite());

  media.GetUserIconSpriteAndRequestLoad(7);
  Load();
  ASSERT_TRUE(media.GetUserIconSpriteAndRequestLoad(7));
  const std::string path = AppSNSCache::GetUserIconCacheFilePath(7);
  // The server's dates are those of Japan, wherever the device is.
  platform::DeviceClock::Set(platform::DeviceClock::Now(), -5h);
  const JapanTime now = TimeUtil::GetServerTime();
  SetAge(path, 2h);
  // The file is two hours old. An icon set three hours ago is already in it, so it stays; one set
  // an hour ago is newer, so the file goes. With the device at -5 and Japan at +9, a mix-up of
  // zones would be 14 hours off and turn one of the two answers round.
  media.DeleteUserIconCache(7, now - 3h);
  EXPECT_TRUE(media.GetUserIconSpriteAndRequestLoad(7));
  media.DeleteUserIconCache(7, now - 1h);
  EXPECT_FALSE(fs::exists(path));
  // The picture has gone from memory as well, and this call asks for the new one.
  EXPECT_FALSE(media.GetUserIconSpriteAndRequestLoad(7));
  Load();
  EXPECT_TRUE(media.GetUserIconSpriteAndRequestLoad(7));
}

TEST_F(AppSnsMedia, AreTrimmed) {
  OpenStage();
  const std::string folder = AppSNSCache::GetCacheDirectoryPath();
  const auto count = [&] { return std::distance(fs::directory_iterator(folder), fs::directory_iterator()); };
  // File 0 is empty, file 1 is 49 hours old and file 7 is a download under way; the other five are
  // ordinary.
  for (int i = 0; i < 8; ++i) {
    const std::string path = AppSNSCache::GetCacheFilePath(i, i == 7 ? "9.part" : "9");
    platform::Storage::WriteFile(path, i == 0 ? "" : "x");
    SetAge(path, i == 1 ? 49h : 0h);
  }
  bool is_stopped = true;
  // The trim watches the flag while it runs, so the flag must outlive it. A limit of 8 is never
  // exceeded here, which leaves only emptiness and age as reasons to delete.
  CoroutineHandler::StartStaticCoroutine(TrimCache(folder, is_stopped, 8));
  app.Step(20);
  EXPECT_EQ(count(), 8);
  is_stopped = false;
  app.Step(20);
  EXPECT_EQ(count(), 6) << "an empty and an old one go";
  // Now the number alone decides: five of the six files have to go.
  CoroutineHandler::StartStaticCoroutine(TrimCache(folder, is_stopped, 1));
  app.Step(20);
  EXPECT_EQ(count(), 1);
  EXPECT_TRUE(fs::exists(AppSNSCache::GetCacheFilePath(7, "9.part"))) << "it is still being written";
}

TEST_F(AppSnsMedia, AreKeptByAnImageManager) {
  OpenStage();
  const auto images = std::make_shared<UtilResource::ImageMgr>(std::make_shared<LibCurl::CurlConnection>());
  const auto load = [&] {
    int updates = 0;
    WaitFor("the pictures", [&] {
      updates += images->Update();
      return images->IsLoadEnd();
    });
    // One more update after the end would add to the sum if a picture were reported late or twice.
    return updates + images->Update();
  };
  const std::string path = VekPath::GetDataPath("image"), missing = VekPath::GetDataPath("missing");
  images->AddRequest(AppSNSConstant::UrlPrefix + "/1/m1", path, true);
  EXPECT_EQ(load(), 0) << "it is to be read only";
  images->AddRequest(AppSNSConstant::UrlPrefix + "/1/m1", path, false);
  images->AddRequest(AppSNSConstant::UrlPrefix + "/nothing", missing, false);
  images->StartLoad();
  // Of the two requests only the one that brought a picture counts.
  EXPECT_EQ(load(), 1);
  EXPECT_TRUE(images->GetSprite(path));
  EXPECT_FALSE(fs::exists(missing));
  images->AddRequest(AppSNSConstant::UrlPrefix + "/1/m1", path, false);
  // The picture is still in memory, so there is nothing to wait for.
  EXPECT_TRUE(images->IsLoadEnd());
  images->RemoveSprite(path);
  EXPECT_FALSE(images->GetSprite(path));
}

// ---- Killed apps ------------------------------------------------------------------------------

constexpr int PICTURES = 90, LIMIT = 30;

std::string PictureOf(int number) {
  // Length and content both follow from the number: picture 0 is 20000 times '!', picture 89 is
  // 109000 times 'z'. So a file that is cut short, or holds another picture, is noticed.
  return std::string(static_cast<size_t>(20000 + number * 1000), static_cast<char>('!' + number));
}

// Runs in a process of its own until that is ended. The port is chosen by the system and told
// through the output.
void ServePictures() {
  httplib::Server server;
  server.Get(R"(/(\d+))", [](const httplib::Request& in, httplib::Response& out) {
    out.set_content(PictureOf(std::stoi(in.matches[1])), "image/jpeg");
  });
  std::cout << "port " << server.bind_to_any_port("127.0.0.1") << " " << std::endl;
  server.listen_after_bind();
}

// The least of an app that loading and trimming need: a driver for the frames and the flag the
// trim watches.
struct SmallApp {
  TaskHandle Trim() const {
    return CoroutineHandler::StartStaticCoroutine(
        TrimCache(AppSNSCache::GetCacheDirectoryPath(), is_stopped, LIMIT));
  }
  TestDriver app;
  bool is_stopped = false;
};

// Loads random pictures and trims the cache at the same time, without end; only a kill stops it.
// The seed makes the order of the pictures repeatable.
void FillAndTrim(const std::string& address, unsigned seed) {
  SmallApp small;
  using Loader = UtilResource::AppSNSResourceLoader;
  const auto loader = std::make_shared<Loader>(std::make_shared<LibCurl::CurlConnection>());
  std::mt19937 random(seed);
  for (TaskHandle trim;; small.app.Step()) {
    if (!trim.IsRunning()) {
      // The parent waits for this word before it counts the time to the kill, so it has to be
      // flushed at once.
      std::cout << "trims " << std::endl;
      trim = small.Trim();
    }
    const auto request = std::make_shared<Loader::LoadRequest>();
    const int number = static_cast<int>(random() % PICTURES);
    request->URL = address + std::to_string(number);
    request->CacheFullPath = AppSNSCache::GetCacheFilePath(number, "1");
    loader->AddRequest(request);
    loader->Update();
    // Finished requests are dropped, or the list would grow with each frame.
    loader->ClearALLEndLoadRequest();
  }
}

TEST(AppSnsCache, IsWholeAfterKills) {
  const FreshDevice device;
  Process server(ServePictures);
  const std::string port = server.Read(Process::LONG, " \n");
  // The server says "port 12345 " and a line end, 12 characters. Without the 5 in front and the 2
  // behind, 5 digits are left.
  const std::string address = "http://127.0.0.1:" + port.substr(5, port.size() - 7) + "/";
  size_t seen = 0;
  const auto look = [&] {
    size_t count = 0;
    // Before the first download there may be no folder; with an error code the loop is then simply
    // empty.
    std::error_code none_yet;
    for (const auto& file : fs::directory_iterator(AppSNSCache::GetCacheDirectoryPath(), none_yet)) {
      ++count;
      // A kill may leave an unfinished download behind, but only under this name. It counts for
      // the limit and isn't compared.
      if (file.path().extension().string().starts_with(".part")) continue;
      EXPECT_EQ(platform::Storage::ReadFile(file.path()),
                PictureOf(std::stoi(file.path().filename().string())));
      ++seen;
    }
    return count;
  };
  for (unsigned round = 0; round < 12; ++round) {
    Process app([&] { FillAndTrim(address, round); });
    const std::string start = app.Read(Process::LONG, "trims");
    ASSERT_NE(start.find("trims"), start.npos) << start;
    // These words never come, so this only lets time pass: from nothing in the first round to 0.33
    // seconds in the last. The kills thus fall on different moments of loading and trimming.
    app.Read(0.03 * round, "never said");
    app.Kill();
    look();
  }
  // Without this the test would also pass if nothing had ever been stored.
  EXPECT_GT(seen, 0u);
  // The last app only trims. What the killed ones left, unfinished downloads included, must then
  // be within the limit.
  Process next([&] {
    SmallApp small;
    const TaskHandle trim = small.Trim();
    while (trim.IsRunning()) small.app.Step();
  });
  next.Read(Process::LONG);
  EXPECT_LE(look(), static_cast<size_t>(LIMIT));
}

}  // namespace
}  // namespace tovrik
