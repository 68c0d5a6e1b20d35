// A posed figure on a table of the user's own, as the device's camera sees it.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Camera;
}
namespace platform {
class HandheldControl;
}

namespace tovrik {

class ZRObj;

namespace AR_Figure {

class AR_ObjPutPlaceSearchManager;
class AR_ObjPutedEditManager;

// Takes a photo; the action that it gets runs when all of that is over.
using ShutterFunc = std::function<void(Action restore)>;

// First the user looks for a place and taps it, then the figure is set up there.
class AR_FigureView : public Component {
 public:
  enum class AR_EditMode { None, ObjPutPlaceSearch, ObjPutedEdit };

  inline static const std::string DEFAULT_ZR_NAME = "Mano_tan";
  inline static const std::string DEFAULT_POSE_NAME = "Pose0";

  void Startup(Ref<ZRObj> create_zr_obj, ShutterFunc shutter_func);
  void Startup(const std::string& zr_name, const std::string& pose_name, ShutterFunc shutter_func);
  void NextMode();  // the figure was put down
  void BackMode();  // it is taken up again
  void EndAR();
  Ref<Camera> GetCamera() const { return _camera; }

  void OnFrame() override;

  Ref<AR_ObjPutPlaceSearchManager> _obj_put_place_search_manager;
  Ref<AR_ObjPutedEditManager> _obj_puted_edit_manager;
  Ref<platform::HandheldControl> _handheld;
  Ref<Camera> _camera;
  AR_EditMode _edit_mode = AR_EditMode::ObjPutPlaceSearch;

 private:
  void Startup(const std::string& zr_name, const std::string& pose_name, Ref<ZRObj> create_zr_obj,
               ShutterFunc shutter_func);

  ENGINE_DESCRIBE(AR_FigureView, Component, _obj_put_place_search_manager, _obj_puted_edit_manager, _handheld,
                  _camera)
};

}  // namespace AR_Figure

}  // namespace tovrik
