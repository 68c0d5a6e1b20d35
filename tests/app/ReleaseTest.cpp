// Unlocking poses and parts with keys.
#include "engine/ui/Button.h"
#include "src/core/ItemParam.h"
#include "src/economy/ReleaseItemDialog.h"
#include "src/economy/ReleaseMissingItmeDialog.h"
#include "src/net/InventoryItem.h"
#include "tests/Client.h"
#include "tests/app/InSampleWorld.h"

namespace tovrik {
namespace {

// Both tests start on the Home page and put their dialog straight into its layer, so they need not
// walk to a pose or a part first. What was paid and won is then read from the user's inventory.
class Release : public InSampleWorld {
 protected:
  // The two keys share the item type ReleaseKey and differ by id only.
  enum { FIGURE = 1, POSE_KEY = 101, PARTS_KEY = 102 };

  Release() { Open("Home"); }

  // The name serves twice: it finds the prefab here, and the tests' paths to buttons begin with
  // it.
  template <class Dialog>
  Dialog& Place(const std::string& name) {
    return Resources::Load<Template>("Prefabs/" + name)->Instantiate<Dialog>(app.Object("Layer"));
  }
  static int Keys(int key) { return InventoryItem::OfUser().GetHaveItemNum(ItemType::ReleaseKey, key, 0, 0); }
  static bool IsOwned(int type, int id) { return InventoryItem::OfUser().IsHaveItem(type, FIGURE, id, 0); }
};

TEST_F(Release, APoseIsPaidOnceThoughTappedTwiceAndWithoutAReply) {
  auto& dialog = Place<ReleaseItemDialog>("ReleaseItemDialog");
  int answers = 0;
  dialog.Show(11002, [&](const auto& items) {
    ++answers;
    EXPECT_EQ(items.size(), 1u);
  });
  app.Wait(1);
  app.TakePicture("release-pose");
  // The server does the unlocking, but its reply is lost. The app has to get over that without a
  // second payment.
  Client(server.Address())
      .Post("/control/faults", R"({"path":"/api/user/item_release","handled":true,"cut":-1})",
            "application/json");
  const std::string button = "ReleaseItemDialog/Window/Buttons/Release";
  // The second finger goes down before the first is lifted, so both taps are under way at once.
  app.Press(button, 0);
  app.Press(button, 1);
  app.Release(0);
  app.Release(1);
  WaitToSee("DoneDialog/Window");
  app.TakePicture("release-pose-done");
  EXPECT_EQ(answers, 0) << "not before the user has seen it";
  app.Tap("DoneDialog/Window/Close");
  app.Wait(1);
  EXPECT_FALSE(app.IsShown("DoneDialog"));
  EXPECT_EQ(answers, 1);
  // A second payment would leave fewer keys than this.
  EXPECT_EQ(Keys(POSE_KEY), 4);
  EXPECT_TRUE(IsOwned(ItemType::FigurePose, 2));

  // The same dialog object is shown again, now for something owned: it must offer nothing to press
  // for unlocking, and the back key must close it.
  dialog.ShowReleased(11002);
  app.Wait(1);
  app.TakePicture("release-owned-pose");
  EXPECT_FALSE(app.IsShown(button));
  EXPECT_FALSE(app.IsShown("ReleaseItemDialog/Window/Release"));
  app.Back();
  app.Wait(0.5f);
  EXPECT_FALSE(app.IsShown("ReleaseItemDialog"));
}

TEST_F(Release, MissingPartsHaveTheirOutcomes) {
  auto& dialog = Place<ReleaseMissingItmeDialog>("ReleaseMissingItmeDialog");
  std::string answer;
  const auto show = [&](bool is_select, int part) {
    // Reset before each showing, so that a callback that never ran ("none") differs from one that
    // ran with an empty list ("0").
    answer = "none";
    const std::vector<MissingZRObjData> missing = {
        {.response_item_data = {
             .item_type = ItemType::FigureParts, .item_id = FIGURE, .item_id_param1 = part}}};
    if (is_select)
      dialog.ShowPartsReleaseDialogAtPoseSelection(missing, [&](const auto& items, bool should_execute) {
        // One item and leave to go on gives "1 go"; one item without it gives "1". The other
        // callback has no such flag, so its answers are bare numbers.
        answer = std::to_string(items.size()) + (should_execute ? " go" : "");
      });
    else
      dialog.ShowPartsReleaseDialogAtPoseRelease(
          missing, [&](const auto& items) { answer = std::to_string(items.size()); });
    app.Wait(0.5f);
  };
  const std::string window = "ReleaseMissingItmeDialog/Window";
  // The order counts. Each part stays locked through three refusals, and the last row of its group
  // unlocks it; with that row earlier, the later ones would ask about a part that is owned.
  const struct {
    bool is_select;
    int part;
    std::string choice;  // "" the back key
    const char* answer;
  } CASES[] = {
      {false, 1, "/Buttons/PoseOnly", "0"},
      {false, 1, "/Buttons/Close", "none"},
      {false, 1, "", "none"},
      {false, 1, "/Buttons/Release", "1"},
      {true, 2, "/Buttons/PoseOnly", "0 go"},
      {true, 2, "/Buttons/Close", "none"},
      {true, 2, "", "none"},
      {true, 2, "/Buttons/Release", "1 go"},
  };
  for (const auto& example : CASES) {
    SCOPED_TRACE((example.is_select ? "taking " : "unlocking ") + example.choice);
    show(example.is_select, example.part);
    if (example.choice.empty())
      app.Back();
    else
      app.Tap(window + example.choice);
    // Only an unlocking ends in a second dialog, which has to be closed before the answer is
    // compared.
    if (example.choice == "/Buttons/Release") TapWhenSeen("DoneDialog/Window/Close");
    app.Wait(0.5f);
    EXPECT_EQ(answer, example.answer);
    EXPECT_FALSE(app.IsShown("ReleaseMissingItmeDialog"));
  }
  EXPECT_TRUE(IsOwned(ItemType::FigureParts, 1) && IsOwned(ItemType::FigureParts, 2));

  // Not again today, however it is left.
  show(true, 3);
  app.TakePicture("release-parts-to-take-a-pose");
  // Ticking the box and then going back still answers nothing this time.
  app.Tap(window + "/NotToday");
  app.Back();
  app.Wait(0.5f);
  EXPECT_EQ(answer, "none");
  // Now the callback runs within the showing itself, with the same answer as the choice of the
  // pose only: no items, but go on.
  show(true, 3);
  EXPECT_EQ(answer, "0 go");
  EXPECT_FALSE(app.IsShown("ReleaseMissingItmeDialog"));
  // The box holds for taking a pose only. Unlocking one still asks.
  show(false, 3);
  app.TakePicture("release-parts-to-unlock-a-pose");
  EXPECT_TRUE(app.IsShown("ReleaseMissingItmeDialog")) << "before a pose is paid";
  // Parts 1 and 2 were paid above; part 3 was only looked at and must not have cost a key.
  EXPECT_EQ(Keys(PARTS_KEY), 1);
}

}  // namespace
}  // namespace tovrik
