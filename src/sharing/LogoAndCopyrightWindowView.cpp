/*
 * Wraps LogoAndCopyrightUI in a window of its own. Show instantiates the template, stores the
 * callbacks, makes the window the panel's host and gives it the photo. The cancel button and the
 * mask both close it by HideAnim, a decision by Hide after the photo was passed on; OnHideCallback
 * then destroys the object.
 */
#include "src/sharing/LogoAndCopyrightWindowView.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/UiLayer.h"
#include "src/core/AppRoot.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::LogoAndCopyright {

ENGINE_COMPONENT(LogoAndCopyrightWindowView)

void LogoAndCopyrightWindowView::LogoAndCopyrightWindowViewClass::Show(std::shared_ptr<Texture> photo,
                                                                       const std::string& copyright,
                                                                       const std::string& title,
                                                                       OnDecideCallback on_decide,
                                                                       Action on_force) {
  Show(AppRoot::Get().DialogParent(), std::move(photo), copyright, title, std::move(on_decide),
       std::move(on_force));
}

void LogoAndCopyrightWindowView::LogoAndCopyrightWindowViewClass::Show(
    const Ref<SceneObject>& parent, std::shared_ptr<Texture> photo, const std::string& copyright,
    const std::string& title, OnDecideCallback on_decide, Action on_force) {
  auto& window = Resources::Load<Template>("LogoAndCopyright/LogoAndCopyrightWindow")
                     ->Instantiate<LogoAndCopyrightWindowView>(parent);
  window._onDecideCallback = std::move(on_decide);
  window._onForceCallback = std::move(on_force);
  // The window itself is the host: the panel's OnCancel and OnDecide land here.
  window._ui->Init(window);
  window._ui->SetData(std::move(photo), copyright, title);
  Util::SetButtonAct(
      window._maskButton, [view = &window] { view->HideAnim(); }, DEFAULT_SE::CANCEL);
  window.Show();
}

void LogoAndCopyrightWindowView::OnDecide(std::shared_ptr<Texture> photo) {
  // Runs before the photo is passed on, and again when hiding, so the action must bear being run
  // twice.
  Run(_onForceCallback);
  if (_onDecideCallback) _onDecideCallback(std::move(photo));
  Hide();
}

void LogoAndCopyrightWindowView::OnHideCallback() {
  Run(_onForceCallback);
  // The window isn't kept for reuse: each Show instantiates a new one.
  Owner().Destroy();
}

}  // namespace tovrik::LogoAndCopyright
