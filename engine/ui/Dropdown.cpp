/*
 * Shows the chosen option on the control and opens a copy of the list on a layer of its own. Open
 * builds that layer with a button filling it behind the list, AddItems makes a row for each
 * option, and Place fits and moves the result. A row closes the list before it sets the value, so
 * listeners of the change find it closed. Close destroys the layer with all that is on it.
 */
#include "engine/ui/Dropdown.h"

#include "engine/core/ComponentType.h"
#include "engine/input/Input.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UiLayer.h"

#include <algorithm>

namespace engine {

ENGINE_COMPONENT(DropdownItem)
ENGINE_COMPONENT(Dropdown)

namespace {

void Show(const Ref<TextGraphic>& label, const Ref<Image>& image, const DropdownOption& option) {
  if (label) label->SetText(option.text);
  if (!image) return;
  image->SetSprite(option.sprite);
  image->SetEnabled(option.sprite != nullptr);
}

}  // namespace

// ---- Options and value ------------------------------------------------------------------------

void Dropdown::SetOptions(std::vector<DropdownOption> options) {
  // Rows of an open list hold indices into the old options, so it goes first. The value is then
  // clamped without telling listeners: 4 becomes 2 with three options.
  Close();
  _options = std::move(options);
  _value = Value();
  ShowValue();
}

void Dropdown::SetOptions(const std::vector<std::string>& texts) {
  std::vector<DropdownOption> options;
  for (const std::string& text : texts) options.push_back({text, nullptr});
  SetOptions(std::move(options));
}

int Dropdown::Value() const {
  // Without options the upper bound would be -1, below the lower one, which clamp doesn't allow.
  return std::clamp(_value, 0, std::max(static_cast<int>(_options.size()) - 1, 0));
}

void Dropdown::SetValue(int value) {
  // Clamped values are compared: with three options at value 2, setting 7 gives 2 again and raises
  // nothing.
  const int before = Value();
  SetValueQuietly(value);
  if (_value != before) _changed.Raise(_value);
}

void Dropdown::SetValueQuietly(int value) {
  _value = value;
  _value = Value();
  ShowValue();
}

void Dropdown::ShowValue() {
  Show(_caption, _caption_image,
       _options.empty() ? DropdownOption() : _options[static_cast<size_t>(Value())]);
}

void Dropdown::OnCreated() {
  if (_list) _list->SetActive(false);
  ShowValue();
}

void Dropdown::OnDisabled() {
  Close();
  Selectable::OnDisabled();
}

// ---- The list ---------------------------------------------------------------------------------

void Dropdown::Open() {
  Ref<UiLayer> layer = UiLayer::Of(Owner());
  if (IsOpen() || !IsInteractable() || !IsActiveAndEnabled() || !_list || !layer || _options.empty()) return;
  // On the outermost layer no mask or group around the control reaches it.
  Ref<SceneObject> top = layer->Owner();
  for (Ref<SceneObject> above = top->Parent(); above; above = above->Parent())
    if (above->Get<UiLayer>()) top = above;

  SceneObject& screen = top->AddChild(Owner().Name() + " (open)");
  _opened = screen;
  screen.AddRect().Fill();
  UiLayer& front = screen.Add<UiLayer>();
  front._sorting_layer = layer->_sorting_layer;
  front._order = ORDER;
  SceneObject& outside = screen.AddChild("Outside");
  outside.AddRect().Fill();
  outside.Add<Image>().SetAlpha(0);
  outside.Add<Button>().Clicked().Add([self = Ref<Dropdown>(this)] {
    if (self) self->Close();
  });

  SceneObject& list = _list->Copy(_list->Parent());
  // Anchors that stretch would resize the list with its new parent; pinned to the middle it keeps
  // its size.
  list.Rect().SetAnchorsInPlace(Vec2(0.5f), Vec2(0.5f));
  list.SetParent(screen, Keep::World);
  list.SetName(_list->Name());
  list.SetActive(true);
  AddItems(list);
  Place(list, screen);
  Select();  // for the back key
}

void Dropdown::AddItems(SceneObject& list) {
  const Ref<DropdownItem> pattern = list.GetBelow<DropdownItem>(true);
  if (!pattern) return;
  for (int i = 0; i < static_cast<int>(_options.size()); ++i) {
    SceneObject& object = pattern->Owner().Copy(pattern->Owner().Parent());
    object.SetActive(true);
    DropdownItem& item = *object.Get<DropdownItem>();
    Show(item._label, item._image, _options[static_cast<size_t>(i)]);
    if (item._mark) item._mark->SetActive(i == Value());
    item.Clicked().Add([self = Ref<Dropdown>(this), i] {
      if (!self) return;
      self->Close();
      self->SetValue(i);
    });
  }
  // The pattern stands for no option and would be one row too many; the list below the control
  // keeps its own.
  pattern->Owner().Destroy();
}

// No longer than its rows, on the side of the control where there is room, and with the chosen row in view.
void Dropdown::Place(SceneObject& list, SceneObject& screen) {
  UiRect& rect = list.Rect();
  const Ref<ScrollView> view = list.GetBelow<ScrollView>();
  if (view && view->_content) {
    const SceneObject& window = view->_viewport ? *view->_viewport : view->Owner();
    const float room = window.Rect().Height() - view->_content->Rect().Height();
    if (room > 0) {  // its top stays
      // A window of 300 over rows of 120 leaves 180, and the list shrinks by that. With pivot 0.5
      // its top would sink by 90, so it moves up by 90.
      rect.SetSize(Axis::Vertical, rect.Height() - room);
      rect.SetAnchoredPosition(rect.AnchoredPosition() + Vec2(0, room * (1 - rect.Pivot().y)));
    }
    const float last = static_cast<float>(_options.size()) - 1;
    // The first row gives 1, the last 0; value 1 of five options gives 0.75.
    if (last > 0) view->SetNormalizedPosition(Axis::Vertical, 1 - static_cast<float>(Value()) / last);
  }
  const float bottom = screen.ToLocal(rect.WorldCorners()[0]).y;
  const auto control = Owner().Rect().WorldCorners();
  // A list that would run off the lower edge moves up until it stands on the control's upper edge.
  if (bottom < screen.Rect().Box().y)
    rect.SetAnchoredPosition(rect.AnchoredPosition() + Vec2(0, screen.ToLocal(control[1]).y - bottom));
}

void Dropdown::Close() {
  if (_opened) _opened->Destroy();
  _opened = nullptr;
}

bool Dropdown::Handles(PointerEventKind kind) const {
  return Selectable::Handles(kind) || (kind == PointerEventKind::Cancel && IsOpen());
}

void Dropdown::OnPointer(PointerEventKind kind, PointerEvent& event) {
  Selectable::OnPointer(kind, event);
  if (kind != PointerEventKind::Cancel) return;
  // Takes the key so that the same press doesn't also do something elsewhere.
  Input::TakeKey(Key::Back);
  Close();
}

}  // namespace engine
