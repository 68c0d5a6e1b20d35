/*
 * Thins out triangle meshes by joining one corner place to a neighbouring one, the cheapest join
 * first. Triangles of the shapes to be thinned are copied into pieces that share places by
 * position, so a join moves all shapes that meet there alike. Each place gathers squared distances
 * to the planes once around it, and these, with changes of colour and picture, give the price of a
 * join. A queue holds the suggested joins, and entries whose ends have changed are skipped when
 * they come up. At the end the shapes are emptied and refilled from the pieces left.
 */
#include "content/sculptor/Reduce.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <map>
#include <numeric>
#include <optional>
#include <queue>
#include <unordered_set>

namespace sculptor {

namespace {

// The squared distances to many planes, each with its weight.
class Distances {
 public:
  // Keeps weight * (normal · p + d)² as its products. Their 4 by 4 table is symmetric, so the ten
  // on and above the diagonal are enough, row by row. A normal of length 1 makes At give true
  // squared distances; one of length 0 adds nothing.
  void Add(Vec3 point, Vec3 normal, double weight) {
    const double plane[] = {normal.x, normal.y, normal.z, -glm::dot(normal, point)};
    size_t place = 0;
    for (size_t i = 0; i < 4; ++i)
      for (size_t k = i; k < 4; ++k) _sums[place++] += plane[i] * plane[k] * weight;
  }
  // The sums of two places add up to what one place would have got from all their planes, so a
  // join needs no look back at the old surface.
  Distances& operator+=(const Distances& other) {
    for (size_t i = 0; i < _sums.size(); ++i) _sums[i] += other._sums[i];
    return *this;
  }
  // Products off the diagonal stand for two equal ones and count double. For a plane at y = 2 with
  // weight 3, a point at y = 2.5 gives 3 * 0.25 = 0.75.
  double At(Vec3 point) const {
    const double p[] = {point.x, point.y, point.z, 1};
    double sum = 0;
    size_t place = 0;
    for (size_t i = 0; i < 4; ++i)
      for (size_t k = i; k < 4; ++k) sum += _sums[place++] * p[i] * p[k] * (i == k ? 1 : 2);
    // Rounding can push a sum that should be zero slightly below it.
    return std::max(sum, 0.0);
  }

 private:
  std::array<double, 10> _sums{};
};

// A vector of length 0 stays 0 instead of becoming NaN; PutBack asks for that case.
Vec3 Unit(Vec3 vector) {
  const float length = glm::length(vector);
  return length > 0 ? vector / length : Vec3(0);
}

float Difference(Color a, Color b) {
  return std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b)});
}

class Reducer {
 public:
  // Keeps a reference to `shapes`, so that vector must outlive the reducer. Measure comes last
  // because it takes the extent from all places, those of `whole` too.
  Reducer(const std::vector<Shape*>& shapes, const std::vector<Shape*>& whole) : _shapes(shapes) {
    for (size_t i = 0; i < shapes.size(); ++i) {
      const Shape& shape = *shapes[i];
      for (const Shape::Triangle& triangle : shape.triangles) {
        Piece piece{{}, {}, triangle.finish, i};
        const std::array<uint32_t, 3> around = shape.Around(triangle);
        for (size_t k = 0; k < 3; ++k) {
          piece.corners[k] = shape.corners[around[k]];
          piece.places[k] = PlaceAt(piece.corners[k].position);
        }
        // If the first two places occur once each, the third differs from both, so all three are
        // distinct.
        if (Has(piece, piece.places[0]) != 1 || Has(piece, piece.places[1]) != 1) continue;  // no surface
        for (const uint32_t place : piece.places)
          _places[place].pieces.push_back(static_cast<uint32_t>(_pieces.size()));
        _pieces.push_back(piece);
      }
    }
    FindBodies();
    // Corners of `whole` bring no pieces. They only mark places, which others may join but which
    // never go themselves.
    for (const Shape* shape : whole)
      for (const Shape::Triangle& triangle : shape->triangles)
        for (const uint32_t corner : triangle.corners)
          _places[PlaceAt(shape->corners[corner].position)].stays = true;
    Measure();
  }

