// What developers can clean up on the title screen, and their way to the debug menu from there.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Button;
class TextGraphic;
}  // namespace engine

namespace tovrik {

class SimpleDialog;

class DebugTitleMenuDialog : public Component {
 public:
  void Show();
  void Hide() { Owner().SetActive(false); }

  Ref<Button> _background;
  Ref<Button> _cache_apart_clear_button;
  Ref<Button> _download_data_clear_button;
  Ref<Button> _download_table_data_clear_button;
  Ref<Button> _cache_clear_button;
  Ref<Button> _login_delete_button;
  Ref<Button> _all_delete_button;
  Ref<Button> _show_debug_button;

 private:
  ENGINE_DESCRIBE(DebugTitleMenuDialog, Component, _background, _cache_apart_clear_button,
                  _download_data_clear_button, _download_table_data_clear_button, _cache_clear_button,
                  _login_delete_button, _all_delete_button, _show_debug_button)
};

// Each clean-up asks first, and begins the title anew.
class DebugTitleMenu : public Component {
 public:
  // Only in builds for developers.
  static void Open(SceneObject& screen);
  void Initialize();

 private:
  void BindCleanUp(Ref<Button> button, const char* question, const char* report, Action clean_up);
  void AccessPointDisplay();

  Ref<TextGraphic> _access_point_text;
  Ref<Button> _debug_title_menu_button;
  Ref<DebugTitleMenuDialog> _debug_title_menu_dialog;
  Ref<SimpleDialog> _menu_simple_dialog;
  Ref<SimpleDialog> _menu_result_dialog;

  ENGINE_DESCRIBE(DebugTitleMenu, Component, _access_point_text, _debug_title_menu_button,
                  _debug_title_menu_dialog, _menu_simple_dialog, _menu_result_dialog)
};

}  // namespace tovrik
