// The look of the maintenance notice; ErrorDialog decides what it shows.
#pragma once

#include "engine/ui/Text.h"
#include "src/core/Common.h"

namespace tovrik {

struct LocalizationTextData;

// Has two windows: one for a title with a message, one for free text.
class MaintenanceDialogCanvas : public Component {
 public:
  using Label = std::shared_ptr<LocalizationTextData>;

  MaintenanceDialogCanvas& InitNormal();
  MaintenanceDialogCanvas& InitFree();
  MaintenanceDialogCanvas& SetWindowTopText(const std::string& text);
  MaintenanceDialogCanvas& SetWindowMiddleText(const std::string& text);
  MaintenanceDialogCanvas& SetFreeWindowText(const std::string& text);
  // No label keeps the template's.
  MaintenanceDialogCanvas& SetNormalButton(const Label& label, Action action);
  MaintenanceDialogCanvas& SetFreeButton(const Label& label, Action action);
  MaintenanceDialogCanvas& Show();
  MaintenanceDialogCanvas& Hide();

  Ref<SceneObject> GetFadeLightObj() const { return _fade_light; }
  Ref<SceneObject> GetFadeBlackObj() const { return _fade_black; }
  SceneObject& GetObject() const { return Owner(); }

 private:
  Ref<SceneObject> _fade_light;
  Ref<SceneObject> _fade_black;
  Ref<SceneObject> _window;
  Ref<RichText> _window_top_text;
  Ref<RichText> _window_middle_text;
  Ref<SceneObject> _button;
  Ref<RichText> _button_text;
  Ref<SceneObject> _free_window;
  Ref<RichText> _free_window_text;
  Ref<SceneObject> _free_button;
  Ref<RichText> _free_button_text;

  ENGINE_DESCRIBE(MaintenanceDialogCanvas, Component, _fade_light, _fade_black, _window, _window_top_text,
                  _window_middle_text, _button, _button_text, _free_window, _free_window_text, _free_button,
                  _free_button_text)
};

}  // namespace tovrik
