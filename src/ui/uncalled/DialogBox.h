// A plain box with one or two buttons, for code that waits for the answer. No screen calls this.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Template;
}

namespace tovrik {

class DialogBox : public Component {
 public:
  enum class DIALOG_BOX_TYPE { single_button, double_button };

  static constexpr const char* SINGLE_BUTTON_PREFAB_PATH = "Prefabs/1BDialogCanvas";
  static constexpr const char* DOUBLE_BUTTON_PREFAB_PATH = "Prefabs/2BDialogCanvas";

  // None for another type.
  static std::shared_ptr<Template> GetDialogPrefab(DIALOG_BOX_TYPE type);
  static std::string GetObjPathName(DIALOG_BOX_TYPE type);
  // Hidden until it is started.
  static Ref<DialogBox> Create(DIALOG_BOX_TYPE type, const std::string& title, const std::string& message);
  // Shows a box until it is answered.
  static Task CreateAndStartCorutine(DIALOG_BOX_TYPE type, Ref<SceneObject> parent, std::string title,
                                     std::string message);

  void ButtonActionOk();
  void ButtonActionCancel();
  void SetParentObj(Ref<SceneObject> parent);
  void SetPosition(float x, float y, float z);
  void SetScale(float x, float y, float z);
  bool GetResultButtonAction() const { return _result_button_action; }
  bool IsEnd() const { return _is_end; }
  void DialogBoxDestroy();
  Task StartCroutine();

  void OnStart() override;

 private:
  void End(bool result);
  void ShowBox();

  Ref<SceneObject> _canvas_obj;  // the whole template
  bool _has_cancel = false;
  bool _is_end = false;
  bool _result_button_action = false;

  ENGINE_DESCRIBE(DialogBox, Component)
};

}  // namespace tovrik
