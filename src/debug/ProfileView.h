// Tells how fast frames are made.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Text;
}

namespace tovrik {

class ProfileView : public Component {
 public:
  void OnFrame() override;

 private:
  Ref<Text> _text;
  int _frames = 0;
  float _seconds = 0;

  ENGINE_DESCRIBE(ProfileView, Component, _text)
};

}  // namespace tovrik
