#include "src/debug/menu/DebugPage4.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "src/app/VekApp.h"
#include "src/app/tutorial/TutorialManager.h"
#include "src/debug/menu/Numbers.h"
#include "src/economy/store/InAppPurchaseController.h"
#include "src/net/UserData.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(DebugTutorial)
ENGINE_COMPONENT(DebugPage4)

void DebugPage4::Initialize() {
  _debug_tutorial->Initialize();
  Util::SetButtonAct(_endDeferredPurchaseButton, [this] {
    InAppPurchaseController::Instance().EditorPendingProductListToPurchasedStoreProductList();
    ShowResult("後払いの購入は、ストアが支払いを確認すると終わります。");
  });
}

void DebugTutorial::Initialize() {
  _tutorial_id_input->SetTextQuietly(std::to_string(_tutorial_id));
  _tutorial_id_input->Changed().RemoveAll();
  _tutorial_id_input->Ended().Set([this](const std::string& text) { OnTutorialIdValueChange(text); });
  Util::SetButtonAct(_tutorial_button, [this] { OnTutorialButton(); });
}

void DebugTutorial::OnTutorialIdValueChange(const std::string& text) {
  _tutorial_id = ReadNumber(text).value_or(1);
  _tutorial_id_input->SetTextQuietly(std::to_string(_tutorial_id));
}

// The server learns of it with the next step that is done.
void DebugTutorial::OnTutorialButton() {
  VekApp& app = VekApp::Instance();
  ITutorial& state = UserData::Instance().IDataMgr().ITutorial();
  const ITutorial before = state;
  state.is_tutorial_end = false;
  state.tutorial_id = _tutorial_id;
  app.DeleteTutorialManager();
  app.StartupTutorial();
  if (!app.IsTutorialMainPlaying()) {  // there is no such step
    state = before;
    app.DeleteTutorialManager();
    app.StartupTutorial();
    _tutorial_result_text->SetText("該当なし");
    StartTask(WaitHideObject(_tutorial_result_text->Owner()));
    return;
  }
  if (!app.tutorial_manager()->GoOn()) app.LoadScene("Home");
  app.HideDebugMenu();
}

// What would hide the result ends with the visit.
void DebugTutorial::OnDisabled() {
  _tutorial_result_text->Owner().SetActive(false);
}

Task DebugTutorial::WaitHideObject(Ref<SceneObject> object) {
  object->SetActive(true);
  co_await Seconds{3};
  object->SetActive(false);
}

}  // namespace tovrik
