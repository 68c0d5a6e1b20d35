/*
 * Works out the light of a scene for each mood ahead of time, as two textures for the mapped nodes
 * and a JSON list of light probes over the floor. Bake first gathers the opaque triangles of all
 * nodes into one tree for rays, with the light that each sends on in every mood. Maps then
 * flattens the mapped nodes into charts within one square, which rewrites the corners of their
 * shapes, and asks the scenery what light reaches each pixel. A ray for soft light is traced once
 * and read for all moods, while rays to lamps are traced mood by mood. Blurring has to come before
 * the unseen pixels are filled, since filling marks them as seen.
 */
#include "content/sculptor/Bake.h"

#include "content/sculptor/Shade.h"

#include <cmath>
#include <map>
#include <thread>

namespace json = boost::json;

namespace sculptor {

namespace {

// All mapped nodes share one square, so a larger scene gets fewer pixels a metre instead of more
// maps.
constexpr int SIDE = 512;          // pixels of a map
// Light is divided by this before it is stored: a light of 1 becomes 0.5 ^ (1 / 2.2) = 0.73, the
// byte 186. What is brighter than 2 is cut off.
constexpr float FULL = 2;          // the light that a map shows as white
constexpr float FAR = 12;          // metres; nothing is further away
constexpr float LIFT = 0.004f;     // above a surface, so that it doesn't meet itself
constexpr float BOUNCE = 0.6f;     // of the light on a surface comes back from it
constexpr float COVERED = 0.025f;  // what something lies on so close is never seen

// Negative parts are cut first, as a power of 2.2 of them would be NaN. Alpha is dropped.
Vec3 Linear(Color color) {
  return glm::pow(glm::max(Vec3(color.r, color.g, color.b), Vec3(0)), Vec3(2.2f));
}
// The weights add up to 1, so a grey keeps its value.
float Brightness(Vec3 light) {
  return glm::dot(light, Vec3(0.3f, 0.59f, 0.11f));
}

// Light on a surface, and where it comes from: each way as long as it is bright.
struct Lit {
  Vec3 color{0};
  // Not of unit length: divided by the brightness of `color`, it is 1 long when all light comes
  // from one way, and near 0 when it comes evenly from all around.
  Vec3 from{0};
  void Add(Vec3 more, Vec3 way) {
    color += more;
    from += way * Brightness(more);
  }
  friend Lit operator+(const Lit& a, const Lit& b) { return {a.color + b.color, a.from + b.from}; }
  // Both parts shrink alike, so averages keep the relation of direction to brightness that Picture
  // relies on.
  friend Lit operator*(const Lit& a, float part) { return {a.color * part, a.from * part}; }
};

// All that stands there, in the light of every mood.
class Scenery {
 public:
  // Copies what it needs from the shapes, so Maps may rewrite their corners afterwards. The moods
  // are merely referred to and must outlive it.
  Scenery(std::span<Node* const> nodes, std::span<const Mood> moods) : _moods(moods) {
    engine::MeshData mesh;
    for (Node* node : nodes) {
      const Shape& shape = node->Shown();
      // Corners are numbered within their own shape: corner 3 of a shape that starts after 100
      // vertices becomes 103.
      const auto first = static_cast<uint32_t>(mesh.vertices.size());
      for (const Corner& corner : shape.corners) mesh.vertices.push_back({corner.position, Vec3(0, 1, 0)});
      for (const Shape::Triangle& triangle : shape.triangles) {
        // What can be seen through throws no shadow and sends no light. The skip comes before both
        // lists grow, because a met triangle's number is also its place in _faces.
        if (triangle.finish->opacity < 1) continue;
        for (const uint32_t corner : shape.Around(triangle)) mesh.indices.push_back(first + corner);
        _faces.push_back(FaceOf(shape, triangle));
      }
    }
    _tree = engine::TriangleTree::Make(engine::Mesh(std::move(mesh)));
    for (size_t mood = 0; mood < moods.size(); ++mood)
      for (Face& face : _faces) {
        // A single bounce: lamps and ambient light count, the light of other faces doesn't. One
        // try means one ray from the middle, so a triangle is wholly in a lamp's light or wholly
        // in shadow.
        const Vec3 light = Soft(mood, face.up) * 0.8f + FromLamps(mood, face.middle, face.up, 1, 0).color;
        // Unlit faces send the same in every mood, and their glow isn't added.
        face.sent.push_back(face.is_lit ? face.color * light * BOUNCE + face.glow : face.color * 0.7f);
      }
  }

