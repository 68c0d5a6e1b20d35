// A user with two devices who saves and deletes without end, while the app is killed, replies get lost and
// disks are full, and the server may forget what it had confirmed. He may also go on with unsaved work that
// was cut off. SavingStormTest.cpp has short ones, tools/Storm.cpp long ones.
#pragma once

#include <filesystem>
#include <memory>
#include <random>
#include <set>
#include <string>

namespace tovrik {

class Process;

class SavingStorm {
 public:
  enum class Forgets { Nothing, TheLast, Everything };  // the server, now and then
  enum class Unsaved { Nothing, Dioramas };             // when the app is killed

  // The folder is used up.
  SavingStorm(std::filesystem::path folder, unsigned seed, Forgets forgets = Forgets::Nothing,
              Unsaved unsaved = Unsaved::Nothing);
  ~SavingStorm();

  // Tells which works are lost: those that were saved, and neither saved over nor deleted where they were
  // seen; and which have lost their own pictures. Also when what it is for never happened, not even in three
  // times as many kills.
  std::string Run(int kills);

 private:
  void StartServer();
  void RestartServer();
  std::string Live(int device, bool is_fair);
  void Note(const std::string& output);
  std::string Untried(int kills) const;  // which of the things that it is for hasn't happened yet

  const std::filesystem::path _folder;
  const std::filesystem::path _server_data = _folder / "server";
  const Forgets _forgets;
  const Unsaved _unsaved;
  std::mt19937 _random;
  std::unique_ptr<Process> _server;
  std::string _address;
  std::set<std::string> _saved;
  std::set<std::string> _given_up;
  int _forgotten_count = 0;  // how often the server has forgotten something
  int _resumed_count = 0;    // how often work that was cut off has gone on
};

}  // namespace tovrik
