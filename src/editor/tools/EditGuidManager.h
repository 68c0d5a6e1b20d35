// Hints on what comes next, and the name of the step.
#pragma once

#include "engine/ui/Text.h"
#include "src/core/Common.h"

namespace tovrik {

// Hints let touches through, and go by themselves after some seconds.
class EditGuidManager : public Component {
 public:
  void ShowDioramaHint();   // how a new diorama is made
  void ShowNextStepHint();  // once: whoever places many things has read it
  void ShowStepInfo(const std::string& text);
  void HideStepInfo() { _step_info_obj->SetActive(false); }
  void HideAll();

  Ref<SceneObject> _diorama_hint_obj;    // beside the list of steps
  Ref<SceneObject> _next_step_hint_obj;  // below the bar of steps
  Ref<SceneObject> _step_info_obj;
  Ref<RichText> _step_info_text;

 private:
  bool _is_next_step_told = false;

  ENGINE_DESCRIBE(EditGuidManager, Component, _diorama_hint_obj, _next_step_hint_obj, _step_info_obj,
                  _step_info_text)
};

}  // namespace tovrik
