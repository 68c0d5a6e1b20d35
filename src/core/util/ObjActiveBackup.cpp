/*
 * Switches objects on and off and remembers how they were. ObjActiveBackup keeps a stack of states
 * for each object, pushed before a change and popped by Restore. ObjActiveMgr keeps a single state
 * in each entry and applies it to all entries or to those of a group.
 */
#include "src/core/util/ObjActiveBackup.h"

#include "src/core/VekDbg.h"
#include "src/core/util/UtilObject.h"

namespace tovrik {

void ObjActiveBackup::AddBackup(Ref<SceneObject> obj) {
  if (!obj) return;
  auto data =
      std::find_if(_data_list.begin(), _data_list.end(), [&](const DATA& known) { return known.obj == obj; });
  // insert returns the new entry, so the push below serves old and new ones alike. It also gives a
  // new entry its first state, which Restore's back() relies on.
  if (data == _data_list.end()) data = _data_list.insert(data, DATA{obj, {}});
  data->active_history.push_back(obj->IsActiveSelf());
}

void ObjActiveBackup::AddBackupAndSetActive(Ref<SceneObject> obj, bool is_active) {
  if (!obj) return;
  // Has to come before SetActive, or the new state would be remembered instead of the old one.
  AddBackup(obj);
  obj->SetActive(is_active);
}

void ObjActiveBackup::AddBackupAndSetActive(Ref<SceneObject> base, std::string_view path, bool is_active) {
  AddBackupAndSetActive(Util::GetFindGameObj(base, path), is_active);
}

void ObjActiveBackup::Restore() {
  // Showing an object may hide others by way of this backup.
  std::vector<std::pair<Ref<SceneObject>, bool>> states;
  for (DATA& data : _data_list) {
    if (!data.obj) continue;
    // An active object that was hidden twice has the history true, false: the first Restore leaves
    // it hidden, the second shows it.
    states.emplace_back(data.obj, data.active_history.back());
    data.active_history.pop_back();
  }
  // Used-up entries go before any object is switched, so a backup made during the switching finds
  // a list in order.
  std::erase_if(_data_list, [](const DATA& data) { return data.active_history.empty(); });
  // An object may have gone while those before it were switched.
  for (const auto& [obj, is_active] : states)
    if (obj) obj->SetActive(is_active);
  VekDbg::Log("ObjActiveBackup 残り登録数 : " + std::to_string(_data_list.size()));
}

ObjActiveBackup::DATA ObjActiveBackup::Find(Ref<SceneObject> obj) const {
  for (const DATA& data : _data_list)
    if (data.obj == obj) return data;
  return {};
}

void ObjActiveMgrData::SetPrevActive(bool is_active, bool is_overwriting) {
  if (!_obj) return;
  // Hiding twice with overwriting remembers the hidden state the second time, and showing then
  // leaves the object hidden.
  if (!is_active && is_overwriting) _prev_active = _obj->IsActiveSelf();
  // Showing never brings up an object that was remembered as hidden.
  _obj->SetActive(is_active && _prev_active);
}

void ObjActiveMgrData::AddGroup(const std::string& name) {
  if (!IsAppropriateGroup(name)) _group_name_list.push_back(name);
}

bool ObjActiveMgrData::IsAppropriateGroup(const std::string& name) const {
  return std::find(_group_name_list.begin(), _group_name_list.end(), name) != _group_name_list.end();
}

ObjActiveMgrData& ObjActiveMgr::AddObj(SceneObject& obj) {
  // A deque doesn't move its elements when it grows at the end, so references returned earlier
  // stay valid.
  return _obj_active_mgr_data_list.emplace_back(obj);
}

void ObjActiveMgr::SetActiveAll(bool is_active, bool is_overwriting) {
  for (ObjActiveMgrData& data : _obj_active_mgr_data_list) data.SetPrevActive(is_active, is_overwriting);
}

void ObjActiveMgr::SetActiveGroup(const std::string& group, bool is_active, bool is_overwriting) {
  for (ObjActiveMgrData& data : _obj_active_mgr_data_list)
    if (data.IsAppropriateGroup(group)) data.SetPrevActive(is_active, is_overwriting);
}

}  // namespace tovrik
