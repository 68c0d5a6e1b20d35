// The example for who makes models, as little of each kind as it needs: a prop, a figure with two faces, a
// part to put on and a pose, a background with two moods, a chest for exhibition rooms and a frame for
// photos.
#include "content/sculptor/Background.h"
#include "content/sculptor/Canvas.h"
#include "content/sculptor/Figure.h"
#include "content/sculptor/Props.h"
#include "content/sculptor/RoomKit.h"
#include "content/sculptor/Solids.h"
#include "content/sculptor/World.h"
#include "src/content/UtilLoader.h"
#include "src/core/ItemParam.h"

namespace sculptor {

using namespace tovrik;

namespace {

constexpr Color BEECH = Hex(0xE3BE8C);
constexpr Color RED = Hex(0xC8473A);
constexpr Color BLUE = Hex(0x3F6C9B);
constexpr Color INK = Hex(0x3A2E2A);

void MakeToyBlocks(const std::filesystem::path& package) {
  const auto block = [](Vec3 place, Color color) {
    return Box(Vec3(0.1f), 0.008f).Moved(place).Colored(color);
  };
  // The blocks are 0.1 wide, so middles at 0.05 put the lower two on the ground with a gap of 0.01
  // between them, and 0.15 sets the third on top. That one is turned after it is moved, which
  // keeps it in place only because it stands on the axis.
  Model blocks = Prop(package, block({-0.055f, 0.05f, 0}, RED) + block({0.055f, 0.05f, 0}, BLUE) +
                                   block({0, 0.15f, 0}, BEECH).Turned({0, 20, 0}));
  Finished(blocks, package);
}

// Two eyes and a mouth, open so far.
Shape Face(float mouth) {
  // The middles of the eyes and the mouth lie about 0.072 from that of the head, just under its
  // surface at 0.075, so they stand out a little. The head's place is built into these numbers:
  // move one and the other has to follow.
  const auto dot = [](Vec3 place, Vec3 size) { return Ball(size).Moved(place).Colored(INK); };
  return dot({-0.028f, 0.37f, 0.066f}, Vec3(0.009f)) + dot({0.028f, 0.37f, 0.066f}, Vec3(0.009f)) +
         dot({0, 0.335f, 0.068f}, {0.02f, mouth, 0.006f});
}

void MakePegDoll(const std::filesystem::path& package) {
  Figure doll(package.filename());
  doll.Bone("Root", "", Vec3(0), Top(BallJoint("LOWER", "ANY", 0, 0)));
  // The joints sit where the sections meet: the foot ends at 0.05, and the body reaches from there
  // to 0.3, where the head's bone is. A turn then bends the doll at a seam.
  doll.Bone("Body", "Root", {0, 0.05f, 0}, Top(BallJoint("UPPER", "ROT", 30, 60)));
  doll.Bone("Head", "Body", {0, 0.3f, 0}, BallJoint("HEAD", "ANY", 40, 80));
  doll.Section("Root", Cylinder(0.09f, 0.05f, 0.008f).Moved({0, 0.025f, 0}).Colored(BLUE));
  doll.Section("Body", Cone(0.08f, 0.05f, 0.25f, 0.01f).Moved({0, 0.175f, 0}).Colored(RED));
  const Shape head = Ball(Vec3(0.075f)).Moved({0, 0.36f, 0}).Colored(BEECH);
  // Both faces bring the whole head with them, so the bone "Head" gets no section of its own, and
  // one face takes the place of the other under the name "Face".
  doll.Swap("Face", "Face_calm", "Head", head + Face(0.004f));
  doll.Swap("Face", "Face_happy", "Head", head + Face(0.016f));

  // The head's top is at 0.36 + 0.075 = 0.435. The point is 0.01 lower, so the hat sits on the
  // head a little and does not touch it at just one spot.
  doll.Point("Head_top", "Head", {0, 0.425f, 0});
  doll.Part(
      "Hat", "Round_hat", {"Head_top"},
      Cylinder(0.085f, 0.012f).Colored(BLUE) + Cylinder(0.05f, 0.06f).Moved({0, 0.03f, 0}).Colored(BLUE));
  doll.Write(package);
  // The names of bones, part, point and face have to be those given to the doll above.
  Pose(doll, "Pose0")
      .Turn("Body", {0, 20, 0})
      .Turn("Head", {0, 0, 15})
      .Put("Round_hat", "Head_top")
      .Show("Face_happy")
      .Write(package);
}

void MakePlayCorner(const std::filesystem::path& package) {
  Background corner(package.filename(), {2, 2});
  // With its middle at -0.02 the floor's upper side is at height 0. The wall takes up -1 to -0.96
  // in depth, so it ends flush with the back of the floor.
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

void MakeToyChest(const std::filesystem::path& package) {
  // The chest stands on the ground and ends at 0.4, where the lid begins. The lid is 0.04 wider
  // and deeper, so it juts out by 0.02 on each side.
  Piece(package)
      .Show(Box({0.8f, 0.4f, 0.45f}, 0.02f).Moved({0, 0.2f, 0}).Colored(BLUE))
      .Show(Box({0.84f, 0.06f, 0.49f}, 0.02f).Moved({0, 0.43f, 0}).Colored(BEECH))
      .Write();
}

void MakeToyFrame(const std::filesystem::path& package) {
  // Given to both calls below, so that the frame and its photo go together.
  const Vec2 size(0.6f, 0.45f);
  WriteFrame(package, size,
             FrameAround(size, {{0, 0.01f}, {0, 0.03f}, {0.05f, 0.03f}, {0.05f, 0}}).Colored(RED));
}

void PaintRoomIcon(const std::filesystem::path& icon) {
  Canvas canvas(256, 256, Hex(0xDCE8EE));
  // Later fills cover earlier ones, so the narrow box has to come last. The triangle starts at
  // 0.64, below the wide box's upper edge at 0.67, which leaves no gap; both boxes end at 0.17.
  canvas.Fill(RoundedBox({0.5f, 0.42f}, {0.6f, 0.5f}, 0.04f), BLUE);
  canvas.Fill(Polygon({{0.12f, 0.64f}, {0.88f, 0.64f}, {0.5f, 0.92f}}, 0.02f), RED);
  canvas.Fill(RoundedBox({0.5f, 0.34f}, {0.18f, 0.34f}, 0.03f), BEECH);
  SaveFile(icon, canvas.Picture()->EncodePng());
}

}  // namespace

void MakeExample(const std::filesystem::path& world) {
  MakeToyBlocks(PackageFolder(world, "Toy_blocks"));
  MakePegDoll(PackageFolder(world, "Peg_doll"));
  MakePlayCorner(PackageFolder(world, "Play_corner"));
  MakeToyChest(PackageFolder(world, "GalleryItem/Toy_chest"));
  MakeToyFrame(PackageFolder(world, "GalleryItem/Toy_frame"));
  // The name comes from the app's own function, so the two can't drift apart. It serves as both
  // the bundle's folder and the file in it.
  const std::string icon = Util::CreateItemIconName(ItemType::GalleryBase, 1);
  PaintRoomIcon(world / "bundles/item_icon" / icon / (icon + ".png"));
}

}  // namespace sculptor
