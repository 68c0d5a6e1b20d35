/*
 * Runs a title bar whose parts are looked up by path below the owner object. Startup finds them
 * and ties each button to a handler, so it must come before the methods that use them. The
 * handlers read the action fields at the moment of the tap, so a scene can set or change an action
 * later without tying the button again. The optional buttons stay hidden until the scene activates
 * them through the getters.
 */
#include "src/home/uncalled/Header.h"

#include "engine/core/ComponentType.h"
#include "src/app/VekApp.h"
#include "src/core/Localization.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(Header)

void Header::Startup() {
  _title_obj = Owner().Find("Header/Title");
  _back_btn_obj = Owner().Find("Header/BackButton");
  _list_btn_obj = Owner().Find("Header/ListButton");
  _figure_btn_obj = Owner().Find("Header/FiguresButton");
  _sort_btn_obj = Owner().Find("Header/SortButton");
  _dbg_btn_obj = Owner().Find("Header/DebugButton");
  Util::SetButtonAct(_back_btn_obj, "", [this] { OnBackButtonClicked(); });
  Util::SetButtonAct(_list_btn_obj, "", [this] { Run(_button_action_list); });
  Util::SetButtonAct(_figure_btn_obj, "", [this] { Run(_button_action_figure); });
  Util::SetButtonAct(_sort_btn_obj, "", [this] { Run(_button_action_sort); });
  Util::SetButtonAct(_dbg_btn_obj, "", [this] { Run(_button_action_dbg); });
  HideOptionalButtons();
}

void Header::HideOptionalButtons() {
  for (const Ref<SceneObject>& button : {_list_btn_obj, _figure_btn_obj, _sort_btn_obj, _dbg_btn_obj})
    button->SetActive(false);
}

// What is no key, such as a name, shows itself.
void Header::SetHeaderText(const std::string& title_key) {
  const auto& texts = *VekApp::LocalizationTableStringManager();
  if (!texts.ContainsKey(title_key)) return Util::SetUIText(_title_obj, "", title_key);
  const auto title = texts.GetTextDataByKey(title_key);
  Util::SetUIText(_title_obj, "", title->text, title->font_name);
}

// The title and the buttons' handlers stay as they are. With its action emptied, the back button
// leads to the previous scene again.
void Header::Reset() {
  HideOptionalButtons();
  for (Action* action : {&_button_action_back, &_button_action_list, &_button_action_figure,
                         &_button_action_sort, &_button_action_dbg})
    *action = nullptr;
}

// Serves both the bar's own button and BackButtonProcessingCalling, so the two do the same.
void Header::OnBackButtonClicked() {
  _button_action_back ? Run(_button_action_back) : VekApp::Instance().LoadPrevScene("");
}

}  // namespace tovrik
