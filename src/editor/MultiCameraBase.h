// The three views of a diorama, each with a toggle.
#pragma once

#include "src/figure/CameraData.h"

#include <map>

namespace engine {
class Toggle;
}

namespace tovrik {

class EditPage;

// Leaving a view remembers the camera with its depth of field, and entering one puts them back. A loaded list
// may come before Init, and stays.
class MultiCameraBase : public Component {
 public:
  static constexpr int MULTI_CAMERA_NUM = 3;

  void Init(EditPage& page);
  void SetActiveCamera(int no);
  // One for each view, the present camera included. Views that were never seen repeat it, and its zoom is
  // that of all.
  std::vector<CAMERA_DATA> CreateCameraDataList();
  void SetCameraDataList(const std::vector<CAMERA_DATA>& list);
  CAMERA_DATA GetNowCameraData();
  int GetSelectCameraNo() const { return _select_camera_no; }  // -1 before Init
  // Its toggles, anew.
  void CreateButton();
  Ref<SceneObject> GetToggleListParent() const { return _toggle_parent; }

  // While the camera is elsewhere for a time, this gives the selected view what it is to keep.
  std::function<void(CAMERA_DATA&)> _keep_act;
  Action _leave_act;                      // the selected view is kept, and another one comes
  std::vector<Ref<Toggle>> _toggle_list;  // in the views' order
  Ref<SceneObject> _toggle_parent;        // with a ToggleGroup

 private:
  CAMERA_DATA TakeCamera() const;
  void SaveSelectCam();
  void SaveInitSelectCam();

  int _select_camera_no = -1;
  std::map<int, CAMERA_DATA> _cam_data_dict;  // -1: as the camera was before the first view
  Ref<EditPage> _edit_page;

  ENGINE_DESCRIBE(MultiCameraBase, Component, _toggle_parent)
};

}  // namespace tovrik
