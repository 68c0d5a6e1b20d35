// Exhibition rooms, put together from the world's models to be photographed or handed out.
#pragma once

#include "content/sculptor/Easel.h"

namespace sculptor {

// In a room whose back wall lies along z; things face forward, unless they are turned.
struct Placed {
  std::string model;
  Vec3 place{0};
  float angle = 0;
};

// In the light that its ceiling brings. Stands there as long as it lives.
class StagedRoom {
 public:
  explicit StagedRoom(Easel& easel) : _easel(easel) {}
  ~StagedRoom();
  StagedRoom(const StagedRoom&) = delete;
  StagedRoom& operator=(const StagedRoom&) = delete;

  engine::SceneObject& Put(const Placed& thing);
  // What a thing at that place would come to stand on, if it fell from there.
  float HeightBelow(Vec3 place) const;
  std::shared_ptr<Texture> Photo(Vec3 eye, Vec3 at, int width, int height, float field_of_view);

 private:
  Easel& _easel;
  std::vector<engine::Ref<engine::SceneObject>> _objects;
};

void PaintRooms(Easel& easel);

// Writes the rooms of the people whom the local server plays, as the app saves them, beside the album that
// their photos are from: "People.json" tells what stands in them. With pictures of them, if there is a
// folder.
void FurnishRooms(Easel& easel, const std::filesystem::path& people, const std::filesystem::path& folder,
                  const std::filesystem::path& pictures = {});

}  // namespace sculptor
