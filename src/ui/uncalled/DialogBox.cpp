/*
 * Builds a dialog with one or two buttons and lets a coroutine wait for the answer. Create fills
 * in the texts, wires the buttons and leaves the instance inactive; ShowBox then activates it.
 * Both button actions go through End, which stores the result, sets the flag that StartCroutine
 * waits for and hides the box. The component is looked up by path inside the template, so showing,
 * moving and destroying go through _canvas_obj, the root of the instance.
 */
#include "src/ui/uncalled/DialogBox.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilObject.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(DialogBox)

std::shared_ptr<Template> DialogBox::GetDialogPrefab(DIALOG_BOX_TYPE type) {
  switch (type) {
    case DIALOG_BOX_TYPE::single_button:
      return Resources::Load<Template>(SINGLE_BUTTON_PREFAB_PATH);
    case DIALOG_BOX_TYPE::double_button:
      return Resources::Load<Template>(DOUBLE_BUTTON_PREFAB_PATH);
  }
  return nullptr;
}

std::string DialogBox::GetObjPathName(DIALOG_BOX_TYPE type) {
  switch (type) {
    case DIALOG_BOX_TYPE::single_button:
      return "Dialog-1Button";
    case DIALOG_BOX_TYPE::double_button:
      return "Dialog-2Button";
  }
  return "";
}

Ref<DialogBox> DialogBox::Create(DIALOG_BOX_TYPE type, const std::string& title, const std::string& message) {
  const auto shown = GetDialogPrefab(type);
  if (!shown) return nullptr;
  const bool is_single = type == DIALOG_BOX_TYPE::single_button;
  VekDbg::Log(is_single ? "DIALOG_BOX_TYPE : single_button" : "DIALOG_BOX_TYPE : double_button");
  SceneObject& instance = shown->Instantiate();
  const Ref<DialogBox> box = Util::GetFindGameObjComponent<DialogBox>(instance, GetObjPathName(type));
  // The instance is already in the scene here, so it is destroyed before giving up, or it would
  // stay there with nobody to remove it.
  if (!box) {
    instance.Destroy();
    return nullptr;
  }
  const Ref<SceneObject> object = box->Owner();
  box->_canvas_obj = instance;
  box->_has_cancel = !is_single;
  Util::SetUIText(object, "/Title", title);
  Util::SetUIText(object, "/Discription", message);
  const auto bind = [&](const char* path, void (DialogBox::*action)()) {
    if (const Ref<Button> button = Util::GetFindGameObjComponent<Button>(object, path))
      button->Clicked().Add([box, action] { (*box.*action)(); });
  };
  // With two buttons the second one is OK and the first one cancels; a single button has a path of
  // its own and counts as OK.
  bind(is_single ? "/Button" : "/Button2", &DialogBox::ButtonActionOk);
  if (!is_single) bind("/Button1", &DialogBox::ButtonActionCancel);
  instance.SetActive(false);
  return box;
}

void DialogBox::ButtonActionOk() {
  VekDbg::Log("Dialog Button Action : OK");
  End(true);
}

void DialogBox::ButtonActionCancel() {
  VekDbg::Log("Dialog Button Action : CANSEL");
  End(false);
}

void DialogBox::End(bool result) {
  _is_end = true;
  // The answer stays readable after the box is hidden, until DialogBoxDestroy.
  _result_button_action = result;
  _canvas_obj->SetActive(false);
}

void DialogBox::ShowBox() {
  _canvas_obj->SetActive(true);
  _canvas_obj->SetLocalPosition(Vec3(0));
  // The back key gives an answer too: cancel if the box has that button, otherwise OK. Either way
  // End is reached and a waiting coroutine can go on.
  AndroidBackButtonMgr::Instance().AddBackBtnAct(
      [this] { _has_cancel ? ButtonActionCancel() : ButtonActionOk(); }, _canvas_obj);
}

void DialogBox::OnStart() {
  // Create is what sets _canvas_obj, so a component that came into being without it shows nothing
  // here.
  if (_canvas_obj) ShowBox();
}

void DialogBox::SetParentObj(Ref<SceneObject> parent) {
  _canvas_obj->SetParent(parent);
}

void DialogBox::SetPosition(float x, float y, float z) {
  _canvas_obj->SetLocalPosition({x, y, z});
}

void DialogBox::SetScale(float x, float y, float z) {
  _canvas_obj->SetLocalScale({x, y, z});
}

void DialogBox::DialogBoxDestroy() {
  _canvas_obj->Destroy();
}

Task DialogBox::StartCroutine() {
  ShowBox();
  const Ref<DialogBox> box(this);  // it may go with its parent; whoever waits then never goes on
  co_await Until{[&box] { return box && box->_is_end; }};
}

// The texts are taken by value, so they live in the coroutine's frame and don't depend on strings
// of the caller.
Task DialogBox::CreateAndStartCorutine(DIALOG_BOX_TYPE type, Ref<SceneObject> parent, std::string title,
                                       std::string message) {
  const Ref<DialogBox> box = Create(type, title, message);
  if (!box) co_return;
  box->SetParentObj(parent);
  co_await box->StartCroutine();
  box->DialogBoxDestroy();
}

}  // namespace tovrik
