// An hour of a user who touches whatever can be touched, in some minutes: no crash, no error in the log,
// nothing that waits for ever, memory that stays as it is.
//   taps [SEED [MINUTES [LOG]]]    1 and 60 if not given; the minutes are the app's
#include "tests/app/RandomTaps.h"

#include <unistd.h>

#include <cstdio>
#include <cstdlib>

int main(int count, char** arguments) {
  const int seed = count > 1 ? std::atoi(arguments[1]) : 1;
  const double minutes = count > 2 ? std::atof(arguments[2]) : 60;
  tovrik::RandomTaps taps(std::filesystem::temp_directory_path() / ("taps" + std::to_string(::getpid())),
                          static_cast<unsigned>(seed));
  if (count > 3) taps._log.open(arguments[3]);
  int faults = 0;
  taps.Run(minutes, [&](const std::string& fault) {
    ++faults;
    std::printf("%s\n", fault.c_str());
    std::fflush(stdout);
  });
  for (const auto& [page, sum] : taps._taps_by_page) std::printf("%6d taps on %s\n", sum, page.c_str());
  std::puts(faults == 0 ? "All went well." : "Not all went well.");
  return faults == 0 ? 0 : 1;
}