  // What comes straight from the lamps, with soft shadows.
  Lit FromLamps(size_t mood, Vec3 place, Vec3 up, int tries, int seed) const {
    Lit sum;
    for (const Lamp& lamp : _moods[mood].lamps) {
      Vec3 to_light;
      // As the app's shader has it.
      const Vec3 reaching = Reaching(lamp, place, to_light);
      // Light wraps a little around edges: 1 where the surface faces the lamp, 0.26 where it
      // stands at right angles to it, 0 from a cosine of -0.35 on. It is squared in the sum below.
      const float soft = std::clamp((glm::dot(up, to_light) + 0.35f) / 1.35f, 0.0f, 1.0f);
      if (Brightness(reaching) * soft < 0.001f) continue;
      int seen = 0;
      for (int i = 0; i < tries; ++i) {
        // From -0.5 to 0.5, or 0 for a single try, which then goes straight to the lamp. With 6
        // tries, i * 3 + part ends at 17, below 31, so neighbouring seeds share no numbers.
        const auto chance = [&](int part) {
          return tries == 1 ? 0 : Chance(seed * 31 + i * 3 + part) - 0.5f;
        };
        const Vec3 aside(chance(0), chance(1), chance(2));
        const bool is_sun = lamp.kind == "Directional";
        // A sun is spread by its direction, up to 0.04 on each axis; another lamp by its place, up
        // to 0.075. That makes shadows softer the further they fall from what throws them.
        const Vec3 way = is_sun ? (to_light + aside * 0.08f) * FAR : lamp.place + aside * 0.15f - place;
        // The ray ends 3% before its goal, so that what stands right at the lamp doesn't shade it:
        // for a lamp 2 metres away, the last 6 centimetres don't count.
        seen += !FirstMet(*_tree, place + up * LIFT, way * 0.97f);
      }
      sum.Add(reaching * soft * soft * static_cast<float>(seen) / static_cast<float>(tries), to_light);
    }
    return sum;
  }

  // What comes from one way: of the sky, or of what stands there. Calls add(mood, light).
  template <class Add>
  void VisitFrom(Vec3 place, Vec3 way, Add&& add) const {
    // `way` must have length 1, for the reach of the ray and for Sky. The caller lifts the place
    // off its surface.
    const std::optional<Met> met = FirstMet(*_tree, place, way * FAR);
    for (size_t mood = 0; mood < _moods.size(); ++mood)
      add(mood, met ? _faces[met->triangle].sent[mood] : Sky(mood, way));
  }

  // Whether something lies on the place, or is all around it.
  bool IsCovered(Vec3 place, Vec3 up) const {
    // `part` is the fraction of the ray: a hit at 0.002 is 2.4 centimetres away and covers the
    // place, one at 0.003 is 3.6 away and doesn't. A hit with is_left counts at any distance.
    const std::optional<Met> met = FirstMet(*_tree, place + up * LIFT, up * FAR);
    return met && (met->is_left || met->part * FAR < COVERED);
  }

 private:
  struct Face {
    Vec3 middle, up, color, glow;
    bool is_lit;
    std::vector<Vec3> sent{};  // by mood
  };

