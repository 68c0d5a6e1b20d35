/*
 * Opens the debug menu over the running app and leads through its pages. ShowDebugMenu prepares
 * the page manager before it opens a page, and makes the menu active after the buttons are bound.
 * Turning pages goes through OpenPage, which keeps heading, page count and result line in step
 * with the page. The close button, the device's back button and HideDebugMenu share one way out,
 * OnCloseButton.
 */
#include "src/debug/menu/DebugMenu.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Camera.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiLayer.h"
#include "src/core/AppRoot.h"
#include "src/core/util/UtilText.h"
#include "src/debug/menu/DebugPageManager.h"
#include "src/net/UserData.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT_BASE(DebugPageView)
ENGINE_COMPONENT(DebugMenu)

void DebugPageView::ShowResult(const Component& on_page, const std::string& result) {
  // The menu is searched for upwards from the page, so pages need no reference to it. A page
  // outside a menu reports nothing.
  if (const Ref<DebugMenu> menu = on_page.Owner().GetAbove<DebugMenu>()) menu->ShowResult(result);
}

void DebugMenu::ShowDebugMenu(int page_index) {
  if (Owner().IsActiveSelf()) return;
  // That of the page's own controls; on some pages they lie in front of what the main camera sees.
  const Ref<UiLayer> footer = AppRoot::Get().FooterCanvas();
  // The main camera steps in when there is no footer or the footer has no camera.
  Get<UiLayer>()->_camera = footer && footer->_camera ? footer->_camera : Camera::Main();
  _versionText->SetText("user_id : " + std::to_string(UserData::Instance()._user_data.user_id) + "\nver. " +
                        AppRoot::GetVerStr());
  // Both run at each opening, and before OpenPage, which needs the manager ready.
  _debug_page_manager->Initialize();
  _debug_page_manager->InitializeSubPage();
  OpenPage(page_index);
  Util::SetButtonAct(_debug_page_back_button, [this] { OnBackPage(); });
  Util::SetButtonAct(_debug_page_next_button, [this] { OnNextPage(); });
  Util::SetButtonAct(_close_button, [this] { OnCloseButton(); });
  Owner().SetActive(true);
  AndroidBackButtonMgr::Instance().AddBackBtnAct([this] { OnCloseButton(); }, Owner());
}

void DebugMenu::OnCloseButton() {
  _debug_page_manager->EndDialog();
  Owner().SetActive(false);
}

Ref<DebugPageView> DebugMenu::GetDebugPage(int index) const {
  return _debug_page_manager->GetDebugPage(index);
}

void DebugMenu::OnBackPage() {
  const int index = _debug_page_manager->GetActivePageIndex() - 1;
  // Wraps round: with 7 pages, back from index 0 gives -1 and so opens index 6.
  OpenPage(index < 0 ? _debug_page_manager->GetPageNum() - 1 : index);
}

void DebugMenu::OnNextPage() {
  const int index = _debug_page_manager->GetActivePageIndex() + 1;
  // The other way round, next from index 6 gives 7 and opens index 0.
  OpenPage(index >= _debug_page_manager->GetPageNum() ? 0 : index);
}

void DebugMenu::OpenPage(int index) {
  _debug_page_manager->SetActivePage(index);
  UpdatePageInfo();
  // A result belongs to the page it came from, so the line is emptied when the page turns.
  ShowResult("");
}

void DebugMenu::UpdatePageInfo() {
  const Ref<DebugPageView> page = _debug_page_manager->GetActivePage();
  _title_text->SetText("デバッグメニュー\n[ " + (page ? page->GetTitle() : "") + " ]");
  _debug_page_text->SetText(std::to_string(_debug_page_manager->GetActivePageIndex() + 1) + "/" +
                            std::to_string(_debug_page_manager->GetPageNum()));
}

void DebugMenu::ShowResult(const std::string& result) {
  _result_text->SetText(result);
}

}  // namespace tovrik
