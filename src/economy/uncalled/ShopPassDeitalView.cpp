/*
 * Shows the name and description of the pass in an offer and reports the OK button to the host.
 */
#include "src/economy/uncalled/ShopPassDeitalView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "src/content/ItemTables.h"
#include "src/content/MDataMgr.h"
#include "src/economy/shop/ShopItemSetInfo.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(ShopPassDeitalView)

void ShopPassDeitalView::SetData(const std::shared_ptr<ApiExchangeShopMgr::ShopDataModel>& offer) {
  const auto items = ShopItemSetInfo::ReadItems(offer->model->item_json);
  // The first item's id is looked up as a pass. Without items or a matching pass, the texts stay
  // as they were.
  const auto pass =
      items.empty() ? nullptr : MDataMgr::Instance().GetModelMgr<MPassModelMgr>().Find(items.front().item_id);
  if (pass) {
    MDataMgr::Instance().SetText(_name_text, pass->name_id);
    MDataMgr::Instance().SetText(_description_text, pass->description_id);
  }
  Util::SetButtonAct(_ok_button, [this, offer] {
    // Tested at the tap, so a window without a host does nothing.
    if (_interfaceObject) _interfaceObject->OnOKButtonDown(offer);
  });
}

}  // namespace tovrik