  // One value for a whole triangle: the mean of its corners, with its picture read at a single
  // pixel in the middle.
  static Face FaceOf(const Shape& shape, const Shape::Triangle& triangle) {
    Vec3 middle(0), up(0), color(0);
    Vec2 uv(0);
    for (const uint32_t corner : triangle.corners) {
      middle += shape.corners[corner].position / 3.0f;
      up += shape.corners[corner].normal;
      color += Linear(shape.corners[corner].color) / 3.0f;
      uv += shape.corners[corner].uv / 3.0f;
    }
    const Finish& finish = *triangle.finish;
    if (finish.picture) {
      const Texture& picture = *finish.picture;
      const auto at = [](float part, int size) {
        // Keeps the place inside the picture: 1.0 of 64 pixels would be 64, one too far, and
        // becomes 63.
        return std::clamp(static_cast<int>(part * static_cast<float>(size)), 0, size - 1);
      };
      const Pixel pixel = picture.At(at(uv.x, picture.Width()), at(uv.y, picture.Height()));
      color *= glm::pow(Vec3(pixel.r, pixel.g, pixel.b) / 255.0f, Vec3(2.2f));
    }
    // Less colourful than it is, or rooms would turn yellow.
    color = glm::mix(color, Vec3(Brightness(color)), 0.65f);
    // Normals that cancel each other out have no direction, and normalizing them would give NaN;
    // such a face counts as facing up.
    return {middle, glm::length(up) > 0 ? glm::normalize(up) : Vec3(0, 1, 0), color, Linear(finish.glow),
            !finish.unlit};
  }

  // The mood's ambient light, a little stronger from above.
  Vec3 Soft(size_t mood, Vec3 up) const { return Linear(_moods[mood].ambient) * (1 + 0.35f * up.y); }
  // Steeper than Soft, because a surface gathers it from half a sphere: weighed by cosine, way.y
  // is 2/3 there on average, and 0.525 * 2/3 = 0.35. So a surface under open sky gets what Soft
  // says.
  Vec3 Sky(size_t mood, Vec3 way) const { return Linear(_moods[mood].ambient) * (1 + 0.525f * way.y); }

  // Also sets to_light, of length 1, from the place to the lamp. Shadows and the slope of the
  // surface are left to FromLamps.
  static Vec3 Reaching(const Lamp& lamp, Vec3 place, Vec3& to_light) {
    const Vec3 forward = engine::FromEuler(lamp.degrees) * Vec3(0, 0, 1);
    const Vec3 light = Linear(lamp.color) * lamp.intensity;
    to_light = -forward;
    if (lamp.kind == "Directional") return light;
    const Vec3 way = lamp.place - place;
    // A place right at the lamp would otherwise divide by zero.
    const float distance = std::max(glm::length(way), 0.0001f);
    to_light = way / distance;
    const float part = distance / lamp.range;
    // Reaches 0 exactly at the range and hardly dims before: at half the range it is 1 - 1/16 =
    // 0.94, and 0.88 once squared.
    const float fading = std::clamp(1 - part * part * part * part, 0.0f, 1.0f);
    float cone = 1;
    if (lamp.kind == "Spot") {
      const float edge = std::cos(glm::radians(lamp.angle / 2));
      // Full light begins 30% of the way from the edge's cosine to 1. An angle of 45 gives an edge
      // at 22.5 degrees from the axis and full light within about 19.
      cone = glm::smoothstep(edge, glm::mix(edge, 1.0f, 0.3f), glm::dot(-to_light, forward));
    }
    // The 1 keeps the light finite close to the lamp.
    return light * fading * fading / (1 + distance * distance) * cone;
  }

  std::span<const Mood> _moods;
  std::vector<Face> _faces;
  std::shared_ptr<const engine::TriangleTree> _tree;
};

// ---- Where things lie in the maps -----------------------------------------------------------

// What of a node faces the same way, as seen from there.
struct Chart {
  Node* node;
  int axis;
  float side;  // 1: it faces along the axis, -1: against it
  // Starts inside out, so that the first corner sets both.
  Vec2 low{1e9f}, high{-1e9f};
  float area = 0;                 // of what lies in it
  glm::ivec2 corner{0}, size{0};  // pixels

