// Diorama_Forest_S: a clearing with a pond, on a round piece of earth.
#include "content/sculptor/Background.h"
#include "content/sculptor/Field.h"
#include "content/sculptor/Garden.h"
#include "content/sculptor/Solids.h"
#include "content/sculptor/World.h"

#include <cmath>

namespace sculptor {

namespace {

constexpr Color GRASS = Hex(0x8CCB74);
constexpr Color GRASS_DARK = Hex(0x67B169);
constexpr Color EARTH = Hex(0x9A6E50);
constexpr Color EARTH_DARK = Hex(0x6F4C3C);
constexpr Color SAND = Hex(0xE8D2A0);
constexpr Color ROCK = Hex(0xB9BDC6);

constexpr float RADIUS = 2.6f;
constexpr Vec2 POND{1.35f, -0.75f};

float Wave(float angle) {
  return RADIUS * (1 + 0.035f * std::sin(angle * 3) + 0.025f * std::sin(angle * 5 + 1));
}

// How far a place is from the path, which winds from the front to the middle.
float FromPath(Vec2 p) {
  const float middle = 0.35f * std::sin(p.y * 1.3f) - 0.1f;
  return std::abs(p.x - middle) - (0.26f + 0.05f * std::sin(p.y * 7)) - std::max(0.0f, -p.y - 0.1f) * 0.6f;
}
float FromPond(Vec2 p) {
  const Vec2 q = p - POND;
  const float angle = std::atan2(q.y, q.x);
  return glm::length(q * Vec2(0.85f, 1.15f)) - 0.55f * (1 + 0.08f * std::sin(angle * 3 + 1));
}

Shape Ground() {
  // Rings from the middle out, so that its edge can wind.
  Shape ground;
  constexpr int RINGS = 44, SIDES = 110;
  for (int ring = 0; ring <= RINGS; ++ring)
    for (int side = 0; side <= SIDES; ++side) {
      const float angle = glm::radians(360.0f * static_cast<float>(side) / SIDES);
      const float radius = Wave(angle) * static_cast<float>(ring) / RINGS;
      const Vec2 at(std::cos(angle) * radius, std::sin(angle) * radius);
      const float blotch = 0.5f + 0.25f * std::sin(at.x * 3.1f + 1) * std::sin(at.y * 2.7f) +
                           0.25f * std::sin(at.x * 7 + at.y * 5);
      Color color = Mixed(GRASS, GRASS_DARK, blotch);
      color = Mixed(SAND, color, std::clamp(FromPath(at) / 0.1f, 0.0f, 1.0f));
      color = Mixed(SAND, color, std::clamp((FromPond(at) - 0.05f) / 0.08f, 0.0f, 1.0f));
      ground.corners.push_back({{at.x, 0, at.y}, {0, 1, 0}, Vec2(0), color});
    }
  const auto at = [](int ring, int side) { return static_cast<uint32_t>(ring * (SIDES + 1) + side); };
  for (int ring = 0; ring < RINGS; ++ring)
    for (int side = 0; side < SIDES; ++side) {
      ground.triangles.push_back({{at(ring, side), at(ring + 1, side), at(ring + 1, side + 1)}, &MATT});
      if (ring > 0)
        ground.triangles.push_back({{at(ring, side), at(ring + 1, side + 1), at(ring, side + 1)}, &MATT});
    }
  // The earth below: layers that draw in.
  Shape earth =
      Lathe({{0, -0.55f},
             {0.5f, -0.54f},
             {0.74f, -0.44f},
             {0.9f, -0.3f},
             {0.985f, -0.14f},
             {1.008f, -0.05f},
             {1, 0}},
            72)
          .Colored([](const Corner& corner) {
            const float down = -corner.position.y;
            return down < 0.08f ? GRASS_DARK : Mixed(EARTH, EARTH_DARK, std::clamp(down * 2, 0.0f, 1.0f));
          });
  earth = earth.Bent([](Vec3 p) {
    const float wide = Wave(std::atan2(p.z, p.x));
    return Vec3(p.x * wide, p.y * (1 + 0.12f * std::sin(std::atan2(p.z, p.x) * 7)), p.z * wide);
  });
  return ground + earth.In(MATT);
}

Shape Pond() {
  static const Finish WATER{"Water", 0.85f, 0, Hex(0x0A2A30)};
  Shape pond;
  pond.corners.push_back({{POND.x, 0.006f, POND.y}, {0, 1, 0}, Vec2(0), Hex(0x3E9FC0)});
  constexpr int SIDES = 48;
  for (int side = 0; side <= SIDES; ++side) {
    const float angle = glm::radians(360.0f * static_cast<float>(side) / SIDES);
    const float size = 0.55f * (1 + 0.08f * std::sin(angle * 3 + 1));
    const Vec2 way = Vec2(std::cos(angle), std::sin(angle));
    // As FromPond measures it.
    const Vec2 at = POND + way * (size / glm::length(way * Vec2(0.85f, 1.15f)));
    pond.corners.push_back({{at.x, 0.006f, at.y}, {0, 1, 0}, Vec2(0), Hex(0x8FE0E2)});
    if (side > 0)
      pond.triangles.push_back({{0, static_cast<uint32_t>(side), static_cast<uint32_t>(side + 1)}, &WATER});
  }
  for (int i = 0; i < 3; ++i) {
    const Vec3 place(POND.x - 0.25f + 0.2f * static_cast<float>(i), 0.012f,
                     POND.y + 0.2f * std::sin(2.0f * static_cast<float>(i) + 1));
    pond += Cylinder(0.075f, 0.008f, 0.002f, 18)
                .Without([](Vec3 p) { return std::abs(p.x) - p.z * 0.5f; })
                .Turned({0, 90.0f * static_cast<float>(i), 0})
                .Moved(place)
                .Colored(Hex(0x57A866));
  }
  Shape lily;
  for (int i = 0; i < 8; ++i)
    lily += Ball({0.013f, 0.03f, 0.008f}, 8)
                .Moved({0, 0.026f, 0})
                .Turned({38, 0, 0})
                .Turned({0, 45.0f * static_cast<float>(i), 0});
  pond += lily.Colored(Hex(0xFFB3C4)).Moved({POND.x - 0.05f, 0.016f, POND.y + 0.18f});
  for (int i = 0; i < 11; ++i) {
    const float angle = glm::radians(20.0f + 29.0f * static_cast<float>(i));
    const float size = 0.1f + 0.13f * Chance(i + 300);
    pond += Stone(i + 60, {size * 1.3f, size * 0.8f, size}, Mixed(ROCK, Hex(0x9EA7B3), Chance(i)))
                .Turned({0, 40.0f * static_cast<float>(i), 0})
                .Moved({POND.x + std::cos(angle) * 0.7f, 0, POND.y + std::sin(angle) * 0.52f});
  }
  return pond;
}

// Lies along x, hollow, with rings at its ends.
Shape Log() {
  Shape log = Lathe({{0.1f, -0.5f},
                     {0.145f, -0.5f},
                     {0.16f, -0.46f},
                     {0.15f, 0},
                     {0.16f, 0.46f},
                     {0.145f, 0.5f},
                     {0.1f, 0.5f},
                     {0.09f, 0.2f},
                     {0.09f, -0.2f},
                     {0.1f, -0.5f}},
                    18)
                  .Colored([](const Corner& corner) {
                    const float out = glm::length(Vec2(corner.position.x, corner.position.z));
                    return out < 0.11f                        ? EARTH_DARK
                           : std::abs(corner.normal.y) > 0.8f ? Hex(0xE3BD8B)
                                                              : Hex(0x8A6248);
                  })
                  .Turned({0, 0, 90})
                  .Moved({0, 0.14f, 0});
  log += Ball({0.2f, 0.05f, 0.1f}, 14).Moved({-0.12f, 0.285f, 0}).Colored(Hex(0x7FC06A)).In(MATT);
  return log + Mushroom(Hex(0xFF8E72), 0.14f).Moved({0.26f, 0.28f, 0.02f}) +
         Mushroom(Hex(0xFF8E72), 0.1f).Moved({0.36f, 0.27f, 0.05f});
}

Shape Stump() {
  Shape stump =
      Lathe({{0, 0}, {0.26f, 0}, {0.2f, 0.07f}, {0.18f, 0.2f}, {0.185f, 0.28f}, {0.17f, 0.3f}, {0, 0.3f}}, 20)
          .Colored(Hex(0x8A6248));
  for (const float radius : {0.165f, 0.11f, 0.055f})
    stump += Cylinder(radius, 0.004f, 0, 20)
                 .Moved({0, 0.301f + (0.17f - radius) * 0.02f, 0})
                 .Colored(radius > 0.1f && radius < 0.12f ? Hex(0xCF9E6C) : Hex(0xE9C596));
  return stump;
}

void AddForest(Background& forest) {
  forest.AddMapped("Ground", Ground());
  forest.Add("Pond", Pond());

  struct Place {
    float x, z, height;
    int kind;
  };
  const Place trees[] = {{-0.2f, -2.15f, 2.5f, 0}, {-1.25f, -1.8f, 2.1f, 1},  {-2.05f, -0.95f, 2.35f, 0},
                         {0.9f, -2.05f, 2.0f, 1},  {1.85f, -1.55f, 1.55f, 2}, {-2.2f, 0.25f, 1.7f, 2}};
  const std::pair<Color, Color> leaves[] = {
      {Hex(0x2F8A66), Hex(0x9ADB7C)}, {Hex(0x3B9C74), Hex(0xB9E58A)}, {Hex(0xE08A52), Hex(0xFFD27A)}};
  for (int i = 0; i < 6; ++i) {
    const Place& place = trees[i];
    forest.Add("Tree" + std::to_string(i + 1),
               Tree(i * 5 + 2, place.height, leaves[place.kind].first, leaves[place.kind].second)
                   .Turned({0, 70.0f * static_cast<float>(i), 0})
                   .Moved({place.x, 0, place.z}));
  }
  Shape bushes;
  for (int i = 0; i < 5; ++i) {
    const Vec3 places[] = {
        {-0.75f, 0, -2.0f}, {-1.72f, 0, -1.4f}, {-2.25f, 0, -0.35f}, {0.35f, 0, -2.15f}, {1.42f, 0, -1.75f}};
    const float size = 0.22f + 0.08f * Chance(i + 8);
    bushes += Foliage({{{0, size * 0.7f, 0}, size},
                       {{size * 0.9f, size * 0.5f, 0.05f}, size * 0.7f},
                       {{-size * 0.85f, size * 0.45f, 0}, size * 0.65f}},
                      Hex(0x3C9A68), Hex(0xA6DE7E), 0.06f)
                  .Turned({0, 60.0f * static_cast<float>(i), 0})
                  .Moved(places[i]);
  }
  forest.Add("Bushes", bushes);

  Shape small = Log().Turned({0, 28, 0}).Moved({-1.35f, 0, -0.75f}) + Stump().Moved({-1.5f, 0, 0.95f});
  for (int i = 0; i < 4; ++i)
    small += Stone(i * 9, Vec3(0.3f, 0.24f, 0.26f) * (0.6f + 0.8f * Chance(i)), ROCK)
                 .Moved({-0.6f - 0.42f * static_cast<float>(i), 0, i % 2 == 0 ? 1.95f : -1.3f});
  for (int i = 0; i < 5; ++i)
    small += Mushroom(i % 2 == 0 ? Hex(0xFF7F6A) : Hex(0xF7C65A), 0.1f + 0.1f * Chance(i))
                 .Moved({-1.75f + 0.17f * static_cast<float>(i), 0,
                         1.25f + 0.12f * std::sin(2.2f * static_cast<float>(i))});
  forest.Add("Things", small);

  Shape meadow;
  const Color petals[] = {Hex(0xFFFFFF), Hex(0xF7C65A), Hex(0xFF9E8A), Hex(0xC4A8F5)};
  for (int i = 0, grown = 0; grown < 105; ++i) {
    const float angle = glm::radians(360 * Chance(i * 3)),
                radius = Wave(angle) * 0.94f * std::sqrt(Chance(i * 3 + 1));
    const Vec2 at(std::cos(angle) * radius, std::sin(angle) * radius);
    // The middle stays free for figures.
    if (FromPath(at) < 0.1f || FromPond(at) < 0.18f || glm::length(at) < 1.0f) continue;
    ++grown;
    meadow += Tuft(i, 0.09f + 0.08f * Chance(i)).Moved({at.x, 0, at.y});
    if (grown % 3 == 0)
      meadow += Flower(petals[grown / 3 % 4], 0.11f + 0.07f * Chance(i + 1))
                    .Turned({0, 90 * Chance(i), 0})
                    .Moved({at.x + 0.04f, 0, at.y});
  }
  forest.Add("Meadow", meadow);

  // They shine at night; by day they are specks of pollen.
  static const Finish GLOW{"Firefly", 0.3f, 0, Hex(0xD8C860)};
  Shape fireflies;
  for (int i = 0; i < 16; ++i)
    fireflies += Ball(Vec3(0.011f), 6)
                     .Moved({(Chance(i + 700) - 0.5f) * 4, 0.35f + 1.1f * Chance(i + 800),
                             -1.9f + 2.6f * Chance(i + 900)})
                     .Colored(Hex(0xFFF6A8))
                     .In(GLOW);
  forest.Add("Fireflies", fireflies);
}

void AddDay(Background& forest) {
  forest.Light({"Day",
                Hex(0xA5AFA8),
                Hex(0x6FBDE8),
                Hex(0xE4F5EC),
                Hex(0xC4E3D0),
                Hex(0xE4F5EC),
                14,
                90,
                {Sun(52, 40, Hex(0xFFF2CF), 1.1f), Sun(25, -70, Hex(0xC9F0E0), 0.25f)}});
}

void AddDusk(Background& forest) {
  forest.Light({"Dusk",
                Hex(0x94829A),
                Hex(0x6E66B0),
                Hex(0xFFC596),
                Hex(0xC08C88),
                Hex(0xFFC596),
                14,
                90,
                {Sun(18, 60, Hex(0xFFB468), 1.25f), Sun(35, -60, Hex(0x9C86DC), 0.35f)}});
}

void AddMoonlight(Background& forest) {
  forest.Light({"Moonlight",
                Hex(0x48588A),
                Hex(0x0B1638),
                Hex(0x29467C),
                Hex(0x142447),
                Hex(0x29467C),
                14,
                90,
                {Sun(55, -25, Hex(0xA9C4FF), 0.65f),
                 {"Point", Hex(0xF5F09A), 1.0f, {-1.2f, 0.8f, -0.6f}, {0, 0, 0}, 2.6f},
                 {"Point", Hex(0x8CF0D0), 1.1f, {1.35f, 0.6f, -0.6f}, {0, 0, 0}, 2.6f}}});
}

// With its moods, of which the first one is shown.
template <void (*... ADD_MOOD)(Background&)>
void MakeForest(const std::filesystem::path& package) {
  Background forest(package.filename(), {RADIUS * 1.9f, RADIUS * 1.9f});
  AddForest(forest);
  (ADD_MOOD(forest), ...);
  forest.Write(package);
}

const Adds FOREST("Diorama_Forest_S", &MakeForest<AddDay, AddDusk, AddMoonlight>);
const Adds FOREST_AT_DUSK("Diorama_Forest_dusk_S", &MakeForest<AddDusk>);
const Adds FOREST_AT_NIGHT("Diorama_Forest_night_S", &MakeForest<AddMoonlight>);

}  // namespace

}  // namespace sculptor
