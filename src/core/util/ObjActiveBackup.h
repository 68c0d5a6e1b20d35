// Hiding parts of the screen for a while.
#pragma once

#include "src/core/Common.h"

#include <deque>

namespace tovrik {

// Remembers whether objects were active, as often as it is told: each Restore goes one step back.
class ObjActiveBackup {
 public:
  struct DATA {
    Ref<SceneObject> obj;
    std::vector<bool> active_history;  // the latest is the last
  };

  void AddBackup(Ref<SceneObject> obj);
  void AddBackupAndSetActive(Ref<SceneObject> obj, bool is_active);
  void Restore();

  std::vector<DATA> _data_list;

  // ---- No screen calls these ----
  void AddBackupAndSetActive(Ref<SceneObject> base, std::string_view path, bool is_active);
  // A new entry, not in the list, when the object has none.
  DATA Find(Ref<SceneObject> obj) const;
};

// An object with one remembered state.
class ObjActiveMgrData {
 public:
  explicit ObjActiveMgrData(SceneObject& obj) : _obj(obj), _prev_active(obj.IsActiveSelf()) {}

  Ref<SceneObject> _obj;
  std::vector<std::string> _group_name_list;
  bool _prev_active;

  // ---- No screen calls these ----
  // Gives the object its remembered state, or hides it, whose state is remembered anew if overwriting.
  void SetPrevActive(bool is_active, bool is_overwriting);
  void AddGroup(const std::string& name);
  bool IsAppropriateGroup(const std::string& name) const;
};

// Objects that are hidden and shown again together, all or by group.
class ObjActiveMgr {
 public:
  std::deque<ObjActiveMgrData> _obj_active_mgr_data_list;

  // ---- No screen calls these ----
  // The entry lives as long as the manager.
  ObjActiveMgrData& AddObj(SceneObject& obj);
  void SetActiveAll(bool is_active, bool is_overwriting);
  void SetActiveGroup(const std::string& group, bool is_active, bool is_overwriting);
};

}  // namespace tovrik
