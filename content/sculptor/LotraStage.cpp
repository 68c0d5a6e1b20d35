// A gate that opens like a star, the capsules that come out of it, and a podium for what is in them.
#include "content/sculptor/LotraStage.h"

#include "content/sculptor/Canvas.h"
#include "content/sculptor/Easel.h"
#include "content/sculptor/Model.h"
#include "content/sculptor/Solids.h"
#include "content/sculptor/World.h"

#include <cmath>
#include <numbers>

namespace sculptor {

namespace {

// Makes the models and light pictures for a draw's scenery and writes them into one folder. Each
// model is a set of named nodes, so that what moves, glows or is hidden on its own can be found by
// name. The lights take another way: a formula gives the strength at each pixel. MakeLotraStage
// runs the steps one after the other with the same folder.
constexpr Color PEARL = Hex(0xF4F1FA);
constexpr Color NIGHT = Hex(0x2A2D63);
constexpr Color DEEP = Hex(0x1C1E48);
constexpr Color GOLD = Hex(0xFFC445);

const Finish POLISHED{"Polished", 0.78f};
const Finish GILDED{"Gilded", 0.7f, 0.55f};
// The app gives these the colour of the moment.
const Finish LAMP{"Lamp", 0.5f, 0, {0, 0, 0, 0}, 1, false, true};

std::string Numbered(const char* name, int number) {
  return name + std::string(number < 10 ? "0" : "") + std::to_string(number);
}

// Counts clockwise from the top as seen from the front, so sine goes to x: 0 degrees gives (0,
// radius) and 90 gives (radius, 0).
Vec2 Around(float degrees, float radius) {
  const float angle = glm::radians(degrees);
  return Vec2(std::sin(angle), std::cos(angle)) * radius;
}

// ---- The gate ---------------------------------------------------------------------------------

constexpr float GATE = 0.9f;  // the radius of its opening
constexpr int BLADES = 8;
constexpr int LAMPS = 24;

Shape Frame() {
  // From the inside around the front to the outside.
  Shape frame = Lathe({{GATE - 0.015f, -0.12f},
                       {GATE - 0.015f, 0.1f},
                       {GATE + 0.02f, 0.14f},
                       {GATE + 0.075f, 0.14f},
                       {GATE + 0.085f, 0.115f},
                       {GATE + 0.155f, 0.115f},
                       {GATE + 0.165f, 0.14f},
                       {GATE + 0.21f, 0.12f},
                       {GATE + 0.23f, 0.07f},
                       {GATE + 0.23f, -0.12f}},
                      96)
                    .Turned({90, 0, 0})
                    .Colored([](const Corner& corner) {
                      // The profile has been turned to face the viewer, so its radius now lies in
                      // x and y. The limits 0.98 and 1.06 fall halfway down the groove's slopes,
                      // clear of the profile's corners.
                      const float radius = glm::length(Vec2(corner.position));
                      return radius > GATE + 0.08f && radius < GATE + 0.16f ? DEEP : PEARL;
                    })
                    .In(POLISHED);
  frame += Ring(GATE + 0.018f, 0.016f, 96).Turned({90, 0, 0}).Moved({0, 0, 0.13f}).Colored(GOLD).In(GILDED);
  return frame;
}

Shape Lamps() {
  Shape lamps;
  for (int i = 0; i < LAMPS; ++i)
    lamps += Ball({0.026f, 0.026f, 0.02f}, 10)
                 .Moved({Around(360.0f / LAMPS * static_cast<float>(i), GATE + 0.12f), 0.12f});
  return lamps.In(LAMP);
}

// It stands on the rim and points at the middle, so that it can draw back into the frame.
Shape Blade() {
  const float half = 180.0f / BLADES;
  // The blade's origin is on the rim, with the gate's middle at y = 0.9. Its outer corners lie at
  // radius 0.985, inside the frame that begins at 0.885, and neighbours share them, so no gap
  // shows.
  const Vec2 side = Around(half, GATE + 0.085f);
  const auto plate = [&](float inset, float depth) {
    // The factors draw all three edges in evenly: at 22.5 degrees the tip moves by 1 / sin = 2.6
    // insets and the lower corners by tan + 1 / cos = 1.5. An inset of 0.055 lowers the tip from
    // 0.9 to 0.757.
    const float rim = GATE - side.y + inset, width = side.x - 1.5f * inset;
    return Block::Plate({{0, GATE - 2.6f * inset}, {width, rim}, {-width, rim}}, depth).Beveled(0.012f);
  };
  Shape blade = plate(0, 0.06f).Colored(NIGHT).In(POLISHED);
  blade += plate(0.055f, 0.03f).Moved({0, 0, 0.03f}).Colored(Hex(0x3D429A)).In(POLISHED);
  blade += Cylinder(0.034f, 0.02f, 0.006f, 20)
               .Turned({90, 0, 0})
               .Moved({0, 0.2f, 0.045f})
               .Colored(GOLD)
               .In(GILDED);
  return blade;
}

// Scaling comes last and takes depth and cell with it: size 0.4 turns a depth of 0.2 into 0.08.
Shape Star(float size, float depth, float cell = 0.02f) {
  return Cushion(StarArea(), depth, cell).Scaled(size);
}

void MakeGate(const std::filesystem::path& folder) {
  Model gate("Gate");
  gate.Top().Add("Frame").Show(Frame());
  gate.Top().Add("Lamps").Show(Lamps());
  const Shape blade = Blade();
  for (int i = 0; i < BLADES; ++i) {
    // At 0 degrees a blade sits at the top and is turned by 180 to point down; at 90 it sits on
    // the right and a turn of 90 points it left.
    const float angle = 360.0f / BLADES * static_cast<float>(i);
    // The blade's own way up leads inwards.
    gate.Top().Add(Numbered("Blade", i + 1), {Around(angle, GATE), 0}, {0, 0, 180 - angle}).Show(blade);
  }
  Node& lock = gate.Top().Add("Lock", {0, 0, 0.07f});
  lock.Show(Cylinder(0.25f, 0.06f, 0.016f, 48).Turned({90, 0, 0}).Colored(PEARL).In(POLISHED) +
            Ring(0.235f, 0.014f, 48).Turned({90, 0, 0}).Moved({0, 0, 0.032f}).Colored(GOLD).In(GILDED));
  lock.Add("Star", {0, 0, 0.05f}).Show(Star(0.4f, 0.2f).In(LAMP));
  gate.Write(folder);
}

void MakeFloor(const std::filesystem::path& folder) {
  Model floor("Floor");
  // Heights count from a cylinder's middle, so this disc ends at y = 0 and the inner step at 0.07.
  // The lamp rings are centred 0.002 above these and show about half their thickness.
  Shape stage = Cylinder(2.6f, 0.1f, 0.02f, 96).Moved({0, -0.05f, 0}).Colored(DEEP).In(POLISHED);
  stage += Cylinder(1.5f, 0.1f, 0.02f, 96).Moved({0, 0.02f, 0}).Colored(NIGHT).In(POLISHED);
  floor.Top().Add("Stage").Show(stage);
  floor.Top().Add("Lamps").Show(
      (Ring(1.42f, 0.012f, 96).Moved({0, 0.072f, 0}) + Ring(2.3f, 0.012f, 96).Moved({0, 0.002f, 0}))
          .In(LAMP));
  // What holds the gate.
  Shape feet;
  // The shift of -side * 0.12 leans both feet inwards. They begin at 0.26 - 0.21 = 0.05, sunk 0.02
  // into the inner step.
  for (const float side : {-1.0f, 1.0f})
    feet += Block::Taper({0.3f, 0.34f}, {0.16f, 0.22f}, 0.42f, {-side * 0.12f, 0})
                .Beveled(0.02f, 2)
                .Moved({side * 0.62f, 0.26f, 0})
                .Colored(Hex(0x8C8FC4))
                .In(POLISHED);
  floor.Top().Add("Feet").Show(feet);
  floor.Write(folder);
}

// ---- Capsules and podium ----------------------------------------------------------------------

struct Look {
  Color shell;
  Color band;
  // Only a reference, so the finish has to outlive the Look; those at namespace level do.
  const Finish& finish;
};

// Painted covers the places where its function is negative: the shell colour takes the half below
// the band, PEARL the half above.
Shape Capsule(const Look& look) {
  constexpr float RADIUS = 0.2f;
  Shape capsule = Ball(Vec3(RADIUS), 44)
                      .Painted([](Vec3 at) { return at.y; }, look.shell, look.finish)
                      .Painted([](Vec3 at) { return -at.y; }, PEARL, POLISHED);
  capsule += Ring(RADIUS * 0.985f, 0.016f, 44).Colored(look.band).In(GILDED);
  capsule += Cylinder(0.062f, 0.03f, 0.008f, 24)
                 .Turned({90, 0, 0})
                 .Moved({0, 0, RADIUS})
                 .Colored(look.band)
                 .In(GILDED);
  capsule += Star(0.09f, 0.2f, 0.05f).Moved({0, 0, RADIUS + 0.012f}).Colored(PEARL).In(POLISHED);
  return capsule;
}

void MakeCapsules(const std::filesystem::path& folder) {
  // The position in this table gives the number in the node's name, Rare01 to Rare05. The loop
  // below counts to a fixed 5 and must follow its length.
  const Look looks[] = {{Hex(0x9AA6C4), Hex(0xC8CEDC), POLISHED},
                        {Hex(0x3FC48E), Hex(0xC8CEDC), POLISHED},
                        {Hex(0x3D9BF0), Hex(0xD6DCEA), POLISHED},
                        {Hex(0xFFB11F), GOLD, POLISHED},
                        {Hex(0xE8469C), GOLD, POLISHED}};
  Model capsules("Capsules");
  // Inside the others: is seen where something has no rarity.
  capsules.Top().Add("Plain").Show(Capsule({Hex(0x7E86A8), Hex(0x9AA0B8), POLISHED}).Scaled(0.96f));
  for (int i = 0; i < 5; ++i) {
    Node& capsule = capsules.Top().Add(Numbered("Rare", i + 1));
    capsule.Show(Capsule(looks[i])).Hide();
  }
  capsules.Write(folder);
}

void MakePodium(const std::filesystem::path& folder) {
  Model podium("Podium");
  podium.Top().Add("Block").Show(
      Cylinder(0.76f, 0.09f, 0.02f, 72).Moved({0, -0.045f, 0}).Colored(PEARL).In(POLISHED) +
      Cylinder(0.68f, 0.02f, 0.006f, 72).Colored(NIGHT).In(POLISHED) +
      Cylinder(0.92f, 0.1f, 0.02f, 72).Moved({0, -0.13f, 0}).Colored(NIGHT).In(POLISHED));
  podium.Top().Add("Lamps").Show(
      (Ring(0.72f, 0.01f, 72).Moved({0, 0.002f, 0}) + Ring(0.87f, 0.01f, 72).Moved({0, -0.078f, 0}))
          .In(LAMP));
  podium.Write(folder);
}

// ---- Light ------------------------------------------------------------------------------------

// White, as strong as `strength` tells for a place from -1 to 1.
template <class Strength>
void SaveLight(const std::filesystem::path& file, int width, int height, Strength&& strength) {
  Texture picture(width, height);
  const auto pixels = picture.EditPixels();
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      const Vec2 at = (Vec2(x, y) + 0.5f) / Vec2(width, height) * 2.0f - 1.0f;
      const float light = std::clamp<float>(strength(at), 0, 1);
      // The light is in alpha alone and the colour stays white, so scaling or blending the picture
      // brings in no dark fringe.
      pixels[static_cast<size_t>(y * width + x)] = {255, 255, 255,
                                                    static_cast<uint8_t>(std::lround(light * 255))};
    }
  SaveFile(file, picture.EncodePng());
}

// Full up to 0 and gone from 1 on, level at both ends so that no edge shows. At 0.25 it still
// gives 0.75 * 0.75 * 1.5 = 0.84.
float Fading(float way) {
  const float left = std::clamp(1 - way, 0.0f, 1.0f);
  return left * left * (3 - 2 * left);
}

void SaveLights(const std::filesystem::path& folder) {
  SaveLight(folder / "Rays.png", 512, 512, [](Vec2 at) {
    // The turn jumps from 0.5 to -0.5 at one side. Only whole counts, such as 12 and 7, let the
    // fans meet there without a seam.
    const float turn = std::atan2(at.y, at.x) / (2 * std::numbers::pi_v<float>);
    const auto fan = [&](float count, float sharpness) {
      return std::pow(0.5f + 0.5f * std::cos(2 * std::numbers::pi_v<float> * turn * count), sharpness);
    };
    const float away = glm::length(at);
    // The last factor dims the middle up to a radius of 0.2, where the rays would run together
    // into a blot.
    return (0.75f * fan(12, 3) + 0.4f * fan(7, 6)) * Fading(away) * std::min(1.0f, away * 5);
  });
  SaveLight(folder / "Wave.png", 256, 256, [](Vec2 at) {
    const float away = glm::length(at);
    // Both branches give 1 at 0.86, so the crest has no step. Inwards it falls fast: at half that
    // radius 0.5 to the 6th is 0.016.
    return away < 0.86f ? std::pow(away / 0.86f, 6.0f) : Fading((away - 0.86f) / 0.14f);
  });
  SaveLight(folder / "Spark.png", 64, 64, [](Vec2 at) {
    const Vec2 near = glm::abs(at);
    const float cross = std::max(0.0f, 1 - 14 * near.x - near.y) + std::max(0.0f, 1 - 14 * near.y - near.x);
    return cross + 1.2f * Fading(glm::length(at) * 3.2f) + 0.25f * Fading(glm::length(at));
  });
  SaveLight(folder / "Ball.png", 128, 128, [](Vec2 at) { return 1.5f * Fading(glm::length(at)); });
  // Behind words.
  SaveLight(folder / "Shade.png", 4, 128, [](Vec2 at) { return 1.25f * Fading((at.y + 1) / 2); });
  // Half the picture is 256 pixels, so this factor makes the ring's edges one pixel soft. The ring
  // runs from 0.923 to 0.987 and stays clear of the picture's border.
  SaveLight(folder / "Gauge.png", 512, 512,
            [](Vec2 at) { return 0.5f - (std::abs(glm::length(at) - 0.955f) - 0.032f) * 256; });
}

}  // namespace

void MakeLotraStage(const std::filesystem::path& assets) {
  const std::filesystem::path folder = assets / "UI/Lotra/Stage";
  MakeGate(folder);
  MakeFloor(folder);
  MakeCapsules(folder);
  MakePodium(folder);
  SaveLights(folder);
}

}  // namespace sculptor
