/*
 * Fills the labels for an item's count before, after and used, and starts loading its icon. Labels
 * and icon that are not assigned are passed over, so a layout may leave some out.
 */
#include "src/ui/widgets/UseItemInfoView.h"

#include "engine/core/ComponentType.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/util/UtilText.h"

namespace tovrik {

ENGINE_COMPONENT(UseItemInfoView)

namespace {

void SetLabel(Ref<RichText> label, const std::string& text) {
  if (label) label->SetText(text);
}

}  // namespace

void UseItemInfoView::SetItemIcon(int item_type, int item_id, int param1, int param2) {
  if (!_item_icon) return;
  CoroutineHandler::StartStaticCoroutine(
      Util::SetItemSmallIconImageAssetBundle(_item_icon, item_type, item_id, param1, param2));
  // Switched on right after the start of the coroutine, without waiting here for its end.
  _item_icon->Owner().SetActive(true);
}

void UseItemInfoView::SetItemValue(int64_t before, int64_t use) {
  const int64_t after = before - use;
  SetLabel(_item_value_before_num_text, Util::WithSeparators(before));
  SetLabel(_item_value_after_num_text, Util::WithSeparators(after));
  SetLabel(_item_use_num_text, "(-" + Util::WithSeparators(use) + ")");
  // With 5 in stock and 8 used, after is -3 and takes the shortage colour; exactly 0 keeps the
  // default one.
  if (_item_value_after_num_text)
    _item_value_after_num_text->SetColor(after < 0 ? _shortage_text_color : _default_text_color);
}

void UseItemInfoView::HideItemIcon() {
  if (_item_icon) _item_icon->Owner().SetActive(false);
}

void UseItemInfoView::Show() {
  Owner().SetActive(true);
}

void UseItemInfoView::Hide() {
  Owner().SetActive(false);
}

}  // namespace tovrik
