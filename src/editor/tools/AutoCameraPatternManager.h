// The choice of what the automatic camera does, with its pause.
#pragma once

#include "engine/ui/Button.h"
#include "src/content/FigureTables.h"
#include "src/core/Common.h"

namespace tovrik {

class AutoCameraPatternManager : public Component {
 public:
  using Pattern = MAutoCameraModelMgr::RowPtr;

  // What was chosen the last time stays chosen.
  void SetData(std::function<void(const Pattern&)> select_act, const std::function<void(bool)>& pause_act);
  Pattern GetSelectItemModel() const { return _selected; }  // none while there are no patterns
  void Show() { Owner().SetActive(true); }
  void Hide() { Owner().SetActive(false); }
  void HideExplanationText() { _explanation_text_obj->SetActive(false); }
  void UpdateButton(bool is_pause);

  // What guides point at.
  Ref<SceneObject> GetScrollContentObj() const { return _content; }
  Ref<SceneObject> GetRestartButtonObj() const { return _restart_btn->Owner(); }
  Ref<SceneObject> GetStopButtonObj() const { return _stop_btn->Owner(); }

  Ref<SceneObject> _content;  // of the list
  Ref<SceneObject> _item;     // to be copied: a toggle with "Text" and "Selected/Text"
  Ref<Button> _restart_btn;
  Ref<Button> _stop_btn;
  Ref<SceneObject> _explanation_text_obj;  // until the user has gone on by himself

 private:
  void CreateItems();

  Pattern _selected;
  std::function<void(const Pattern&)> _select_act;

  ENGINE_DESCRIBE(AutoCameraPatternManager, Component, _content, _item, _restart_btn, _stop_btn,
                  _explanation_text_obj)
};

}  // namespace tovrik
