// The album page, and the window in which other pages let the user choose from it.
#include "engine/core/Work.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UiDrawing.h"
#include "platform/Permissions.h"
#include "src/app/Footer.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/photo/AlbumDetailView.h"
#include "src/photo/AlbumDialogWithCanvas.h"
#include "tests/app/InSampleWorld.h"
#include "tests/app/SampleAlbum.h"

namespace tovrik {
namespace {

// Puts five entries on the device before the page opens: four photos, one of them taken in AR, and
// a movie. Rows() writes the list as text, so that a single comparison covers order, headings and
// marks.
class AlbumWalk : public InSampleWorld {
 protected:
  // What the list holds: dates, and the hours at which entries were made; "*" for favourites, "-" for what
  // can't be chosen.
  std::string Rows(const std::string& list = "List") const {
    std::string text;
    for (const Scroller::Row& row : *app.Get<AlbumScroller>(list).GetScrollerDataList()) {
      // The cast holds because the album's list is filled with rows of this type. One without
      // album data is a heading and starts a new line; one that has album data but no entry is the
      // cell for the usual picture.
      const auto& data = static_cast<const AlbumScrollerData&>(*row);
      if (!data.is_album_data) {
        text += (text.empty() ? "" : "\n") + data.text + ":";
        continue;
      }
      text += data.entry ? " " + std::to_string(data.entry->date.Hour()) : " usual";
      if (data.is_favorite) text += "*";
      if (!data.is_selectable) text += "-";
    }
    return text;
  }
  // Goes through the views that exist now and asks the list which row each stands for, as views
  // are reused while scrolling. Inactive ones are skipped, as they show nothing. A row that is
  // scrolled out of sight has no view, so the test must scroll to it first or this throws.
  SceneObject& Cell(const std::string& name, const std::string& list = "List") const {
    const auto& scroller = app.Get<AlbumScroller>(list);
    for (SceneObject& view : app.Object(list + "/Viewport/Content").Children()) {
      const Ref<Scroller::ViewData> data = view.Get<Scroller::ViewData>();
      const Scroller::Row row = data && view.IsActive() ? scroller.GetScrollerData(data->index) : nullptr;
      if (row && row->key == name) return view;
    }
    throw std::runtime_error("no cell shows " + name);
  }
  void TapAndWait(const Spot& spot) {
    app.Tap(spot);
    app.Wait(0.5f);
  }
  // Pictures are read on other threads.
  void TakePicture(const std::string& name) {
    FinishWork();
    app.Step(3);
    app.TakePicture(name);
  }
  void OpenAlbum() {
    Open("album");
    app.Wait(1);
  }

