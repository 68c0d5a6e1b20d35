// What is sharp, and how soft the rest is.
#pragma once

#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "src/figure/CameraData.h"
#include "src/ui/AnimEndBehaviour.h"

namespace tovrik {

class EditPage;

class DOFPanel : public AnimEndBehaviour {
 public:
  void Setup(EditPage& page);
  void StartDlg();
  bool IsOpen() const { return IsActive(); }
  void CloseDlg() { Hide(); }
  void UpdateUI();                      // from what holds now
  void DoubleTapAction(Vec2 position);  // what is there becomes sharp
  void OnHideCallback() override;
  void OnBackKey() override { CloseDlg(); }

  Action _dof_end_action;  // runs once, however the panel is closed

  Ref<Toggle> _enable_tgl;
  Ref<Slider> _focus_distance_slider;
  Ref<Slider> _focal_length_slider;
  Ref<Slider> _aperture_slider;
  Ref<RichText> _focus_distance_text;
  Ref<RichText> _focal_length_text;
  Ref<RichText> _aperture_text;

 private:
  void Change(const std::function<void(DOFParam&)>& change);
  void FitUntouched();
  std::optional<float> FindDistance(Vec2 position) const;  // of what is seen at a point of the screen
  std::optional<float> FindFigureDistance() const;

  Ref<EditPage> _edit_page;
  DOFParam _fitted;  // what the panel has set by itself

  ENGINE_DESCRIBE(DOFPanel, AnimEndBehaviour, _enable_tgl, _focus_distance_slider, _focal_length_slider,
                  _aperture_slider, _focus_distance_text, _focal_length_text, _aperture_text)
};

}  // namespace tovrik