  // Drops the axis and keeps the two others in turn: a floor, axis 1, is laid out by z and x.
  Vec2 Flat(Vec3 place) const { return {place[(axis + 1) % 3], place[(axis + 2) % 3]}; }
  // Nobody looks at a floor from below, and narrow edges need no fine picture.
  float Share() const {
    // The part of the full resolution that the chart gets. Pack and Place both multiply by it, so
    // it may be asked for only once ChartsOf has seen all triangles of the node.
    const Vec2 size = high - low;
    return axis == 1 && side < 0 ? 0.15f : area < 0.3f * size.x * size.y ? 0.3f : 1;
  }
};
// Pixels around what a chart holds, so that smooth reading at its edge doesn't reach the next
// chart.
constexpr int MARGIN = 2;

// Appends the node's charts, at most one for each of the six ways, and gives the chart of each
// triangle in order.
std::vector<size_t> ChartsOf(Node& node, std::vector<Chart>& charts) {
  const Shape& shape = node.Shown();
  std::vector<size_t> chart_of;
  // The search starts here, so nodes don't share charts even where they face the same way.
  const size_t first = charts.size();
  for (const Shape::Triangle& triangle : shape.triangles) {
    const auto [a, b, c] = shape.Around(triangle);
    const Vec3 from = shape.corners[a].position;
    // Twice as long as the triangle's area, hence the half below.
    const Vec3 up = glm::cross(shape.corners[b].position - from, shape.corners[c].position - from);
    // Height wins ties, and the factor 1.001 keeps rounding from scattering the triangles of a 45
    // degree slope over two charts.
    int axis = 1;
    for (const int other : {0, 2})
      if (std::abs(up[other]) > std::abs(up[axis]) * 1.001f) axis = other;
    const float side = up[axis] < 0 ? -1.0f : 1.0f;
    size_t chart = first;
    while (chart < charts.size() && (charts[chart].axis != axis || charts[chart].side != side)) ++chart;
    if (chart == charts.size()) charts.push_back({&node, axis, side});
    charts[chart].area += glm::length(up) / 2;
    for (const uint32_t corner : triangle.corners) {
      const Vec2 flat = charts[chart].Flat(shape.corners[corner].position);
      charts[chart].low = glm::min(charts[chart].low, flat);
      charts[chart].high = glm::max(charts[chart].high, flat);
    }
    chart_of.push_back(chart);
  }
  return chart_of;
}

// In rows, the highest first. False when they are too large.
bool Pack(std::vector<Chart>& charts, float pixels_a_metre) {
  std::vector<Chart*> order;
  for (Chart& chart : charts) {
    const Vec2 size = (chart.high - chart.low) * pixels_a_metre * chart.Share();
    // An edge of 1 metre at 400 pixels takes 400 + 1 + 4 = 405. Its ends lie at 2.5 and 402.5,
    // with the margin free on both sides.
    chart.size = glm::ivec2(glm::ceil(size)) + 1 + 2 * MARGIN;
    order.push_back(&chart);
  }
  // Stable, so charts of equal height keep their order and the same scene gets the same layout.
  std::ranges::stable_sort(order, std::greater(), [](const Chart* chart) { return chart->size.y; });
  glm::ivec2 at(0);
  int height = 0;
  for (Chart* chart : order) {
    // The next row starts below the highest chart of this one; exchange gives that height and
    // clears it for the new row.
    if (at.x + chart->size.x > SIDE) at = {0, at.y + std::exchange(height, 0)};
    if (chart->size.x > SIDE || at.y + chart->size.y > SIDE) return false;
    chart->corner = at;
    at.x += chart->size.x;
    height = std::max(height, chart->size.y);
  }
  return true;
}

// ---- The maps -------------------------------------------------------------------------------

struct Spot {
  int chart = -1;
  // Set first where a triangle covers the pixel, cleared where something lies on it, and set again
  // once Fill has given it light.
  bool is_seen = false;
  Vec3 place{0}, up{0};
  float height = -1e9f;             // towards who looks at the chart
  // Kept apart until Picture, because they are blurred by different reaches.
  std::vector<Lit> soft{}, hard{};  // by mood
};

class Maps {
 public:
  explicit Maps(std::span<Node* const> nodes) : _spots(SIDE * SIDE) {
    std::vector<std::pair<Node*, std::vector<size_t>>> mapped;
    for (Node* node : nodes)
      if (node->IsMapped()) mapped.emplace_back(node, ChartsOf(*node, _charts));
    if (mapped.empty()) return;
    // Starts at 2.5 millimetres a pixel, the finest there is, and shrinks by 2% until all charts
    // fit.
    float pixels_a_metre = 400;
    while (!Pack(_charts, pixels_a_metre)) pixels_a_metre *= 0.98f;
    // Margins get their chart's number too, so that Fill can give them the light of their own
    // chart.
    for (size_t i = 0; i < _charts.size(); ++i)
      for (int y = 0; y < _charts[i].size.y; ++y)
        for (int x = 0; x < _charts[i].size.x; ++x)
          At(_charts[i].corner + glm::ivec2(x, y)).chart = static_cast<int>(i);
    for (const auto& [node, chart_of] : mapped) Place(node->Shown(), chart_of, pixels_a_metre);
  }

