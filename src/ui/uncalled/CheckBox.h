// A box to tick. No screen calls this.
#pragma once

#include "engine/ui/Button.h"
#include "src/core/Common.h"

namespace tovrik {

class CheckBox : public Component {
 public:
  // One callback; it takes no argument: ask IsSelect.
  void AddListener(Action callback);
  void SetSelect(bool is_select);
  bool IsSelect() const { return _isSelect; }
  // In a group a click doesn't untick it.
  void SetGroupCheckBoxMode(bool is_group) { _isGroupCheckBoxMode = is_group; }

  Ref<Button> _button;
  Ref<SceneObject> _select_object;  // the tick

 private:
  void OnClick();

  bool _isGroupCheckBoxMode = false;
  bool _isSelect = false;
  Action _onClickCallback;

  ENGINE_DESCRIBE(CheckBox, Component, _button, _select_object, _isGroupCheckBoxMode, _isSelect)
};

}  // namespace tovrik
