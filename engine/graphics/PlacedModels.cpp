/*
 * Keeps the world-space corners of placed models in one growing GPU buffer and draws chosen
 * triangles from it. Update gives a model a range of the buffer, sends what doesn't move and notes
 * the model as changed. PlacedDrawing::Add collects indices shifted to that range, and the next
 * Draw first computes and sends the corners of changed models, then draws a piece of the indices.
 * A number that rises with each new buffer tells models whether their range still means anything.
 * GPU calls stay on the calling thread; workers do nothing but the arithmetic.
 */
#include "engine/graphics/PlacedModels.h"

#include "engine/base/Workers.h"
#include "engine/graphics/Gpu.h"
#include "engine/graphics/Mesh.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cstddef>
#include <map>
#include <set>

namespace engine {

namespace {

// What stays as it is when a model moves.
struct Surface {
  Vec2 uv;
  Vec2 second_uv;
  Pixel color;
};

constexpr size_t CORNER = 2 * sizeof(Vec3);  // position and normal

// `corners` and `surfaces` run in parallel: the same vertex number finds a corner's place in one
// and its looks in the other. `free` holds the gaps, counted in vertices; two that touch are
// joined at once.
struct Buffer {
  GpuObject corners, surfaces, indices, layout;
  int number = 0;
  uint32_t size = 0;
  std::map<uint32_t, uint32_t> free;  // length by start

  void Prepare();
  uint32_t Take(uint32_t length);
  void GiveBack(uint32_t first, uint32_t length);

 private:
  void Grow(uint32_t least);
};

Buffer& The() {
  // Never destroyed, so a model that goes at the program's end can still give its room back.
  static auto& buffer = *new Buffer;
  return buffer;
}

// With the renderer the GPU's copy goes: all models must be placed anew.
void Buffer::Prepare() {
  if (corners) return;
  // Models remember this number. The first buffer gets 1, so a new model, with 0, never seems to
  // be in it.
  ++number;
  size = 0;
  free.clear();
  layout = GpuObject(GpuObject::Kind::VertexArray);
  indices = GpuObject(GpuObject::Kind::Buffer);
  Grow(1 << 15);
}

// Copies on the GPU from the former buffer, which has to live until this returns; the caller's
// assignment then replaces it.
GpuObject Enlarged(const GpuObject& former, size_t former_bytes, size_t bytes) {
  GpuObject buffer(GpuObject::Kind::Buffer);
  glBindBuffer(GL_COPY_WRITE_BUFFER, buffer.Name());
  glBufferData(GL_COPY_WRITE_BUFFER, static_cast<GLsizeiptr>(bytes), nullptr, GL_DYNAMIC_DRAW);
  if (former_bytes > 0) {
    glBindBuffer(GL_COPY_READ_BUFFER, former.Name());
    glCopyBufferSubData(GL_COPY_READ_BUFFER, GL_COPY_WRITE_BUFFER, 0, 0,
                        static_cast<GLsizeiptr>(former_bytes));
  }
  return buffer;
}

void SetAttribute(Gpu::Attribute attribute, int count, GLenum type, size_t stride, size_t offset) {
  glEnableVertexAttribArray(attribute);
  // Anything but floats is normalized: a colour byte of 255 reaches the shader as 1.
  glVertexAttribPointer(attribute, count, type, type != GL_FLOAT, static_cast<GLsizei>(stride),
                        reinterpret_cast<const void*>(offset));
}

void Buffer::Grow(uint32_t least) {
  // The new part alone must hold `least`, since the gaps before it may all be too short. From
  // 32768 with 40000 wanted, 65536 adds just 32768, so it doubles again to 131072.
  const uint32_t former = size;
  while (size - former < least) size = std::max(size * 2, uint32_t{1} << 15);
  corners = Enlarged(corners, former * CORNER, size * CORNER);
  surfaces = Enlarged(surfaces, former * sizeof(Surface), size * sizeof(Surface));
  GiveBack(former, size - former);

  // The vertex array remembers which buffers its attributes read from, so after a change of
  // buffers they are all set again.
  Gpu::BindVertexArray(layout.Name());
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices.Name());
  glBindBuffer(GL_ARRAY_BUFFER, corners.Name());
  SetAttribute(Gpu::POSITION, 3, GL_FLOAT, CORNER, 0);
  SetAttribute(Gpu::NORMAL, 3, GL_FLOAT, CORNER, sizeof(Vec3));
  glBindBuffer(GL_ARRAY_BUFFER, surfaces.Name());
  SetAttribute(Gpu::UV, 2, GL_FLOAT, sizeof(Surface), offsetof(Surface, uv));
  SetAttribute(Gpu::INSIDE, 2, GL_FLOAT, sizeof(Surface), offsetof(Surface, second_uv));
  SetAttribute(Gpu::COLOR, 4, GL_UNSIGNED_BYTE, sizeof(Surface), offsetof(Surface, color));
}

// Takes the first gap that is long enough. Growing always adds one, so it calls itself once at
// most.
uint32_t Buffer::Take(uint32_t length) {
  auto room = std::find_if(free.begin(), free.end(), [&](const auto& each) { return each.second >= length; });
  if (room == free.end()) {
    Grow(length);
    return Take(length);
  }
  const auto [first, found] = *room;
  free.erase(room);
  // From a gap of 50 at 100, a request for 20 gets 100 and leaves 30 at 120.
  if (found > length) free.emplace(first + length, found - length);
  return first;
}

void Buffer::GiveBack(uint32_t first, uint32_t length) {
  auto place = free.emplace(first, length).first;
  const auto join = [this](auto left) {
    const auto right = std::next(left);
    if (right == free.end() || left->first + left->second != right->first) return;
    left->second += right->second;
    free.erase(right);
  };
  // The right neighbour comes first, because joining with the left one erases `place`. With gaps
  // 0+10 and 30+10, giving back 10+20 makes 10+30 and then 0+40.
  join(place);
  if (place != free.begin()) join(std::prev(place));
}

void Send(const GpuObject& buffer, size_t offset, size_t length, const void* data) {
  // This target belongs to no vertex array, so sending leaves the layouts as they are.
  glBindBuffer(GL_COPY_WRITE_BUFFER, buffer.Name());
  glBufferSubData(GL_COPY_WRITE_BUFFER, static_cast<GLintptr>(offset), static_cast<GLsizeiptr>(length), data);
}

// For directions that stand upright on surfaces, also where the place stretches or mirrors.
glm::mat3 TurnOf(const Mat4& place) {
  const Vec3 x(place[0]), y(place[1]), z(place[2]);
  const Vec3 across = glm::cross(y, z);
  // The cross products are the inverse transpose times the determinant, whose sign is taken out
  // again. A stretch by 2 along x gives factors 1, 2, 2: normals lean away from x. Their length is
  // put right by Corners.
  return glm::mat3(across, glm::cross(z, x), glm::cross(x, y)) * (glm::dot(x, across) < 0 ? -1.0f : 1.0f);
}

bool IsMirrored(std::span<const Mat4> matrices) {
  // The first matrix speaks for the others, and there must be one.
  return glm::determinant(glm::mat3(matrices.front())) < 0;
}

// Those that have moved since something was drawn.
std::set<PlacedModel*>& Changed() {
  static auto& changed = *new std::set<PlacedModel*>;
  return changed;
}

}  // namespace