  void LeaveOnly(float part) {
    const size_t wanted = static_cast<size_t>(static_cast<float>(CountCorners()) * part);
    // Both directions are suggested, as the place that remains keeps its position and the costs
    // differ.
    for (uint32_t place = 0; place < _places.size(); ++place)
      for (const uint32_t other : Neighbours(place)) Suggest(place, other);
    size_t until_count = 0;
    // The queue may run empty before the goal is reached; then more corners are left than wanted.
    while (!_moves.empty()) {
      const Move move = _moves.top();
      _moves.pop();
      // Join raises the counters of both its places and suggests anew around the one that remains,
      // so an entry with old counters is out of date.
      if (_places[move.from].changes != move.from_changes || _places[move.to].changes != move.to_changes)
        continue;
      // What lies around may have changed since.
      const double cost = CostOf(move.from, move.to);
      // Dropped for now; it is suggested again only if one of its ends takes part in another join.
      if (cost == IMPOSSIBLE) continue;
      // Dearer than when it was suggested, so it waits for its turn at the new price. The margin
      // keeps mere rounding from sending it back.
      if (cost > move.cost * 1.001 + 1e-18) {
        _moves.push({cost, move.from, move.to, move.from_changes, move.to_changes});
        continue;
      }
      Join(move.from, move.to);
      // Counting goes through all pieces, so it is rare while the goal is far: 800 corners too
      // many let 100 joins pass uncounted, fewer than 8 none. The counter wraps below 0 here, but
      // is set again before it is next read.
      if (until_count-- > 0) continue;
      const size_t count = CountCorners();
      if (count <= wanted) break;
      until_count = (count - wanted) / 8;
    }
  }

  // The pieces hold copies of the corners, so the shapes can be emptied first. Each triangle gets
  // three corners of its own; like ones aren't shared here, though CountCorners takes them as one.
  void PutBack() const {
    for (Shape* shape : _shapes) *shape = {};
    for (const Piece& piece : _pieces) {
      if (piece.is_gone) continue;
      Shape& shape = *_shapes[piece.shape];
      const auto first = static_cast<uint32_t>(shape.corners.size());
      shape.corners.insert(shape.corners.end(), piece.corners.begin(), piece.corners.end());
      // Corners that have come far may still lean as they did there.
      const Vec3 front = Unit(Front(piece));
      for (uint32_t corner = first; corner < first + 3; ++corner)
        if (glm::dot(shape.corners[corner].normal, front) < 0.02f && front != Vec3(0))
          shape.corners[corner].normal = front;
      shape.triangles.push_back({{first, first + 1, first + 2}, piece.finish});
    }
  }

 private:
  // `places` tells what the triangle is connected to, `corners` how it looks there, with the same
  // index in both. Pieces that go are only marked, since the others are known by their index.
  struct Piece {
    std::array<uint32_t, 3> places;
    std::array<Corner, 3> corners;
    const Finish* finish;
    size_t shape;
    size_t body = 0;
    bool is_gone = false;
  };
  // `pieces` lists only those not gone. `changes` tells whether a queued move is still up to date.
  struct Place {
    Vec3 at;
    Distances distances{};
    float size = 0;  // of the surface that the distances are measured from
    std::vector<uint32_t> pieces{};
    int changes = 0;
    bool stays = false;
  };
  struct Move {
    double cost;
    uint32_t from, to;
    int from_changes, to_changes;
    bool operator<(const Move& other) const { return cost > other.cost; }  // the cheapest comes first
  };
  static constexpr double IMPOSSIBLE = std::numeric_limits<double>::infinity();

  // Shapes that were cut apart have the same corners at the cut, but for a last digit.
  uint32_t PlaceAt(Vec3 point) {
    constexpr float NEAR = 3e-5f;
    // Cells are twice as wide as NEAR, so a place near enough lies in this cell or one beside it,
    // even when the cut runs along a cell's border.
    const glm::ivec3 cell(glm::floor(point / (2 * NEAR)));
    for (int i = 0; i < 27; ++i) {
      const glm::ivec3 at = cell + glm::ivec3(i % 3, i / 3 % 3, i / 9) - 1;
      const auto found = _place_in.find({at.x, at.y, at.z});
      if (found != _place_in.end() && glm::length(_places[found->second].at - point) < NEAR)
        return found->second;
    }
    _places.push_back({point});
    return _place_in[{cell.x, cell.y, cell.z}] = static_cast<uint32_t>(_places.size() - 1);
  }
  static ptrdiff_t Has(const Piece& piece, uint32_t place) {
    return std::count(piece.places.begin(), piece.places.end(), place);
  }
  static Vec3 Front(Vec3 a, Vec3 b, Vec3 c) { return glm::cross(b - a, c - a); }
  Vec3 Front(const Piece& piece) const {
    return Front(_places[piece.places[0]].at, _places[piece.places[1]].at, _places[piece.places[2]].at);
  }

