// Pictures that are no textures of models: stickers, icons, banners.
#pragma once

#include "content/sculptor/Canvas.h"
#include "content/sculptor/Studio.h"

#include <string>
#include <vector>

namespace sculptor {

// Areas around (0, 0), about as wide and high as 1.
Area StarArea(int points = 5, float inner = 0.55f);
Area HeartArea();
Area MoonArea();
Area GearArea();
Area BoltArea();
// A cushion of that outline, with round edges.
Shape Cushion(const Area& outline, float depth = 0.22f, float cell = 0.016f);

class Easel {
 public:
  explicit Easel(std::filesystem::path world) : _world(std::move(world)) {}
  Studio& GetStudio() { return _studio; }
  const std::filesystem::path& World() const { return _world; }

  engine::SceneObject& Put(const std::string& package);  // a model of the world
  engine::SceneObject& Put(const Shape& shape);
  // A shape on a transparent ground, seen from the front, that fills the picture.
  std::shared_ptr<Texture> Take(const Shape& shape, int size, Vec3 degrees = Vec3(0));
  // The only picture of its bundle.
  void Save(const std::string& bundle, const Texture& picture) {
    Save(bundle, bundle.substr(bundle.rfind('/') + 1), picture);
  }
  void Save(const std::string& bundle, const std::string& name, const Texture& picture);

 private:
  std::filesystem::path _world;
  Studio _studio;
  int _shapes = 0;
};

// Words with a white border, as on a poster.
std::shared_ptr<Texture> Lettering(Easel& easel, const std::string& text, Color color, int width, int height);
// With a white border and a soft shadow.
std::shared_ptr<Texture> Sticker(const Texture& picture);

void PaintStamps(Easel& easel);
void PaintIcons(Easel& easel);
void PaintBanners(Easel& easel);
// Pictures and letters of the login bonuses, for the app's own assets.
void PaintLoginBonuses(Easel& easel, const std::filesystem::path& assets);
// What the local server's notices show, under the names of their pages, and the photos in the posts that it
// hands out.
void PaintNews(Easel& easel, const std::filesystem::path& folder);
void TakeSnapshots(Easel& easel, const std::filesystem::path& folder);

// What the people whom the local server plays have posted, and their icons: "People.json" tells of them.
void TakeAlbum(Easel& easel, const std::filesystem::path& people, const std::filesystem::path& folder);

void MakeSounds(const std::filesystem::path& world);

}  // namespace sculptor
