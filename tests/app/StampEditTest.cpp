// Stamps on a photo, put there with one and two fingers.
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "src/core/ItemParam.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/photo/Stamp2CreateManager.h"
#include "src/photo/Stamp2EditManager.h"
#include "src/photo/uncalled/Stamp2EditHistory.h"
#include "tests/app/InSampleWorld.h"

namespace tovrik {
namespace {

// The page that the test scene puts around the editor. It counts how often the editor asks for a
// backup, which the tests read as the number of steps that can be undone.
class StampPage : public PageBase {
 public:
  void StartFrame() override {
    PageBase::StartFrame();
    VekApp::Instance().FooterObj()->SetActive(false);
    _editor->Startup();
    _editor->SetAddBackupLogAct([this](bool) { ++_backups; });
    VekApp::Instance().FadeInScene();
  }

  // Nothing in this class assigns it, yet StartFrame uses it at once, so it must be set before the
  // page starts.
  Ref<Stamp2EditManager> _editor;
  int _backups = 0;

 private:
  ENGINE_DESCRIBE(StampPage, PageBase, _editor)
};
ENGINE_COMPONENT(StampPage)

class StampEditing : public InSampleWorld {
 protected:
  // The stamps must be owned before the editor opens, since it leaves out those the user doesn't
  // have.
  void OpenEditor() {
    Open("stamps");
    for (int id = 1; id <= 16; ++id) Own(ItemType::Stamp, id, 0, 1);
    Edit();
  }
  // With no list the stamps already there stay; with one they are made from it. The view starts
  // only in the callback, after the list has been created. Each closing of the editor adds one to
  // ends.
  void Edit(const std::vector<IStampModel>* stamps = nullptr) {
    Editor().CreateStampList(stamps, {1}, [this] { Editor().StartEditView([this] { ++ends; }); });
    app.Step(2);
  }
  StampPage& Page() const { return app.Get<StampPage>("Page"); }
  Stamp2EditManager& Editor() const { return *Page()._editor; }
  Stamp2CreateManager& Layer() const { return *Editor()._stamp_create_manager; }
  // From the catalogue's shown tab.
  void Add(int cell) {
    if (!app.IsShown("Catalogue")) app.Tap("Panel/Buttons/Add");
    app.Tap("Catalogue/List/Viewport/Content/Stamp[" + std::to_string(cell) + "]");
    WaitForPictures();
  }
  // Pictures load over several frames, and a stamp without its sprite isn't ready for pictures or
  // drags. Inactive children are passed over, as they would never be waited for with success.
  void WaitForPictures() {
    WaitFor("the stamps", [&] {
      for (const SceneObject& stamp : Layer().Owner().Children())
        if (stamp.IsActive() && !stamp.Get<Image>()->GetSprite()) return false;
      return true;
    });
    app.Step();
  }
  // Child 0 is none of the placed stamps, so place 0 is Child(1), which paths call Stamp[1].
  // Places follow the drawing order: after a reorder the same number means another stamp, while a
  // reference taken earlier keeps its own.
  SceneObject& Stamp(int place) const { return *Layer().Owner().Child(place + 1); }
  float Angle(int place) const { return Stamp(place).LocalEuler().z; }

