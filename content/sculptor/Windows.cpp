/*
 * Builds window shapes out of simple solids and paints the landscape seen through them into a
 * texture. The hour picks a row of colours, the painted view becomes a finish, and a pane projects
 * that finish over its own extent. A room can join a frame to a pane with the finish of another
 * hour; the complete windows use the daytime one.
 */
#include "content/sculptor/Windows.h"

#include "content/sculptor/Canvas.h"
#include "content/sculptor/Solids.h"

namespace sculptor {

namespace {

constexpr Color WHITE = Hex(0xFFFDF8);

struct Outside {
  const char* name;
  Color low, high;
  Color clouds;  // or stars
  Color far_hill, near_hill;
};
// Indexed by the number of an Hour, so the rows must keep the order of that enum.
constexpr Outside OUTSIDE[] = {
    {"ViewDay", Hex(0xD9F3F4), Hex(0x7CC6EA), Hex(0xFFFFFF), Hex(0x9AD3B4), Hex(0x6FBF9B)},
    {"ViewEvening", Hex(0xFFC99A), Hex(0x8A7FC0), Hex(0xFFE3C8), Hex(0xA88AA0), Hex(0x7C6A8E)},
    {"ViewNight", Hex(0x3A4778), Hex(0x141B40), Hex(0xE8ECFF), Hex(0x263459), Hex(0x1A2444)}};

std::shared_ptr<Texture> PaintView(Hour hour) {
  const Outside& outside = OUTSIDE[static_cast<int>(hour)];
  Canvas canvas(256, 256, Hex(0));
  // The shape is everywhere inside, so the sky covers the whole canvas. The low colour holds up to
  // a sixth of the height; halfway up the mix is 0.4.
  canvas.Fill(
      [](Vec2) { return -1.0f; },
      [&](Vec2 p) { return Mixed(outside.low, outside.high, std::clamp(p.y * 1.2f - 0.2f, 0.0f, 1.0f)); });
  const auto cloud = [&](Vec2 at, float size) {
    canvas.Fill(Oval(at, Vec2(0.15f, 0.045f) * size) ||
                    Oval(at + Vec2(-0.04f, 0.035f) * size, Vec2(0.07f, 0.06f) * size) ||
                    Oval(at + Vec2(0.045f, 0.028f) * size, Vec2(0.055f, 0.045f) * size),
                outside.clouds, 0.015f);
  };
  if (hour == Hour::Night) {
    for (const Vec3 star : {Vec3(0.18f, 0.6f, 5), Vec3(0.3f, 0.86f, 4), Vec3(0.4f, 0.68f, 3),
                            Vec3(0.58f, 0.9f, 5), Vec3(0.62f, 0.56f, 4), Vec3(0.86f, 0.62f, 3)})
      canvas.Fill(Oval(Vec2(star), Vec2(star.z / 512)), outside.clouds, 0.006f);
    canvas.Fill(Oval({0.74f, 0.77f}, Vec2(0.075f)) && !Oval({0.705f, 0.795f}, Vec2(0.065f)), Hex(0xFFF3C4),
                0.006f);
  } else {
    cloud({0.3f, 0.66f}, 1.2f);
    cloud({0.74f, 0.79f}, 0.8f);
  }
  // Later fills cover earlier ones: the hills hide the foot of the sky, and the near hill overlaps
  // the far one.
  canvas.Fill(Oval({0.25f, 0.02f}, {0.45f, 0.3f}), outside.far_hill);
  canvas.Fill(Oval({0.8f, -0.04f}, {0.5f, 0.3f}), outside.near_hill);
  return canvas.Picture();
}

// Rooms without moods light it like everything else.
const Finish& View() {
  // Painted at the first call and then shared, whereas ViewAt paints a new picture each time.
  static const Finish view{"View", 0.5f, 0, Hex(0x202830), 1, false, false, PaintView(Hour::Day), 0};
  return view;
}

}  // namespace

Finish ViewAt(Hour hour) {
  return {OUTSIDE[static_cast<int>(hour)].name, 0.5f, 0, {0, 0, 0, 0}, 1, false, true, PaintView(hour), 0};
}

Shape RoundPane(const Finish& view) {
  return Cylinder(0.36f, 0.01f, 0.001f, 40)
      .Turned({90, 0, 0})
      .Projected({-0.36f, -0.36f}, {0.36f, 0.36f})
      .Colored(WHITE)
      .In(view);
}

Shape RoundFrame() {
  return Ring(0.375f, 0.032f, 40).Turned({90, 0, 0}).Colored(WHITE).In(GLOSSY) +
         Box({0.74f, 0.022f, 0.03f}, 0.006f).Colored(WHITE) +
         Box({0.022f, 0.74f, 0.03f}, 0.006f).Colored(WHITE);
}

Shape RoundWindow() {
  return RoundPane(View()) + RoundFrame();
}

// The size is that of the pane; the frame adds 0.06 on each side, so a pane 1 wide gives 1.12.
Shape SquareWindow(Vec2 size) {
  const Vec2 half = size / 2.0f;
  Shape window = Box({size, 0.01f}, 0).Projected(-half, half).Colored(WHITE).In(View());
  for (const float side : {-1.0f, 1.0f}) {
    window += Box({0.06f, size.y + 0.12f, 0.07f}, 0.01f, 2)
                  .Moved({side * (half.x + 0.03f), 0, 0.01f})
                  .Colored(WHITE);
    window += Box({size.x, 0.06f, 0.07f}, 0.01f, 2).Moved({0, side * (half.y + 0.03f), 0.01f}).Colored(WHITE);
  }
  window += Box({0.03f, size.y, 0.035f}, 0.006f).Colored(WHITE) +
            Box({size.x, 0.03f, 0.035f}, 0.006f).Colored(WHITE);
  return window +
         Box({size.x + 0.24f, 0.04f, 0.16f}, 0.012f, 2).Moved({0, -half.y - 0.08f, 0.06f}).Colored(WHITE);
}

}  // namespace sculptor
