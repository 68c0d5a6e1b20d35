/*
 * Fills and opens the window for received items: one item goes to the large picture with its
 * number, several go to the inherited list. For the first half second after Show its two closing
 * buttons do nothing.
 */
#include "src/ui/GotItemsDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/text/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilText.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(GotItemsDialog)

// An impatient finger taps twice on what pays, and finds this window's button there.
static Task Settle() {
  co_await Seconds{0.5f};
}

void GotItemsDialog::OpenDialog(const LocalizationTextData& text, const std::vector<ResponseItemData>& items,
                                bool is_send_present_box, Action on_close) {
  text.Apply_ToUI(_text);
  const bool is_single = items.size() == 1;
  _picture->Owner().Parent()->SetActive(is_single);
  _list->Owner().SetActive(items.size() > 1);
  if (is_single) {
    const ResponseItemData& item = items.front();
    // The icon loads in a coroutine of its own, so the window opens without waiting for it.
    CoroutineHandler::StartStaticCoroutine(Util::SetItemLargeIconImageAssetBundle(
        _picture, item.item_type, item.item_id, item.item_id_param1, item.item_id_param2));
    _number->SetText("×" + Util::WithSeparators(item.num));
  } else {
    // No items at all end up here too, with both the picture and the list hidden.
    SetData(items);
  }
  _have_limit_obj->SetActive(is_send_present_box);
  SetHideAnimFunc(std::move(on_close));
  Show();
  _settling = StartTask(Settle());
  for (const Ref<Button>& button : {_mask, _close_button})
    Util::SetButtonAct(
        button,
        [this] {
          // Asked anew at each tap: one after 0.3 seconds is ignored, one after 0.6 closes.
          if (!_settling.IsRunning()) Close();
        },
        DEFAULT_SE::CANCEL);
}

}  // namespace tovrik
