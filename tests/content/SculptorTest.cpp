/*
 * Tests the tools that make the sample content, from single solids to written packages. Shapes are
 * built, cut, reduced or shaded in memory and then judged by their triangles: whether edges are
 * closed, which way faces look, how bright a corner or a spot is. Baking is judged by reading
 * pixels at the places of floor corners. The last two tests write a model or a figure into a
 * temporary folder and load it through the engine, so that what was built and what arrives can be
 * compared by position.
 */
#include "content/sculptor/Bake.h"
#include "content/sculptor/Field.h"
#include "content/sculptor/Figure.h"
#include "content/sculptor/Reduce.h"
#include "content/sculptor/Shade.h"
#include "content/sculptor/Solids.h"
#include "content/sculptor/Studio.h"
#include "content/sculptor/World.h"
#include "engine/assets/Resources.h"
#include "engine/core/Engine.h"
#include "engine/core/Template.h"
#include "engine/graphics/BakedLight.h"
#include "engine/graphics/ModelRenderer.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <functional>
#include <map>
#include <numbers>

using namespace sculptor;

namespace {

// How many edges belong to one triangle only, once corners at the same place are one.
size_t OpenEdges(const Shape& shape) {
  using Place = std::array<long, 3>;
  // Corners are compared on a grid of 0.00001, so 0.5 becomes 50000. Corners that differ only in
  // colour or another such value fall together, as do tiny errors of rounding.
  const auto place = [&](uint32_t corner) -> Place {
    const Vec3 at = shape.corners[corner].position * 1e5f;
    return {std::lround(at.x), std::lround(at.y), std::lround(at.z)};
  };
  // The smaller place comes first in the key, so both triangles at an edge count for the same one,
  // whichever way they run along it.
  std::map<std::pair<Place, Place>, int> uses;
  for (const Shape::Triangle& triangle : shape.triangles)
    for (size_t i = 0; i < 3; ++i) {
      const Place a = place(triangle.corners[i]), b = place(triangle.corners[(i + 1) % 3]);
      // An edge shrunk to a point is left out. A triangle flattened to a line then adds its
      // remaining edge twice, which leaves the count as even or odd as it was.
      if (a != b) ++uses[std::minmax(a, b)];
    }
  // Odd counts are what is looked for: three triangles at an edge are reported like one, while
  // four, as where two closed solids touch, are fine.
  return static_cast<size_t>(
      std::count_if(uses.begin(), uses.end(), [](const auto& use) { return use.second % 2 != 0; }));
}

// Only places and triangles go into the tree; it is there to tell what stands in the way of light.
std::shared_ptr<const engine::TriangleTree> TreeOf(const Shape& shape) {
  engine::MeshData mesh;
  for (const Corner& corner : shape.corners) mesh.vertices.push_back({corner.position});
  for (const Shape::Triangle& triangle : shape.triangles)
    mesh.indices.insert(mesh.indices.end(), triangle.corners.begin(), triangle.corners.end());
  return engine::TriangleTree::Make(engine::Mesh(std::move(mesh)));
}

// How bright a sheet is there; it stands upright.
float BrightnessAt(const Shape& sheet, Vec2 at) {
  for (const Shape::Triangle& triangle : sheet.triangles) {
    const auto [a, b, c] = triangle.corners;
    // Depth is dropped, so the sheet is seen straight from the front.
    const Vec2 start(sheet.corners[a].position);
    const glm::mat2 sides(Vec2(sheet.corners[b].position) - start, Vec2(sheet.corners[c].position) - start);
    // The shares of the second and third corner at this spot; the first has the rest. With 0.25
    // and 0.5 the first also counts 0.25. The spot is inside if no share is negative.
    const Vec2 part = glm::inverse(sides) * (at - start);
    // The small allowance keeps a spot on the line between two triangles from falling out of both.
    if (std::min({part.x, part.y, 1 - part.x - part.y}) >= -1e-4f)
      return sheet.corners[a].color.g * (1 - part.x - part.y) + sheet.corners[b].color.g * part.x +
             sheet.corners[c].color.g * part.y;
  }
  // Marks the test as failed but lets it go on, with the darkest value there is.
  ADD_FAILURE() << "a hole at " << at.x << ", " << at.y;
  return 0;
}

// Only makes up the path; the folder itself appears when something is written. Whatever is there
// goes at the end of the test, also when an assertion leaves early.
class Folder {
 public:
  Folder() : path(std::filesystem::temp_directory_path() / ("sculptor" + std::to_string(getpid()))) {}
  ~Folder() { std::filesystem::remove_all(path); }
  const std::filesystem::path path;
};

}  // namespace

