// What is missing or wrong in a world: a fault is told once, where it is.
#pragma once

#include <algorithm>
#include <stdexcept>
#include <string>
#include <vector>

namespace builder {

// Thrown where the fault of one file ends what was to be made of it.
struct FileFault : std::runtime_error {
  FileFault(std::string file, const std::string& fault) : runtime_error(fault), place(std::move(file)) {}
  std::string place;
};

// Thrown where something can't be made for a fault that has been told.
struct ToldFault : std::exception {};

class Report {
 public:
  void Add(const FileFault& fault) { Add(fault.place, fault.what()); }
  // What has the same cause as an earlier fault is only counted there.
  void Add(const std::string& place, const std::string& fault, const std::string& cause = "") {
    const std::string line = place + ": " + fault;
    const auto known = std::ranges::find_if(_faults, [&](const Fault& other) {
      return other.line == line || (!cause.empty() && other.cause == cause);
    });
    if (known == _faults.end())
      _faults.push_back({line, cause});
    else if (known->line != line)
      ++known->more;
  }
  size_t Count() const { return _faults.size(); }
  std::vector<std::string> Faults() const {
    std::vector<std::string> lines;
    for (const Fault& fault : _faults)
      lines.push_back(fault.line +
                      (fault.more == 0 ? "" : " (and " + std::to_string(fault.more) + " more like it)"));
    return lines;
  }

 private:
  struct Fault {
    std::string line;
    std::string cause;
    int more = 0;
  };
  std::vector<Fault> _faults;
};

}  // namespace builder
