// The user's own profile: icon, honour and name.
#include "engine/core/Work.h"
#include "engine/input/Clipboard.h"
#include "engine/ui/Slider.h"
#include "engine/ui/UiDrawing.h"
#include "src/content/MDataMgr.h"
#include "src/content/SocialTables.h"
#include "src/core/AppSettingData.h"
#include "src/home/HomeMyProfile.h"
#include "src/home/HonorListDialogViewWithCanvas.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/net/UserIcon.h"
#include "src/net/UserProfile.h"
#include "src/net/VekWebApi.h"
#include "src/photo/AlbumScroller.h"
#include "src/photo/ClipIconDialogWithCanvas.h"
#include "tests/app/InSampleWorld.h"
#include "tests/app/SampleAlbum.h"

namespace tovrik {
namespace {

// The steps that the profile tests share: the way in that a user takes, a close that waits until
// the profile is gone, and a search for a photo in the album. Changes are made in the open profile
// and go to the server when it closes, so much of what is checked depends on whether CloseProfile
// has run.
class ProfileWalk : public InSampleWorld {
 protected:
  void TakePicture(const std::string& name) {
    app.Wait(0.6f);
    // Work in the background is finished first, and then a few frames bring its results to the
    // screen.
    FinishWork();
    app.Step(3);
    app.TakePicture(name);
  }
  void OpenProfile() {
    // The view behind the profile stays open when the profile closes, so the second time the first
    // tap is left out.
    if (!app.IsShown("Layer/HomeSNSView")) app.Tap("Layer/Safe/User");
    TapWhenSeen("HomeSNSView/Safe/Body/Header/User/Buttons/Profile");
    WaitToSee("MyProfile/Window");
  }
  void CloseProfile() {
    app.Tap("MyProfile/Window/Close");
    WaitFor("the profile to close", [&] { return !app.IsShown("MyProfile"); });
  }
  void GiveHonors() {
    // Gives the user three items of type 60, with the ids 1, 2 and 5, and waits for the request,
    // since the honour list is opened later.
    const auto request = VekWebApi::CreateAdd_Request(
        "debug/add_item",
        R"({"add_item_data":[{"item_type":60,"item_id":1,"num":1},{"item_type":60,"item_id":2,"num":1},)"
        R"({"item_type":60,"item_id":5,"num":1}]})");
    WaitFor("the items", [&] { return request->IsCmp(); });
  }
  // Of the album.
  SceneObject& Cell(const std::string& key) const {
    const std::string list = "AlbumDialog/Window/Body/List";
    for (SceneObject& view : app.Object(list + "/Viewport/Content").Children()) {
      const Ref<Scroller::ViewData> data = view.Get<Scroller::ViewData>();
      const auto row =
          data && view.IsActive() ? app.Get<AlbumScroller>(list).GetScrollerData(data->index) : nullptr;
      if (row && row->key == key) return view;
    }
    throw std::runtime_error("no cell shows " + key);
  }
  static int Honor() { return UserData::Instance().IDataMgr().IUser().honor_id; }

