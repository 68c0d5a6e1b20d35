// Chooses one of several from a list that opens over everything.
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace engine {

struct DropdownOption {
  std::string text;
  std::shared_ptr<Sprite> sprite;
  BOOST_DESCRIBE_CLASS(DropdownOption, (), (text, sprite), (), ())
};

// A row of the list.
class DropdownItem : public Button {
 public:
  Ref<TextGraphic> _label;
  Ref<Image> _image;
  Ref<SceneObject> _mark;  // to be seen on the row that is chosen

  ENGINE_DESCRIBE(DropdownItem, Button, _label, _image, _mark)
};

// The list is an inactive object below the control, placed as it shall open and with one DropdownItem in it,
// inside a group that lays out its copies. It closes with a choice, a tap elsewhere and the back key.
class Dropdown : public Selectable {
 public:
  const std::vector<DropdownOption>& Options() const { return _options; }
  void SetOptions(std::vector<DropdownOption> options);
  void SetOptions(const std::vector<std::string>& texts);

  // Held in the range of the options; 0 when there is none.
  int Value() const;
  void SetValue(int value);  // tells it when it is new
  void SetValueQuietly(int value);
  AuthoredEvent<int>& Changed() { return _changed; }

  void Open();
  void Close();
  bool IsOpen() const { return static_cast<bool>(_opened); }

  bool Handles(PointerEventKind kind) const override;
  void OnPointer(PointerEventKind kind, PointerEvent& event) override;
  void OnPointerClick(PointerEvent&) override { Open(); }
  void OnDeselected() override {
    if (IsOpen()) Select();  // a finger on its list leaves it the back key
  }
  void OnCreated() override;
  void OnDisabled() override;

  Ref<TextGraphic> _caption;
  Ref<Image> _caption_image;
  Ref<SceneObject> _list;

 private:
  static constexpr int ORDER = 30000;  // in front of all that the app puts on the same sorting layer

  void ShowValue();
  void AddItems(SceneObject& list);
  void Place(SceneObject& list, SceneObject& screen);

  std::vector<DropdownOption> _options;
  int _value = 0;
  AuthoredEvent<int> _changed;
  Ref<SceneObject> _opened;

  ENGINE_DESCRIBE(Dropdown, Selectable, _caption, _caption_image, _list, _options, _value, _changed, Open,
                  Close)
};

}  // namespace engine
