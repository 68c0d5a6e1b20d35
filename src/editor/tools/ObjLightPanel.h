// The light of a prop: its colour, how strong it is and how far it reaches.
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "src/figure/ZRObj.h"
#include "src/ui/AnimEndBehaviour.h"

namespace tovrik {

class EditPage;

class ObjLightPanel : public AnimEndBehaviour {
 public:
  // The action runs once, however the panel is closed.
  void StartDlg(EditPage& page, ZRObj& obj, Action close_action);
  void OnFrame() override;  // closes when the prop is gone
  void OnHideCallback() override { Run(std::exchange(_close_action, nullptr)); }
  void OnBackKey() override { Hide(); }

  Ref<EditPage> _edit_page;
  Ref<Slider> _hue_slider;
  Ref<Slider> _saturation_slider;
  Ref<Slider> _pow_slider;
  Ref<Slider> _range_slider;
  Ref<Graphic> _color_image;
  Ref<Button> _ok_btn;

 private:
  void Apply();

  Ref<ZRObj> _zr_obj;
  Action _close_action;

  ENGINE_DESCRIBE(ObjLightPanel, AnimEndBehaviour, _hue_slider, _saturation_slider, _pow_slider,
                  _range_slider, _color_image, _ok_btn)
};

}  // namespace tovrik
