/*
 * Checks how the app deals with a device that answers late, refuses or fails: push tokens, the
 * camera permission, the gallery, web pages, analytics and crash reports. The fixture builds a
 * device, an engine and a page to run tasks on. A test sets the platform's answer, starts the
 * request, steps the engine where the answer needs time, and looks at what came back. Platform
 * settings are shared static state, so the tests reset the activity, the analytics check and PATH
 * themselves.
 */
#include "engine/core/ComponentType.h"
#include "platform/ActivityBridge.h"
#include "platform/Analytics.h"
#include "platform/Desktop.h"
#include "src/core/AnalyticsLib.h"
#include "src/core/DeviceGalleryWrapper.h"
#include "src/core/PushNotification.h"
#include "src/core/RequestPermissionByCameraDevice.h"
#include "tests/app/FreshDevice.h"

#include <gtest/gtest.h>

#include <csignal>
#include <thread>

namespace tovrik {
namespace {

using platform::Permission;
using platform::Permissions;

struct Page : Component {
  ENGINE_DESCRIBE(Page, Component)
};
ENGINE_COMPONENT(Page)

class DeviceTest : public testing::Test {
 protected:
  FreshDevice device;
  Engine engine;
  Page& page = SceneObject::Create("Page").Add<Page>();
};

// A phone whose user takes a while to answer.
struct SlowPhone : platform::ProjectZRActivity {
  bool IsWaitRequestFCMPermission() override { return is_asking; }
  void StartGetFCMTokenProcess() override {
    if (is_broken) throw std::runtime_error("no such service");
    is_started = true;
  }
  std::string GetFCMToken() override {
    return is_broken ? throw std::runtime_error("no such service") : "token";
  }
  bool is_asking = true, is_started = false, is_broken = false;
};

TEST_F(DeviceTest, PushTokenWaitsForTheUser) {
  auto owned = std::make_unique<SlowPhone>();
  // Taken before the move: SetInstance() gets the owner, but the object keeps its address, so the
  // test can go on changing the phone's answers.
  SlowPhone& phone = *owned;
  platform::ProjectZRActivity::SetInstance(std::move(owned));
  const auto step = [this] {
    for (int frame = 0; frame < 7; ++frame) engine.Step();
  };
  PushNotification push;
  push.StartGetToken(page);
  step();
  EXPECT_TRUE(push.IsWaitGetToken());
  EXPECT_FALSE(phone.is_started);
  phone.is_asking = false;
  step();
  EXPECT_FALSE(push.IsWaitGetToken());
  EXPECT_EQ(PushNotification::GetDeviceToken(), "token");

  // From here both calls to the phone throw. The wait must end all the same, and the earlier
  // "token" must give way to an empty one.
  phone.is_broken = true;
  push.StartGetToken(page);
  step();
  EXPECT_FALSE(push.IsWaitGetToken());
  EXPECT_EQ(PushNotification::GetDeviceToken(), "");
  platform::ProjectZRActivity::SetInstance(nullptr);
  EXPECT_EQ(PushNotification::GetDeviceToken().size(), 36u);
}

TEST_F(DeviceTest, CameraIsAskedForOnce) {
  Permissions::SetNextAnswer(Permission::Denied);
  std::vector<bool> answers;
  const auto note = [&](bool is_granted) { answers.push_back(is_granted); };
  page.StartTask(RequestPermissionByCameraDevice::RequestPermission(note));
  EXPECT_TRUE(answers.empty());
  // The refusal needs time: nothing at StartTask(), then one false after a step of 3.1 seconds. A
  // permission that is already granted, as below, is answered within StartTask() itself.
  engine.Step(3.1f);
  EXPECT_EQ(answers, std::vector{false});
  Permissions::Set(Permissions::CAMERA, Permission::Granted);
  page.StartTask(RequestPermissionByCameraDevice::RequestPermission(note));
  EXPECT_EQ(answers, (std::vector{false, true}));

  // Other systems wait for the user, or have nothing to ask.
  Permissions::Set(Permissions::CAMERA, Permission::ShouldAsk);
  Permissions::SetNextAnswer(Permission::ShouldAsk);  // none yet
  page.StartTask(RequestPermissionByCameraDevice::RequestIOS(note));
  // Even ten seconds bring no answer here, so the count stays at 2. The change to Denied ends the
  // wait in the next step.
  engine.Step(10);
  EXPECT_EQ(answers.size(), 2u);
  Permissions::Set(Permissions::CAMERA, Permission::Denied);
  engine.Step();
  page.StartTask(RequestPermissionByCameraDevice::RequestOther(note));
  EXPECT_EQ(answers, (std::vector{false, true, false, true}));

  const FullDisk full;
  Permissions::Set(Permissions::CAMERA, Permission::Granted);
  EXPECT_TRUE(RequestPermissionByCameraDevice::CheckPermission()) << "it lasts for this run";
}

TEST_F(DeviceTest, GalleryKeepsEveryPictureThatTheUserAllows) {
  std::vector<std::string> saved;
  const auto note = [&](bool is_success, const std::string& path) {
    saved.push_back(is_success ? path : "no");
  };
  // The folders in the name are dropped, so this lands in the album as "a.png". The next picture
  // asks for the same name and becomes "a (1).png" instead of replacing it.
  DeviceGalleryWrapper::SaveImageToGallery("first", "../../a.png", note);
  DeviceGalleryWrapper::SaveImageToGallery("second", "a.png", note);
  const std::string album = device.folder / "Pictures/Tovrik";
  EXPECT_EQ(saved, (std::vector{album + "/a.png", album + "/a (1).png"}));
  EXPECT_EQ(platform::Storage::ReadFile(saved[0]), "first");
  // The result tells about the permission and the callback about the file, so a missing video
  // gives Granted and yet "no".
  EXPECT_EQ(DeviceGalleryWrapper::SaveVideoFileToGallery("/no/such/file", "b.mp4", note),
            Permission::Granted);
  EXPECT_EQ(saved.back(), "no");

  Permissions::Set(Permissions::WRITE_GALLERY, Permission::Denied);
  EXPECT_EQ(DeviceGalleryWrapper::SaveImageToGallery("third", "c.png", note), Permission::Denied);
  EXPECT_EQ(saved.back(), "no");
  EXPECT_FALSE(std::filesystem::exists(album + "/c.png"));

  Permissions::Set(Permissions::WRITE_GALLERY, Permission::Granted);
  const std::filesystem::path unreadable = device.folder / "unreadable";
  // A link to itself can't be resolved, so nothing can be created below it. Unlike missing access
  // rights, this stops root too.
  std::filesystem::create_symlink(unreadable, unreadable);
  platform::DeviceGallery::SetPicturesFolder(unreadable);
  DeviceGalleryWrapper::SaveImageToGallery("fourth", "d.png", note);
  EXPECT_EQ(saved.size(), 5u);
  EXPECT_EQ(saved.back(), "no");
}

TEST_F(DeviceTest, TellsWhenThereIsNoBrowser) {
  // Copied, because setenv() may invalidate the pointer that getenv() returned.
  const std::string programs = std::getenv("PATH");
  const auto is_opened = [&](const char* opener) {
    const std::filesystem::path program = device.folder / "programs/xdg-open";
    const std::filesystem::path opened = program.string() + ".opened";
    std::filesystem::remove(program);
    if (*opener != '\0') {
      platform::Storage::WriteFile(program, opener);
      std::filesystem::permissions(program, std::filesystem::perms::owner_all);
    }
    ::setenv("PATH", program.parent_path().c_str(), 1);
    // The loop below ends when the failure is reported, or 20 frames after the marker file
    // appears. Until then the frame count grows by 0, so a slow start of the script costs nothing.
    // The marker isn't removed between openers, so the one that writes it has to come last.
    bool has_failed = false;
    platform::Desktop::OpenWebPage("https://site.example/?a=1&b=$(c)", [&] { has_failed = true; });
    // Some frames longer than the program needs, which may be late.
    for (int frames = 0; frames < 20 && !has_failed; frames += std::filesystem::exists(opened)) {
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
      engine.Step();
    }
    ::setenv("PATH", programs.c_str(), 1);
    return !has_failed;
  };
  EXPECT_FALSE(is_opened(""));
  EXPECT_FALSE(is_opened("#!/bin/sh\nexit 3\n"));
  // The script writes its marker only if the address arrives as a single argument with & and $(c)
  // untouched. Otherwise test fails, and the script with it.
  EXPECT_TRUE(
      is_opened("#!/bin/sh\ntest \"$1\" = 'https://site.example/?a=1&b=$(c)' && echo >\"$0.opened\"\n"));
}

TEST_F(DeviceTest, AnalyticsStartOnTheMainThread) {
  // The answer comes from another thread, which has ended when the check returns. Reporting must
  // still be off after Init() and start in the next engine step.
  platform::Analytics::SetCheck(
      [](platform::Analytics::Answer answer) { std::thread(answer, "Available").join(); });
  platform::Analytics::SetCrashReporting(false);
  AnalyticsLib::Init();
  EXPECT_FALSE(platform::Analytics::IsCrashReporting());
  engine.Step();
  EXPECT_TRUE(platform::Analytics::IsCrashReporting());
  platform::Analytics::SetCrashReporting(false);
  platform::Analytics::SetCheck(nullptr);
}

TEST_F(DeviceTest, ACrashLeavesItsCalls) {
  const auto crash = [] {
    platform::Analytics::SetCrashReporting(true);
    std::abort();
  };
  // The statement runs and dies in a child process. Its SetCrashReporting(true) doesn't reach this
  // process, but the report does, through the file.
  EXPECT_EXIT(crash(), testing::KilledBySignal(SIGABRT), "");
  const auto report = platform::Storage::ReadFile(platform::Analytics::CrashReportPath());
  ASSERT_TRUE(report);
  EXPECT_GT(std::count(report->begin(), report->end(), '\n'), 3);
}

}  // namespace
}  // namespace tovrik
