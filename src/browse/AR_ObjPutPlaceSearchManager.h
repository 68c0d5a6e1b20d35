// Looking for a floor or table, and putting the figure there.
#pragma once

#include "platform/ArSession.h"
#include "src/browse/AR_ObjItem.h"

namespace engine {
class Button;
}

namespace tovrik::AR_Figure {

class AR_FigureView;

class AR_ObjPutPlaceSearchManager : public Component {
 public:
  // SearchNone lasts until the figure is loaded and a surface is hit; WaitObjPut accepts the tap
  // that places it.
  enum class AR_ObjPutMode { SearchNone, WaitObjPut };

  // Comes before SetData, which passes the names on to the new item.
  void Startup(const std::string& zr_name, const std::string& pose_name);
  void SetData(AR_FigureView& ar_figure_view, Ref<ZRObj> create_zr_obj);
  void UpdateFrame();
  void Show();
  void Hide();
  // Destroys the item and resets the session; SetData has to make a new item after it.
  void EndAR();
  // Starts the search again but keeps the loaded item, so nothing is loaded twice.
  void OnSeesionResetAsync();
  Ref<AR_ObjItem> GetAR_ObjItem() const { return _ar_obj_item; }

  Ref<SceneObject> _ui_group_obj;
  Ref<Button> _session_reset_button;
  Ref<SceneObject> _search_explanation_obj;
  Ref<SceneObject> _touch_explanation_obj;
  Ref<SceneObject> _no_tracking_explanation_obj;  // where surfaces are guessed
  Ref<AR_ObjItem> _ar_obj_item_prefab;
  Ref<SceneObject> _ar_circle_prefab;
  Ref<SceneObject> _ar_shadow_prefab;
  // Parent of the item, which also takes its layer from here.
  Ref<SceneObject> _ar_obj_group;
  Ref<platform::ArSession> _session;
  Ref<platform::ArRaycastManager> _raycast_manager;
  Ref<platform::ArPlaneManager> _ar_plane_manager;

 private:
  Task WaitLoad();
  void PutObj(Vec2 pixels);
  void SetMode(AR_ObjPutMode mode);
  void SetActiveARPanel(bool state);

  Ref<AR_FigureView> _ar_figure_view;
  // Null until SetData and again after EndAR, so users of it that can run outside that span test
  // it.
  Ref<AR_ObjItem> _ar_obj_item;
  AR_ObjPutMode _obj_put_mode = AR_ObjPutMode::SearchNone;
  std::string _create_zr_name;
  std::string _create_pose_name;
  // Filled by both the search ray and the tap's ray; it holds the results of the last cast.
  std::vector<platform::ArHit> _ar_hits;

  ENGINE_DESCRIBE(AR_ObjPutPlaceSearchManager, Component, _ui_group_obj, _session_reset_button,
                  _search_explanation_obj, _touch_explanation_obj, _no_tracking_explanation_obj,
                  _ar_obj_item_prefab, _ar_circle_prefab, _ar_shadow_prefab, _ar_obj_group, _session,
                  _raycast_manager, _ar_plane_manager)
};

}  // namespace tovrik::AR_Figure