  // What hangs together in a shape, such as a finger, a ribbon or a slit.
  void FindBodies() {
    // Groups are linked through `next`, which leads to the end that stands for the group. They run
    // across shapes, as places are shared; the shape in the key of `bodies` parts them again.
    std::vector<uint32_t> next(_places.size());
    std::iota(next.begin(), next.end(), 0u);
    const auto end_of = [&](uint32_t place) {
      while (next[place] != place) place = next[place] = next[next[place]];
      return place;
    };
    for (const Piece& piece : _pieces)
      for (const uint32_t place : piece.places) next[end_of(place)] = end_of(piece.places[0]);
    std::map<std::pair<size_t, uint32_t>, size_t> bodies;
    for (Piece& piece : _pieces) {
      piece.body = bodies.try_emplace({piece.shape, end_of(piece.places[0])}, bodies.size()).first->second;
      _left.resize(bodies.size());
      ++_left[piece.body];
    }
    // 800 triangles keep 100, and 60 keep 12. A body that starts with 12 or fewer can't lose any.
    for (const size_t count : _left) _least.push_back(std::max<size_t>(12, count / 8));
  }

  // Open edges and those between colours may move along themselves only.
  void Measure() {
    struct Edge {
      int open = 0;
      float step = 0;  // between the colours
      const Piece* piece = nullptr;
      std::array<Color, 2> colors{};
    };
    Vec3 low(0), high(0);
    for (const Place& place : _places) {
      low = glm::min(low, place.at);
      high = glm::max(high, place.at);
    }
    // A twentieth of the diagonal of a box around all places and the origin, so that the limits
    // grow with the model.
    _reach = glm::length(high - low) * 0.05f;
    std::map<std::pair<uint32_t, uint32_t>, Edge> edges;
    for (const Piece& piece : _pieces) {
      const Vec3 front = Front(piece);
      // Twice the area; CostOf weighs its triangles in the same way.
      const float size = glm::length(front);
      if (size <= 0) continue;
      for (size_t k = 0; k < 3; ++k) {
        const size_t next = (k + 1) % 3;
        _places[piece.places[k]].distances.Add(piece.corners[k].position, front / size, size);
        _places[piece.places[k]].size += size;
        const bool is_turned = piece.places[k] > piece.places[next];
        Edge& edge = edges[std::minmax(piece.places[k], piece.places[next])];
        // Neighbours with the same winding run along their edge in opposite directions and cancel
        // out. A cut between two of the shapes is closed too, as they share places, while an edge
        // towards `whole` counts as open.
        edge.open += is_turned ? -1 : 1;
        // Colours follow the order of the key, lower place first, so that both sides are compared
        // end by end.
        const std::array colors{piece.corners[is_turned ? next : k].color,
                                piece.corners[is_turned ? k : next].color};
        if (edge.piece != nullptr)
          edge.step = std::max({edge.step, Difference(colors[0], edge.colors[0]),
                                Difference(colors[1], edge.colors[1]),
                                edge.piece->finish == piece.finish ? 0 : 0.5f});
        edge.piece = &piece;
        edge.colors = colors;
      }
    }
    for (const auto& [ends, edge] : edges) {
      // An open edge weighs 6, a colour step four times itself: 0.5 gives 2. Steps up to 0.1 pass
      // as shading.
      const float weight = edge.open != 0 ? 6 : edge.step > 0.1f ? edge.step * 4 : 0;
      if (weight == 0) continue;
      const Vec3 from = _places[ends.first].at, way = _places[ends.second].at - from;
      // This plane stands upright on the surface along the edge, so sliding along it adds no
      // distance, but leaving it sideways does.
      const Vec3 aside = Unit(glm::cross(way, Front(*edge.piece)));
      for (const uint32_t end : {ends.first, ends.second})
        _places[end].distances.Add(from, aside, weight * glm::length(way) * _reach);
    }
  }

