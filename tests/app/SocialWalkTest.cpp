// Two users of one social network, each with the whole app, on a device that they take in turns.
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UiDrawing.h"
#include "engine/video/MovieWriter.h"
#include "src/core/AppSettingData.h"
#include "src/home/HomeWithSNS.h"
#include "src/net/UserData.h"
#include "src/photo/AlbumScroller.h"
#include "src/ui/MoviePlayerManager.h"
#include "tests/app/InSampleWorld.h"
#include "tests/app/SampleAlbum.h"
#include "tests/server/Device.h"

namespace tovrik {
namespace {

// The dialog's parts are found below this path, and its disappearance tells that the post has
// closed.
const std::string POST = "Layer/AppSNSDialogView2/Safe";
const std::string POST_CONTENT = POST + "/List/Viewport/Content";
const std::string FEED = "Layer/Safe/Content/Feed/List/AppSNSView/List/Viewport/Content";
const std::string PANEL = "Layer/HomeSNSView/Safe";
const std::string ALBUM = "AlbumDialog/Window/Body/List";
const std::string OK = "SimpleDialog/Window/Buttons/OK";

class SocialWalk : public InSampleWorld {
 protected:
  // What is needed to bring a user back to the device. Enter fills in all but the language.
  struct Person {
    LocalizationType language;
    std::string file;  // by which the device knows who uses it; "": nobody yet
    int user_id = 0;
    std::string unique_str;
  };

  void Enter(const char* name, Person& person) {
    // The first to enter takes over the user of the sample world, so the given name isn't used and
    // Anna's posts appear under "Tovrik". Everyone later comes in through the title page.
    if (!std::exchange(_is_in_use, true)) {
      Open("Home");
    } else {
      VekApp::Instance().LoadScene("Title");
      app.Wait(1);  // it may be the title that is left
      WaitForPage("Title");
      // Deleted while the title is shown, before the next user's file takes its place or a new
      // user begins.
      UserData::DeleteLocalUserFile();
      VekApp::Instance().GetAppSettingData().localization_type = static_cast<int>(person.language);
      if (person.file.empty()) {
        BeginAsNewUser();
        EnterName(name);
      } else {
        // The file has to be in place before Start is tapped, since it decides who logs in.
        platform::Storage::WriteFile(UserData::GetUserDataPath(), person.file);
        app.Tap("Root/Start");
      }
      WaitForPage("Home");
    }
    app.Wait(4);                                       // until the missions have been praised
    if (app.IsShown("NewsDialog/Window")) app.Back();  // it comes once to each user
    app.Wait(0.5f);
    const LocalUserData& user = UserData::Instance()._user_data;
    // Saved on every entry, so the next visit starts from the file as it is now.
    person = {person.language, *platform::Storage::ReadFile(UserData::GetUserDataPath()), user.user_id,
              user.unique_str};
  }
  // Somebody acts on another device, while the app is someone else's.
  server::Device OtherDeviceOf(const Person& person) {
    // Takes over the person's identity with both the string and the id. The check after the login
    // makes sure that the server knew the person and didn't create someone new.
    server::Device device;
    device._address = server.Address();
    device._device = person.unique_str;
    device._user_id = person.user_id;
    device.Login();
    EXPECT_EQ(device._user_id, person.user_id);
    return device;
  }
  void Tap(const std::string& path) {
    TapWhenSeen(path);
    app.Wait(0.5f);
  }
  void TakePicture(const std::string& name) {
    // Waits for the app's own loading to end, then a second longer for what still moves.
    WaitFor("the pictures", [&] { return !VekApp::Instance().IsLoading(); });
    app.Wait(1);
    app.TakePicture("social-" + name);
  }
  // What the album offers to post.
  Ref<SceneObject> AlbumCell(const std::string& name) const {
    const auto& scroller = app.Get<AlbumScroller>(ALBUM);
    for (SceneObject& view : app.Object(ALBUM + "/Viewport/Content").Children()) {
      const Ref<Scroller::ViewData> data = view.Get<Scroller::ViewData>();
      // A cell shows whichever row its index names, so the photo is looked up through the data.
      // Inactive cells are passed over, as they show nothing.
      const Scroller::Row row = data && view.IsActive() ? scroller.GetScrollerData(data->index) : nullptr;
      if (row && row->key == name) return view;
    }
    // Null means that no visible cell has the photo. The callers use the result unchecked, so the
    // photo must be in view when the album opens.
    return nullptr;
  }
  bool IsOffered(const std::string& name) const {
    const Ref<Scroller::ViewData> data = AlbumCell(name)->Get<Scroller::ViewData>();
    const Scroller::Row row = app.Get<AlbumScroller>(ALBUM).GetScrollerData(data->index);
    // Reads what the album decided about the photo, without tapping it.
    return static_cast<const AlbumScrollerData&>(*row).is_selectable;
  }
  void OpenAlbum() {
    Tap("Layer/Safe/Post");
    WaitToSee(ALBUM);
  }
  void ChooseInAlbum(const std::string& name) {
    OpenAlbum();
    app.Tap(*AlbumCell(name));
    app.Wait(0.5f);
  }
  void OpenTab(const std::string& tab) {
    app.Tap("Layer/Safe/Tabs/" + tab);
    // The tabs need a moment to lock after the tap. Without these frames the wait below could end
    // at once, on the state from before.
    app.Step(2);
    WaitFor("the tab " + tab,
            [&] { return app.Object("Layer/Safe/Tabs/Top").Get<Toggle>()->IsInteractable(); });
  }
  void ScrollPost(float position) {
    app.Get<ScrollView>(POST + "/List").SetNormalizedPosition(Axis::Vertical, position);
    // The moved content needs a few frames to settle before anything in it is tapped.
    app.Step(3);
  }

