// Sounds for animation clips, which call these by name.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

class AnimPlaySound : public Component {
 public:
  void CallPlayResourcesSound(int se_id);
  // "id,seconds,interval"; with fewer values nothing happens.
  void CallPlayLoopResourcesSound(std::string se_param);

 private:
  Task PlayLoopSe(int se_id, float seconds, float interval);

  float _delta_time = 0;  // since the last repeat, of all loops together

  ENGINE_DESCRIBE(AnimPlaySound, Component, CallPlayResourcesSound, CallPlayLoopResourcesSound)
};

}  // namespace tovrik
