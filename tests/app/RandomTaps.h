// A user without any plan, who touches whatever can be touched, while the app is killed now and then.
// tools/RandomTaps.cpp runs it.
#pragma once

#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <memory>
#include <random>
#include <string>

namespace tovrik {

class Process;

class RandomTaps {
 public:
  // Starts a server with the sample world. The folder is used up.
  RandomTaps(std::filesystem::path folder, unsigned seed);
  ~RandomTaps();

  // So many minutes of the app's time, for a user with works. Tells what goes wrong, with the touches before
  // it: crashes, errors in the log, pages that nobody can leave or that stay blank, memory that grows.
  using Teller = std::function<void(const std::string& fault)>;
  void Run(double minutes, const Teller& tell);

  std::ofstream _log;  // all touches, once it's open
  std::map<std::string, int> _taps_by_page;

 private:
  // One start of the app, until it's killed or the user quits. Gives the minutes that it lasted.
  double Live(double minutes, const Teller& tell);
  void Read(const std::string& output, const Teller& tell);

  std::filesystem::path _folder;
  std::unique_ptr<Process> _server;
  std::string _address;
  std::mt19937 _random;
};

}  // namespace tovrik
