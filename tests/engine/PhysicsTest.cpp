/*
 * Places colliders in a scene and checks what rays, moving boxes and overlap queries find, against
 * distances worked out by hand. No frame is stepped between a change and the next query, so the
 * queries must see moved, switched off or destroyed colliders at once. Hits come back nearest
 * first, which lets the tests compare them as a string of names.
 */
#include "engine/physics/Physics.h"

#include "engine/core/Engine.h"
#include "engine/core/Scene.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

class PhysicsTest : public testing::Test {
 protected:
  static BoxCollider& AddBox(const char* name, Vec3 position, Vec3 size = Vec3(1)) {
    SceneObject& object = SceneObject::Create(name);
    object.SetPosition(position);
    auto& box = object.Add<BoxCollider>();
    box.SetSize(size);
    return box;
  }
  template <class Hits>
  static std::string Names(const Hits& hits) {
    std::string names;
    for (const ColliderHit& hit : hits) names += hit.object->Name() + " ";
    return names;
  }

  // gtest builds the fixture anew for each test, so every test starts with its own Engine.
  Engine _engine;
};

TEST_F(PhysicsTest, RayHitsAreNearestFirstAndSeeTheWorldAsItIs) {
  // A negative size counts by its absolute value, so this box can be hit like any other.
  BoxCollider& far_box = AddBox("far", {0, 0, 20}, {1, -1, 1});
  AddBox("near", {0, 0, 10});
  BoxCollider& around = AddBox("around", {0, 0, 0}, {4, 4, 4});
  // The direction is five long, yet distances are in world units: near's face is at 10 - 0.5 =
  // 9.5.
  const Ray ray{{0, 0, 0}, {0, 0, 5}};

  const auto hits = Physics::RayCastAll(ray);
  ASSERT_EQ(Names(hits), "near far ");  // not the box that it starts in
  EXPECT_NEAR(hits[0].distance, 9.5f, 0.0001f);
  EXPECT_TRUE(Near(hits[0].point, {0, 0, 9.5f}));
  EXPECT_TRUE(Near(hits[0].normal, {0, 0, -1}));
  EXPECT_EQ(Names(Physics::RayCastAll(ray, 15)), "near ");
  std::vector<RayHit> buffer(7);
  // The 1 limits the number of hits, not the distance, as near is 9.5 away. The buffer shrinks
  // from 7 to the one hit.
  Physics::RayCast(ray, buffer, 1);
  EXPECT_EQ(Names(buffer), "near ");

  far_box.Owner().SetPosition({0, 0, 5});
  EXPECT_EQ(Physics::RayCast(ray)->object->Name(), "far");
  far_box.Owner().SetLayer(3);
  EXPECT_EQ(Names(Physics::RayCastAll(ray, Physics::ANY_DISTANCE, 1u << 3)), "far ");
  far_box.SetEnabled(false);
  EXPECT_EQ(Names(Physics::RayCastAll(ray)), "near ");
  far_box.SetEnabled(true);
  hits[0].object->SetActive(false);
  EXPECT_EQ(Names(Physics::RayCastAll(ray)), "far ");
  far_box.Owner().Destroy();
  EXPECT_FALSE(Physics::RayCast(ray));
  // The box now reaches from z 6 to 10, so the ray starts outside and can hit it.
  around.Owner().SetPosition({0, 0, 8});
  EXPECT_TRUE(Physics::RayCast(ray));
}

TEST_F(PhysicsTest, TurnedAndScaledBoxes) {
  BoxCollider& box = AddBox("box", {0, 0, 10}, {-2, 2, 2});
  box.SetCenter({1, 0, 0});
  box.Owner().SetEuler({0, 90, 0});  // its x axis now looks back
  box.Owner().SetLocalScale({3, 1, 1});
  EXPECT_EQ(box.Size(), Vec3(-2, 2, 2));
  // The centre's offset of 1 is scaled to 3 and turned towards -z, giving 10 - 3 = 7. Half the
  // length is also 3, so the box reaches from z 4 to 10.
  EXPECT_TRUE(Near(box.WorldBounds().center, {0, 0, 7}));
  EXPECT_TRUE(Near(box.WorldBounds().extents, {1, 1, 3}));
  const auto hit = Physics::RayCast({{0.5f, 0, 0}, {0, 0, 1}});
  ASSERT_TRUE(hit);
  EXPECT_NEAR(hit->distance, 4, 0.0001f);
  EXPECT_TRUE(Near(hit->normal, {0, 0, -1}));

  const struct {
    Vec3 point, closest;
  } cases[] = {{{0, 0, 0}, {0, 0, 4}}, {{5, 5, 20}, {1, 1, 10}}, {{0.3f, -0.7f, 8.1f}, {0.3f, -0.7f, 8.1f}}};
  for (const auto& each : cases) EXPECT_TRUE(Near(box.ClosestPoint(each.point), each.closest));

  // Scaled to nothing, the box shrinks to its owner's position: rays miss it, but ClosestPoint
  // still answers.
  box.Owner().SetLocalScale(Vec3(0));
  EXPECT_FALSE(Physics::RayCast({{0, 0, 0}, {0, 0, 1}}));
  EXPECT_TRUE(Near(box.ClosestPoint({3, 3, 3}), {0, 0, 10}));
}

