// Tells that the app lacks a permission, and shows where to give it.
#pragma once

#include "src/core/Host.h"
#include "src/ui/AnimEndBehaviour.h"

namespace engine {
class Button;
}

namespace tovrik {

class GotoSettingDialogView : public AnimEndBehaviour {
 public:
  struct IGotoSettingDialogView {
    virtual ~IGotoSettingDialogView() = default;
    virtual void OnCancel() = 0;
    virtual void OnHide() = 0;
  };

  // For the pictures on the device. Its owner keeps it: the dialog goes with it.
  class GotoSettingDialogViewClass : public IGotoSettingDialogView {
   public:
    ~GotoSettingDialogViewClass() override;
    void ShowDialog(Action on_close_callback = nullptr);
    void OnCancel() override { IsEnd = true; }
    void OnHide() override;

    bool IsEnd = false;  // the user is done with it

   protected:
    virtual const char* TemplatePath() const { return "Prefabs/GotoSettingViewWindow"; }

   private:
    Ref<SceneObject> _dialogObject;
    Action _onCloseCallback;
  };
  // For the camera.
  class GotoCameraSettingDialogViewClass : public GotoSettingDialogViewClass {
   protected:
    const char* TemplatePath() const override { return "Prefabs/GotoCameraSettingViewWindow"; }
  };

  void Init(Host<IGotoSettingDialogView> host);
  void Hide() override;
  void OnBackKey() override;
  static void GotoAppSetting();

  Ref<Button> _maskButton;
  Ref<Button> _gotoButton;
  Ref<Button> _cancelButton;

 private:
  Host<IGotoSettingDialogView> _interfaceObject;

  ENGINE_DESCRIBE(GotoSettingDialogView, AnimEndBehaviour, _maskButton, _gotoButton, _cancelButton)
};

}  // namespace tovrik
