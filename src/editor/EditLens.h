// What the lens leaves soft: only photos are, each view as the user wants it.
#pragma once

#include "src/editor/EditedWork.h"

namespace tovrik {

class EditLens : EditPart {
 public:
  enum class CAM_DOF_STATE { NONE = -1, NOT_ACTIVE, ACTIVE };

  using EditPart::EditPart;

  DOFParam GetDofParam() const;
  void SetDOFParam(const DOFParam& param);
  void SetEnableDepthOfField(bool is_enable);
  bool GetEnableDepthOfField() const { return GetDofParam().is_enable; }
  bool IsTargetCameraDOFEnabled(int camera_index) const;
  void SetCameraDOFEnable(const std::vector<CAMERA_DATA>& cameras);
  void KeepCameraDOFEnable();  // of the view that is left, or whose step is

 private:
  std::array<CAM_DOF_STATE, 3> _dof_enable_ary{CAM_DOF_STATE::NONE, CAM_DOF_STATE::NONE, CAM_DOF_STATE::NONE};
};

}  // namespace tovrik
