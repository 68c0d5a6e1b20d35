// A question in front of everything, asked once.
#pragma once

#include "src/ui/SimpleDialog.h"

namespace engine {
class UiLayer;
}

namespace tovrik {

// Destroys itself when it is answered.
class SimpleDialogWithCanvas : public Component {
 public:
  static SimpleDialogWithCanvas& CreateSimpleDialogWithCanvas() { return Create("SimpleDialogWithCanvas"); }
  // With OK in red: for what deletes, blocks or reports.
  static SimpleDialogWithCanvas& CreateDeleteDialogWithCanvas() { return Create("DeleteDialogWithCanvas"); }
  // The callback runs on OK only.
  void Show(const SimpleDialog::TextData& title, const SimpleDialog::TextData& text,
            Action ok_button_callback);

  Ref<UiLayer> _canvas;
  Ref<SimpleDialog> _simpleDialog;

 private:
  static SimpleDialogWithCanvas& Create(const std::string& name);
  Task ComfirmCoroutinue(Action ok_button_callback);

  bool _isWait = true;
  bool _isOK = false;

  ENGINE_DESCRIBE(SimpleDialogWithCanvas, Component, _canvas, _simpleDialog)
};

}  // namespace tovrik
