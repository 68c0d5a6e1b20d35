// Taking photos, and looking at the scene without any controls.
#pragma once

#include "src/editor/EditedWork.h"

namespace tovrik {

class EditAutoCamera;
class EditSelection;

class EditPhotographing : EditPart {
 public:
  EditPhotographing(EditedWork& work, EditSelection& selection, EditAutoCamera& auto_camera);

  Task StartDioramaPhotographingCoroutine();
  // Of what the user sees now, the AR view included. The callback runs when its panel has closed.
  Task StartPhotographingCoroutine(Action callback);
  std::vector<int> GetWorldIdListTargetProcessingData() const;

  // ---- No screen calls these ----
  static Task StartPhotoSaveConfirmCoroutine();  // tells until it is closed
  void DisableAllButton();                       // of those with which a photo is decorated and saved

 private:
  void OpenDofPanel();
  Task Start_UIOFF_Coroutine();
  Task Start_BgmList_Coroutine();

  EditSelection& _selection;
  const Ref<EditTakePhoto> _panel = _page._take_photo;
};

}  // namespace tovrik
