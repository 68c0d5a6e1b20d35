// Tells of one completed mission, and goes by itself.
#pragma once

#include "src/core/Common.h"

namespace engine {
class RichText;
}

namespace tovrik {

struct MMissionModel;

// Its object is active while the notice is shown.
class MissionNoticeView : public Component {
 public:
  void Show(const MMissionModel& mission);
  void Hide();  // called by the animation's end
  bool IsCanDispNotice() const { return !Owner().IsActiveSelf(); }
  // Runs each time that a notice has gone.
  void EntryCallback(Action action) { _hide_callback = std::move(action); }

  Ref<RichText> _mission_category_name_text;
  Ref<RichText> _mission_info_text;

 private:
  Action _hide_callback;

  ENGINE_DESCRIBE(MissionNoticeView, Component, _mission_category_name_text, _mission_info_text, Hide)
};

}  // namespace tovrik
