// Parts of a test that run on their own, and can be killed.
#pragma once

#include <poll.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <cstring>
#include <functional>
#include <iostream>
#include <stdexcept>
#include <string>

namespace tovrik {

// A copy of this process that does one thing. Whoever makes one must have no threads.
class Process {
 public:
  static constexpr const char* VERDICT = "\nThe verdict: ";  // a line that begins so says how it ended
  // Seconds to wait for what is sure to come: who takes longer hangs, however busy the machine is.
  static constexpr double LONG = 250;

  explicit Process(const std::function<void()>& run) {
    int ends[2];
    if (::pipe(ends) != 0) throw std::runtime_error("there are no more pipes");
    std::cout.flush();
    _id = ::fork();
    if (_id < 0) throw std::runtime_error("there are no more processes");
    if (_id == 0) {
      ::prctl(PR_SET_PDEATHSIG, SIGKILL);
      ::dup2(ends[1], STDOUT_FILENO);
      ::dup2(ends[1], STDERR_FILENO);
      ::close(ends[0]);
      ::close(ends[1]);
      try {
        run();
      } catch (const std::exception& failure) {
        std::cout << VERDICT << failure.what() << std::endl;
      }
      ::_exit(0);
    }
    ::close(ends[1]);
    _output = ends[0];
  }
  ~Process() {
    Kill();
    ::close(_output);
  }

  // What it has written until then can still be read.
  void Kill() {
    if (_id < 0) return;
    ::kill(_id, SIGKILL);
    ::waitpid(_id, &_status, 0);
    _id = -1;
  }
  // After Kill: what has ended it, be that the kill itself.
  std::string End() const {
    return WIFSIGNALED(_status) ? ::strsignal(WTERMSIG(_status))
                                : "exit " + std::to_string(WEXITSTATUS(_status));
  }

  // What it writes until it ends, the time is over, or `enough` has come.
  std::string Read(double seconds, const std::string& enough = "") {
    std::string text;
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    while (enough.empty() || text.find(enough) == text.npos) {
      const auto left =
          std::chrono::duration_cast<std::chrono::milliseconds>(end - std::chrono::steady_clock::now())
              .count();
      pollfd waiting{_output, POLLIN, 0};
      if (left <= 0 || ::poll(&waiting, 1, static_cast<int>(left)) <= 0) break;
      char block[4096];
      const ssize_t size = ::read(_output, block, sizeof block);
      if (size <= 0) break;
      text.append(block, static_cast<size_t>(size));
    }
    return text;
  }

 private:
  pid_t _id = -1;
  int _output = -1;
  int _status = 0;
};

}  // namespace tovrik