  bool IsEmpty() const { return _charts.empty(); }

  void Light(const Scenery& scenery, size_t moods) {
    std::vector<std::jthread> workers;
    constexpr int WORKERS = 4;
    // Each worker takes every fourth pixel, which spreads costly regions evenly. It writes to its
    // own spots alone, so no lock is needed.
    for (int worker = 0; worker < WORKERS; ++worker)
      workers.emplace_back([this, worker, moods, &scenery] {
        for (int i = worker; i < SIDE * SIDE; i += WORKERS)
          LightSpot(_spots[static_cast<size_t>(i)], i, scenery, moods);
      });
    // Destroying the threads waits for them; the blur reads neighbours that other workers lit.
    workers.clear();
    // Soft light comes from few rays and is noisy, so it is averaged over 7 by 7 pixels; lamps
    // over 3 by 3, to keep the shapes of shadows.
    Blur(&Spot::soft, 3);
    Blur(&Spot::hard, 1);
    Fill();
  }

  BakedMood Picture(size_t mood) const {
    BakedMood baked;
    baked.color = std::make_shared<Texture>(SIDE, SIDE);
    baked.directions = std::make_shared<Texture>(SIDE, SIDE);
    const std::span<Pixel> colors = baked.color->EditPixels(), directions = baked.directions->EditPixels();
    const auto pixel = [](Vec3 parts) {
      const Vec3 bytes = glm::round(glm::clamp(parts, 0.0f, 1.0f) * 255.0f);
      return Pixel{static_cast<uint8_t>(bytes.x), static_cast<uint8_t>(bytes.y),
                   static_cast<uint8_t>(bytes.z), 255};
    };
    for (size_t i = 0; i < _spots.size(); ++i) {
      const auto light = _spots[i].soft[mood] + _spots[i].hard[mood];
      colors[i] = pixel(glm::pow(light.color / FULL, Vec3(1 / 2.2f)));
      // Parts from -1 to 1 become 0 to 1: light from straight above is stored as 128, 255, 128.
      // Without any light it is 128 throughout, no direction.
      directions[i] = pixel(light.from / std::max(Brightness(light.color), 1e-4f) * 0.5f + 0.5f);
    }
    return baked;
  }

 private:
  Spot& At(glm::ivec2 pixel) { return _spots[static_cast<size_t>(pixel.y * SIDE + pixel.x)]; }

