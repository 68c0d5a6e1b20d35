// What developers can do in the running app, page by page.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Button;
class TextGraphic;
}  // namespace engine

namespace tovrik {

class DebugPageManager;
class DebugPageView;

// In front of all pages, from VekApp::ShowDebugMenu on. A build for users has none.
class DebugMenu : public Component {
 public:
  void ShowDebugMenu(int page_index);  // -1: the last; does nothing while it is shown
  void HideDebugMenu() { OnCloseButton(); }
  void ShowResult(const std::string& result);

  // ---- No screen calls these ----
  Ref<DebugPageView> GetDebugPage(int index) const;

 private:
  void OnCloseButton();
  void OnBackPage();
  void OnNextPage();
  void OpenPage(int index);
  void UpdatePageInfo();

  Ref<Button> _close_button;
  Ref<TextGraphic> _title_text;
  Ref<TextGraphic> _debug_page_text;  // "1/7"
  Ref<Button> _debug_page_back_button;
  Ref<Button> _debug_page_next_button;
  Ref<TextGraphic> _versionText;
  Ref<TextGraphic> _result_text;
  Ref<DebugPageManager> _debug_page_manager;

  ENGINE_DESCRIBE(DebugMenu, Component, _close_button, _title_text, _debug_page_text, _debug_page_back_button,
                  _debug_page_next_button, _versionText, _result_text, _debug_page_manager)
};

}  // namespace tovrik
