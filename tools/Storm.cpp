// Looks for what keeps the app from home: every wrong answer to every request of the way, kills at random
// moments, disks that take nothing; for what could cost users their works, and for what they would pay or get
// twice; for works of others that could freeze it. Tells each way that didn't end well.
//   storm [JOBS [WORDS]]    4 at once if not given; only ways that have the words in their names
#include "tests/app/Storm.h"
#include "tests/app/EconomyStorm.h"
#include "tests/app/HostileWorks.h"
#include "tests/app/Process.h"
#include "tests/app/SavingStorm.h"

#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <random>

using tovrik::EconomyStorm;
using tovrik::HostileWorks;
using tovrik::Process;
using tovrik::SavingStorm;
using tovrik::Storm;

namespace {

constexpr int KILLS = 100;  // of each start

constexpr int SAVING_USERS = 12;
constexpr int KILLS_WHILE_SAVING = 25;  // of each user

constexpr int ECONOMIES = 6;
constexpr int SPENDING_USERS = 20;
constexpr int ACTIONS = 100;  // of each

struct Way {
  std::string name;
  std::function<std::string(Storm&)> take;
};

std::filesystem::path NewFolder() {
  return std::filesystem::temp_directory_path() / ("storm" + std::to_string(::getpid()));
}

// In a process of its own, as each start of the app.
std::string Meet(std::string (HostileWorks::*works)()) {
  Process process([works] {
    const std::string fault = (HostileWorks().*works)();
    std::cout << Process::VERDICT << (fault.empty() ? "fine" : fault) << std::endl;
  });
  const std::string output = process.Read(300);
  return output.ends_with("fine\n") ? "" : output;
}

std::vector<Way> AllWays(const Storm& known) {
  std::vector<Way> ways;
  std::mt19937 random(1);
  std::uniform_real_distribution<> seconds(0, 4);
  for (const Storm::WrongAnswer& answer : Storm::WrongAnswers())
    ways.push_back({std::string("all requests: ") + answer.name,
                    [&answer](Storm& storm) { return storm.MeetWrongAnswers(answer); }});
  for (const Storm::Start start : {Storm::Start::First, Storm::Start::Second}) {
    const std::string on = start == Storm::Start::First ? "first start, " : "second start, ";
    for (const std::string& path : known.Requests(start))
      for (const Storm::WrongAnswer& answer : Storm::WrongAnswers())
        for (const auto& [lasting, how_long] :
             {std::pair(Storm::Lasting::Once, " once"), std::pair(Storm::Lasting::UntilAsked, " until asked"),
              std::pair(Storm::Lasting::UntilRestart, " until restart")})
          ways.push_back({on + path + ": " + answer.name + how_long, [=, &answer](Storm& storm) {
                            return storm.MeetWrongAnswer(start, path, answer, lasting);
                          }});
    for (int i = 0; i < KILLS; ++i) {
      const double moment = seconds(random);
      ways.push_back({on + "killed after " + std::to_string(moment) + " s",
                      [=](Storm& storm) { return storm.MeetKill(start, moment); }});
    }
    ways.push_back(
        {on + "full disk", [=](Storm& storm) { return storm.MeetDisk(start, Storm::Disk::Full); }});
    ways.push_back(
        {on + "read-only disk", [=](Storm& storm) { return storm.MeetDisk(start, Storm::Disk::ReadOnly); }});
  }
  using Forgets = SavingStorm::Forgets;
  using Unsaved = SavingStorm::Unsaved;
  for (const auto& [forgets, unsaved, how] :
       {std::tuple(Forgets::Nothing, Unsaved::Nothing, ""),
        std::tuple(Forgets::TheLast, Unsaved::Nothing, ", the server forgets the last"),
        std::tuple(Forgets::Everything, Unsaved::Nothing, ", the server forgets everything"),
        std::tuple(Forgets::Nothing, Unsaved::Dioramas, ", with cut-off work")})
    for (unsigned user = 0; user < SAVING_USERS; ++user)
      ways.push_back(
          {"saving on two devices, user " + std::to_string(user) + how, [=](Storm&) {
             return SavingStorm(NewFolder() += "saving", user, forgets, unsaved).Run(KILLS_WHILE_SAVING);
           }});
  for (unsigned seed = 0; seed < ECONOMIES; ++seed)
    ways.push_back({"economy " + std::to_string(seed), [seed](Storm&) {
                      return EconomyStorm(NewFolder() += "economy", seed).Run(SPENDING_USERS, ACTIONS);
                    }});
  ways.push_back({"hostile pictures", [](Storm&) { return Meet(&HostileWorks::SeePosts); }});
  ways.push_back({"hostile rooms", [](Storm&) { return Meet(&HostileWorks::VisitRooms); }});
  return ways;
}

// Takes every way whose turn it is. Gives whether all ended well.
bool Run(const std::vector<Way>& ways, size_t job, size_t jobs) {
  Storm storm(NewFolder());
  bool is_good = true;
  for (size_t i = job; i < ways.size(); i += jobs) {
    const std::string fault = ways[i].take(storm);
    if (fault.empty()) continue;
    is_good = false;
    std::printf("%s: %s\n", ways[i].name.c_str(), fault.c_str());
    std::fflush(stdout);
  }
  return is_good;
}

}  // namespace

int main(int count, char** arguments) {
  const size_t jobs = count > 1 ? std::max(1, std::atoi(arguments[1])) : 4;
  const std::string words = count > 2 ? arguments[2] : "";
  try {
    std::vector<Way> ways = AllWays(Storm(NewFolder()));
    std::erase_if(ways, [&](const Way& way) { return way.name.find(words) == std::string::npos; });
    if (ways.empty()) throw std::runtime_error("no way has these words in its name");
    std::printf("%zu ways\n", ways.size());
    std::fflush(stdout);
    for (size_t job = 0; job < jobs; ++job)
      if (::fork() == 0) return Run(ways, job, jobs) ? 0 : 1;
  } catch (const std::exception& failure) {
    std::fprintf(stderr, "%s\n", failure.what());
    return 1;
  }
  bool is_good = true;
  for (int status = 0; ::wait(&status) > 0;) is_good &= status == 0;
  std::puts(is_good ? "All of them ended well." : "Not all of them ended well.");
  return is_good ? 0 : 1;
}
