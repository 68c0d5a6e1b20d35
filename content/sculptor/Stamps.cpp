// The stickers. Some of them are made of light, which is added to the photo.
#include "content/sculptor/Easel.h"
#include "content/sculptor/Solids.h"

#include <cmath>

namespace sculptor {

namespace {

// Makes the sixteen stickers and saves them as numbered pictures. Ten are solids, coloured and
// then taken by the easel; six are light, drawn on a canvas that starts out transparent. Both
// kinds rest on areas, functions that are negative inside an outline: Cushion makes a solid from
// one, Shine a glow. PaintStamps is the way in, and each picture passes through WithoutRim before
// it is saved.
constexpr int SIZE = 1152;  // they stay sharp when they fill the photo
constexpr Color CORAL = Hex(0xFF7F6E);
constexpr Color GOLD = Hex(0xFFC94D);
constexpr Color TEAL = Hex(0x2FB8AE);
constexpr Color WHITE = Hex(0xFFFCF5);

// Brighter above than below.
Shape Shaded(const Shape& shape, Color low, Color high) {
  // The gradient spans the shape's own height as it is now, so shade a part before turning or
  // joining it if the colours are to follow it. The shape must have some height, or the division
  // is by zero.
  const float bottom = shape.Min().y, top = shape.Max().y;
  return shape
      .Colored([=](const Corner& corner) {
        return Mixed(low, high, (corner.position.y - bottom) / (top - bottom));
      })
      .In(GLOSSY);
}

Shape Star() {
  Shape star = Shaded(Cushion(StarArea()), Hex(0xFFA930), Hex(0xFFDD62));
  for (const float side : {-1.0f, 1.0f}) {
    star += Ball({0.032f, 0.046f, 0.02f}, 18)
                .Moved({0.1f * side, 0.02f, 0.105f})
                .Colored(Hex(0x5A3A30))
                .In(GLOSSY);
    star += Ball({0.04f, 0.022f, 0.012f}, 16).Moved({0.18f * side, -0.05f, 0.1f}).Colored(CORAL);
  }
  // The middle point of the tube is lower than its ends, which makes the mouth smile.
  return star +
         Tube({{0.035f, -0.045f, 0.112f}, {0, -0.062f, 0.114f}, {-0.035f, -0.045f, 0.112f}}, 0.0085f, 8, 5)
             .Colored(Hex(0x5A3A30));
}

Shape Paw() {
  Shape paw = Shaded(Cushion([](Vec2 p) {
                       // The absolute value mirrors one half onto the other. Moving each half
                       // outward by 0.05 dents the lower edge a little: it lies about 0.176 below
                       // the pad's middle at x = 0 and 0.18 beside it. The last term narrows the
                       // pad toward the top.
                       const float side = std::abs(p.x);
                       return glm::length(Vec2(side * 0.92f - 0.05f, (p.y + 0.16f) * 1.25f)) - 0.225f +
                              0.05f * std::max(0.0f, p.y + 0.2f);
                     }),
                     Hex(0xE8604F), Hex(0xFF9683));
  // The third number is a turn in degrees, not a depth. Each toe turns about its own middle before
  // it moves, so the outer ones lean outward by 18 degrees.
  for (const Vec3 toe :
       {Vec3(-0.33f, 0.1f, 18), Vec3(-0.125f, 0.29f, 6), Vec3(0.125f, 0.29f, -6), Vec3(0.33f, 0.1f, -18)})
    paw += Shaded(Ball({0.094f, 0.125f, 0.08f}, 26), Hex(0xF07060), Hex(0xFFA08E))
               .Turned({0, 0, toe.z})
               .Moved({toe.x, toe.y, 0});
  return paw;
}

Shape Flower() {
  Shape flower;
  // Moved out first and turned afterwards, so the petals go round the flower's middle. The shading
  // goes with them, and the brighter end of each points outward.
  for (int i = 0; i < 6; ++i)
    flower += Shaded(Ball({0.155f, 0.19f, 0.07f}, 28), Hex(0xFF8FA8), Hex(0xFFC3CE))
                  .Moved({0, 0.27f, 0})
                  .Turned({0, 0, 60.0f * static_cast<float>(i)});
  flower += Shaded(Ball({0.15f, 0.15f, 0.1f}, 28), Hex(0xFFAE3C), Hex(0xFFDC6A)).Moved({0, 0, 0.05f});
  for (const float side : {-1.0f, 1.0f})
    flower +=
        Ball({0.017f, 0.026f, 0.012f}, 14).Moved({0.055f * side, 0.015f, 0.147f}).Colored(Hex(0x5A3A30));
  return flower + Tube({{0.03f, -0.03f, 0.148f}, {0, -0.045f, 0.15f}, {-0.03f, -0.03f, 0.148f}}, 0.007f, 8, 5)
                      .Colored(Hex(0x5A3A30));
}

Shape Gear() {
  return Shaded(Cushion(GearArea(), 0.24f), Hex(0x6C7C94), Hex(0xB4C4D8)) +
         Ring(0.215f, 0.028f, 48).Turned({90, 0, 0}).Moved({0, 0, 0.098f}).Colored(GOLD).In(METAL);
}

Shape Bubble() {
  const Area outline = [](Vec2 p) {
    // Distance to a box with half sizes 0.46 and 0.33 and corners of radius 0.24, its middle at y
    // = 0.06. At (0.46, 0.06) out is (0.24, -0.09), so the result is 0.24 + 0 - 0.24 = 0, right on
    // the edge.
    const Vec2 out = glm::abs(p - Vec2(0, 0.06f)) - Vec2(0.46f, 0.33f) + 0.24f;
    const float box = glm::length(glm::max(out, Vec2(0))) + std::min(std::max(out.x, out.y), 0.0f) - 0.24f;
    // The end of it is to the lower left as one sees it.
    const float tail = Polygon({{0.3f, -0.12f}, {0.1f, -0.22f}, {0.36f, -0.42f}}, 0.02f)(p);
    // The smaller of two distances joins the areas, so box and tail become one cushion without a
    // seam.
    return std::min(box, tail);
  };
  Shape bubble = Shaded(Cushion(outline, 0.2f), Hex(0x1FA79F), Hex(0x66DCCB));
  return bubble + Shaded(Cushion(HeartArea(), 0.3f, 0.03f).Scaled({0.4f, 0.4f, 0.35f}), WHITE, WHITE)
                      .Moved({0, 0.06f, 0.11f});
}

Shape Crown() {
  const Area outline = Polygon({{-0.4f, -0.3f},
                                {0.4f, -0.3f},
                                {0.45f, 0.2f},
                                {0.22f, -0.02f},
                                {0, 0.32f},
                                {-0.22f, -0.02f},
                                {-0.45f, 0.2f}},
                               0.035f);
  Shape crown = Shaded(Cushion(outline, 0.2f), Hex(0xF5A52E), Hex(0xFFE078));
  // The balls sit slightly beyond the corners of the outline, as at (0, 0.39) over the tip at (0,
  // 0.32). If the outline changes, they have to be moved by hand.
  for (const Vec2 tip : {Vec2(-0.46f, 0.25f), Vec2(0, 0.39f), Vec2(0.46f, 0.25f)})
    crown += Ball(Vec3(0.068f), 22).Moved({tip, 0}).Colored(CORAL).In(GLOSSY);
  crown += Tube({{-0.41f, -0.25f, 0.07f}, {0.41f, -0.25f, 0.07f}}, 0.045f, 14, 1)
               .Colored(Hex(0xFFE9A0))
               .In(GLOSSY);
  crown += Ball({0.06f, 0.075f, 0.035f}, 22).Moved({0, -0.06f, 0.1f}).Colored(TEAL).In(GLOSSY);
  for (const float x : {-0.24f, 0.24f})
    crown += Ball({0.042f, 0.042f, 0.025f}, 18).Moved({x, -0.11f, 0.09f}).Colored(CORAL).In(GLOSSY);
  return crown;
}

Shape Bow() {
  Shape bow;
  for (const float side : {-1.0f, 1.0f}) {
    // Multiplying x by side mirrors the outline and also reverses the order in which its corners
    // go round, so Polygon has to accept both directions.
    const Area tail = Polygon(
        {{0.02f * side, 0.02f}, {0.2f * side, -0.4f}, {0.28f * side, -0.3f}, {0.4f * side, -0.3f}}, 0.03f);
    bow += Shaded(Cushion(tail, 0.12f), Hex(0xD8445C), Hex(0xF0708A)).Moved({0, 0, -0.05f});
    const Area loop = Polygon({{0.02f * side, 0.04f},
                               {0.3f * side, 0.27f},
                               {0.44f * side, 0.2f},
                               {0.44f * side, -0.1f},
                               {0.3f * side, -0.16f}},
                              0.06f);
    bow += Shaded(Cushion(loop, 0.26f), Hex(0xF0566F), Hex(0xFF9DB0));
    bow += Tube({{0.1f * side, 0.05f, 0.09f}, {0.22f * side, 0.08f, 0.125f}, {0.32f * side, 0.11f, 0.125f}},
                0.01f, 8, 5)
               .Colored(Hex(0xD8445C));
  }
  // Tails at z = -0.05, loops at 0 and the knot at 0.07 form three layers. The knot covers the
  // place where the two halves meet.
  return bow +
         Shaded(Ball({0.105f, 0.115f, 0.1f}, 28), Hex(0xE04C66), Hex(0xFF9DB0)).Moved({0, 0.04f, 0.07f});
}

Shape Notes() {
  const Area outline = [](Vec2 p) {
    // The picture shows x reversed, so the outline is written as it is seen and the point is
    // flipped before it is tested. Without this the notes would come out mirrored.
    const Vec2 seen(-p.x, p.y);
    const Area bar = Polygon({{-0.16f, 0.22f}, {0.34f, 0.34f}, {0.34f, 0.2f}, {-0.16f, 0.08f}}, 0.025f);
    // The stems end at y = 0.22 and 0.34, the heights of the bar's upper corners, so nothing
    // sticks out above the slanting bar.
    const Area stems = RoundedBox({-0.135f, -0.04f}, {0.07f, 0.52f}, 0.03f) ||
                       RoundedBox({0.315f, 0.08f}, {0.07f, 0.52f}, 0.03f);
    const Area heads = Oval({-0.235f, -0.29f}, {0.145f, 0.115f}) || Oval({0.215f, -0.17f}, {0.145f, 0.115f});
    return (bar || stems || heads)(seen);
  };
  return Shaded(Cushion(outline, 0.2f, 0.013f), Hex(0x6A4FD8), Hex(0xA48CFF));
}

Shape Burst() {
  Shape burst = Shaded(Cushion(StarArea(11, 0.68f), 0.14f), Hex(0xE8432E), Hex(0xFF7A4A));
  // Scaled in x and y only, so the inner star keeps its thickness, and moved forward to stand out
  // from the red one.
  burst += Shaded(Cushion(StarArea(11, 0.7f), 0.14f).Scaled({0.76f, 0.76f, 1}), Hex(0xFFB52E), Hex(0xFFE36A))
               .Moved({0, -0.005f, 0.05f});
  for (const float side : {-1.0f, 1.0f}) {
    const float x = 0.075f * side;
    // Each mark is wider at the top and leans outward, from 0.064 below to 0.086 above. The dot at
    // 0.059 continues that lean.
    burst +=
        Tube({{{x * 0.85f, -0.05f, 0.14f}, Vec2(0.028f)}, {{x * 1.15f, 0.16f, 0.14f}, Vec2(0.048f)}}, 16, 6)
            .Colored(WHITE)
            .In(GLOSSY);
    burst += Ball(Vec3(0.036f), 20).Moved({x * 0.78f, -0.145f, 0.14f}).Colored(WHITE).In(GLOSSY);
  }
  return burst;
}

// ---- Of light -------------------------------------------------------------------------------------

void Shine(Canvas& canvas, const Area& area, Color color, float halo) {
  // Taking a number from an area widens it and adding one shrinks it. The layers go from wide and
  // faint to narrow and bright, so the body and its white core end up on top. With a halo of 0.08
  // the first layer reaches 0.04 beyond the outline, before its soft edge.
  canvas.Fill([&](Vec2 p) { return area(p) - halo * 0.5f; }, color.WithAlpha(0.22f), halo * 2.2f);
  canvas.Fill([&](Vec2 p) { return area(p) - halo * 0.12f; }, color.WithAlpha(0.5f), halo * 0.8f);
  canvas.Fill(area, Mixed(color, Hex(0xFFFFFF), 0.35f), 0.006f);
  canvas.Fill([&](Vec2 p) { return area(p) + 0.03f; }, Hex(0xFFFFFF).WithAlpha(0.75f), 0.05f);
}

Area At(const Area& area, Vec2 middle, float size, float degrees = 0) {
  const float angle = glm::radians(degrees);
  const Vec2 x(std::cos(angle), std::sin(angle)), y(-x.y, x.x);
  // Brings the point into the area's own turned and scaled coordinates. The result is multiplied
  // by size again so that it is a distance on the canvas; otherwise halos and soft edges would
  // grow or shrink with the shape. The size must not be zero. Captured by value, so the result
  // outlives the arguments.
  return [=](Vec2 p) { return area(Vec2(glm::dot(p - middle, x), glm::dot(p - middle, y)) / size) * size; };
}

// Four points with hollow sides.
Area Sparkle() {
  return [](Vec2 p) {
    const Vec2 q = glm::abs(p);
    // An exponent below 1 bends the sides inward. The tips lie 0.46 from the middle, while on the
    // diagonal the edge is already at about (0.13, 0.13). This is not a true distance, and 0.42
    // only scales its slope.
    return (std::pow(q.x, 0.55f) + std::pow(q.y, 0.55f) - std::pow(0.46f, 0.55f)) * 0.42f;
  };
}

std::shared_ptr<Texture> Sparkles() {
  Canvas canvas(SIZE, SIZE, {1, 0.92f, 0.6f, 0});
  const std::tuple<Vec2, float, Color> all[] = {{{0.42f, 0.5f}, 0.78f, Hex(0xFFD874)},
                                                {{0.78f, 0.77f}, 0.38f, Hex(0xFFB8A0)},
                                                {{0.77f, 0.24f}, 0.3f, Hex(0x9CEBE0)},
                                                {{0.16f, 0.82f}, 0.24f, Hex(0x9CEBE0)},
                                                {{0.15f, 0.2f}, 0.2f, Hex(0xFFB8A0)}};
  for (const auto& [place, size, color] : all)
    Shine(canvas, At(Sparkle(), place, size), color, 0.07f * size + 0.01f);
  for (int i = 0; i < 9; ++i) {
    // Steps of 2.4 radians, close to the golden angle, scatter the dots without visible spokes
    // while they move outward from 0.27 to 0.438.
    const float angle = 2.4f * static_cast<float>(i) + 0.5f, out = 0.27f + 0.021f * static_cast<float>(i);
    Shine(canvas, Oval(Vec2(0.5f) + Vec2(std::cos(angle), std::sin(angle)) * out, Vec2(0.008f)),
          Hex(0xFFE9A8), 0.02f);
  }
  return canvas.Picture();
}

std::shared_ptr<Texture> Moon() {
  Canvas canvas(SIZE, SIZE, {1, 0.92f, 0.6f, 0});
  Shine(canvas, At(MoonArea(), {0.47f, 0.5f}, 0.82f, 18), Hex(0xFFD874), 0.08f);
  Shine(canvas, At(StarArea(), {0.7f, 0.66f}, 0.17f, -10), Hex(0x9CEBE0), 0.03f);
  Shine(canvas, At(StarArea(), {0.8f, 0.45f}, 0.1f, 12), Hex(0xFFB8A0), 0.025f);
  return canvas.Picture();
}

std::shared_ptr<Texture> Bolt() {
  Canvas canvas(SIZE, SIZE, {0.7f, 0.9f, 1, 0});
  Shine(canvas, At(BoltArea(), {0.5f, 0.5f}, 0.86f, -6), Hex(0x7FD8FF), 0.09f);
  // The left bolt comes to (0.17, 0.6) turned by 18 degrees, the right one to (0.83, 0.34) turned
  // by -30.
  for (const float side : {-1.0f, 1.0f})
    Shine(canvas, At(BoltArea(), {0.5f + 0.33f * side, 0.47f - 0.13f * side}, 0.26f, -6 - 24 * side),
          Hex(0xFFE48A), 0.03f);
  return canvas.Picture();
}

std::shared_ptr<Texture> ShootingStar() {
  Canvas canvas(SIZE, SIZE, {1, 0.92f, 0.6f, 0});
  const Vec2 head(0.72f, 0.74f);
  const std::tuple<Vec2, float, Color> tails[] = {{{0.1f, 0.13f}, 0.07f, Hex(0xFFD874)},
                                                  {{0.2f, 0.07f}, 0.045f, Hex(0xFFB8A0)},
                                                  {{0.06f, 0.27f}, 0.045f, Hex(0x9CEBE0)}};
  for (const auto& [end, width, color] : tails) {
    const float length = glm::distance(head, end);
    const auto fading = [=, color = color, end = end](Vec2 p) {
      // 0 at the tail's far end and 1 at the head, clamped for points beyond either. Squaring
      // makes it fade faster: halfway the alpha is 0.75 * 0.25, about 0.19.
      const float along = std::clamp(glm::dot(p - end, head - end) / (length * length), 0.0f, 1.0f);
      return color.WithAlpha(0.75f * along * along);
    };
    canvas.Fill(Stroke({end, glm::mix(end, head, 0.5f), head}, 0.004f, width), fading, 0.03f);
  }
  // Drawn after the tails, so that the star covers the place where they meet.
  Shine(canvas, At(StarArea(), head, 0.42f, 14), Hex(0xFFD874), 0.06f);
  Shine(canvas, At(Sparkle(), {0.34f, 0.62f}, 0.16f), Hex(0x9CEBE0), 0.02f);
  Shine(canvas, At(Sparkle(), {0.62f, 0.3f}, 0.2f), Hex(0xFFB8A0), 0.02f);
  return canvas.Picture();
}

std::shared_ptr<Texture> Hearts() {
  Canvas canvas(SIZE, SIZE, {1, 0.7f, 0.8f, 0});
  Shine(canvas, At(HeartArea(), {0.42f, 0.42f}, 0.62f, 10), Hex(0xFF8FB4), 0.07f);
  Shine(canvas, At(HeartArea(), {0.78f, 0.72f}, 0.32f, -14), Hex(0xFFC08F), 0.04f);
  Shine(canvas, At(HeartArea(), {0.3f, 0.84f}, 0.2f, 16), Hex(0xD9A6FF), 0.03f);
  Shine(canvas, At(HeartArea(), {0.86f, 0.3f}, 0.15f, 8), Hex(0xD9A6FF), 0.025f);
  return canvas.Picture();
}

// Lamps far behind what the lens looks at.
std::shared_ptr<Texture> Bokeh() {
  Canvas canvas(SIZE, SIZE, {1, 0.9f, 0.7f, 0});
  const Color colors[] = {Hex(0xFFD08A), Hex(0xFF9E8A), Hex(0x8FE3FF), Hex(0xFFF0B8), Hex(0xC9A8FF)};
  for (int i = 0; i < 17; ++i) {
    // The golden angle with a square root for the distance spreads the lamps evenly over a disc.
    // The farthest reach is about 0.461, at i = 13, so all stay within the canvas.
    const float turn = 2.39996f * static_cast<float>(i), out = 0.098f * std::sqrt(static_cast<float>(i));
    // The sizes repeat after four lamps and the colours after five, so no two of the 17 share
    // both.
    const float radius = 0.045f + 0.021f * static_cast<float>(i * 7 % 4);
    const Vec2 middle = Vec2(0.5f) + Vec2(std::cos(turn), std::sin(turn)) * out;
    const Color color = colors[i % 5];
    canvas.Fill(Oval(middle, Vec2(radius)), color.WithAlpha(0.45f), 0.008f);
    canvas.Fill(Oval(middle, Vec2(radius)) && !Oval(middle, Vec2(radius - 0.007f)), color.WithAlpha(0.6f),
                0.006f);
  }
  return canvas.Picture();
}

// The smallest square in the middle that has all of it: it fills the frame with which it is turned. Light
// that would reach beyond the edge fades there.
std::shared_ptr<Texture> WithoutRim(const Texture& picture) {
  // The picture must be square, as its width serves for both directions.
  const int size = picture.Width();
  const auto from_edge = [size](int x, int y) { return std::min({x, y, size - 1 - x, size - 1 - y}); };
  int rim = size / 2;
  for (int y = 0; y < size; ++y)
    for (int x = 0; x < size; ++x)
      if (picture.At(x, y).a > 3) rim = std::min(rim, from_edge(x, y));
  auto cut = picture.Cut(rim, rim, size - 2 * rim, size - 2 * rim);
  // With a rim left over, nothing visible touched the edge and no fading is needed. Past this line
  // the rim is 0, so the cut is as large as the picture and size is right for its rows.
  if (rim > 0) return cut;
  const std::span<Pixel> pixels = cut->EditPixels();
  const int fading = size / 16;
  for (int y = 0; y < size; ++y)
    for (int x = 0; x < size; ++x) {
      uint8_t& alpha = pixels[static_cast<size_t>(y * size + x)].a;
      // The outermost pixels go to 0 and the alpha rises evenly to its old value. At a size of
      // 1152 the fading is 72 wide, so a pixel 36 from the edge keeps half. Sizes below 16 would
      // divide by zero.
      alpha = static_cast<uint8_t>(alpha * std::min(from_edge(x, y), fading) / fading);
    }
  return cut;
}

}  // namespace

void PaintStamps(Easel& easel) {
  const auto save = [&easel](int id, const Texture& picture) {
    // Adding a million and dropping the first digit pads with zeros to six digits: 16 becomes
    // 1000016 and then "000016". This holds for ids from 0 to 999999.
    const std::string number = std::to_string(1'000'000 + id).substr(1);
    easel.Save("stamp/" + number, *WithoutRim(picture));
  };
  const auto take = [&easel](const Shape& shape, Vec3 degrees) {
    return Sticker(*easel.Take(shape, SIZE, degrees));
  };
  // The id becomes the name of the saved picture, so each must be used once, and a changed number
  // renames its sticker.
  save(1, *take(Star(), {6, 10, 8}));
  save(2, *take(Shaded(Cushion(HeartArea(), 0.26f), Hex(0xF24E62), Hex(0xFF8E98)), {6, 12, 8}));
  save(3, *Sparkles());
  save(4, *take(Paw(), {4, -8, -10}));
  save(5, *Moon());
  save(6, *take(Flower(), {8, 10, 6}));
  save(7, *Bolt());
  save(8, *take(Gear(), {8, 14, 8}));
  save(9, *take(Bubble(), {4, 8, 4}));
  save(10, *take(Crown(), {8, 10, 8}));
  save(11, *take(Bow(), {6, 8, 6}));
  save(12, *take(Notes(), {6, 10, 6}));
  save(13, *take(Burst(), {4, 8, 6}));
  save(14, *ShootingStar());
  save(15, *Hearts());
  save(16, *Bokeh());
}

}  // namespace sculptor
