/*
 * Builds the web page dialog from a template and ties it to a host object. LoadDialogView makes
 * the host, whose constructor instantiates the template, and Init then hands the host to the view
 * and wires the close button. Close starts the closing animation, while Hide hides the web view
 * and tells the host, which destroys the instance. Both run the end action, and whichever comes
 * first uses it up.
 */
#include "src/ui/WebviewDialogView.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/UiLayer.h"
#include "src/core/AppRoot.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/VekWebView.h"

namespace tovrik::Prefab {

ENGINE_COMPONENT(WebviewDialogView)

WebviewDialogView::WebviewDialogViewObject::WebviewDialogViewObject(Ref<SceneObject> parent) {
  // Without an AppRoot the parent stays null and is passed on like that.
  if (!parent && AppRoot::Find()) parent = AppRoot::Get().DialogParent();
  _templateObject = Resources::Load<Template>("Prefabs/WebviewDialogView")->Instantiate(parent);
  DialogView = _templateObject->Get<WebviewDialogView>();
}

void WebviewDialogView::WebviewDialogViewObject::OnClose() {
  if (_templateObject) _templateObject->Destroy();
}

WebviewDialogView& WebviewDialogView::LoadDialogView(Ref<SceneObject> parent) {
  const auto controller = std::make_shared<WebviewDialogViewObject>(parent);
  // The view stores this shared pointer; otherwise the host would be gone when this function
  // returns.
  controller->DialogView->Init(controller);
  return *controller->DialogView;
}

WebviewDialogView& WebviewDialogView::OpenPage(const std::string& address, Ref<SceneObject> parent) {
  WebviewDialogView& view = LoadDialogView(parent);
  view.Show();
  view.LoadUrl(address, true);
  return view;
}

void WebviewDialogView::Init(std::shared_ptr<IWebviewDialogView> host) {
  _interfaceObject = std::move(host);
  _vekWebView->Init();
  // Drops an action set earlier, so SetEndAction has to come after Init.
  _endAction = nullptr;
  Util::SetButtonAct(_closeButton, [this] { Close(); });
}

void WebviewDialogView::Show() {
  if (IsActive()) return;
  _vekWebView->Show();
  AnimEndBehaviour::Show();
}

void WebviewDialogView::Close() {
  HideAnim();
  // The field is emptied before the action runs, so a Hide that follows finds nothing to run
  // again.
  Run(std::exchange(_endAction, nullptr));
}

void WebviewDialogView::Hide() {
  _vekWebView->Hide();
  AnimEndBehaviour::Hide();
  if (_interfaceObject) _interfaceObject->OnClose();
  Run(std::exchange(_endAction, nullptr));
}

void WebviewDialogView::LoadUrl(const std::string& url, bool should_add_timestamp) {
  _vekWebView->LoadURL(url, should_add_timestamp);
}

void WebviewDialogView::LoadHTML(const std::string& html, const std::string& base_url) {
  _vekWebView->LoadHTML(html, base_url);
}

}  // namespace tovrik::Prefab
