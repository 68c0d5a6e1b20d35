// An earlier notice of a mission, which a scene may still hold: it shows what its template says. Today's
// are MissionNoticeView. No screen calls this.
#pragma once

#include "src/core/Common.h"

namespace engine {
class RichText;
}

namespace tovrik {

class MissionNotification : public Component {
 public:
  Ref<RichText> _info_text_ui;
  Ref<RichText> _cmp_val_ui_cmp;  // the goal
  Ref<RichText> _cmp_val_ui_now;  // and how far the user is

  ENGINE_DESCRIBE(MissionNotification, Component, _info_text_ui, _cmp_val_ui_cmp, _cmp_val_ui_now)
};

}  // namespace tovrik
