/*
 * Pins down the arithmetic of angles, directions, rounding and size ratios, then the helpers that
 * pick, measure and follow scene objects. The number tests call static functions with tables of
 * input and expected result, and print the input where a bare failure wouldn't name it. The
 * geometry tests share a fixture whose app is made anew for each test, and build their objects in
 * it. Expected values were chosen at ties, limits and empty input, so they also fix which of
 * several equal candidates wins.
 */
#include "src/core/util/MathUtil.h"

#include "engine/graphics/Light.h"
#include "engine/graphics/ModelRenderer.h"
#include "engine/testing/TestDriver.h"
#include "src/core/SizeFitting.h"
#include "src/core/util/Storage.h"
#include "src/core/util/SyncCamera.h"
#include "src/core/util/UtilGeometry.h"
#include "tests/app/FreshDevice.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

TEST(MathUtil, FoldsAnglesEachInItsWay) {
  // Above 180 the angle is mirrored, not made negative: 200 gives 360 - 200 = 160. Whole turns go
  // first, 540 - 360 = 180, and negative angles stay as they are.
  for (const auto& [angle, folded] : {std::pair(-200, -200), {540, 180}, {200, 160}, {90, 90}})
    EXPECT_FLOAT_EQ(MathUtil::ConvAngle180(static_cast<float>(angle)), static_cast<float>(folded)) << angle;
  // The centred variant keeps the direction: 270 becomes 270 - 360 = -90, where the plain one
  // below gives 90.
  Vec3 angles(90, 270, 360);
  MathUtil::ConvAngle180_center(angles);
  EXPECT_EQ(angles, Vec3(90, -90, 0));
  angles = {90, 270, -200};
  MathUtil::ConvAngle180(angles);
  EXPECT_EQ(angles, Vec3(90, 90, -200));
  // By value, -90 gains a turn and 200 is mirrored to 160; the overload that takes a pointer
  // leaves 200 alone.
  for (const auto& [angle, folded] : {std::pair(-90, 270), {200, 160}, {90, 90}})
    EXPECT_FLOAT_EQ(MathUtil::ConvAngle360(static_cast<float>(angle)), static_cast<float>(folded)) << angle;
  float angle = 200;
  MathUtil::ConvAngle360(&angle);
  EXPECT_EQ(angle, 200);
  EXPECT_FLOAT_EQ(MathUtil::getAngle180(-200), 160);
  EXPECT_FLOAT_EQ(MathUtil::getAngle180(540), 180);

  // Limits hold modulo a full turn, and an angle within them comes back unreduced: 350 is -10 and
  // stays 350. 200 is -160, nearer to -30, which is returned as 330.
  for (const auto& [inside, clamped] : {std::pair(350, 350), {200, 330}, {100, 30}, {-350, -350}})
    EXPECT_FLOAT_EQ(MathUtil::ClampAngle(static_cast<float>(inside), -30, 30), static_cast<float>(clamped))
        << inside;
}

TEST(MathUtil, TellsDirections) {
  // Angles run counterclockwise from +y: left is 90, down 180, right 270. The half-turn variant
  // differs only for the last case, 270 - 360 = -90.
  const Vec2 origin(0);
  const struct {
    Vec2 from, to;
    float full, half;
  } cases[] = {{origin, {0, 1}, 0, 0},
               {{1, 0}, origin, 90, 90},
               {{0, 1}, origin, 180, 180},
               {{-1, 0}, origin, 270, -90}};
  for (const auto& way : cases) {
    EXPECT_NEAR(MathUtil::getFromToAngle(way.from, way.to), way.full, 1e-4f);
    EXPECT_NEAR(MathUtil::getFromToAngle180(way.from, way.to), way.half, 1e-4f);
    EXPECT_NEAR(MathUtil::getFromToRad(way.from, way.to), glm::radians(way.full), 1e-4f);
  }
  // The axis of the largest component wins, with its sign. A tie of x and y goes to x, a zero
  // vector gives -x, and an empty list of candidates gives zero.
  EXPECT_EQ(MathUtil::GetNearWorldVec3({1, 1, 0}), Vec3(1, 0, 0));
  EXPECT_EQ(MathUtil::GetNearWorldVec3({0, 0, 0}), Vec3(-1, 0, 0));
  EXPECT_EQ(MathUtil::GetNearWorldVec3({0.1f, -2, 1}), Vec3(0, -1, 0));
  EXPECT_EQ(MathUtil::GetNearVec3({1, 0, 0}, {}), Vec3(0));

  // Heights and the normal's length don't count: on the plane y = 0 the vectors are (1, 0, 0) and
  // (0, 0, 1), a quarter turn whose sign changes with their order. A vector along the normal has
  // no projection left and gives 0.
  EXPECT_NEAR(MathUtil::SignedAngle_ProjectOnPlane({1, 5, 0}, {0, -3, 1}, {0, 2, 0}), -90, 1e-4f);
  EXPECT_NEAR(MathUtil::SignedAngle_ProjectOnPlane({0, -3, 1}, {1, 5, 0}, {0, 2, 0}), 90, 1e-4f);
  EXPECT_EQ(MathUtil::SignedAngle_ProjectOnPlane({0, 1, 0}, {1, 0, 0}, {0, 1, 0}), 0);

  const Quat turned = engine::FromEuler({10, 20, 30});
  EXPECT_TRUE(engine::Near(MathUtil::ResetRot(turned, MathUtil::Y), engine::FromEuler({10, 0, 30})));
  // Only a single axis is reset; two flags together leave the rotation as it was.
  EXPECT_TRUE(engine::Near(MathUtil::ResetRot(turned, MathUtil::X | MathUtil::Y), turned));
  EXPECT_TRUE(engine::Near(MathUtil::getZZeroQuaternion(turned), engine::FromEuler({10, 20, 0})));
}

