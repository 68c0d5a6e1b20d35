// What a touch sounds like.
#pragma once

#include "engine/audio/Mixer.h"
#include "engine/testing/TestDriver.h"

#include <algorithm>

namespace tovrik {

// The first tenth of a second, from where it is heard. There must be no music.
inline auto SoundOf(TestDriver& app, const std::function<void()>& touch) {
  app.Wait(1);  // what sounded before ends
  AudioTap tap;
  touch();
  app.Wait(0.3f);
  auto samples = tap.Read();
  const auto start = std::ranges::find_if(samples, [](const auto& sample) { return sample[0] != 0; });
  samples.erase(samples.begin(), start);
  samples.resize(Mixer::RATE / 10);
  return samples;
}

}  // namespace tovrik