  // Gives the corners their places, and the spots theirs.
  void Place(Shape& shape, const std::vector<size_t>& chart_of, float pixels_a_metre) {
    std::vector<Corner> corners;
    // A corner that triangles of several charts share needs a place in each of them, so it is
    // split: one at a box's edge can become three. Within a chart it stays shared.
    std::map<std::pair<uint32_t, size_t>, uint32_t> known;
    for (size_t i = 0; i < shape.triangles.size(); ++i) {
      const Chart& chart = _charts[chart_of[i]];
      std::array<Vec2, 3> pixels;
      for (size_t k = 0; k < 3; ++k) {
        uint32_t& corner = shape.triangles[i].corners[k];
        Corner own = shape.corners[corner];
        // The half puts corners on the centres of pixels.
        pixels[k] = Vec2(chart.corner) + float{MARGIN} + 0.5f +
                    (chart.Flat(own.position) - chart.low) * pixels_a_metre * chart.Share();
        own.in_map = pixels[k] / float{SIDE};
        const auto [place, is_new] =
            known.try_emplace({corner, chart_of[i]}, static_cast<uint32_t>(corners.size()));
        if (is_new) corners.push_back(own);
        corner = place->second;
      }
      // The pointers lead into `corners` and hold just for this call, as the next corner may move
      // the vector's memory.
      Fill(chart, pixels,
           {&corners[shape.triangles[i].corners[0]], &corners[shape.triangles[i].corners[1]],
            &corners[shape.triangles[i].corners[2]]});
    }
    shape.corners = std::move(corners);
  }

  // The spots inside a triangle; what is nearer to who looks hides the rest.
  void Fill(const Chart& chart, const std::array<Vec2, 3>& pixels, std::array<const Corner*, 3> corners) {
    const auto cross = [](Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; };
    const Vec2 a = pixels[1] - pixels[0], b = pixels[2] - pixels[0];
    const float size = cross(a, b);
    // A triangle without area on the chart covers nothing, and its size is divided by below.
    if (std::abs(size) < 1e-6f) return;
    // What lies flat covers the narrow gaps beside it.
    const float slope = (corners[0]->normal + corners[1]->normal + corners[2]->normal)[chart.axis] / 3;
    const float beyond = slope * chart.side > 0.97f ? 0.75f : 0.01f;
    // Turns pixels into the units of v: a point d pixels outside edge b has v = -d * |b| / |size|.
    // With legs of 100 pixels, 0.75 pixels are 0.0075.
    const float beyond_v = beyond * glm::length(b) / std::abs(size);
    const float beyond_w = beyond * glm::length(a) / std::abs(size);
    const float beyond_both = beyond * glm::length(b - a) / std::abs(size);
    // The margin of 2 keeps this box inside the chart even when it is widened by 0.75.
    const glm::ivec2 from(glm::floor(glm::min(glm::min(pixels[0], pixels[1]), pixels[2]) - beyond)),
        to(glm::ceil(glm::max(glm::max(pixels[0], pixels[1]), pixels[2]) + beyond));
    for (int y = from.y; y <= to.y; ++y)
      for (int x = from.x; x <= to.x; ++x) {
        const Vec2 way = Vec2(x, y) + 0.5f - pixels[0];
        const float v = cross(way, b) / size, w = cross(a, way) / size;
        if (v < -beyond_v || w < -beyond_w || v + w > 1 + beyond_both) continue;
        const Vec3 parts(1 - v - w, v, w);
        Vec3 place(0), up(0);
        for (size_t k = 0; k < 3; ++k) {
          place += corners[k]->position * parts[static_cast<int>(k)];
          up += corners[k]->normal * parts[static_cast<int>(k)];
        }
        Spot& spot = At({x, y});
        const float height = place[chart.axis] * chart.side;
        // Like a depth buffer: the highest surface wins whatever the order of triangles, and on a
        // tie the first.
        if (height <= spot.height || glm::length(up) < 0.01f) continue;
        spot.is_seen = true;
        spot.place = place;
        spot.up = glm::normalize(up);
        spot.height = height;
      }
  }

