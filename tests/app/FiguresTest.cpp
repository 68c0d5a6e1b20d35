/*
 * Places sample figures on a bare stage and checks how they take poses, carry exchangeable parts,
 * move and are enclosed by boxes. Most checks have the figure make a pose of itself and compare it
 * by value with an earlier one, or read from it the names of the parts in use. Several tests let
 * the app step between a change and the check, because motions and hanging parts advance with the
 * frames. The pictures saved on the way are not compared with anything.
 */
#include "engine/graphics/Photo.h"
#include "src/figure/MeshHitData.h"
#include "src/figure/ZRBoneObj.h"
#include "src/figure/uncalled/ParentConstraintModel.h"
#include "tests/app/FigureStage.h"

namespace tovrik {

ENGINE_COMPONENT(FigureStagePage)

namespace {

using Figures = FigureStage;

// The model is returned by value and stays as it was when the figure changes, which the
// comparisons of before and after rely on.
ZRPose::MODEL Taken(ZRObj& figure) {
  return figure.CreateZRPose("", -1)->CreateModel();
}

// Keeps the order of the list and puts a space after every name, the last one too, so expected
// strings must end in a space, as in "Crest_plume Shoulders_down ".
std::string PartsInUse(ZRObj& figure) {
  std::string names;
  for (const std::string& name : Taken(figure).GetUseAllPartsNameList()) names += name + " ";
  return names;
}

// Photos side by side, to be looked at.
class Sheet {
 public:
  // The count fixes the width of the picture in advance, so Add must not be called more often than
  // that.
  explicit Sheet(int count) : _picture(WIDTH * count, HEIGHT) {}
  void Add() {
    // Photos go from left to right: the third begins at pixel 360 * 2 = 720.
    _picture.SetPixels(WIDTH * _count++, 0, WIDTH, HEIGHT,
                       TakePhoto(*Camera::Main(), WIDTH, HEIGHT)->Pixels());
  }
  void Save(const std::string& name) const {
    platform::Storage::WriteFile("build/pictures/" + name + ".png", _picture.EncodePng());
  }

