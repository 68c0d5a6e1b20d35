/*
 * Reads what an offer consists of from its JSON and shows it as a strip in which one item is
 * chosen at a time. SetData gives each view its item and a tap action, then chooses the first.
 * Every new choice moves the mark and passes the view's item to the callback, which runs inside
 * SetData for the first one.
 */
#include "src/economy/shop/ShopItemSetInfo.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilJson.h"
#include "src/core/util/UtilPicture.h"
#include "src/core/util/UtilText.h"
#include "src/net/InventoryItem.h"
#include "src/ui/ShowViews.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(ShopItemSetInfo)
ENGINE_COMPONENT(ShopItemSetDetailView)

// ---- The strip --------------------------------------------------------------------------------

std::vector<ShopItemSetInfo::SetItemData> ShopItemSetInfo::ReadItems(const std::string& item_json) {
  try {
    const auto items = Util::JsonDeserialize<SetItemParam>(item_json);
    // Text that holds no object gives an empty list, just as broken JSON does, so callers have one
    // case to handle.
    return items ? items->record_data : std::vector<SetItemData>();
  } catch (const JsonError& error) {
    VekDbg::LogError("What is sold can't be read: " + std::string(error.what()));
    return {};
  }
}

void ShopItemSetInfo::SetData(const std::vector<SetItemData>& items, SelectFunc on_select) {
  // Both must be set before the first choice below. The views may be those of the last offer, and
  // a selection left over could make the first view look chosen already, so that the callback
  // would not run.
  _onSelectFunc = std::move(on_select);
  _select_detail_view = nullptr;
  auto& views = _item_set_detail_view_list;
  ShowViews(views, items.size(), _item_set_detail_view_base->Owner(), _scroll_item_parent);
  for (size_t i = 0; i < items.size(); ++i)
    views[i]->SetData(items[i], [this, view = views[i]] { OnSelectItem(view); });
  _scroll_rect->StopMovement();
  _scroll_rect->SetNormalizedPosition(Axis::Horizontal, 0);
  _detail_num_text->SetText("(" + std::to_string(items.size()) + ")");
  // Without items the callback isn't called at all.
  if (!items.empty()) OnSelectItem(views.front());
}

void ShopItemSetInfo::OnSelectItem(Ref<ShopItemSetDetailView> view) {
  // A second tap on the chosen item does nothing, so the listener doesn't start its work again.
  if (view == _select_detail_view) return;
  if (_select_detail_view) _select_detail_view->SetSelect(false);
  _select_detail_view = view;
  view->SetSelect(true);
  _onSelectFunc(view->GetSetItemData());
}

// ---- One of its items ---------------------------------------------------------------------------

void ShopItemSetDetailView::SetData(const ShopItemSetInfo::SetItemData& item, Action on_tap) {
  _set_item_data = item;
  // The view may have shown another item. Its icon is cleared at once, and its load is stopped so
  // that it can't arrive over the new one.
  _item_image->SetSprite(Util::NullSprite());
  _loading.Stop();
  _loading = CoroutineHandler::StartStaticCoroutine(Util::SetItemIconImageAssetBundle(
      _item_image, item.item_type, item.item_id, item.item_id_param1, item.item_id_param2));
  Util::SetButtonAct(_item_button, std::move(on_tap));
  _num_text->SetText("×" + Util::WithSeparators(item.num));
  // Stones never get this mark, even when the user has none.
  _not_have_object->SetActive(item.item_type != ItemType::Stone &&
                              !InventoryItem::OfUser().IsHaveItem(item.item_type, item.item_id,
                                                                  item.item_id_param1, item.item_id_param2));
  SetSelect(false);
}

void ShopItemSetDetailView::SetSelect(bool is_selected) {
  _select_object->SetActive(is_selected);
}

}  // namespace tovrik
