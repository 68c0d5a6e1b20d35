// Ways home through a storm: one answer of the server is wrong, the app is killed, the disk takes nothing.
// StormTest.cpp takes some of them, and tools/Storm.cpp, which anybody can start, all.
#pragma once

#include <boost/json.hpp>

#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace tovrik {

class Process;

class Storm {
 public:
  struct WrongAnswer {
    const char* name;
    boost::json::object fault;  // see server/Faults.h
    int times = 1;              // until the user is asked; the app itself repeats some requests to the game
  };
  static const std::vector<WrongAnswer>& WrongAnswers();

  enum class Start { First, Second };  // on a new device, or on one that has been home
  // How long an answer stays wrong: for one request, until the user is asked what to do, or until the app is
  // started again.
  enum class Lasting { Once, UntilAsked, UntilRestart };
  enum class Disk { Full, ReadOnly };

  // Starts a server, and goes home twice in fair weather. The folder is used up.
  explicit Storm(std::filesystem::path folder);
  ~Storm();

  // The paths that the app asks the server for on its way. One table stands for all.
  const std::vector<std::string>& Requests(Start start) const { return _requests[static_cast<int>(start)]; }

  // Each tells what went wrong: "" when the app came home, or to a clear question whose buttons work, and
  // when it came home with the same account after the next start, in fair weather.
  std::string MeetWrongAnswer(Start start, const std::string& path, const WrongAnswer& answer,
                              Lasting lasting);
  // Two starts in a row in which each request of the way is answered wrongly first.
  std::string MeetWrongAnswers(const WrongAnswer& answer);
  std::string MeetKill(Start start, double seconds);
  std::string MeetDisk(Start start, Disk disk);

 private:
  struct Traveller;

  std::filesystem::path PrepareDevice(Start start) const;
  void AddFault(const std::string& path, const WrongAnswer& answer, int times) const;
  std::string Travel(const std::filesystem::path& device, const Traveller& traveller);
  // The next start in fair weather. A device that had an account keeps it.
  std::string TravelAgain(const std::filesystem::path& device, Start start);
  std::vector<std::string> TakeRequests() const;

  std::filesystem::path _folder;
  std::unique_ptr<Process> _server;
  std::string _address;
  std::vector<std::string> _requests[2];
  int _account = -1;  // of the device that has been home
};

}  // namespace tovrik
