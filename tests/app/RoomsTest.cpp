#include <gtest/gtest.h>

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <set>

namespace tovrik {
namespace {

namespace fs = std::filesystem;

// From the ground up: a room uses those before it. docs/architecture.md tells what belongs where.
const std::vector<std::string> ROOMS = {"core",    "net",      "content", "ui",   "figure",  "works",
                                        "economy", "missions", "sharing", "app",  "social",  "browse",
                                        "photo",   "editor",   "gallery", "home", "startup", "debug"};

// What runs up all the same, and why.
const std::map<std::string, std::string> KNOWN = {
    {"net/VekHttp.h > ui/ErrorDialog.h", "a failed call tells the user, who may send it again"},
    {"net/VekWebApi.cpp > ui/LightLoadingPanel.h", "what the user has asked for keeps his fingers off"},
    {"net/UserData.cpp > ui/SoundManager.h", "with the user their music goes"},
    {"content/DLFileMgr.cpp > ui/ErrorDialog.h", "a failed download asks whether to go on"},
    {"content/DownloadManager.cpp > ui/ErrorDialog.h", "a failed download asks whether to go on"},
    {"content/uncalled/UpdateCheck.cpp > ui/ErrorDialog.h", "and so does a failed look for updates"},
    {"content/UtilLoader.cpp > ui/ErrorDialog.h", "so does a picture by its address"},
    {"social/contest/ContestMainView.cpp > photo/AlbumDialogWithCanvas.h", "works enter from the album"},
};

// Pages lead everything, whatever room they stand in, and so do the views in a folder of their own.
bool IsPage(const fs::path& file) {
  std::string name = file.stem().string();
  while (std::isdigit(static_cast<unsigned char>(name.back()))) name.pop_back();
  return name.ends_with("Page");
}
bool IsOfPage(const fs::path& file) {
  const fs::path folder = file.parent_path();
  if (IsPage(file)) return true;
  return folder.has_parent_path() &&
         std::ranges::any_of(fs::directory_iterator("src" / folder),
                             [](const fs::directory_entry& entry) { return IsPage(entry.path()); });
}

size_t FloorOf(const std::string& path) {
  const auto room = std::ranges::find(ROOMS, path.substr(0, path.find('/')));
  EXPECT_NE(room, ROOMS.end()) << path << " stands in no known room";
  return static_cast<size_t>(room - ROOMS.begin());
}

// Calls `check` with the paths below src/ of each file and of what it includes.
void ForEachInclude(const std::function<void(const std::string& path, const std::string& used)>& check) {
  for (const auto& entry : fs::recursive_directory_iterator("src")) {
    if (!entry.is_regular_file()) continue;
    std::ifstream file(entry.path());
    for (std::string line; std::getline(file, line);) {
      constexpr std::string_view INCLUDE = "#include \"src/";
      if (line.starts_with(INCLUDE))
        check(fs::relative(entry.path(), "src").string(),
              line.substr(INCLUDE.size(), line.rfind('"') - INCLUDE.size()));
    }
  }
}

TEST(RoomsTest, IncludesRunDownOrAreKnown) {
  std::set<std::string> gone;
  for (const auto& [include, reason] : KNOWN) gone.insert(include);
  ForEachInclude([&](const std::string& path, const std::string& used) {
    if (path == "main.cpp" || IsOfPage(path) || FloorOf(used) <= FloorOf(path)) return;
    const std::string up = path + " > " + used;
    gone.erase(up);
    EXPECT_TRUE(KNOWN.contains(up)) << up << " runs up: ask the app root (src/core/AppRoot.h), move it, "
                                    << "or list it here with its reason";
  });
  EXPECT_TRUE(gone.empty()) << *gone.begin() << " is listed, but gone";
}

// What no screen calls stands apart, in each room's folder "uncalled".
TEST(RoomsTest, WhatIsCalledStandsInItsRoom) {
  const auto is_uncalled = [](const std::string& path) {
    return path.find("/uncalled/") != std::string::npos;
  };
  ForEachInclude([&](const std::string& path, const std::string& used) {
    if (path == "startup/DownloadPage.cpp") return;  // has old pictures of the hashtag feed deleted
    EXPECT_TRUE(is_uncalled(path) || !is_uncalled(used)) << path << " uses " << used << ": move that up";
  });
}

}  // namespace
}  // namespace tovrik
