// The figure that stands in the room, with the circle and the shadow below it.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

class ZRObj;

namespace AR_Figure {

// Circle and shadow stand beside it: they stay on the table when the figure is raised.
class AR_ObjItem : public Component {
 public:
  // A copy of the figure as it stands; or, with none, a package that is loaded.
  void CreateZR(Ref<SceneObject> ar_circle_prefab, Ref<SceneObject> ar_shadow_prefab,
                const std::string& create_zr_name, const std::string& create_pose_name,
                Ref<ZRObj> base_zr_obj);
  // How far above its lowest point the figure's origin is.
  float GetAdjustmentFootPosY() const;
  void AdjustmentFootPos();

  void Show() { SetActive(true); }
  void Hide() { SetActive(false); }
  void SetActiveCircle(bool state) { _ar_circle_obj->SetActive(state); }
  void SetActiveShadow(bool state) { _ar_shadow_obj->SetActive(state); }
  void SetShadowScale(float scale) { _ar_shadow_obj->SetLocalScale(_default_shadow_scale * scale); }
  Ref<ZRObj> GetZRObj() const { return _zr_obj; }
  Ref<SceneObject> GetCircleObj() const { return _ar_circle_obj; }
  Ref<SceneObject> GetShadowObj() const { return _ar_shadow_obj; }

  void OnDestroyed() override;

  Ref<ZRObj> _zr_obj;
  Ref<SceneObject> _ar_circle_obj;
  Ref<SceneObject> _ar_shadow_obj;
  Vec3 _default_shadow_scale{1};
  bool IsLoadEnd = false;
  bool IsLoadFailed = false;  // there is no figure, and there won't be one

 private:
  static Task LoadFigureData(Ref<AR_ObjItem> item, std::string create_zr_name, std::string create_pose_name);
  void SetZRObj(ZRObj& zr_obj);
  void SetActive(bool is_active);

  ENGINE_DESCRIBE(AR_ObjItem, Component, _default_shadow_scale)
};

}  // namespace AR_Figure

}  // namespace tovrik
