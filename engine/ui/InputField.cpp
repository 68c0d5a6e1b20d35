/*
 * Edits a UTF-8 string through positions counted in UTF-16 units: every step converts the text,
 * works on the units and converts back. Typed, pasted and erased text ends in Edit, which replaces
 * the selection, puts the caret behind the new part, refreshes the label and raises Changed last.
 * An edit begins in Focus and finishes in End, or silently in OnDisabled. The label also shows
 * composed text that isn't in _text yet, and once a frame the marks are drawn from the label's
 * arranged characters.
 */
#include "engine/ui/InputField.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Engine.h"
#include "engine/input/Clipboard.h"
#include "engine/input/Input.h"
#include "engine/text/Unicode.h"
#include "engine/ui/UiLayer.h"

#include <algorithm>

namespace engine {

namespace {

constexpr double BLINK_TIME = 0.5;
constexpr float CARET_WIDTH = 2;

bool IsHighHalf(char16_t unit) {
  return unit >= 0xD800 && unit < 0xDC00;
}
bool IsLowHalf(char16_t unit) {
  return unit >= 0xDC00 && unit < 0xE000;
}

// Drops halves of surrogate pairs that filters and limits have left alone.
std::u16string WithoutHalves(const std::u16string& text) {
  std::u16string whole;
  for (size_t i = 0; i < text.size(); ++i) {
    if (IsHighHalf(text[i]) && i + 1 < text.size() && IsLowHalf(text[i + 1])) {
      // The post-increment and the loop's own step together pass over both units of the pair.
      whole.append(text, i++, 2);
    } else if (!IsHighHalf(text[i]) && !IsLowHalf(text[i])) {
      whole += text[i];
    }
  }
  return whole;
}

}  // namespace

// Caret, selection and the line under composed text: plain boxes over the label.
class InputMarks : public Graphic {
 public:
  struct Mark {
    Box2 box;  // from the label's lower left corner
    Color color;
    bool operator==(const Mark&) const = default;
  };
  void Show(std::vector<Mark> marks) {
    // DrawMarks calls this every frame of an edit, so the mesh is rebuilt only when a box or
    // colour differs, as when the caret blinks.
    if (marks == _marks) return;
    _marks = std::move(marks);
    MarkChanged();
  }

 protected:
  void BuildMesh(FlatMesh& mesh, float) override {
    // The marks' object fills the label, so its own corner is the corner that the boxes count
    // from.
    const Box2 area = Owner().Rect().Box();
    for (const Mark& mark : _marks) {
      mesh.AddQuad({area.x + mark.box.x, area.y + mark.box.y, mark.box.width, mark.box.height}, {0, 0, 1, 1},
                   ToPixel(mark.color));
    }
  }