TEST_F(PhysicsTest, BoxesThatMoveAndOverlap) {
  AddBox("floor", {0, -0.5f, 0}, {20, 1, 20});
  AddBox("shelf", {0, 2, 0}, {4, 0.2f, 4}).Owner().SetEuler({0, 45, 0});
  const auto drop = [](Vec3 from, Quat rotation = NO_ROTATION) {
    return Physics::BoxCast(from, Vec3(0.5f), rotation, {0, -1, 0}, 100);
  };
  const auto hits = drop({0, 5, 0});
  ASSERT_EQ(Names(hits), "shelf floor ");
  // The cube's underside starts at 4.5; the shelf's top is at 2.1 and the floor's at 0.
  EXPECT_NEAR(hits[0].distance, 2.4f, 0.0001f);
  EXPECT_NEAR(hits[1].distance, 4.5f, 0.0001f);
  // On a corner a cube is half of the square root of two high; the shelf's corners stand on the axes.
  EXPECT_NEAR(drop({6, 5, 0}, FromEuler({45, 0, 0}))[0].distance, 5 - std::sqrt(0.5f), 0.0001f);
  // The shelf's corners lie 2.83 out on the axes, and this cube begins at x 2.7. The next one's
  // nearest corner is (1.7, 1.7), whose sum of 3.4 is beyond the slanted edge.
  EXPECT_EQ(Names(drop({3.2f, 5, 0})), "shelf floor ");
  EXPECT_EQ(Names(drop({2.2f, 5, 2.2f})), "floor ");  // inside the shelf's bounds, but not over it
  // The cube already overlaps the shelf at the start, which counts as a hit at distance 0.
  EXPECT_EQ(drop({0, 2.3f, 0})[0].distance, 0);

  // Upright, the box fills y 0.2 to 1.8, between floor and shelf. Turned by 45 degrees it reaches
  // 1.13 up and down and touches both.
  EXPECT_EQ(Physics::OverlapBox({0, 1, 0}, Vec3(0.8f)).size(), 0u);
  EXPECT_EQ(Physics::OverlapBox({0, 1, 0}, Vec3(0.8f), FromEuler({0, 0, 45})).size(), 2u);
}

TEST_F(PhysicsTest, MeshesAreHitOnTheirFrontOnly) {
  SceneObject& object = SceneObject::Create("mesh");
  object.SetPosition({0, 0, 5});
  // The negative z mirrors the mesh, so its front must turn with it; the doubled x and y make the
  // square reach 2 to each side.
  object.SetLocalScale({2, 2, -1});
  auto& mesh = object.Add<MeshCollider>();
  // A square that looks along its own z, which the scale turns to the origin.
  MeshData square;
  for (const Vec3 corner : {Vec3(-1, -1, 0), Vec3(1, -1, 0), Vec3(1, 1, 0), Vec3(-1, 1, 0)})
    square.vertices.push_back({corner});
  square.indices = {0, 1, 2, 0, 2, 3};
  mesh.SetMesh(std::make_shared<Mesh>(std::move(square)));

  const auto hit = Physics::RayCast({{1.5f, -1.5f, 0}, {0, 0, 1}});
  ASSERT_TRUE(hit);
  EXPECT_NEAR(hit->distance, 5, 0.0001f);
  EXPECT_TRUE(Near(hit->normal, {0, 0, -1}));
  EXPECT_FALSE(Physics::RayCast({{1.5f, -1.5f, 9}, {0, 0, -1}}));
  EXPECT_FALSE(Physics::RayCast({{2.5f, 0, 0}, {0, 0, 1}}));

  SceneObject& copy = object.Copy();
  copy.SetPosition({10, 0, 5});
  // The box's front starts at z 1 and the copy stands at 5, hence 4. The original ends at x 2, out
  // of its way.
  const auto pushed = Physics::BoxCast({10, 0, 0}, {1, 1, 1}, NO_ROTATION, {0, 0, 1});
  ASSERT_EQ(Names(pushed), "mesh(Clone) ");
  EXPECT_NEAR(pushed[0].distance, 4, 0.0001f);
  // The copy ends at x 12 and this box begins at 12.5.
  EXPECT_EQ(Physics::OverlapBox({13.5f, 0, 5}, {1, 1, 1}).size(), 0u);
}

}  // namespace
}  // namespace engine
