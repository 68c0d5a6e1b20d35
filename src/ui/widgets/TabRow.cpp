/*
 * Builds a row of tabs by copying a template and keeps one id as the chosen one. A click on a tab
 * comes back to Select with that tab's id, which recolours the row and then runs the action given
 * to Begin.
 */
#include "src/ui/widgets/TabRow.h"

#include "engine/core/ComponentType.h"
#include "src/ui/widgets/TabColorButton.h"

namespace tovrik {

ENGINE_COMPONENT(TabRow)

void TabRow::Begin(Action change_action) {
  Clear();
  _change_action = std::move(change_action);
}

void TabRow::Clear() {
  for (const Ref<TabColorButton>& tab : std::exchange(_tab_list, {}))
    if (tab) tab->Owner().Destroy();
  _select_id = NONE;
}

void TabRow::AddTab(int id, const std::string& name) {
  // The first tab becomes the chosen one without running the action.
  if (_tab_list.empty()) _select_id = id;
  const Ref<SceneObject> content = Find("Viewport/Content");
  const Ref<SceneObject> tag = content->Find("Tag");
  tag->SetActive(false);
  SceneObject& made = tag->Copy(content);
  const Ref<TabColorButton> tab = made.Get<TabColorButton>();
  tab->_tab_text->SetText(name);
  tab->SetSelectFunc([this](int chosen) { Select(chosen); }, id);
  tab->SetButtonColor(id == _select_id);
  made.SetActive(true);
  _tab_list.push_back(tab);
}

void TabRow::Select(int id) {
  if (id == _select_id) return;
  // Stored before the action runs, so that the action can ask GetSelectId.
  _select_id = id;
  for (const Ref<TabColorButton>& tab : _tab_list) tab->SetButtonColor(tab->GetFuncParam() == id);
  Run(_change_action);
}

}  // namespace tovrik
