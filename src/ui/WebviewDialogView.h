// A web page over the whole screen, made when it is needed.
#pragma once

#include "src/core/Host.h"
#include "src/ui/AnimEndBehaviour.h"

namespace engine {
class Button;
}

namespace tovrik {

class VekWebView;

namespace Prefab {

class WebviewDialogView : public AnimEndBehaviour {
 public:
  struct IWebviewDialogView {
    virtual ~IWebviewDialogView() = default;
    virtual void OnClose() = 0;
  };
  // Owns the copy of the template, and lives as long as that.
  class WebviewDialogViewObject : public IWebviewDialogView {
   public:
    explicit WebviewDialogViewObject(Ref<SceneObject> parent);
    void OnClose() override;
    Ref<SceneObject> _templateObject;
    Ref<WebviewDialogView> DialogView;
  };

  // Shows the page as it is now. Without a parent it stands in the footer's layer for dialogs.
  static WebviewDialogView& OpenPage(const std::string& address, Ref<SceneObject> parent = {});
  static WebviewDialogView& LoadDialogView(Ref<SceneObject> parent = {});

  void Init(std::shared_ptr<IWebviewDialogView> host);
  void Show() override;
  void Hide() override;
  void OnBackKey() override { Close(); }
  void LoadUrl(const std::string& url, bool should_add_timestamp);
  // Runs once, when a close begins or the view is hidden without one.
  void SetEndAction(Action action) { _endAction = std::move(action); }

  Ref<VekWebView> _vekWebView;
  Ref<Button> _closeButton;

  // ---- No screen calls these ----
  void LoadHTML(const std::string& html, const std::string& base_url);

 private:
  void Close();

  std::shared_ptr<IWebviewDialogView> _interfaceObject;
  Action _endAction;

  ENGINE_DESCRIBE(WebviewDialogView, AnimEndBehaviour, _vekWebView, _closeButton)
};

}  // namespace Prefab
}  // namespace tovrik