  static void LightSpot(Spot& spot, int seed, const Scenery& scenery, size_t moods) {
    // Comes before the early return, as Fill takes the number of moods from unseen spots too.
    spot.soft.resize(moods);
    spot.hard.resize(moods);
    spot.is_seen = spot.is_seen && !scenery.IsCovered(spot.place, spot.up);
    if (!spot.is_seen) return;
    // Each pixel turns the shared ways by its own angle. That changes bands, which would show,
    // into noise, which the blur removes.
    const Quat turn =
        engine::FromTo({0, 0, 1}, spot.up) * glm::angleAxis(Chance(seed) * 6.28f, Vec3(0, 0, 1));
    const float part = 1 / static_cast<float>(Ways().size());
    for (const Vec3 each : Ways()) {
      const Vec3 way = turn * each;
      scenery.VisitFrom(spot.place + spot.up * LIFT, way,
                        [&](size_t mood, Vec3 light) { spot.soft[mood].Add(light * part, way); });
    }
    for (size_t mood = 0; mood < moods; ++mood)
      spot.hard[mood] = scenery.FromLamps(mood, spot.place, spot.up, 6, seed);
  }

  // Calls visit(spot) for those around a pixel.
  template <class Visit>
  void VisitAround(int pixel, int reach, Visit&& visit) {
    const int x = pixel % SIDE, y = pixel / SIDE;
    for (int other_y = std::max(y - reach, 0); other_y <= std::min(y + reach, SIDE - 1); ++other_y)
      for (int other_x = std::max(x - reach, 0); other_x <= std::min(x + reach, SIDE - 1); ++other_x)
        visit(At({other_x, other_y}));
  }

  void Blur(std::vector<Lit> Spot::*lights, int reach) {
    // Results go to a second list, so that each spot averages lights that aren't blurred yet.
    std::vector<std::vector<Lit>> blurred(_spots.size());
    for (size_t i = 0; i < _spots.size(); ++i) {
      const Spot& spot = _spots[i];
      if (!spot.is_seen) continue;
      std::vector<Lit>& sum = blurred[i];
      sum.resize((spot.*lights).size());
      float count = 0;
      VisitAround(static_cast<int>(i), reach, [&](const Spot& other) {
        // Not over the edge of a chart, a step of more than 3 centimetres or a bend of more than
        // about 26 degrees, where light may change sharply. The spot itself always passes, so
        // `count` is at least 1.
        if (!other.is_seen || other.chart != spot.chart || std::abs(other.height - spot.height) > 0.03f ||
            glm::dot(other.up, spot.up) < 0.9f)
          return;
        ++count;
        for (size_t mood = 0; mood < sum.size(); ++mood) sum[mood] = sum[mood] + (other.*lights)[mood];
      });
      for (auto& light : sum) light = light * (1 / count);
    }
    for (size_t i = 0; i < _spots.size(); ++i)
      if (_spots[i].is_seen) _spots[i].*lights = std::move(blurred[i]);
  }

  // What is never seen takes the light of its neighbours, from the edges on: it would spread darkness. Those
  // in other charts come last.
  void Fill() {
    for (const bool is_own : {true, false})
      while (FillOnce(is_own)) {
      }
  }
  bool FillOnce(bool is_own) {
    std::vector<size_t> filled;
    for (size_t i = 0; i < _spots.size(); ++i) {
      Spot& spot = _spots[i];
      if (spot.is_seen) continue;
      // Hard light joins the soft here. The spot's own hard light stays 0, so Picture counts
      // nothing twice.
      std::vector<Lit> sum(spot.soft.size());
      float count = 0;
      VisitAround(static_cast<int>(i), 1, [&](const Spot& other) {
        if (!other.is_seen || (is_own && other.chart != spot.chart)) return;
        ++count;
        for (size_t mood = 0; mood < sum.size(); ++mood)
          sum[mood] = sum[mood] + other.soft[mood] + other.hard[mood];
      });
      if (count == 0) continue;
      for (size_t mood = 0; mood < sum.size(); ++mood) spot.soft[mood] = sum[mood] * (1 / count);
      filled.push_back(i);
    }
    // Marked after the pass, so that light grows by one ring of pixels at a time instead of
    // running on in the order of the loop.
    for (const size_t i : filled) _spots[i].is_seen = true;
    return !filled.empty();
  }

