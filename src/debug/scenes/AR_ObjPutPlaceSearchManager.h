// Finding a place for a diorama, and leaving it there.
#pragma once

#include "platform/ArSession.h"
#include "src/figure/ZRDiorama.h"

namespace engine {
class Button;
class RichText;
class Slider;
}  // namespace engine

namespace tovrik {

// The diorama follows what the middle of the screen points at, until it is put down.
class AR_ObjPutPlaceSearchManager : public Component {
 public:
  enum class AR_ObjPutMode { None, ObjPuted };

  void SetData();
  void UpdateFrame();
  void OnDestroyed() override;

  // None for a file that is missing or damaged.
  static ZRDiorama::ModelPtr LoadZRDioramaModel(const std::string& path);

  Ref<Button> _obj_put_button;
  Ref<Button> _obj_put_release_button;
  Ref<Button> _session_reset_button;
  Ref<Button> _obj_scale_button;
  Ref<RichText> _obj_scale_text;
  Ref<Button> _diorama_display_change_button;
  Ref<RichText> _diorama_display_change_text;
  Ref<Slider> _obj_height_slider;
  Ref<RichText> _obj_height_value_text;
  Ref<SceneObject> _ar_obj_parent;  // on the place that was found
  Ref<SceneObject> _ar_obj_group;   // below it, above the place by what the slider says
  Ref<platform::ArSession> _session;
  Ref<platform::ArRaycastManager> _raycast_manager;
  Ref<platform::ArPlaneManager> _ar_plane_manager;  // on the room: its scale says how small things look in it
  Ref<SceneObject> _search_explanation_obj;

  // ---- No screen calls these ----
  Ref<ZRObj> GetDioramaObj() const { return _diorama_obj; }  // its background; none before it is loaded

 private:
  Task LoadDioramaData();
  Ref<DepthOfField> GetDepthOfField_Diorama() const;
  void UpdateModeNone();
  void OnObjePutButton();
  void OnObjePutReleaseButton();
  void SetPut(bool is_put);
  void SetFound(bool is_found);
  void ChangeScale();
  void SetHeight(float value);
  void ChangeDioramaDisplay();

  ZRDiorama::Ptr _diorama;
  Ref<ZRObj> _diorama_obj;
  std::vector<platform::ArHit> _ar_hits;
  float _default_obj_scale = 1;
  float _ar_obj_default_pos_y = 0;
  AR_ObjPutMode _obj_put_mode = AR_ObjPutMode::None;

  ENGINE_DESCRIBE(AR_ObjPutPlaceSearchManager, Component, _obj_put_button, _obj_put_release_button,
                  _session_reset_button, _obj_scale_button, _obj_scale_text, _diorama_display_change_button,
                  _diorama_display_change_text, _obj_height_slider, _obj_height_value_text, _ar_obj_parent,
                  _ar_obj_group, _session, _raycast_manager, _ar_plane_manager, _search_explanation_obj)
};

}  // namespace tovrik
