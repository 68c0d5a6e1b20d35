// Icons of exhibition rooms, and of what they are made of.
#include "content/sculptor/Galleries.h"

namespace sculptor {

namespace {

// Paints icons for whole rooms and for single room parts by staging the real models and taking a
// photo of them. PaintRooms lists what stands where; Room turns the short names into model paths,
// ShootRoom takes the photo, and RoomIcon cuts it to a rounded square that is saved under the path
// from Icon. That path has the id with six digits: type 300 and id 1 give
// item_icon_300_000001_000_000. The models are loaded by name, so the names here must match those
// the makers write.
std::string Icon(int type, int id) {
  return "item_icon/item_icon_" + std::to_string(type) + "_" + std::to_string(1'000'000 + id).substr(1) +
         "_000_000";
}

// Parts and furniture by their models; windows at their place in the back wall.
std::vector<Placed> Room(std::initializer_list<const char*> parts, std::vector<Placed> things = {}) {
  std::vector<Placed> room;
  for (const std::string part : parts) {
    // All windows share this place, whatever the depth of their hall, because WriteWindow has
    // already shifted them against its HOOK. Both places must hold the same numbers.
    const bool is_window = part.starts_with("Window");
    room.push_back(
        {"GalleryInterior/" + part, is_window ? Vec3(0, 11.5f, 13.9f) : Vec3(0), is_window ? 180.0f : 0});
  }
  for (Placed& thing : things) {
    // Rug_round becomes GalleryItem/Rug_round, while Diorama_Forest_S keeps its name, as dioramas
    // are not in that folder.
    thing.model = (thing.model.starts_with("Diorama") ? "" : "GalleryItem/") + thing.model;
    room.push_back(std::move(thing));
  }
  return room;
}

std::shared_ptr<Texture> ShootRoom(Easel& easel, const std::vector<Placed>& things, Vec3 eye, Vec3 at,
                                   int width, int height, float field_of_view) {
  StagedRoom room(easel);
  // Everything has to be in the room before the photo is taken.
  for (const Placed& thing : things) room.Put(thing);
  return room.Photo(eye, at, width, height, field_of_view);
}

std::shared_ptr<Texture> RoomIcon(Easel& easel, const std::vector<Placed>& things, Vec3 eye, Vec3 at,
                                  int size) {
  const auto photo = ShootRoom(easel, things, eye, at, size, size, 58);
  // Starts fully transparent, so what lies outside the rounded box stays clear.
  Canvas canvas(size, size, {1, 1, 1, 0});
  canvas.Fill(RoundedBox({0.5f, 0.5f}, Vec2(0.96f), 0.12f), [&](Vec2 p) {
    // The canvas counts from 0 to 1 and the photo in pixels: at a size of 320, 0.5 reads pixel
    // 160.
    const auto pixel = photo->At(static_cast<int>(p.x * static_cast<float>(size)),
                                 static_cast<int>(p.y * static_cast<float>(size)));
    // Packs the channels as Hex takes them: 255, 204 and 0 become 0xFFCC00. The photo's alpha is
    // dropped.
    return Hex(static_cast<unsigned>(pixel.r << 16 | pixel.g << 8 | pixel.b));
  });
  return canvas.Picture();
}

}  // namespace

void PaintRooms(Easel& easel) {
  // The order matters, as ids are counted from it: a room put in between would shift the icons of
  // those after it. Things on a plinth or table carry its height as their y, and things on the
  // back wall a z that fits the hall's depth, such as 13.9 or 19.9.
  const std::vector<Placed> rooms[] = {
      Room({"Wall_white", "Floor_wood", "Roof_white", "Window_square"},
           {{"Rug_round", {0, 0, 4}},
            {"Plinth_white", {0, 0, 5}},
            {"Diorama_Forest_S", {0, 4.25f, 5}, 180},
            {"House_plant", {-10.5f, 0, 10}},
            {"Frame_upright", {-10, 12, 13.9f}},
            {"Frame_gilded", {10, 12, 13.9f}},
            {"Floor_lamp", {10.5f, 0, 10}}}),
      Room({"Wall_green", "Floor_herringbone", "Roof_glass", "Window_arch"},
           {{"Carpet_knotted", {0, 0, 7}},
            {"Table_long", {0, 0, 8}},
            {"Diorama_Roof_top_S", {0, 4.1f, 8}, 180},
            {"Frame_salon", {-12, 12.5f, 19.9f}},
            {"Frame_salon", {12, 12.5f, 19.9f}},
            {"Palm_urn", {-11, 0, 15}},
            {"Palm_urn", {11, 0, 15}}}),
      Room({"Wall_sand", "Floor_mats", "Roof_cedar", "Window_moon"}, {{"Table_low", {0, 0, 3}},
                                                                      {"Bonsai", {0, 2.4f, 3}},
                                                                      {"Floor_cushion", {-7, 0, 2}},
                                                                      {"Floor_cushion", {7, 0, 2}},
                                                                      {"Hanging_scroll", {-8, 8, 11.4f}},
                                                                      {"Paper_lamp", {-12, 0, 8}},
                                                                      {"Screen_gold", {10, 0, 8.5f}, -15}})};
  int id = 0;
  for (const std::vector<Placed>& room : rooms)
    easel.Save(Icon(300, ++id), *RoomIcon(easel, room, {4, 6.5f, -11}, {-0.5f, 6.4f, 8}, 320));

  // Points to look at, shared by the parts below. Walls in the third group and windows in the
  // second have their own, as those halls differ in size.
  const Vec3 on_wall(-5, 8, 14), on_floor(0, 0, 4), on_ceiling(0, 20, 8), at_window(0, 9, 14);
  // Ids are written out here, with gaps between the three groups, so a new part doesn't shift the
  // others. The look decides what an icon is about: 1 and 3 stage the same room, but one looks at
  // the wall and the other at the floor. Icons of ceilings leave out the floor.
  const std::tuple<int, std::vector<Placed>, Vec3> parts[] = {
      {1, Room({"Wall_white", "Floor_wood", "Roof_white"}), on_wall},
      {2, Room({"Wall_brick", "Floor_wood", "Roof_white"}), on_wall},
      {3, Room({"Wall_white", "Floor_wood", "Roof_white"}), on_floor},
      {4, Room({"Wall_white", "Floor_chequered", "Roof_white"}), on_floor},
      {5, Room({"Wall_white", "Roof_white"}), on_ceiling},
      {6, Room({"Wall_white", "Roof_stars"}), on_ceiling},
      {21, Room({"Wall_green", "Floor_herringbone", "Roof_glass"}), on_wall},
      {22, Room({"Wall_midnight", "Floor_herringbone", "Roof_glass"}), on_wall},
      {23, Room({"Wall_green", "Floor_herringbone", "Roof_glass"}), on_floor},
      {24, Room({"Wall_green", "Floor_marble", "Roof_glass"}), on_floor},
      {25, Room({"Wall_green", "Roof_glass"}), on_ceiling},
      {26, Room({"Wall_green", "Roof_chandelier"}), on_ceiling},
      {27, Room({"Wall_green", "Floor_herringbone", "Roof_glass", "Window_arch"}), {0, 12, 20}},
      {28, Room({"Wall_green", "Floor_herringbone", "Roof_glass", "Window_rose"}), {0, 12, 20}},
      {41, Room({"Wall_sand", "Floor_mats", "Roof_cedar"}), {-15, 7, 6}},
      {42, Room({"Wall_sage", "Floor_mats", "Roof_cedar"}), {-15, 7, 6}},
      {43, Room({"Wall_sand", "Floor_mats", "Roof_cedar"}), on_floor},
      {44, Room({"Wall_sand", "Floor_boards", "Roof_cedar"}), on_floor},
      {45, Room({"Wall_sand", "Roof_cedar"}), on_ceiling},
      {46, Room({"Wall_sand", "Roof_woven"}), on_ceiling},
      {47, Room({"Wall_sand", "Floor_mats", "Roof_cedar", "Window_moon"}), at_window},
      {48, Room({"Wall_sand", "Floor_mats", "Roof_cedar", "Window_garden"}), at_window}};
  // The eye stays the same for all parts, so icons of one kind can be compared; only the look
  // changes.
  for (const auto& [part, room, look] : parts)
    easel.Save(Icon(301, part), *RoomIcon(easel, room, {3, 7, -9}, look, 256));
}

}  // namespace sculptor
