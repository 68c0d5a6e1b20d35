// What exhibition rooms are made of, and what stands in them.
//
// Figures are toys there, so all is as large as toys see it: rooms are built in the app's units, furniture in
// metres as people see it, and grows in the end.
#pragma once

#include "content/sculptor/Background.h"

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

namespace sculptor {

constexpr float GROWN = 7.5f;

// What stops things that are pushed against it.
struct Solid {
  Vec3 center;
  Vec3 size;
};

// ---- Rooms ------------------------------------------------------------------------------------

// The inside of a room. One looks in from the same place everywhere, so deep rooms go on further `back`.
struct Hall {
  Vec3 size;
  float back = 0;
};

enum class Side { Behind, Left, Back, Right };  // of who looks in

// `wall` makes one that faces forward, with the middle of its foot at the origin.
void WriteWalls(const std::filesystem::path& package, const Hall& hall,
                const std::function<Shape(float width, Side side)>& wall);
// Around the middle of the floor. Things may be put anywhere on it.
void WriteFloor(const std::filesystem::path& package, const Hall& hall, const Shape& floor);
// A ceiling brings the room's light.
struct RoomLight {
  Color ambient;
  std::vector<Lamp> lamps;
};
void WriteRoof(const std::filesystem::path& package, const Hall& hall, const Shape& ceiling,
               const RoomLight& light);
// What hangs in the middle of the back wall, `height` above the floor: around its own middle, with its back
// on the wall.
void WriteWindow(const std::filesystem::path& package, const Hall& hall, const Shape& window, float height);

// A flat sheet with a picture laid out again and again, each as large as `tile`.
Shape Tiled(Vec2 size, const Finish& finish, Vec2 tile, float cell = 2);

// ---- Furniture --------------------------------------------------------------------------------

// A placeable thing: stands on the ground, or hangs with its back on a wall, and faces forward.
class Piece {
 public:
  explicit Piece(const std::filesystem::path& package);

  Piece& Show(const Shape& shape);
  // Where one of the user's photos goes.
  Piece& Picture(Vec3 middle, Vec2 size, Vec3 degrees = Vec3(0));
  Piece& Shine(Vec3 place, Color color, float intensity, float range);
  // Other things stand on what is solid of it; without any that is all.
  void Write(std::vector<Solid> solids = {});

 private:
  std::filesystem::path _package;
  Model _model;
  Node* _main;
  Vec3 _min{1e9f};
  Vec3 _max{-1e9f};
  bool _has_picture = false;
};

// Four mitred sides around an opening; the profile leads from the opening outwards: (away from it, forward).
Shape FrameAround(Vec2 opening, const std::vector<Vec2>& profile);
// A frame for walls, with its mount.
void WriteFrame(const std::filesystem::path& package, Vec2 size, const Shape& frame);

}  // namespace sculptor
