// What users make of the home page's social network: their own posts, and the entries of contests.
#include "engine/ui/Toggle.h"
#include "src/home/HomeWithSNS.h"
#include "tests/app/InSampleWorld.h"
#include "tests/app/SampleAlbum.h"

namespace tovrik {
namespace {

const std::string TOP = "Layer/Safe/Content/Top/List/Viewport/Content";
const std::string CONTESTS = "Layer/Safe/Content/Contest";
const std::string PANEL = "Layer/HomeSNSView/Safe";

class HomePosts : public InSampleWorld {
 protected:
  void OpenHome() {
    Open("Home");
    app.Wait(4);  // until the missions have been praised
  }
  // The first that can be seen there.
  SceneObject& FirstIn(const std::string& list) const {
    // Cells that are switched off stay among the children, so they are passed over. With none left
    // the test ends by the exception instead of tapping something unseen.
    for (SceneObject& cell : app.Object(list).Children())
      if (cell.IsActive()) return cell;
    throw std::runtime_error(list + " is empty");
  }
  void ChoosePhoto() {
    WaitToSee("AlbumDialog/Window");
    // Each active cell replaces the one before, so the loop ends with the last: of a date and one
    // photo, the photo.
    Ref<SceneObject> last;  // behind the date
    for (SceneObject& cell : app.Object("AlbumDialog/Window/Body/List/Viewport/Content").Children())
      if (cell.IsActive()) last = cell;
    app.Tap(*last);
    WaitToSee("Preview/Window/Media/Photo");
  }
  // The sign on the first large tile appears once the user's own post stands there and goes when
  // it is withdrawn, so both changes are read from it.
  bool IsNewestOwn() const { return app.IsShown(TOP + "/Theme(Clone)/Large/Post1/actionInvalid"); }
};

TEST_F(HomePosts, ArePostedAndWithdrawn) {
  const std::string photo = SampleAlbum::Add({2025, 6, 18, 9});
  OpenHome();
  EXPECT_FALSE(IsNewestOwn());
  app.Tap("Layer/Safe/Post");
  ChoosePhoto();
  // Change leads back to the album, so a photo has to be chosen a second time before the post is
  // sent.
  app.Tap("Preview/Window/Change");
  ChoosePhoto();
  app.TakePicture("home-posting");
  app.Tap("Preview/Window/Post");
  TapWhenSeen("DoneDialog/Window/Close");
  WaitFor("the post", [&] { return IsNewestOwn(); });
  EXPECT_FALSE(app.IsShown("AlbumDialog"));
  // The flag is kept with the photo, which is why its path was noted at the start. Withdrawing the
  // post has to clear it again.
  EXPECT_TRUE(Screenshot::ReadPhotographingData(photo)->is_uploaded_sns);

  app.Tap("Layer/Safe/User");
  WaitToSee(PANEL + "/Body/Header/User/Limits");
  EXPECT_TRUE(app.TextOf(PANEL + "/Body/Header/User/Limits/Photos").starts_with("1/"));
  // Delete changes what a tap on a post does: it marks the post, and OK in the header then asks
  // before it is withdrawn.
  app.Tap(PANEL + "/TitleBar/Delete");
  app.Wait(0.5f);
  app.Tap(FirstIn(PANEL + "/Body/List/AppSNSView/List/Viewport/Content"));
  app.Tap(PANEL + "/Body/Header/Delete/OK");
  TapWhenSeen("SimpleDialog/Window/Buttons/OK");
  TapWhenSeen("HomeSNSView/Done/Window/Close");
  EXPECT_TRUE(app.IsShown(PANEL + "/Body/List/NoPosts"));
  EXPECT_TRUE(app.TextOf(PANEL + "/Body/Header/User/Limits/Photos").starts_with("0/"));
  app.TakePicture("home-withdrawn");
  app.Back();
  WaitFor("the top without it", [&] { return !IsNewestOwn(); });
  EXPECT_FALSE(Screenshot::ReadPhotographingData(photo)->is_uploaded_sns);
}

// A contest is new until the user has looked at it, also after a restart.
TEST_F(HomePosts, ContestsAreNewOnce) {
  const auto count_new = [&] {
    // Waits for the first row, as a list that is still empty would be counted as zero and look as
    // if each contest had been seen.
    WaitToSee(CONTESTS + "/List/List/Viewport/Content/obj1");
    int count = 0;
    for (SceneObject& row : app.Object(CONTESTS + "/List/List/Viewport/Content").Children()) {
      const Ref<SceneObject> badge = row.Find("_bannerPart/_newObject");
      count += badge && badge->IsActive() ? 1 : 0;
    }
    return count;
  };
  OpenHome();
  app.Tap("Layer/Safe/Tabs/Contest");
  const int before = count_new();
  // Without a new contest the rest could prove nothing, so the test stops here.
  ASSERT_GT(before, 0);
  for (SceneObject& row : app.Object(CONTESTS + "/List/List/Viewport/Content").Children()) {
    const Ref<SceneObject> badge = row.Find("_bannerPart/_newObject");
    // Opens the first contest that still has its badge and leaves the loop, because one visit is
    // enough: with three new ones before, two must remain.
    if (!badge || !badge->IsActive()) continue;
    app.Tap(*row.Find("_bannerPart/_bannerImage"));
    break;
  }
  WaitToSee(CONTESTS + "/Main/Contest/Top");
  app.Tap("Layer/Safe/Tabs/Contest");
  EXPECT_EQ(count_new(), before - 1);

  // Goes through the title page, so Home is built anew and the count has to rest on what was kept.
  VekApp::Instance().LoadScene("Title");
  WaitForPage("Title");
  app.Tap("Root/Start");
  WaitForPage("Home");
  app.Wait(4);
  app.Tap("Layer/Safe/Tabs/Contest");
  EXPECT_EQ(count_new(), before - 1);
}

// From the winner on the top to the entry, and to who made it.
TEST_F(HomePosts, TheTopLeadsToTheBestEntries) {
  OpenHome();
  app.Tap(TOP + "/Contest(Clone)/Header");
  WaitToSee("Content/Contest/Main/Contest");
  app.Back();
  WaitToSee(TOP + "/Contest(Clone)");  // where one came from
  SceneObject& winner = app.Object(TOP + "/Contest(Clone)/Entries/Winner");
  // Read before the tap, since the entry and the user's page that follow are both compared with
  // this name.
  const std::string name = app.TextOf(TOP + "/Contest(Clone)/Entries/Winner/User/Name");
  app.Tap(*winner.Find("Picture"));
  WaitToSee("Layer/ContestDetailView/Safe/About");
  app.TakePicture("home-entry");
  EXPECT_EQ(app.TextOf("Layer/ContestDetailView/Safe/About/Name"), name);
  app.Tap("Layer/ContestDetailView/Safe/About/Icon/Reach");  // the name beside it
  WaitToSee(PANEL + "/Body/Header/User");
  EXPECT_EQ(app.TextOf(PANEL + "/Body/Header/User/Name"), name);
  EXPECT_FALSE(app.IsShown("Layer/ContestDetailView"));
}

}  // namespace
}  // namespace tovrik
