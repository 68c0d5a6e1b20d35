/*
 * Steps through a strip of banners by sliding its content sideways, then recolors the dots. A
 * button changes _index at once through Step, and Move brings the strip after it over ten frames.
 */
#include "src/economy/uncalled/ShopBannerView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(ShopBannerView)

void ShopBannerView::OnCreated() {
  Util::SetButtonAct(_next_button, [this] { Step(1); });
  Util::SetButtonAct(_back_button, [this] { Step(-1); });
}

// After the last one comes the first.
void ShopBannerView::Step(int pages) {
  // Adding _banner_num keeps the sum from going below zero: back from 0 gives (0 - 1 + 4) % 4 = 3.
  _index = (_index + pages + _banner_num) % _banner_num;
  _move.Stop();
  _move = StartTask(Move());
}

Task ShopBannerView::Move() {
  constexpr int STEPS = 10;
  UiRect& content = _content->Rect();
  // Measured from where the strip is now, so a slide that was cut short still ends at the right
  // banner.
  const float way = -static_cast<float>(_index) * _banner_width - content.AnchoredPosition().x;
  for (int step = 0; step < STEPS; ++step) {
    content.SetAnchoredPosition(content.AnchoredPosition() + Vec2(way / STEPS, 0));
    co_await NextFrame{};
  }
  for (size_t i = 0; i < _banner_num_icons.size(); ++i)
    _banner_num_icons[i]->SetColor(static_cast<int>(i) == _index ? _display_color : _default_color);
}

}  // namespace tovrik
