/*
 * Shows a dialog that leads to the app's settings and tells its host about cancelling and hiding.
 * ShowDialog makes it from a template, links it to the host and shows it. The mask, the cancel
 * button and the back key report OnCancel before the closing animation; Hide reports OnHide, where
 * the host destroys the object and runs its callback.
 */
#include "src/ui/GotoSettingDialogView.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/UiLayer.h"
#include "platform/ActivityBridge.h"
#include "src/core/AppRoot.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(GotoSettingDialogView)

void GotoSettingDialogView::Init(Host<IGotoSettingDialogView> host) {
  _interfaceObject = host;
  for (const Ref<Button>& button : {_maskButton, _cancelButton})
    Util::SetButtonAct(button, [this] { OnBackKey(); });
  // This neither cancels nor closes, so IsEnd stays as it is while the user is in the settings.
  Util::SetButtonAct(_gotoButton, &GotoSettingDialogView::GotoAppSetting);
}

void GotoSettingDialogView::OnBackKey() {
  if (_interfaceObject) _interfaceObject->OnCancel();
  HideAnim();
}

void GotoSettingDialogView::Hide() {
  AnimEndBehaviour::Hide();
  if (_interfaceObject) _interfaceObject->OnHide();
}

void GotoSettingDialogView::GotoAppSetting() {
  platform::ProjectZRActivity::GetInstance().OpenSetting();
}

GotoSettingDialogView::GotoSettingDialogViewClass::~GotoSettingDialogViewClass() {
  if (_dialogObject) _dialogObject->Destroy();
}

void GotoSettingDialogView::GotoSettingDialogViewClass::ShowDialog(Action on_close_callback) {
  const Ref<SceneObject> parent = AppRoot::Get().DialogParent();
  auto& dialog = Resources::Load<Template>(TemplatePath())->Instantiate<GotoSettingDialogView>(parent);
  _dialogObject = dialog.Owner();
  _onCloseCallback = std::move(on_close_callback);
  dialog.Init(this);
  dialog.Show();
}

void GotoSettingDialogView::GotoSettingDialogViewClass::OnHide() {
  // Has to come before the callback, since no member may be used once that has deleted this.
  if (_dialogObject) _dialogObject->Destroy();
  Run(_onCloseCallback);  // may delete this
}

}  // namespace tovrik