TEST(SculptorTest, SolidsHaveNoHoles) {
  // Its upper corners are nearly, but not quite, in one plane, and one lies almost on an edge.
  const Block uneven({{0, 0, 0},
                      {1, 0, 0},
                      {0, 0, 1},
                      {1, 0, 1},
                      {0, 1, 0},
                      {1, 1.0004f, 0},
                      {0, 1, 1},
                      {1, 1, 1},
                      {0.5f, 1.001f, 0}});
  // Both halves are tested as solids of their own, so the cut has to be closed on either side.
  const auto [low, high] = uneven.Cut({0, 0.5f, 0}, {0.3f, 1, 0.1f});
  const std::pair<const char*, Shape> CASES[] = {
      {"box", Box({1, 2, 3}, 0.1f, 3)},
      {"uneven block", uneven.Beveled(0.02f)},
      {"half", low.Beveled(0.02f)},
      {"other half", high.Beveled(0.02f)},
      {"panel", Panel({1, 2, 0.1f}, 3, 4)},
      {"cylinder", Cylinder(0.5f, 1, 0.05f)},
      {"ball", Ball(Vec3(1))},
      {"ring", Ring(1, 0.2f)},
      {"tube", Tube({{0, 0, 0}, {0, 1, 0}, {1, 1, 0}}, 0.1f)},
      {"skin", Skin(Flow(0.2f, {BallAt({0, 0, 0}, 0.5f), Limb({0, 0, 0}, 0.2f, {0, 1, 0}, 0.1f)}), 0.07f)},
      {"painted", Ball(Vec3(1)).Painted(Before({0, 0.13f, 0}, {1, 2, 3}), Hex(0xFF0000))},
  };
  for (const auto& [name, shape] : CASES) {
    // Without this an empty shape would pass, as it has no open edges either.
    EXPECT_GT(shape.triangles.size(), 0u) << name;
    EXPECT_EQ(OpenEdges(shape), 0u) << name;
  }
}

TEST(SculptorTest, ReducedShapesKeepWhatTheyAre) {
  // Negative inside the band, from y = -0.1 to 0.3, and positive outside.
  const Where band = [](Vec3 p) { return std::abs(p.y - 0.1f) - 0.2f; };
  Shape ball = Ball(Vec3(1), 48).Painted(band, Hex(0xFF0000));
  Shape post = Cylinder(0.05f, 3, 0.01f, 20).Moved({2, 0, 0});
  const size_t triangles = ball.triangles.size() + post.triangles.size();
  // Changes both shapes in place, so the triangles had to be counted before. Less than a third of
  // them may be left.
  Reduce({&ball, &post}, 0.25f);
  EXPECT_LT((ball.triangles.size() + post.triangles.size()) * 3, triangles);
  EXPECT_EQ(OpenEdges(ball), 0u);
  EXPECT_EQ(OpenEdges(post), 0u);
  // The post is thinner than the tolerance of 0.25 but 3 long: it may lose corners, not its
  // length.
  EXPECT_GT(post.Max().y - post.Min().y, 2.9f);
  for (const Shape::Triangle& triangle : ball.triangles) {
    Vec3 middle(0);
    for (const uint32_t corner : triangle.corners) middle += ball.corners[corner].position / 3.0f;
    const auto [a, b, c] = ball.Around(triangle);
    const Vec3 from = ball.corners[a].position;
    // The order of corners decides where a triangle faces. The ball lies around the origin, so
    // outwards is the direction of the triangle's own middle.
    const Vec3 front = glm::cross(ball.corners[b].position - from, ball.corners[c].position - from);
    EXPECT_GT(glm::dot(front, middle), 0) << "faces inwards";
    // Near the border of the band a triangle may have moved a little, so it isn't asked. At y =
    // 0.28 the value is -0.02 and skipped; at 0.2 it is -0.1 and must be red.
    if (std::abs(band(middle)) > 0.06f) {
      EXPECT_EQ(ball.corners[a].color == Hex(0xFF0000), band(middle) < 0) << middle.y;
    }
  }
}

