// Icons of items that have no model, worlds' icons, and the plates of honour.
#include "content/sculptor/Background.h"
#include "content/sculptor/Easel.h"
#include "content/sculptor/Solids.h"
#include "content/sculptor/World.h"
#include "engine/core/SceneObject.h"
#include "engine/data/Json.h"
#include "engine/graphics/Photo.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiLayer.h"
#include "platform/Storage.h"
#include "src/content/ItemTables.h"
#include "src/content/UtilLoader.h"
#include "src/core/util/UtilText.h"
#include "src/photo/PhotoFillter.h"

#include <array>
#include <cmath>

using engine::SceneObject;
using tovrik::Util::Digits;

namespace sculptor {

namespace {

constexpr int SIZE = 384;
constexpr Color CORAL = Hex(0xFF7F6E);
constexpr Color GOLD = Hex(0xFFC24A);
constexpr Color TEAL = Hex(0x2FB8AE);
constexpr Color VIOLET = Hex(0x7C6BD0);
constexpr Color BLUE = Hex(0x4E9BE0);
constexpr Color WHITE = Hex(0xFFFCF5);
constexpr Color SLATE = Hex(0x4A5266);

// The name comes from the type and the id alone, so each pair may be used for one picture only.
void SaveIcon(Easel& easel, int type, int id, const Texture& picture) {
  easel.Save("item_icon/" + tovrik::Util::CreateItemIconName(type, id), picture);
}

// Scaling enlarges the depth too, so it is divided by the size first and the caller's depth is the
// final one: 0.12 at size 0.56 makes a cushion of 0.214, which shrinks back to 0.12. The 0.03 is
// not divided and does change with the size. The size must not be zero.
Shape Emblem(const Area& area, float size, Color color, float depth = 0.16f) {
  return Cushion(area, depth / size, 0.03f).Scaled(size).Colored(color).In(GLOSSY);
}

// ---- Stones, points, tickets ----------------------------------------------------------------------

Shape Gem() {
  Shape gem = Lathe({{0, -0.46f}, {0.36f, 0.1f}, {0.36f, 0.13f}, {0.25f, 0.32f}, {0, 0.33f}}, 8);
  // Every face has a shade of its own.
  Shape cut;
  int face = 0;
  for (const Shape::Triangle& triangle : gem.triangles) {
    const auto corner = [&](int i) { return gem.corners[triangle.corners[static_cast<size_t>(i)]].position; };
    // The order of the corners doesn't matter here: a normal that points toward the origin is
    // flipped. This works because the gem is closed around the origin.
    Vec3 normal = glm::normalize(glm::cross(corner(1) - corner(0), corner(2) - corner(0)));
    if (glm::dot(normal, corner(0) + corner(1) + corner(2)) < 0) normal = -normal;
    // Sideways the colour runs from violet at -X to teal at +X, and faces that look up grow paler
    // by up to 0.55. The counter adds 0, 0.1 or 0.2 more: the first triangle gets 0, the next two
    // 0.1, the two after them 0.2, and so on around.
    const Color color = Mixed(Mixed(Hex(0x5B4BD8), Hex(0x48D8D0), 0.5f + 0.5f * normal.x), Hex(0xE8FFFF),
                              0.55f * std::max(0.0f, normal.y) + 0.1f * static_cast<float>(++face / 2 % 3));
    const auto first = static_cast<uint32_t>(cut.corners.size());
    // Each triangle gets three corners of its own instead of sharing them, or the normals and
    // colours of neighbours would run into each other and the cut edges would be lost.
    for (int i = 0; i < 3; ++i) cut.corners.push_back({corner(i), normal, Vec2(0), color});
    cut.triangles.push_back({{first, first + 1, first + 2}, &GLOSSY});
  }
  return cut.Turned({0, 22.5f, 0});
}

Shape Coin(Color rim, Color face, const Shape& emblem) {
  // The outline goes up the outside, over a raised rim and down to a face sunk to 0.045. It is
  // turned about the Y axis, so the coin lies flat until the turn of 90 degrees brings its face to
  // the front.
  return Lathe({{0, -0.06f},
                {0.42f, -0.06f},
                {0.46f, -0.03f},
                {0.46f, 0.03f},
                {0.43f, 0.065f},
                {0.385f, 0.065f},
                {0.37f, 0.045f},
                {0, 0.045f}},
               64)
             .Colored([=](const Corner& corner) {
               // Colouring comes before the turn, so the distance from the axis is taken in X and
               // Z. The limit of 0.372 lies just past the foot of the rim at 0.37, which leaves
               // the slope and all beyond it to the rim's colour.
               return glm::length(Vec2(corner.position.x, corner.position.z)) < 0.372f ? face : rim;
             })
             .In(GLOSSY)
             .Turned({90, 0, 0}) +
         emblem.Moved({0, 0, 0.055f});
}

Shape Sun() {
  Shape sun = Emblem(Oval({0, 0}, Vec2(0.3f)), 0.42f, WHITE, 0.1f);
  // The rays start at 0.175, clear of the disc, which ends at 0.3 * 0.42 = 0.126.
  for (int i = 0; i < 8; ++i)
    sun += Tube({{0, 0.175f, 0}, {0, 0.255f, 0}}, 0.024f, 10, 1)
               .Turned({0, 0, 45.0f * static_cast<float>(i)})
               .Colored(WHITE);
  return sun;
}

Shape Week() {  // seven days around a star
  Shape week = Emblem(StarArea(), 0.34f, WHITE, 0.1f);
  // Moving comes before turning: each ball is raised to 0.25 and then swung around the star. The
  // golden first one stays at the top.
  for (int i = 0; i < 7; ++i)
    week += Ball({0.038f, 0.038f, 0.03f}, 16)
                .Moved({0, 0.25f, 0})
                .Turned({0, 0, 360.0f / 7 * static_cast<float>(i)})
                .Colored(i == 0 ? GOLD : WHITE);
  return week;
}

// Two arrows that go round.
Shape Exchange() {
  Shape arrows;
  // The same half is made twice, the second turned by 180 degrees about the middle.
  for (const float turn : {0.0f, 180.0f}) {
    std::vector<Vec3> bow;
    for (int i = 0; i <= 8; ++i) {
      // Nine points from 25 to 145 degrees make a bow of 120, which leaves a gap of 60 before the
      // other one begins.
      const float angle = glm::radians(25.0f + 15.0f * static_cast<float>(i));
      bow.push_back(Vec3(std::cos(angle), std::sin(angle), 0) * 0.17f);
    }
    arrows += (Tube(bow, 0.028f, 10, 2) +
               Emblem(Polygon({{-0.4f, -0.3f}, {0.4f, -0.3f}, {0, 0.35f}}, 0.05f), 0.15f, WHITE, 0.05f)
                   .Turned({0, 0, 65})
                   .Moved(bow.back() + Vec3(-0.02f, -0.02f, 0)))
                  .Turned({0, 0, turn});
  }
  return arrows.Colored(WHITE).In(GLOSSY);
}

Shape Ticket(Color color, const Shape& emblem) {
  // Areas are distances to an edge, negative inside. That is why max below cuts one shape by
  // another and min, as in Voice, joins them.
  const Area outline = [](Vec2 p) {
    // Taking the size off the absolute place folds all four corners into one. The 0.05 added here
    // and taken off on the next line rounds them.
    const Vec2 out = glm::abs(p) - Vec2(0.48f, 0.28f) + 0.05f;
    const float box = glm::length(glm::max(out, Vec2(0))) + std::min(std::max(out.x, out.y), 0.0f) - 0.05f;
    // Bites a round notch of 0.075 out of the upper and the lower edge at x = 0.2; the absolute
    // value of y serves both. In the middle of a notch the result is +0.075, so outside.
    return std::max(box, 0.075f - glm::length(Vec2(p.x - 0.2f, std::abs(p.y) - 0.28f)));
  };
  Shape ticket = Cushion(outline, 0.07f, 0.014f).Colored(color).In(GLOSSY);
  // The dashes stand at the same x = 0.2 as the notches and run from -0.148 to 0.148, as a line to
  // tear along. Moving the notches means moving these.
  for (int i = 0; i < 5; ++i)
    ticket += Box({0.013f, 0.038f, 0.01f}, 0.002f)
                  .Moved({0.2f, -0.148f + 0.074f * static_cast<float>(i), 0.034f})
                  .Colored(WHITE);
  for (int i = 0; i < 3; ++i)
    ticket += Box({0.12f, 0.026f, 0.01f}, 0.003f)
                  .Moved({0.335f, 0.09f - 0.09f * static_cast<float>(i), 0.034f})
                  .Colored(WHITE);
  // The emblem sits near the middle of the larger part, which reaches from -0.48 to the dashes at
  // 0.2.
  return ticket + emblem.Moved({-0.13f, 0, 0.036f});
}

Shape Key(Color color, const Shape& emblem) {
  // The head is centred at y = 0.22, and the coloured disc and the emblem repeat that number, so
  // the three have to move together.
  Shape key = Cushion(Oval({0, 0}, Vec2(0.23f)), 0.13f, 0.016f).Moved({0, 0.22f, 0});
  key += Tube({{0, 0.05f, 0}, {0, -0.42f, 0}}, 0.042f, 14, 1) +
         Box({0.13f, 0.06f, 0.06f}, 0.014f, 2).Moved({0.085f, -0.38f, 0}) +
         Box({0.1f, 0.055f, 0.06f}, 0.014f, 2).Moved({0.07f, -0.27f, 0});
  key += Ring(0.055f, 0.02f, 24).Moved({0, 0.0f, 0});
  // Colouring the key here gilds all parts joined so far; the disc and the emblem are added
  // afterwards and keep their own colours.
  return key.Colored(GOLD).In(GLOSSY) +
         Cylinder(0.17f, 0.02f, 0.006f, 40)
             .Turned({90, 0, 0})
             .Moved({0, 0.22f, 0.06f})
             .Colored(color)
             .In(GLOSSY) +
         emblem.Moved({0, 0.22f, 0.075f});
}

// Somebody who throws the arms up.
Shape Somebody() {
  // Built at its final size around the origin, from about -0.13 to 0.115 in height, which fits the
  // disc of radius 0.17 on the key.
  Shape body = Ball({0.04f, 0.04f, 0.03f}, 16).Moved({0, 0.075f, 0});
  body += Tube({{0, 0.03f, 0}, {0, -0.03f, 0}}, 0.026f, 10, 1);
  for (const float side : {-1.0f, 1.0f})
    body += Tube({{0, 0.022f, 0}, {0.05f * side, 0.032f, 0}, {0.085f * side, 0.085f, 0}}, 0.014f, 8, 3) +
            Tube({{0, -0.03f, 0}, {0.035f * side, -0.07f, 0}, {0.045f * side, -0.115f, 0}}, 0.016f, 8, 3);
  return body.Colored(WHITE).In(GLOSSY);
}

Shape Pass() {
  Shape pass = Box({0.56f, 0.74f, 0.06f}, 0.03f, 3).Moved({0, -0.1f, 0}).Colored(TEAL).In(GLOSSY);
  // Each layer reaches a little farther forward than the one below, here to 0.036 against the
  // card's 0.03. Faces in one plane would fight over which is seen.
  pass += Box({0.48f, 0.4f, 0.02f}, 0.008f, 2).Moved({0, -0.2f, 0.026f}).Colored(WHITE);
  pass += Box({0.14f, 0.035f, 0.03f}, 0.008f, 2).Moved({0, 0.2f, 0.02f}).Colored(SLATE);
  for (const float side : {-1.0f, 1.0f})
    pass +=
        Tube({{0.05f * side, 0.21f, 0}, {0.13f * side, 0.36f, 0}, {0.2f * side, 0.46f, -0.02f}}, 0.022f, 8, 4)
            .Colored(CORAL);
  pass += Emblem(GearArea(), 0.26f, CORAL, 0.07f).Moved({0, -0.16f, 0.05f});
  return pass + Box({0.3f, 0.03f, 0.01f}, 0.003f).Moved({0, -0.35f, 0.038f}).Colored(Hex(0xC8D2DC)) +
         Box({0.34f, 0.05f, 0.012f}, 0.004f).Moved({0, 0.09f, 0.03f}).Colored(WHITE);
}

Shape Present(Color paper, Color ribbon) {
  Shape box = Box({0.68f, 0.5f, 0.68f}, 0.03f, 2).Moved({0, -0.15f, 0}).Colored(paper).In(GLOSSY) +
              Box({0.76f, 0.14f, 0.76f}, 0.03f, 2)
                  .Moved({0, 0.13f, 0})
                  .Colored(Mixed(paper, Hex(0xFFFFFF), 0.18f))
                  .In(GLOSSY);
  // Two bands, the second turned by 90 degrees, cross on the top. They are slightly larger than
  // the box and the lid, 0.69 against 0.68 and 0.772 against 0.76, so the ribbon lies on the paper
  // and not within it.
  for (const float turn : {0.0f, 90.0f})
    box += (Box({0.15f, 0.508f, 0.69f}, 0.01f).Moved({0, -0.15f, 0}) +
            Box({0.15f, 0.148f, 0.772f}, 0.01f).Moved({0, 0.13f, 0}))
               .Turned({0, turn, 0})
               .Colored(ribbon);
  // One loop of the bow for each side. Every point carries its own width and thickness, so the
  // loop swells from 0.05 to 0.08 and narrows again toward the middle, where the ball of the knot
  // hides both ends.
  for (const float side : {-1.0f, 1.0f})
    box += Tube({{{0, 0.21f, 0}, {0.05f, 0.03f}},
                 {{0.13f * side, 0.36f, 0.03f}, {0.075f, 0.03f}},
                 {{0.26f * side, 0.33f, 0.03f}, {0.08f, 0.03f}},
                 {{0.17f * side, 0.22f, 0.02f}, {0.06f, 0.03f}},
                 {{0, 0.2f, 0}, {0.04f, 0.03f}}},
                12, 5, {0, 0, 1})
               .Colored(ribbon);
  return box + Ball({0.065f, 0.055f, 0.06f}, 18).Moved({0, 0.23f, 0.02f}).Colored(ribbon);
}

// ---- Sounds ---------------------------------------------------------------------------------------

Shape Record(Color label, const Shape& emblem) {
  Shape record = Cylinder(0.46f, 0.03f, 0.01f, 72).Turned({90, 0, 0}).Colored(Hex(0x333A4E)).In(GLOSSY);
  // The rings lie half sunk in the disc, whose front is at 0.015; only the part up to 0.019 stands
  // out and catches the light.
  for (const float radius : {0.25f, 0.31f, 0.37f, 0.43f})
    record +=
        Ring(radius, 0.006f, 64).Turned({90, 0, 0}).Moved({0, 0, 0.013f}).Colored(Hex(0x515A74)).In(GLOSSY);
  record +=
      Cylinder(0.2f, 0.02f, 0.006f, 48).Turned({90, 0, 0}).Moved({0, 0, 0.014f}).Colored(label).In(GLOSSY);
  return record + emblem.Moved({0, 0, 0.03f});
}

Shape Note() {
  Shape note;
  // A side of -1 makes the right-hand note, which sits 0.024 higher than the left one, both at the
  // head and at the end of its stem.
  for (const float side : {-1.0f, 1.0f}) {
    note += Ball({0.048f, 0.036f, 0.03f}, 18)
                .Turned({0, 0, 20})
                .Moved({-0.065f * side, -0.07f - 0.012f * side, 0});
    note +=
        Tube({{-0.065f * side - 0.038f, -0.065f, 0}, {-0.065f * side - 0.038f, 0.095f + 0.012f * -side, 0}},
             0.011f, 8, 1);
  }
  // The beam slants by about as much as the stems differ, from 0.1 on the right to 0.08 on the
  // left, so that it meets both of their tops.
  note +=
      Tube({{{0.03f, 0.1f, 0}, {0.012f, 0.024f}}, {{-0.105f, 0.08f, 0}, {0.012f, 0.024f}}}, 8, 1, {0, 1, 0});
  return note.Colored(WHITE).In(GLOSSY);
}

Shape Loudspeaker(Color color) {
  // From 0.3 the outline turns back inward to 0.05 on the axis, which hollows the bell out. The
  // turn of 90 degrees about Z makes the mouth face -X, and the waves below go the same way.
  Shape horn = Lathe({{0, -0.1f},
                      {0.12f, -0.1f},
                      {0.125f, -0.08f},
                      {0.125f, 0.02f},
                      {0.29f, 0.24f},
                      {0.3f, 0.27f},
                      {0.27f, 0.27f},
                      {0.1f, 0.06f},
                      {0, 0.05f}},
                     40)
                   .Turned({0, 0, 90})
                   .Colored(color)
                   .In(GLOSSY)
                   .Moved({0.12f, 0, 0});
  for (int i = 0; i < 3; ++i) {
    std::vector<Vec3> wave;
    for (int k = -3; k <= 3; ++k) {
      // Seven points from -39 to 39 degrees make one wave. The three waves have radii of 0.16,
      // 0.26 and 0.36 and are stretched by a quarter in height.
      const float angle = glm::radians(13.0f * static_cast<float>(k)),
                  radius = 0.16f + 0.1f * static_cast<float>(i);
      wave.push_back({-0.06f - std::cos(angle) * radius, std::sin(angle) * radius * 1.25f, 0});
    }
    horn += Tube(wave, 0.023f, 10, 3).Colored(Mixed(color, WHITE, 0.35f)).In(GLOSSY);
  }
  return horn;
}

Shape Voice(Color color, const Shape& emblem) {
  const Area outline = [](Vec2 p) {
    // The smaller distance wins, which joins the bubble and its tail into one outline before it is
    // made solid, so no seam shows between them.
    return std::min(Oval({0, 0.06f}, {0.46f, 0.36f})(p),
                    Polygon({{0.32f, -0.08f}, {0.1f, -0.24f}, {0.38f, -0.4f}}, 0.02f)(p));
  };
  return Cushion(outline, 0.2f).Colored(color).In(GLOSSY) + emblem.Moved({0, 0.06f, 0.11f});
}

void PaintItems(Easel& easel) {
  // All items go through this one step: the shape is photographed at the icon's size, turned by
  // the given degrees, and saved under its type and id.
  const auto save = [&](int type, int id, const Shape& shape, Vec3 degrees) {
    SaveIcon(easel, type, id, *easel.Take(shape, SIZE, degrees));
  };
  save(900, 1, Gem(), {12, 10, 8});
  // Items of one kind share an angle, so that they look like a set side by side.
  const Vec3 coin{8, 22, 4}, ticket{6, 14, 14}, key{0, 14, -38}, set{22, 28, 0};
  save(901, 1, Coin(GOLD, Hex(0xF2A531), Emblem(StarArea(), 0.56f, WHITE, 0.12f)), coin);
  save(901, 2, Coin(Hex(0xFF9A8A), CORAL, Emblem(HeartArea(), 0.46f, WHITE, 0.12f)), coin);
  save(901, 54, Coin(Hex(0x7CC0F4), BLUE, Sun()), coin);
  save(901, 55, Coin(Hex(0xA79AEA), VIOLET, Week()), coin);
  const Shape star = Emblem(StarArea(), 0.36f, WHITE, 0.08f), gear = Emblem(GearArea(), 0.24f, WHITE, 0.05f);
  save(50, 1, Ticket(CORAL, star), ticket);
  save(50, 2, Ticket(TEAL, Exchange()), ticket);
  save(50, 201, Ticket(VIOLET, Emblem(HeartArea(), 0.34f, WHITE, 0.08f)), ticket);
  save(400, 101, Key(CORAL, Somebody()), key);
  save(400, 102, Key(TEAL, gear), key);
  save(902, 1, Pass(), {4, 16, 6});
  save(100, 1, Present(TEAL, GOLD), set);
  save(100, 2, Present(CORAL, WHITE), set);

  save(200, 1, Record(GOLD, Note()), {8, 16, 0});
  save(200, 2, Record(TEAL, Note()), {8, 16, 0});
  save(200, 3, Record(VIOLET, Note()), {8, 16, 0});
  save(201, 1, Loudspeaker(CORAL), {4, -16, 0});
  save(201, 2, Loudspeaker(GOLD), {4, -16, 0});
  save(201, 3, Loudspeaker(BLUE), {4, -16, 0});
  save(202, 1, Voice(CORAL, Note().Scaled(1.6f)), {4, 8, 4});
  save(202, 2, Voice(GOLD, Note().Scaled(1.6f)), {4, 8, 4});
  save(202, 3, Voice(TEAL, Note().Scaled(1.6f)), {4, 8, 4});
}

// ---- Photo effects: what they do to a photo -------------------------------------------------------

Color At(const Texture& photo, Vec2 p) {
  const auto place = [](float part, int size) {
    // Places outside 0..1 take the nearest pixel at the edge. Exactly 1 would otherwise give 384
    // in a photo 384 wide, one past the last.
    return std::clamp(static_cast<int>(part * static_cast<float>(size)), 0, size - 1);
  };
  const Pixel pixel = photo.At(place(p.x, photo.Width()), place(p.y, photo.Height()));
  // The alpha is dropped: the colour comes out solid, whatever the effect left there.
  return Hex(static_cast<unsigned>(pixel.r << 16 | pixel.g << 8 | pixel.b));
}

// As the app shows it.
std::shared_ptr<Texture> Decorated(const std::shared_ptr<Texture>& photo,
                                   const std::shared_ptr<const tovrik::MPhotoEffectModel>& effect) {
  // Builds a small screen for one picture only: a flat camera, a layer and an image that fills it
  // with the photo. The camera is 5000 up, far from what stands in the studio.
  auto& eye = SceneObject::Create("Eye").Add<engine::Camera>();
  eye._orthographic = true;
  eye.Owner().SetPosition({0, 5000, 0});
  SceneObject& layer = SceneObject::Create("Layer");
  eye._stage = layer;
  layer.Add<engine::UiLayer>()._camera = eye;
  auto& image = layer.AddChild("Photo").Add<engine::Image>();
  image.Owner().Rect().Fill();
  image.SetSprite(engine::Sprite::Of(photo));
  // The effect is attached once the image has its photo, and before the picture is taken.
  tovrik::PhotoFillter::Create(effect)->Attach(image);
  auto picture = engine::TakePhoto(eye, SIZE, SIZE);
  // This runs once for each effect, so the layer and the camera have to go again or they would
  // pile up. The picture is taken already and is returned on its own.
  layer.Destroy();
  eye.Owner().Destroy();
  return picture;
}

// One photo of the figure in the forest serves all effects, so the icons differ by nothing but the
// effect.
void PaintEffects(Easel& easel) {
  Studio& studio = easel.GetStudio();
  SceneObject& background = easel.Put("Diorama_Forest_S");
  SceneObject& figure = easel.Put("Mano_tan");
  studio.Pose(figure, PackageFolder(easel.World(), "Mano_tan") / "pose/Pose1.json");
  studio.Light(background, 0);
  studio.Frame(2 * SIZE, 2 * SIZE);
  const auto photo = studio.Photo({-0.5f, 1.0f, 2.3f}, {0.02f, 0.66f, 0}, 24);
  // The forest and the figure have done their part once the photo exists. They are removed and the
  // lamps set again, because the shapes of the worlds and honours are photographed with the same
  // studio later.
  figure.Destroy();
  background.Destroy();
  studio.UseLamps();

  const auto file = platform::Storage::ReadFile(easel.World() / "tables/m_photo_effect.json");
  const auto table = engine::ParseJson(file.value());
  for (const auto& row : table.at("record_data").as_array()) {
    const auto effect =
        std::make_shared<tovrik::MPhotoEffectModel>(engine::FromJson<tovrik::MPhotoEffectModel>(row));
    const auto decorated = Decorated(photo, effect);
    Canvas canvas(SIZE, SIZE, {1, 1, 1, 0});
    // Painted from back to front: a soft shadow slightly below the middle, the white frame, then
    // the photo. Places on the canvas run from 0 to 1.
    canvas.Fill(RoundedBox({0.5f, 0.49f}, Vec2(0.94f), 0.12f), Hex(0x2A3350).WithAlpha(0.35f), 0.03f);
    canvas.Fill(RoundedBox({0.5f, 0.5f}, Vec2(0.93f), 0.12f), WHITE);
    // The photo fills the square from 0.08 to 0.92, and this stretches it back to 0..1: 0.08
    // becomes 0, 0.5 stays 0.5 and 0.92 becomes 1. The numbers follow from the width of 0.84.
    canvas.Fill(RoundedBox({0.5f, 0.5f}, Vec2(0.84f), 0.08f),
                [&](Vec2 p) { return At(*decorated, (p - 0.08f) / 0.84f); });
    SaveIcon(easel, 30, effect->photo_effect_id, *canvas.Picture());
  }
}

// ---- Worlds and honours ---------------------------------------------------------------------------

Shape Lantern() {
  // Static because triangles hold a pointer to their finish, and the shape lives on after this
  // function returns.
  static const Finish GLASS{"Lit", 0.5f, 0, Hex(0x8A5A18)};
  Shape lantern = Cone(0.2f, 0.29f, 0.42f, 0.01f, 6).Colored(Hex(0xFFE6A8)).In(GLASS);
  for (int i = 0; i < 6; ++i) {
    const float angle = glm::radians(60.0f * static_cast<float>(i));
    const Vec3 way(std::sin(angle), 0, std::cos(angle));
    // The posts follow the slope of the glass from bottom to top, 0.01 outside its radii of 0.2
    // and 0.29, one for each of its six corners.
    lantern +=
        Tube({way * 0.21f + Vec3(0, -0.22f, 0), way * 0.3f + Vec3(0, 0.21f, 0)}, 0.02f, 8, 1).Colored(SLATE);
  }
  lantern += Cone(0.36f, 0.1f, 0.16f, 0.02f, 6).Moved({0, 0.28f, 0}).Colored(SLATE) +
             Cylinder(0.24f, 0.06f, 0.015f, 6).Moved({0, -0.24f, 0}).Colored(SLATE);
  return lantern + Ring(0.07f, 0.02f, 24).Turned({90, 0, 0}).Moved({0, 0.42f, 0}).Colored(GOLD);
}

Shape Shield() {
  const Area outline = Polygon(
      {{-0.36f, 0.36f}, {0, 0.43f}, {0.36f, 0.36f}, {0.33f, -0.08f}, {0, -0.44f}, {-0.33f, -0.08f}}, 0.03f);
  // The star is set at 0.1, half the cushion's depth of 0.2, so it comes out of the front instead
  // of vanishing inside.
  return Cushion(outline, 0.2f).Colored(Hex(0x4F8A74)).In(GLOSSY) +
         Emblem(StarArea(), 0.5f, Hex(0xF5C25C), 0.12f).Moved({0, 0.02f, 0.1f});
}

Shape Globe() {
  Shape globe = Ball(Vec3(0.4f), 48).Colored(BLUE).In(GLOSSY);
  const auto land = [](Vec3 p) {
    // Waves of different lengths laid over each other give uneven coasts. They depend on the place
    // alone, so the same continents come out each time.
    return 0.02f - 0.09f * std::sin(p.x * 9 + 1) * std::sin(p.y * 8 + 2) -
           0.06f * std::sin(p.z * 11 + p.x * 5);
  };
  return globe.Painted(land, Hex(0x7CCB84)) +
         Ring(0.47f, 0.022f, 64).Turned({18, 0, 14}).Colored(GOLD).In(GLOSSY) +
         Ball(Vec3(0.055f), 18).Moved({-0.44f, -0.12f, 0.1f}).Colored(CORAL).In(GLOSSY);
}

// Within this file the bare name means this shape; the camera that takes pictures is written
// engine::Camera.
Shape Camera() {
  // The white band is 0.01 wider than the body and reaches 0.135 in front against 0.13, so it
  // shows all along the front.
  Shape camera = Box({0.86f, 0.56f, 0.26f}, 0.07f, 4).Colored(TEAL).In(GLOSSY) +
                 Box({0.87f, 0.2f, 0.2f}, 0.03f, 2).Moved({0, -0.05f, 0.035f}).Colored(WHITE);
  camera += Box({0.3f, 0.14f, 0.2f}, 0.04f, 3).Moved({0, 0.31f, 0}).Colored(TEAL).In(GLOSSY) +
            Cylinder(0.05f, 0.06f, 0.015f, 20).Moved({-0.3f, 0.3f, 0}).Colored(CORAL);
  const auto ring = [](float radius, float z, Color color) {
    return Cylinder(radius, 0.08f, 0.015f, 48)
        .Turned({90, 0, 0})
        .Moved({0, -0.02f, z})
        .Colored(color)
        .In(GLOSSY);
  };
  // Each disc is smaller than the one before and ends farther forward, at 0.18, 0.21 and 0.225. So
  // the larger ones remain visible as rings around the dark glass.
  return camera + ring(0.21f, 0.14f, SLATE) + ring(0.17f, 0.17f, GOLD) + ring(0.145f, 0.185f, Hex(0x24304A)) +
         Ball({0.04f, 0.04f, 0.02f}, 16).Moved({0.05f, 0.04f, 0.222f}).Colored(WHITE);
}

void PaintWorlds(Easel& easel) {
  const std::tuple<int, Shape, Color, Color> worlds[] = {{1, Lantern(), Hex(0x5A5CA8), Hex(0xFFB78A)},
                                                         {2, Shield(), Hex(0x8FC0B0), Hex(0xF3E2B8)},
                                                         {999, Globe(), Hex(0x6A8CE8), Hex(0xC8E8FF)}};
  for (const auto& [id, shape, high, low] : worlds) {
    Canvas canvas(256, 256, {1, 1, 1, 0});
    canvas.Fill(Oval({0.5f, 0.5f}, Vec2(0.49f)), WHITE);
    // The second colour of an entry is at the top and the third at the bottom, since p.y grows
    // upward.
    canvas.Fill(Oval({0.5f, 0.5f}, Vec2(0.45f)),
                [&, from = low, to = high](Vec2 p) { return Mixed(from, to, p.y); });
    // 42 is (256 - 172) / 2, which centres the shape on the round plate.
    canvas.Lay(*easel.Take(shape, 172, {8, 14, 0}), 42, 42);
    easel.Save("world_icon/icon", "world_icon_" + Digits(id, 6), *canvas.Picture());
  }
}

void PaintHonors(Easel& easel) {
  constexpr int WIDTH = 640, HEIGHT = 128;
  // The canvas measures in its own height, so x runs from 0 to 5 here while y runs from 0 to 1.
  constexpr float WIDE = static_cast<float>(WIDTH) / HEIGHT;
  const std::tuple<Shape, Color, Color> honors[] = {
      {Camera(), Hex(0x2FB8AE), Hex(0x8EE0C8)},
      {Lantern(), Hex(0x51509A), Hex(0xF0A080)},
      {Emblem(StarArea(), 1, GOLD, 0.22f), Hex(0xE8604F), Hex(0xFFB08A)},
      {Present(Hex(0x4E9BE0), GOLD), Hex(0x3D7CC4), Hex(0x8CD0F0)},
      {Cushion(MoonArea()).Colored(Hex(0xFFDF8A)).In(GLOSSY), Hex(0x2C3468), Hex(0x7C6BD0)}};
  // Counts from 0 while a plate is painted and goes up when the plate is saved, so the first one
  // is number 1.
  int id = 0;
  for (const auto& [emblem, left, right] : honors) {
    Canvas canvas(WIDTH, HEIGHT, {1, 1, 1, 0});
    const Vec2 middle(WIDE / 2, 0.5f);
    // Gold, white and the coloured plate lie on each other. Each corner radius shrinks by as much
    // as the edge moves in, 0.04 and then 0.03, which keeps the borders equally wide around the
    // corners.
    canvas.Fill(RoundedBox(middle, {WIDE - 0.04f, 0.94f}, 0.3f), GOLD);
    canvas.Fill(RoundedBox(middle, {WIDE - 0.12f, 0.86f}, 0.26f), WHITE);
    const Area plate = RoundedBox(middle, {WIDE - 0.18f, 0.8f}, 0.23f);
    canvas.Fill(plate, [=, from = left, to = right](Vec2 p) { return Mixed(from, to, p.x / WIDE); });
    for (int i = 0; i < 26; ++i) {
      // The stars are scattered between x = 1.2 and 4.8, to the right of the emblem, which ends
      // near 1.02. Steps of 40 for 26 stars, with 500 added for the height, keep the numbers given
      // to Chance apart, so each plate gets its own pattern.
      const Vec2 at(1.2f + (WIDE - 1.4f) * Chance(i + id * 40), 0.12f + 0.76f * Chance(i + id * 40 + 500));
      // The plate's number is left out here, so the stars have the same row of sizes on each
      // plate.
      const float size = 0.05f + 0.1f * Chance(i + 900);
      canvas.Fill(
          plate && [=, star = StarArea()](Vec2 p) { return star((p - at) / size) * size; },
          WHITE.WithAlpha(0.2f));
    }
    // A shine from 0.64 to 0.92 in height. The plate ends at 0.9, so its rounded upper edge trims
    // the strip.
    canvas.Fill(plate && RoundedBox({WIDE / 2, 0.78f}, {WIDE, 0.28f}, 0), WHITE.WithAlpha(0.14f));
    canvas.Lay(*easel.Take(emblem, 104, {8, 16, 4}), 26, 12);
    // The number goes up here, and the icon saved at the end of the loop relies on it: both
    // pictures of an honour carry the same id.
    easel.Save("honor/honor_" + Digits(++id, 6), *canvas.Picture());

    // As an icon the plate would be a thin strip.
    Canvas icon(SIZE, SIZE, {1, 1, 1, 0});
    const Vec2 center(0.5f, 0.5f);
    icon.Fill(RoundedBox(center, Vec2(0.9f), 0.26f), GOLD);
    icon.Fill(RoundedBox(center, Vec2(0.84f), 0.23f), WHITE);
    // The colours run across the corner: the upper left gives 0 and so the left colour, the lower
    // right gives 1 and so the right one.
    icon.Fill(RoundedBox(center, Vec2(0.79f), 0.205f),
              [from = left, to = right](Vec2 p) { return Mixed(from, to, (p.x + 1 - p.y) / 2); });
    // Whole numbers: 384 * 5 / 8 is 240, which leaves 72 on each side. Dividing 5 by 8 first would
    // give 0.
    constexpr int EMBLEM = SIZE * 5 / 8;
    icon.Lay(*easel.Take(emblem, EMBLEM, {8, 16, 4}), (SIZE - EMBLEM) / 2, (SIZE - EMBLEM) / 2);
    SaveIcon(easel, 60, id, *icon.Picture());
  }
}

}  // namespace

// All four share one easel and its studio. PaintEffects is the one that changes the light, and it
// sets the lamps again before the worlds and honours are painted.
void PaintIcons(Easel& easel) {
  PaintItems(easel);
  PaintEffects(easel);
  PaintWorlds(easel);
  PaintHonors(easel);
}

}  // namespace sculptor
