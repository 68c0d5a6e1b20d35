#include "platform/Storage.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <map>
#include <regex>
#include <set>

namespace tovrik {
namespace {

namespace fs = std::filesystem;

// From the ground up: a room uses those before it. docs/architecture.md tells what belongs where.
const std::vector<std::string> ROOMS = {"core",    "net",      "content", "ui",      "figure", "works",
                                        "economy", "missions", "sharing", "app",     "social", "browse",
                                        "photo",   "editor",   "home",    "startup", "debug"};

// What runs up all the same, and why.
const std::map<std::string, std::string> KNOWN = {
    {"net/VekHttp.h > ui/ErrorDialog.h", "a failed call tells the user, who may send it again"},
    {"net/UserData.cpp > ui/SoundManager.h", "with the user their music goes"},
    {"content/DLFileMgr.cpp > ui/ErrorDialog.h", "a failed download asks whether to go on"},
    {"content/DownloadManager.cpp > ui/ErrorDialog.h", "a failed download asks whether to go on"},
    {"content/UtilLoader.cpp > ui/ErrorDialog.h", "so does a picture by its address"},
};

// Pages lead everything, whatever room they stand in.
bool IsPage(const fs::path& file) {
  return std::regex_match(file.stem().string(), std::regex(".*Page\\d*"));
}

TEST(RoomsTest, IncludesRunDownOrAreKnown) {
  std::map<std::string, size_t> floors;
  for (size_t floor = 0; floor < ROOMS.size(); ++floor) floors[ROOMS[floor]] = floor;
  for (const auto& entry : fs::directory_iterator("src"))
    EXPECT_TRUE(!entry.is_directory() || floors.contains(entry.path().filename())) << entry.path();

  std::set<std::string> unseen;
  for (const auto& [include, reason] : KNOWN) unseen.insert(include);
  const std::regex include("#include \"src/(([^/\"]+)/[^\"]+)\"");
  for (const auto& [room, floor] : floors)
    for (const auto& entry : fs::recursive_directory_iterator("src/" + room)) {
      if (!entry.is_regular_file() || IsPage(entry.path())) continue;
      const std::string text = *platform::Storage::ReadFile(entry.path().string());
      for (std::sregex_iterator found(text.begin(), text.end(), include), end; found != end; ++found) {
        if (floors.at((*found)[2]) <= floor) continue;
        const std::string up = fs::relative(entry.path(), "src").string() + " > " + (*found)[1].str();
        unseen.erase(up);
        EXPECT_TRUE(KNOWN.contains(up)) << up << " runs up: ask the app root (src/core/AppRoot.h), move it, "
                                        << "or list it here with its reason";
      }
    }
  EXPECT_TRUE(unseen.empty()) << *unseen.begin() << " is listed, but gone";
}

}  // namespace
}  // namespace tovrik