TEST(SculptorTest, ReducedHeadsKeepTheirFacesAndWhatIsSmall) {
  Shape face = Ball(Vec3(1), 48), head = face;
  // Keeps its own copy of the corners. Erasing triangles leaves the numbers of corners as they
  // are, so the copy serves for both shapes.
  const auto is_in_front = [corners = face.corners](const Shape::Triangle& triangle) {
    return corners[triangle.corners[0]].position.z > 0.5f;
  };
  // The two calls split one ball without overlap: the face keeps the front and the head all the
  // rest, with the same places along the seam.
  std::erase_if(face.triangles, std::not_fn(is_in_front));
  std::erase_if(head.triangles, is_in_front);
  head += Box({0.2f, 0.02f, 0.02f}, 0.004f, 2).Moved({0, -0.3f, 0.96f});  // a slit
  const size_t of_head = head.triangles.size();
  // The face is named as a neighbour of the head. Along the seam the head must keep its corners,
  // or gaps would open between the two.
  Reduce({&head}, 0.02f, {&face});
  EXPECT_LT(head.triangles.size() * 2, of_head);
  // The rest of the head ends near z = 0.5, so only the slit, whose front is at 0.97, can reach
  // this far.
  EXPECT_GT(head.Max().z, 0.96f) << "the slit is gone";
  // Each of the two is open along the seam; only together do they close.
  EXPECT_EQ(OpenEdges(head + face), 0u) << "they don't meet any more";
}

TEST(SculptorTest, SignsLeaveNoBlotsOnWalls) {
  // The sign is 0.02 deep with its middle at 0.01, so its back lies right on the wall. Corners of
  // the wall behind it are covered completely and would turn black if that were taken as shade.
  const Shape sign = Box({0.5f, 0.3f, 0.02f}).Moved({0.03f, 0.07f, 0.01f});
  Shape wall = Sheet({2, 2});
  Shade(wall, Mat4(1), *TreeOf(sign), 0.3f, 1);
  float darkest = 1;
  for (const Corner& corner : wall.corners) darkest = std::min(darkest, corner.color.g);
  EXPECT_GT(darkest, 0.8f);
  EXPECT_LT(darkest, 1.0f);  // its edge does throw a soft shade
}

