// The example for who makes models: as little as a figure with a part to put on and a pose needs, and a
// background with two moods.
#include "content/sculptor/Background.h"
#include "content/sculptor/Figure.h"
#include "content/sculptor/Solids.h"
#include "content/sculptor/World.h"

namespace sculptor {

namespace {

constexpr Color BEECH = Hex(0xE3BE8C);
constexpr Color RED = Hex(0xC8473A);
constexpr Color BLUE = Hex(0x3F6C9B);

void MakePegDoll(const std::filesystem::path& package) {
  Figure doll(package.filename());
  doll.Bone("Root", "", Vec3(0), Top(BallJoint("LOWER", "ANY", 0, 0)));
  doll.Bone("Body", "Root", {0, 0.05f, 0}, Top(BallJoint("UPPER", "ROT", 30, 60)));
  doll.Bone("Head", "Body", {0, 0.3f, 0}, BallJoint("HEAD", "ANY", 40, 80));
  doll.Section("Root", Cylinder(0.09f, 0.05f, 0.008f).Moved({0, 0.025f, 0}).Colored(BLUE));
  doll.Section("Body", Cone(0.08f, 0.05f, 0.25f, 0.01f).Moved({0, 0.175f, 0}).Colored(RED));
  doll.Section("Head", Ball(Vec3(0.075f)).Moved({0, 0.36f, 0}).Colored(BEECH));

  doll.Point("Head_top", "Head", {0, 0.425f, 0});
  doll.Part(
      "Hat", "Round_hat", {"Head_top"},
      Cylinder(0.085f, 0.012f).Colored(BLUE) + Cylinder(0.05f, 0.06f).Moved({0, 0.03f, 0}).Colored(BLUE));
  doll.Write(package);
  Pose(doll, "Pose0")
      .Turn("Body", {0, 20, 0})
      .Turn("Head", {0, 0, 15})
      .Put("Round_hat", "Head_top")
      .Write(package);
}

void MakePlayCorner(const std::filesystem::path& package) {
  Background corner(package.filename(), {2, 2});
  corner.Add("Floor", Box({2, 0.04f, 2}).Moved({0, -0.02f, 0}).Colored(BEECH));
  corner.Add("Wall", Box({2, 1.2f, 0.04f}).Moved({0, 0.6f, -0.98f}).Colored(Hex(0xDCE8EE)));
  corner.Light({.name = "Day",
                .ambient = Hex(0xA8ACB0),
                .sky_top = Hex(0x8FCBE8),
                .sky_middle = Hex(0xE9F4F4),
                .sky_bottom = Hex(0xD9D4CC),
                .lamps = {Sun(48, 32, Hex(0xFFF4E0), 0.95f)}});
  corner.Light({.name = "Night",
                .ambient = Hex(0x4A5070),
                .sky_top = Hex(0x141A3A),
                .sky_middle = Hex(0x36406E),
                .sky_bottom = Hex(0x1C2238),
                .lamps = {{"Point", Hex(0xFFE2B0), 2, {0.4f, 1, 0.2f}}}});
  corner.Write(package);
}

}  // namespace

void MakeExample(const std::filesystem::path& world) {
  MakePegDoll(PackageFolder(world, "Peg_doll"));
  MakePlayCorner(PackageFolder(world, "Play_corner"));
}

}  // namespace sculptor