  std::vector<Chart> _charts;
  std::vector<Spot> _spots;
};

// ---- Probes ---------------------------------------------------------------------------------

json::array Rounded(Vec3 numbers) {
  json::array result;
  for (int i = 0; i < 3; ++i) result.emplace_back(std::round(static_cast<double>(numbers[i]) * 1000) / 1000);
  return result;
}

// At the height of figures' chests, all over the floor.
std::vector<json::array> Probes(const Scenery& scenery, size_t moods, Vec2 floor) {
  constexpr int COLUMNS = 5, ROWS = 5;
  constexpr float WAYS = 400;
  std::vector<json::array> probes(moods);
  for (int i = 0; i < COLUMNS * ROWS; ++i) {
    // Centres of cells: on a floor 10 wide they lie at -4, -2, 0, 2 and 4.
    const Vec2 part((static_cast<float>(i % COLUMNS) + 0.5f) / COLUMNS,
                    (static_cast<float>(i / COLUMNS) + 0.5f) / ROWS);
    const Vec3 place((part.x - 0.5f) * floor.x, 0.5f, (part.y - 0.5f) * floor.y);
    // Inside or right under something the light would be wrong, so there may be fewer than 25, the
    // same ones in each mood.
    if (scenery.IsCovered(place, {0, 1, 0})) continue;
    struct Sum {
      Vec3 light{0}, right{0}, up{0}, forward{0};
    };
    std::vector<Sum> sums(moods);
    for (float k = 0; k < WAYS; ++k) {
      // Ways spread evenly over a sphere: heights fall in equal steps from 0.9975 to -0.9975, and
      // each turns on by the golden angle.
      const float height = 1 - 2 * (k + 0.5f) / WAYS;
      const float angle = k * 2.39996f, across = std::sqrt(1 - height * height);
      const Vec3 way(across * std::cos(angle), height, across * std::sin(angle));
      scenery.VisitFrom(place, way, [&](size_t mood, Vec3 light) {
        light /= WAYS;
        Sum& sum = sums[mood];
        // With a sky of 1 above and darkness below, `light` becomes 0.5 and `up` 2 * 0.25 = 0.5:
        // added they make 1 for a surface that faces up, subtracted 0 for one that faces down.
        sum.light += light;
        // A surface sees half of all around it, most of it straight ahead.
        sum.right += light * way.x * 2.0f;
        sum.up += light * way.y * 2.0f;
        sum.forward += light * way.z * 2.0f;
      });
    }
    for (size_t mood = 0; mood < moods; ++mood)
      probes[mood].push_back({{"place", Rounded(place)},
                              {"light", Rounded(sums[mood].light)},
                              {"right", Rounded(sums[mood].right)},
                              {"up", Rounded(sums[mood].up)},
                              {"forward", Rounded(sums[mood].forward)}});
  }
  return probes;
}

// A probe a line.
std::string Document(const json::array& probes) {
  std::string text = "{ \"probes\": [\n";
  // By reference, since the last probe, which gets no comma, is known by its address.
  for (const json::value& probe : probes)
    text += json::serialize(probe) + (&probe == &probes.back() ? "\n" : ",\n");
  return text + "] }\n";
}

}  // namespace

std::vector<BakedMood> Bake(std::span<Node* const> nodes, std::span<const Mood> moods, Vec2 floor) {
  const Scenery scenery(nodes, moods);
  Maps maps(nodes);
  if (!maps.IsEmpty()) maps.Light(scenery, moods.size());
  const std::vector<json::array> probes = Probes(scenery, moods.size(), floor);
  std::vector<BakedMood> baked;
  for (size_t mood = 0; mood < moods.size(); ++mood) {
    // Each mood gets an entry, in the order of `moods`, even where there are no maps and it holds
    // just probes.
    baked.push_back(maps.IsEmpty() ? BakedMood() : maps.Picture(mood));
    baked.back().probes = Document(probes[mood]);
  }
  return baked;
}

}  // namespace sculptor
