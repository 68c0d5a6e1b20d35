// Makes the models of the sample world, and whatever is painted or photographed with them.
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

// The set puts the paths in order, since a directory is listed in no particular one. A missing
// folder gives an empty list.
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
      // Each variant starts from a fresh copy of the pose, so it differs from it in one respect
      // only. The reference holds just until the next emplace_back, which may move the elements.
      json::value& next = result.emplace_back(pose);
      for (json::value& joint : list(next, "zr_parts_joint_list"))
        if (joint.at("parts_name").as_string() == part->Owner().Name()) {
          joint.at("joint_type") = "PARENT_CONSTRAINT";
          // The path is taken relative to the figure by cutting off the figure's own path: with
          // "Fig" and "Fig/Arm/Hand", "/Arm/Hand" is left, slash included. Zero offset and the
          // identity rotation put the part exactly on its place.
          joint.at("parent_component_model") = {
              {"parent_obj_path", point->Owner().Path().substr(figure.Path().size())},
              {"offset_pos", {{"x", 0}, {"y", 0}, {"z", 0}}},
              {"offset_rot", {{"x", 0}, {"y", 0}, {"z", 0}, {"w", 1}}}};
        }
    }
  for (const auto* shown : figure.GetAllBelow<tovrik::ZRChangeParts>(true)) {
    json::value& next = result.emplace_back(pose);
    // Within the group just the one part named like this object is active; the others are switched
    // off, or two would show at once. Other groups stay as the pose has them.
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

// Loads the finished model from disk, so the maker must have run before. An object with a
// "LightList" is treated as a room and shot once per mood; anything else is shot from several
// angles, then in its poses and with its parts.
void TakePictures(Studio& studio, const std::filesystem::path& package, const std::string& name,
                  const std::filesystem::path& folder) {
  engine::SceneObject& object = studio.Load(sculptor::ModelFolder(package), name);
  if (const auto moods = object.Find("LightList")) {
    studio.Frame(840, 640);
    // With figures, to see the size of things and the light around them.
    const std::filesystem::path figure = package.parent_path() / "Mano_tan";
    std::vector<engine::SceneObject*> guests;
    // The guests come from a model in the same folder of packages; as long as that hasn't been
    // made, the room is shown empty.
    if (std::filesystem::exists(sculptor::ModelFolder(figure)))
      for (const float side : {0.0f, -1.1f, 1.1f}) {
        guests.push_back(&studio.Load(sculptor::ModelFolder(figure), "Mano_tan"));
        guests.back()->SetPosition({side, 0, -std::abs(side) / 2});
      }
    // Each child of the list is one mood. Three moods give four pictures: one of each, then a
    // closer one in the first mood again.
    for (int mood = 0; mood < moods->ChildCount(); ++mood) {
      studio.Light(object, mood);
      studio.Shoot(object, -25, 16);
    }
    studio.Light(object, 0);
    studio.Shoot(object, 20, 9, 2.2f);
    studio.SaveSheet(folder / (name + ".png"), 2);
    // The studio is shared by all packages, so guests, room and picture size must be put back
    // before the next one.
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
    // The first pose in order of file names is the base for the variants with parts and for the
    // documents in "posefunnel".
    const json::value first = ReadDocument(poses.front());
    for (const json::value& pose : WithEachPart(object, first)) {
      studio.Pose(object, pose);
      shoot_around();
    }
    for (const std::filesystem::path& pose : DocumentsIn(package / "posefunnel")) {
      // The base pose is set again each time, so that a document is laid over it and not over what
      // the previous one left.
      studio.Pose(object, first);
      studio.Pose(object, pose);
      shoot_around();
    }
    if (object.Find("Ex_PartsGroups")) studio.SaveSheet(folder / (name + "_parts.png"), 4);
  }
  object.Destroy();
}

void MakeModels(const std::filesystem::path& world, const std::set<std::string>& names,
                const std::optional<std::filesystem::path>& pictures) {
  const auto& makers = sculptor::Makers();
  // All names are checked before anything is made, so a misspelt one stops the run without leaving
  // half of the models written.
  for (const std::string& name : names)
    if (!makers.contains(name)) throw std::runtime_error("nothing makes a " + name);
  // Made only when pictures are wanted, and once for all packages.
  std::optional<Studio> studio;
  if (pictures) studio.emplace();
  for (const auto& [name, make] : makers) {
    // No names means every maker. They run in the order of the map, not in that of the command
    // line.
    if (!names.empty() && !names.contains(name)) continue;
    const std::filesystem::path package = sculptor::PackageFolder(world, name);
    make(package);
    // Pictures are named after the last part of the path: "GalleryItem/Armchair" becomes
    // "Armchair.png".
    if (studio) TakePictures(*studio, package, package.filename(), *pictures);
    std::cout << name << "\n";
  }
}

void MakeArt(const std::string& world, const std::set<std::string>& kinds) {
  // No kinds means all of them. A word that matches none of the kinds is passed over without an
  // error.
  const auto is_wanted = [&](const char* kind) { return kinds.empty() || kinds.contains(kind); };
  if (is_wanted("sounds")) sculptor::MakeSounds(world);
  sculptor::Easel easel(world);
  if (is_wanted("stamps")) sculptor::PaintStamps(easel);
  if (is_wanted("icons")) sculptor::PaintIcons(easel);
  if (is_wanted("rooms")) sculptor::PaintRooms(easel);
  if (is_wanted("banners")) sculptor::PaintBanners(easel);
}

using Words = std::vector<std::string>;

// The words from `first` on, sorted and without duplicates. The start is capped at the end of the
// list, so too few words give an empty set instead of a range that runs backwards.
std::set<std::string> From(const Words& words, size_t first) {
  return {words.begin() + static_cast<std::ptrdiff_t>(std::min(first, words.size())), words.end()};
}

// What can be asked for; `run` gets the words behind the name.
const struct Order {
  const char* name;
  const char* usage;
  // Both limits count the words behind the order's name. main checks them before it calls `run`,
  // so an order may index as many words as `least` promises without looking; raise it when an
  // order needs another one.
  size_t least;  // words
  size_t most;
  void (*run)(const Words& words);
} ORDERS[] = {
    {"--pictures", "FOLDER content/world [NAME...]: the models, with pictures of them in the folder", 2,
     SIZE_MAX, [](const Words& words) { MakeModels(words[1], From(words, 2), words[0]); }},
    {"--art", "content/world [KIND...]: pictures and sounds, for the script content/sculptor/paint", 1,
     SIZE_MAX, [](const Words& words) { MakeArt(words[0], From(words, 1)); }},
    {"--covers", "assets content/world: the pictures on the way to home, and of login bonuses", 2, 2,
     [](const Words& words) {
       sculptor::PaintCovers(words[1], words[0]);
       sculptor::Easel easel(words[1]);
       sculptor::PaintLoginBonuses(easel, words[0]);
     }},
    {"--guide", "assets content/world: the tutorial's guide", 2, 2,
     [](const Words& words) { sculptor::PaintGuide(words[1], words[0]); }},
    {"--posts", "server/posts content/world: photos of the posts and notices in server/World.json", 2, 2,
     [](const Words& words) {
       sculptor::Easel easel(words[1]);
       sculptor::PaintNews(easel, words[0]);
       sculptor::TakeSnapshots(easel, words[0]);
     }},
    {"--album", "server content/world: photos, films and icons of the people in server/People.json", 2, 2,
     [](const Words& words) {
       sculptor::Easel easel(words[1]);
       sculptor::TakeAlbum(easel, words[0] + "/People.json", words[0]);
     }},
    {"--galleries",
     "server content/world [FOLDER]: their exhibition rooms, with pictures of them in the folder", 2, 3,
     [](const Words& words) {
       sculptor::Easel easel(words[1]);
       // The third word is optional, as `most` is above `least` here, so its presence has to be
       // tested.
       sculptor::FurnishRooms(easel, words[0] + "/People.json", words[0], words.size() > 2 ? words[2] : "");
     }},
    {"--room", "assets: the room that the app's camera sees", 1, 1,
     [](const Words& words) { sculptor::MakeLivingRoom(words[0]); }},
    {"--lotra", "assets: the stage on which draws are shown", 1, 1,
     [](const Words& words) { sculptor::MakeLotraStage(words[0]); }},
    {"--example", "content/example: the example for who makes models", 1, 1,
     [](const Words& words) { sculptor::MakeExample(words[0]); }},
};

}  // namespace

