/*
 * Switches the hints and the step label over the scene, so that the next-step hint and the label
 * never show together.
 */
#include "src/editor/tools/EditGuidManager.h"

#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT(EditGuidManager)

namespace {

// Its animation begins anew.
void ShowAgain(const Ref<SceneObject>& hint) {
  hint->SetActive(false);
  hint->SetActive(true);
}

}  // namespace

void EditGuidManager::ShowDioramaHint() {
  ShowAgain(_diorama_hint_obj);
}

void EditGuidManager::ShowNextStepHint() {
  // The exchange sets the flag and returns its former value, so the second call ends here. HideAll
  // doesn't reset it.
  if (std::exchange(_is_next_step_told, true)) return;
  _step_info_obj->SetActive(false);  // one label over the scene is enough
  ShowAgain(_next_step_hint_obj);
}

void EditGuidManager::ShowStepInfo(const std::string& text) {
  _next_step_hint_obj->SetActive(false);
  _step_info_text->SetText(text);
  ShowAgain(_step_info_obj);
}

void EditGuidManager::HideAll() {
  for (const Ref<SceneObject>& obj : {_diorama_hint_obj, _next_step_hint_obj, _step_info_obj})
    obj->SetActive(false);
}

}  // namespace tovrik