  std::vector<uint32_t> Neighbours(uint32_t place) const {
    std::vector<uint32_t> result;
    for (const uint32_t piece : _places[place].pieces)
      for (const uint32_t other : _pieces[piece].places)
        if (other != place && std::find(result.begin(), result.end(), other) == result.end())
          result.push_back(other);
    return result;
  }

  // The piece must have the place; otherwise the result is 3, which is no corner.
  static size_t CornerOf(const Piece& piece, uint32_t place) {
    return static_cast<size_t>(std::find(piece.places.begin(), piece.places.end(), place) -
                               piece.places.begin());
  }

  // The corner that a piece gets when it ends at `to` instead: that of the surface if it runs on softly from
  // here to there, or one like its own.
  std::optional<Corner> CornerAt(uint32_t from, uint32_t to, const Piece& piece) const {
    const Corner& corner = piece.corners[CornerOf(piece, from)];
    const bool has_picture = piece.finish->picture != nullptr;
    std::optional<Corner> best;
    // Closeness is the likeness of the normals, plus 1 where the surface runs on. So 0.8 on the
    // same surface makes 1.8 and beats 0.99 on another.
    float closest = 0.75f;
    for (const uint32_t index : _places[to].pieces) {
      const Piece& other = _pieces[index];
      if (other.finish != piece.finish && (other.finish->picture || has_picture)) continue;
      const Corner& there = other.corners[CornerOf(other, to)];
      float closeness = glm::dot(there.normal, corner.normal);
      if (closeness < 0.75f) continue;
      // This piece touches both ends. If its corner at `from` is like ours, there is no seam, and
      // its corner at `to` continues the surface even in another colour.
      if (Has(other, from) != 0) {
        const Corner& here = other.corners[CornerOf(other, from)];
        if (Difference(here.color, corner.color) < 0.02f && glm::dot(here.normal, corner.normal) > 0.95f &&
            (!has_picture || glm::length(here.uv - corner.uv) < 1e-4f))
          closeness += 1;
      }
      if (closeness < 1.5f && (has_picture || Difference(there.color, corner.color) > 0.15f)) continue;
      if (closeness <= closest) continue;
      closest = closeness;
      best = there;
    }
    // Nothing tells where in the picture the corner would be, so CostOf forbids the move.
    if (!best && has_picture) return std::nullopt;
    if (!best) best = corner;
    best->position = _places[to].at;
    return best;
  }

  // How far from its place in a piece's picture a corner would lie.
  static float PictureShift(const Piece& piece, const Corner& corner) {
    const auto& [a, b, c] = piece.corners;
    const Vec3 right = b.position - a.position, up = c.position - a.position,
               way = corner.position - a.position;
    // The products give the shares of `right` and `up` in `way`, ignoring what lies off the
    // triangle's plane. The same shares of the uv edges tell which uv is expected.
    const float rr = glm::dot(right, right), uu = glm::dot(up, up), ru = glm::dot(right, up);
    const float size = rr * uu - ru * ru;
    const Vec2 across = b.uv - a.uv, above = c.uv - a.uv;
    const float picture_size = std::abs(across.x * above.y - across.y * above.x);
    if (size < rr * uu * 1e-4f || picture_size < 1e-9f) return 0;  // a sliver tells nothing
    const float wr = glm::dot(way, right), wu = glm::dot(way, up);
    const Vec2 expected = a.uv + across * ((wr * uu - wu * ru) / size) + above * ((wu * rr - wr * ru) / size);
    // Turns a uv length into one on the surface. Edges of 0.1 at right angles that each span 0.5
    // of the picture give sqrt(0.01 / 0.25) = 0.2, so a miss of 0.1 counts as 0.02.
    return glm::length(corner.uv - expected) * std::sqrt(std::sqrt(size) / picture_size);
  }

