/*
 * Compares the label with its own last output in each frame; a different text counts as new and is
 * written out from its start, one step per delay.
 */
#include "src/ui/widgets/PutText.h"

#include "engine/core/ComponentType.h"
#include "engine/text/Unicode.h"

namespace tovrik {

ENGINE_COMPONENT(PutText)

void PutText::SetText(const std::string& text) {
  _put_task.Stop();
  _base_text.clear();
  _shown_text.clear();
  if (_ui_text) _ui_text->SetText(text);
}

void PutText::Show(const std::string& text) {
  _shown_text = text;
  _ui_text->SetText(text);
}

void PutText::OnFrame() {
  if (!_ui_text || _ui_text->GetText() == _shown_text) return;
  _put_task.Stop();
  _base_text = _ui_text->GetText();
  // Emptied in the same frame, before the task takes its first step.
  Show("");
  _put_task = StartTask(Put());
}

Task PutText::Put() {
  const std::u16string text = ToUtf16(_base_text);
  for (size_t length = 0; length < text.size(); ++length) {
    // No half of a pair.
    const bool is_whole = length == 0 || text[length - 1] < 0xD800 || text[length - 1] > 0xDBFF;
    if (is_whole) Show(ToUtf8(std::u16string_view(text).substr(0, length)));
    co_await Seconds{_delay_put_second};
  }
  // The loop ends one unit short of the whole text.
  Show(_base_text);
}

void PutText::OnDisabled() {
  // Completes a text that was cut short, but leaves a newer one alone.
  if (_ui_text && _ui_text->GetText() == _shown_text) Show(_base_text);
}

}  // namespace tovrik
