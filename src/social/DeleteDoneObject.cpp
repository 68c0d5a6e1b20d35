/*
 * Shows a notice that closes by a button, the mask, the back button or after _waitTime; each way
 * runs Close, which tells the host and then hides it.
 */
#include "src/social/DeleteDoneObject.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/core/util/TimeUtil.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::AppSNS {

ENGINE_COMPONENT(DeleteDoneObject)

void DeleteDoneObject::Init(Host<IDeleteDoneObject> host) {
  _interfaceObject = host;
  for (const Ref<Button>& button : {_maskButton, _closeButton})
    Util::SetButtonAct(button, [this] { Close(); });
  Hide();
}

void DeleteDoneObject::Show() {
  // Set before the object is active, so OnFrame never measures from an earlier showing.
  _dateTime = TimeUtil::GetNowInJapan();
  Owner().SetActive(true);
  AndroidBackButtonMgr::Instance().AddBackBtnAct([this] { Close(); }, Owner());
}

void DeleteDoneObject::OnFrame() {
  const std::chrono::duration<float> shown = TimeUtil::GetNowInJapan() - _dateTime;
  // With _waitTime 3 it closes on the first frame after more than three seconds.
  if (_interfaceObject && _waitTime > 0 && shown.count() > _waitTime) Close();
}

void DeleteDoneObject::Close() {
  _interfaceObject->Close();
  Hide();
}

}  // namespace tovrik::AppSNS
