// Putting stamps on a photo.
#pragma once

#include "src/core/Common.h"
#include "src/net/IStamp.h"

namespace tovrik {

class Stamp2CreateManager;

// The controls; the stamps themselves stand in the layer over the photo.
class Stamp2EditManager : public Component {
 public:
  void Startup();
  // Runs with false before each change.
  void SetAddBackupLogAct(std::function<void(bool)> action) { _add_backup_log_act = std::move(action); }
  // Shows these stamps in place of those that are there, and offers the worlds' stamps. None: what is there
  // stays.
  void CreateStampList(const std::vector<IStampModel>* stamps, std::vector<int> world_ids,
                       Action callback = {});
  void StartEditView(Action end_action);
  void RestartEditView(bool is_edit_mode);
  void ShowStampCanvas();
  void HideStampCanvas();
  void DeleteAllStamp();
  int GetStampNum() const { return _stamp_num; }
  std::vector<IStampModel> CreateIStampList() const;  // as they are now, the one at the back first

  Ref<Stamp2CreateManager> _stamp_create_manager;

 private:
  std::function<void(bool)> _add_backup_log_act;
  int _stamp_num = 0;

  ENGINE_DESCRIBE(Stamp2EditManager, Component, _stamp_create_manager)
};

}  // namespace tovrik
