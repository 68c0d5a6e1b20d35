// A crate of planks with steel corners: also an example of how the kit is used.
#include "content/sculptor/Model.h"
#include "content/sculptor/Solids.h"
#include "content/sculptor/World.h"

namespace sculptor {

namespace {

constexpr Color OAK = Hex(0xB98A58);
constexpr Color DARK_OAK = Hex(0x8A6240);
constexpr Color STEEL = Hex(0x5C6670);

// One of the four upright sides, facing forward.
Shape Side() {
  Shape side;
  for (int i = 0; i < 4; ++i) {
    // i * 7 % 4 gives 0, 3, 2, 1, so neighbouring planks differ in shade.
    const Color color = Mixed(OAK, DARK_OAK, static_cast<float>(i * 7 % 4) * 0.12f);
    // Planks 0.112 high stand 0.116 apart, which leaves gaps of 0.004.
    side += Box({0.46f, 0.112f, 0.02f}, 0.004f)
                .Moved({0, -0.174f + 0.116f * static_cast<float>(i), 0})
                .Colored(color);
  }
  for (const float x : {-0.2f, 0.2f})
    side += Box({0.07f, 0.47f, 0.02f}, 0.005f).Moved({x, 0, 0.014f}).Colored(DARK_OAK);
  for (const float x : {-0.2f, 0.2f})
    for (const float y : {-0.19f, 0.19f})
      side += Cylinder(0.01f, 0.012f, 0.004f, 10)
                  .Turned({90, 0, 0})
                  .Moved({x, y, 0.026f})
                  .Colored(STEEL)
                  .In(METAL);
  // Moved out from the middle last, so that a turn about the upright axis brings it to another
  // side.
  return side.Moved({0, 0, 0.22f});
}

void MakeCrate(const std::filesystem::path& package) {
  Model crate(package.filename());
  crate.Top().Set("ZRObj", {});
  // Its faces at 0.215 lie between the planks' backs at 0.21 and their fronts at 0.23, so it
  // closes the gaps without standing out.
  Shape shape = Box({0.43f, 0.45f, 0.43f}, 0).Colored(DARK_OAK);  // or one would see through the gaps
  for (const float angle : {0.0f, 90.0f, 180.0f, 270.0f}) shape += Side().Turned({0, angle, 0});
  for (int i = 0; i < 4; ++i)
    for (const float y : {-0.23f, 0.23f})
      shape += Box({0.44f, 0.02f, 0.108f}, 0.004f)
                   .Moved({0, y, -0.165f + 0.11f * static_cast<float>(i)})
                   .Colored(OAK);
  for (const float x : {-0.235f, 0.235f})
    for (const float y : {-0.235f, 0.235f})
      for (const float z : {-0.235f, 0.235f})
        shape += Box({0.05f, 0.05f, 0.05f}, 0.01f, 2).Moved({x, y, z}).Colored(STEEL).In(METAL);
  // The steel corners reach 0.235 + 0.025 = 0.26 from the middle, so at this height the crate
  // stands right on the ground.
  crate.Top().Add("Main").Add("Crate", {0, 0.26f, 0}).Show(shape);
  crate.Shade(0.12f);
  crate.Write(ModelFolder(package));
}

// Nothing here calls MakeCrate: building this constant at program start hands it over together
// with its name.
const Adds CRATE("Crate_box", &MakeCrate);

}  // namespace

}  // namespace sculptor
