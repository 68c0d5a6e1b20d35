// The user's name, icon and level on the home page.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Button;
class Image;
class RichText;
class Slider;
}  // namespace engine

namespace tovrik {

class PlayerInfo : public Component {
 public:
  void Init(Action action);
  // Reads the icon file anew.
  void UpdateUserInfo();
  // The user's own icon, or the one that all have at first. None when there is neither.
  static void ShowUserIcon(Image& image);

  Ref<Button> _button;
  Ref<Image> _userIconImage;
  Ref<Slider> _expGage;
  Ref<RichText> _playerNameText;
  Ref<RichText> _lvText;

 private:
  ENGINE_DESCRIBE(PlayerInfo, Component, _button, _userIconImage, _expGage, _playerNameText, _lvText)
};

}  // namespace tovrik
