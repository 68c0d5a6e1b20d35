// The look of the error dialog; ErrorDialog decides what it shows.
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/core/Common.h"

namespace tovrik {

struct LocalizationTextData;

class ErrorDialogCanvas : public Component {
 public:
  using Label = std::shared_ptr<LocalizationTextData>;

  // Only the first button is left.
  ErrorDialogCanvas& Init();
  ErrorDialogCanvas& SetWindowText(const Label& text);
  // No label keeps the template's; without an action the button stays hidden.
  ErrorDialogCanvas& SetButton1(const Label& label, Action action);
  ErrorDialogCanvas& SetButton2(const Label& label, Action action);
  // That button gets the first one's colours and place, where all dialogs have their "OK".
  void Recommend(bool is_second);
  ErrorDialogCanvas& SetDbgInfo(const std::string& text);
  ErrorDialogCanvas& Show();
  ErrorDialogCanvas& Hide();

  Ref<SceneObject> GetFadeLightObj() const { return _fade_light; }
  Ref<SceneObject> GetFadeBlackObj() const { return _fade_black; }
  SceneObject& GetObject() const { return Owner(); }

  // ---- No screen calls these ----
  Ref<Button> GetDbgSkipBtn() const { return _dbg_skip_button; }
  Ref<Button> GetDbgClipboardBtn() const { return _dbg_clipboard_button; }
  Ref<RichText> GetDbgInfo() const { return _dbg_info; }

 private:
  Ref<SceneObject> _fade_light;
  Ref<SceneObject> _fade_black;
  Ref<RichText> _window_text;
  Ref<SceneObject> _button1;
  Ref<Image> _button1_image;
  Ref<RichText> _button1_text;
  Color _button1_color;
  Color _button1_text_color;
  Ref<SceneObject> _button2;
  Ref<Image> _button2_image;
  Ref<RichText> _button2_text;
  Color _button2_color;
  Color _button2_text_color;
  Ref<SceneObject> _button3;
  // These may be missing.
  Ref<Button> _dbg_skip_button;
  Ref<Button> _dbg_clipboard_button;
  Ref<RichText> _dbg_info;

  ENGINE_DESCRIBE(ErrorDialogCanvas, Component, _fade_light, _fade_black, _window_text, _button1,
                  _button1_image, _button1_text, _button1_color, _button1_text_color, _button2,
                  _button2_image, _button2_text, _button2_color, _button2_text_color, _button3,
                  _dbg_skip_button, _dbg_clipboard_button, _dbg_info)
};

// No label keeps the text as it is. With an action the button is shown, and does that alone.
void SetDialogButton(SceneObject& button, Ref<RichText> text,
                     const std::shared_ptr<LocalizationTextData>& label, Action action);

}  // namespace tovrik
