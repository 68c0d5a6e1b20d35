/*
 * Builds a list of toggles from the table rows that may be shown and hands the chosen row to a
 * callback. SetData wires the pause buttons and builds the list while nothing is selected; later
 * calls keep the toggles, which look up _select_act when tapped and so reach the newest callback.
 */
#include "src/editor/tools/AutoCameraPatternManager.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "src/content/MDataMgr.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(AutoCameraPatternManager)

void AutoCameraPatternManager::SetData(std::function<void(const Pattern&)> select_act,
                                       const std::function<void(bool)>& pause_act) {
  _select_act = std::move(select_act);
  Util::SetButtonAct(_stop_btn, [pause_act] { pause_act(true); });
  Util::SetButtonAct(_restart_btn, [pause_act] { pause_act(false); });
  _explanation_text_obj->SetActive(true);
  if (!_selected) CreateItems();
}

void AutoCameraPatternManager::CreateItems() {
  MAutoCameraModelMgr table;
  table.Load();
  MAutoCameraModelMgr::List patterns =
      table.FindAllWhere([](const MAutoCameraModel& row) { return row.disp_flg != 0; });
  // Rows of equal priority keep the table's order, so the default choice below is settled too.
  std::ranges::stable_sort(patterns, {}, [](const Pattern& pattern) { return pattern->priority; });
  _item->SetActive(false);
  for (const Pattern& pattern : patterns) {
    SceneObject& item = _item->Copy(_content);
    item.SetActive(true);
    for (const char* label : {"Text", "Selected/Text"})
      MDataMgr::Instance().SetText(item.Find(label)->Get<RichText>(), pattern->disp_name_id);
    const Ref<Toggle> toggle = item.Get<Toggle>();
    // _selected is still empty for the first row only: that one starts on, the others off.
    toggle->SetValueQuietly(!_selected);
    if (!_selected) _selected = pattern;
    Util::SetToggleAct(toggle, [this, pattern](bool is_on) {
      // The toggle that goes off reports as well; only the one going on names the new choice.
      if (!is_on) return;
      _selected = pattern;
      if (_select_act) _select_act(pattern);
    });
  }
}

void AutoCameraPatternManager::UpdateButton(bool is_pause) {
  _restart_btn->Owner().SetActive(is_pause);
  _stop_btn->Owner().SetActive(!is_pause);
}

}  // namespace tovrik
