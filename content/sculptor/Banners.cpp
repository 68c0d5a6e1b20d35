// Pictures of the world's figures in its dioramas: banners, backdrops, and what goes with them.
#include "content/sculptor/Background.h"
#include "content/sculptor/Scenes.h"
#include "content/sculptor/Solids.h"
#include "content/sculptor/World.h"
#include "src/content/UtilLoader.h"
#include "src/core/util/UtilText.h"

#include <cmath>

using tovrik::Util::Digits;

namespace sculptor {

namespace {

// A picture that was painted before.
std::shared_ptr<Texture> Known(const Easel& easel, const std::string& bundle, int size) {
  // A picture bears the name of its folder: "stamp/000010" is read from
  // bundles/stamp/000010/000010.png.
  const std::string name = bundle.substr(bundle.rfind('/') + 1);
  const auto picture = Texture::FromFile((easel.World() / "bundles" / bundle / (name + ".png")).string());
  if (!picture) throw std::runtime_error("paint the stamps and icons first: there is no " + bundle);
  // Stretched to a square, whatever its own proportions.
  return picture->Scaled(size, size);
}

// Gives just the name of the bundle. Whether its picture exists shows when Known loads it.
std::string Icon(int type, int id) {
  return "item_icon/" + tovrik::Util::CreateItemIconName(type, id);
}

// A background, then the actors with name, pose, place and angle, then the eye, the point it looks
// at and the field of view. The scenes up here serve several painters below, so moving an actor
// changes banners, shop pictures and news alike.
const Scene TOWN{"Diorama_Roof_dusk_S",
                 {{"Mano_tan", 1, {0.1f, 0, 0.5f}, 8},
                  {"Kit_sune", 1, {-0.95f, 0, 0.25f}, 28},
                  {"Gran_dol", 5, {1.05f, 0, -0.3f}, -12},
                  {"Lamp_post", 0, {-1.75f, 0, -0.4f}, 0}},
                 {0.3f, 1.15f, 5.6f},
                 {0, 0.92f, 0},
                 24};
// Also a backdrop without its actors in PaintTips, so the camera has to suit the empty place too.
const Scene WOODS{"Diorama_Forest_night_S",
                  {{"Kit_sune", 3, {0.15f, 0, 0.1f}, 25},
                   {"Paper_lantern", 0, {-0.75f, 0, 0.2f}, 0},
                   {"Paper_lantern", 0, {0.95f, 0, -0.1f}, 0}},
                  {0.3f, 0.95f, 4.3f},
                  {0.05f, 0.62f, 0},
                  24};
// Serves a shop banner, a world's thumbnail and the news, in pictures of quite different
// proportions: what matters has to stay near the middle.
const Scene PLAINS{"Diorama_Forest_dusk_S",
                   {{"Gran_dol", 2, {0.1f, 0, 0}, 14}, {"Crate_box", 0, {-0.85f, 0, 0.1f}, 20}},
                   {0.5f, 0.8f, 5.2f},
                   {0, 0.95f, 0},
                   25};
// The pups stand on both sides and are turned inwards by opposite signs of the angle.
const Scene SHOW{"Diorama_Stage_M",
                 {{"Mano_tan", 3, {0, 0, 0.25f}, 0},
                  {"Robo_pup", 2, {-0.75f, 0, 0.45f}, 25},
                  {"Robo_pup", 0, {0.8f, 0, 0.35f}, -20}},
                 {0.2f, 0.95f, 4.6f},
                 {0, 0.82f, 0},
                 24};
// Banner narrows the view further, to 0.8 of this, so the pair stands closer to the frame there
// than in a plain photo.
const Scene GYM{"Diorama_Training_room_XS",
                {{"Mano_tan", 4, {0.25f, 0, 0.1f}, 0}, {"Robo_pup", 1, {-0.5f, 0, 0.3f}, 18}},
                {0.6f, 0.95f, 3.6f},
                {0, 0.6f, 0},
                26};
// Used plain for a contest, a world and the shop, and shifted aside by Banner and
// PaintLoginBonuses, which work on their own copies.
const Scene PARK{"Diorama_Forest_S",
                 {{"Park_bench", 0, {-0.1f, 0, -0.5f}, 0},
                  {"Mano_tan", 1, {-0.65f, 0, 0.35f}, 14},
                  {"Robo_pup", 2, {0.25f, 0, 0.5f}, -25},
                  {"Potted_tree", 0, {0.95f, 0, -0.35f}, 0}},
                 {0.2f, 0.85f, 4.2f},
                 {0.05f, 0.58f, 0},
                 24};

// ---- Banners --------------------------------------------------------------------------------------

// The photo, and a coloured side with what it's about.
std::shared_ptr<Texture> Banner(Easel& easel, Scene scene, int width, int height, Color color,
                                const std::vector<std::string>& things) {
  // Figures stand left of the middle.
  const Vec3 aside = glm::normalize(glm::cross(Vec3(0, 1, 0), scene.at - scene.eye)) *
                     (glm::length(scene.at - scene.eye) * 0.12f);
  // Eye and target move by the same vector, so the camera slides without turning and what stood in
  // the middle leaves it. The way is 0.12 of the distance, which shifts near and far scenes by a
  // like part of the picture. `scene` is a copy, so the shared scenes stay as they are.
  scene.eye += aside;
  scene.at += aside;
  // Larger figures, for a part of the picture is about to be covered: a view of 24 degrees becomes
  // 19.2.
  scene.field_of_view *= 0.8f;
  const auto photo = Shoot(easel, scene, width, height);
  Canvas canvas(width, height, Hex(0));
  canvas.Lay(*photo, 0, 0);
  // Areas measure in heights of the picture: y runs from 0 to 1, and x to 840 / 360 = 2.33 for a
  // home banner.
  const float wide = static_cast<float>(width) / static_cast<float>(height);
  // An area is below 0 inside, so this one holds all that lies right of a slanting, wavy line. At
  // a width of 2.33 the line goes from x = 1.49 at y = 0 to 1.67 at y = 1.
  const auto side = [=](float shift) {
    return [=](Vec2 p) { return wide * 0.64f + shift + 0.16f * p.y + 0.03f * std::sin(p.y * 9) - p.x; };
  };
  // Three layers, each 0.04 further right and over the last: what stays visible is a faint strip,
  // a white strip and then the coloured side.
  canvas.Fill(side(-0.06f), Hex(0xFFFFFF).WithAlpha(0.55f));
  canvas.Fill(side(-0.02f), Hex(0xFFFFFF));
  canvas.Fill(side(0.02f), [=](Vec2 p) { return Mixed(color, Hex(0xFFFFFF), 0.28f * p.y); });
  for (int i = 0; i < 9; ++i) {
    // From 0.18 left to 0.27 right of the middle of the coloured side. The second seed is 30
    // further on, so that height doesn't follow from place, and each run gives the same stars.
    const Vec2 at(wide * 0.8f + 0.45f * (Chance(i) - 0.4f), Chance(i + 30));
    // Dividing the point enlarges the star, and multiplying the result turns it back into true
    // distances, on which the edge depends. The && cuts off what would lie on the photo.
    canvas.Fill(
        side(0.02f) && [=, star = StarArea()](Vec2 p) { return star((p - at) / 0.16f) * 0.16f; },
        Hex(0xFFFFFF).WithAlpha(0.16f));
  }
  const int size = height * 3 / 5;
  for (size_t i = 0; i < things.size(); ++i) {
    // At a height of 360 a thing is 216 pixels large, and one that stands alone 270.
    const int own = things.size() == 1 ? size * 5 / 4 : size;
    // The first of two goes a quarter of the height aside and lies that much lower than the
    // second. At 840 by 360 they are laid at 509, 123 and 599, 33. A third would cover the second
    // exactly.
    const int step = i == 0 ? 0 : height / 4;
    canvas.Lay(*Known(easel, things[i], own),
               width - own - height / 14 - (things.size() > 1 && i == 0 ? height / 4 : 0),
               (height - own) / 2 + (things.size() > 1 ? height / 7 - step : 0));
  }
  return canvas.Picture();
}

void PaintShops(Easel& easel) {
  constexpr int WIDTH = 840, HEIGHT = 360;
  const Color teal = Hex(0x1F9C96), coral = Hex(0xF2705E), violet = Hex(0x6558C4), blue = Hex(0x3F86D8);
  // Ids become part of the names under which the pictures are looked up, so they have to stay with
  // their banners.
  const auto save = [&](const std::string& place, int id, const Texture& picture) {
    easel.Save(place + Digits(id, 6), picture);
  };
  save("home_banner/home_banner_", 1,
       *Banner(easel, TOWN, WIDTH, HEIGHT, violet, {Icon(100, 2), Icon(50, 1)}));
  save("home_banner/home_banner_", 2, *Banner(easel, GYM, WIDTH, HEIGHT, teal, {Icon(901, 1), Icon(901, 2)}));
  save("home_banner/home_banner_", 3, *Banner(easel, PARK, WIDTH, HEIGHT, coral, {Icon(100, 1)}));
  save("home_banner/home_banner_", 4,
       *Banner(easel, WOODS, WIDTH, HEIGHT, blue, {Icon(30, 2), "stamp/000010"}));
  // Lower than the others: below them lies what is sold.
  constexpr int LOW = 260;
  save("shop/ShopBanner/shop_banner_", 1, *Banner(easel, PLAINS, WIDTH, LOW, violet, {Icon(900, 1)}));
  save("shop/ShopBanner/shop_banner_", 2, *Banner(easel, SHOW, WIDTH, LOW, teal, {Icon(902, 1)}));
  save("shop/ShopBanner/shop_banner_", 3, *Banner(easel, WOODS, WIDTH, LOW, coral, {"stamp/000010"}));
  save("shop/ShopBanner/shop_banner_", 4, *Banner(easel, PARK, WIDTH, LOW, blue, {Icon(100, 1)}));
  save("exchange/exchange_", 1, *Banner(easel, GYM, WIDTH, LOW, teal, {Icon(901, 1)}));
  save("exchange/exchange_", 2, *Banner(easel, TOWN, WIDTH, LOW, violet, {Icon(901, 2)}));
  save("exchange/exchange_", 3, *Banner(easel, SHOW, WIDTH, LOW, coral, {Icon(50, 2)}));
  // One for each theme; later contests have them too.
  const Scene low{"Diorama_Forest_dusk_S",
                  {{"Gran_dol", 2, {0, 0, 0.2f}, 15}},
                  {-0.6f, 0.12f, 3.2f},
                  {0, 1.2f, 0.2f},
                  38};
  // Kit_sune is placed 0.25 above the floor, with the crate close beneath it.
  const Scene leap{"Diorama_Roof_top_S",
                   {{"Kit_sune", 2, {0.1f, 0.25f, 0.4f}, 60}, {"Crate_box", 0, {0, 0, 0.3f}, 15}},
                   {0, 0.6f, 3.9f},
                   {0, 0.7f, 0.4f},
                   26};
  const Scene calm{"Diorama_Roof_dusk_S",
                   {{"Park_bench", 0, {0.3f, 0, -0.1f}, 0}, {"Robo_pup", 1, {-0.35f, 0, 0.5f}, 30}},
                   {0.2f, 0.7f, 4.4f},
                   {0, 0.6f, 0.1f},
                   26};
  // Scenes are held by reference: the local ones have to live as long as this list. The last
  // number chooses the icon of type 30 that goes on the banner.
  const std::tuple<const Scene&, Color, int> contests[] = {{SHOW, coral, 1},   {WOODS, blue, 2},
                                                           {low, teal, 12},    {PARK, coral, 7},
                                                           {leap, violet, 10}, {calm, blue, 6}};
  // Counts both pictures of a contest, and its order is that of the list: an entry put in the
  // middle would renumber all that follow.
  int id = 0;
  for (const auto& [scene, color, effect] : contests) {
    // The large picture is the plain photo; just the narrow one gets the coloured side. Each is
    // shot anew, because Banner moves the camera.
    save("contest_top_image/contest_top_image_", ++id, *Shoot(easel, scene, 720, 400));
    save("contest_banner/contest_banner_", id, *Banner(easel, scene, 720, 200, color, {Icon(30, effect)}));
  }
}

void PaintLotras(Easel& easel) {
  // Faces stand high and left of the middle: below lie buttons, and at the right what the user has.
  const Scene roof{"Diorama_Roof_night_S",
                   {{"Mano_tan", 1, {0.25f, 0, 1.5f}, 8},
                    {"Kit_sune", 1, {0.95f, 0, 0.9f}, -24},
                    {"Gran_dol", 5, {-0.7f, 0, -0.7f}, 14}},
                   {0.1f, 0.75f, 4.6f},
                   {0, 0.5f, 0},
                   31};
  const Scene stage{"Diorama_Stage_M",
                    {{"Mano_tan", 3, {0.15f, 0, 1.2f}, 0},
                     {"Robo_pup", 2, {-0.7f, 0, 1.1f}, 25},
                     {"Robo_pup", 0, {0.95f, 0, 1.0f}, -20}},
                    {0.1f, 0.8f, 4.4f},
                    {0, 0.36f, 0},
                    29};
  const Scene gym{"Diorama_Training_room_XS",
                  {{"Mano_tan", 4, {0.15f, 0, 1.0f}, 8}, {"Robo_pup", 1, {-0.6f, 0, 1.1f}, 18}},
                  {0.3f, 0.8f, 4.2f},
                  {0, 0.36f, 0},
                  29};
  // Their names stand beside them in the user's language, so what marks them has no letters.
  const std::tuple<const Scene&, Shape, Color> lotras[] = {
      {roof, Cushion(MoonArea()).Colored(Hex(0xFFC94F)), Hex(0x6558C4)},
      {stage, Cushion(StarArea()).Colored(Hex(0xFF7F8E)), Hex(0xF2705E)},
      {gym, Cushion(HeartArea()).Colored(Hex(0x38C4B8)), Hex(0x1F9C96)}};
  int id = 0;
  for (const auto& [scene, mark, bar] : lotras) {
    const std::string number = Digits(++id, 6);
    const auto photo = Shoot(easel, scene, 720, 640);
    easel.Save("lotra_bg/lotra_bg_" + number, *photo);
    constexpr int SIZE = 200;
    // One sticker serves the logo and, scaled down, the small banner, so the two stay alike.
    const auto sticker = Sticker(*easel.Take(mark.In(GLOSSY), SIZE, {0, -14, 8}));
    // White without opacity rather than black, so that half-covered edges don't darken when the
    // picture is scaled. The mark fills 200 of the 480 pixels in width, and the rest stays empty
    // for the name.
    Canvas logo(480, 260, {1, 1, 1, 0});
    logo.Lay(*sticker, 0, 260 - SIZE);
    easel.Save("lotra_logo/lotra_logo_" + number, *logo.Picture());
    Canvas small(320, 160, Hex(0));
    // 720 by 640 shrinks to 320 by 284 and keeps its proportions. Starting at -112, the canvas
    // shows 160 of those rows and cuts off the others.
    small.Lay(*photo->Scaled(320, 284), 0, -112);
    // 242 + 72 and 82 + 72 leave 6 pixels to both edges of the canvas.
    small.Lay(*sticker->Scaled(72, 72), 242, 82);
    easel.Save("lotra_banner2/s_" + number, *small.Picture());
    // Both bars are drawn alike and differ in length. Since areas measure in heights, the rounding
    // of the ends doesn't depend on the width.
    for (const auto& [kind, width] : {std::pair("name_bar_", 640), std::pair("time_bar_", 420)}) {
      constexpr int HEIGHT = 72;
      const float wide = static_cast<float>(width) / HEIGHT;
      Canvas canvas(width, HEIGHT, {1, 1, 1, 0});
      const Vec2 middle(wide / 2, 0.5f);
      // The radius is half the height, which makes the ends half circles. The coloured bar over it
      // is 0.14 smaller both ways, so a white rim of 0.07 stays all around.
      canvas.Fill(RoundedBox(middle, {wide - 0.06f, 0.9f}, 0.45f), Hex(0xFFFFFF));
      canvas.Fill(RoundedBox(middle, {wide - 0.2f, 0.76f}, 0.38f),
                  [&, color = bar](Vec2 p) { return Mixed(color, Hex(0xFFFFFF), 0.3f * p.x / wide); });
      easel.Save("lotra_ui_bar/" + (kind + number), *canvas.Picture());
    }
  }
}

void PaintWorlds(Easel& easel) {
  // Pointers, so that the list doesn't copy the scenes. These are plain photos, without the side
  // that Banner adds.
  for (const auto& [id, scene] : {std::pair(1, &TOWN), std::pair(2, &PLAINS), std::pair(999, &PARK)})
    easel.Save("world_icon/thumbnail", "world_thumbnail_" + Digits(id, 6), *Shoot(easel, *scene, 480, 270));
}

// ---- Goods -----------------------------------------------------------------------------------------

constexpr int DETAIL_WIDTH = 960, DETAIL_HEIGHT = 600;

// Writes the file itself, as a JPEG in a folder of the same name. A JPEG has no transparency, so
// the picture has to be opaque.
void SaveDetail(const Easel& easel, int id, const Texture& picture) {
  const std::string name = "shop_detail_" + Digits(id, 9);
  SaveFile(easel.World() / "bundles/shop/ShopDetail" / name / (name + ".jpg"), picture.EncodeJpeg(86));
}

// Things that are no models, on a festive ground.
std::shared_ptr<Texture> Display(const Easel& easel, Color color, const std::vector<std::string>& things) {
  constexpr float WIDE = static_cast<float>(DETAIL_WIDTH) / DETAIL_HEIGHT;
  Canvas canvas(DETAIL_WIDTH, DETAIL_HEIGHT, color);
  // A box as large as the canvas, without rounding: the canvas itself starts in one colour, and
  // this lays the gradient over it.
  canvas.Fill(RoundedBox({WIDE / 2, 0.5f}, {WIDE, 1}, 0),
              [&](Vec2 p) { return Mixed(color, Hex(0xFFFFFF), 0.15f + 0.35f * p.y); });
  for (int i = 0; i < 16; ++i) {
    // Seeds from 0, 40 and 80 on don't overlap for 16 stars, so place and size are independent of
    // each other.
    const Vec2 at(WIDE * Chance(i), Chance(i + 40));
    const float size = 0.06f + 0.1f * Chance(i + 80);
    canvas.Fill([=, star = StarArea()](Vec2 p) { return star((p - at) / size) * size; },
                Hex(0xFFFFFF).WithAlpha(0.3f));
  }
  canvas.Fill(Oval({WIDE / 2, 0.5f}, Vec2(0.36f)), Hex(0xFFFFFF).WithAlpha(0.45f), 0.12f);
  const int count = static_cast<int>(things.size());
  // Made for up to three things. Four would get 270 pixels at steps of 260 and start at -45,
  // outside the picture.
  const int size = count == 1 ? 380 : count == 2 ? 320 : 270;
  const int step = count == 2 ? 300 : 260;
  // Spreads them evenly around the middle: two stand at -150 and 150 from it, three at -260, 0 and
  // 260.
  for (int i = 0; i < count; ++i)
    canvas.Lay(*Known(easel, things[static_cast<size_t>(i)], size),
               DETAIL_WIDTH / 2 - size / 2 + (2 * i - count + 1) * step / 2, (DETAIL_HEIGHT - size) / 2);
  return canvas.Picture();
}

// The things that are sold, each as it's best seen.
void PaintDetails(Easel& easel) {
  // One actor slightly in front of the middle, at z = 0.3; the camera is given for each, as
  // heights differ.
  const auto alone = [](const char* background, const char* name, int pose, float angle, Vec3 eye, Vec3 at,
                        float field_of_view) {
    return Scene{background, {{name, pose, {0, 0, 0.3f}, angle}}, eye, at, field_of_view};
  };
  const char *roof = "Diorama_Roof_top_S", *roof_at_dusk = "Diorama_Roof_dusk_S",
             *roof_at_night = "Diorama_Roof_night_S", *forest = "Diorama_Forest_S",
             *forest_at_dusk = "Diorama_Forest_dusk_S", *forest_at_night = "Diorama_Forest_night_S",
             *stage = "Diorama_Stage_M", *gym = "Diorama_Training_room_XS";
  // Bases from the front, and from the other side.
  const auto base = [](const char* name, float side) {
    // No actors. The sign of `side` mirrors the eye across the middle while it looks at the same
    // point.
    return Scene{name, {}, {side * 0.9f, 1.7f, 6.6f}, {0, 0.9f, 0}, 34};
  };
  const Scene lanterns{
      forest_at_night,
      {{"Paper_lantern", 0, {-0.45f, 0, 0.4f}, 0}, {"Paper_lantern", 0, {0.45f, 0, 0.2f}, 0}},
      {0.2f, 0.7f, 3.4f},
      {0, 0.5f, 0.2f},
      26};
  // Ids of six digits are one of four digits with 02 behind it: 3005 and 300502 show the same
  // figure in two poses. The scenes are copied into the list, so the shared ones can stand beside
  // those made here.
  const std::pair<int, Scene> scenes[] = {
      {3003, PARK},
      {3004, WOODS},
      {300402, lanterns},
      {3005, alone(roof, "Mano_tan", 1, 10, {0.4f, 0.85f, 3.6f}, {0, 0.6f, 0.3f}, 24)},
      {300502, alone(stage, "Mano_tan", 3, -8, {-0.3f, 0.8f, 3.0f}, {0, 0.68f, 0.3f}, 24)},
      {3006, alone(gym, "Gran_dol", 1, 15, {0.6f, 0.8f, 5.4f}, {0, 1.0f, 0.3f}, 26)},
      {300602, alone(roof_at_dusk, "Gran_dol", 2, 20, {0.7f, 1.2f, 4.6f}, {0, 1.1f, 0.3f}, 24)},
      {3007, alone(forest_at_night, "Kit_sune", 3, 25, {0.3f, 0.8f, 3.9f}, {0, 0.55f, 0.3f}, 24)},
      {300702, alone(roof_at_dusk, "Kit_sune", 1, 25, {0.3f, 0.7f, 3.8f}, {0, 0.55f, 0.3f}, 24)},
      {3008, base(roof, 1)},
      {300802, base(roof, -1)},
      {3009, base(forest, 1)},
      {300902, base(forest, -1)},
      {3010, base(stage, 1)},
      {301002, base(stage, -1)},
      {3051, base(roof_at_night, 1)},
      {305102, base(roof_at_night, -1)},
      {3052, base(roof_at_dusk, 1)},
      {305202, base(roof_at_dusk, -1)},
      {3053, base(forest_at_night, 1)},
      {305302, base(forest_at_night, -1)},
      {3054, base(forest_at_dusk, 1)},
      {305402, base(forest_at_dusk, -1)},
      {3011, alone(roof_at_night, "Lamp_post", 0, 0, {0.5f, 1.2f, 6.2f}, {0, 1.1f, 0}, 26)},
      {3012, alone(forest_at_night, "Paper_lantern", 0, 0, {0.2f, 0.7f, 2.9f}, {0, 0.45f, 0.3f}, 24)},
      {3013, alone(gym, "Robo_pup", 1, 18, {0.3f, 0.6f, 2.7f}, {0, 0.27f, 0.3f}, 22)},
      {3014, alone(gym, "Crate_box", 0, 25, {0.4f, 0.9f, 3.0f}, {0, 0.25f, 0.3f}, 22)}};
  for (const auto& [id, scene] : scenes)
    SaveDetail(easel, id, *Shoot(easel, scene, DETAIL_WIDTH, DETAIL_HEIGHT));

  const Color teal = Hex(0x1F9C96), coral = Hex(0xF2705E), violet = Hex(0x6558C4), blue = Hex(0x3F86D8),
              sun = Hex(0xF2A63B);
  // A thing that is named several times is drawn several times: 1001 to 1003 show one, two and
  // three of the same icon.
  const std::tuple<int, Color, std::vector<std::string>> displays[] = {
      {1001, violet, {Icon(900, 1)}},
      {1002, violet, {Icon(900, 1), Icon(900, 1)}},
      {1003, violet, {Icon(900, 1), Icon(900, 1), Icon(900, 1)}},
      {3001, coral, {Icon(50, 1)}},
      {3002, coral, {Icon(50, 1), Icon(50, 1), Icon(50, 1)}},
      {3015, coral, {"stamp/000002"}},
      {3016, sun, {"stamp/000005"}},
      {3017, sun, {"stamp/000007"}},
      {3018, blue, {Icon(200, 3)}},
      {3027, teal, {Icon(400, 101), Icon(400, 102)}},
      {3029, blue, {Icon(202, 1), Icon(202, 2), Icon(202, 3)}},
      {3030, blue, {Icon(201, 1), Icon(201, 2), Icon(201, 3)}}};
  for (const auto& [id, color, things] : displays) SaveDetail(easel, id, *Display(easel, color, things));
}

// More stones for more money, and the pass in full.
void PaintGoods(Easel& easel) {
  // Middles of the stones, as parts of the picture. They are laid in this order, so later ones
  // cover earlier ones where they overlap.
  const std::vector<Vec2> places[] = {{{0.5f, 0.5f}},
                                      {{0.3f, 0.36f}, {0.7f, 0.36f}, {0.5f, 0.64f}},
                                      {{0.25f, 0.72f},
                                       {0.5f, 0.76f},
                                       {0.75f, 0.72f},
                                       {0.37f, 0.5f},
                                       {0.63f, 0.5f},
                                       {0.27f, 0.27f},
                                       {0.73f, 0.27f},
                                       {0.5f, 0.24f}}};
  for (int i = 0; i < 3; ++i) {
    Canvas canvas(256, 256, {1, 1, 1, 0});
    // Smaller the more there are, so that eight still fit: the outermost middles, at 0.25 and
    // 0.75, leave 64 pixels to the edge, and a stone reaches 52.
    const int size = i == 0 ? 190 : i == 1 ? 130 : 104;
    for (const Vec2 place : places[i])
      canvas.Lay(*Known(easel, Icon(900, 1), size), static_cast<int>(place.x * 256) - size / 2,
                 static_cast<int>(place.y * 256) - size / 2);
    easel.Save("shop/ShopItem/shop_item_" + Digits(1001 + i, 9), *canvas.Picture());
  }
  // At 960 by 600 the icon on the coloured side becomes 600 * 3 / 5 * 5 / 4 = 450 pixels large.
  SaveDetail(easel, 2001, *Banner(easel, GYM, DETAIL_WIDTH, DETAIL_HEIGHT, Hex(0x1F9C96), {Icon(902, 1)}));
  PaintDetails(easel);
}

// ---- Help ------------------------------------------------------------------------------------------

Area Arrow(Vec2 from, Vec2 to, float width) {
  // `from` and `to` must differ, or there is no direction to normalize. The tip lies exactly on
  // `to`.
  const Vec2 way = glm::normalize(to - from), across(-way.y, way.x);
  // The shaft ends 2 widths before the tip and the head begins 2.4 widths before it, so they
  // overlap and no gap shows. The head is 3.2 widths across.
  return Stroke({from, to - way * width * 2.0f}, width) ||
         Polygon({to, to - way * width * 2.4f + across * width * 1.6f,
                  to - way * width * 2.4f - across * width * 1.6f},
                 width * 0.25f);
}

// A finger on a point.
void Finger(Canvas& canvas, Vec2 tip) {
  constexpr float SIZE = 0.72f;
  // Drawn around the fingertip at 0, 0, so that moving the whole hand takes just subtracting
  // `tip`.
  const Area drawn = Stroke({{0.008f, -0.035f}, {0.045f, -0.14f}}, 0.052f) ||
                     Oval({0.075f, -0.185f}, {0.075f, 0.06f}) ||
                     Stroke({{0.015f, -0.2f}, {-0.02f, -0.155f}}, 0.042f) ||
                     Stroke({{0.09f, -0.22f}, {0.12f, -0.29f}}, 0.1f);
  const Area hand = [=](Vec2 p) { return drawn((p - tip) / SIZE) * SIZE; };
  // Moving the point by -0.006, 0.01 moves the shadow the other way. It is 0.01 larger than the
  // hand and has to be drawn first, or it would lie on it.
  canvas.Fill([=](Vec2 p) { return hand(p + Vec2(-0.006f, 0.01f)) - 0.01f; }, Hex(0x20243A).WithAlpha(0.35f),
              0.03f);
  // Taking something off a distance makes an area grow: this one is 0.009 larger on all sides and
  // stays visible as a rim once the hand covers it.
  canvas.Fill([=](Vec2 p) { return hand(p) - 0.009f; }, Hex(0xFFFFFF));
  canvas.Fill(hand, Hex(0xFFD9BE));
}

void PaintTips(Easel& easel) {
  constexpr int WIDTH = 640, HEIGHT = 720;
  // The photo has the size of the canvas, and `draw` paints over it. Here x ends at 640 / 720 =
  // 0.889, which is why 0.444 is the middle in the drawings below.
  const auto frame = [&](const Texture& photo, auto&& draw) {
    Canvas canvas(WIDTH, HEIGHT, Hex(0xF3F4F8));
    canvas.Lay(photo, 0, 0);
    draw(canvas);
    return canvas.Picture();
  };
  const Color accent = Hex(0x4C5BF0), green = Hex(0x1E8E6E);
  // The white disc is 1.35 times as large and stands out as a ring, so that marks can be told from
  // any photo.
  const auto mark = [](Canvas& canvas, Vec2 at, float size, Color color) {
    canvas.Fill(Oval(at, Vec2(size * 1.35f)), Hex(0xFFFFFF));
    canvas.Fill(Oval(at, Vec2(size)), color);
  };
  // A limb follows the point at its end.
  const Scene figure{
      "Diorama_Training_room_XS", {{"Mano_tan", 1, {0, 0, 0}, 0}}, {0.25f, 0.75f, 3.6f}, {0, 0.53f, 0}, 22};
  easel.Save("tips/tips_" + Digits(1001, 6),
             *frame(*Shoot(easel, figure, WIDTH, HEIGHT), [&](Canvas& canvas) {
               // Measured in the finished photo, not worked out from the scene: whoever changes
               // the figure, its pose or the camera has to place all these marks anew.
               for (const Vec2 at : {Vec2(0.56f, 0.42f), Vec2(0.41f, 0.2f), Vec2(0.5f, 0.21f)})
                 mark(canvas, at, 0.013f, accent);
               for (const Vec2 at : {Vec2(0.44f, 0.44f), Vec2(0.43f, 0.37f)}) mark(canvas, at, 0.013f, green);
               std::vector<Vec2> bow;
               for (int i = 0; i <= 6; ++i) {
                 // Seven points from 100 to 220 degrees, 20 apart, close enough for the strokes
                 // between them to look like a bow.
                 const float angle = glm::radians(100.0f + 20.0f * static_cast<float>(i));
                 bow.push_back(Vec2(0.335f, 0.47f) + Vec2(std::cos(angle), std::sin(angle)) * 0.13f);
               }
               canvas.Fill(Stroke(bow, 0.02f), Hex(0xFFFFFF));
               canvas.Fill(Stroke(bow, 0.012f), accent);
               // Over the bow, and before the finger, which covers a part of it.
               mark(canvas, {0.325f, 0.475f}, 0.02f, accent);
               Finger(canvas, {0.325f, 0.46f});
             }));
  // The circle at a thing's foot slides it over the floor, an arrow moves it that way alone.
  const Scene place{
      "Diorama_Forest_S", {{"Park_bench", 0, {0, 0, 0}, 0}}, {0.3f, 1.9f, 4.4f}, {-0.1f, 0.22f, 0}, 27};
  easel.Save("tips/tips_" + Digits(1002, 6), *frame(*Shoot(easel, place, WIDTH, HEIGHT), [&](Canvas& canvas) {
               const Vec2 foot(0.43f, 0.4f);
               // Directions in the picture, as this camera shows the three axes; they don't follow
               // when the eye moves.
               const std::pair<Vec2, Color> arrows[] = {{{0, 1}, Hex(0x35B558)},
                                                        {{-0.92f, -0.38f}, Hex(0xE23B3B)},
                                                        {{0.97f, -0.24f}, Hex(0x2F72E8)}};
               for (const auto& [way, color] : arrows) {
                 // Starts 0.07 from the foot, outside the circle of 0.045 that is drawn there
                 // afterwards.
                 const Area arrow = Arrow(foot + way * 0.07f, foot + way * 0.28f, 0.022f);
                 canvas.Fill([&](Vec2 p) { return arrow(p) - 0.007f; }, Hex(0xFFFFFF));
                 canvas.Fill(arrow, color);
               }
               canvas.Fill(Oval(foot, Vec2(0.045f)), accent);
               canvas.Fill(Oval(foot, Vec2(0.037f)), Hex(0xA6DCE6));
               Finger(canvas, foot);
             }));
  // One of several places is chosen.
  const Scene chosen{
      "Diorama_Training_room_XS", {{"Mano_tan", 1, {0, 0, 0}, 0}}, {0.25f, 0.6f, 3.6f}, {0, 0.08f, 0}, 34};
  // Takes the scene by value, as its actors are removed: the shared scenes are constant and other
  // pictures need them whole.
  const auto empty = [&](Scene scene) {
    scene.actors.clear();
    return Shoot(easel, scene, 400, 400);
  };
  const std::shared_ptr<Texture> places[] = {empty(SHOW), empty(GYM), empty(WOODS)};
  easel.Save("tips/tips_" + Digits(1003, 6),
             *frame(*Shoot(easel, chosen, WIDTH, HEIGHT), [&](Canvas& canvas) {
               // Reaches beyond the picture on three sides, with x from -0.036 to 0.924 and y from
               // -0.2 to 0.4, so that just its edge at 0.4 shows.
               canvas.Fill(RoundedBox({0.444f, 0.1f}, {0.96f, 0.6f}, 0.05f), Hex(0xFFFFFF));
               for (int i = 0; i < 3; ++i) {
                 // Middles at 0.164, 0.444 and 0.724: cards of 0.24 with gaps of 0.04, and the
                 // second in the middle of the picture.
                 const Vec2 middle(0.164f + 0.28f * static_cast<float>(i), 0.22f);
                 const Area card = RoundedBox(middle, Vec2(0.24f), 0.03f);
                 // The chosen card gets a larger one in colour beneath it, of which a rim of 0.014
                 // remains.
                 if (i == 1) canvas.Fill([&](Vec2 p) { return card(p) - 0.014f; }, accent);
                 canvas.Fill(card, [&](Vec2 p) {
                   // From the card's square to pixels 0 to 399 of a picture of 400. The clamp is
                   // for points at the very edge, which can lie slightly outside the card.
                   const Vec2 pixel = glm::clamp((p - middle) / 0.24f + 0.5f, 0.0f, 1.0f) * 399.0f;
                   const auto color = places[i]->At(static_cast<int>(pixel.x), static_cast<int>(pixel.y));
                   // Packs the bytes as red, green, blue: 255, 128, 0 becomes 0xFF8000.
                   return Hex(static_cast<unsigned>(color.r << 16 | color.g << 8 | color.b));
                 });
               }
               Finger(canvas, {0.444f, 0.22f});
             }));
  // The view is turned, then the shutter pressed.
  const Scene photo{
      "Diorama_Roof_dusk_S", {{"Mano_tan", 1, {0, 0, 0.3f}, 0}}, {0.2f, 0.75f, 4}, {0, 0.24f, 0}, 33};
  easel.Save("tips/tips_" + Digits(1004, 6), *frame(*Shoot(easel, photo, WIDTH, HEIGHT), [&](Canvas& canvas) {
               // The signs choose a corner of a frame of 0.72 by 0.64, and taking `side` off again
               // makes both strokes run inwards from it.
               for (const Vec2 side : {Vec2(-1, -1), Vec2(-1, 1), Vec2(1, 1), Vec2(1, -1)}) {
                 const Vec2 corner = Vec2(0.444f, 0.6f) + side * Vec2(0.36f, 0.32f);
                 canvas.Fill(Stroke({corner - side * Vec2(0.1f, 0), corner}, 0.014f) ||
                                 Stroke({corner, corner - side * Vec2(0, 0.1f)}, 0.014f),
                             Hex(0xFFFFFF));
               }
               for (const float way : {-1.0f, 1.0f}) {
                 const Vec2 from(0.444f + way * 0.22f, 0.62f), to(0.444f + way * 0.35f, 0.62f);
                 // The outline is the same arrow grown by 0.008, and has to lie beneath the
                 // coloured one.
                 canvas.Fill([=](Vec2 p) { return Arrow(from, to, 0.026f)(p) - 0.008f; }, Hex(0xFFFFFF));
                 canvas.Fill(Arrow(from, to, 0.026f), accent);
               }
               const Vec2 shutter(0.444f, 0.16f);
               canvas.Fill(Oval(shutter, Vec2(0.095f)), Hex(0xFFFFFF));
               canvas.Fill(Oval(shutter, Vec2(0.085f)), accent);
               // A small camera: a box with a smaller one on its edge, joined before the fill so
               // that no seam shows. The circles after it make the lens.
               const Area body = RoundedBox(shutter, {0.09f, 0.066f}, 0.014f) ||
                                 RoundedBox(shutter + Vec2(0, 0.034f), {0.04f, 0.02f}, 0.006f);
               canvas.Fill(body, Hex(0xFFFFFF));
               canvas.Fill(Oval(shutter, Vec2(0.021f)), accent);
               canvas.Fill(Oval(shutter, Vec2(0.012f)), Hex(0xFFFFFF));
               // Beside the middle of the button, so that the camera on it can still be seen.
               Finger(canvas, shutter + Vec2(0.06f, -0.04f));
             }));
}

}  // namespace

// These go to a folder of the caller's as plain JPEG files, not into bundles, and PaintBanners
// doesn't paint them. Stamps and icons have to exist already, as for the other banners.
void PaintNews(Easel& easel, const std::filesystem::path& folder) {
  const Scene rooftop{"Diorama_Roof_top_S",
                      {{"Mano_tan", 3, {0, 0, 0.5f}, 8}, {"Robo_pup", 2, {0.85f, 0, 0.45f}, -20}},
                      {0.3f, 0.95f, 3.9f},
                      {0.2f, 0.62f, 0.3f},
                      24};
  const Scene lamps{"Diorama_Roof_night_S",
                    {{"Mano_tan", 5, {0.25f, 0, 0.4f}, -8},
                     {"Lamp_post", 0, {-0.75f, 0, 0.1f}, 0},
                     {"Kit_sune", 2, {1.0f, 0, 0.2f}, -15}},
                    {0.2f, 0.8f, 4.4f},
                    {0.05f, 0.72f, 0.3f},
                    25};
  const Scene low{"Diorama_Forest_dusk_S",
                  {{"Gran_dol", 3, {0, 0, 0.2f}, -20}, {"Robo_pup", 1, {-0.9f, 0, 0.9f}, 25}},
                  {-0.7f, 0.22f, 4.0f},
                  {0, 0.85f, 0.2f},
                  30};
  // The name becomes part of the file's name, so changing it changes which file is written.
  const std::tuple<const char*, Scene, Color, std::vector<std::string>> pictures[] = {
      {"welcome", rooftop, Hex(0x4C5BF0), {Icon(100, 2)}},
      {"photo_week", lamps, Hex(0x6558C4), {Icon(30, 7)}},
      {"lotra", SHOW, Hex(0x1F9C96), {Icon(50, 1)}},
      {"shop", WOODS, Hex(0x3F86D8), {Icon(900, 1)}},
      {"stickers", GYM, Hex(0xF2705E), {"stamp/000008"}},
      {"low_camera", low, Hex(0xE8A030), {Icon(30, 1)}},
      {"contest", PLAINS, Hex(0x3F86D8), {Icon(50, 201)}},
      {"results", PARK, Hex(0xE8A030), {Icon(900, 1)}},
      {"exchange", TOWN, Hex(0x1F9C96), {Icon(50, 2)}}};
  // Painted at twice the size and then halved, which smooths the edges. Banner takes its measures
  // from the height, so the layout is that of a home banner.
  for (const auto& [name, scene, color, things] : pictures)
    SaveFile(folder / ("news_" + std::string(name) + ".jpg"),
             Banner(easel, scene, 1680, 720, color, things)->Scaled(840, 360)->EncodeJpeg());
}

void PaintLoginBonuses(Easel& easel, const std::filesystem::path& assets) {
  // By the ends of their files' names, which assets/LocalizeImage.json lists.
  using Names = std::vector<std::pair<const char*, const char*>>;
  const std::tuple<Scene, Names, Color> bonuses[] = {{TOWN,
                                                      {{"", "ようこそ\nボーナス"},
                                                       {"_en", "Welcome\nBonus"},
                                                       {"_fr", "Bonus de\nbienvenue"},
                                                       {"_de", "Willkommens-\nbonus"},
                                                       {"_ko", "환영\n보너스"},
                                                       {"_zh_TW", "歡迎禮"},
                                                       {"_es", "Bono de\nbienvenida"}},
                                                      Hex(0xFFB648)},
                                                     {PARK,
                                                      {{"", "まいにち\nボーナス"},
                                                       {"_en", "Daily\nBonus"},
                                                       {"_fr", "Bonus\nquotidien"},
                                                       {"_de", "Täglicher\nBonus"},
                                                       {"_ko", "매일\n보너스"},
                                                       {"_zh_TW", "每日\n獎勵"},
                                                       {"_es", "Bono\ndiario"}},
                                                      Hex(0x38C4B8)}};
  int id = 0;
  // By value, because the camera is moved below.
  for (auto [scene, names, letters] : bonuses) {
    const std::string number = Digits(++id, 4);
    // The letters stand on the left.
    const Vec3 aside = glm::normalize(glm::cross(Vec3(0, 1, 0), scene.at - scene.eye)) * -0.75f;
    // The factor is negative, so the camera slides the other way than in Banner, and by a fixed
    // 0.75 instead of a part of the distance.
    scene.eye += aside;
    scene.at += aside;
    scene.field_of_view *= 0.85f;
    // One backdrop serves all languages. The lettering lies in files of its own, as PNG, which
    // keeps the transparency around it.
    SaveFile(assets / "LoginBonus" / ("LogoBack" + number + ".jpg"),
             Shoot(easel, scene, 1184, 416)->EncodeJpeg());
    for (const auto& [ending, name] : names)
      SaveFile(assets / "LoginBonus" / ("logo" + number + ending + ".png"),
               Sticker(*Lettering(easel, name, letters, 480, 280))->EncodePng());
  }
}

// Stamps and icons must have been painted before. None of these five loads a picture that another
// of them saves. News and login bonuses need folders of their own and are called apart.
void PaintBanners(Easel& easel) {
  PaintShops(easel);
  PaintLotras(easel);
  PaintWorlds(easel);
  PaintGoods(easel);
  PaintTips(easel);
}

}  // namespace sculptor
