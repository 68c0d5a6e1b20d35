/*
 * Plays sound effects when animations call for them, once or repeated for a time. A repeated one
 * arrives as a single text of id, seconds and interval: "3, 2, 0.5" plays sound 3 at once and then
 * about every half second for two seconds.
 */
#include "src/ui/AnimPlaySound.h"

#include "engine/core/ComponentType.h"
#include "src/ui/SoundManager.h"

#include <boost/algorithm/string.hpp>

#include <charconv>

namespace tovrik {

ENGINE_COMPONENT(AnimPlaySound)

void AnimPlaySound::CallPlayResourcesSound(int se_id) {
  if (const Ref<SoundManager> sound = SoundManager::OfApp()) sound->PlaySE(se_id);
}

void AnimPlaySound::CallPlayLoopResourcesSound(std::string se_param) {
  std::vector<std::string> parts;
  boost::split(parts, se_param, boost::is_any_of(","));
  std::vector<float> values;
  for (std::string& part : parts) {
    boost::trim(part);
    // Empty parts don't count: "3,,2" gives two values, and with fewer than three nothing plays.
    if (part.empty()) continue;
    float value = 0;
    const char* end = part.data() + part.size();
    // The whole part must be a number; "2s" stops at the s and ends in the warning.
    if (std::from_chars(part.data(), end, value).ptr != end)
      return Log::Warning("an animation on " + Owner().Path() + " has no sound \"" + se_param + "\"");
    values.push_back(value);
  }
  if (values.size() >= 3) StartTask(PlayLoopSe(static_cast<int>(values[0]), values[1], values[2]));
}

Task AnimPlaySound::PlayLoopSe(int se_id, float seconds, float interval) {
  CallPlayResourcesSound(se_id);
  for (float total = 0; total < seconds; co_await NextFrame{}) {
    _delta_time += Time::Delta();
    total += Time::Delta();
    if (_delta_time < interval) continue;
    CallPlayResourcesSound(se_id);
    // Starts from zero without carrying the excess over, so a gap is the interval rounded up to a
    // whole frame.
    _delta_time = 0;
  }
}

}  // namespace tovrik
