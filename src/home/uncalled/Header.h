// A bar with a title and the way back, for a scene that holds one. No screen calls this.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

// Its look is "UI/Home/HeaderBar". The scene calls Startup, and may give any button an action of its own.
class Header : public Component {
 public:
  void Startup();
  void SetHeaderText(const std::string& title_key);
  // As after Startup.
  void Reset();
  void BackButtonProcessingCalling() { OnBackButtonClicked(); }  // what the device's back key does

  Ref<SceneObject> ListBtnObj() const { return _list_btn_obj; }
  Ref<SceneObject> FigureBtnObj() const { return _figure_btn_obj; }
  Ref<SceneObject> SortBtnObj() const { return _sort_btn_obj; }
  Ref<SceneObject> DbgBtnObj() const { return _dbg_btn_obj; }

  Action _button_action_back;  // none: to the page before
  Action _button_action_list;
  Action _button_action_figure;
  Action _button_action_sort;
  Action _button_action_dbg;

 private:
  void OnBackButtonClicked();
  void HideOptionalButtons();

  Ref<SceneObject> _title_obj;
  Ref<SceneObject> _back_btn_obj;
  Ref<SceneObject> _list_btn_obj;
  Ref<SceneObject> _figure_btn_obj;
  Ref<SceneObject> _sort_btn_obj;
  Ref<SceneObject> _dbg_btn_obj;

  ENGINE_DESCRIBE(Header, Component, Startup)
};

}  // namespace tovrik
