// Carries one text, to try out what a template sets on its components. No screen calls this.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

class ZRTest : public Component {
 public:
  std::string test_val = "test";

  ENGINE_DESCRIBE(ZRTest, Component, test_val)
};

}  // namespace tovrik
