/*
 * Drives the posing tool with drags and taps and measures where the bones end up, on figures with
 * hands, paws, a tail or a floating part. The tool and a camera reader share one event chain, and
 * the reader counts the drags that reach it, which shows who got the finger. The fixture plays the
 * page and gives the tool its Update after the app's frame in Step and Drag. Pose comes first in a
 * test, since it places the figure and starts the tool on it.
 */
#include "engine/anim/RotationLimits.h"
#include "engine/core/Project.h"
#include "src/editor/tools/PoseCtrlPoints.h"
#include "src/editor/tools/PositionCtrlPanel.h"
#include "src/editor/tools/RotationCtrlPanel2.h"
#include "src/ui/TapAction2.h"
#include "tests/app/FigureStage.h"

namespace tovrik {
namespace {

// A figure under the fingers, with a camera behind the tools that writes down what it gets.
class Posing : public FigureStage {
 protected:
  Posing() {
    app.LoadDocument(R"({ "name": "Layer", "rect": {}, "UiLayer": {}, "children": [
                          { "name": "input_canvas", "Image": { "_color": "clear" } } ] })");
    // The reader joins the chain before the tool, which Pose starts later. The newest is asked
    // first, so a handle gets the finger before the camera does.
    camera_reader.Startup(app.Object("input_canvas"), chain);
    camera_reader.SetAction_Drag([this](Vec2, Vec2, Vec2) { ++camera_moves; });
    Camera& camera = *Camera::Main();
    SceneObject& front = SceneObject::Create("FrontCamera");
    // The second camera hangs on the main one and moves with it. It draws the handles' layer
    // alone, after the main camera and with a fresh depth buffer, so that the figure never hides
    // them. The main camera gives up that layer, or the handles would be drawn twice.
    front.SetParent(camera.Owner());
    auto& handles = front.Add<Camera>();
    // The copy comes before the settings below, which it would otherwise overwrite.
    handles.CopySettings(camera);
    handles._culling_mask = Project::LayerMask("3DOverrideUI");
    handles._clear = Clear::Depth;
    handles._depth = 1;
    camera._culling_mask = ~Project::LayerMask("3DOverrideUI");
  }
  ~Posing() override {
    tool.End();
    app.Step();  // the handles take leave of the chain
  }

  // Places the figure and looks at its front from a distance that suits its height: with a height
  // of 1 the camera is 0.5 up and 2.6 away. The tool gets its figure before Startup and Start. To
  // pose another figure in the same test, end the tool and remove the old one first, as the loops
  // below do.
  void Pose(const std::string& name, float height) {
    figure = Place(name);
    // As large as one has it on a phone to pose it.
    SceneObject& camera = Camera::Main()->Owner();
    camera.SetPosition({0, height * 0.5f, height * 2.6f});
    camera.SetLocalEuler({0, 180, 0});
    app.Wait(1.5f);  // until nothing tells of the loading any more
    tool._zr_obj = figure;
    tool.Startup(chain);
    tool.Start();
    Step();
  }
  void Step(int frames = 1) {
    for (; frames > 0; --frames) {
      app.Step();
      tool.Update();
    }
  }
  // The spot is where the bone is now and doesn't follow it, so ask again after a movement.
  Spot At(const std::string& bone) const {
    const Vec2 pixels = Camera::Main()->WorldToScreen(figure->GetZRBoneObj(bone)->Owner().Position());
    return Spot::Pixels(pixels.x, pixels.y);
  }
  // Drags as the page runs it: the tool has its turn in each frame.
  void Drag(const Spot& spot, Vec2 units, int frames = 20) {
    // The way is cut into equal steps: 60 units down in 20 frames are 3 in each, with an Update
    // after each. The Step at the end lets the tool see that the finger is up.
    app.Press(spot);
    for (int i = 0; i < frames; ++i) {
      app.Move(units / static_cast<float>(frames), 1);
      tool.Update();
    }
    app.Release();
    Step();
  }
  // Applying a limit to a turn that already keeps it must change nothing. The absolute value is
  // needed because a quaternion and its negative are the same turn; 0.999999 leaves room for about
  // 0.16 degrees.
  void ExpectWithinLimits() const {
    for (const RotationLimit* limit : figure->_bone_root->GetAllBelow<RotationLimit>()) {
      const Quat turn = limit->Owner().LocalRotation(), allowed = limit->Apply(turn);
      EXPECT_GT(std::abs(glm::dot(turn, allowed)), 0.999999f) << limit->Owner().Name();
    }
  }

