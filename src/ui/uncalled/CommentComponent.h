// Marks an object in a template; does nothing. No screen calls this.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

class CommentComponent : public Component {
  ENGINE_DESCRIBE(CommentComponent, Component)
};

}  // namespace tovrik