  // Add() returns the name under which the files are stored, and cells are found by it. The hours
  // all differ, so the number in Rows() is enough to recognise an entry: 18 is today's and 9 the
  // movie.
  const std::string today = SampleAlbum::Add({2024, 5, 3, 18});
  const std::string noon = SampleAlbum::Add({2024, 5, 3, 12});
  const std::string movie = SampleAlbum::Add({2024, 5, 2, 9}, {.extension = ".mp4"});
  const std::string ar_shot = SampleAlbum::Add({2024, 5, 1, 8}, {.extension = ".png", .is_ar_mode = 1});
  const std::string oldest = SampleAlbum::Add({2024, 5, 1, 7});
};

TEST_F(AlbumWalk, ShowsWhatTheUserLooksFor) {
  OpenAlbum();
  TakePicture("album");
  EXPECT_EQ(Rows(), "2024/05/03: 18 12\n2024/05/02: 9\n2024/05/01: 8 7");
  // The two counts side by side: 4 photos and 1 movie.
  EXPECT_EQ(app.TextOf("Tools/Photos") + app.TextOf("Tools/Movies"), "41");

  TapAndWait("Tools/Sort");
  app.Tap("SortDialog/Window/Order/Up");
  TapAndWait("SortDialog/Window/Buttons/OK");
  // Both the days and the entries within a day turn round. The order stays when the tab changes,
  // as the later checks show.
  EXPECT_EQ(Rows(), "2024/05/01: 7 8\n2024/05/02: 9\n2024/05/03: 12 18");
  TapAndWait("Tabs/Movies");
  EXPECT_EQ(Rows(), "2024/05/02: 9");
  TapAndWait("Tabs/Favorites");
  TakePicture("album-no-favourite");
  EXPECT_TRUE(app.IsShown("NoFavorite") && !app.IsShown("NoEntry"));

  TapAndWait("Tabs/Photos");
  TapAndWait(Cell(noon));
  FinishWork();
  app.Step(3);
  app.Tap("AlbumDetail/Safe/Favorite");
  TakePicture("album-detail");
  // A tap on the photo itself must not close the view; the one beside it does.
  app.Tap("AlbumDetail/Safe/Frame/Photo");
  EXPECT_FALSE(app.Get<AlbumDetailView>("AlbumDetail").IsClosing());
  app.Tap(Spot::Units(360, 1250));  // beside it
  app.Wait(0.5f);
  TakePicture("album-favourite");
  // The movie's day is missing because the tab for photos is still chosen.
  EXPECT_EQ(Rows(), "2024/05/01: 7 8\n2024/05/03: 12* 18");
  TapAndWait("Tabs/Favorites");
  EXPECT_EQ(Rows(), "2024/05/03: 12*");
  EXPECT_EQ(VekApp::LoadFavoritePhotoData().photo_name_list, std::vector{noon});
  // With a single favourite the random choice can fall on nothing else, so the width can be
  // compared.
  EXPECT_EQ(VekApp::GetFavoritePhotoTextureAtRandom()->Width(), 400);
}

TEST_F(AlbumWalk, DeletesSeveral) {
  AlbumFavorites favorites;
  // All five become favourites, to see below that deleting an entry also takes it off the list of
  // favourites.
  for (const Album::Entry& entry : Album::Read()) favorites.Add(*entry);
  OpenAlbum();
  TapAndWait("Tools/Delete");
  EXPECT_FALSE(app.Get<Selectable>("DeleteMode/Delete").IsInteractable());
  // The second tap on noon takes its choice back, so three entries are touched but two remain
  // chosen, as the question says.
  for (const std::string& name : {today, movie, noon, noon}) app.Tap(Cell(name));
  TakePicture("album-delete");
  TapAndWait("DeleteMode/Delete");
  TakePicture("album-delete-question");
  EXPECT_TRUE(app.TextOf("ConfirmDialog/Window/Text").starts_with("2件"));
  TapAndWait("ConfirmDialog/Window/Buttons/Cancel");
  EXPECT_TRUE(app.IsShown("DeleteMode"));
  // Cancelling the question kept the mode and the choice, so nothing has to be chosen again.
  TapAndWait("DeleteMode/Delete");
  TapAndWait("ConfirmDialog/Window/Buttons/OK");
  EXPECT_FALSE(app.IsShown("DeleteMode"));
  EXPECT_TRUE(VekApp::Instance().Footer()->GetBackBtnObj()->IsActive());
  // The second of May has gone with its only entry: a day without entries has no heading.
  EXPECT_EQ(Rows(), "2024/05/03: 12*\n2024/05/01: 8* 7*");
  EXPECT_FALSE(VekPath::ExistFile(Screenshot::GetPhotographingFilePath(today, true)));
  EXPECT_FALSE(VekPath::ExistFile(Screenshot::GetPhotographingThumbnailFilePath(movie)));
  const FavoritePhotoData left = VekApp::LoadFavoritePhotoData();
  EXPECT_EQ(left.photo_name_list, (std::vector{noon, ar_shot, oldest}));
  EXPECT_TRUE(left.movie_name_list.empty());

  TapAndWait("Tools/Delete");
  app.Tap(Cell(noon));
  app.Back();
  app.Wait(0.5f);
  EXPECT_FALSE(app.IsShown("DeleteMode")) << "the back key leaves the mode, not the page";
  TapAndWait("Tools/Delete");
  // The button is off again, so leaving the mode has dropped the choice of noon.
  EXPECT_FALSE(app.Get<Selectable>("DeleteMode/Delete").IsInteractable());
}

TEST_F(AlbumWalk, LosesNothingThroughDamagedRecords) {
  const auto write = [](const std::string& file, const std::string& text) {
    platform::Storage::WriteFile(Screenshot::GetFilePath(file), text);
  };
  // A record cut off in the middle. It gives no row, but its file must survive the reading, as the
  // last check wants.
  write("broken.json", R"({"file_name":"bro)");
  write(oldest + ".json", R"({"file_name":")");  // the photo is still there
  // The same record under another file name. It must not make noon appear twice.
  write("copy.json", *platform::Storage::ReadFile(Screenshot::GetPhotographingDataFilePath(noon)));
  // The extension would lead out of the album's folder. Such a record gives no row.
  write("outside.json", R"({"file_name":"outside","extension":"/../../settings.png"})");
  // The date can't be read, so the entry goes under the heading for unknown dates, at the end and
  // with hour 0. It has no picture either, hence the expected error about its thumbnail.
  write("undated.json", R"({"file_name":"undated","extension":".png","photographing_date":"yesterday"})");
  app.ExpectError("tmb_undated");
  OpenAlbum();
  EXPECT_EQ(Rows(), "2024/05/03: 18 12\n2024/05/02: 9\n2024/05/01: 8 7\n日付不明: 0");
  // Brings the undated entry, the last one, into view, as Cell() finds just what has a view.
  app.Get<AlbumScroller>("List").SetScrollBarPos(0);
  app.Step();
  TapAndWait(Cell("undated"));
  TakePicture("album-missing-photo");
  // The entry still opens, but without its photo there is nothing to save or post.
  EXPECT_TRUE(app.IsShown("AlbumDetail/Safe/Frame/Missing"));
  EXPECT_FALSE(app.Get<Selectable>("AlbumDetail/Safe/Export").IsInteractable());
  EXPECT_FALSE(app.Get<Selectable>("AlbumDetail/Safe/Post").IsInteractable());
  EXPECT_TRUE(VekPath::ExistFile(Screenshot::GetFilePath("broken.json")));
}

// As a killed app leaves it.
TEST_F(AlbumWalk, IsClearedOfHalvesAtTheStart) {
  const auto lose = [](const std::string& path) { std::filesystem::remove(path); };
  // Each entry loses a different part. Without its photo, noon is given up along with its record
  // and thumbnail. Without its record, today's photo gets a new one. Without its thumbnail, the
  // oldest stays as it is, and no thumbnail is made at this point.
  lose(Screenshot::GetPhotographingFilePath(noon, true));
  lose(Screenshot::GetPhotographingDataFilePath(today));
  lose(Screenshot::GetPhotographingThumbnailFilePath(oldest));  // it can be seen without
  // A write that was broken off leaves a ".new" file, which is removed. The picture after it
  // belongs to no entry, and clearing up must leave it alone.
  platform::Storage::WriteFile(Screenshot::GetPhotographingFilePath(oldest, true) + ".new", "half a photo");
  platform::Storage::WriteFile(Screenshot::GetFilePath("holiday.png"), "somebody else's");
  Album::ClearUp();
  auto files = VekPath::GetFindFileList(Screenshot::GetPhotographingFolderPath(), true, "");
  // A folder is listed in no particular order, so the names are sorted before they are compared.
  // The expected list counts on names that sort by date.
  std::ranges::sort(files);
  EXPECT_EQ(files, (std::vector{oldest + ".json", oldest + ".png", ar_shot + ".json", ar_shot + ".png",
                                movie + ".json", movie + ".mp4", today + ".json", today + ".png",
                                std::string("holiday.png"), "tmb_" + ar_shot + ".jpg",
                                "tmb_" + movie + ".jpg", "tmb_" + today + ".jpg"}));
  const auto entry = Album::Read().front();
  EXPECT_EQ(entry->data.GetFileName(), today + ".png") << "with another record";
  // The hour is right although the record that held it was lost.
  EXPECT_EQ(entry->date.Hour(), 18);
}

TEST_F(AlbumWalk, LeavesAMovieThatStillLoads) {
  // The sample movie can't be played, which is what both halves of this test need.
  app.ExpectError("can't be played");
  OpenAlbum();
  app.Tap(Cell(movie));
  // Leaves at once, while the movie is still loading. The failure that follows must not open a
  // dialog over the list.
  app.Back();
  app.Wait(1);
  EXPECT_FALSE(app.IsShown("SimpleDialog")) << "its error is nobody's business any more";
  // This time the view stays open, so the failure is shown, and closing that dialog closes the
  // view as well.
  TapAndWait(Cell(movie));
  WaitToSee("SimpleDialog/Window/Buttons/Cancel");
  TapAndWait("SimpleDialog/Window/Buttons/Cancel");
  EXPECT_FALSE(app.IsShown("AlbumDetail"));
}

TEST_F(AlbumWalk, LetsPhotosOutOfTheApp) {
  // Set before the export, which is what asks for the permission. After the refusal the app points
  // to the system's settings.
  platform::Permissions::SetNextAnswer(platform::Permission::Denied);
  OpenAlbum();
  TapAndWait(Cell(noon));
  FinishWork();
  app.Step(3);
  TapAndWait("AlbumDetail/Safe/Export");
  TakePicture("album-export-refused");
  EXPECT_TRUE(app.IsShown("GotoSettingViewWindow"));
  app.Back();
  app.Wait(0.5f);

  platform::Permissions::Set(platform::Permissions::WRITE_GALLERY, platform::Permission::Granted);
  TapAndWait("AlbumDetail/Safe/Export");
  TakePicture("album-export");
  TapAndWait("LogoAndCopyrightUI/Decide");
  TakePicture("album-exported");
  EXPECT_EQ(app.TextOf("DoneDialog/Window/Text"), "端末に保存しました。");
  // One export has been completed, so there must be exactly one picture; the refused try left
  // none.
  EXPECT_EQ(VekPath::GetFindFileList(device.folder / "Pictures/Tovrik", true, "png$").size(), 1U);
  TapAndWait("DoneDialog/Window/Close");

  TapAndWait("AlbumDetail/Safe/Post");
  TakePicture("album-post");
  EXPECT_TRUE(app.IsShown("SNSPostDialog"));
  app.Back();
  app.Wait(0.5f);
  // Back closed the dialog for posting and not the view beneath it.
  EXPECT_TRUE(app.IsShown("AlbumDetail"));
}

TEST_F(AlbumWalk, ScrollsThroughManyDaysWithFewCells) {
  // These are older than the five of the fixture and come below them.
  SampleAlbum::Fill(300, {2024, 4, 30, 20});
  OpenAlbum();
  auto& list = app.Get<AlbumScroller>("List");
  const auto cells = [&] { return app.Object("List/Viewport/Content").ChildCount(); };
  // Jumps both ways and to the very end, so that views are taken from one place of the list and
  // used at another.
  for (const float position : {0.7f, 0.2f, 0.0f, 0.5f}) {
    list.SetScrollBarPos(position);
    app.Step();
  }
  TakePicture("album-many");
  // More than 300 entries are served by fewer than 60 views. Without reuse there would be one for
  // each.
  EXPECT_LT(cells(), 60);
  // A new order leaves the list where it is, and shows the cells that belong there.
  TapAndWait("Tabs/Photos");
  EXPECT_NEAR(list.GetScrollBarPos(), 0.5f, 0.02f);
  // Wider screens have more cells side by side, also while the list is open.
  const auto in_line = [&] {
    // Counts the columns as the different x positions of the visible cells. Headings have no
    // MovieIcon and are left out, as their position would count as a column.
    std::set<float> places;
    for (const SceneObject& cell : app.Object("List/Viewport/Content").Children())
      if (cell.IsActiveSelf() && cell.Find("MovieIcon")) places.insert(cell.LocalPosition().x);
    return places.size();
  };
  EXPECT_EQ(in_line(), 3u);
  // The screen changes while the list is open. It must lay itself out again with four columns
  // instead of three, and stay at the same place.
  Renderer::SetScreenSize(1536, 2048);
  app.Step(3);
  EXPECT_EQ(in_line(), 4u);
  TakePicture("album-many-tablet");
  EXPECT_NEAR(list.GetScrollBarPos(), 0.5f, 0.02f);
  // A tap in the middle of the new layout opens an entry, so the rearranged cells still react.
  app.Tap(Spot::Units(360, 700));
  EXPECT_TRUE(app.IsShown("AlbumDetail"));
}

// ---- Choosing ---------------------------------------------------------------------------------

class AlbumPicker : public AlbumWalk {
 protected:
  // The reference turns empty when the picker is destroyed, which is how the tests tell closing
  // from mere hiding.
  void Show(AlbumDialogWithCanvas& picker) {
    _picker = picker;
    picker.Show();
    app.Wait(0.5f);
  }
  AlbumDialog::SelectCallback Note() {
    // Keeps each choice in the order of the calls. The callback gets no photo when the user picks
    // the usual picture. It refers to the fixture, so the picker mustn't call it after the test.
    return [this](const auto& photo) { _chosen.push_back(photo ? photo->file_name : "usual"); };
  }