  // Added anew for each test, before its body runs, so the album has a photo when it is first
  // opened.
  const std::string photo = SampleAlbum::Add({2024, 5, 3, 12});
};

TEST_F(ProfileWalk, GetsAnIconOutOfAPhotoAndAnHonour) {
  Open("Home");
  TakePicture("profile-home");
  GiveHonors();
  OpenProfile();
  TakePicture("profile");
  app.Tap("MyProfile/Window/Icon");
  app.Wait(0.5f);
  TakePicture("profile-album");
  SceneObject& photo_cell = Cell(photo);
  app.Tap(photo_cell);
  app.Wait(0.5f);
  app.Back();  // back to the album
  app.Wait(0.5f);
  EXPECT_FALSE(app.IsShown("ClipIconDialogWithCanvas"));
  app.Tap(photo_cell);
  app.Wait(0.5f);
  TakePicture("profile-clip");
  app.Pinch("ClipIconDialogWithCanvas/Safe/Photo", 100, 300);
  app.Drag("ClipIconDialogWithCanvas/Safe/Photo", {120, -160});
  TakePicture("profile-clip-moved");
  app.Tap("ClipIconDialogWithCanvas/Safe/Buttons/OK");
  app.Wait(0.5f);
  EXPECT_FALSE(app.IsShown("AlbumDialog"));
  // The icon is a file on the device as soon as the clip is confirmed, with the profile still
  // open.
  EXPECT_TRUE(VekPath::FileExists(UserIcon::GetUserIconPath()));

  app.Tap("MyProfile/Window/Honor");
  TakePicture("profile-honours");
  app.Tap("HonorListDialogViewWithCanvas/Window/List/Viewport/Content/obj2");
  TakePicture("profile-changed");
  // Stands for typing a name and confirming it.
  app.Get<HomeMyProfile>("MyProfile").OnDecide("Mira");
  TapWhenSeen("DoneDialog/Window/Close");
  app.Wait(0.5f);
  EXPECT_EQ(Honor(), 2) << "the server doesn't know it yet";
  app.Tap("MyProfile/Window/BlockList");
  TakePicture("profile-blocked");
  app.Tap("BlockUserList/Window/Close");
  app.Wait(0.5f);
  // Closing sends the changes. Until the server has taken them they are kept in a file, which must
  // then be gone.
  CloseProfile();
  TakePicture("profile-home-changed");
  EXPECT_FALSE(VekPath::FileExists(UserProfile::GetProfileDataFilePath())) << "the server has it";

  // Unchanged, nothing is sent.
  OpenProfile();
  // Opening may ask the server for something, so the counts are cleared after it. What is counted
  // from here on comes from closing.
  server.GetFaults().Forget();
  CloseProfile();
  EXPECT_TRUE(server.GetFaults().Counts().empty());
}

TEST_F(ProfileWalk, KeepsWhatTheServerDidNotTake) {
  Open("Home");
  OpenProfile();
  UserProfile::SetHonorId(4);  // not the user's
  app.Tap("MyProfile/Window/Icon");
  app.Wait(0.5f);
  app.Tap(Cell("リセット"));
  app.Wait(0.5f);
  // Four requests in a row are refused, so that repeating one at once doesn't get it through.
  server.GetFaults().Add({{"path", "/api/user/profile_change"}, {"status", 500}, {"times", 4}});
  app.Tap("MyProfile/Window/Close");
  WaitToSee("ErrorDialogCanvas/Window/Buttons/Button2");
  // The file must outlive the failure, as it is what the change can be sent from later.
  EXPECT_TRUE(VekPath::FileExists(UserProfile::GetProfileDataFilePath()));
  app.Tap("ErrorDialogCanvas/Window/Buttons/Button2");
  WaitToSee("DoneDialog/Window");
  TakePicture("profile-refused");
  EXPECT_EQ(app.TextOf("DoneDialog/Window/Text"), "現在利用できません。");
  app.Tap("DoneDialog/Window/Close");
  WaitFor("the profile to close", [&] { return !app.IsShown("MyProfile"); });
  // The user's data keeps the honour the server knows, while the file keeps the one that was
  // wished for.
  EXPECT_EQ(Honor(), 0);
  EXPECT_EQ(UserProfile::ReadUserProfile()._honorId, 4) << "the next start tries again";
}

// Writes down what the profile tells its host, in order, so that one string shows both what was
// told and how often.
struct ProfileHost : HomeMyProfile::IHomeMyProfile {
  void Close(bool is_changed) override { log += is_changed ? "changed " : "unchanged "; }
  void OnBlockCallback(const AppSNS::AppSNSUser& user, bool is_start_block) override {
    log += (is_start_block ? "block " : "unblock ") + user.name + " ";
  }
  std::string log;
};

TEST_F(ProfileWalk, ChangesTheNameAndTellsItsHost) {
  Open("Home");
  IDataMgr& own = UserData::Instance().IDataMgr();
  // The last level of the table has no next one, so the experience needed shows as dashes and the
  // gauge is full.
  own.IUser().lv = MDataMgr::Instance().GetMUserLvExpHolder().GetList().back()->lv;
  // Blocks someone in the app's data, so that the list further down has a row to release.
  own.IAppSNSBlockMgr().SetBlockStatus({.user_id = 8, .name = "hanako"}, true);
  // The profile gets a reference to the host, so it has to be closed before this goes out of
  // scope.
  ProfileHost host;
  HomeMyProfile& profile = HomeMyProfile::Open(host);
  WaitToSee("MyProfile/Window");
  EXPECT_TRUE(app.TextOf("MyProfile/Window/Level/Exp").ends_with("/---")) << "there is no higher level";
  EXPECT_EQ(profile._expGage->Value(), 1);

  const std::string name = app.TextOf("MyProfile/Window/Name/Text");
  // A name of nothing but a space is refused: the old name stays, and closing then counts as
  // unchanged.
  profile.OnDecide(" ");
  WaitToSee("ErrorDialogCanvas/Window");
  EXPECT_NE(app.TextOf("ErrorDialogCanvas/Window").find("この名前は使用できません"), std::string::npos);
  app.Tap("ErrorDialogCanvas/Window/Buttons/Button1");
  app.Wait(0.5f);
  EXPECT_EQ(app.TextOf("MyProfile/Window/Name/Text"), name);
  app.Back();
  WaitFor("the end", [&] { return !app.IsShown("MyProfile"); });
  EXPECT_EQ(host.log, "unchanged ");

  HomeMyProfile::Open(host);
  app.Wait(0.5f);
  // The reference comes from the first Open, so closing may hide the profile but must not destroy
  // it.
  profile.OnDecide("Mira");
  WaitToSee("DoneDialog/Window");
  app.Tap("DoneDialog/Window/Close");
  EXPECT_EQ(app.TextOf("MyProfile/Window/Name/Text"), "Mira");

  const auto opacity = [&] { return app.Get<GroupAlpha>("MyProfile/Window/Id/Copied")._alpha; };
  // The note must be fully visible after 0.4 seconds and gone 2 seconds later. The second round
  // shows that it can come back.
  for (int time = 0; time < 2; ++time) {
    app.Tap("MyProfile/Window/Id/Copy");
    app.Wait(0.4f);
    EXPECT_EQ(opacity(), 1);
    if (time == 0) TakePicture("profile-copied");
    app.Wait(2);
    EXPECT_EQ(opacity(), 0);
  }
  EXPECT_EQ(Clipboard::Text(), std::to_string(own.IUser().user_id));

  app.Tap("MyProfile/Window/BlockList");
  app.Wait(0.5f);
  app.Tap("BlockUserList/Window/List/Viewport/Content/obj1/Button");
  WaitFor("the end of the block", [&] { return host.log.ends_with("unblock hanako "); });
  app.Tap("BlockUserList/Window/Close");
  app.Wait(0.5f);
  app.Back();
  // A second Back follows without a wait, and still the host may hear of the closing just once.
  app.Back();
  WaitFor("the end", [&] { return !app.IsShown("MyProfile"); });
  EXPECT_EQ(host.log, "unchanged unblock hanako changed ");
}

TEST_F(ProfileWalk, FitsGermanOnATablet) {
  Open("Home");
  VekApp::Instance().GetAppSettingData().localization_type = static_cast<int>(LocalizationType::De);
  // A screen of 3 to 4, much wider for its height than a phone's.
  Renderer::SetScreenSize(1536, 2048);
  GiveHonors();
  UserData::Instance().IDataMgr().IUser().honor_id = 5;
  OpenProfile();
  TakePicture("profile-german");
  app.Tap("MyProfile/Window/Honor");
  TakePicture("profile-german-honours");
}

// The part that becomes the icon: left, bottom, width and height.
TEST(IconClip, StaysInsideThePhoto) {
  // Without zoom the part is a square of half the shorter side, in the middle: of 2000 by 1000
  // that is 500 by 500, or 0.25 of the width and 0.5 of the height. A zoom of -5 makes it no
  // larger, and 9 stops at a third, 333 pixels. Panning by 9 stops at the left and bottom edges,
  // and by -9 at 0.75 and 0.5, where the part ends at exactly 1.
  const struct {
    Vec2 photo, frame;
    float zoom;
    Vec2 pan;
    std::array<float, 4> part;
  } cases[] = {{{2000, 1000}, {400, 400}, 0, {0, 0}, {0.375f, 0.25f, 0.25f, 0.5f}},
               {{1000, 2000}, {400, 400}, 0, {0, 0}, {0.25f, 0.375f, 0.5f, 0.25f}},
               {{1000, 1000}, {400, 800}, -5, {0, 0}, {0.25f, 0.25f, 0.5f, 0.5f}},
               {{2000, 1000}, {400, 400}, 9, {0, 0}, {0.41667f, 0.33333f, 0.16667f, 0.33333f}},
               {{2000, 1000}, {400, 400}, 0, {9, 9}, {0, 0, 0.25f, 0.5f}},
               {{2000, 1000}, {400, 400}, 0, {-9, -9}, {0.75f, 0.5f, 0.25f, 0.5f}}};
  for (const auto& [photo, frame, zoom, pan, part] : cases) {
    IconClip clip;
    clip.Init(photo, frame);
    // Zoom comes before pan, as the size of the part decides how far it can move.
    clip.Scaling(zoom);
    clip.Pan(pan);
    const auto found = clip.Clip();
    const std::array<float, 4> values = {found.LeftTexCoord, found.BottomTexCoord, found.TexCoordWidth,
                                         found.TexCoordHeight};
    for (size_t i = 0; i < values.size(); ++i)
      EXPECT_NEAR(values[i], part[i], 0.0001f) << photo.x << " " << zoom << " " << i;
  }
}

}  // namespace
}  // namespace tovrik