  // The piece of the same shape that a piece between `a` and `b` would lie on if it ended at `place`.
  std::optional<uint32_t> PieceAt(uint32_t place, uint32_t a, uint32_t b, size_t shape) const {
    for (const uint32_t index : _places[place].pieces) {
      const Piece& piece = _pieces[index];
      if (piece.shape == shape && Has(piece, a) != 0 && Has(piece, b) != 0) return index;
    }
    return std::nullopt;
  }

  // Surface, colour and picture are all priced as squared distance times twice the area, so they
  // can be added. IMPOSSIBLE means that the move would break a rule.
  double CostOf(uint32_t from, uint32_t to) const {
    if (_places[from].stays) return IMPOSSIBLE;
    const float color_reach = _reach * 0.25f;  // as far may a surface move rather than turn white from black
    Distances distances = _places[from].distances;
    distances += _places[to].distances;
    double cost = distances.At(_places[to].at);
    bool is_looked_at = false;
    std::map<size_t, size_t> gone;
    for (const uint32_t index : _places[from].pieces) {
      const Piece& piece = _pieces[index];
      if (Has(piece, to) != 0) {
        ++gone[piece.body];
        continue;
      }
      const size_t k = CornerOf(piece, from);
      const uint32_t next = piece.places[(k + 1) % 3], last = piece.places[(k + 2) % 3];
      const Vec3 front = Front(_places[to].at, _places[next].at, _places[last].at);
      // A triangle with these three places is there already. Facing the same way, the two would
      // cover each other, which is refused.
      if (const auto back = PieceAt(to, next, last, piece.shape)) {
        // Front and back of something thin will both go.
        if (glm::dot(Front(_pieces[*back]), front) > 0) return IMPOSSIBLE;
        gone[piece.body] += 2;
        continue;
      }
      // It mustn't turn over. Of slivers only the corners tell where their front is.
      const Vec3 out = Unit(piece.corners[0].normal + piece.corners[1].normal + piece.corners[2].normal);
      // The triangle may lean until it agrees half as well as now, within limits: 1 gives 0.3, a
      // tilt of about 73 degrees, and 0.4 gives 0.2.
      const float least = std::clamp(glm::dot(Unit(Front(piece)), out) / 2, 0.02f, 0.3f);
      if (glm::dot(front, out) < least * glm::length(front)) return IMPOSSIBLE;
      const std::optional<Corner> corner = CornerAt(from, to, piece);
      if (!corner) return IMPOSSIBLE;
      const Vec3 first = _places[next].at - _places[to].at, second = _places[last].at - _places[to].at;
      if (piece.finish->picture && glm::length(front) < 0.01f * glm::length(first) * glm::length(second))
        return IMPOSSIBLE;  // a picture would be lost on a sliver
      // With a `_reach` of 0.02, a change from white to black counts like a distance of 0.005.
      const float step = Difference(corner->color, piece.corners[k].color) * color_reach;
      const float shift = piece.finish->picture ? PictureShift(piece, *corner) : 0;
      cost += glm::length(front) * (step * step + shift * shift);
      is_looked_at |= piece.finish->picture != nullptr || piece.finish->glow != Color{0, 0, 0, 0};
    }
    for (const auto& [body, count] : gone)
      if (_left[body] < count + _least[body]) return IMPOSSIBLE;
    // The distance counts more than how much is so far off, or thin things would be the first to go.
    cost /= std::pow(_places[from].size + _places[to].size, 0.75);
    return is_looked_at ? cost * 3 : cost;
  }

  void Suggest(uint32_t from, uint32_t to) {
    const double cost = CostOf(from, to);
    if (cost != IMPOSSIBLE) _moves.push({cost, from, to, _places[from].changes, _places[to].changes});
  }

  // Takes the piece off the lists of its present places, so Join can leave the list of `from` to
  // be cleared as a whole.
  void Remove(uint32_t index) {
    Piece& piece = _pieces[index];
    piece.is_gone = true;
    --_left[piece.body];
    for (const uint32_t place : piece.places) std::erase(_places[place].pieces, index);
  }

