/*
 * Fills a list with one cell for each reward item, showing its icon, name and count. The list is
 * cleared first, so a dialog can be given new items.
 */
#include "src/ui/RewardItemDetailDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/util/UtilPicture.h"
#include "src/core/util/UtilText.h"

namespace tovrik {

ENGINE_COMPONENT(RewardItemDetailView)
ENGINE_COMPONENT(RewardItemDetailDialog)

void RewardItemDetailView::SetData(const ResponseItemData& item) {
  // The icon is set by a coroutine, so the old sprite is taken away first, or it could stand
  // beside the new item's name for a while.
  _item_icon->SetSprite(Util::NullSprite());
  CoroutineHandler::StartStaticCoroutine(Util::SetItemIconImageAssetBundle(
      _item_icon, item.item_type, item.item_id, item.item_id_param1, item.item_id_param2));
  MDataMgr::Instance().SetTextItemName(_item_name_text, item.item_type, item.item_id, item.item_id_param1,
                                       item.item_id_param2);
  _item_num_text->SetText("×" + Util::WithSeparators(item.num));
}

void RewardItemDetailDialog::SetData(const std::vector<ResponseItemData>& items) {
  constexpr float MAX_HEIGHT = 392;
  _list->ClearAll();
  for (const ResponseItemData& item : items) _list->AddItem<RewardItemDetailView>()->SetData(item);
  _list->FitHeight(MAX_HEIGHT);
}

}  // namespace tovrik