 private:
  static constexpr int WIDTH = 360, HEIGHT = 480;
  Texture _picture;
  int _count = 0;
};

TEST_F(Figures, StandInTheirPosesAsTheyWereMade) {
  for (const std::string name : {"Mano_tan", "Gran_dol", "Kit_sune", "Robo_pup"}) {
    ZRObj& figure = Place(name);
    const auto presets = figure.GetZRPoseList_Preset();
    EXPECT_GE(presets.size(), 3u);
    Sheet sheet(static_cast<int>(presets.size()));
    for (const ZRPose::Ptr& pose : presets) {
      figure.SetZRPose(pose->GetUniqueName());
      EXPECT_EQ(figure._now_zr_pose, pose);
      // Against the preset only the lists of elements are compared; the round trip below compares
      // whole models.
      EXPECT_TRUE(AreValEqual(Taken(figure).zr_pose_element_list, pose->CreateModel().zr_pose_element_list))
          << name << " " << pose->_name;
      app.Step();
      sheet.Add();
      const ZRPose::MODEL taken = Taken(figure);
      // Going through Pose0 makes sure that the next call has something to change; otherwise a
      // call that did nothing would pass for the other presets.
      figure.SetZRPose("Pose0");
      figure.SetZRPose(taken.toZRPose(), true);
      app.Step();
      EXPECT_TRUE(Taken(figure).IsValEqual(taken)) << name << " " << pose->_name;
    }
    sheet.Save("poses-" + name);
    // The figures are all placed at the same spot, so this one has to go before the next comes.
    // The reference must not be used after this.
    diorama->RemoveZRObj(figure);
  }
}

TEST_F(Figures, KeepWhatTheUserHasTurned) {
  ZRObj& figure = Place("Mano_tan");
  // A bone that the arrangement of the antennas turns too.
  const Ref<SceneObject> bone = figure.GetFindZRTransformParts("Antenna_back")->_element_list.front()._obj;
  // The bone is turned directly, without the figure being told, so saving has to read the angles
  // from the scene itself.
  bone->SetLocalEuler({10, 20, 30});
  ASSERT_TRUE(figure.SaveZRPose_User2("mine", 4));
  const ZRPose::MODEL saved = Taken(figure);
  // Leaves the saved pose, so that finding it again below proves that it was loaded and applied.
  figure.SetZRPose("Pose3");
  EXPECT_FALSE(Taken(figure).IsValEqual(saved));

  figure.LoadPoseAll_User();
  const ZRPose::Ptr pose = figure.GetUserZRPose_bySlotNum(4);
  ASSERT_TRUE(pose);
  // The unique name is put together from the name "mine" and the slot 4.
  EXPECT_EQ(pose->GetUniqueName(), "_is_preset:0_mine_4");
  EXPECT_FALSE(figure.CreateZRPose("", -1)->IsValEqual(*pose));
  figure.SetZRPose(pose, true);
  EXPECT_TRUE(Taken(figure).IsValEqual(saved));
  EXPECT_TRUE(figure.CreateZRPose("", -1)->IsValEqual(*pose));
  // The name of the picture stands in the file only; the loaded pose gives a model without it.
  EXPECT_EQ(
      ZRPose::MODEL::Create_fromJsonStr(*platform::Storage::ReadFile(figure.GetZRPosePath_User(4)))->img_file,
      "pose_slot_4.jpg");
  EXPECT_EQ(pose->CreateModel().img_file, std::nullopt);

  // A file that can't be read is reported and skipped, while slot 4 still loads. The list has one
  // entry after this second loading, so loading replaces the list and doesn't add to it.
  platform::Storage::WriteFile(figure.GetZRPosePath_User(5), "{ damaged");
  app.ExpectError("User ZRPose Not Found:");
  figure.LoadPoseAll_User();
  EXPECT_EQ(figure._user_zr_pose_list.size(), 1u);
}

TEST_F(Figures, UseDefaultPartsForThoseThatTheUserLacks) {
  ZRObj& figure = Place("Gran_dol");
  figure.SetUseChangeParts("Crest", "Crest_horns");
  figure.SetUseTransformParts("Shoulders", "Shoulders_up");
  figure.SetUseZRPartsGroup(*figure.GetFindZRPartsGroup("Wings"), "Root/Hips/Waist/Chest/Back_Point", false,
                            true);
  // The pose is recorded while the user still owns everything, so it names parts that are missing
  // later.
  const ZRPose::Ptr pose = figure.CreateZRPose("armed", -1);
  EXPECT_EQ(PartsInUse(figure), "Crest_horns Wings Shoulders_up ");
  EXPECT_EQ(figure.GetCost(), 100);

  // Takes three parts of package 2 away. The figure keeps wearing them until a pose is set.
  for (const int parts_idx : {4, 6, 8}) Own(ItemType::FigureParts, 2, parts_idx, 0);
  EXPECT_EQ(pose->_parts.CheckMissingParts(2).size(), 3u);
  // With false, the crest and the wings stay on although they are missing, and only the shoulders
  // fall back to their default.
  figure.SetZRPose(pose, false);
  EXPECT_EQ(PartsInUse(figure), "Crest_horns Wings Shoulders_down ");  // arrangements are always checked
  // With true, ownership counts for all parts: the crest goes back to Crest_plume, while the wings
  // have no default and come off. The cost falls from 100 to 80 with them.
  figure.SetZRPose(pose, true);
  EXPECT_EQ(PartsInUse(figure), "Crest_plume Shoulders_down ");
  EXPECT_EQ(figure.GetCost(), 80);
}

TEST_F(Figures, HangPartsOnTheirPoints) {
  ZRObj& figure = Place("Gran_dol");
  // Paths of points begin with a slash, but Find is given them without it, hence the substr(1)
  // further down.
  const std::string right = "/Root/Hips/Waist/Chest/R_Arm/R_Elbow/R_Hand/R_Hand_Point";
  const std::string left = "/Root/Hips/Waist/Chest/L_Arm/L_Elbow/L_Hand/L_Hand_Point";
  const auto put = [&](const char* group, const std::string& point) {
    figure.SetUseZRPartsGroup(*figure.GetFindZRPartsGroup(group), point, false, true);
  };
  put("Blade", right);
  const Quat turned = AngleAxis(40, {0, 0, 1});
  const Ref<ParentVek> hold = figure.GetFindZRPartsJoint("Long_blade")->_parent_component;
  // Set by hand after the blade was put on, so that putting on the rifle next would show if it
  // reset the other joints.
  hold->_offset_rot = turned;
  put("Rifle", left);
  EXPECT_TRUE(Near(hold->_offset_rot, turned)) << "what the user has turned stays so";
  EXPECT_EQ(PartsInUse(figure), "Crest_plume Blade Rifle Shoulders_down ");
  const SceneObject& blade = *figure.GetFindZRParts("Long_blade")->GetRootObj();
  figure.GetZRBoneObj("R_Arm")->Owner().SetLocalEuler({0, 0, 60});
  // Taken before the blade has followed the arm. The pose must be the same after the step, so it
  // can't depend on whether the hanging parts have caught up.
  const ZRPose::MODEL taken_at_once = Taken(figure);
  app.Step();
  EXPECT_TRUE(Taken(figure).IsValEqual(taken_at_once));
  EXPECT_TRUE(Near(blade.Position(), figure.Find(right.substr(1))->Position()));

  // What is in the way comes off, the rest stays.
  put("Blade", left);
  EXPECT_EQ(PartsInUse(figure), "Crest_plume Blade Shoulders_down ");

  // The rifle hangs on a point of the blade, and goes where it goes.
  auto& grip = figure.GetFindZRParts("Long_blade")->GetRootObj()->AddChild("Grip").Add<ZRPartsJointPoint>();
  grip._point_name = grip._kind_name = "Grip";
  // The point has to be entered in the list of the rifle's parts as one they can hang on; adding
  // the component to the scene isn't enough for that.
  figure.GetFindZRParts("Beam_rifle")->_can_zr_parts_joint_point_list.emplace_back(grip);
  put("Rifle", figure.GetObjLocalPath(grip.Owner()));
  // The point belongs to another group, so it is written as that group's name and the point's
  // name, not as a path.
  EXPECT_EQ(figure.GetFindZRPartsGroup("Rifle")->CreateAttachString(figure), "#ZRExPartsGroup:Blade:Grip");
  // The kind is that of the hand at the end of the chain, not "Grip": the rifle hangs on the blade
  // and the blade on the left hand. It turns to R_Hand below when the blade alone is moved.
  EXPECT_EQ(figure.GetFindZRPartsJoint("Beam_rifle")->GetJointPointKindName(), "L_Hand");
  put("Blade", right);
  EXPECT_EQ(PartsInUse(figure), "Crest_plume Blade Rifle Shoulders_down ");
  EXPECT_EQ(figure.GetFindZRPartsJoint("Beam_rifle")->GetJointPointKindName(), "R_Hand");
  const ZRPose::Ptr pose = figure.CreateZRPose("armed", -1);
  // Without the blade the rifle has nothing to hang on, so both stay off although the rifle is
  // owned. Trying the same pose again with the blade shows that the failed attempt took nothing
  // out of it.
  for (const bool has_blade : {false, true}) {
    Own(ItemType::FigureParts, 2, 1, has_blade);
    figure.SetZRPose(pose, true);
    EXPECT_EQ(PartsInUse(figure),
              has_blade ? "Crest_plume Blade Rifle Shoulders_down " : "Crest_plume Shoulders_down ");
  }
  figure.RemoveUseJoint(figure.GetFindZRParts("Long_blade"), true);
  EXPECT_EQ(PartsInUse(figure), "Crest_plume Shoulders_down ");
}

TEST_F(Figures, TellWhoeverMakesTemplatesOfTheirParts) {
  ZRObj& figure = Place("Gran_dol");
  const std::string hand = "/Root/Hips/Waist/Chest/R_Arm/R_Elbow/R_Hand/R_Hand_Point";
  ZRExPartsGroup& group = *figure.GetFindZRPartsGroup("Blade");
  // A copy, since the group's own list is emptied next and has to be filled again from the scene,
  // in the same order.
  const auto authored = group._zr_parts_list;
  group._zr_parts_list.clear();
  group.UpdateZRPartsList_Editor();
  EXPECT_EQ(group._zr_parts_list, authored);
  EXPECT_FALSE(group.IsUse_Editor());
  figure.SetUseZRPartsGroup(group, hand, false, true);
  EXPECT_TRUE(group.IsUse_Editor());

  ZRPartsJoint& joint = *figure.GetFindZRPartsJoint("Long_blade");
  // The joint forgets its type and its parent component, and SetData_Editor must work out both the
  // type and the kind of point again from the objects.
  joint._joint_type = ZRPartsJoint::JointType::NOT_USE;
  joint._parent_component = nullptr;
  joint.SetData_Editor(joint.Owner(), joint.Owner());
  EXPECT_EQ(joint._joint_type, ZRPartsJoint::JointType::PARENT_CONSTRAINT);
  EXPECT_EQ(joint.GetJointPointKindName(), "R_Hand");

  ZRParts& parts = *joint.GetZRParts();
  const ZRParts::MODEL record = parts.CreateModel(figure.Owner());
  parts._can_zr_parts_joint_point_list.clear();
  // The record finds the same parts in the figure and doesn't make new ones. It also refills the
  // list of points emptied above, as the next check shows.
  EXPECT_EQ(record.toZRParts(figure), Ref(parts));
  EXPECT_EQ(parts.CreateModel(figure.Owner()).can_zr_joint_point_path_list,
            record.can_zr_joint_point_path_list);

  // How it hung before.
  EXPECT_FALSE(joint.IsUseParentConstraint_del());
  auto& constraint = parts.GetRootObj()->Add<ParentConstraint>();
  constraint.AddSource({.object = figure.Find(hand.substr(1))});
  constraint.SetTranslationOffsets({{0, 1, 0}});
  EXPECT_TRUE(joint.IsUseParentConstraint_del());
  // The older constraint names its source as an object; the conversion turns that into a path with
  // a leading slash and keeps the offset (0, 1, 0).
  const auto newer =
      ParentVek::MODEL::ConvFromParentConstraintModel(ParentConstraintModel::Create(constraint, figure));
  EXPECT_TRUE(newer.IsValEqual({hand, {0, 1, 0}, NO_ROTATION}));
}

TEST_F(Figures, LetFloatingPartsGoWhereTheyHang) {
  ZRObj& figure = Place("Gran_dol");
  ZRExPartsGroup& wings = *figure.GetFindZRPartsGroup("Wings");
  figure.SetUseZRPartsGroup(wings, "Root/Hips/Waist/Chest/Back_Point", false, true);
  app.Step();
  const Vec3 place = wings.GetFindUseZRParts()->GetRootObj()->Position();
  // Setting the wings free exchanges them for Wing_float, so the root object is looked up anew
  // below and not kept from before.
  EXPECT_EQ(wings.SetParentWorldFree(figure)->GetName(), "Wing_float");
  // Bending the chest would carry along wings that still hung on the back.
  figure.GetZRBoneObj("Chest")->Owner().SetLocalEuler({40, 0, 0});
  app.Step();
  const SceneObject& floating = *wings.GetFindUseZRParts()->GetRootObj();
  EXPECT_TRUE(Near(floating.Position(), place));

  // It stays where it is when the pose comes back.
  const ZRPose::Ptr pose = figure.CreateZRPose("", -1);
  figure.SetZRPose("Pose0");
  figure.SetZRPose(pose, true);
  EXPECT_TRUE(Near(wings.GetFindUseZRParts()->GetRootObj()->Position(), place));
  Sheet sheet(1);
  sheet.Add();
  sheet.Save("floating-wings");
}

TEST_F(Figures, MoveFromOnePoseToAnother) {
  ZRObj& figure = Place("Mano_tan");
  const ZRPose::Ptr target = figure.GetZRPose_Preset("Pose2");
  const ZRPose::MODEL before = Taken(figure);
  bool is_end = false;
  const TaskHandle motion = app.Get<PageBase>("Page").StartTask(
      figure.StartLoadChangePoseMotion(target, 0.5f, [&] { is_end = true; }));
  // Six steps must fall short of the half second and eighteen must exceed it. The callback tells
  // the two apart, and the target only has to be the current pose once the motion is over.
  app.Step(6);
  EXPECT_FALSE(Taken(figure).IsValEqual(before));
  EXPECT_FALSE(is_end);
  app.Step(12);
  EXPECT_TRUE(is_end);
  EXPECT_EQ(figure._now_zr_pose, target);
  EXPECT_TRUE(AreValEqual(Taken(figure).zr_pose_element_list, target->CreateModel().zr_pose_element_list));
}

TEST_F(Figures, StopMovingWhenAnotherPoseComes) {
  ZRObj& figure = Place("Mano_tan");
  int ends = 0;
  const auto move = [&] {
    app.Get<PageBase>("Page").StartTask(
        figure.StartLoadChangePoseMotion(figure.GetZRPose_Preset("Pose2"), 0.5f, [&] { ++ends; }));
    // Few enough steps that the motion is still under way when the move returns.
    app.Step(3);
  };
  move();
  figure.SetZRPose("Pose3");  // such as by undoing
  const ZRPose::MODEL undone = Taken(figure);
  // Far more steps than the motion needed, so any part of it still running would have overwritten
  // the pose by now.
  app.Step(40);
  EXPECT_TRUE(Taken(figure).IsValEqual(undone));
  // A motion that is broken off still calls its end callback, and just once.
  EXPECT_EQ(ends, 1);

  move();
  // Removing the figure ends its motion too. From here on only the counter is read, not the
  // figure.
  diorama->RemoveZRObj(figure);
  app.Step(40);
  EXPECT_EQ(ends, 2);
}

TEST_F(Figures, AreFoundByTheirBoxesHoweverTheyStand) {
  for (const float turn : {0.0f, 45.0f, 180.0f}) {
    ZRObj& figure = Place("Mano_tan");
    figure._top_obj->SetLocalEuler({0, turn, 0});
    figure._top_obj->SetLocalScale(Vec3(2));
    // The box doesn't follow by itself here; it is updated after turning and scaling.
    figure.UpdateBoundsBoxCollider();
    const Bounds seen = *WorldRenderer::BoundsBelow(figure.Owner());
    const Bounds box = figure._bounds_box_col->WorldBounds();
    EXPECT_TRUE(box.Contains(seen.center));
    EXPECT_NEAR(box.extents.y, seen.extents.y, 0.02f);
    // The width may be larger, because the bounds of a turned box enclose its corners: at 45
    // degrees a square of half width 1 reaches out to 1.41. Turning about the vertical axis leaves
    // the height alone, so that is compared closely.
    EXPECT_GE(box.extents.x, seen.extents.x * 0.99f);
    const Ref<ZRBoneObj> hand = figure.GetZRBoneObj_fromBody("R_Hand");
    const Ref<MeshHitData> hit = figure.GetFindMeshHitData(hand);
    ASSERT_TRUE(hit);
    diorama->RemoveZRObj(figure);
  }
  // One that was made by hand counts instead.
  ZRObj& figure = Place("Mano_tan");
  SceneObject& by_hand = figure.Owner().AddChild("BoundingBoxOR");
  by_hand.Add<BoundingBoxOR>();
  const Ref<BoxCollider> box = by_hand.Add<BoxCollider>();
  figure.UpdateBoundsBoxCollider();
  // The very same collider is expected, not one of equal size.
  EXPECT_TRUE(figure._bounds_box_col == box);
}

}  // namespace
}  // namespace tovrik
