/*
 * Builds triangle meshes for simple solids, with normals that decide which edges look sharp and
 * which look round. Convex blocks are kept as bare corner points; their faces are worked out anew
 * by FacesAround whenever a block is made or bevelled, so cutting and moving only have to handle
 * points and the list of cut planes. Round solids go through Lathe, which turns a profile about
 * the y axis, and some of them then replace its normals with exact ones. Tubes, bendable panels
 * and flat signs build their own grids or triangles. All of them append to a Shape through
 * AddCorner and refer to corners by index, so a corner has to be added before a triangle can use
 * it.
 */
#include "content/sculptor/Solids.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>

namespace sculptor {

namespace {

constexpr float PI = std::numbers::pi_v<float>;

// Gives a zero vector for one of almost no length, where a plain division would spread NaN through
// the mesh. Tube leans on this at its tips, where both radii are 0.
Vec3 Unit(Vec3 vector) {
  const float length = glm::length(vector);
  return length > 1e-12f ? vector / length : Vec3(0);
}

// A flat side of a convex block, holding indices into the point list that was given to
// FacesAround.
struct Face {
  // Of unit length and pointing out of the block.
  Vec3 normal;
  std::vector<size_t> points;  // around the face, counted about its normal
};

// Tells whether the face contains all the given points, in any order. FacesAround uses it both to
// skip triples of a face it has already found and to drop a face that is part of a larger one.
bool HasAll(const Face& face, const std::vector<size_t>& points) {
  return std::all_of(points.begin(), points.end(), [&](size_t point) {
    return std::find(face.points.begin(), face.points.end(), point) != face.points.end();
  });
}

// Tries all planes through three points, as blocks have few.
std::vector<Face> FacesAround(const std::vector<Vec3>& points) {
  // The largest distance from the first point sets the tolerance, so that tiny and large blocks
  // are judged alike: at a size of 2, points within 0.0002 of a plane count as lying on it.
  float size = 0;
  for (const Vec3 point : points) size = std::max(size, glm::length(point - points[0]));
  const float near = size * 1e-4f;
  std::vector<Face> faces;
  const size_t count = points.size();
  for (size_t i = 0; i < count; ++i)
    for (size_t j = i + 1; j < count; ++j)
      for (size_t k = j + 1; k < count; ++k) {
        const std::vector<size_t> three{i, j, k};
        // A square face has four triples of corners. The first one finds the whole face and the
        // other three stop here.
        if (std::any_of(faces.begin(), faces.end(), [&](const Face& face) { return HasAll(face, three); }))
          continue;
        const Vec3 a = points[j] - points[i], b = points[k] - points[i];
        Vec3 normal = glm::cross(a, b);
        // The cross product's length is the product of both lengths and the sine of the angle, so
        // this drops triples within about 0.06 degrees of a line. Two equal points would get
        // through, as 0 is not less than 0, and yield a zero normal that matches every point; the
        // points must therefore be distinct, which the constructor of Block sees to.
        if (glm::length(normal) < 1e-3f * glm::length(a) * glm::length(b)) continue;  // on one line
        normal = Unit(normal);
        // Both start at 0 because the plane goes through point i itself.
        float low = 0, high = 0;
        for (const Vec3 point : points) {
          const float height = glm::dot(point - points[i], normal);
          low = std::min(low, height);
          high = std::max(high, height);
        }
        // With points on both sides the plane runs through the block and is no face.
        if (low < -near && high > near) continue;
        // If the other points lie above the plane, the normal looks into the block and is turned
        // round.
        Face face{high > near ? -normal : normal, {}};
        // Collects all points on the plane and not just the three, so that a face with many
        // corners is found in one go.
        for (size_t p = 0; p < count; ++p)
          if (std::abs(glm::dot(points[p] - points[i], normal)) < near) face.points.push_back(p);
        // Of nearly flat corners the first three may have left one out.
        std::erase_if(faces, [&](const Face& known) { return HasAll(face, known.points); });
        // By now any smaller version of this face is gone, so each plane stays in the list once.
        faces.push_back(std::move(face));
      }

  // Points inside a face or on a straight edge are no corners: those have three faces or more.
  std::vector<int> uses(count);
  // In a cube each corner is counted three times, a point halfway along an edge twice and one in
  // the middle of a face once. The last two fall below 3 and are removed from their faces.
  for (const Face& face : faces)
    for (const size_t point : face.points) ++uses[point];
  for (Face& face : faces) {
    std::erase_if(face.points, [&](size_t point) { return uses[point] < 3; });
    Vec3 middle(0);
    for (const size_t point : face.points) middle += points[point] / static_cast<float>(face.points.size());
    // The first corner gets the angle 0. With the normal crossed into it, `right` and `up` span
    // the face so that growing angles run counterclockwise when seen from outside.
    const Vec3 right = Unit(points[face.points[0]] - middle);
    const Vec3 up = glm::cross(face.normal, right);
    const auto angle = [&](size_t point) {
      return std::atan2(glm::dot(points[point] - middle, up), glm::dot(points[point] - middle, right));
    };
    // Sorting by angle about the middle gives the outline, because a convex face has one corner in
    // each direction. AddFan and the edge search in Beveled both need neighbours to be next to
    // each other.
    std::sort(face.points.begin(), face.points.end(),
              [&](size_t a, size_t b) { return angle(a) < angle(b); });
  }
  return faces;
}

// Returns the index of the new corner, which is what triangles store. Corners aren't merged: two
// at one place with different normals make a sharp edge.
uint32_t AddCorner(Shape& shape, Vec3 position, Vec3 normal, Vec2 uv = Vec2(0)) {
  shape.corners.push_back({position, normal, uv, {}});
  return static_cast<uint32_t>(shape.corners.size() - 1);
}

// Splits a convex outline into triangles that share its first corner: five corners give 0-1-2,
// 0-2-3 and 0-3-4. Fewer than three give nothing.
void AddFan(Shape& shape, const std::vector<uint32_t>& corners) {
  for (size_t i = 1; i + 1 < corners.size(); ++i)
    shape.triangles.push_back({{corners[0], corners[i], corners[i + 1]}});
}

// The four corners must go around the quad, not across it; it is split along the line from a to c.
void AddQuad(Shape& shape, uint32_t a, uint32_t b, uint32_t c, uint32_t d) {
  AddFan(shape, {a, b, c, d});
}

}  // namespace

// Keeps only real corners of the convex hull, so a dent in the given points is filled. One or two
// points form no face and leave a block without points, which is how Cut represents an empty half.
Block::Block(std::vector<Vec3> points) {
  // Points that are the same, or inside, would only cost time.
  std::vector<Vec3> distinct;
  for (const Vec3 point : points)
    if (std::none_of(distinct.begin(), distinct.end(),
                     [&](Vec3 other) { return glm::length(other - point) < 1e-5f; }))
      distinct.push_back(point);
  // A point survives if at least one face still lists it as a corner. The order of the points
  // stays as given.
  std::vector<bool> is_used(distinct.size());
  for (const Face& face : FacesAround(distinct))
    for (const size_t point : face.points) is_used[point] = true;
  for (size_t i = 0; i < distinct.size(); ++i)
    if (is_used[i]) _points.push_back(distinct[i]);
}

// A box is a taper with equal ends. The depth, size.z, travels as the y of the flat sizes.
Block Block::Box(Vec3 size) {
  return Taper({size.x, size.z}, {size.x, size.z}, size.y);
}

// The outline is placed at the back in full size and at the front scaled about the average of its
// points. With a front_scale of 0.5, a point 1 away from that middle is 0.5 away at the front;
// with 0 all front points coincide, are merged by the constructor and form the tip of a pyramid.
Block Block::Plate(const std::vector<Vec2>& outline, float depth, float front_scale) {
  Vec2 middle(0);
  for (const Vec2 point : outline) middle += point / static_cast<float>(outline.size());
  std::vector<Vec3> points;
  for (const Vec2 point : outline) {
    points.emplace_back(point, -depth / 2);
    points.emplace_back(middle + (point - middle) * front_scale, depth / 2);
  }
  return Block(std::move(points));
}

// Makes four corners below and four above, half the height from the origin each. A bottom of 2 by
// 2 and a top of 1 by 1 reach from -1 to 1 and from -0.5 to 0.5. A top size of 0 in one direction
// merges corners in pairs and leaves a ridge.
Block Block::Taper(Vec2 bottom, Vec2 top, float height, Vec2 shift) {
  std::vector<Vec3> points;
  for (const float x : {-0.5f, 0.5f})
    for (const float z : {-0.5f, 0.5f}) {
      points.emplace_back(x * bottom.x, -height / 2, z * bottom.y);
      points.emplace_back(x * top.x + shift.x, height / 2, z * top.y + shift.y);
    }
  return Block(std::move(points));
}

// The planes of earlier cuts travel with the points. Otherwise IsSeam would look for them at the
// old place and the cut faces would lose their dark colour.
Block Block::Moved(Vec3 way) const {
  Block result = *this;
  for (Vec3& point : result._points) point += way;
  for (auto& [point, normal] : result._cuts) point += way;
  return result;
}

// Turns about the origin, not about the block's middle, so turning a block after moving it also
// swings it round. The cut normals are only turned, as they are directions.
Block Block::Turned(Vec3 degrees) const {
  Block result = *this;
  const Quat turn = engine::FromEuler(degrees);
  for (Vec3& point : result._points) point = turn * point;
  for (auto& [point, normal] : result._cuts) {
    point = turn * point;
    normal = turn * normal;
  }
  return result;
}

// Sorts the corners by side and adds the places where the plane crosses the block to both halves.
// All pairs of corners are tried, not just edges; crossings from diagonals lie within the cut face
// and are dropped by the constructor.
std::pair<Block, Block> Block::Cut(Vec3 point, Vec3 normal) const {
  std::vector<Vec3> sides[2];
  const auto height = [&](Vec3 p) { return glm::dot(p - point, normal); };
  for (const Vec3 a : _points) {
    // The comparison serves as the index: 0 is behind the plane or on it, 1 is before it.
    sides[height(a) > 0].push_back(a);
    for (const Vec3 b : _points) {
      // Goes on only with a behind and b before the plane, so each pair gives its crossing once.
      if (height(a) >= 0 || height(b) <= 0) continue;
      // With heights of -1 and 3 the share is -1 / -4 = 0.25, a quarter of the way from a to b.
      // The length of the normal cancels out here.
      const Vec3 crossing = glm::mix(a, b, height(a) / (height(a) - height(b)));
      sides[0].push_back(crossing);
      sides[1].push_back(crossing);
    }
  }
  // If the plane misses the block, one side has no points. A lone point forms no face, so that
  // half ends up empty.
  if (sides[0].empty()) sides[0].push_back(point);
  if (sides[1].empty()) sides[1].push_back(point);
  std::pair<Block, Block> halves{Block(std::move(sides[0])), Block(std::move(sides[1]))};
  // The constructor knows nothing of cuts, so both halves get the earlier ones and the new one.
  // The normal is stored with unit length because IsSeam reads dot products with it as cosines and
  // distances.
  for (Block* half : {&halves.first, &halves.second}) {
    half->_cuts = _cuts;
    half->_cuts.emplace_back(point, Unit(normal));
  }
  return halves;
}

// A face is a seam if it is parallel to a cut plane and lies in it. The sign of the cosine is
// ignored, since the cut faces of the two halves look in opposite directions.
bool Block::IsSeam(Vec3 normal, Vec3 point) const {
  return std::any_of(_cuts.begin(), _cuts.end(), [&](const auto& cut) {
    return std::abs(glm::dot(cut.second, normal)) > 0.999f &&
           std::abs(glm::dot(point - cut.first, cut.second)) < 1e-4f;
  });
}

// Shrinks the block by the bevel and then pushes each face, edge and corner out again along its
// normal, so the flat faces end up in their old planes. Flat faces come first, then strips along
// the edges, then caps at the corners, each reusing corners of the step before. `rounds` must be
// at least 1 for the strips to close.
Shape Block::Beveled(float bevel, int rounds) const {
  const std::vector<Face> faces = FacesAround(_points);
  // Moves each point inwards until it lies a bevel below all of its faces.
  std::vector<Vec3> inner = _points;
  std::vector<std::vector<size_t>> faces_of(_points.size());
  for (size_t f = 0; f < faces.size(); ++f)
    for (const size_t point : faces[f].points) faces_of[point].push_back(f);
  for (size_t p = 0; p < _points.size(); ++p) {
    // Solves, by least squares, for the step whose height along each face normal is minus the
    // bevel. At a cube's corner the three normals are at right angles, so a bevel of 0.01 moves
    // the point by almost exactly 0.01 along each axis.
    glm::mat3 squares(1e-4f);  // a touch of "stay where you are" for points with nearly equal faces
    Vec3 sum(0);
    for (const size_t f : faces_of[p]) {
      squares += glm::outerProduct(faces[f].normal, faces[f].normal);
      sum -= faces[f].normal * bevel;
    }
    if (!faces_of[p].empty()) inner[p] += glm::inverse(squares) * sum;
  }

  Shape shape;
  std::map<std::pair<size_t, size_t>, uint32_t> corner_of;  // by face and point
  for (size_t f = 0; f < faces.size(); ++f) {
    std::vector<uint32_t> around;
    // One corner is enough for the test, as all corners of a face share its plane.
    const bool is_seam = IsSeam(faces[f].normal, _points[faces[f].points[0]]);
    for (const size_t p : faces[f].points) {
      // Each face gets corners of its own with its flat normal. For a unit cube and a bevel of
      // 0.01, the corner at 0.5, 0.5, 0.5 yields about 0.5, 0.49, 0.49 on the face towards x.
      const uint32_t corner = AddCorner(shape, inner[p] + faces[f].normal * bevel, faces[f].normal);
      if (is_seam) shape.corners[corner].color = {0.3f, 0.3f, 0.32f, 1};
      corner_of[{f, p}] = corner;
      around.push_back(corner);
    }
    AddFan(shape, around);
  }
  // Without a bevel the faces already meet, so strips and caps would have no area.
  if (bevel <= 0) return shape;

  // Edges: rows from one face to the other. Their ends close the corners.
  std::map<std::pair<size_t, size_t>, std::vector<size_t>> faces_at_edge;
  for (size_t f = 0; f < faces.size(); ++f)
    for (size_t i = 0; i < faces[f].points.size(); ++i) {
      const size_t a = faces[f].points[i];
      const size_t b = faces[f].points[(i + 1) % faces[f].points.size()];
      // Two neighbouring faces walk their common edge in opposite directions. Putting the smaller
      // index first gives both the same key.
      faces_at_edge[std::minmax(a, b)].push_back(f);
    }
  std::vector<std::vector<std::vector<uint32_t>>> rims(_points.size());
  for (const auto& [edge, both] : faces_at_edge) {
    // A strip needs a face on either side.
    if (both.size() != 2) continue;
    std::vector<uint32_t> row_a, row_b;
    for (int i = 0; i <= rounds; ++i) {
      // The outer rows are the faces' own corners, so the shading runs from the flat face into the
      // bevel without a break. With one round these are the only rows and the strip is a single
      // quad.
      if (i == 0 || i == rounds) {
        row_a.push_back(corner_of.at({both[i != 0], edge.first}));
        row_b.push_back(corner_of.at({both[i != 0], edge.second}));
        continue;
      }
      // The rows between turn the normal step by step. With two rounds at a cube's edge there is
      // one such row, at 45 degrees.
      const Vec3 normal = Unit(glm::mix(faces[both[0]].normal, faces[both[1]].normal,
                                        static_cast<float>(i) / static_cast<float>(rounds)));
      row_a.push_back(AddCorner(shape, inner[edge.first] + normal * bevel, normal));
      row_b.push_back(AddCorner(shape, inner[edge.second] + normal * bevel, normal));
    }
    for (size_t i = 0; i + 1 < row_a.size(); ++i)
      AddQuad(shape, row_a[i], row_b[i], row_b[i + 1], row_a[i + 1]);
    // Both ends of the strip are kept for the corner caps, which have to use the very same corners
    // to leave no gap.
    rims[edge.first].push_back(std::move(row_a));
    rims[edge.second].push_back(std::move(row_b));
  }
  for (size_t p = 0; p < _points.size(); ++p) {
    if (rims[p].empty()) continue;
    Vec3 normal(0);
    for (const size_t f : faces_of[p]) normal += faces[f].normal;
    normal = Unit(normal);
    // With several rows the hole at a corner has a curved rim, so a new corner in the mean
    // direction is joined to each piece of it.
    if (rounds > 1) {
      const uint32_t top = AddCorner(shape, inner[p] + normal * bevel, normal);
      for (const auto& rim : rims[p])
        for (size_t i = 0; i + 1 < rim.size(); ++i) shape.triangles.push_back({{top, rim[i], rim[i + 1]}});
      continue;
    }
    // With one round the hole is a flat polygon with one corner per face: a single triangle where
    // three faces meet.
    std::vector<uint32_t> around;
    for (const size_t f : faces_of[p]) around.push_back(corner_of.at({f, p}));
    // Picks the helper axis that is clearly not parallel to the normal, as their cross product
    // would otherwise vanish.
    const Vec3 right = Unit(glm::cross(normal, std::abs(normal.y) < 0.7f ? Vec3(0, 1, 0) : Vec3(1, 0, 0)));
    const Vec3 up = glm::cross(normal, right);
    // The normals can stand for the positions, because each of these corners is the same inner
    // point plus its normal times the bevel.
    const auto angle = [&](uint32_t corner) {
      const Vec3 way = shape.corners[corner].normal;
      return std::atan2(glm::dot(way, up), glm::dot(way, right));
    };
    std::sort(around.begin(), around.end(), [&](uint32_t a, uint32_t b) { return angle(a) < angle(b); });
    AddFan(shape, around);
  }
  return shape;
}

// Each plane cuts all pieces made so far, so two crossing planes can give four. The pieces stay in
// place and are bevelled one by one, and the two bevels along a cut form the groove.
Shape Block::Panels(const std::vector<std::pair<Vec3, Vec3>>& cuts, float bevel) const {
  std::vector<Block> pieces{*this};
  for (const auto& [point, normal] : cuts) {
    std::vector<Block> next;
    for (const Block& piece : pieces) {
      auto [behind, before] = piece.Cut(point, normal);
      // Fewer than four points enclose no volume; this drops the empty half when a plane misses a
      // piece.
      for (Block& part : {std::ref(behind), std::ref(before)})
        if (part._points.size() > 3) next.push_back(std::move(part));
    }
    pieces = std::move(next);
  }
  Shape shape;
  for (const Block& piece : pieces) shape += piece.Beveled(bevel);
  return shape;
}

Shape Box(Vec3 size, float bevel, int rounds) {
  return Block::Box(size).Beveled(bevel, rounds);
}

// Lays a front and a back grid half the thickness from the middle and joins them with a half-round
// rim. Width and height must be at least the thickness, which must be above 0, and both counts at
// least 1.
Shape Panel(Vec3 size, int columns, int rows) {
  const float round = size.z / 2;
  // The grids stop short by the rim's radius, which the rim adds again. A panel of 1 by 0.6 by 0.1
  // has grids reaching 0.45 and 0.25 from the middle.
  const Vec2 half = Vec2(size) / 2.0f - round;
  Shape shape;
  const auto at = [&](int column, int row) {
    return Vec2(2 * static_cast<float>(column) / static_cast<float>(columns) - 1,
                2 * static_cast<float>(row) / static_cast<float>(rows) - 1);
  };
  std::vector<uint32_t> sides[2];
  for (const int side : {0, 1})
    for (int row = 0; row <= rows; ++row)
      for (int column = 0; column <= columns; ++column) {
        const float z = side == 0 ? round : -round;
        sides[side].push_back(AddCorner(shape, {at(column, row) * half, z}, {0, 0, z / round}));
      }
  // The grid is stored row by row, with one corner more per row than there are columns.
  const auto corner = [&](int side, int column, int row) {
    return sides[side][static_cast<size_t>(row * (columns + 1) + column)];
  };
  for (const int side : {0, 1})
    for (int row = 0; row < rows; ++row)
      for (int column = 0; column < columns; ++column)
        AddQuad(shape, corner(side, column, row), corner(side, column + 1, row),
                corner(side, column + 1, row + 1), corner(side, column, row + 1));

  // The rim goes round once; at the four corners it turns.
  std::vector<std::pair<int, int>> around;
  // Each of the four runs leaves its last corner to the next, so none appears twice. Two columns
  // and one row give six places.
  for (int column = 0; column < columns; ++column) around.emplace_back(column, 0);
  for (int row = 0; row < rows; ++row) around.emplace_back(columns, row);
  for (int column = columns; column > 0; --column) around.emplace_back(column, rows);
  for (int row = rows; row > 0; --row) around.emplace_back(0, row);
  std::vector<uint32_t> before;
  // One step more than there are places: the last one wraps to the first and closes the ring.
  for (size_t i = 0; i <= around.size(); ++i) {
    const auto [column, row] = around[i % around.size()];
    const Vec3 out = Unit({column == 0         ? -1
                           : column == columns ? 1
                                               : 0,
                           row == 0      ? -1
                           : row == rows ? 1
                                         : 0,
                           0});
    // A bow leads from the front grid over three new corners to the back grid, which makes four
    // quads per step round the rim. Sharing the grid corners keeps the shading smooth.
    std::vector<uint32_t> bow{corner(0, column, row)};
    for (const float angle : {45.0f, 0.0f, -45.0f}) {
      const Vec3 normal = out * std::cos(glm::radians(angle)) + Vec3(0, 0, std::sin(glm::radians(angle)));
      bow.push_back(AddCorner(shape, Vec3(at(column, row) * half, 0) + normal * round, normal));
    }
    bow.push_back(corner(1, column, row));
    if (i > 0)
      for (size_t k = 0; k + 1 < bow.size(); ++k)
        AddQuad(shape, before[k], bow[k], bow[k + 1], before[k + 1]);
    before = std::move(bow);
  }
  return shape;
}

// Gives each section of the profile its own two rows of corners, so that a joint can have either
// one common normal or two different ones. Neighbouring profile points must differ, because a
// direction of length 0 can't be normalised.
Shape Lathe(const std::vector<Vec2>& profile, int sides) {
  constexpr float SHARPEST = 0.819f;  // the cosine of 35 degrees
  std::vector<Vec2> ways;
  for (size_t i = 0; i + 1 < profile.size(); ++i) ways.push_back(glm::normalize(profile[i + 1] - profile[i]));
  float length = 0;
  for (size_t i = 0; i + 1 < profile.size(); ++i) length += glm::length(profile[i + 1] - profile[i]);

  Shape shape;
  float along = 0;
  for (size_t i = 0; i + 1 < profile.size(); ++i) {
    // A larger cosine means a smaller angle: joints below 35 degrees share the average direction
    // of both sections, others keep an edge. The two ends have no neighbour to share with.
    const bool is_smooth_before = i > 0 && glm::dot(ways[i - 1], ways[i]) > SHARPEST;
    const bool is_smooth_after = i + 2 < profile.size() && glm::dot(ways[i], ways[i + 1]) > SHARPEST;
    const Vec2 first = is_smooth_before ? glm::normalize(ways[i - 1] + ways[i]) : ways[i];
    const Vec2 last = is_smooth_after ? glm::normalize(ways[i] + ways[i + 1]) : ways[i];
    const float next = along + glm::length(profile[i + 1] - profile[i]);
    std::vector<uint32_t> rows[2];
    // The last column lies on the first but has a u of 1 instead of 0; with shared corners the
    // texture would run backwards across the final strip.
    for (int side = 0; side <= sides; ++side) {
      const float angle = 2 * PI * static_cast<float>(side) / static_cast<float>(sides);
      const Vec3 out(std::sin(angle), 0, std::cos(angle));
      const auto add = [&](Vec2 point, Vec2 way, float at) {
        // The normal is the profile's direction turned by a quarter. Going straight up it points
        // outwards, going outwards it points down, so the profile has to run from the bottom to
        // the top for normals to face out.
        return AddCorner(shape, out * point.x + Vec3(0, point.y, 0), Unit(out * way.y - Vec3(0, way.x, 0)),
                         {static_cast<float>(side) / static_cast<float>(sides), at / length});
      };
      rows[0].push_back(add(profile[i], first, along));
      rows[1].push_back(add(profile[i + 1], last, next));
    }
    for (size_t s = 0; s < static_cast<size_t>(sides); ++s) {
      // On the axis a whole row falls together in one point. The triangle that has its base there
      // would have no area and is left out.
      if (profile[i + 1].x > 1e-6f) shape.triangles.push_back({{rows[0][s], rows[1][s], rows[1][s + 1]}});
      if (profile[i].x > 1e-6f) shape.triangles.push_back({{rows[0][s], rows[1][s + 1], rows[0][s + 1]}});
    }
    along = next;
  }
  return shape;
}

// Describes half the outline, from the middle of the bottom to the middle of the top, for Lathe to
// turn.
Shape Cone(float bottom_radius, float top_radius, float height, float bevel, int sides) {
  const float half = height / 2;
  // A bevel in two steps is smooth at all its angles.
  const float inset = bevel * 0.3f;
  std::vector<Vec2> profile{{0, -half}};
  // For a radius of 0.1 and a bevel of 0.01 the radii are 0.09, 0.097 and 0.1, at 0, 0.003 and
  // 0.01 above the bottom. A radius no larger than the bevel adds nothing, so the side runs to a
  // point on the axis; that is how a top radius of 0 makes a pointed cone.
  if (bottom_radius > bevel)
    for (const Vec2 point : {Vec2(bottom_radius - bevel, -half), Vec2(bottom_radius - inset, -half + inset),
                             Vec2(bottom_radius, -half + bevel)})
      profile.push_back(point);
  if (top_radius > bevel)
    for (const Vec2 point : {Vec2(top_radius, half - bevel), Vec2(top_radius - inset, half - inset),
                             Vec2(top_radius - bevel, half)})
      profile.push_back(point);
  profile.emplace_back(0, half);
  return Lathe(profile, sides);
}

Shape Cylinder(float radius, float height, float bevel, int sides) {
  return Cone(radius, radius, height, bevel, sides);
}

// Builds a ball of radius 1 and stretches it at the end.
Shape Ball(Vec3 radii, int sides) {
  std::vector<Vec2> profile;
  const int rows = std::max(sides / 2, 4);
  for (int i = 0; i <= rows; ++i) {
    const float angle = PI * static_cast<float>(i) / static_cast<float>(rows);
    // The poles get a radius of exactly 0, as the sine of a rounded PI is slightly off.
    profile.emplace_back(i == 0 || i == rows ? 0 : std::sin(angle), -std::cos(angle));
  }
  Shape shape = Lathe(profile, sides);
  // On a ball of radius 1 around the origin the position is the normal. This holds only before the
  // scaling.
  for (Corner& corner : shape.corners) corner.normal = Unit(corner.position);
  return shape.Scaled(radii);
}

// Turns a small circle about the axis. `thickness` is that circle's radius, so the ring is twice
// as high.
Shape Ring(float radius, float thickness, int sides) {
  std::vector<Vec2> profile;
  constexpr int ROWS = 10;
  for (int i = 0; i <= ROWS; ++i) {
    const float angle = 2 * PI * static_cast<float>(i) / ROWS;
    profile.emplace_back(radius + thickness * std::cos(angle), thickness * std::sin(angle));
  }
  Shape shape = Lathe(profile, sides);
  // The circle turns by 36 degrees per step, just above what Lathe smooths, so its normals would
  // show edges. Here each one is taken from the nearest point on the ring's centre line instead.
  for (Corner& corner : shape.corners) {
    const Vec3 flat(corner.position.x, 0, corner.position.z);
    corner.normal = Unit(corner.position - Unit(flat) * radius);
  }
  return shape;
}

// Works in three steps: a smooth line through the stations, extra sections for the round ends,
// then a ring of corners around each section. It needs at least two stations for the direction of
// its ends, and at least one step.
Shape Tube(const std::vector<Station>& stations, int sides, int steps, Vec3 up) {
  // A smooth line through all points.
  std::vector<Station> line;
  // Past either end the last station there is repeated, so the curve has the four points it needs.
  // The index is signed because it starts at -1.
  const auto at = [&](std::ptrdiff_t i) {
    return stations[static_cast<size_t>(std::clamp<std::ptrdiff_t>(i, 0, std::ssize(stations) - 1))];
  };
  for (std::ptrdiff_t i = 0; i + 1 < std::ssize(stations); ++i)
    for (int k = 0; k < steps; ++k) {
      const float t = static_cast<float>(k) / static_cast<float>(steps);
      // A Catmull-Rom curve: it gives b at t = 0 and heads for c at t = 1, so the line passes
      // through the stations themselves.
      const auto smooth = [t](auto a, auto b, auto c, auto d) {
        return 0.5f * (2.0f * b + (c - a) * t + (2.0f * a - 5.0f * b + 4.0f * c - d) * (t * t) +
                       (3.0f * b - a - 3.0f * c + d) * (t * t * t));
      };
      const Station a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
      // The curve can swing below small values between stations, so radii are held at 0 or above.
      line.push_back({smooth(a.point, b.point, c.point, d.point),
                      glm::max(smooth(a.radii, b.radii, c.radii, d.radii), Vec2(0))});
    }
  // The loops stop before the final station. Three stations at four steps give 8 points, and this
  // is the ninth.
  line.push_back(stations.back());

  // Round ends: more sections, ever smaller.
  std::vector<Station> sections;
  // Adds three sections on a quarter circle beyond the end, so the tube becomes longer by its
  // smaller radius there. At the start the angles are 0, 30 and 60 degrees, which gives 0, 0.5 and
  // 0.87 of the radii; at the other end the order is reversed. An end that is already a point
  // needs none.
  const auto add_end = [&](const Station& end, Vec3 out, bool is_first) {
    const float reach = std::min(end.radii.x, end.radii.y);
    if (reach < 1e-5f) return;
    constexpr int ROWS = 3;
    for (int i = 0; i < ROWS; ++i) {
      const float angle = PI / 2 * static_cast<float>(is_first ? i : ROWS - 1 - i) / ROWS;
      sections.push_back({end.point + out * (reach * std::cos(angle)), end.radii * std::sin(angle)});
    }
  };
  add_end(line.front(), Unit(line[0].point - line[1].point), true);
  sections.insert(sections.end(), line.begin(), line.end());
  add_end(line.back(), Unit(line.back().point - line[line.size() - 2].point), false);

  Shape shape;
  std::vector<std::vector<uint32_t>> rows;
  Vec3 across(0);
  for (size_t i = 0; i < sections.size(); ++i) {
    const Vec3 way =
        Unit(sections[std::min(i + 1, sections.size() - 1)].point - sections[i == 0 ? 0 : i - 1].point);
    // Carried along, so that the tube doesn't twist.
    across = i == 0 ? glm::cross(up, way) : across - way * glm::dot(across, way);
    // Nothing is left if `up` runs along the tube at its start, or after a sharp turn. Any axis
    // not parallel to the way then serves.
    if (glm::length(across) < 1e-3f)
      across = glm::cross(std::abs(way.y) < 0.9f ? Vec3(0, 1, 0) : Vec3(1, 0, 0), way);
    across = Unit(across);
    const Vec3 above = glm::cross(way, across);
    auto& row = rows.emplace_back();
    for (int side = 0; side <= sides; ++side) {
      const float angle = 2 * PI * static_cast<float>(side) / static_cast<float>(sides);
      const Vec2 out(std::cos(angle), std::sin(angle));
      const Vec2 radii = sections[i].radii;
      // The normal has the two radii swapped, as an ellipse is steepest against its short axis. At
      // a tip with radii of 0 it comes out as zero and is replaced below.
      row.push_back(AddCorner(shape,
                              sections[i].point + across * (out.x * radii.x) + above * (out.y * radii.y),
                              Unit(across * (out.x * radii.y) + above * (out.y * radii.x)),
                              {static_cast<float>(side) / static_cast<float>(sides),
                               static_cast<float>(i) / static_cast<float>(sections.size() - 1)}));
    }
  }
  // Where the radius changes, the surface leans.
  for (size_t i = 0; i < rows.size(); ++i)
    for (size_t s = 0; s < rows[i].size(); ++s) {
      // All corners must exist by now, since the lean is measured between the rings before and
      // after.
      const Vec3 way = shape.corners[rows[std::min(i + 1, rows.size() - 1)][s]].position -
                       shape.corners[rows[i == 0 ? 0 : i - 1][s]].position;
      Vec3& normal = shape.corners[rows[i][s]].normal;
      const Vec3 along = Unit(way);
      normal = Unit(normal - along * glm::dot(normal, along));
      // The first and last rings get the direction out of the tube, as a ring shrunk to a point
      // has no side to take a normal from.
      if (i == 0 || i + 1 == rows.size())
        normal =
            Unit(i == 0 ? sections[0].point - sections[1].point : sections[i].point - sections[i - 1].point);
    }
  for (size_t i = 0; i + 1 < rows.size(); ++i)
    for (size_t s = 0; s < static_cast<size_t>(sides); ++s)
      AddQuad(shape, rows[i][s], rows[i + 1][s], rows[i + 1][s + 1], rows[i][s + 1]);
  return shape;
}

// The simple form: a round tube with the same radius at each point.
Shape Tube(const std::vector<Vec3>& points, float radius, int sides, int steps) {
  std::vector<Station> stations;
  for (const Vec3 point : points) stations.push_back({point, Vec2(radius)});
  return Tube(stations, sides, steps);
}

Shape Sign(const std::vector<Vec2>& outline) {
  // Cuts off one ear after the other.
  Shape shape;
  std::vector<uint32_t> left;
  // Adds up to twice the signed area. A unit square listed counterclockwise gives 2; a negative
  // sum means clockwise, and the order is then reversed so that a positive `turn` marks an outward
  // corner.
  float area = 0;
  for (size_t i = 0; i < outline.size(); ++i) {
    const Vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
    area += a.x * b.y - a.y * b.x;
    left.push_back(AddCorner(shape, {a, 0}, {0, 0, 1}));
  }
  if (area < 0) std::reverse(left.begin(), left.end());
  // Twice the signed area of the triangle: above 0 if c lies to the left of the way from a to b.
  const auto turn = [](Vec2 a, Vec2 b, Vec2 c) {
    return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
  };
  const auto at = [&](uint32_t corner) { return Vec2(shape.corners[corner].position); };
  // Each pass makes one triangle and removes one corner, so an outline of n corners ends after n -
  // 2 passes.
  while (left.size() > 2) {
    size_t ear = 0;
    for (; ear < left.size(); ++ear) {
      const uint32_t a = left[(ear + left.size() - 1) % left.size()], b = left[ear],
                     c = left[(ear + 1) % left.size()];
      // A corner that bends inwards or lies on a straight line can't be cut off.
      if (turn(at(a), at(b), at(c)) <= 0) continue;
      // Nor can one whose triangle holds another remaining corner; lying on its border counts as
      // inside.
      if (std::none_of(left.begin(), left.end(), [&](uint32_t p) {
            return p != a && p != b && p != c && turn(at(a), at(b), at(p)) >= 0 &&
                   turn(at(b), at(c), at(p)) >= 0 && turn(at(c), at(a), at(p)) >= 0;
          }))
        break;
    }
    // If no corner qualified, the index equals the size and becomes 0. Cutting there anyway keeps
    // the loop from running forever.
    ear %= left.size();
    shape.triangles.push_back(
        {{left[(ear + left.size() - 1) % left.size()], left[ear], left[(ear + 1) % left.size()]}});
    left.erase(left.begin() + static_cast<std::ptrdiff_t>(ear));
  }
  return shape;
}

}  // namespace sculptor
