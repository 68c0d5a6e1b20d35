// Hides what is there only for those who build a scene. No screen calls this.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

// Switches when its object is created: the app runs, nobody builds.
class DebugObjectControler : public Component {
 public:
  void SetActive(bool on);
  void SetEditActive(bool on);

  // For tools, by name.
  void DebugUpdateList() { SetActive(true); }
  void DebugReverseUpdateList() { SetActive(false); }
  void DebugEditUpdateList() { SetEditActive(true); }
  void DebugReverseEditUpdateList() { SetEditActive(false); }

  void OnCreated() override { SetActive(true); }

  std::vector<Ref<SceneObject>> _play_active_object_list;
  std::vector<Ref<SceneObject>> _play_unactive_object_list;
  std::vector<Ref<SceneObject>> _edit_active_object_list;
  std::vector<Ref<SceneObject>> _edit_unactive_object_list;

 private:
  ENGINE_DESCRIBE(DebugObjectControler, Component, _play_active_object_list, _play_unactive_object_list,
                  _edit_active_object_list, _edit_unactive_object_list, DebugUpdateList,
                  DebugReverseUpdateList, DebugEditUpdateList, DebugReverseEditUpdateList)
};

}  // namespace tovrik
