// A whole diorama on the user's own table, to try out how that looks.
#pragma once

#include "src/app/PageBase.h"

namespace tovrik {

class AR_ObjPutPlaceSearchManager;

class AR_DioramaPage : public PageBase {
 public:
  enum class AR_EditMode { None, ObjPutPlaceSearch };

  void OnPreStartFrame() override;
  void StartFrame() override;
  bool IsStartFrameCmpCustom() override { return true; }
  void UpdateFrame() override;

 private:
  Task StartupCoroutin();

  Ref<Camera> _app_system_camera;
  Ref<AR_ObjPutPlaceSearchManager> _obj_put_place_search_manager;
  AR_EditMode _edit_mode = AR_EditMode::ObjPutPlaceSearch;

  ENGINE_DESCRIBE(AR_DioramaPage, PageBase, _app_system_camera, _obj_put_place_search_manager)
};

}  // namespace tovrik
