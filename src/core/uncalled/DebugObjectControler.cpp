/*
 * Switches paired lists of scene objects, one pair for play and one for editing: the second list
 * of a pair gets the opposite state, and empty references are passed over.
 */
#include "src/core/uncalled/DebugObjectControler.h"

#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT(DebugObjectControler)

namespace {

void SetAll(const std::vector<Ref<SceneObject>>& objects, bool is_active) {
  for (const Ref<SceneObject>& obj : objects)
    if (obj) obj->SetActive(is_active);
}

}  // namespace

void DebugObjectControler::SetActive(bool on) {
  SetAll(_play_active_object_list, on);
  SetAll(_play_unactive_object_list, !on);
}

void DebugObjectControler::SetEditActive(bool on) {
  SetAll(_edit_active_object_list, on);
  SetAll(_edit_unactive_object_list, !on);
}

}  // namespace tovrik
