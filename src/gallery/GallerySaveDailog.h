// Asks whether to save a changed exhibition room before it is left.
#pragma once

#include "src/editor/tools/DioramaSaveCheckDialog.h"

namespace engine {
class RichText;
}

namespace tovrik {

// "UI/Gallery/GallerySaveDailog" in a scene, hidden.
class GallerySaveDailog : public DioramaSaveCheckDialog {
 public:
  TaskOf<ANSWER> StartSaveDailog(bool has_file);
  // Says whether it is saved, until that is closed.
  static Task StartConfirmatioDialog(bool is_successful);

  Ref<RichText> _text;
  Ref<RichText> _save_btn_text;

 private:
  ENGINE_DESCRIBE(GallerySaveDailog, DioramaSaveCheckDialog, _text, _save_btn_text)
};

}  // namespace tovrik
