// The camera that goes round the figures by itself, to be photographed and filmed.
#pragma once

#include "src/editor/EditedWork.h"

namespace tovrik {

class EditLens;
class EditSelection;
class ModeScope;
struct MAutoCameraModel;

class EditAutoCamera : EditPart {
 public:
  // Where a camera stands in its parent, and how wide it sees.
  struct CameraModel {
    Vec3 pos{0};
    Quat rot = NO_ROTATION;
    Vec3 scale{1};
    float fov = 0;

    void Copy_FromCam(const Camera& camera);
    void toCam(Camera& camera) const;
  };

  EditAutoCamera(EditedWork& work, EditLens& lens, EditSelection& selection)
      : EditPart(work), _lens(lens), _selection(selection) {}

  void StartAutoCamera();  // about the selected figure, or all of them

 private:
  Task PlayAutoCamera(std::vector<Ref<ZRObj>> targets);
  Action PutsBack();  // gives what restores the editor as it is now
  void HideEditor(ModeScope& hidden);
  void BindEnd();
  void BindPatterns();
  void Pause(bool is_pause);
  void Play(const MAutoCameraModel& pattern);

  EditLens& _lens;
  EditSelection& _selection;
};

}  // namespace tovrik
