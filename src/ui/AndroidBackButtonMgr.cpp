#include "src/ui/AndroidBackButtonMgr.h"

#include "engine/input/Input.h"
#include "src/core/VekApp.h"
#include "src/ui/Footer.h"

namespace tovrik {

void AndroidBackButtonMgr::Startup() {
  _is_enabled = true;
  _is_page_enabled = true;
  ClearBackBtnActList();
  _footer = Singleton<VekApp>::Instance().Footer();
}

void AndroidBackButtonMgr::RemoveBackBtnAct() {
  if (!_back_btn_act_stack.empty()) _back_btn_act_stack.pop_back();
}

void AndroidBackButtonMgr::ExecuteBackBtnAct() {
  if (Singleton<VekApp>::Instance().IsTutorialPlaying() || !_is_enabled || !_is_page_enabled) return;
  if (!_back_btn_act_stack.empty())
    Run(_back_btn_act_stack.back());
  else if (_footer)
    _footer->BackButtonProcessingCalling();
}

void AndroidBackButtonMgr::UpdateFrame() {
  if (Input::KeyWentDown(Key::Back)) ExecuteBackBtnAct();
}

}  // namespace tovrik
