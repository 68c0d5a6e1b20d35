/*
 * Plays the camera with a model of a room, drawn from where the device is. Each call of
 * FindSurfaces sends a few rays through the picture into the room's triangles and keeps the
 * nearest hit if it lies on a level top. Such points gather into glimpses by height and nearness.
 * A glimpse with enough points and area becomes one of the surfaces and keeps growing there under
 * a fixed number.
 */
#include "platform/SimulatedRoom.h"

#include "engine/assets/Resources.h"
#include "engine/core/Scene.h"
#include "engine/core/Template.h"
#include "engine/graphics/ModelRenderer.h"
#include "engine/graphics/Photo.h"
#include "engine/graphics/Renderer.h"
#include "engine/physics/TriangleTree.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace platform {

using namespace engine;

namespace {

// Where somebody stands who is about to put something on the table.
constexpr Vec3 START{0, 1.12f, 1.02f};
constexpr Vec2 START_ANGLES{28, 180};
constexpr Bounds REACH{{0, 1.2f, 0}, {2.3f, 1.05f, 2.2f}};

constexpr int LOOKS_A_FRAME = 2;
constexpr float FARTHEST = 4;  // metres, for surfaces
constexpr float SAME_HEIGHT = 0.025f;
constexpr float SAME_SURFACE = 0.5f;  // metres from its edge
// The first point isn't counted, so a surface needs at least fifteen.
constexpr int SIGHTINGS_TO_COUNT = 14;
constexpr float SMALLEST = 0.04f;  // square metres

float Cross(Vec2 from, Vec2 a, Vec2 b) {
  // Twice the area of the triangle, positive when the turn from a to b is to the left: (0,0),
  // (1,0), (0,1) give 1.
  return (a.x - from.x) * (b.y - from.y) - (a.y - from.y) * (b.x - from.x);
}

// The corners that have all others between them.
std::vector<Vec2> Outline(std::vector<Vec2> points) {
  // By x, then y: the walk there finds one side of the outline, the walk back the other.
  std::ranges::sort(points, [](Vec2 a, Vec2 b) { return std::tie(a.x, a.y) < std::tie(b.x, b.y); });
  std::vector<Vec2> outline;
  const auto wrap = [&outline](auto&& side) {
    const size_t start = outline.size();
    for (const Vec2 point : side) {
      // Drops the last corner unless the way turns left there. Zero counts as no turn, so of
      // (0,0), (1,0), (2,0) the middle one goes, and so do most duplicates. The start keeps the
      // second side from eating into the first.
      while (outline.size() >= start + 2 && Cross(outline[outline.size() - 2], outline.back(), point) <= 0)
        outline.pop_back();
      outline.push_back(point);
    }
    if (!outline.empty()) outline.pop_back();  // the other side begins there
  };
  wrap(points);
  std::ranges::reverse(points);
  wrap(points);
  return outline;
}

float Area(const std::vector<Vec2>& outline) {
  float area = 0;
  // A fan of triangles from the first corner, positive as the outline runs to the left. Fewer than
  // three corners give 0.
  for (size_t i = 2; i < outline.size(); ++i) area += Cross(outline[0], outline[i - 1], outline[i]) / 2;
  return area;
}

float Distance(const std::vector<Vec2>& outline, Vec2 point) {
  // Measured to the box around the outline, so a point in the box but outside the outline has
  // distance 0. The outline must not be empty.
  Vec2 min = outline.front(), max = min;
  for (const Vec2 corner : outline) min = glm::min(min, corner), max = glm::max(max, corner);
  return glm::distance(glm::clamp(point, min, max), point);
}

// Spread evenly, in any order: the digits of the number behind the point.
float Spread(unsigned number, unsigned base) {
  // 6 is 110 in base 2; mirrored behind the point that is 0.011, or 0.375. The result stays below
  // 1.
  float result = 0, share = 1;
  for (; number > 0; number /= base) {
    share /= static_cast<float>(base);
    result += share * static_cast<float>(number % base);
  }
  return result;
}

}  // namespace

SimulatedRoom::SimulatedRoom() : CameraDevice(START, START_ANGLES, REACH) {
  const auto model = Resources::Load<Template>("AR/Room/Room");
  // Without the model there is no eye and nothing solid: no picture and no surfaces, but no
  // failure either.
  if (!model) return;
  _room = model->Instantiate();
  Scenes::MakePersistent(*_room);  // a scene that is still loading isn't the active one yet
  _eye = _room->GetBelow<Camera>(true);
  for (const MeshRenderer* part : _room->GetAllBelow<MeshRenderer>())
    if (part->_mesh) _solids.push_back({part->Owner(), TriangleTree::Make(*part->_mesh)});
}

SimulatedRoom::~SimulatedRoom() {
  if (_room) _room->Destroy();
}

