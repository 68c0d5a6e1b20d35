/*
 * Gives the same close action to the child "Mask", the cross and the back key, and the cancel
 * sound to the two buttons.
 */
#include "src/ui/SheetClosing.h"

#include "engine/ui/Button.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

void BindSheetClosing(SceneObject& sheet, const Ref<Button>& cross, const Action& close) {
  for (const Ref<Button>& button : {sheet.Find("Mask")->Get<Button>(), cross})
    Util::SetButtonAct(button, close, DEFAULT_SE::CANCEL);
  AndroidBackButtonMgr::Instance().AddBackBtnAct(close, sheet);
}

}  // namespace tovrik
