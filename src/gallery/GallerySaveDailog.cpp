/*
 * Words the question about unsaved changes by whether the room already has a file, and leaves the
 * asking to the base dialog.
 */
#include "src/gallery/GallerySaveDailog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Text.h"
#include "src/core/Localization.h"
#include "src/ui/DoneDialog.h"

namespace tovrik {

ENGINE_COMPONENT(GallerySaveDailog)

TaskOf<DioramaSaveCheckDialog::ANSWER> GallerySaveDailog::StartSaveDailog(bool has_file) {
  // A new room may be as it was created.
  _text->SetText(
      GetTextData(has_file ? "保存していない変更があります。" : "この部屋は、まだ保存していません。")->text);
  // With a file, saving replaces it, and the button says so.
  _save_btn_text->SetText(GetTextData(has_file ? "save_overwrite_and_return" : "save_and_return")->text);
  return StartDialog();
}

Task GallerySaveDailog::StartConfirmatioDialog(bool is_successful) {
  return DoneDialog::Tell(is_successful, is_successful ? "edit_data_save_success" : "edit_data_save_failure");
}

}  // namespace tovrik
