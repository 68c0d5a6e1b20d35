// The camera's angle and distance.
#pragma once

#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "src/ui/AnimEndBehaviour.h"
#include "src/ui/widgets/LongPressButton.h"

namespace tovrik {

class EditPage;

// Keeps no angle or distance of its own: changes go straight to the page's camera, and what is
// shown is read from there.
class CameraSetView : public AnimEndBehaviour {
 public:
  void Setup(EditPage& page);
  void OpenDialog();
  bool IsOpen() const { return IsActive(); }
  void OnBackKey() override;
  void OnFrame() override;  // fingers change the angle too

  Ref<Slider> _fov_slider;
  Ref<RichText> _fov_text;
  Ref<LongPressButton> _near_btn;
  Ref<LongPressButton> _far_btn;
  Ref<Button> _reset_btn;

 private:
  // Empty until Setup. OnFrame waits for it, while the back key and the controls rely on it.
  Ref<EditPage> _edit_page;

  ENGINE_DESCRIBE(CameraSetView, AnimEndBehaviour, _fov_slider, _fov_text, _near_btn, _far_btn, _reset_btn)
};

}  // namespace tovrik