TEST(Numbers, AreRoundedClampedAndFitted) {
  // Halves go up, not away from zero: -2.5 gives -2, as floor(-2.5 + 0.5) does.
  for (const auto& [value, rounded] : {std::pair(2.45f, 2), {2.5f, 3}, {-2.5f, -2}, {-2.6f, -3}, {4.0f, 4}})
    EXPECT_EQ(Util::RoundHalfUp(value), rounded) << value;
  for (const auto& [value, clamped] : {std::pair(-1, 0), {5, 5}, {11, 10}}) {
    int number = value;
    // The upper limit comes first, and the number is changed in place.
    Util::Clamp(number, 10, 0);
    EXPECT_EQ(number, clamped);
  }
  using Ratio = RatioCalculation;
  const auto type = Ratio::DefaultType::W256H256;
  // The ratio is the default side over the given one: 256 / 1024 = 0.25. The limited variant stops
  // at 1, where 256 / 128 would be 2. The flag picks the height, 844 / 422 = 2, and an unknown
  // type counts as 390 wide, 390 / 39 = 10.
  EXPECT_FLOAT_EQ(Ratio::LimitedCalculateInDefaultValue(type, false, 1024, 1), 0.25f);
  EXPECT_FLOAT_EQ(Ratio::LimitedCalculateInDefaultValue(type, false, 128, 1), 1);
  EXPECT_FLOAT_EQ(Ratio::CalculateInDefaultValue(Ratio::DefaultType::W390H844, true, 422), 2);
  EXPECT_FLOAT_EQ(Ratio::CalculateInDefaultValue(static_cast<Ratio::DefaultType>(9), false, 39), 10);
  EXPECT_GT(Storage::GetFreeDiscSpaceMB(), 0);
}

TEST(Numbers, OfFreeSpaceAreThoseOfTheDiskWithTheFiles) {
  const FreshDevice device;
  const std::filesystem::path elsewhere = "/dev/shm/tovrik" + std::to_string(::getpid());
  platform::Storage::SetFolders(elsewhere, device.folder);
  // space() throws for a missing path, so the folder has to exist by now. The two readings are
  // taken one after the other, hence the tolerance of 50 MB.
  const auto bytes = static_cast<double>(std::filesystem::space(elsewhere).available);
  EXPECT_NEAR(static_cast<double>(Storage::GetFreeDiscSpaceMB()), bytes / (1024 * 1024), 50);
  std::filesystem::remove(elsewhere);
}

// Boxes along the z axis, seen from the origin.
class GeometryTest : public testing::Test {
 protected:
  static SceneObject& AddBox(const std::string& name, Vec3 position, Vec3 size = Vec3(1)) {
    SceneObject& object = SceneObject::Create(name);
    object.SetPosition(position);
    object.Add<BoxCollider>().SetSize(size);
    return object;
  }
  TestDriver app;
  Ray forward;
};

TEST_F(GeometryTest, FindsTheObjectThatStandsNearest) {
  AddBox("wall", {0, 0, 3}, {9, 9, 1});
  SceneObject& near = AddBox("near", {3, 0, 5}, {9, 9, 1});
  SceneObject& best = AddBox("best", {0.25f, 0, 7});
  SceneObject& far = AddBox("far", {0.4f, 0, 9});
  near.Add<Light>();
  best.Add<Light>();
  far.Add<Light>();
  // The point decides, not the order along the ray: far is about 0.64 from it, best about 1.52.
  // The wall is hit first but has no Light, so it never counts.
  EXPECT_EQ(Util::Raycast_DistanceSort<Light>(forward, {0, 0, 8.5f}), &far);
  EXPECT_EQ(Util::Raycast_DistanceSort<Light>(forward, {3, 0, 4}), &near);
  EXPECT_EQ(Util::Raycast_DistanceSort<Camera>(forward, {}), nullptr);

  Camera& camera = SceneObject::Create("camera").Add<Camera>();
  camera._is_main = true;
  // The 2D variant is given no camera, so one is marked as main beforehand. The point is where
  // best appears on the screen, at distance 0 from it.
  const Vec2 point(camera.WorldToScreen(best.Position()));
  EXPECT_EQ(Util::Raycast_DistanceSort2D<Light>(forward, point), &best);
}

