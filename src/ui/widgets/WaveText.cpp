/*
 * Splits the text of a disabled source label into one view for each letter, lays them out once and
 * plays their animations in turn. OnFrame compares the source with the text last built, so a
 * change made directly on the label is noticed too.
 */
#include "src/ui/widgets/WaveText.h"

#include "engine/core/ComponentType.h"
#include "engine/text/Unicode.h"
#include "src/ui/ShowViews.h"

namespace tovrik {

ENGINE_COMPONENT(WaveTextItem)
ENGINE_COMPONENT(WaveText)

void WaveTextItem::SetText(const std::string& text, std::shared_ptr<Font> font) {
  _text->SetText(text);
  _text->SetFont(std::move(font));
}

void WaveTextItem::PlayAnimation() {
  if (_animation) _animation->Play();
}

void WaveText::SetText(const std::string& text) {
  _origin_text->SetText(text);
  // An inactive label only keeps the text; OnEnabled builds it later.
  if (IsActiveAndEnabled()) BuildLetters();
}

void WaveText::OnEnabled() {
  _origin_text->SetEnabled(false);
  BuildLetters();
}

void WaveText::OnFrame() {
  if (_origin_text->GetText() != _disp_text) BuildLetters();
}

void WaveText::BuildLetters() {
  _disp_text = _origin_text->GetText();
  std::vector<std::string> letters;
  const std::u16string text = ToUtf16(_disp_text);
  for (size_t i = 0; i < text.size(); ++i) {
    // A high surrogate takes its partner along: U+1F600 is D83D DE00 in UTF-16 and must stay one
    // letter.
    const size_t units = text[i] >= 0xD800 && text[i] <= 0xDBFF ? 2 : 1;
    letters.push_back(ToUtf8(std::u16string_view(text).substr(i, units)));
    i += units - 1;
  }

  ShowViews(_text_list, letters.size(), _base_text->Owner(), _parent);
  for (size_t i = 0; i < letters.size(); ++i) _text_list[i]->SetText(letters[i], _origin_text->GetFont());
  // Placed once; then the letters are free to move.
  _layout_group->SetEnabled(true);
  Layout::Rebuild(*_parent);
  _layout_group->SetEnabled(false);
  StartTask(Wave(letters.size()));
}

Task WaveText::Wave(size_t count) {
  co_await NextFrame{};
  co_await NextFrame{};
  for (size_t i = 0; i < count; ++i) {
    _text_list[i]->PlayAnimation();
    // With 0.1 the third letter starts about 0.2 seconds after the first.
    co_await Seconds{_delay_put_second};
  }
}

}  // namespace tovrik
