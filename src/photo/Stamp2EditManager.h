// Putting stamps on a photo.
#pragma once

#include "src/core/Common.h"
#include "src/figure/IStamp.h"

namespace engine {
class Button;
class UiLayer;
}  // namespace engine

namespace tovrik {

struct CretaeStampModel;
class Stamp2CreateListView;
class Stamp2CreateManager;
class Stamp2ListView;

// The controls: "EditPage/Stamp2EditManager", over the whole screen. The stamps themselves stand in
// "EditPage/StampLayer", which lies over the photo.
class Stamp2EditManager : public Component {
 public:
  void Startup();
  // Runs with false before each change.
  void SetAddBackupLogAct(std::function<void(bool)> action);
  // Shows these stamps in place of those that are there, and offers the worlds' stamps. None: what is there
  // stays. Stamps that the user no longer owns are left out.
  void CreateStampList(const std::vector<IStampModel>* stamps, std::vector<int> world_ids,
                       Action callback = {});
  void StartEditView(Action end_action);
  void RestartEditView(bool is_edit_mode);
  void ShowStampCanvas();
  void HideStampCanvas();
  int GetStampNum() const;
  std::vector<IStampModel> CreateIStampList() const;  // as they are now, the one at the back first

  Ref<Stamp2CreateManager> _stamp_create_manager;

  // ---- No screen calls these ----
  void DeleteAllStamp();

 private:
  using StampModel = std::shared_ptr<CretaeStampModel>;

  void RestoreStamp(const std::vector<IStampModel>& stamps);
  void ClearAllStamp();
  StampModel PlaceStamp(const std::shared_ptr<const MStampModel>& row);
  void OnAddStamp(const std::shared_ptr<const MStampModel>& row);
  void OnSelectStamp(const StampModel& stamp);
  void Select(const StampModel& stamp);  // it alone, or none
  void OnDeleteButton();
  void OnPriorityUpButton(int man_id);
  void OnPriorityDownButton(int man_id);
  void OnStampCopy();
  void OnCloseButton();
  void UpdateStampNum();

  Ref<UiLayer> _stamp_edit_obj;  // shown while stamps are edited, in front of them
  Ref<Stamp2ListView> _stamp2_list_view;
  Ref<Stamp2CreateListView> _stamp2_create_list_view;
  Ref<SceneObject> _delete_cashe_parent;  // hidden
  Ref<Button> _list_open_button;
  Ref<Button> _decision_button;
  Ref<Button> _priority_up_button;
  Ref<Button> _priority_down_button;
  Ref<Button> _delete_button;
  Ref<Button> _copy_button;
  int _stamp_max_num = 10;

  std::function<void(bool)> _add_backup_log_act;
  Action _edit_end_callback;
  StampModel _select_stamp;

  ENGINE_DESCRIBE(Stamp2EditManager, Component, _stamp_create_manager, _stamp_edit_obj, _stamp2_list_view,
                  _stamp2_create_list_view, _delete_cashe_parent, _list_open_button, _decision_button,
                  _priority_up_button, _priority_down_button, _delete_button, _copy_button, _stamp_max_num)
};

}  // namespace tovrik
