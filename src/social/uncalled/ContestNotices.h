// Small windows of the contests. No screen calls this.
#pragma once

#include "src/core/Host.h"
#include "src/ui/ClosableWindow.h"

namespace tovrik::Contest {

// Says that something is done.
class DoneObject : public ClosableWindow {
 public:
  enum class TextType { JoinText, JoinUpdateText, Vote };
  DoneObject() { _closing_sound = DEFAULT_SE::OK; }
  void SetTextType(TextType type);

  Ref<SceneObject> _joinTextObject;
  Ref<SceneObject> _updateTextObject;
  Ref<SceneObject> _voteTextObject;

 private:
  ENGINE_DESCRIBE(DoneObject, ClosableWindow, _joinTextObject, _updateTextObject, _voteTextObject)
};

// Asks whether an entry is to be withdrawn.
class ConfirmRemoveDialogView : public ClosableWindow {
 public:
  class IConfirmRemoveDialogView {
   public:
    virtual ~IConfirmRemoveDialogView() = default;
    virtual void OnOK() = 0;
  };

  ConfirmRemoveDialogView() { _closing_sound = DEFAULT_SE::OK; }
  void Init(Host<IConfirmRemoveDialogView> host);

  Ref<Button> _okButton;

 private:
  Host<IConfirmRemoveDialogView> _interfaceObject;

  ENGINE_DESCRIBE(ConfirmRemoveDialogView, ClosableWindow, _okButton)
};

}  // namespace tovrik::Contest
