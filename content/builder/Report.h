// What is missing or wrong in a world.
#pragma once

#include <string>
#include <vector>

namespace builder {

class Report {
 public:
  void Add(const std::string& place, const std::string& fault) { _faults.push_back(place + ": " + fault); }
  const std::vector<std::string>& Faults() const { return _faults; }

 private:
  std::vector<std::string> _faults;
};

}  // namespace builder