  Ref<AlbumDialogWithCanvas> _picker;
  std::vector<std::string> _chosen;
  const std::string list = "AlbumDialog/Window/Body/List";
};

TEST_F(AlbumPicker, OffersWhatFitsThePurpose) {
  Open("album");
  Show(AlbumDialogWithCanvas::CreateForUserIcon(Note()));
  TakePicture("album-picker-icon");
  EXPECT_TRUE(app.IsShown("LeftOut")) << "says why the AR photo is missing";
  // The movie is missing as well as the AR photo, and the cell for the usual picture comes first
  // under a heading of its own.
  EXPECT_EQ(Rows(list), "リセット: usual\n2024/05/03: 18 12\n2024/05/01: 7");
  app.Tap(Cell("リセット", list));
  app.Tap(Cell(oldest, list));
  // Two taps gave two calls, so this picker stays open after a choice until it is hidden.
  EXPECT_EQ(_chosen, (std::vector<std::string>{"usual", oldest}));
  _picker->Hide();
  app.Step();
  EXPECT_FALSE(_picker);

  auto& user = UserData::Instance().IDataMgr();
  // Of 3 photos a day 1 is used, which leaves 2, less than the total of 10 allows. Of movies the
  // only one is used and both of the day too, which leaves 0. The text below shows these two
  // numbers.
  user.IAppSNSLimit() = {.limit_photo = 10, .daliy_limit_photo = 3, .limit_movie = 1, .daliy_limit_movie = 2};
  user.IAppSNSInfo() = {.daily_post_photo_num = 1, .post_movie_num = 1, .daily_post_movie_num = 2};
  SampleAlbum::Add({2024, 5, 4, 10}, {.extension = ".png", .is_uploaded_sns = true});
  Show(AlbumDialogWithCanvas::CreateForAppSNSPost(Note()));
  TakePicture("album-picker-post");
  // The photo that was already posted and the movie are shown but can't be chosen. The AR photo
  // isn't listed at all.
  EXPECT_EQ(Rows(list), "2024/05/04: 10-\n2024/05/03: 18 12\n2024/05/02: 9-\n2024/05/01: 7");
  EXPECT_NE(app.TextOf("PostLimit/Text").find("画像2件 動画0件"), std::string::npos);
  EXPECT_TRUE(app.TextOf("PostLimit/Warning").find("動画は") != std::string::npos);
  _picker->Hide();
  app.Step();

  Show(AlbumDialogWithCanvas::CreateForContestPost(Note(), noon));
  TakePicture("album-picker-contest");
  EXPECT_TRUE(app.Get<AlbumScroller>(list).IsSelecting(noon));
  // Noon is chosen from the start, and tapping it again still reports it rather than taking the
  // choice back.
  app.Tap(Cell(noon, list));
  EXPECT_EQ(_chosen.back(), noon);
  _picker->Hide();
  app.Step();

  Show(AlbumDialogWithCanvas::CreateForGalleryPhotoSelect(Camera::Main(), Note()));
  TapAndWait(Cell(today, list));
  EXPECT_EQ(_chosen.back(), today);
  EXPECT_FALSE(_picker) << "this one closes by itself";

  Show(AlbumDialogWithCanvas::CreateAlbumDialogWithCanvas(AlbumDialog::Mode::None, Note()));
  // Without a purpose the list leaves nothing out and blocks nothing, and it has no cell for the
  // usual picture.
  EXPECT_EQ(Rows(list), "2024/05/04: 10\n2024/05/03: 18 12\n2024/05/02: 9\n2024/05/01: 8 7");
}

TEST_F(AlbumPicker, SleepsBelowTheNextDialog) {
  Open("album");
  Show(AlbumDialogWithCanvas::CreateForUserIcon(Note()));
  // Hides the picker but keeps it alive. Meanwhile the page below takes taps and the back key:
  // Back ends its delete mode here and doesn't reach the picker.
  _picker->SleepHide();
  EXPECT_FALSE(app.IsShown("AlbumDialog"));
  TapAndWait("Tools/Delete");
  app.Back();
  app.Wait(0.5f);
  EXPECT_FALSE(app.IsShown("DeleteMode"));
  ASSERT_TRUE(_picker) << "the back key isn't its own while it sleeps";
  _picker->WakeupShow();
  app.Step();
  // Full opacity after a single step: waking skips the fade that Show() may play.
  EXPECT_EQ(app.Get<GroupAlpha>("AlbumDialog")._alpha, 1) << "it doesn't open anew";
  TakePicture("album-picker-awake");
  app.Back();
  app.Wait(0.5f);
  EXPECT_FALSE(_picker);
  EXPECT_EQ(VekApp::GetActiveScene(), "album");

  Show(AlbumDialogWithCanvas::CreateForUserIcon(Note()));
  _picker->SleepHide();
  // Hiding for good must also work from sleep, without waking the picker first.
  _picker->Hide();
  app.Step();
  EXPECT_FALSE(_picker);
}

TEST_F(AlbumPicker, WaitsForTheDecisionWhereThereIsAButtonForIt) {
  Open("album");
  auto& picker = AlbumDialogWithCanvas::CreateForGalleryPhotoSelect(Camera::Main(), Note());
  // Set before the picker is shown, so that its window opens with the button. Taps then just mark
  // a photo, and the callback waits for the button.
  picker._album_dialog->_is_use_decide_button = true;
  Show(picker);
  EXPECT_FALSE(app.Get<Selectable>("AlbumDialog/Window/Body/Decide").IsInteractable());
  app.Tap(Cell(noon, list));
  // Takes the place of noon, as one photo at most is chosen; the result at the end holds this one
  // alone.
  app.Tap(Cell(oldest, list));
  EXPECT_TRUE(_chosen.empty());
  TakePicture("album-picker-decide");
  // With the button in use, a second tap on the chosen photo takes the choice back, which turns
  // the button off.
  app.Tap(Cell(oldest, list));
  EXPECT_FALSE(app.Get<Selectable>("AlbumDialog/Window/Body/Decide").IsInteractable())
      << "it isn't chosen now";
  app.Tap(Cell(oldest, list));
  TapAndWait("AlbumDialog/Window/Body/Decide");
  EXPECT_EQ(_chosen, std::vector{oldest});
}

}  // namespace
}  // namespace tovrik
