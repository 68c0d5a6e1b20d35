#include "content/sculptor/Windows.h"

#include "content/sculptor/Canvas.h"
#include "content/sculptor/Solids.h"

namespace sculptor {

namespace {

constexpr Color WHITE = Hex(0xFFFDF8);

const Finish& View() {
  static const Finish view = [] {
    Canvas canvas(256, 256, Hex(0));
    canvas.Fill([](Vec2) { return -1.0f; },
                [](Vec2 p) {
                  return Mixed(Hex(0xD9F3F4), Hex(0x7CC6EA), std::clamp(p.y * 1.2f - 0.2f, 0.0f, 1.0f));
                });
    const auto cloud = [&](Vec2 at, float size) {
      canvas.Fill(Oval(at, Vec2(0.15f, 0.045f) * size) ||
                      Oval(at + Vec2(-0.04f, 0.035f) * size, Vec2(0.07f, 0.06f) * size) ||
                      Oval(at + Vec2(0.045f, 0.028f) * size, Vec2(0.055f, 0.045f) * size),
                  Hex(0xFFFFFF), 0.015f);
    };
    cloud({0.3f, 0.66f}, 1.2f);
    cloud({0.74f, 0.79f}, 0.8f);
    canvas.Fill(Oval({0.25f, 0.02f}, {0.45f, 0.3f}), Hex(0x9AD3B4));
    canvas.Fill(Oval({0.8f, -0.04f}, {0.5f, 0.3f}), Hex(0x6FBF9B));
    return Finish{"View", 0.5f, 0, Hex(0x202830), 1, false, false, canvas.Picture()};
  }();
  return view;
}

}  // namespace

Shape RoundWindow() {
  Shape window = Cylinder(0.36f, 0.01f, 0.001f, 40)
                     .Turned({90, 0, 0})
                     .Projected({-0.36f, -0.36f}, {0.36f, 0.36f})
                     .Colored(WHITE)
                     .In(View());
  window += Ring(0.375f, 0.032f, 40).Turned({90, 0, 0}).Colored(WHITE).In(GLOSSY);
  return window + Box({0.74f, 0.022f, 0.03f}, 0.006f).Colored(WHITE) +
         Box({0.022f, 0.74f, 0.03f}, 0.006f).Colored(WHITE);
}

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
