// The editor's way into the AR view.
#pragma once

#include "src/browse/AR_FigureView.h"

namespace tovrik {

class AR_FigureMode : public Component {
 public:
  // Shows a copy of the figure, until the user goes back.
  void StartAR(Ref<ZRObj> zr_obj, Action end_callback, AR_Figure::ShutterFunc shutter_func);
  void EndAR();
  Ref<SceneObject> GetViewObj() const { return _ar_figure_view->Owner(); }

  Ref<AR_Figure::AR_FigureView> _ar_figure_view;
  bool IsPrayingAR = false;  // the view is open

  // ---- No screen calls these ----
  void Startup() { IsPrayingAR = false; }
  // With a package of the catalogue; empty names mean the usual ones.
  void StartAR(const std::string& zr_name, const std::string& pose_name, Action end_callback,
               AR_Figure::ShutterFunc shutter_func);

 private:
  void SetWayBack(Action end_callback);

  Action _end_callback;

  ENGINE_DESCRIBE(AR_FigureMode, Component, _ar_figure_view)
};

}  // namespace tovrik
