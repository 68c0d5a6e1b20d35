// Short messages that go by themselves.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Animator;
class RichText;
}  // namespace engine

namespace tovrik {

// Lasts as long as its animation.
class InfoPopupView : public Component {
 public:
  void ChangeText(const std::string& key);
  void Show() {
    Owner().MoveToFront();  // all have the same place
    Owner().SetActive(true);
  }
  void Hide() { Owner().SetActive(false); }
  bool IsActive() const { return Owner().IsActiveSelf(); }

  void OnLateFrame() override;

  Ref<RichText> _text;
  Ref<Animator> _animation;

 private:
  ENGINE_DESCRIBE(InfoPopupView, Component, _text, _animation)
};

class InfoPopupManager : public Component {
 public:
  // Beside those that are still shown.
  void ShowInfoPopup(const std::string& key);

  Ref<InfoPopupView> _template;

 private:
  std::vector<Ref<InfoPopupView>> _list;  // used again and again

  ENGINE_DESCRIBE(InfoPopupManager, Component, _template)
};

}  // namespace tovrik