  Person anna{LocalizationType::En}, ben{LocalizationType::De};

 private:
  bool _is_in_use = false;
};

TEST_F(SocialWalk, OnePostsAndTheOtherAnswers) {
  const std::string photo = SampleAlbum::Add({2024, 5, 3, 12});
  const std::string film = SampleAlbum::Add({2024, 5, 3, 13}, {.extension = ".mp4"});
  MovieWriter writer(Screenshot::GetFilePath(film + ".mp4"), {600, 750, 10});
  for (double time = 0; time < 1; time += 0.1)
    writer.AddPicture(time, std::vector<Pixel>(600 * 750, Pixel{40, 80, 220}));
  writer.Finish();

  Enter("Anna", anna);
  // The order matters: the film is posted last and is thus the newest, so the feed has it as obj1
  // and the photo as obj2.
  for (const std::string& name : {photo, film}) {
    ChooseInAlbum(name);
    TakePicture(name == film ? "preview-film" : "preview");
    Tap("Preview/Window/Post");
    Tap("DoneDialog/Window/Close");
  }

  Enter("Ben", ben);
  OpenTab("New");
  Tap(FEED + "/obj1");
  // Ben sees the film only when it has loaded from the server and the player is fully visible.
  WaitFor("the film", [&] { return app.Get<MoviePlayerManager>("MoviePlayer")._group->_alpha == 1; });
  TakePicture("film");
  Tap(POST + "/TitleBar/Back");
  Tap(FEED + "/obj2");
  TakePicture("photo");
  ScrollPost(0);
  app.Tap(POST_CONTENT + "/Post/Nice/Button");
  WaitFor("the nice", [&] { return app.IsShown(POST_CONTENT + "/Post/Nice/On"); });
  Tap(POST_CONTENT + "/Answer/Text");
  TakePicture("texts");
  Tap("View/Window/List/Viewport/Content/obj2/_button");
  Tap(POST_CONTENT + "/Answer/Send");
  // The first cell below the post is Ben's reaction, so its appearance proves that the server took
  // it.
  WaitFor("the reaction", [&] { return app.IsShown(POST_CONTENT + "/obj1"); });
  ScrollPost(0);
  TakePicture("answered");
  Tap(POST_CONTENT + "/Post/Icon");
  Tap(PANEL + "/Body/Header/User/Buttons/Follow");
  // The icon led to Anna's panel. Its count turns to 1 once the follow has been answered.
  WaitFor("the follower",
          [&] { return app.TextOf(PANEL + "/Body/Header/User/Counts/Followees/Number") == "1"; });

  // Anna sees it.
  Enter("Anna", anna);
  Tap("Layer/Safe/User");
  WaitToSee(PANEL + "/Body/Header/User/Limits");
  // Anna sees the same count on her own panel after logging in again, so it came from the server.
  EXPECT_EQ(app.TextOf(PANEL + "/Body/Header/User/Counts/Followees/Number"), "1");
  Tap(PANEL + "/Body/List/AppSNSView/List/Viewport/Content/obj2");
  // The people whom the server plays answer within a minute, which may have passed.
  EXPECT_GE(std::stoi(app.TextOf(POST_CONTENT + "/Post/Nice/Number")), 1);
  // At least 1 for Ben's own reaction. An exact number would depend on how long the test took.
  EXPECT_GE(std::stoi(app.TextOf(POST_CONTENT + "/Post/Reactions/Number")), 1);
  WaitToSee(POST_CONTENT + "/obj1");
  ScrollPost(0);
  TakePicture("answers");

  // She takes it back while Ben looks at it.
  Enter("Ben", ben);
  OpenTab("New");
  Tap(FEED + "/obj2");
  // Ben keeps the app, with the post open, while Anna acts through a second login.
  server::Device elsewhere = OtherDeviceOf(anna);
  const auto own = elsewhere.Call("app_sns/get_data", {{"is_request_trend", false},
                                                       {"is_up_scroll", false},
                                                       {"head_man_id", -1},
                                                       {"last_man_id", -1},
                                                       {"search_type", 2},
                                                       {"search_user_id", anna.user_id},
                                                       {"keyword", ""},
                                                       {"action_ranking_type", 0},
                                                       {"contest_id", 0},
                                                       {"search_param", ""}});
  // Her posts come newest first, so index 1 is the photo, the one that Ben is looking at.
  elsewhere.Call("app_sns/revoke", {{"data_man_id_list", {own.res.at("sns_data_list").at(1).at("man_id")}}});
  ScrollPost(0);
  // The app can't know yet that the post is gone. The tap is what brings the error to light.
  Tap(POST_CONTENT + "/Post/Nice/Button");
  TakePicture("withdrawn");
  Tap("ErrorDialogCanvas/Window/Buttons/Button1");
  Tap(POST + "/TitleBar/Back");

  // Of the film he has seen enough.
  Tap(FEED + "/obj1");
  Tap(POST + "/TitleBar/Menu");
  TakePicture("menu");
  Tap("AppSNSMenu/Window/Report");
  TakePicture("question");
  Tap(OK);
  WaitFor("the report", [&] { return !app.IsShown("AppSNSMenu"); });
  // The menu closed after the report, so it has to be opened again for the block.
  Tap(POST + "/TitleBar/Menu");
  Tap("AppSNSMenu/Window/Block");
  Tap(OK);
  WaitFor("the block", [&] { return !app.IsShown(POST); });
  // After the block the feed has changed and obj1 need not be the top cell, so the one with the
  // greatest y is looked for.
  Ref<SceneObject> newest;
  for (SceneObject& cell : app.Object(FEED).Children())
    if (cell.IsActive() &&
        (!newest || cell.Rect().AnchoredPosition().y > newest->Rect().AnchoredPosition().y))
      newest = cell;
  app.Tap(*newest);
  WaitToSee(POST);
  // The newest post left must be someone else's, as all of Anna's are hidden now.
  EXPECT_NE(app.TextOf(POST_CONTENT + "/Post/Name"), "Tovrik");
}

// The server has the post, but its answer never comes, and the user gives up.
TEST_F(SocialWalk, KnowsAfterAnyEndWhatIsPosted) {
  const std::string photo = SampleAlbum::Add({2024, 5, 3, 12}), other = SampleAlbum::Add({2024, 5, 3, 13});
  Enter("Anna", anna);
  ChooseInAlbum(photo);
  Client control(server.Address());
  // The fault stays in force until it is deleted below, so trying again wouldn't help while it
  // lasts.
  control.Post("/control/faults", R"({"path":"/api/app_sns/post","handled":true,"cut":-1,"times":0})",
               "application/json");
  Tap("Preview/Window/Post");
  Tap("ErrorDialogCanvas/Window/Buttons/Button1");
  WaitForPage("Title");
  // Lifted before Anna logs in again, so that the rest of the test meets a server that answers.
  control.Delete("/control/faults");
  // Without an answer the app couldn't mark the photo, although the post exists.
  EXPECT_FALSE(Screenshot::ReadPhotographingData(photo)->is_uploaded_sns);

  Enter("Anna", anna);
  OpenAlbum();
  TakePicture("album");
  // After the new login the album has learnt of the post from the server, in spite of the missing
  // mark. The other photo shows that not everything is barred.
  EXPECT_FALSE(IsOffered(photo)) << "it would be there twice";
  EXPECT_TRUE(IsOffered(other));

  // Who leaves while a post still loads finds nothing of it on the next page.
  app.Back();
  app.Wait(1);
  OpenTab("New");
  WaitToSee(FEED + "/obj1");
  app.Tap(FEED + "/obj1");
  // Follows the tap at once, without a wait, so that the post is still loading when the scene
  // changes.
  VekApp::Instance().LoadScene("shop");
  WaitForPage("shop");
  app.Wait(1);
  // A loading panel left over from the abandoned post would cover the new page.
  EXPECT_FALSE(VekApp::Instance().IsDisplayingLightLoadingPanel());
}

}  // namespace
}  // namespace tovrik
