// Makes the models of the sample world.
//
//   sculptor WORLD [NAME...]                     writes them below WORLD/bundles
//   sculptor --pictures FOLDER WORLD [NAME...]   also takes pictures of them
//   sculptor --covers ASSETS WORLD               paints the app's own pictures with them
#include "content/sculptor/Cover.h"
#include "content/sculptor/Easel.h"
#include "content/sculptor/Studio.h"
#include "content/sculptor/World.h"

#include <algorithm>
#include <cmath>
#include <iostream>
#include <optional>
#include <set>

namespace {

using sculptor::Studio;

void TakePictures(Studio& studio, const std::filesystem::path& package, const std::string& name,
                  const std::filesystem::path& folder) {
  engine::SceneObject& object = studio.Load(sculptor::ModelFolder(package), name);
  if (const auto moods = object.Find("LightList")) {
    studio.Frame(840, 640);
    // With figures, to see the size of things and the light around them.
    const std::filesystem::path figure = package.parent_path() / "Mano_tan";
    std::vector<engine::SceneObject*> guests;
    if (std::filesystem::exists(sculptor::ModelFolder(figure)))
      for (const float side : {0.0f, -1.1f, 1.1f}) {
        guests.push_back(&studio.Load(sculptor::ModelFolder(figure), "Mano_tan"));
        guests.back()->SetPosition({side, 0, -std::abs(side) / 2});
      }
    for (int mood = 0; mood < moods->ChildCount(); ++mood) {
      studio.Light(object, mood);
      studio.Shoot(object, -25, 16);
    }
    studio.Light(object, 0);
    studio.Shoot(object, 20, 9, 2.2f);
    studio.SaveSheet(folder / (name + ".png"), 2);
    for (engine::SceneObject* guest : guests) guest->Destroy();
    object.Destroy();
    studio.Frame(420, 560);
    return;
  }
  studio.Light(object);
  for (const float angle : {0.0f, 35.0f, 90.0f, 180.0f}) studio.Shoot(object, angle);
  for (const float angle : {-20.0f, 55.0f}) studio.Shoot(object, angle, 8, 2.4f);
  studio.SaveSheet(folder / (name + ".png"), 3);

  std::set<std::filesystem::path> poses;
  if (std::filesystem::exists(package / "pose"))
    for (const auto& entry : std::filesystem::directory_iterator(package / "pose"))
      if (entry.path().extension() == ".json") poses.insert(entry.path());
  for (const std::filesystem::path& pose : poses) {
    studio.Pose(object, pose);
    studio.Shoot(object, 25);
  }
  if (!poses.empty()) studio.SaveSheet(folder / (name + "_poses.png"), 3);
  object.Destroy();
}

}  // namespace

int main(int count, char** arguments) try {
  std::vector<std::string> words(arguments + 1, arguments + count);
  if (words.size() == 3 && words[0] == "--covers") {
    sculptor::PaintCovers(words[2], words[1]);
    return 0;
  }
  if (words.size() >= 2 && words[0] == "--art") {
    const auto is_wanted = [&](const char* kind) {
      return words.size() == 2 || std::find(words.begin() + 2, words.end(), kind) != words.end();
    };
    if (is_wanted("sounds")) sculptor::MakeSounds(words[1]);
    sculptor::Easel easel(words[1]);
    if (is_wanted("stamps")) sculptor::PaintStamps(easel);
    if (is_wanted("icons")) sculptor::PaintIcons(easel);
    if (is_wanted("banners")) sculptor::PaintBanners(easel);
    return 0;
  }
  std::optional<std::filesystem::path> pictures;
  if (words.size() > 1 && words[0] == "--pictures") {
    pictures = words[1];
    words.erase(words.begin(), words.begin() + 2);
  }
  if (words.empty()) {
    std::cerr << "usage: sculptor [--pictures FOLDER] WORLD [NAME...]\n";
    return 2;
  }
  std::optional<Studio> studio;
  if (pictures) studio.emplace();
  for (const auto& [name, make] : sculptor::Makers()) {
    if (words.size() > 1 && std::find(words.begin() + 1, words.end(), name) == words.end()) continue;
    const std::filesystem::path package = sculptor::PackageFolder(words[0], name);
    make(package);
    if (studio) TakePictures(*studio, package, package.filename(), *pictures);
    std::cout << name << "\n";
  }
  return 0;
} catch (const std::exception& error) {
  std::cerr << "sculptor: " << error.what() << "\n";
  return 1;
}
