/*
 * Builds plants and stones as coloured shapes, sized by what the caller passes in. Where they
 * vary, Chance is fed with the seed and a running index, so one seed stands for one look. Tree
 * joins bark tubes to a crown from Foliage, which melts balls into one field and skins it;
 * OnLeaves works on the same kind of balls to find where something can sit on such a crown.
 */
#include "content/sculptor/Garden.h"

#include "content/sculptor/Background.h"
#include "content/sculptor/Field.h"
#include "content/sculptor/Solids.h"

#include <cmath>

namespace sculptor {

namespace {

constexpr Color BARK = Hex(0x8A6248);
constexpr Color STALK = Hex(0x6FAE62);

}  // namespace

// The largest radius sets how far the balls melt together and how big the bumps are, so there must
// be at least one ball with a radius above 0.
Shape Foliage(const Balls& balls, Color dark, Color bright, float cell) {
  std::vector<Where> fields;
  float size = 0;
  for (const auto& [middle, radius] : balls) {
    fields.push_back(BallAt(middle, radius));
    size = std::max(size, radius);
  }
  const Where soft = Flow(size * 0.1f, fields);
  // Shallow bumps, as of bunches of leaves.
  const Where leaves = [soft, size](Vec3 p) {
    // The bumps scale with the largest ball: at size 1 a wave is 2 pi / 12, about 0.52, long and
    // at most 0.025 high. A cell that is coarse against this loses them.
    const Vec3 q = p * (12 / size);
    return soft(p) - 0.025f * size * std::sin(q.x) * std::sin(q.y + 1) * std::sin(q.z + 2);
  };
  Shape foliage = Skin(leaves, cell);
  const float low = foliage.Min().y, high = foliage.Max().y;
  return foliage
      .Colored([=](const Corner& corner) {
        // Height counts for 0.6 and facing upward for 0.4, so undersides stay darker even near the
        // top. A corner halfway up that faces sideways gets 0.3 + 0.2 = 0.5, then 0.505 after
        // stretching; the stretch lets both ends reach the pure colours.
        const float up =
            (corner.position.y - low) / (high - low) * 0.6f + 0.4f * (corner.normal.y * 0.5f + 0.5f);
        return Mixed(dark, bright, std::clamp(up * 1.25f - 0.12f, 0.0f, 1.0f));
      })
      .In(MATT);
}

// Follows a line from the first ball's middle to where it last leaves a ball. The way must have
// length 1 and the list must not be empty. It reckons with the plain balls, without the melting
// and bumps of Foliage.
Vec3 OnLeaves(const Balls& balls, Vec3 way) {
  const Vec3 start = balls.front().first;
  float farthest = 0;
  for (const auto& [middle, radius] : balls) {
    const float along = glm::dot(middle - start, way);
    const float off = glm::length(middle - start - way * along);
    // Half the chord is added to the nearest point: a ball of radius 1, 2 along and 0.6 off the
    // line, is left at 2 + 0.8 = 2.8. Results behind the start lose to the initial 0.
    if (off < radius) farthest = std::max(farthest, along + std::sqrt(radius * radius - off * off));
  }
  return start + way * farthest;
}

Shape Tuft(int seed, float height) {
  Shape tuft;
  for (int i = 0; i < 5; ++i) {
    const float way = 72.0f * static_cast<float>(i) + 60 * Chance(seed * 7 + i);
    const float high = height * (0.6f + 0.4f * Chance(seed * 11 + i));
    const float lean = 0.25f + 0.35f * Chance(seed * 13 + i);
    // The bend grows with the square of the height, so the root stays put: with high 0.2 and lean
    // 0.4, the middle shifts by 0.02 and the tip by 0.08. Turning comes after bending, so each
    // blade leans its own way.
    tuft += Cone(height * 0.085f, 0, high, 0, 4)
                .Moved({0, high / 2, 0})
                .Bent([=](Vec3 p) { return Vec3(p.x, p.y, p.z + lean * p.y * p.y / high); })
                .Turned({0, way, 0});
  }
  for (Corner& corner : tuft.corners) corner.normal = {0, 1, 0};  // as bright as the ground
  return tuft
      .Colored([=](const Corner& corner) {
        return Mixed(Hex(0x4E9A62), Hex(0xA6D97A), std::clamp(corner.position.y / height, 0.0f, 1.0f));
      })
      .In(MATT);
}

// Only the stalk follows the height; the head keeps its size.
Shape Flower(Color petals, float height) {
  Shape flower = Cylinder(0.005f, height, 0, 5).Moved({0, height / 2, 0}).Colored(STALK);
  Shape head;
  for (int i = 0; i < 5; ++i)
    head +=
        Ball({0.019f, 0.007f, 0.026f}, 8).Moved({0, 0, 0.027f}).Turned({0, 72.0f * static_cast<float>(i), 0});
  // The middle changes its colour if the petals already have it, or it would vanish among them.
  head = head.Colored(petals) + Ball({0.015f, 0.011f, 0.015f}, 8)
                                    .Moved({0, 0.005f, 0})
                                    .Colored(petals == Hex(0xF7C65A) ? Hex(0xC8743A) : Hex(0xF7C65A));
  // Tilted while still at the origin, so that the head turns about its own middle and stays on the
  // stalk.
  return flower + head.Turned({25, 0, 0}).Moved({0, height, 0});
}

Shape Mushroom(Color cap, float height) {
  // Everything below is modelled for a height of 1 and scaled at the end.
  const float size = height;
  Shape mushroom =
      Lathe({{0, 0}, {0.2f, 0}, {0.17f, 0.25f}, {0.13f, 0.6f}, {0, 0.62f}}, 12).Colored(Hex(0xFFF3E0));
  // Starts at 0.55 on the axis, inside the stem that ends at 0.62, so no gap shows. Corners facing
  // clearly down take the paler colour of the underside.
  mushroom +=
      Lathe({{0, 0.55f},
             {0.3f, 0.5f},
             {0.44f, 0.5f},
             {0.45f, 0.56f},
             {0.4f, 0.72f},
             {0.27f, 0.88f},
             {0.12f, 0.97f},
             {0, 1}},
            18)
          .Colored([=](const Corner& corner) { return corner.normal.y < -0.2f ? Hex(0xFFE3C8) : cap; });
  for (int i = 0; i < 5; ++i) {
    const float angle = glm::radians(72.0f * static_cast<float>(i));
    // At height 0.82 the cap reaches about 0.32 from the axis, so a spot at 0.31 sits partly sunk
    // in it.
    mushroom += Ball({0.06f, 0.03f, 0.06f}, 8)
                    .Turned({38, 0, 0})
                    .Moved({0, 0.82f, 0.31f})
                    .Turned({0, glm::degrees(angle), 0})
                    .Colored(Hex(0xFFFFFF));
  }
  return mushroom.Scaled(size);
}

Shape Stone(int seed, Vec3 size, Color color) {
  std::vector<Vec3> points;
  for (int i = 0; i < 14; ++i) {
    const float height = 1 - 2 * (static_cast<float>(i) + 0.5f) / 14;
    const float angle = 2.4f * static_cast<float>(i) + Chance(seed + i);
    const float across = std::sqrt(1 - height * height);
    // Points wind down a ball from 0.93 to -0.93, and those under -0.4 are raised to it, which
    // makes a flat base. With Chance at 0 the base lies at 0.4 * 0.85 / 2 = 0.17 of the height
    // below the middle, just what the stone is lifted by afterwards.
    points.push_back(Vec3(across * std::cos(angle), std::max(height, -0.4f), across * std::sin(angle)) *
                     (0.85f + 0.3f * Chance(seed * 5 + i)) * size / 2.0f);
  }
  return Block(points)
      .Beveled(std::min({size.x, size.y, size.z}) * 0.08f, 2)
      .Moved({0, size.y * 0.17f, 0})
      .Colored(color)
      .In(MATT);
}

Shape Tree(int seed, float height, Color dark, Color bright) {
  const float trunk = height * 0.5f, thick = height * 0.045f;
  const float lean = (Chance(seed) - 0.5f) * 0.16f * height;
  // The trunk ends at 0.55 of the height, inside the main ball of leaves, whose underside is at
  // 0.525; its first point lies below the ground.
  Shape tree = Tube({{{0, -0.03f, 0}, Vec2(thick * 1.9f)},
                     {{0, thick * 1.6f, 0}, Vec2(thick * 1.15f)},
                     {{lean * 0.4f, trunk * 0.55f, 0}, Vec2(thick * 0.95f)},
                     {{lean, trunk * 1.1f, 0}, Vec2(thick * 0.7f)}},
                    10, 4)
                   .Colored(BARK);
  for (const float side : {-1.0f, 1.0f})
    tree += Tube({{{lean * 0.5f, trunk * (0.62f + 0.08f * side), 0}, Vec2(thick * 0.55f)},
                  {{lean + side * height * 0.15f, trunk * 1.0f, 0.03f * side}, Vec2(thick * 0.35f)}},
                 7, 3)
                .Colored(BARK);
  // The top of this ball, 0.76 + 0.235, brings the tree to about its full height; the six smaller
  // ones ring it lower down.
  Balls balls{{{lean, height * 0.76f, 0}, height * 0.235f}};
  for (int i = 0; i < 6; ++i) {
    const float angle = glm::radians(60.0f * static_cast<float>(i) + 50 * Chance(seed + i));
    balls.push_back({Vec3(lean + std::cos(angle) * height * 0.19f,
                          height * (0.6f + 0.13f * Chance(seed * 3 + i)), std::sin(angle) * height * 0.19f),
                     height * (0.125f + 0.05f * Chance(seed * 7 + i))});
  }
  // The cell grows with the tree, so a tall one is not skinned more finely than a small one.
  return tree + Foliage(balls, dark, bright, height * 0.04f);
}

}  // namespace sculptor
