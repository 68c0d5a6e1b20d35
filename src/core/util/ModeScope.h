// What a page's mode changes on the screen, put back whatever ends the mode.
#pragma once

#include "src/core/util/ObjActiveBackup.h"

namespace tovrik {

// A local of the mode's task. When that ends, be it by a failure, what was hidden comes back, and `put_back`
// does the rest. When the page itself goes, nothing is left to put back.
class ModeScope : public ObjActiveBackup {
 public:
  explicit ModeScope(Component& page, Action put_back = {});
  ModeScope(const ModeScope&) = delete;
  ModeScope& operator=(const ModeScope&) = delete;
  ~ModeScope() { End(); }

  // For a mode that goes on a little, as with a fade.
  void End();

 private:
  Ref<Component> _page;  // none once it's over
  Action _put_back;
};

}  // namespace tovrik