TEST_F(GeometryTest, PicksAmongHits) {
  const Ref<SceneObject> a = SceneObject::Create("a"), b = SceneObject::Create("b"),
                         c = SceneObject::Create("c");
  const auto hit = [](Ref<SceneObject> object, float distance) {
    RayHit made;
    made.object = object;
    made.distance = distance;
    return made;
  };
  const std::vector<RayHit> hits{hit(a, 5), hit(b, 2), hit(c, 2)};
  // b and c are equally near; the earlier hit wins until the filter drops it.
  EXPECT_EQ(Util::GetRaycastHit_DistanceMin(hits)->object, b);
  EXPECT_EQ(
      Util::GetRaycastHit_DistanceMin(hits, [&](const RayHit& found) { return found.object != b; })->object,
      c);
  EXPECT_FALSE(Util::GetRaycastHit_DistanceMin({}));
  // Here c is taken, the first target that isn't null. The next call returns a, the first in the
  // list of hits, although c leads its targets.
  EXPECT_EQ(Util::GetTargetRaycastHit(hits, {nullptr, c, a})->object, c);
  EXPECT_EQ(Util::GetTargetObj_fromRaycastHitAry(hits, {c, a})->object, a);
  EXPECT_FALSE(Util::GetTargetObj_fromRaycastHitAry(hits, {nullptr}));
}

TEST_F(GeometryTest, MeasuresObjects) {
  SceneObject& object = SceneObject::Create("object");
  object.SetPosition({10, 0, 0});
  // Without a mesh the bounds shrink to the object's own position; the old variant answers in
  // local space, so its centre is 0.
  EXPECT_EQ(Util::CreateBoundsObj(object).center, Vec3(10, 0, 0));
  EXPECT_EQ(Util::CreateBoundsObj_old(object).center, Vec3(0));

  for (const bool is_active : {true, false}) {
    SceneObject& child = object.AddChild("part");
    child.SetLocalPosition({0, is_active ? 3 : 30, 0});
    child.SetLocalScale(Vec3(2));
    child.Add<MeshRenderer>()._mesh = Mesh::BuiltIn("cube");
    child.SetActive(is_active);
  }
  // The active cube spans y from 2 to 4, yet Min().y is 0, because the object's own position is
  // included. With false the inactive child counts too: 30 + 1 = 31. The old variant takes just
  // the active mesh, in local space.
  EXPECT_EQ(Util::CreateBoundsObj(object).Max(), Vec3(11, 4, 1));
  EXPECT_EQ(Util::CreateBoundsObj(object).Min(), Vec3(9, 0, -1));
  EXPECT_EQ(Util::CreateBoundsObj(object, false).Max().y, 31);
  EXPECT_EQ(Util::CreateBoundsObj_old(object).center, Vec3(0, 3, 0));
  EXPECT_EQ(Util::CreateBoundsObj_old(object).extents, Vec3(1));

  // A turned area counts as the box around it.
  SceneObject& area = AddBox("area", {0, 0, 0}, {2, 2, 2});
  // Turned by 45 degrees, the box around the area reaches 1.41 on x and z and holds inner, which
  // ends at 1.2. Unturned it reaches only 1.
  area.SetEuler({0, 45, 0});
  const BoxCollider& inner = *AddBox("inner", {1.1f, 0, 1.1f}, {0.2f, 0.2f, 0.2f}).Get<BoxCollider>();
  EXPECT_TRUE(Util::IsBoxInsideBox(*area.Get<BoxCollider>(), inner));
  area.SetEuler({0, 0, 0});
  EXPECT_FALSE(Util::IsBoxInsideBox(*area.Get<BoxCollider>(), inner));
  EXPECT_EQ(Util::GetColliderWorldVertices(inner)[6], inner.Owner().ToWorld({-0.1f, -0.1f, 0.1f}));
}

TEST_F(GeometryTest, CamerasFollowCameras) {
  Camera& target = SceneObject::Create("target").Add<Camera>();
  target._is_main = true;
  target._far = 50;
  SceneObject& object = SceneObject::Create("follower");
  // Kept inactive until the camera is set up, because SyncCamera copies on activation: _far is
  // right with no frame in between, and the follower's own culling mask survives.
  object.SetActive(false);
  Camera& camera = object.Add<Camera>();
  camera._culling_mask = 2;
  object.Add<SyncCamera>();
  object.SetActive(true);
  EXPECT_EQ(camera._far, 50);
  EXPECT_EQ(camera._culling_mask, 2u);
  target.Owner().SetLocalPosition({1, 2, 3});
  target._field_of_view = 20;
  // Later changes of the target arrive only as frames pass.
  app.Wait(0.1f);
  EXPECT_EQ(object.LocalPosition(), Vec3(1, 2, 3));
  EXPECT_EQ(camera._field_of_view, 20);
}

}  // namespace
}  // namespace tovrik
