/*
 * Decides what the back key runs. Pages and views push their actions on one stack; Top picks among
 * those that are open, and ExecuteBackBtnAct runs that one or, without any, the app's own back
 * act. The entry of an inactive view is passed over, but stays until it is removed or the list is
 * cleared.
 */
#include "src/ui/AndroidBackButtonMgr.h"

#include "engine/core/Project.h"
#include "engine/input/Input.h"
#include "engine/ui/UiLayer.h"
#include "src/core/AppRoot.h"

namespace tovrik {

void AndroidBackButtonMgr::Startup() {
  _is_enabled = true;
  _is_page_enabled = true;
  ClearBackBtnActList();
}

void AndroidBackButtonMgr::ClearBackBtnActList() {
  std::erase_if(_back_btn_act_stack, [](const BackBtnAct& act) { return !act.is_view || !act.IsOpen(); });
}

void AndroidBackButtonMgr::AddBackBtnAct(Action action, Ref<SceneObject> view) {
  // Taking out the old entry keeps one per view and makes this the latest.
  if (view) RemoveBackBtnAct(*view);
  // The flag is kept beside the view because an entry whose view is gone would otherwise pass for
  // one without a view, which is always open.
  _back_btn_act_stack.push_back({std::move(action), static_cast<bool>(view), view});
}

void AndroidBackButtonMgr::RemoveBackBtnAct() {
  const auto last = std::ranges::find(_back_btn_act_stack.rbegin(), _back_btn_act_stack.rend(), false,
                                      &BackBtnAct::is_view);
  // A reverse iterator's base lies one element behind it, hence the step. With a page's A and then
  // a view's B, A is found and erased.
  if (last != _back_btn_act_stack.rend()) _back_btn_act_stack.erase(std::next(last).base());
}

void AndroidBackButtonMgr::RemoveBackBtnAct(const SceneObject& view) {
  std::erase_if(_back_btn_act_stack, [&view](const BackBtnAct& act) { return act.view == &view; });
}

// The latest, but for views in front of the pages: what a page opens lies beneath them.
const AndroidBackButtonMgr::BackBtnAct* AndroidBackButtonMgr::Top() const {
  const auto depth = [](const BackBtnAct& act) {
    const Ref<UiLayer> layer = act.view ? UiLayer::Of(*act.view) : nullptr;
    return layer ? Project::SortingPlace(layer->_sorting_layer) : 0;
  };
  const BackBtnAct* top = nullptr;
  // An equal depth lets the later entry win: of the depths 0, 2, 2, 0 the third is taken.
  for (const BackBtnAct& act : _back_btn_act_stack)
    if (act.IsOpen() && (top == nullptr || depth(act) >= depth(*top))) top = &act;
  return top;
}

bool AndroidBackButtonMgr::CloseTopView() const {
  // Unlike the key, this doesn't ask whether the back key is enabled.
  const BackBtnAct* top = Top();
  if (top == nullptr || !top->view) return false;
  Run(top->action);
  return true;
}

void AndroidBackButtonMgr::ExecuteBackBtnAct() {
  AppRoot& app = AppRoot::Get();
  if (app.IsTutorialPlaying() || app.IsLoading() || !_is_enabled || !_is_page_enabled) return;
  if (const BackBtnAct* top = Top())
    Run(top->action);
  else
    app.PressBackButton();
}

void AndroidBackButtonMgr::UpdateFrame() {
  if (Input::KeyWentDown(Key::Back)) ExecuteBackBtnAct();
}

}  // namespace tovrik
