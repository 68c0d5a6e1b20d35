/*
 * Shows the names of accepted goods in a dialog made for one showing. Create loads the prefab and
 * makes the outer component the host of the inner dialog. Either button or the back key starts the
 * hiding, whose end reaches OnClose through that host, and there the object is destroyed and the
 * callback run.
 */
#include "src/economy/store/PurchaseConfirmDialog.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiLayer.h"
#include "src/content/EconomyTables.h"
#include "src/core/util/UtilObject.h"
#include "src/economy/store/ShopItemName.h"
#include "src/ui/UtilBinding.h"

#include <algorithm>

namespace tovrik {

ENGINE_COMPONENT(PurchaseConfirmDialog)
ENGINE_COMPONENT(PurchaseConfirmDialogWithCanvas)

void PurchaseConfirmDialog::Init(Host<IPurchaseConfirmDialog> host) {
  _interfaceObject = host;
  for (const Ref<Button>& button : {_maskButton, _ok_button})
    Util::SetButtonAct(button, [this] { HideAnim(); });
}

void PurchaseConfirmDialog::OnHideCallback() {
  if (_interfaceObject) _interfaceObject->OnClose();
}

PurchaseConfirmDialogWithCanvas& PurchaseConfirmDialogWithCanvas::Create(Action end_callback) {
  auto& made = Resources::Load<Template>("Prefabs/PurchaseConfirmDialogWithCanvas")
                   ->Instantiate<PurchaseConfirmDialogWithCanvas>();
  Util::PutInFront(*made._canvas);
  // Without this host OnHideCallback would have nobody to tell, and the callback wouldn't run.
  made._purchaseConfirmDialog->Init(made);
  made._endCallback = std::move(end_callback);
  return made;
}

void PurchaseConfirmDialogWithCanvas::SetStoreItemIdList(const std::vector<int>& shop_item_ids) {
  MShopModelMgr rows;
  rows.Load();
  std::string text;
  // The line break goes before each name but the first, so SetText counts as many lines as there
  // are names.
  for (const int id : shop_item_ids) text += (text.empty() ? "" : "\n") + ShopItemName(rows, id);
  SetText(text);
}

void PurchaseConfirmDialogWithCanvas::SetText(const std::string& text) {
  // Height by lines, within limits: 3 lines give 466, raised to 520; 10 give 704; 20 give 1044,
  // cut to 1040. An empty text counts as one line.
  constexpr float TITLE_AND_BUTTON = 364, LINE = 34, LEAST = 520, MOST = 1040;
  const Ref<RichText>& label = _purchaseConfirmDialog->_text;
  const auto lines = static_cast<float>(std::ranges::count(text, '\n') + 1);
  label->Owner().Parent()->Rect().SetSize(Axis::Vertical,
                                          std::clamp(TITLE_AND_BUTTON + LINE * lines, LEAST, MOST));
  label->SetText(text);
}

void PurchaseConfirmDialogWithCanvas::OnClose() {
  Owner().Destroy();  // first, so that it goes whatever the callback does
  Run(_endCallback);
}

}  // namespace tovrik
