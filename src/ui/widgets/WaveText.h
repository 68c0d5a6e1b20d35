// A label whose letters move one after the other.
#pragma once

#include "engine/anim/ClipPlayer.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Text.h"
#include "src/core/Common.h"

namespace tovrik {

// One letter.
class WaveTextItem : public Component {
 public:
  void SetText(const std::string& text, std::shared_ptr<Font> font);
  void PlayAnimation();

  Ref<TextGraphic> _text;
  Ref<ClipPlayer> _animation;

 private:
  ENGINE_DESCRIBE(WaveTextItem, Component, _text, _animation)
};

class WaveText : public Component {
 public:
  void OnEnabled() override;
  void OnFrame() override;

  Ref<TextGraphic> _origin_text;  // never drawn itself
  Ref<SceneObject> _parent;       // of the letters
  Ref<WaveTextItem> _base_text;   // what letters are copied from
  Ref<LayoutGroup> _layout_group;
  float _delay_put_second = 0.1f;

  // ---- No screen calls these ----
  void SetText(const std::string& text);

 private:
  void BuildLetters();
  Task Wave(size_t count);

  std::vector<Ref<WaveTextItem>> _text_list;
  std::string _disp_text;

  ENGINE_DESCRIBE(WaveText, Component, _origin_text, _parent, _base_text, _layout_group, _delay_put_second)
};

}  // namespace tovrik