  void Join(uint32_t from, uint32_t to) {
    // New corners are worked out before anything changes, as CornerAt needs the pieces on the edge
    // that are removed next. Remove also alters the list walked here.
    std::vector<std::pair<uint32_t, Corner>> moved;
    std::vector<uint32_t> between;
    for (const uint32_t index : _places[from].pieces) {
      const Piece& piece = _pieces[index];
      if (Has(piece, to) != 0)
        between.push_back(index);
      else  // those that go in pairs need none
        moved.emplace_back(index, CornerAt(from, to, piece).value_or(piece.corners[0]));
    }
    for (const uint32_t index : between) Remove(index);
    for (const auto& [index, corner] : moved) {
      Piece& piece = _pieces[index];
      const size_t k = CornerOf(piece, from);
      const uint32_t next = piece.places[(k + 1) % 3], last = piece.places[(k + 2) % 3];
      // Searched before this piece enters the list of `to`, or it could find itself.
      const std::optional<uint32_t> back = PieceAt(to, next, last, piece.shape);
      piece.places[k] = to;
      piece.corners[k] = corner;
      _places[to].pieces.push_back(index);
      if (!back) continue;
      Remove(*back);
      Remove(index);
    }
    ShareCorners(to);
    _places[to].distances += _places[from].distances;
    _places[to].size += _places[from].size;
    _places[from].pieces.clear();
    ++_places[from].changes;
    ++_places[to].changes;
    for (const uint32_t other : Neighbours(to)) {
      Suggest(other, to);
      Suggest(to, other);
    }
  }

  // What was a little different before pieces came together there becomes one corner.
  void ShareCorners(uint32_t place) {
    // The first of several like corners is copied over the others, so that CountCorners sees one.
    // Corners with a picture keep their own uv. The pointers hold because `_pieces` no longer
    // grows after the constructor.
    std::vector<std::pair<const Corner*, const Finish*>> kept;
    for (const uint32_t index : _places[place].pieces) {
      Piece& piece = _pieces[index];
      if (piece.finish->picture) continue;
      Corner& corner = piece.corners[CornerOf(piece, place)];
      const auto same = std::ranges::find_if(kept, [&](const auto& known) {
        return known.second == piece.finish && Difference(known.first->color, corner.color) < 0.14f &&
               glm::dot(known.first->normal, corner.normal) > 0.8f;
      });
      if (same == kept.end())
        kept.emplace_back(&corner, piece.finish);
      else
        corner = *same->first;
    }
  }

  // As files have them: those that are alike are one.
  size_t CountCorners() const {
    // Numbers are rounded before hashing, normals and colours to hundredths and uv to thousandths:
    // 0.707 becomes 71, a uv of 0.1234 becomes 123. Only hashes are kept, so a clash would count
    // two corners as one.
    std::unordered_set<size_t> seen;
    for (const Piece& piece : _pieces) {
      if (piece.is_gone) continue;
      for (size_t k = 0; k < 3; ++k) {
        const Corner& corner = piece.corners[k];
        size_t key = piece.places[k] * 1000003 + piece.shape;
        const auto add = [&](float number) {
          key = key * 0x9E3779B97F4A7C15u + static_cast<size_t>(std::lround(number * 100) + 1000);
        };
        for (int i = 0; i < 3; ++i) add(corner.normal[i]);
        if (piece.finish->picture)
          for (int i = 0; i < 2; ++i) add(corner.uv[i] * 10);
        for (const float part : {corner.color.r, corner.color.g, corner.color.b}) add(part);
        seen.insert(key ^ reinterpret_cast<size_t>(piece.finish));
      }
    }
    return seen.size();
  }

  const std::vector<Shape*>& _shapes;
  std::vector<size_t> _left;   // triangles, by body
  std::vector<size_t> _least;  // that stay: a box, or more of what is large
  float _reach = 0;            // what lies so far beside an edge counts as much as the edge
  std::vector<Piece> _pieces;
  std::vector<Place> _places;
  std::map<std::array<int, 3>, uint32_t> _place_in;
  std::priority_queue<Move> _moves;
};

}  // namespace

void Reduce(const std::vector<Shape*>& shapes, float part, const std::vector<Shape*>& whole) {
  Reducer reducer(shapes, whole);
  reducer.LeaveOnly(part);
  reducer.PutBack();
}

}  // namespace sculptor