 private:
  std::vector<Mark> _marks;
  ENGINE_DESCRIBE(InputMarks, Graphic)
};

ENGINE_COMPONENT(InputMarks)
ENGINE_COMPONENT(InputField)

// ---- The text ---------------------------------------------------------------------------------

void InputField::SetText(const std::string& text) {
  const std::string before = _text;
  SetTextQuietly(text);
  // Compared after the limit has cut the text: with a limit of 3, setting "abcd" over "abc" raises
  // nothing.
  if (_text != before) _changed.Raise(_text);
}

void InputField::SetTextQuietly(const std::string& text) {
  std::u16string units = ToUtf16(text);
  if (_character_limit > 0 && units.size() > static_cast<size_t>(_character_limit))
    units = WithoutHalves(units.substr(0, static_cast<size_t>(_character_limit)));
  _text = ToUtf8(units);
  // The old ends may lie beyond the new text or inside one of its letters; SelectRange brings them
  // back to valid places.
  SelectRange(static_cast<int>(_anchor), static_cast<int>(_caret));
  Show();
}

void InputField::Insert(const std::string& text) {
  std::u16string added;
  for (char16_t unit : ToUtf16(text)) {
    const bool is_control = unit < u' ' || unit == 0x7F;
    // Carriage returns and tabs are dropped too, so a pasted "\r\n" leaves one "\n" in a text of
    // several lines, and "a\nb" becomes "ab" in the other forms.
    if (is_control && (unit != u'\n' || _form != InputFieldForm::MultiLine)) continue;
    if (_filter) unit = _filter(unit);
    if (unit != 0) added += unit;
  }
  if (_character_limit > 0) {
    // What is selected will be replaced and frees its room. With a limit of 10, 8 units of text
    // and 3 of them selected, 5 are kept and 5 may be added. The inner minimum keeps the unsigned
    // difference from wrapping when the text is already over the limit.
    const size_t kept = ToUtf16(_text).size() - Selection().Length();
    const size_t limit = static_cast<size_t>(_character_limit);
    added.resize(std::min(added.size(), limit - std::min(limit, kept)));
  }
  // Only now, as both the filter and the cut above can leave half of a pair.
  Edit(Selection(), WithoutHalves(added));
}

void InputField::Erase(size_t other_end) {
  Range erased = Selection();
  // A selection goes before other_end, which counts only when nothing is selected. Passing _caret
  // therefore means "the selection or nothing".
  if (erased.Length() == 0) erased = {std::min(_caret, other_end), std::max(_caret, other_end)};
  Edit(erased, u"");
}

void InputField::Edit(Range replaced, const std::u16string& added) {
  const std::string before = _text;
  _text = ToUtf8(ToUtf16(_text).replace(replaced.from, replaced.Length(), added));
  _caret = _anchor = replaced.from + added.size();
  _moved_at = Time::UnscaledNow();
  Show();
  // Last, when text, caret and label agree again, since a listener may set another text. Backspace
  // at the very beginning changes nothing and raises nothing.
  if (_text != before) _changed.Raise(_text);
}

std::u16string InputField::Composed() const {
  return _editing ? ToUtf16(Input::ComposedText()) : u"";
}

void InputField::SetForm(InputFieldForm form) {
  _form = form;
  Show();
}

void InputField::Show() {
  const std::u16string composed = Composed();
  if (_placeholder) _placeholder->SetActive(_text.empty() && composed.empty());
  if (!_label) return;
  std::u16string shown = ToUtf16(_text);
  // One dot for each unit, not for each letter, so that places in the label stay places in _text.
  if (_form == InputFieldForm::Password) shown.assign(shown.size(), u'\u2022');
  // Inserting beyond the end would throw, hence the minimum.
  shown.insert(std::min(_caret, shown.size()), composed);
  if (_editing) shown += u' ';  // the caret's place behind the last character
  _label->SetText(ToUtf8(shown));
}

// ---- Beginning and end ------------------------------------------------------------------------

void InputField::OnCreated() {
  Selectable::OnCreated();
  if (_label) {
    TextFormat format = _label->Format();
    format.wrap = _form == InputFieldForm::MultiLine;
    format.overflow = TextOverflow::Overflow;
    _label->SetFormat(format);
    // Kept before anything scrolls: KeepCaretInView measures its shift from here, and End puts the
    // label back here.
    _label_home = _label->Owner().Rect().AnchoredPosition();
  }
  Show();
}

void InputField::Focus() {
  if (_editing || !IsInteractable() || !IsActiveAndEnabled()) return;
  Select();
  _editing = true;
  _caret = _anchor = ToUtf16(_text).size();
  _moved_at = Time::UnscaledNow();
  Box2 pixels;
  if (const Ref<UiLayer> layer = UiLayer::Of(Owner())) {
    const auto corners = Owner().Rect().WorldCorners();
    const Vec2 low = layer->WorldToScreen(corners[0]);
    const Vec2 size = layer->WorldToScreen(corners[2]) - low;
    pixels = {low.x, low.y, size.x, size.y};
  }
  Input::StartTextInput(pixels);
  Show();
}

void InputField::End() {
  if (!_editing) return;
  // Unconfirmed text is kept as if typed, and must be read before text input stops. Changed can
  // thus be raised before Ended.
  if (const std::string composed = Input::ComposedText(); !composed.empty()) Insert(composed);
  _editing = _composing = false;
  Input::StopTextInput();
  // With _editing off, this drops the composed part and the space for the caret that Insert's
  // refresh still showed.
  Show();
  if (_marks) _marks->Show({});
  if (_label) _label->Owner().Rect().SetAnchoredPosition(_label_home);
  _ended.Raise(_text);
}

// Unlike End, this discards what is being composed. As _editing is off afterwards, a later
// deselection finds nothing to end.
void InputField::OnDisabled() {
  // Not the user's doing: nobody is told.
  if (std::exchange(_editing, false)) Input::StopTextInput();
  _composing = false;
  if (_marks) _marks->Show({});
  Show();
  Selectable::OnDisabled();
}

// ---- Fingers and keys -------------------------------------------------------------------------

bool InputField::Handles(PointerEventKind kind) const {
  switch (kind) {
    case PointerEventKind::UpdateSelected:
      return true;
    // While it isn't edited, a drag that begins on it scrolls the page.
    case PointerEventKind::PotentialDrag:
    case PointerEventKind::BeginDrag:
    case PointerEventKind::Drag:
    case PointerEventKind::EndDrag:
      return _editing;
    default:
      return Selectable::Handles(kind);
  }
}

void InputField::OnPointer(PointerEventKind kind, PointerEvent& event) {
  Selectable::OnPointer(kind, event);
  if (!_editing) return;
  if (kind == PointerEventKind::UpdateSelected) ReadKeys();
  // The anchor stays where the press put it and the caret follows the finger. During a composition
  // the label's places are not those of _text, so the selection is left alone.
  if (kind == PointerEventKind::Drag && !_composing)
    SelectRange(static_cast<int>(_anchor), static_cast<int>(PlaceAt(event)));
}

bool InputField::FollowsDrag(Vec2 way) const {
  // A single line follows only drags that go at least as far sideways as up or down: (5, 3) is
  // followed, (3, 5) is not.
  return _form == InputFieldForm::MultiLine || std::abs(way.x) >= std::abs(way.y);
}

void InputField::OnPointerDown(PointerEvent& event) {
  Selectable::OnPointerDown(event);
  if (_editing && !_composing) MoveCaret(PlaceAt(event));
}

void InputField::OnPointerClick(PointerEvent& event) {
  if (_editing) return;
  Focus();
  // Focus may have refused, and otherwise has put the caret at the end; the click's place replaces
  // that.
  if (_editing) MoveCaret(PlaceAt(event));
}

void InputField::SelectRange(int from, int to) {
  const std::u16string units = ToUtf16(_text);
  // A finger may have hit the middle of a letter, or another text has one there.
  const auto letter_end = [&](int place) {
    // Any int is allowed here: negative ones become 0 and large ones the end of the text. Starting
    // one unit earlier, LetterAfter leaves a place at a letter's end as it is and moves one inside
    // a letter to that end.
    const size_t inside = std::min(static_cast<size_t>(std::max(place, 0)), units.size());
    return inside > 0 ? LetterAfter(units, inside - 1) : 0;
  };
  _anchor = letter_end(from);
  _caret = letter_end(to);
  _moved_at = Time::UnscaledNow();
}

std::string InputField::SelectedText() const {
  return ToUtf8(ToUtf16(_text).substr(Selection().from, Selection().Length()));
}

void InputField::MoveCaret(size_t place) {
  // Without a selection the anchor equals the caret, so Shift starts selecting from where the
  // caret was.
  const bool selects = _editing && Input::KeyIsDown(Key::Shift);
  SelectRange(static_cast<int>(selects ? _anchor : place), static_cast<int>(place));
}

void InputField::ReadKeys() {
  if (!Input::TypedText().empty()) Insert(Input::TypedText());
  // The keys that choose and confirm a composition belong to the input method.
  const bool composes = !Input::ComposedText().empty();
  if (composes || _composing) {
    // The frame after a composition has ended is skipped as well: the key that confirmed it may
    // still count as typed and would otherwise break the line or end the edit.
    _composing = composes;
    // Composed text takes the selection's place at once, as typed text would.
    if (composes && Selection().Length() > 0) Erase(_caret);
    Show();
    return;
  }
  const auto typed = [](Key key) { return Input::KeyWasTyped(key); };
  // Control with another key, such as an arrow, falls through to the keys below.
  if (Input::KeyIsDown(Key::Control) && ReadShortcuts()) return;
  if (typed(Key::Backspace)) Erase(LetterBefore(ToUtf16(_text), _caret));
  if (typed(Key::Delete)) Erase(LetterAfter(ToUtf16(_text), _caret));
  if (typed(Key::Left)) MoveCaret(LetterBefore(ToUtf16(_text), _caret));
  if (typed(Key::Right)) MoveCaret(LetterAfter(ToUtf16(_text), _caret));
  if (typed(Key::Up)) MoveCaret(OnOtherLine(-1));
  if (typed(Key::Down)) MoveCaret(OnOtherLine(1));
  if (typed(Key::Home)) MoveCaret(0);
  if (typed(Key::End)) MoveCaret(ToUtf16(_text).size());
  if (typed(Key::Enter) && _form == InputFieldForm::MultiLine) return Insert("\n");
  if (!typed(Key::Enter) && !typed(Key::Back)) return;
  Input::TakeKey(Key::Back);  // it closes the keyboard, not the page too
  // Ends the edit by way of OnDeselected, so that the field doesn't remain selected without being
  // edited.
  PointerEvents::Select(nullptr);
}

bool InputField::ReadShortcuts() {
  if (Input::KeyWasTyped(Key::A)) {
    // The length in bytes is never less than that in UTF-16 units, and SelectRange cuts it to the
    // end: "é" has 2 bytes and 1 unit, which gives 1.
    SelectRange(0, static_cast<int>(_text.size()));
  } else if (Input::KeyWasTyped(Key::V)) {
    Insert(Clipboard::Text());
  } else if (Input::KeyWasTyped(Key::C) || Input::KeyWasTyped(Key::X)) {
    // Still counts as handled. A password can be pasted into but not copied or cut.
    if (Selection().Length() == 0 || _form == InputFieldForm::Password) return true;
    Clipboard::SetText(SelectedText());
    if (Input::KeyWasTyped(Key::X)) Erase(_caret);
  } else {
    return false;
  }
  return true;
}

// ---- Where the caret can stand ----------------------------------------------------------------

size_t InputField::PlaceAt(Vec2 point) const {
  const TextLayout& layout = _label->Arranged();
  const auto& lines = layout.Lines();
  if (lines.empty()) return 0;
  // y grows upwards and the first line is the topmost. The last line whose upper edge is above the
  // point wins, so points above the text get the first line and points below it the last.
  const TextLayout::Line* line = &lines.front();
  for (const auto& each : lines)
    if (point.y < each.box.y + each.box.height) line = &each;
  for (int i = line->first; i < line->end; ++i) {
    const auto& character = layout.Characters()[static_cast<size_t>(i)];
    // Behind its last character a line goes on with the next one's first.
    if (point.x < character.box.Center().x || i == line->end - 1) return static_cast<size_t>(character.index);
  }
  return 0;
}

size_t InputField::PlaceAt(const PointerEvent& event) const {
  const Ref<UiLayer> layer = UiLayer::Of(Owner());
  if (!_label || !layer) return _caret;
  const Box2 area = _label->Owner().Rect().Box();
  return PlaceAt(layer->ScreenToLocal(_label->Owner(), event.position) - Vec2(area.x, area.y));
}

size_t InputField::OnOtherLine(int step) const {
  // Without lines to move between, Up goes to the beginning and Down to the end.
  if (!_label || _form != InputFieldForm::MultiLine) return step < 0 ? 0 : ToUtf16(_text).size();
  const Box2 caret = CaretBox(_caret);
  // One caret height from the caret's middle: at a middle of 50 and a height of 20, Up (-1) looks
  // at 70.
  return PlaceAt(Vec2(caret.x, caret.Center().y - static_cast<float>(step) * caret.height));
}

Box2 InputField::CaretBox(size_t place) const {
  Box2 box;
  for (const auto& character : _label->Arranged().Characters()) {
    // If no character reaches the place, the box of the last one is the answer.
    box = character.box;
    if (static_cast<size_t>(character.index) >= place) break;
  }
  return box;
}

// ---- Marks ------------------------------------------------------------------------------------

void InputField::OnLateFrame() {
  if (_editing && _label) DrawMarks();
}

void InputField::DrawMarks() {
  // Made at the first edit, as a child of the label, so the marks move along when the label
  // scrolls.
  if (!_marks) {
    SceneObject& object = _label->Owner().AddChild("Marks");
    object.AddRect().Fill();
    _marks = object.Add<InputMarks>();
    _marks->SetCatchesTouches(false);
  }
  std::vector<InputMarks::Mark> marks;
  const size_t composed = Composed().size();
  const Range selected = Selection();
  for (const auto& character : _label->Arranged().Characters()) {
    const size_t index = static_cast<size_t>(character.index);
    // Composed characters are underlined. The selection is drawn only without them, because they
    // shift the places behind the caret.
    if (composed > 0 && index >= _caret && index < _caret + composed)
      marks.push_back({{character.box.x, character.box.y, character.box.width, CARET_WIDTH}, _caret_color});
    else if (composed == 0 && index >= selected.from && index < selected.to)
      marks.push_back({character.box, _selection_color});
  }
  const Box2 caret = CaretBox(_caret + composed);
  // Visible for the first half second after a move, hidden for the next: moved at 10.0, the caret
  // goes at 10.5 and returns at 11.0. Typing thus keeps it visible.
  if (std::fmod(Time::UnscaledNow() - _moved_at, 2 * BLINK_TIME) < BLINK_TIME)
    marks.push_back({{caret.x - CARET_WIDTH / 2, caret.y, CARET_WIDTH, caret.height}, _caret_color});
  _marks->Show(std::move(marks));
  KeepCaretInView(caret);
}

void InputField::KeepCaretInView(const Box2& caret) {
  UiRect& rect = _label->Owner().Rect();
  const Vec2 size = rect.Size();
  Vec2 shift = rect.AnchoredPosition() - _label_home;
  // Only as far as needed, and never away from the text's beginning for nothing.
  shift.x = std::clamp(shift.x, -caret.x, std::max(size.x - caret.x - CARET_WIDTH, -caret.x));
  shift.x = std::min(shift.x, 0.0f);
  if (_form == InputFieldForm::MultiLine) {
    // The same upwards: in a label 60 high, a caret 20 high at -20 needs a shift of at least 20.
    shift.y = std::clamp(shift.y, -caret.y, std::max(size.y - caret.y - caret.height, -caret.y));
    shift.y = std::max(shift.y, 0.0f);
  }
  if (const Vec2 position = _label_home + shift; position != rect.AnchoredPosition())
    rect.SetAnchoredPosition(position);
}

}  // namespace engine