void PlacedModel::Update(const std::shared_ptr<const Mesh>& mesh, std::span<const Mat4> matrices) {
  Buffer& buffer = The();
  buffer.Prepare();
  // A new mesh or a new buffer needs a new range; a mere move keeps the range and its surfaces.
  const bool is_here = _buffer == buffer.number && _mesh == mesh;
  if (is_here && std::ranges::equal(_matrices, matrices)) return;
  static uint64_t versions = 0;
  _version = ++versions;
  _matrices.assign(matrices.begin(), matrices.end());
  if (!is_here) {
    // Has to come before `_room`, `_buffer` and `_first` are set, as it gives back the range that
    // they still describe. It also forgets the change, which is why the model is noted at the end.
    Free();
    _mesh = mesh;
    _room = static_cast<uint32_t>(mesh->Vertices().size());
    _buffer = buffer.number;
    _first = _room > 0 ? buffer.Take(_room) : 0;
    std::vector<Surface> surfaces;
    surfaces.reserve(_room);
    for (const MeshVertex& vertex : mesh->Vertices())
      surfaces.push_back({vertex.uv, vertex.second_uv, vertex.color});
    Send(buffer.surfaces, _first * sizeof(Surface), surfaces.size() * sizeof(Surface), surfaces.data());
  }
  // The longest axis, so that an error in the mesh isn't taken for too small in the world.
  _scale = std::max(
      {glm::length(matrices.front()[0]), glm::length(matrices.front()[1]), glm::length(matrices.front()[2])});
  Changed().insert(this);
}

