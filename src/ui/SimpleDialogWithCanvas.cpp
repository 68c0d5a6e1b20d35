/*
 * Makes a question from a prefab, puts it in front and runs a callback if the user agrees. The
 * dialog's two actions only set flags; a task started by Show looks at them each frame and then
 * destroys the object.
 */
#include "src/ui/SimpleDialogWithCanvas.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/UiLayer.h"
#include "src/core/util/UtilObject.h"

namespace tovrik {

ENGINE_COMPONENT(SimpleDialogWithCanvas)

SimpleDialogWithCanvas& SimpleDialogWithCanvas::Create(const std::string& name) {
  auto& made = Resources::Load<Template>("Prefabs/" + name)->Instantiate<SimpleDialogWithCanvas>();
  Util::PutInFront(*made._canvas);
  return made;
}

// Good for one question, since _isWait is never set back to true.
void SimpleDialogWithCanvas::Show(const SimpleDialog::TextData& title, const SimpleDialog::TextData& text,
                                  Action ok_button_callback) {
  _simpleDialog->OpenDialog(
      title, text, [this] { _isWait = false; },
      [this] {
        _isWait = false;
        _isOK = true;
      });
  StartTask(ComfirmCoroutinue(std::move(ok_button_callback)));
}

Task SimpleDialogWithCanvas::ComfirmCoroutinue(Action ok_button_callback) {
  while (_isWait) co_await NextFrame{};
  Owner().Destroy();  // first, so that it goes whatever the callback does
  if (_isOK) Run(ok_button_callback);
}

}  // namespace tovrik