  int ends = 0;
};

TEST_F(StampEditing, PutsStampsOnAPhotoWithTwoFingers) {
  OpenEditor();
  app.Wait(0.5f);
  app.TakePicture("stamps-catalogue");
  EXPECT_EQ(app.TextOf("Catalogue/Number"), "0/10");
  Add(1);
  app.TakePicture("stamps-first");
  EXPECT_EQ(Page()._backups, 1);

  // One finger moves it, and the tap that ends the way leaves it chosen.
  SceneObject& star = Stamp(0);
  app.Drag(star, {-150, 220});
  EXPECT_NEAR(star.LocalPosition().x, -150, 8);
  EXPECT_NEAR(star.LocalPosition().y, 220, 8);
  EXPECT_TRUE(Layer().IsSelect(0));
  EXPECT_EQ(Page()._backups, 2) << "one step for one gesture";

  // The second finger is beside it. Nothing moves when it comes or goes.
  const Vec3 place = star.LocalPosition();
  const float scale = star.LocalScale().x;
  app.Press(star);
  // The stamp has already moved a little when the second finger comes, so a jump back to its start
  // would show as well.
  app.Move({12, 0}, 2);
  const Vec3 moved = star.LocalPosition();
  app.Press(Spot::Units(app.PixelsAt(star).x + 150, app.PixelsAt(star).y), 1);
  EXPECT_EQ(star.LocalPosition(), moved);
  EXPECT_EQ(star.LocalScale().x, scale);
  // The second finger starts 150 to the side and moves 150 across. The line between the fingers
  // turns by 45 degrees and grows from 150 to about 212, a factor of 1.41, which is why the angle
  // must lie between 35 and 55 and the scale above 1.2 times the old one.
  app.Move({0, 150}, 10, 1);  // the other one rests
  EXPECT_GT(Angle(0), 35);
  EXPECT_LT(Angle(0), 55);
  EXPECT_GT(star.LocalScale().x, scale * 1.2f);
  const Vec3 grown = star.LocalScale();
  const float angle = Angle(0);
  app.Release(1);
  app.Move({80, 0});
  EXPECT_EQ(star.LocalPosition(), moved) << "the last finger of a pinch moves nothing";
  // A new second finger starts a new pinch from the present size and angle. Had the old distance
  // been kept, the stamp would change as soon as it touched.
  app.Press(Spot::Units(650, 1000), 1);
  app.Step(3);
  EXPECT_EQ(star.LocalScale(), grown);
  EXPECT_EQ(Angle(0), angle);
  app.Release(0);
  app.Release(1);
  EXPECT_NE(star.LocalPosition(), place);
  EXPECT_TRUE(Layer().IsSelect(0));
  app.TakePicture("stamps-twisted");
  const SceneObject& tools = app.Object("StampLayer/Stamp[1]/Frame/Tools");
  EXPECT_GT(tools.Up().y, 0.999f) << "they stay upright";

  // Also when the finger on the stamp only holds it.
  app.Press(star);
  app.Press(Spot::Units(app.PixelsAt(star).x + 250, app.PixelsAt(star).y), 1);
  // The distance shrinks from 250 to 200, hence the factor 0.8.
  app.Move({-50, 0}, 10, 1);
  EXPECT_NEAR(star.LocalScale().x, grown.x * 0.8f, 0.01f);
  app.Release(0);
  app.Release(1);
  EXPECT_TRUE(Layer().IsSelect(0)) << "that was no tap";

  // Its frame's button straightens it; that is no step to undo.
  const int backups = Page()._backups;
  app.Tap("StampLayer/Stamp[1]/Frame/Tools/Straighten");
  // The pinch has left it somewhere near 45 degrees, and the button takes it to exactly that, not
  // back to 0.
  EXPECT_EQ(Angle(0), 45);
  EXPECT_EQ(Page()._backups, backups);

  // A corner stays below the finger.
  Add(6);
  SceneObject& second = Stamp(1);
  const Vec2 corner = app.PixelsAt(*second.Find("Frame/BottomRight"));
  app.Drag(*second.Find("Frame/BottomRight"), {70, 40});
  EXPECT_LT(glm::distance(app.PixelsAt(*second.Find("Frame/BottomRight")), corner + Vec2(70, 40)), 3);
  app.TakePicture("stamps-corner");
  app.Drag(*second.Find("Frame/BottomRight"), {0, 260});

  // A copy stands where the first one does, and nothing is lost while its picture loads.
  app.Tap("Panel/Buttons/Copy");
  // Read before the copy's picture is there, so the values can't depend on a loaded image.
  const std::vector<IStampModel> copied = Editor().CreateIStampList();
  ASSERT_EQ(copied.size(), 3U);
  EXPECT_EQ(copied[2].stamp_id, copied[1].stamp_id);
  EXPECT_EQ(copied[2].pos, copied[1].pos);
  EXPECT_EQ(copied[2].scale, copied[1].scale);
  EXPECT_EQ(copied[2].rot_z, copied[1].rot_z);
  WaitForPictures();
  app.Drag(Stamp(2), {120, -330});

  // Order: the copy goes to the back, and no further.
  EXPECT_TRUE(Layer().IsSelect(2));
  // From place 2, two taps bring the copy to place 0 and the third must do nothing. The tap on
  // Forward then puts it at place 1, between the star and the stamp it was copied from.
  for (int i = 0; i < 3; ++i) app.Tap("Panel/Buttons/Backward");
  EXPECT_TRUE(Stamp(0).Get<Stamp2CreateItem>()->IsSelect());
  EXPECT_TRUE(app.IsShown("Placed/Viewport/Content/Stamp[1]/Selected")) << "the list has the same order";
  app.Tap("Panel/Buttons/Forward");
  EXPECT_TRUE(Stamp(1).Get<Stamp2CreateItem>()->IsSelect());
  app.TakePicture("stamps-three");

  // The back key closes the catalogue first, then the editor.
  app.Tap("Panel/Buttons/Add");
  app.Back();
  EXPECT_FALSE(app.IsShown("Catalogue"));
  EXPECT_EQ(ends, 0);
  // Taken while the editor is still open, to be handed back to it below.
  const std::vector<IStampModel> placed = Editor().CreateIStampList();
  app.Back();
  EXPECT_EQ(ends, 1);
  EXPECT_FALSE(app.IsShown("Stamp2EditManager/Edit"));
  app.TakePicture("stamps-done");

  // A stamp that went meanwhile is left out; the others keep what is theirs, also before they are loaded.
  const int lost = placed[1].stamp_id;
  ASSERT_NE(placed[0].stamp_id, lost);
  Own(ItemType::Stamp, lost, 0, 0);
  Edit(&placed);
  // Called before and after loading, as the arrival of a picture must not reset position, size or
  // angle.
  const auto same_as_placed = [&] {
    const std::vector<IStampModel> now = Editor().CreateIStampList();
    ASSERT_EQ(now.size(), 1U);
    EXPECT_EQ(now[0].pos, placed[0].pos);
    EXPECT_EQ(now[0].scale, placed[0].scale);
    EXPECT_EQ(now[0].rot_z, placed[0].rot_z);
  };
  same_as_placed();
  WaitForPictures();
  same_as_placed();
  EXPECT_EQ(app.TextOf("Placed"), "");
}

TEST_F(StampEditing, MovesSmallAndUnchosenStampsAtOnce) {
  OpenEditor();
  Add(1);
  SceneObject& star = Stamp(0);
  // At this size the frame's corners lie close to the middle of the stamp, where the drag begins.
  // If one of them took the finger, the scale would change and the position would not.
  star.Get<Stamp2CreateItem>()->SetScale(0.15f);
  const Vec3 scale = star.LocalScale();
  app.TakePicture("stamps-small");
  app.Drag(star, {-250, 100});
  EXPECT_EQ(star.LocalScale(), scale) << "the corners aren't in the way";
  EXPECT_NEAR(star.LocalPosition().x, -250, 8);
  const Vec3 place = star.LocalPosition();
  // The stamp's centre is put on two opposite corners of the photo, yet its tools must stay within
  // 280 across and 414 up or down of the middle.
  for (const Vec3 corner : {Vec3(-360, 450, 0), Vec3(360, -450, 0)}) {
    star.SetLocalPosition(corner);
    app.Step();
    const Vec2 tools = app.PixelsAt("StampLayer/Stamp[1]/Frame/Tools");
    EXPECT_LT(std::abs(tools.x - 360), 360 - 80) << "they stay on the photo";
    EXPECT_LT(std::abs(tools.y - 640), 450 - 36);
  }
  // Back to a height of about 100, from which the last drag by 200 leads to the expected 300.
  star.SetLocalPosition(place);
  Add(2);
  EXPECT_FALSE(Layer().IsSelect(0));
  // Adding the second stamp took the selection away. One drag has to choose the star and move it,
  // without a tap before.
  app.Drag(star, {0, 200});
  EXPECT_TRUE(Layer().IsSelect(0));
  EXPECT_NEAR(star.LocalPosition().y, 300, 12);
}

TEST_F(StampEditing, CountsWhatIsThere) {
  OpenEditor();
  app.Tap("Catalogue/Lights");
  app.Step(2);
  app.TakePicture("stamps-lights");
  Add(1);
  // Nine copies fill the ten places and the last three taps do nothing. One backup for the added
  // stamp and nine for the copies make 10.
  for (int i = 0; i < 12; ++i) app.Tap("Panel/Buttons/Copy");
  EXPECT_EQ(Editor().GetStampNum(), 10);
  EXPECT_EQ(Page()._backups, 10) << "what does nothing is no step";
  Edit();
  EXPECT_EQ(Editor().GetStampNum(), 10) << "without a list they stay";

  // The entry's button deletes its own stamp.
  const auto entry = [](int place) { return "Placed/Viewport/Content/Stamp[" + std::to_string(place) + "]"; };
  EXPECT_FALSE(app.IsShown(entry(9) + "/Delete"));
  app.Tap(entry(9));
  const Ref<Stamp2CreateItem> chosen = Stamp(8).Get<Stamp2CreateItem>();
  EXPECT_TRUE(chosen->IsSelect());
  app.TakePicture("stamps-many");
  app.Tap(entry(9) + "/Delete");
  EXPECT_FALSE(Layer().FindItem(chosen->GetManId()));
  EXPECT_EQ(Editor().GetStampNum(), 9);
  EXPECT_FALSE(app.Get<Button>("Panel/Buttons/Delete").IsInteractable()) << "nothing is chosen";

  Editor().DeleteAllStamp();
  app.Step();
  EXPECT_FALSE(app.IsShown("Panel/Placed")) << "there is nothing to list";
  // Without the list, the panel shrinks to the height of its buttons.
  EXPECT_NEAR(app.Object("Panel").Rect().Height(), app.Object("Panel/Buttons").Rect().Height(), 1);
  app.TakePicture("stamps-none");
  app.Tap("Panel/Buttons/Add");
  EXPECT_EQ(app.TextOf("Catalogue/Number"), "0/10");
  for (const auto& [name, size] : {std::pair("phone", std::pair(1080, 2400)), {"tablet", {1536, 2048}}}) {
    Renderer::SetScreenSize(size.first, size.second);
    app.Wait(0.2f);
    app.TakePicture(std::string("stamps-") + name);
  }
  Add(2);
  app.TakePicture("stamps-tablet-frame");
  // Ten stamps were made before and all are gone, but the new one still gets a higher id than
  // theirs.
  EXPECT_GT(Stamp(0).Get<Stamp2CreateItem>()->GetManId(), 9) << "ids are never used again";
}

TEST(StampEditHistory, ForgetsWhatWasUndoneWithTheNextStep) {
  Stamp2EditHistory history;
  // Makes three steps: from 0 to 1, from 1 to 2 and from 2 to 3.
  for (const float x : {1.0f, 2.0f, 3.0f}) {
    history.EntryUndoData({.pos = Vec3(x - 1)});
    history.EntryRedoData({.pos = Vec3(x)});
    history.SaveEdit();
  }
  // Two undos leave the step to 1 as the next to undo and the step to 2 as the next to redo.
  history.EndUndo();
  history.EndUndo();
  ASSERT_TRUE(history.GetUndoHistoryData() != nullptr && history.GetRedoHistoryData() != nullptr);
  EXPECT_EQ(history.GetUndoHistoryData()->redo.pos, Vec3(1));
  EXPECT_EQ(history.GetRedoHistoryData()->redo.pos, Vec3(2));
  // A new step after an undo drops what could be redone. It holds no position either: the 3
  // entered last must not linger in it.
  history.EntryPtiorityData(0, 1);
  history.SavePriority();
  EXPECT_FALSE(history.IsEnableRedo());
  EXPECT_EQ(history.GetUndoHistoryData()->type, Stamp2EditHistory::HistoryType::Priority);
  EXPECT_EQ(history.GetUndoHistoryData()->redo.pos, Vec3(0)) << "each step begins anew";
}

}  // namespace
}  // namespace tovrik
