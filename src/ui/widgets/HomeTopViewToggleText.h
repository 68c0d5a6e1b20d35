// A tab that can carry a badge.
#pragma once

#include "src/ui/widgets/ToggleText.h"

namespace tovrik {

// "Style/BadgeTab" is one.
class HomeTopViewToggleText : public ToggleText {
 public:
  void SetActiveBageIcon(bool is_active) { _bage_icon_obj->SetActive(is_active); }
  // Keeps it on or off as it is.
  void EnableToggle(bool is_enabled) { SetEnableToggle(is_enabled, isOn()); }

  Ref<SceneObject> _bage_icon_obj;

  // ---- No screen calls these ----
  void SetText(const std::string& text) { _toggle_text->SetText(text); }
  Ref<SceneObject> GetObject() const { return Owner(); }
  void Show() { Owner().SetActive(true); }
  void Hide() { Owner().SetActive(false); }

 private:
  ENGINE_DESCRIBE(HomeTopViewToggleText, ToggleText, _bage_icon_obj)
};

}  // namespace tovrik
