/*
 * Turns shapes into the packages of a gallery: walls, floors, roofs, windows and furniture, with
 * the boxes that things collide with. The room writers all build a Model, give it solids, and pass
 * it to the local Write, which shows, shades and saves it. Walls first go through Relief, which
 * reduces their ornaments to few boxes. Furniture uses Piece instead: it gathers shapes, pictures
 * and lights, and its Write must come last, as it takes the bounds from what was shown. Room
 * shapes come in around their own middle and are moved by hall.back.
 */
#include "content/sculptor/RoomKit.h"

#include "content/sculptor/World.h"

namespace sculptor {

namespace {

// Scales centers and sizes alike, so solids given in a maker's measures fit a shape that was
// scaled by the same factor.
boost::json::array Boxes(const std::vector<Solid>& solids, float grown = 1) {
  boost::json::array boxes;
  for (const Solid& solid : solids)
    boxes.push_back({{"_center", Numbers(solid.center * grown)}, {"_size", Numbers(solid.size * grown)}});
  return boxes;
}

void AddSolids(Model& part, const std::vector<Solid>& solids) {
  part.Top()
      .Child("Collider")
      .Add("BoundingMesh")
      .SetKey("layer", "GalleryItem")
      .SetKey("BoxCollider", Boxes(solids));
}

void Write(const std::filesystem::path& package, Model& part, const Shape& shape) {
  // The shape has to be in the model before Shade runs, and Shade before the model is written.
  part.Top().Set("PaintedLight", {}).Add("Main").Add("Model").Show(shape);
  part.Shade(1.5f, 0.5f, 0.55f);
  part.Write(ModelFolder(package));
}

}  // namespace

// ---- Walls ------------------------------------------------------------------------------------

namespace {

// How far a wall stands out, cell by cell.
class Relief {
 public:
  // Lays a grid over the wall's bounds, rounded up so that the edge is covered: 30 by 20 gives 120
  // by 80 cells. Heights start at 0, which stands for bare wall.
  explicit Relief(const Shape& wall) : _min(wall.Min()) {
    const Vec3 size = wall.Max() - _min;
    _columns = static_cast<int>(std::ceil(size.x / CELL));
    _rows = static_cast<int>(std::ceil(size.y / CELL));
    _heights.resize(static_cast<size_t>(_columns * _rows));
    for (const Shape::Triangle& triangle : wall.triangles) Add(wall, triangle);
    // Gaps that nothing fits into are as good as none.
    Widen({1, 0}, true), Widen({0, 1}, true);
    // Raising and then lowering by three cells closes gaps of up to six cells, or 1.5, while a gap
    // of seven comes back at full width. Both raising passes must come before the lowering ones,
    // or narrow ornaments would vanish instead.
    Widen({1, 0}, false), Widen({0, 1}, false);
  }

  // Few boxes: lower ones go on behind higher ones.
  std::vector<Solid> Solids() const {
    std::vector<Solid> solids;
    std::vector<bool> is_done(_heights.size());
    for (int y = 0; y < _rows; ++y)
      for (int x = 0; x < _columns; ++x) {
        const int height = At(x, y);
        // Bare wall gets no box here; the slab that WriteWalls adds covers it.
        if (height == 0 || is_done[Index(x, y)]) continue;
        const auto is_as_high = [&](int column, int row) { return At(column, row) >= height; };
        // Grows to the right first, then up by whole rows, over cells at least as high as the
        // first. Heights 2 2 5 2 in a row thus give one box of four cells and height 2.
        int right = x, top = y;
        while (right < _columns && is_as_high(right, y)) ++right;
        const auto is_row_as_high = [&](int row) {
          for (int column = x; column < right; ++column)
            if (!is_as_high(column, row)) return false;
          return true;
        };
        while (top < _rows && is_row_as_high(top)) ++top;
        // Only cells of exactly this height are done. In 2 2 5 2 the 5 stays open and gets a
        // second, higher box of its own, which overlaps the first.
        for (int row = y; row < top; ++row)
          for (int column = x; column < right; ++column)
            if (At(column, row) == height) is_done[Index(column, row)] = true;
        // Cells and steps become measures here: 4 by 2 cells at height 6 make 1 by 0.5 by 0.3. The
        // center is half the size further on, so the box starts at the wall's face, z = 0.
        const Vec3 size(Vec2(right - x, top - y) * CELL, static_cast<float>(height) * STEP);
        solids.push_back({Vec3(Vec2(_min) + Vec2(x, y) * CELL, 0) + size / 2.0f, size});
      }
    return solids;
  }

