// Makes the models of the sample world.
//
//   sculptor WORLD [NAME...]                     writes them below WORLD/bundles
//   sculptor --pictures FOLDER WORLD [NAME...]   also takes pictures of them
//   sculptor --covers ASSETS WORLD               paints the app's own pictures with them
//   sculptor --guide ASSETS WORLD                paints the tutorial's guide
//   sculptor --posts FOLDER WORLD                takes the photos of the server's posts and notices
//   sculptor --album FOLDER WORLD                takes those of the people whom the server plays
//   sculptor --galleries FOLDER WORLD [PICTURES]  furnishes their exhibition rooms
//   sculptor --room ASSETS                       makes the room that the app's camera sees
//   sculptor --lotra ASSETS                      makes the stage on which draws are shown
//   sculptor --example content/example           makes the example for who makes models
#include "content/sculptor/Cover.h"
#include "content/sculptor/Easel.h"
#include "content/sculptor/Galleries.h"
#include "content/sculptor/LivingRoom.h"
#include "content/sculptor/LotraStage.h"
#include "content/sculptor/Studio.h"
#include "content/sculptor/World.h"
#include "src/figure/ZRChangeParts.h"
#include "src/figure/ZRParts.h"
#include "src/figure/ZRTransformParts.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <iostream>
#include <optional>
#include <set>
#include <sstream>

namespace {

using sculptor::Studio;
namespace json = boost::json;

std::vector<std::filesystem::path> DocumentsIn(const std::filesystem::path& folder) {
  std::set<std::filesystem::path> documents;
  if (std::filesystem::exists(folder))
    for (const auto& entry : std::filesystem::directory_iterator(folder))
      if (entry.path().extension() == ".json") documents.insert(entry.path());
  return {documents.begin(), documents.end()};
}

json::value ReadDocument(const std::filesystem::path& path) {
  std::ostringstream text;
  text << std::ifstream(path).rdbuf();
  return engine::ParseJson(text.str());
}

// The pose once for each part that can be put on, at each of its places, each swapped one and each
// arrangement.
std::vector<json::value> WithEachPart(const engine::SceneObject& figure, const json::value& pose) {
  std::vector<json::value> result;
  const auto list = [](json::value& in, const char* key) -> json::array& { return in.at(key).as_array(); };
  for (const auto* part : figure.GetAllBelow<tovrik::ZRParts>(true))
    for (const auto& point : part->_can_zr_parts_joint_point_list) {
      json::value& next = result.emplace_back(pose);
      for (json::value& joint : list(next, "zr_parts_joint_list"))
        if (joint.at("parts_name").as_string() == part->Owner().Name()) {
          joint.at("joint_type") = "PARENT_CONSTRAINT";
          joint.at("parent_component_model") = {
              {"parent_obj_path", point->Owner().Path().substr(figure.Path().size())},
              {"offset_pos", {{"x", 0}, {"y", 0}, {"z", 0}}},
              {"offset_rot", {{"x", 0}, {"y", 0}, {"z", 0}, {"w", 1}}}};
        }
    }
  for (const auto* shown : figure.GetAllBelow<tovrik::ZRChangeParts>(true)) {
    json::value& next = result.emplace_back(pose);
    for (json::value& part : list(next, "zr_change_parts_list"))
      if (part.at("group_name").as_string() == shown->_group_name)
        part.at("is_active") = part.at("name").as_string() == shown->Owner().Name();
  }
  for (const auto* used : figure.GetAllBelow<tovrik::ZRTransformParts>(true)) {
    json::value& next = result.emplace_back(pose);
    for (json::value& group : list(next, "zr_transform_parts_sp_model_list"))
      if (group.at("group_name").as_string() == used->_group_name)
        group.at("active_obj_name") = used->Owner().Name();
  }
  return result;
}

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

  // From all sides, to see what goes through each other.
  const auto shoot_around = [&] {
    for (const float angle : {25.0f, 115.0f, 205.0f, 295.0f}) studio.Shoot(object, angle, 8, 1.3f);
  };
  const std::vector<std::filesystem::path> poses = DocumentsIn(package / "pose");
  for (const std::filesystem::path& pose : poses) {
    studio.Pose(object, pose);
    shoot_around();
  }
  if (!poses.empty()) {
    studio.SaveSheet(folder / (name + "_poses.png"), 4);
    const json::value first = ReadDocument(poses.front());
    for (const json::value& pose : WithEachPart(object, first)) {
      studio.Pose(object, pose);
      shoot_around();
    }
    for (const std::filesystem::path& pose : DocumentsIn(package / "posefunnel")) {
      studio.Pose(object, first);
      studio.Pose(object, pose);
      shoot_around();
    }
    if (object.Find("Ex_PartsGroups")) studio.SaveSheet(folder / (name + "_parts.png"), 4);
  }
  object.Destroy();
}

}  // namespace

int main(int count, char** arguments) try {
  std::vector<std::string> words(arguments + 1, arguments + count);
  if (words.size() == 3 && words[0] == "--covers") {
    sculptor::PaintCovers(words[2], words[1]);
    sculptor::Easel easel(words[2]);
    sculptor::PaintLoginBonuses(easel, words[1]);
    return 0;
  }
  if (words.size() == 3 && words[0] == "--guide") {
    sculptor::PaintGuide(words[2], words[1]);
    return 0;
  }
  if (words.size() == 3 && words[0] == "--posts") {
    sculptor::Easel easel(words[2]);
    sculptor::PaintNews(easel, words[1]);
    sculptor::TakeSnapshots(easel, words[1]);
    return 0;
  }
  if (words.size() == 3 && words[0] == "--album") {
    sculptor::Easel easel(words[2]);
    sculptor::TakeAlbum(easel, std::filesystem::path(words[1]) / "People.json", words[1]);
    return 0;
  }
  if (words.size() >= 3 && words[0] == "--galleries") {
    sculptor::Easel easel(words[2]);
    sculptor::FurnishRooms(easel, std::filesystem::path(words[1]) / "People.json", words[1],
                           words.size() > 3 ? words[3] : "");
    return 0;
  }
  if (words.size() == 2 && words[0] == "--room") {
    sculptor::MakeLivingRoom(words[1]);
    return 0;
  }
  if (words.size() == 2 && words[0] == "--lotra") {
    sculptor::MakeLotraStage(words[1]);
    return 0;
  }
  if (words.size() == 2 && words[0] == "--example") {
    sculptor::MakeExample(words[1]);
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
    if (is_wanted("rooms")) sculptor::PaintRooms(easel);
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
