/*
 * Keeps a graphic's triangles from frame to frame and rebuilds them when something was marked as
 * changed or the scale is too far from the one they were built for. UpToDateMesh decides this,
 * calls the derived BuildMesh and then adds the tint, the inside coordinates and the bounding box.
 * WayToPixels measures against the scale of that mesh, so it belongs after UpToDateMesh.
 */
#include "engine/ui/Graphic.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/UiDrawing.h"

namespace engine {

ENGINE_COMPONENT_BASE(Graphic)

static Pixel Tinted(Pixel pixel, Color tint) {
  const auto part = [](uint8_t byte) { return static_cast<float>(byte) / 255; };
  return ToPixel(
      {part(pixel.r) * tint.r, part(pixel.g) * tint.g, part(pixel.b) * tint.b, part(pixel.a) * tint.a});
}

void FlatMesh::AddQuad(const Box2& box, const Box2& uv, Pixel color) {
  const size_t first = vertices.size();
  // Indices have 16 bits, so the last vertex can be 65535: a quad that starts at 65532 still fits.
  if (first + 4 > LARGEST) return;
  for (const Vec2 corner : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)})
    vertices.push_back({Vec3(box.x + corner.x * box.width, box.y + corner.y * box.height, 0),
                        Vec2(uv.x + corner.x * uv.width, uv.y + corner.y * uv.height), color});
  for (const size_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(static_cast<uint16_t>(first + corner));
}

void Graphic::SetColor(Color color) {
  if (_color == color) return;
  _color = color;
  MarkChanged();
}

Material& Graphic::OwnMaterial() {
  // After SetMaterial the two differ, and the next call copies the newly given material.
  if (!_own_material || _own_material != _material) {
    const Material& shared = _material ? *_material : UiDrawing::UsualMaterial();
    _own_material = _material = shared.Copy(shared.Name());
  }
  return *_material;
}

bool Graphic::IsHit(Vec2 local_point) const {
  return Owner().Rect().Box().Contains(local_point);
}

bool Graphic::IsGrowing() const {
  constexpr int64_t REST = 8;  // frames
  return Time::Frame() - _scaled_in < REST;
}

const FlatMesh& Graphic::UpToDateMesh(float pixels_per_unit) {
  // This comes before IsGrowing is asked, so a new scale widens the margin in the same frame.
  if (std::exchange(_seen_scale, pixels_per_unit) != pixels_per_unit) _scaled_in = Time::Frame();
  // While something grows slowly its mesh lasts for a while, and with it what effects have done to letters.
  const float most = IsGrowing() ? 1.25f : 1.001f;
  // A mesh built for 2 lasts between 1.6 and 2.5 while growing, but only from about 1.998 to 2.002
  // at rest.
  const bool fits = pixels_per_unit < _mesh_scale * most && pixels_per_unit > _mesh_scale / most;
  if (!_changed && fits) return _mesh;
  _changed = false;
  if (!fits) _mesh_scale = pixels_per_unit;
  _mesh.vertices.clear();
  _mesh.indices.clear();
  if (!Guard(Type().name.c_str(), [&] { BuildMesh(_mesh, _mesh_scale); })) _mesh = {};

  const Box2 box = Owner().Rect().Box();
  const Vec2 corner(box.x, box.y);
  const Vec2 size(std::max(box.width, 0.001f), std::max(box.height, 0.001f));
  Vec2 min(0), max(0);
  for (FlatVertex& vertex : _mesh.vertices) {
    vertex.color = Tinted(vertex.color, _tint);
    const Vec2 point(vertex.position);
    vertex.inside = (point - corner) / size;
    // The first vertex starts the box; starting from 0 would draw the pivot into it.
    const bool is_first = &vertex == _mesh.vertices.data();
    min = is_first ? point : glm::min(min, point);
    max = is_first ? point : glm::max(max, point);
  }
  _mesh_box = {min.x, min.y, max.x - min.x, max.y - min.y};
  return _mesh;
}

Vec2 Graphic::WayToPixels(const Mat4& to_pixels, float pixels_per_unit) {
  const std::optional<Vec2> point = SharpPoint();
  const bool is_upright = to_pixels[0][1] == 0 && to_pixels[1][0] == 0 && to_pixels[0][3] == 0 &&
                          to_pixels[1][3] == 0 && to_pixels[3][3] == 1;
  if (!point || !is_upright || std::abs(pixels_per_unit / _mesh_scale - 1) > 0.001f) return Vec2(0);
  const Vec2 at(to_pixels * Vec4(*point, 0, 1));
  // Compared once a frame: a second call would find the same point and take a moving graphic for a
  // still one.
  if (_seen_in != Time::Frame()) {
    _is_still = at == _seen_at;
    _seen_at = at;
    _seen_in = Time::Frame();
  }
  // Divided by the scale to get units: at pixel 10.3 with scale 2 the way is -0.15.
  return _is_still ? (glm::round(at) - at) / Vec2(to_pixels[0][0], to_pixels[1][1]) : Vec2(0);
}

}  // namespace engine
