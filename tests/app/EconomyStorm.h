// Many users who spend, sell and receive at once, while replies get lost and the app and the server are
// killed. EconomyStormTest.cpp has a short one, tools/Storm.cpp long ones.
#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <random>
#include <string>
#include <vector>

namespace server {
class Database;
}

namespace tovrik {

class Process;

class EconomyStorm {
 public:
  // The folder is used up.
  EconomyStorm(std::filesystem::path folder, unsigned seed);
  ~EconomyStorm();

  // Tells what doesn't add up afterwards; each user does so many things, or more until he has
  // bought something for money.
  std::string Run(int users, int actions);

 private:
  // What a user has seen, by endpoint: what he asked for, and what he was told is done.
  struct Account {
    std::string user_id;
    std::map<std::string, int> asked;
    std::map<std::string, int> done;
    std::string fault;
  };

  void StartServer();
  // When enough requests have come since the last time.
  void Disturb();
  std::vector<Account> LetLive(int users, int actions);
  Account Live(const std::filesystem::path& device, unsigned seed, int actions) const;
  std::string CheckAccount(const Account& account, server::Database& game) const;
  std::string CheckPurchases(server::Database& game) const;

  const std::filesystem::path _folder;
  std::mt19937 _random;
  std::unique_ptr<Process> _server;
  std::string _address;
  int _port = 0;  // any, at first
  int _day = 0;
  int64_t _next = 0;  // how many requests the server has had when it's disturbed again
  bool _is_dying = false;
};

}  // namespace tovrik
