/*
 * Makes the purchase warning together with its own canvas, puts it in front and has it removed
 * when the dialog closes; Create doesn't show it, so the caller must call Show.
 */
#include "src/economy/shop/DeferredPurchaseWarningDialogView.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/UiLayer.h"
#include "src/core/util/UtilObject.h"

namespace tovrik {

ENGINE_COMPONENT(DeferredPurchaseWarningDialogView)
ENGINE_COMPONENT(DeferredPurchaseWarningDialogViewWithCanvas)

DeferredPurchaseWarningDialogViewWithCanvas& DeferredPurchaseWarningDialogViewWithCanvas::Create(
    Action callback) {
  auto& made = Resources::Load<Template>("Shop/DeferredPurchaseWarningDialogViewWithCanvas")
                   ->Instantiate<DeferredPurchaseWarningDialogViewWithCanvas>();
  Util::PutInFront(*made._canvas);
  made._deferredPurchaseWarningDialogView->SetHideAnimFunc(std::move(callback));
  // Kept apart from the caller's callback, so the object is destroyed on hiding even when that
  // callback is empty.
  made._deferredPurchaseWarningDialogView->_on_close = [&made] { made.Owner().Destroy(); };
  return made;
}

}  // namespace tovrik