// The try block spans the whole function: an exception from any order ends as a message and status
// 1, while a wrong command line gives the usage and status 2.
int main(int count, char** arguments) try {
  Words words(arguments + 1, arguments + count);
  // Without a leading "--" the first word is the world itself and the rest are model names;
  // nothing is photographed.
  if (!words.empty() && !words.front().starts_with("--")) {
    MakeModels(words.front(), From(words, 1), {});
    return 0;
  }
  // With no words at all nothing matches, which leads to the usage below.
  const auto order = std::ranges::find_if(
      ORDERS, [&](const Order& known) { return !words.empty() && words[0] == known.name; });
  // The name goes before the words are counted, since the limits don't include it.
  if (!words.empty()) words.erase(words.begin());
  // The end must be tested first: behind it there is no order whose limits could be read.
  if (order == std::end(ORDERS) || words.size() < order->least || words.size() > order->most) {
    std::cerr << "sculptor content/world [NAME...]: the models, all or some, such as GalleryItem/Armchair\n";
    for (const Order& known : ORDERS) std::cerr << "sculptor " << known.name << " " << known.usage << "\n";
    return 2;
  }
  order->run(words);
  return 0;
} catch (const std::exception& error) {
  std::cerr << "sculptor: " << error.what() << "\n";
  return 1;
}