 private:
  static constexpr float CELL = 0.25f, STEP = 0.05f;
  static constexpr int NARROW = 3;  // half of what the narrowest things need, in cells

  size_t Index(int x, int y) const { return static_cast<size_t>(y * _columns + x); }
  int At(int x, int y) const { return _heights[Index(x, y)]; }

  // Takes a triangle as its bounding rectangle at its highest z, so slanted ones count for more
  // than they cover. That errs towards larger boxes.
  void Add(const Shape& wall, const Shape::Triangle& triangle) {
    constexpr float TOUCHED = 0.2f;  // so little of a cell doesn't count
    Vec3 min(1e9f), max(-1e9f);
    for (const uint32_t corner : triangle.corners) {
      min = glm::min(min, wall.corners[corner].position);
      max = glm::max(max, wall.corners[corner].position);
    }
    // The 0.01 absorbs rounding: a z of 0.1 is 2 steps, even if the division comes out slightly
    // above 2. What lies behind the face gives 0 or less and can't lower a cell.
    const int height = static_cast<int>(std::ceil(max.z / STEP - 0.01f));
    // From 0.9 to 3.1 cells this yields cells 1 and 2, as cells 0 and 3 are touched by just 0.1.
    const glm::ivec2 from = glm::floor(Vec2(min - _min) / CELL + TOUCHED),
                     to = glm::ceil(Vec2(max - _min) / CELL - TOUCHED);
    // A thin triangle from 1.9 to 2.1 would get no cell at all, so at least one is taken, cell 2.
    // The upper limit keeps the loop within the grid.
    for (int y = from.y; y < std::min(std::max(to.y, from.y + 1), _rows); ++y)
      for (int x = from.x; x < std::min(std::max(to.x, from.x + 1), _columns); ++x)
        _heights[Index(x, y)] = std::max(_heights[Index(x, y)], height);
  }

  // Each cell becomes as high as the highest around it, or as the lowest.
  void Widen(glm::ivec2 way, bool is_up) {
    // Reads from a copy, as cells changed earlier in the pass would otherwise spread their height
    // further than NARROW.
    const std::vector<int> before = _heights;
    for (int y = 0; y < _rows; ++y)
      for (int x = 0; x < _columns; ++x)
        for (int i = -NARROW; i <= NARROW; ++i) {
          const int column = x + way.x * i, row = y + way.y * i;
          // Cells past the edge are skipped and not taken as 0, so lowering doesn't wear off the
          // wall's border.
          if (column < 0 || row < 0 || column >= _columns || row >= _rows) continue;
          int& height = _heights[Index(x, y)];
          const int other = before[Index(column, row)];
          height = is_up ? std::max(height, other) : std::min(height, other);
        }
  }