std::vector<PlacedModel::Corner> PlacedModel::Corners() const {
  std::vector<glm::mat3> turns;
  for (const Mat4& matrix : _matrices) turns.push_back(TurnOf(matrix));
  std::vector<Corner> corners;
  corners.reserve(_room);
  for (const MeshVertex& vertex : _mesh->Vertices()) {
    const size_t bone = _matrices.size() > 1 ? vertex.bones[0] : 0;
    const Vec4 place(vertex.position, 1);
    // One matrix or one full weight needs no blending. With several, the weights are taken as they
    // are, and should add up to 1 for the position to be right.
    if (_matrices.size() == 1 || vertex.weights.x == 1) {
      corners.push_back({Vec3(_matrices[bone] * place), Normalized(turns[bone] * vertex.normal)});
      continue;
    }
    Corner corner{Vec3(0), Vec3(0)};
    for (int i = 0; i < 4; ++i) {
      const float weight = vertex.weights[i];
      if (weight == 0) continue;
      const size_t mover = vertex.bones[static_cast<size_t>(i)];
      corner.position += Vec3(_matrices[mover] * place) * weight;
      corner.normal += turns[mover] * vertex.normal * weight;
    }
    corner.normal = Normalized(corner.normal);
    corners.push_back(corner);
  }
  return corners;
}

// All at once, so that several threads share the work.
void PlacedModel::PlaceChanged() {
  std::vector<PlacedModel*> models;
  // A model whose buffer is gone has no place to send to; it stands here again after its next
  // Update.
  std::ranges::copy_if(Changed(), std::back_inserter(models),
                       [](const PlacedModel* model) { return model->_buffer == The().number; });
  Changed().clear();
  if (models.empty()) return;
  std::vector<std::vector<Corner>> corners(models.size());
  // Each thread writes its own element and touches no GPU state, so no lock is needed.
  ShareWork(models.size(), [&](size_t i) { corners[i] = models[i]->Corners(); });
  for (size_t i = 0; i < models.size(); ++i)
    Send(The().corners, models[i]->_first * CORNER, corners[i].size() * CORNER, corners[i].data());
}

void PlacedModel::Free() {
  Changed().erase(this);
  // A range of a former buffer mustn't go into the gaps of the present one.
  if (_room > 0 && _buffer == The().number) The().GiveBack(_first, _room);
  _room = 0;
}

namespace {

std::vector<uint32_t>& SpareIndices() {
  static auto& indices = *new std::vector<uint32_t>;
  return indices;
}

}  // namespace

PlacedDrawing::PlacedDrawing() {
  // The spare memory leaves with the first drawing; a second one alive at the same time starts
  // without any.
  _indices.swap(SpareIndices());
}

PlacedDrawing::~PlacedDrawing() {
  _indices.clear();
  if (_indices.capacity() > SpareIndices().capacity()) _indices.swap(SpareIndices());
}

void PlacedDrawing::Add(const PlacedModel& model, int submesh, float tolerance) {
  const Mesh& mesh = *model._mesh;
  const std::vector<uint32_t>* indices = &mesh.Indices();
  const std::vector<Submesh>* submeshes = &mesh.Submeshes();
  for (const LevelOfDetail& level : mesh.LevelsOfDetail()) {
    // Relies on levels sorted by rising error. With scale 2 and tolerance 0.05, errors of 0.01 and
    // 0.05 become 0.02 and 0.1: the first level is taken and the search ends.
    if (level.error * model._scale > tolerance) break;
    indices = &level.indices;
    submeshes = &level.submeshes;
  }
  const Submesh range = RangeOf(submesh, *submeshes, *indices);
  const uint32_t* index = indices->data() + range.first;
  const size_t start = _indices.size();
  _indices.resize(start + range.count);
  std::transform(index, index + range.count, _indices.begin() + static_cast<ptrdiff_t>(start),
                 [first = model._first](uint32_t each) { return first + each; });
  // Else the front of its triangles would be their back.
  if (IsMirrored(model._matrices))
    for (size_t i = start; i < _indices.size(); i += 3) std::swap(_indices[i], _indices[i + 1]);
  _is_sent = false;
}

void PlacedDrawing::Draw(size_t first, size_t end) {
  PlacedModel::PlaceChanged();
  Buffer& buffer = The();
  // Bound before the upload, because the index buffer's binding is part of the vertex array. All
  // drawings share that buffer, so one has to finish its pieces before another sends its indices.
  Gpu::BindVertexArray(buffer.layout.Name());
  if (!std::exchange(_is_sent, true))
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(_indices.size() * sizeof(uint32_t)),
                 _indices.data(), GL_STREAM_DRAW);
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(end - first), GL_UNSIGNED_INT,
                 reinterpret_cast<const void*>(first * sizeof(uint32_t)));
}

}  // namespace engine
