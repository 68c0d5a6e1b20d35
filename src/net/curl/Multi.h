// Drives several transfers without blocking.
#pragma once

#include "src/net/curl/Easy.h"

#include <chrono>
#include <mutex>
#include <unordered_map>
#include <vector>

namespace tovrik::LibCurl {

// Transfers run over shared connections where the server allows it, and resume each other's TLS sessions.
class Multi {
 public:
  Multi();
  ~Multi();
  Multi(const Multi&) = delete;
  Multi& operator=(const Multi&) = delete;

  // False when it isn't run: after Release(), or because it couldn't be prepared and has completed with an
  // error.
  bool AddEasy(const std::shared_ptr<Easy>& easy);
  // One step of every transfer. Returns how many run or wait for another attempt.
  int Perform();
  // Until a transfer can go on, Wake() is called or the time is over. Other threads may use the rest
  // meanwhile.
  void Wait(std::chrono::milliseconds longest);
  void Wake();  // never waits itself; not to be called beside Release()
  bool IsEnd() const;
  // Ends everything. Transfers that still run don't complete.
  void Release();

  // ---- No screen calls these ----
  // Every transfer that runs or waits completes as an aborted one.
  void Abort();

 private:
  // What the transfers have in common. libcurl locks it from inside its calls.
  class Share {
   public:
    Share();
    ~Share();
    Share(const Share&) = delete;
    Share& operator=(const Share&) = delete;
    CURLSH* Handle() const { return _handle; }

   private:
    std::recursive_mutex _mutex;  // libcurl may lock one kind of data while it holds another
    CURLSH* _handle;
  };
  struct Waiting {
    std::shared_ptr<Easy> easy;
    std::chrono::steady_clock::time_point due;
  };

  void TakeFinished();

  std::mutex _waiting;                 // held while the handle is waited on; taken after _lock
  mutable std::recursive_mutex _lock;  // guards all below
  std::unique_ptr<Share> _share;
  CURLM* _handle;
  std::unordered_map<CURL*, std::shared_ptr<Easy>> _easies;
  std::vector<Waiting> _retries;
};

}  // namespace tovrik::LibCurl