// Coarse while the device moves, as that has to be quick, and fine once it rests.
std::shared_ptr<Texture> SimulatedRoom::Picture() {
  constexpr int RESTS = 5;  // frames
  if (!_eye || !Renderer::IsRunning()) return nullptr;
  const Shown now{Position(), Rotation(), Renderer::ScreenSize()};
  // A new screen size counts as a move, and so does the first call. The coarse picture is drawn at
  // 0 and kept up to 4, the fine one is drawn at 5 and kept from then on.
  _still_frames = _shown == now ? _still_frames + 1 : 0;
  _shown = now;
  _eye->_field_of_view = FieldOfView();
  _eye->Owner().SetLocalPosition(now.position);
  _eye->Owner().SetLocalRotation(now.rotation);
  if (_still_frames == 0) {
    Renderer::Draw(*_eye, &_coarse.Prepare(now.size / 2.0f));
    return _coarse.texture;
  }
  if (_still_frames == RESTS) DrawSmoothly(*_eye, _fine.Prepare(now.size));
  return (_still_frames < RESTS ? _coarse : _fine).texture;
}

RenderTarget& SimulatedRoom::Drawn::Prepare(Vec2 size) {
  // At least one pixel, also for a window without any size.
  const int width = std::max(1, static_cast<int>(size.x)), height = std::max(1, static_cast<int>(size.y));
  if (!target || target->Width() != width || target->Height() != height) {
    target = std::make_shared<RenderTarget>(width, height);
    // Belongs to this target, so both are renewed together.
    texture = Texture::Of(target);
  }
  return *target;
}

// ---- Surfaces ---------------------------------------------------------------------------------

void SimulatedRoom::FindSurfaces() {
  constexpr float MIDDLE = 0.8f;  // the part of the picture in which things are recognised
  for (int i = 0; i < LOOKS_A_FRAME; ++i) {
    ++_looks;
    // Bases without a common factor keep the points from falling into lines. Look 1 gives (1/2,
    // 1/3), which is (0, -0.13) from the middle.
    Look((Vec2(Spread(_looks, 2), Spread(_looks, 3)) - 0.5f) * MIDDLE);
  }
}

void SimulatedRoom::ForgetSurfaces() {
  CameraDevice::ForgetSurfaces();
  // Their numbers are places among the surfaces and mean nothing once those are gone.
  _glimpses.clear();
}

// From the middle of the picture, in its heights and widths.
void SimulatedRoom::Look(Vec2 at) {
  const Vec2 size = Renderer::ScreenSize();
  // Half the picture's height at distance 1. As the place runs from -0.5 to 0.5, it is doubled
  // first; the width is stretched by the screen's shape.
  const float half = std::tan(glm::radians(FieldOfView()) / 2);
  const Vec3 way = Rotation() * Normalized(Vec3(at.x * 2 * half * size.x / size.y, at.y * 2 * half, 1));
  const Vec3 to = Position() + way * FARTHEST;
  float nearest = std::numeric_limits<float>::max();
  bool is_level = false;
  for (const Solid& solid : _solids) {
    if (!solid.object || !solid.triangles) continue;
    // The ray goes into the solid's own space, so its triangles needn't be moved. The part of the
    // way to a hit is the same in both spaces, which makes hits on different solids comparable.
    const Vec3 from = solid.object->ToLocal(Position()), end = solid.object->ToLocal(to);
    solid.triangles->VisitNear(from, end, [&](const std::array<Vec3, 3>& corners) {
      const Vec3 up = glm::cross(corners[1] - corners[0], corners[2] - corners[0]);
      const float steepness = glm::dot(end - from, up);
      // The ray runs along the triangle, or the triangle has no area: dividing would fail.
      if (steepness == 0) return;
      const float part = glm::dot(corners[0] - from, up) / steepness;
      if (part < 0 || part > 1 || part * FARTHEST >= nearest) return;
      const Vec3 met = from + (end - from) * part;
      // Inside only if the hit lies on the inner side of each edge.
      for (size_t i = 0; i < 3; ++i)
        if (glm::dot(glm::cross(corners[(i + 1) % 3] - corners[i], met - corners[i]), up) < 0) return;
      nearest = part * FARTHEST;
      // Within about 8 degrees of level. Set along with the distance, so it tells of the nearest
      // hit and not of one behind it.
      is_level = std::abs(Normalized(solid.object->DirectionToWorld(Normalized(up))).y) > 0.99f;
    });
  }
  // Only from above: ceilings and the undersides of tables are level too. Without a hit it's still
  // false, and the huge distance isn't used.
  if (is_level && way.y < 0) Add(Position() + way * nearest);
}

void SimulatedRoom::Add(Vec3 place) {
  const Vec2 point(place.x, place.z);
  // The height stays that of the first point, so a surface can't creep up or down with later ones.
  auto glimpse = std::ranges::find_if(_glimpses, [&](const Glimpse& known) {
    return std::abs(known.surface.height - place.y) < SAME_HEIGHT &&
           Distance(known.surface.outline, point) < SAME_SURFACE;
  });
  if (glimpse == _glimpses.end()) {
    _glimpses.push_back({{place.y, {point}}});
    return;
  }
  FoundSurface& surface = glimpse->surface;
  surface.outline.push_back(point);
  // There are at least two points here. A single one would come back as an empty outline, which
  // Distance can't take.
  surface.outline = Outline(std::move(surface.outline));
  ++glimpse->sightings;
  if (glimpse->number >= 0) {
    // Replaced in place, so a surface keeps its number while it grows.
    _surfaces[static_cast<size_t>(glimpse->number)] = surface;
  } else if (glimpse->sightings >= SIGHTINGS_TO_COUNT && Area(surface.outline) >= SMALLEST) {
    glimpse->number = static_cast<int>(_surfaces.size());
    _surfaces.push_back(surface);
  }
}

}  // namespace platform