  Vec3 _min;
  int _columns = 0, _rows = 0;
  std::vector<int> _heights;  // in steps
};

}  // namespace

void WriteWalls(const std::filesystem::path& package, const Hall& hall,
                const std::function<Shape(float width, Side side)>& wall) {
  constexpr float THICK = 1;
  Shape walls;
  std::vector<Solid> solids;
  for (int i = 0; i < 4; ++i) {
    // Odd sides run along the hall's depth. In a hall 30 wide and 20 deep they are 20 wide and
    // stand 15 from the middle; the even ones are 30 wide and stand 10 from it.
    const bool is_aside = i % 2 == 1;
    const float width = is_aside ? hall.size.z : hall.size.x;
    const Vec3 foot(0, 0, -(is_aside ? hall.size.x : hall.size.z) / 2),
        turn(0, 90.0f * static_cast<float>(i), 0);
    const Shape side = wall(width, static_cast<Side>(i));
    walls += side.Moved(foot).Turned(turn).Moved({0, 0, hall.back});
    // Things hang before all that it carries.
    std::vector<Solid> parts = Relief(side).Solids();
    // The wall itself, behind its face, so that even a flat one is solid. It is longer by its
    // thickness at both ends, which closes the corners of the room.
    parts.push_back({{0, hall.size.y / 2, -THICK / 2}, {width + 2 * THICK, hall.size.y, THICK}});
    // Centers take the same way as the shape above: foot, turn, then back. A box has no turn of
    // its own, so for quarter turns its width and depth are swapped; a half turn leaves them as
    // they are.
    for (const Solid& part : parts)
      solids.push_back({engine::FromEuler(turn) * (part.center + foot) + Vec3(0, 0, hall.back),
                        is_aside ? Vec3(part.size.z, part.size.y, part.size.x) : part.size});
  }
  Model part(package.filename());
  AddSolids(part, solids);
  Write(package, part, walls);
}

// ---- The rest of rooms ------------------------------------------------------------------------

void WriteFloor(const std::filesystem::path& package, const Hall& hall, const Shape& floor) {
  Model part(package.filename());
  // One unit thick with its top at y = 0.
  AddSolids(part, {{{0, -0.5f, hall.back}, {hall.size.x, 1, hall.size.z}}});
  part.Top()
      .Child("Collider")
      .Add("LayoutArea")
      .SetKey("BoxCollider", Boxes({{{0, hall.size.y / 2, hall.back}, hall.size + 0.1f}}));
  Write(package, part, floor.Moved({0, 0, hall.back}));
}

void WriteRoof(const std::filesystem::path& package, const Hall& hall, const Shape& ceiling,
               const RoomLight& light) {
  Model part(package.filename());
  // One unit thick, starting where the hall's height ends.
  AddSolids(part, {{{0, hall.size.y + 0.5f, hall.back}, {hall.size.x, 1, hall.size.z}}});
  part.Top().Set("Surroundings", {{"_ambient", Numbers(light.ambient)}});
  int number = 0;
  // Places of lamps are taken as they are, so unlike the ceiling they must already include the
  // hall's height and hall.back. Numbers start at 1 and keep the names apart.
  for (const Lamp& lamp : light.lamps)
    part.Top()
        .Add("Light" + std::to_string(++number), lamp.place, lamp.degrees)
        .Set("Light", {{"_kind", lamp.kind},
                       {"_color", Numbers(lamp.color)},
                       {"_intensity", lamp.intensity},
                       {"_range", lamp.range},
                       {"_angle", lamp.angle}});
  Write(package, part, ceiling.Moved({0, hall.size.y, hall.back}));
}

void WriteWindow(const std::filesystem::path& package, const Hall& hall, const Shape& window, float height) {
  constexpr Vec3 HOOK{0, 11.5f, 13.9f};  // where all windows are put, turned to who looks in
  const float wall = hall.back + hall.size.z / 2 - 0.1f;
  // Undoes the place that all windows are given. For a wall at 19.9 the shift is -6; the half turn
  // at 13.9 makes that +6, and the window ends up at 19.9. Its y comes out as height in the same
  // way.
  const Shape hung = window.Moved({0, height - HOOK.y, HOOK.z - wall});
  Model part(package.filename());
  AddSolids(part, {{(hung.Min() + hung.Max()) / 2.0f, hung.Max() - hung.Min()}});
  Write(package, part, hung);
}

Shape Tiled(Vec2 size, const Finish& finish, Vec2 tile, float cell) {
  Shape result = Sheet(size, cell).In(finish);
  // Repeats the picture once per tile: on a floor of 20 by 10 with tiles of 5 by 5, a uv of 1, 1
  // becomes 4, 2.
  for (Corner& corner : result.corners) corner.uv *= size / tile;
  return result;
}

// ---- Furniture --------------------------------------------------------------------------------

// Makers build it facing forward, as all models; in the app it faces who looks in while it isn't turned.
constexpr Vec3 ABOUT{0, 180, 0}, MIRRORED{-1, 1, -1};

Piece::Piece(const std::filesystem::path& package) : _package(package), _model(package.filename()) {
  // Points into the model's own tree. Picture, Shine and Write add nodes beside it, which must
  // leave it in place.
  _main = &_model.Top().Add("Main");
}

Piece& Piece::Show(const Shape& shape) {
  // The bounds are taken after scaling and turning, so they are in the app's measures and Write
  // must not scale them again.
  const Shape grown = shape.Scaled(GROWN).Turned(ABOUT);
  _min = glm::min(_min, grown.Min());
  _max = glm::max(_max, grown.Max());
  _main->Add("Part" + std::to_string(_main->Children().size() + 1)).Show(grown);
  return *this;
}

Piece& Piece::Picture(Vec3 middle, Vec2 size, Vec3 degrees) {
  const std::string material = _model.Top().Name() + "_Picture";
  // MIRRORED does to a point what the half turn of ABOUT does to a shape: x and z change sign, y
  // stays. The bounds don't include the picture, so the shapes shown must reach around it.
  _model.Top()
      .Add("Decal_Image", middle * MIRRORED * GROWN, degrees + ABOUT)
      .Show(Sheet(size * GROWN, 100))
      .Set("MeshRenderer", {{"_materials", boost::json::array{material}}});
  _has_picture = true;
  return *this;
}

// Place and range grow with the piece, the intensity doesn't.
Piece& Piece::Shine(Vec3 place, Color color, float intensity, float range) {
  _model.Top()
      .Add("Light", place * MIRRORED * GROWN)
      .Set("Light", {{"_kind", "Point"},
                     {"_color", Numbers(color)},
                     {"_intensity", intensity},
                     {"_range", range * GROWN}});
  return *this;
}

void Piece::Write(std::vector<Solid> solids) {
  // A half turn moves centers but leaves the sizes of boxes alone. Boxes applies GROWN later.
  for (Solid& solid : solids) solid.center *= MIRRORED;
  // Needs at least one Show before, as the bounds come from there. It also serves as the mesh's
  // box when no solids are given.
  const boost::json::object whole = {{"_center", Numbers((_min + _max) / 2.0f)},
                                     {"_size", Numbers(_max - _min)}};
  Node& colliders = _model.Top().Add("Collider");
  colliders.Add("BoundingBox").Set("BoxCollider", whole);
  colliders.Add("BoundingMesh")
      .SetKey("BoxCollider",
              solids.empty() ? boost::json::value(whole) : boost::json::value(Boxes(solids, GROWN)));
  _model.Shade(0.1f * GROWN, 0.5f, 0.7f);
  _model.Write(ModelFolder(_package));
  if (_has_picture)
    WriteMaterial(ModelFolder(_package), _model.Top().Name() + "_Picture", "Framed",
                  {{"_back_color", Numbers(Hex(0xF4F1EA))}});
}

// A profile point is a distance out from the opening and a height to the front. Corners go around
// from the lower left, and all sides share them, which makes the miters: for an opening of 2 by 1,
// the point 0.1, 0.05 lies at -1.1, -0.6, 0.05. Fewer than two points give an empty frame.
Shape FrameAround(Vec2 opening, const std::vector<Vec2>& profile) {
  Shape frame;
  const Vec2 half = opening / 2.0f;
  const auto corner = [&](int i, Vec2 point) {
    const Vec2 side(i == 0 || i == 3 ? -1 : 1, i < 2 ? -1 : 1);
    return Vec3(side * (half + point.x), point.y);
  };
  for (int i = 0; i < 4; ++i)
    for (size_t k = 0; k + 1 < profile.size(); ++k) {
      const Vec3 a = corner(i, profile[k]), b = corner((i + 1) % 4, profile[k]),
                 c = corner((i + 1) % 4, profile[k + 1]), d = corner(i, profile[k + 1]);
      const Vec3 out = Vec3((Vec2(a) + Vec2(b)) / 2.0f, 0);
      // Neighboring points of the profile must differ, or there is no normal to work out.
      Vec3 normal = glm::normalize(glm::cross(b - a, d - a));
      const Vec2 way = profile[k + 1] - profile[k];
      // List the profile from the opening outwards: a step out then faces the front, a step up
      // faces the opening and a step down faces away from it.
      const Vec3 wanted = glm::normalize(out) * -way.y + Vec3(0, 0, way.x);
      if (glm::dot(normal, wanted) < 0) normal = -normal;
      // Quads share no corners with each other, so their normals stay apart and the edges look
      // sharp.
      const auto first = static_cast<uint32_t>(frame.corners.size());
      for (const Vec3 place : {a, b, c, d}) frame.corners.push_back({place, normal, Vec2(0), {}});
      frame.triangles.push_back({{first, first + 1, first + 2}});
      frame.triangles.push_back({{first, first + 2, first + 3}});
    }
  return frame;
}

void WriteFrame(const std::filesystem::path& package, Vec2 size, const Shape& frame) {
  // Stands out by 0.01 on all sides, so no gap shows around the picture, and lies 0.004 behind it.
  const Shape back = Sheet(size + 0.02f, 10).Moved({0, 0, 0.008f}).Colored(Hex(0xFBF7F0));
  Piece(package).Show(frame + back).Picture({0, 0, 0.012f}, size).Write();
}

}  // namespace sculptor
