// A strip of banners that stand in the layout, to step through. No screen calls this.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Button;
class Image;
}  // namespace engine

namespace tovrik {

class ShopBannerView : public Component {
 public:
  void OnCreated() override;

  Ref<SceneObject> _content;  // has the banners side by side
  Ref<Button> _next_button;
  Ref<Button> _back_button;
  std::vector<Ref<Image>> _banner_num_icons;  // a dot for each
  Color _default_color{1, 1, 1, 1};
  Color _display_color{0, 0, 0, 1};  // of the dot of the banner that is shown
  int _banner_num = 4;
  float _banner_width = 780;

 private:
  void Step(int pages);
  Task Move();

  int _index = 0;
  TaskHandle _move;

  ENGINE_DESCRIBE(ShopBannerView, Component, _content, _next_button, _back_button, _banner_num_icons,
                  _default_color, _display_color, _banner_num, _banner_width)
};

}  // namespace tovrik
