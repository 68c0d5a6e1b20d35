// The AR view as a page of its own, for a package of the catalogue.
#pragma once

#include "src/app/PageBase.h"
#include "src/browse/AR_FigureView.h"

namespace tovrik::AR_Figure {

class AR_FigurePage : public PageBase {
 public:
  struct Params {
    std::optional<std::string> ZR_NAME;
    std::optional<std::string> POSE_NAME;
    BOOST_DESCRIBE_CLASS(Params, (), (ZR_NAME, POSE_NAME), (), ())
  };
  void OnPreStartFrame() override;
  void StartFrame() override;
  void DestroyFrame() override;
  bool IsStartFrameCmpCustom() override { return true; }

  Ref<Camera> _app_system_camera;
  Ref<AR_FigureView> _ar_figure_view;

 private:
  Task StartupCoroutin();

  ENGINE_DESCRIBE(AR_FigurePage, PageBase, _app_system_camera, _ar_figure_view)
};

}  // namespace tovrik::AR_Figure