  // Declared before the reader and the tool, so it is destroyed after both.
  VekEvent::VekEventMgr chain;
  TapAction2 camera_reader;
  int camera_moves = 0;
  Ref<ZRObj> figure;
  PoseCtrlPoints tool;
};

TEST_F(Posing, AHandFollowsTheFingerAndStays) {
  Pose("Mano_tan", 1);
  std::string story;
  tool._start_change_act = [&](Ref<ZRObj>) { story += "start "; };
  tool._end_change_act = [&] { story += "end "; };
  tool._mode_change_act = [&](bool is_rot) { story += is_rot ? "turn " : "move "; };
  const Vec2 before = app.PixelsAt(At("R_Hand"));
  const Vec2 way(-60, 150);
  Drag(At("R_Hand"), way);
  // Lifting the finger doesn't end the change: "end" comes later, when the point is let go.
  EXPECT_EQ(story, "move start ");
  const Vec2 after = app.PixelsAt(At("R_Hand"));
  // The finger goes about 162 units, and the hand may miss its goal by less than 12.
  EXPECT_LT(glm::distance(after, before + way * app.PixelsPerUnit()), 12 * app.PixelsPerUnit());
  ExpectWithinLimits();
  Step(10);
  // Without a finger the solved pose must stand still, to the very pixel.
  EXPECT_EQ(app.PixelsAt(At("R_Hand")), after);
  app.TakePicture("posing-hand");

  // Beside the point the finger is the camera's, and a tap there lets the point go.
  EXPECT_EQ(camera_moves, 0);
  Drag(Spot::Units(60, 1200), {100, 0});
  EXPECT_GT(camera_moves, 0);
  EXPECT_TRUE(tool._ctrl_point_tail);
  app.Tap(Spot::Units(60, 1200));
  EXPECT_FALSE(tool._ctrl_point_tail);
  EXPECT_EQ(story, "move start end ");
}

TEST_F(Posing, TheHipsSinkIntoTheKnees) {
  const std::pair<const char*, std::vector<const char*>> figures[] = {
      {"Mano_tan", {"L_Foot", "R_Foot"}}, {"Kit_sune", {"L_Hindpaw", "R_Hindpaw", "L_Forepaw", "R_Forepaw"}}};
  for (const auto& [name, feet] : figures) {
    Pose(name, 1);
    const auto place_of = [&](const char* bone) { return figure->GetZRBoneObj(bone)->Owner().Position(); };
    const float hips = place_of("Hips").y;
    std::vector<Vec3> before;
    for (const char* foot : feet) before.push_back(place_of(foot));
    Drag(At("Hips"), {0, -60});
    app.TakePicture(std::string("posing-knees-") + name);
    EXPECT_LT(place_of("Hips").y, hips - 0.05f);
    // The hips went down and the feet did not, so the legs must have bent.
    for (size_t i = 0; i < feet.size(); ++i)
      EXPECT_LT(glm::distance(place_of(feet[i]), before[i]), 0.01f) << feet[i];
    ExpectWithinLimits();

    Drag(At("Root"), {0, 100});
    EXPECT_GT(place_of(feet[0]).y, before[0].y + 0.05f) << "the root takes all along";
    // The tool lets go of the figure before it is removed, and the next round starts it again.
    tool.End();
    diorama->RemoveZRObj(figure);
  }
}

TEST_F(Posing, AHingeTurnsByItsRingAsFarAsItGoes) {
  Pose("Mano_tan", 1);
  app.Tap(At("R_Elbow"));
  Step();
  ASSERT_TRUE(tool._rot_bone_ctrl_panel);
  // A hinge has one axis, so the first ring shows and the second doesn't.
  EXPECT_TRUE(tool._rot_bone_ctrl_panel->_axis_obj[0]->IsActive());
  EXPECT_FALSE(tool._rot_bone_ctrl_panel->_axis_obj[1]->IsActive());
  app.TakePicture("posing-ring");
  SceneObject& elbow = figure->GetZRBoneObj("R_Elbow")->Owner();
  const Quat before = elbow.LocalRotation();
  // Somewhere on the ring, up and down.
  const SceneObject& ring = tool._rot_bone_ctrl_panel->Owner();
  // With y and z both 0.14 this point lies halfway between the two axes, about 0.2 from the
  // middle, on the ring around x.
  const Vec2 grip = Camera::Main()->WorldToScreen(ring.ToWorld({0, 0.14f, 0.14f}));
  Drag(Spot::Pixels(grip.x, grip.y), {0, -400});
  EXPECT_FALSE(Near(before, elbow.LocalRotation()));
  ExpectWithinLimits();
  EXPECT_EQ(camera_moves, 0);
}

