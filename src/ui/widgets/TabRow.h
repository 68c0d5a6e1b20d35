// Tabs that code adds, of which one is chosen.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

class TabColorButton;

// Stands on a scroll view; "Viewport/Content/Tag" is the template of its tabs.
class TabRow : public Component {
 public:
  // The first tab is chosen at first. The action runs when the user chooses another.
  void Begin(Action change_action);
  void AddTab(int id, const std::string& name);
  void Clear();
  void Select(int id);  // as the user would
  int GetSelectId() const { return _select_id; }

 private:
  static constexpr int NONE = -1;
  int _select_id = NONE;
  Action _change_action;
  std::vector<Ref<TabColorButton>> _tab_list;

  ENGINE_DESCRIBE(TabRow, Component)
};

}  // namespace tovrik
