/*
 * Reads the repository's sources as text and checks where they stand and what they name; nothing
 * of the app is run. Paths are relative, so the working directory has to be the root of the
 * repository. ForEachInclude hands each file of a tree to a check, together with each include from
 * the same tree. The first check compares the floors of both and lets exceptions pass only if they
 * are listed with a reason. The others look after folders of uncalled code and after spellings
 * that must stay.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <set>
#include <utility>

namespace tovrik {
namespace {

namespace fs = std::filesystem;

// From the ground up: a room uses those before it. docs/architecture.md tells what belongs where.
const std::map<std::string, std::vector<std::string>> FLOORS = {
    {"engine",
     {"base", "data", "assets", "core", "input", "graphics", "text", "anim", "audio", "physics", "ui",
      "video", "testing"}},
    {"src",
     {"core", "net", "content", "ui", "figure", "works", "economy", "missions", "sharing", "app", "social",
      "browse", "photo", "editor", "gallery", "home", "startup", "debug"}}};

// What runs up all the same, and why.
const std::map<std::string, std::string> KNOWN = {
    {"src/net/VekHttp.h > src/ui/ErrorDialog.h", "a failed call tells the user, who may send it again"},
    {"src/net/VekWebApi.cpp > src/ui/LightLoadingPanel.h",
     "what the user has asked for keeps his fingers off"},
    {"src/net/UserData.cpp > src/ui/SoundManager.h", "with the user their music goes"},
    {"src/content/DLFileMgr.cpp > src/ui/ErrorDialog.h", "a failed download asks whether to go on"},
    {"src/content/DownloadManager.cpp > src/ui/ErrorDialog.h", "a failed download asks whether to go on"},
    {"src/content/uncalled/UpdateCheck.cpp > src/ui/ErrorDialog.h", "and so does a failed look for updates"},
    {"src/content/uncalled/UpdateCheck.cpp > src/ui/LightLoadingPanel.h", "which keeps fingers off"},
    {"src/content/UtilLoader.cpp > src/ui/ErrorDialog.h", "so does a picture by its address"},
    {"src/social/contest/ContestMainView.cpp > src/photo/AlbumDialogWithCanvas.h",
     "works enter from the album"},
};

// Pages lead everything, whatever room they stand in, and so do the views in a folder of their own.
bool IsPage(const fs::path& file) {
  // Numbered parts of a page count as the page: "GalleryPage2" becomes "GalleryPage".
  std::string name = file.stem().string();
  while (std::isdigit(static_cast<unsigned char>(name.back()))) name.pop_back();
  return name.ends_with("Page");
}
bool IsOfPage(const fs::path& file) {
  if (IsPage(file)) return true;
  const fs::path folder = file.parent_path();
  // A folder such as "src/gallery" has two parts and is a room, where a page doesn't lift its
  // neighbours. In "src/gallery/view", with three, a page directly in the folder lifts all files
  // beside it.
  return std::distance(folder.begin(), folder.end()) > 2 &&
         std::ranges::any_of(fs::directory_iterator(folder),
                             [](const fs::directory_entry& entry) { return IsPage(entry.path()); });
}

// Takes a path from the root, with the tree first and the room second: "src/net/VekHttp.h" is on
// floor 1, above "core" on 0. An unknown tree throws. An unknown room fails the test and counts as
// above all others, so the walk goes on.
size_t FloorOf(const fs::path& file) {
  const auto& rooms = FLOORS.at(file.begin()->string());
  const auto room = std::ranges::find(rooms, std::next(file.begin())->string());
  EXPECT_NE(room, rooms.end()) << file << " stands in no known room";
  return static_cast<size_t>(room - rooms.begin());
}

// Calls `check` with each file of a tree and what it includes of that.
void ForEachInclude(const std::string& tree,
                    const std::function<void(const fs::path& path, const std::string& used)>& check) {
  // With the tree in the prefix, what "src" includes from "engine" is passed over: the floors
  // order rooms within one tree only.
  const std::string include = "#include \"" + tree + "/";
  for (const auto& entry : fs::recursive_directory_iterator(tree)) {
    if (!entry.is_regular_file()) continue;
    std::ifstream file(entry.path());
    for (std::string line; std::getline(file, line);) {
      // The path lies between the first and the last quote. Without a quote, `find` gives npos and
      // the start wraps round to 0, but such a line doesn't pass the next test.
      const size_t start = line.find('"') + 1;
      if (line.starts_with(include)) check(entry.path(), line.substr(start, line.rfind('"') - start));
    }
  }
}

TEST(RoomsTest, IncludesRunDownOrAreKnown) {
  // Starts with all listed exceptions and loses each one that is met. What is left at the end has
  // no include any more.
  std::set<std::string> gone;
  for (const auto& [include, reason] : KNOWN) gone.insert(include);
  for (const auto& [tree, rooms] : FLOORS)
    ForEachInclude(tree, [&](const fs::path& path, const std::string& used) {
      // Files directly in the tree have no room, so they must leave before their floor is asked
      // for. For the rest, the same floor or a lower one is fine: "net" (1) may use "core" (0),
      // but "ui" (3) is up.
      if (path.parent_path() == tree || IsOfPage(path) || FloorOf(used) <= FloorOf(path)) return;
      const std::string up = path.string() + " > " + used;
      gone.erase(up);
      EXPECT_TRUE(KNOWN.contains(up))
          << up << " runs up: move it, let the upper room register what the lower "
          << "one asks for (as src/core/AppRoot.h does), or list it here with its reason";
    });
  // The message is only built when the check fails, so `begin` isn't read from an empty set.
  EXPECT_TRUE(gone.empty()) << *gone.begin() << " is listed, but gone";
}

// What no screen calls stands apart, in each room's folder "uncalled".
TEST(RoomsTest, WhatIsCalledStandsInItsRoom) {
  // Looks at the folder that holds the file itself, not at those further up.
  const auto is_uncalled = [](const fs::path& path) { return path.parent_path().filename() == "uncalled"; };
  ForEachInclude("src", [&](const fs::path& path, const std::string& used) {
    if (path == "src/startup/DownloadPage.cpp") return;  // has old pictures of the hashtag feed deleted
    // Uncalled code may use anything. Called code may not use uncalled code, or that would be
    // called too.
    EXPECT_TRUE(is_uncalled(path) || !is_uncalled(used)) << path << " uses " << used << ": move that up";
  });
}

// Tools and files outside this repository look for them: who mends their spelling breaks those.
TEST(RoomsTest, KeepsTheNamesThatOthersKnow) {
  // Holds each run of letters, digits and underscores, whether it stands in code, a comment or a
  // string. A kept name has to be such a whole word: "Itme" within "ReleaseMissingItmeDialog"
  // doesn't count.
  std::set<std::string> used;
  for (const char* tree : {"engine", "platform", "server", "src"})
    for (const auto& entry : fs::recursive_directory_iterator(tree)) {
      if (entry.path().extension() != ".h" && entry.path().extension() != ".cpp") continue;
      std::ifstream file(entry.path());
      std::string word;
      for (char letter; file.get(letter);) {
        if (std::isalnum(static_cast<unsigned char>(letter)) || letter == '_')
          word += letter;
        else if (!word.empty())
          used.insert(std::exchange(word, {}));
      }
    }
  std::ifstream kept("docs/kept-names.txt");
  int count = 0;
  for (std::string name; std::getline(kept, name); ++count)
    EXPECT_TRUE(used.contains(name)) << name << " is gone";
  // A list that is empty or can't be opened would otherwise pass, as the loop has nothing to
  // check.
  EXPECT_GT(count, 0);
}

}  // namespace
}  // namespace tovrik
