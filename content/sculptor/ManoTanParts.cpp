// What can be put on Mano_tan.
#include "content/sculptor/ManoTan.h"

#include "content/sculptor/Field.h"

#include <cmath>

namespace sculptor::mano_tan {

namespace {

// Kept at namespace scope because triangles hold a pointer to their finish and Model.cpp tells
// finishes apart by address. One object has to serve the shapes and outlive them.
const Finish SHINY_GOLD{"ShinyGold", 0.75f, 0.5f};

// With a ridge to each point, and flat between them.
Shape Star(float radius, float depth) {
  std::vector<Vec3> outline;
  for (int i = 0; i < 10; ++i) {
    const float angle = glm::radians(36.0f * static_cast<float>(i));
    // Even steps are points, odd ones notches. Step 0 points straight up; with the wand's radius
    // of 0.068 the notches lie about 0.033 from the middle.
    outline.push_back(Vec3(std::sin(angle), std::cos(angle), 0) * (i % 2 == 0 ? radius : radius * 0.48f));
  }
  Shape star;
  for (size_t i = 0; i < outline.size(); ++i)
    for (const float side : {-1.0f, 1.0f}) {
      // Each outline edge makes one triangle to a tip in front and one to a tip behind, 20 in all.
      // The remainder closes the outline from corner 9 back to 0.
      const std::array corners{outline[i], outline[(i + 1) % outline.size()], Vec3(0, 0, side * depth)};
      Vec3 out = glm::normalize(glm::cross(corners[1] - corners[0], corners[2] - corners[0]));
      // Only x and y decide the z of this cross product, so it has the same sign for both sides
      // and has to be turned over for one of them.
      if (out.z * side < 0) out = -out;
      const auto first = static_cast<uint32_t>(star.corners.size());
      // No corner is shared between triangles: each needs the normal of its own flat face, or the
      // ridges would look rounded.
      for (const Vec3 corner : corners) star.corners.push_back({corner, out, Vec2(0), {}});
      star.triangles.push_back({{first, first + 1, first + 2}});
    }
  return star;
}

}  // namespace

Shape StarWand() {
  return Star(0.068f, 0.022f).Moved({0, 0.205f, 0}).Colored(GOLD).In(SHINY_GOLD) +
         Cylinder(0.0075f, 0.22f, 0.003f, 12).Moved({0, 0.04f, 0}).Colored(SHELL) +
         Cylinder(0.012f, 0.02f, 0.004f, 14).Moved({0, 0.135f, 0}).Colored(TEAL) +
         Ball(Vec3(0.013f), 12).Moved({0, -0.072f, 0}).Colored(TEAL);
}

Shape Megaphone() {
  // The pairs are radius and height. They run up the outside and over the rim to 0.06, where the
  // inner surface takes over.
  Shape horn = Lathe({{0.018f, -0.06f},
                      {0.022f, -0.05f},
                      {0.026f, 0},
                      {0.04f, 0.05f},
                      {0.062f, 0.09f},
                      {0.066f, 0.092f},
                      {0.066f, 0.096f},
                      {0.06f, 0.096f}},
                     26)
                   .Colored(SHELL)
                   .Painted(Before({0, 0.072f, 0}, {0, 1, 0}), HAIR);
  // Bright inside: who is spoken to looks into it.
  horn += Lathe({{0.06f, 0.096f}, {0.035f, 0.05f}, {0, 0.03f}}, 26).Colored(GOLD);
  horn += Cone(0.016f, 0.011f, 0.03f, 0.004f, 18).Moved({0, 0.05f, 0}).Colored(SHELL);
  horn += Cylinder(0.02f, 0.012f, 0.004f, 20).Moved({0, -0.062f, 0}).Colored(TEAL);
  // The horn is built upright and tipped forward here. The handle is added afterwards, so it stays
  // upright at the origin.
  return horn.Turned({90, 0, 0}).Moved({0, 0.05f, 0.02f}) +
         Cylinder(0.009f, 0.07f, 0.004f, 12).Colored(JOINT);
}

Shape WindupKey() {
  Shape key = Cylinder(0.011f, 0.07f, 0.003f, 14).Turned({90, 0, 0}).Moved({0, 0, -0.03f});
  for (const float side : {-1.0f, 1.0f})
    key += Ring(0.026f, 0.0085f, 24).Turned({90, 0, 0}).Moved({side * 0.031f, 0, -0.075f});
  return key.Colored(GOLD).In(METAL) +
         Cylinder(0.022f, 0.012f, 0.004f, 20).Turned({90, 0, 0}).Moved({0, 0, -0.004f}).Colored(TEAL);
}

Shape Umbrella() {
  const auto rib = [](Vec3 p) { return 0.5f - 0.5f * std::cos(8 * std::atan2(p.x, p.z)); };  // 0 on each
  // The stripes follow the ribs: the sine of four times the angle changes sign every 45 degrees,
  // so the eight panels alternate in colour.
  Shape canopy = Lathe({{0, 0.702f},
                        {0.12f, 0.685f},
                        {0.21f, 0.635f},
                        {0.272f, 0.562f},
                        {0.278f, 0.565f},
                        {0.216f, 0.644f},
                        {0.122f, 0.695f},
                        {0, 0.714f}},
                       48)
                     .Bent([=](Vec3 p) {
                       // Halfway between two ribs the rim goes from radius 0.278 to about 0.259
                       // and rises by about 0.023. On the ribs and at the middle nothing moves.
                       const float out = std::hypot(p.x, p.z) / 0.28f, in = 1 - 0.07f * rib(p) * out * out;
                       return Vec3(p.x * in, p.y + 0.024f * rib(p) * out * out * out, p.z * in);
                     })
                     .Colored(TEAL)
                     .Painted([](Vec3 p) { return std::sin(4 * std::atan2(p.x, p.z)); }, SHELL);
  canopy += Cone(0.009f, 0.004f, 0.05f, 0.002f, 12).Moved({0, 0.735f, 0}).Colored(GOLD).In(METAL);
  for (int i = 0; i < 8; ++i) {
    const float angle = glm::radians(45.0f * static_cast<float>(i));
    // Measured from z towards x like the angle in rib, so that rods and gold tips meet the canopy
    // where it was not bent.
    const Vec3 way(std::sin(angle), 0, std::cos(angle));
    canopy += Tube({way * 0.006f + Vec3(0, 0.55f, 0), way * 0.15f + Vec3(0, 0.666f, 0)}, 0.0025f, 6, 1)
                  .Colored(JOINT);
    canopy += Ball(Vec3(0.0065f), 8).Moved(way * 0.277f + Vec3(0, 0.562f, 0)).Colored(GOLD);
  }
  // The stick ends at -0.05 while the crook begins at -0.03, so the two overlap and leave no gap.
  return canopy + Tube({Vec3(0, 0.71f, 0), Vec3(0, -0.05f, 0)}, 0.0065f, 10, 1).Colored(JOINT) +
         Tube({{0, -0.03f, 0},
               {0, -0.085f, 0},
               {0, -0.112f, 0.018f},
               {0, -0.108f, 0.042f},
               {0, -0.085f, 0.048f}},
              0.0095f, 10, 4)
             .Colored(HAIR);
}

}  // namespace sculptor::mano_tan
