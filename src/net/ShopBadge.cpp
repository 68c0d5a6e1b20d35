/*
 * Turns the server's object of shop tabs and their dates into a map by tab number, and logs a bad
 * entry without losing the others.
 */
#include "src/net/ShopBadge.h"

#include "src/core/VekDbg.h"
#include "src/core/util/UtilJson.h"

#include <charconv>

namespace tovrik {

std::map<int, JapanTime> ShopBadge::ReadTimes(const std::string& text) {
  std::map<int, JapanTime> times;
  for (const auto& [key, value] : Util::JsonDeserializeToDict(text).value_or(Util::JsonDict())) try {
      int number = 0;
      const char* const end = key.data() + key.size();
      // The number has to reach the key's end: "12a" stops before the a and is left out.
      if (std::from_chars(key.data(), end, number).ptr != end) throw engine::JsonError("it has no number");
      JapanTime time;
      engine::ReadValue(time, value);
      times[number] = time;
    } catch (const engine::JsonError& error) {
      VekDbg::Log("A tab of the shop is left out, \"" + std::string(key) + "\": " + error.what());
    }
  return times;
}

}  // namespace tovrik
