// A text that the user can edit.
#pragma once

#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

#include <functional>

namespace engine {

enum class InputFieldForm { SingleLine, MultiLine, Password };
BOOST_DESCRIBE_ENUM(InputFieldForm, SingleLine, MultiLine, Password)

// A tap begins the edit. It ends with Enter (but for several lines), with the back key, and with a press
// anywhere else, which is before the click that the press may become. The label's parent should mask it: long
// texts move so that the caret stays in view.
class InputField : public Selectable {
 public:
  const std::string& GetText() const { return _text; }
  // Raises Changed when it is another text, also from inside a listener; never Ended.
  void SetText(const std::string& text);
  void SetTextQuietly(const std::string& text);

  AuthoredEvent<std::string>& Changed() { return _changed; }
  AuthoredEvent<std::string>& Ended() { return _ended; }

  // Asked for each UTF-16 unit that is typed or pasted: gives it back, or another, or 0 for none.
  using Filter = std::function<char16_t(char16_t unit)>;
  void SetFilter(Filter filter) { _filter = std::move(filter); }

  // Also during an edit.
  void SetForm(InputFieldForm form);
  // Begins an edit from code.
  void Focus();
  bool IsEditing() const { return _editing; }
  void SelectRange(int from, int to);  // in UTF-16 units
  std::string SelectedText() const;

  bool Handles(PointerEventKind kind) const override;
  void OnPointer(PointerEventKind kind, PointerEvent& event) override;
  bool FollowsDrag(Vec2 way) const override;
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerClick(PointerEvent& event) override;
  void OnDeselected() override { End(); }
  void OnCreated() override;
  void OnLateFrame() override;
  void OnDisabled() override;

  Ref<Text> _label;
  Ref<SceneObject> _placeholder;  // shown while there is no text
  InputFieldForm _form = InputFieldForm::SingleLine;
  int _character_limit = 0;  // in UTF-16 units; 0 is none
  Color _caret_color{0.1f, 0.1f, 0.1f, 1};
  Color _selection_color{0.2f, 0.5f, 1, 0.35f};

 private:
  struct Range {
    size_t from;
    size_t to;
    size_t Length() const { return to - from; }
  };
  Range Selection() const { return {std::min(_caret, _anchor), std::max(_caret, _anchor)}; }
  std::u16string Composed() const;

  void End();
  void ReadKeys();
  bool ReadShortcuts();
  void MoveCaret(size_t place);
  void Insert(const std::string& text);
  void Erase(size_t other_end);
  void Edit(Range replaced, const std::u16string& added);
  void Show();

  // In the text as shown, which has the composed part in it.
  size_t PlaceAt(Vec2 label_point) const;
  size_t PlaceAt(const PointerEvent& event) const;
  size_t OnOtherLine(int step) const;
  Box2 CaretBox(size_t place) const;
  void DrawMarks();
  void KeepCaretInView(const Box2& caret);

  std::string _text;
  AuthoredEvent<std::string> _changed;
  AuthoredEvent<std::string> _ended;
  Filter _filter;
  bool _editing = false;
  bool _composing = false;
  size_t _caret = 0;
  size_t _anchor = 0;    // the selection's other end
  double _moved_at = 0;  // the caret blinks from then on
  Vec2 _label_home{0};
  Ref<class InputMarks> _marks;

  ENGINE_DESCRIBE(InputField, Selectable, _text, _label, _placeholder, _form, _character_limit, _caret_color,
                  _selection_color, _changed, _ended, Focus)
};

}  // namespace engine
