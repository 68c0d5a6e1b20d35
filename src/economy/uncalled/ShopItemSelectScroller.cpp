/*
 * Shows a view for each row of a shop list, with picture, price and pickup mark, and passes the
 * row to the callback when its button is tapped. The scroller gets the views from ShowViews, then
 * fills them in the order of the rows.
 */
#include "src/economy/uncalled/ShopItemSelectScroller.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/core/util/UtilText.h"
#include "src/ui/ShowViews.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(ShopItemDataView)
ENGINE_COMPONENT(ShopItemSelectScroller)

void ShopItemDataView::SetData(const MShopModelMgr::RowPtr& row, SelectFunc on_select) {
  // The file name is the id in nine digits, so 1 becomes 000000001.
  _thumbnail_image->SetSprite(
      Resources::Load<Sprite>("Shop/ShopItem/" + Util::Digits(row->thumbnail_image_id, 9)));
  _price_text->SetText(Util::WithSeparators(row->price));
  _pickup_object->SetActive(row->pickup != 0);
  // The button keeps its own copies of the row pointer and the callback.
  Util::SetButtonAct(_button, [row, on_select = std::move(on_select)] { on_select(row); });
}

void ShopItemSelectScroller::SetData(const MShopModelMgr::List& rows,
                                     const ShopItemDataView::SelectFunc& on_select) {
  ShowViews(_item_list, rows.size(), _item_base->Owner(), _content);
  for (size_t i = 0; i < rows.size(); ++i) _item_list[i]->SetData(rows[i], on_select);
}

}  // namespace tovrik