TEST(SculptorTest, PostsHaveNoSpeckles) {
  Shape shelves;  // around one of their posts
  // The given height is the top of a board: the one at 0.72 reaches down to 0.698. The post at x =
  // 0 and z = 0 goes through all of the boards.
  for (const float height : {0.4f, 0.72f, 1.04f, 1.36f})
    shelves += Box({0.72f, 0.022f, 0.24f}, 0.006f, 2).Moved({-0.335f, height - 0.011f, -0.095f});
  constexpr int SIDES = 10;
  constexpr float RADIUS = 0.01f;
  Shape post = Tube({{0, 0.01f, 0}, {0, 1.35f, 0}}, RADIUS, SIDES, 1);
  Shade(post, Mat4(1), *TreeOf(shelves + post), 0.1f, 1);
  // Where the middle of a flat side lies, and half its width: for ten sides and a radius of 0.01
  // about 0.0095 and 0.0031.
  const float out = RADIUS * std::cos(std::numbers::pi_v<float> / SIDES),
              half_width = RADIUS * std::sin(std::numbers::pi_v<float> / SIDES);
  float below_board = 1;
  for (int i = 0; i < SIDES; ++i) {
    // Steps of 36 degrees bring one side after another to the front. Triangles with a corner
    // further back are erased, which leaves a flat upright sheet as BrightnessAt needs it.
    Shape side = post.Turned({0, 360.0f * static_cast<float>(i) / SIDES, 0});
    std::erase_if(side.triangles, [&](const Shape::Triangle& triangle) {
      return std::ranges::any_of(
          triangle.corners, [&](uint32_t corner) { return side.corners[corner].position.z < out - 1e-5f; });
    });
    below_board = std::min(below_board, BrightnessAt(side, {0, 0.69f}));
    // Stays 0.05 above the board at 0.72 and clear of the underside of the next at 1.018, where
    // shade is expected.
    for (float height = 0.77f; height < 0.98f; height += 0.01f) {  // between two boards
      float darkest = 1, brightest = 0;
      // Spots across one side at the same height. A speckle shows as a jump between them, while a
      // change of light with the height doesn't matter.
      for (const float part : {-0.9f, -0.6f, -0.3f, 0.0f, 0.3f, 0.6f, 0.9f}) {
        const float brightness = BrightnessAt(side, {part * half_width, height});
        darkest = std::min(darkest, brightness);
        brightest = std::max(brightest, brightness);
      }
      EXPECT_LT(brightest - darkest, 0.2f) << "side " << i << ", " << height;
    }
  }
  // Just under a board, at 0.69, one side at least has to be darker; otherwise a post without any
  // shade would pass the checks above.
  EXPECT_LT(below_board, 0.8f);  // it does throw a shade
}

TEST(SculptorTest, BakedFloorsHaveShadowsButNoBlots) {
  Model model("Yard");
  // The sheet is turned to lie flat and gets a place in the light map, which the lookup below
  // needs.
  Node& floor = model.Top().Add("Floor").Show(Sheet({2, 2}, 0.1f).Turned({-90, 0, 0})).Map();
  Node& block =
      model.Top().Add("Block").Show(Box({0.4f, 0.4f, 0.4f}, 0).Moved({0, 0.2f, 0}).Colored(Hex(0xFF0000)));
  const Mood mood{.name = "Day", .ambient = Hex(0x909090), .lamps = {Sun(45, 90, Hex(0xFFFFFF), 0.8f)}};
  const std::vector<Node*> nodes{&floor, &block};
  const BakedMood baked = Bake(nodes, std::array{mood}, {2, 2})[0];
  const auto light_at = [&](Vec3 place) {
    // Takes the floor corner nearest to the place and turns its position in the map into a pixel:
    // 0.5 in a map 256 wide is pixel 128.
    const Corner& corner = *std::ranges::min_element(
        floor.Shown().corners, {}, [&](const Corner& each) { return glm::distance(each.position, place); });
    const Vec2 pixel = corner.in_map * static_cast<float>(baked.color->Width());
    return baked.color->At(static_cast<int>(pixel.x), static_cast<int>(pixel.y));
  };
  // The sun stands on the right.
  const Pixel open = light_at({0.8f, 0, 0.8f}), shadow = light_at({-0.4f, 0, 0}), below = light_at({0, 0, 0});
  // The block is 0.4 high and reaches to x = -0.2. With the sun at 45 degrees its shadow ends near
  // -0.6, so -0.4 lies in the midst of it.
  EXPECT_LT(shadow.g, open.g - 30);
  // The floor under the block gets no light at all, yet must not be black, since a dark patch
  // there could show at the edges of the block.
  EXPECT_GT(below.g, shadow.g / 2);
  EXPECT_GT(light_at({0.3f, 0, 0}).r, light_at({0.3f, 0, 0}).g + 3);  // the red block shines back
  // Baking has needed no engine so far; reading the probes does, as it goes through the engine's
  // resources.
  engine::Engine engine;
  const auto probes =
      engine::LightProbes::Read({"day.probes.json", baked.probes, engine::Resources::Source()});
  EXPECT_GT(probes->At({0.8f, 0.5f, 0}).light.r, 0.1f);
}

