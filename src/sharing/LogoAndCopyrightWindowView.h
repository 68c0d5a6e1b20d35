// The window in which a photo gets its logo and copyright lines before it leaves the app.
#pragma once

#include "src/sharing/LogoAndCopyright.h"
#include "src/ui/AnimEndBehaviour.h"

namespace tovrik::LogoAndCopyright {

class LogoAndCopyrightWindowView : public AnimEndBehaviour, public LogoAndCopyrightUI::ILogoAndCopyrightUI {
 public:
  // Opens the window, and tells what the user decided.
  class LogoAndCopyrightWindowViewClass {
   public:
    using OnDecideCallback = std::function<bool(std::shared_ptr<Texture>)>;
    // Over everything, on the footer's layer. The decide action gets the stamped photo. The force action runs
    // whenever the window is done; after a decision twice.
    static void Show(std::shared_ptr<Texture> photo, const std::string& copyright, const std::string& title,
                     OnDecideCallback on_decide, Action on_force = {});
    // On a layer of the caller's.
    static void Show(const Ref<SceneObject>& parent, std::shared_ptr<Texture> photo,
                     const std::string& copyright, const std::string& title, OnDecideCallback on_decide,
                     Action on_force = {});
  };

  void OnCancel() override { HideAnim(); }
  void OnDecide(std::shared_ptr<Texture> photo) override;
  void OnHideCallback() override;

  Ref<Button> _maskButton;
  Ref<LogoAndCopyrightUI> _ui;

 private:
  LogoAndCopyrightWindowViewClass::OnDecideCallback _onDecideCallback;
  Action _onForceCallback;

  ENGINE_DESCRIBE(LogoAndCopyrightWindowView, AnimEndBehaviour, _maskButton, _ui)
};

}  // namespace tovrik::LogoAndCopyright