TEST_F(Posing, AChainBendsAsAWhole) {
  Pose("Kit_sune", 0.9f);
  app.Tap(At("Tail1"));
  tool.SetCtrlRotMode(true);
  ASSERT_TRUE(tool._rot_bone_ctrl_panel);
  tool._rot_bone_ctrl_panel->_turn_act({1, 0, 0}, 60);
  const ZRBoneObj& tail = *figure->GetZRBoneObj("Tail1");
  ASSERT_TRUE(tail.IsCtrl_MultiHinge());
  const Quat first = tail.Owner().LocalRotation();
  // This asks for 6000 degrees more, yet the links must stop at about 40. The lower bound shows
  // that they all share the bend.
  for (int i = 0; i < 100; ++i) tool._rot_bone_ctrl_panel->_turn_act({1, 0, 0}, 60);
  EXPECT_FALSE(Near(first, tail.Owner().LocalRotation()));
  for (const Ref<SceneObject>& link : tail._multi_hinge_target_bone_list) {
    const float angle = MathUtil::getAngle180(link->LocalEuler().x);
    EXPECT_GT(angle, 20) << link->Name();
    EXPECT_LT(angle, 40.5f) << link->Name();
  }
  ExpectWithinLimits();
}

TEST_F(Posing, AFloatingPartHasArrowsAndRings) {
  Pose("Gran_dol", 1.75f);
  ZRExPartsGroup& wings = *figure->GetFindZRPartsGroup("Wings");
  figure->SetUseZRPartsGroup(wings, "Root/Hips/Waist/Chest/Back_Point", false, true);
  app.Step();
  SceneObject& root = *wings.SetParentWorldFree(*figure)->GetRootObj();
  root.SetPosition({0.5f, 1, 0.3f});
  // The wings were put on and moved after the tool had started, so its points have to be made anew
  // before one can be tapped.
  tool.RecreateCtrlPointAll(false, true);
  Step(2);
  const Vec2 middle = Camera::Main()->WorldToScreen(root.Position());
  app.Tap(Spot::Pixels(middle.x, middle.y));
  Step();
  ASSERT_TRUE(tool._pos_ctrl_panel);
  ASSERT_TRUE(tool._rot_ctrl_panel);
  app.TakePicture("posing-floating");
  // A point on the upward arrow, given in the panel's own space. Pulling it up must lift the part
  // from its height of 1.
  const Vec2 arrow = Camera::Main()->WorldToScreen(tool._pos_ctrl_panel->Owner().ToWorld({0, 0.17f, 0}));
  Drag(Spot::Pixels(arrow.x, arrow.y), {0, 150});
  EXPECT_GT(root.Position().y, 1.1f);
  tool.EndFunnelEdit();
  EXPECT_FALSE(tool._ctrl_point_tail);
}

TEST_F(Posing, PointsCanBeFoundOnEachFigure) {
  const std::pair<const char*, float> figures[] = {
      {"Mano_tan", 1}, {"Gran_dol", 1.75f}, {"Kit_sune", 0.9f}, {"Robo_pup", 0.6f}};
  for (const auto& [name, height] : figures) {
    Pose(name, height);
    app.TakePicture(std::string("points-") + name);
    tool.SetViewLv(PoseCtrlPoints::ViewLv::PRO_2, true);
    Step();
    app.TakePicture(std::string("points-all-") + name);
    app.Tap(At("Head"));
    ASSERT_TRUE(tool._ctrl_point_tail) << name;
    // Even with the points of the highest level shown, the tap must find the head's own point and
    // not a neighbour's.
    EXPECT_EQ(tool._ctrl_point_tail->Get<PoseCtrlPoint>()->_bone, figure->GetZRBoneObj("Head"));
    tool.SetCtrlRotMode(true);
    Step();
    app.TakePicture(std::string("rings-") + name);
    const auto arrows = PositionCtrlPanel::CreateAndSetupObject(*figure->_top_obj, chain, true);
    // Letting the point go leaves the arrows made above alone in the picture. They don't belong to
    // the tool, so the test destroys them itself.
    tool.CancelCtrlPoint();
    Step();
    app.TakePicture(std::string("arrows-") + name);
    arrows->Owner().Destroy();
    tool.End();
    diorama->RemoveZRObj(figure);
  }
}

}  // namespace
}  // namespace tovrik
