/*
 * Fills a row with small pictures and hands the sprite of the selected one to the owner's
 * callback. Taps, the two step buttons and SetData itself all end in OnSelect, which moves the
 * mark, scrolls the row and calls back.
 */
#include "src/economy/uncalled/ShopDetailImageScroller.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "src/ui/ShowViews.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(ShopDetailImage)
ENGINE_COMPONENT(ShopDetailImageScroller)

// ---- A picture --------------------------------------------------------------------------------

void ShopDetailImage::SetData(int image_id, Action on_tap) {
  _image->SetSprite(Resources::Load<Sprite>("Shop/ShopDetail/" + std::to_string(image_id)));
  Util::SetButtonAct(_button, std::move(on_tap));
  SetSelect(false);
}

const std::shared_ptr<Sprite>& ShopDetailImage::GetSprite() const {
  return _image->GetSprite();
}

// ---- All of them ------------------------------------------------------------------------------

void ShopDetailImageScroller::OnCreated() {
  Util::SetButtonAct(_next_button, [this] { Step(1); });
  Util::SetButtonAct(_back_button, [this] { Step(-1); });
}

// The callback must be callable when there are pictures, as the first one is reported before this
// returns.
void ShopDetailImageScroller::SetData(const std::vector<int>& image_ids, SelectFunc on_select) {
  _onSelectFunc = std::move(on_select);
  _image_num = static_cast<int>(image_ids.size());
  _first_index = 0;
  ShowViews(_image_list, image_ids.size(), _image_base->Owner(), _content);
  for (int i = 0; i < _image_num; ++i) _image_list[i]->SetData(image_ids[i], [this, i] { OnSelect(i); });
  if (_image_num > 0) OnSelect(0);
}

void ShopDetailImageScroller::OnSelect(int index) {
  constexpr int VISIBLE = 3;
  constexpr float WIDTH = 72;
  // The old mark goes first: when the same picture is selected again, it ends up marked.
  _image_list[_select_index]->SetSelect(false);
  _select_index = index;
  _image_list[index]->SetSelect(true);
  // Scrolls no further than needed to have the picture among the three in sight. With _first_index
  // 0 and index 3, the lower bound is 1, so the row moves to -72; going back to index 0 then makes
  // it 0 again.
  _first_index = std::clamp(_first_index, std::max(0, index - VISIBLE + 1), index);
  UiRect& content = _content->Rect();
  content.SetAnchoredPosition({-static_cast<float>(_first_index) * WIDTH, content.AnchoredPosition().y});
  _onSelectFunc(_image_list[index]->GetSprite());
}

// After the last one comes the first.
void ShopDetailImageScroller::Step(int images) {
  if (_image_num > 0) OnSelect((_select_index + images + _image_num) % _image_num);
}

}  // namespace tovrik