TEST(SculptorTest, WhatIsWrittenLoadsAsItWasMade) {
  // Declared before the engine, so the files are removed only after the engine is gone.
  const Folder folder;
  Model model("Post");
  Node& post = model.Top().Add("Post", {1, 0, 2}, {0, 90, 0});
  // The middle of the box is 1.5 to the right of the post and 1 up. Turned by 90 degrees that
  // becomes 1.5 towards the back, and from (1, 0, 2) it ends at (1, 1, 0.5).
  post.Add("Sign", {0.5f, 1, 0}).Show(Box({0.2f, 0.4f, 0.6f}, 0).Moved({1, 0, 0}));
  model.Write(folder.path);

  engine::Engine engine;
  engine::Resources::AddFolder(folder.path);
  const auto loaded = engine::Resources::Load<engine::Template>("Post");
  ASSERT_TRUE(loaded);
  const engine::SceneObject& sign = *loaded->Prototype().Find("Post/Sign");
  const engine::Bounds box = sign.Get<engine::MeshRenderer>()->WorldBounds();
  // A turn to the right leads what was on the right to the back.
  EXPECT_TRUE(engine::Near(box.center, {1, 1, 0.5f}));
  // Half of each size, with width and depth swapped by the turn.
  EXPECT_TRUE(engine::Near(box.extents, {0.3f, 0.2f, 0.1f}));
}

TEST(SculptorTest, PosesReachPlacesAndRefuseToBreakJoints) {
  Figure figure("Arm");
  // Places are given in the space of the figure, not from the parent: an arm hanging from a height
  // of 2, with two bones of length 1.
  figure.Bone("Root", "", Vec3(0), BallJoint("LOWER", "ANY", 0, 0));
  figure.Bone("Upper", "Root", {0, 2, 0}, BallJoint("R_ARM", "ANY", 170, 180));
  figure.Bone("Lower", "Upper", {0, 1, 0}, HingeJoint("R_ARM", 'x', -140, 0));
  figure.Bone("End", "Lower", {0, 0, 0}, BallJoint("R_HAND", "ANY", 60, 60));
  figure.Section("End", Ball(Vec3(0.1f)));
  const Folder folder;
  const std::filesystem::path package = folder.path / "Arm";
  figure.Write(package);
  // The target is about 1.19 from the shoulder and the arm is 2 long, so the elbow has to bend.
  // The last direction asks for it to point down.
  Pose(figure, "Reaching").Reach("Upper", "Lower", "End", {0.4f, 1.5f, 1}, {0, -1, 0}).Write(package);
  // The hinge allows -140 to 0 degrees, so 30 must be refused with an exception instead of being
  // written.
  EXPECT_THROW(Pose(figure, "Broken").Turn("Lower", {30, 0, 0}).Write(package), std::runtime_error);

  Studio studio;
  engine::SceneObject& arm = studio.Load(ModelFolder(package), "Arm");
  studio.Pose(arm, package / "pose/Reaching.json");
  const engine::Vec3 end = arm.Find("Root/Upper/Lower/End")->Position();
  EXPECT_LT(glm::length(end - engine::Vec3(0.4f, 1.5f, 1)), 0.001f);
  // The middle of the line from 2 to 1.5 is at 1.75; an elbow bent the other way would be above
  // it.
  EXPECT_LT(arm.Find("Root/Upper/Lower")->Position().y, 1.75f);  // below the line from shoulder to end
}
