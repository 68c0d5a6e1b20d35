// Asks for a new name, then whether it's the right one.
#pragma once

#include "src/core/Host.h"
#include "src/ui/AnimEndBehaviour.h"

namespace engine {
class Button;
class InputField;
class RichText;
class UiLayer;
}  // namespace engine

namespace tovrik {

// In front of everything; gone when it has closed. The host tells the server of the name.
class NameChangeDialogView : public AnimEndBehaviour {
 public:
  struct INameChangeDialogView {
    virtual ~INameChangeDialogView() = default;
    virtual void OnDecide(const std::string& new_name) = 0;
  };

  static NameChangeDialogView& Create(Host<INameChangeDialogView> host);
  void Init(Host<INameChangeDialogView> host);
  void SetData(const std::string& before_name);
  void Show() override;
  void SetInputMode();
  void SetConfirmMode();
  void OnChangeButtonDown();
  void OnHideCallback() override;
  void OnBackKey() override { Cancel(); }

  Ref<UiLayer> _canvas;
  Ref<Button> _maskButton;
  Ref<SceneObject> _nameInputObject;
  Ref<SceneObject> _nameConfirmObject;
  Ref<RichText> _beforeNameText;
  Ref<InputField> _nameInputField;
  Ref<RichText> _problem;  // why the name can't be used
  Ref<Button> _nameChangeCancelButton;
  Ref<Button> _nameChangeDecideButton;
  Ref<SceneObject> _nameChangeDecideInvalidButtonObject;  // in its place while there is no name
  Ref<RichText> _confirmBeforeNameText;
  Ref<RichText> _confirmAfterNameText;
  Ref<Button> _confirmCancelButton;
  Ref<Button> _confirmDecideButton;

 private:
  void Cancel();
  void ShowDecideButton(bool is_usable);

  Host<INameChangeDialogView> _interfaceObject;
  std::string _beforeName;

  ENGINE_DESCRIBE(NameChangeDialogView, AnimEndBehaviour, _canvas, _maskButton, _nameInputObject,
                  _nameConfirmObject, _beforeNameText, _nameInputField, _problem, _nameChangeCancelButton,
                  _nameChangeDecideButton, _nameChangeDecideInvalidButtonObject, _confirmBeforeNameText,
                  _confirmAfterNameText, _confirmCancelButton, _confirmDecideButton)
};

}  // namespace tovrik
