// Batching: the corners of models as they stand in the world, all in one buffer on the GPU. What looks the
// same goes into one draw call, and what stands still is bent (skinned) and sent there once.
#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace engine {

class Mesh;

// One model's share. It belongs to the model's renderer and gives its room back with it.
class PlacedModel {
 public:
  PlacedModel() = default;
  ~PlacedModel() { Free(); }
  PlacedModel(const PlacedModel&) = delete;
  PlacedModel& operator=(const PlacedModel&) = delete;

  // Brings it up to date; cheap while nothing has changed. Corners move when something is drawn next. One
  // matrix puts the whole mesh into the world, several are those of its bones.
  void Update(const std::shared_ptr<const Mesh>& mesh, std::span<const Mat4> matrices);
  // Another number after each change, never one that another model had.
  uint64_t Version() const { return _version; }

 private:
  friend class PlacedDrawing;
  // Where its corners are now.
  struct Corner {
    Vec3 position;
    Vec3 normal;
  };
  std::vector<Corner> Corners() const;
  static void PlaceChanged();
  void Free();

  std::shared_ptr<const Mesh> _mesh;
  std::vector<Mat4> _matrices;
  float _scale = 1;  // from the mesh to the world
  uint64_t _version = 0;
  uint32_t _first = 0;  // its place in the buffer
  uint32_t _room = 0;
  int _buffer = 0;  // the one that it stands in; each start of the renderer makes another
};

// Draws placed models: gather the triangles of all draws first, then draw them piece by piece.
class PlacedDrawing {
 public:
  // Each takes over the memory of one before: fresh pages for as many numbers cost more than filling them.
  PlacedDrawing();
  ~PlacedDrawing();
  PlacedDrawing(const PlacedDrawing&) = delete;
  PlacedDrawing& operator=(const PlacedDrawing&) = delete;

  // Its triangles, or coarser ones that lie off the model by `tolerance` in the world at most.
  void Add(const PlacedModel& model, int submesh, float tolerance = 0);
  size_t Size() const { return _indices.size(); }
  // Everything from one size to another, with the material in use.
  void Draw(size_t first, size_t end);

 private:
  std::vector<uint32_t> _indices;
  bool _is_sent = false;
};

}  // namespace engine
