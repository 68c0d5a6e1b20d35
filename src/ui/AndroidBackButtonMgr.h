// What the device's back key does.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

class Footer;

// A view that closes on the back key pushes its close action when it shows, and pops it on every way on which
// it closes: running an action doesn't pop it. With nothing pushed the key does what the footer's back button
// does.
class AndroidBackButtonMgr {
 public:
  void Startup();
  void Reset() { ClearBackBtnActList(); }
  void ClearBackBtnActList() { _back_btn_act_stack.clear(); }
  void AddBackBtnAct(Action action) { _back_btn_act_stack.push_back(std::move(action)); }
  void RemoveBackBtnAct();
  void ExecuteBackBtnAct();
  // Once a frame, from the active page.
  void UpdateFrame();

  // Off during scene changes and whatever else concerns the whole app.
  void SetEnable(bool is_enabled) { _is_enabled = is_enabled; }
  bool IsEnabled() const { return _is_enabled; }
  // Off while a page plays something that fills the screen.
  void SetEnableByPage(bool is_enabled) { _is_page_enabled = is_enabled; }
  bool IsEnabledByPage() const { return _is_page_enabled; }

  bool _is_enabled = true;
  bool _is_page_enabled = true;

 private:
  std::vector<Action> _back_btn_act_stack;  // the last one counts
  Ref<Footer> _footer;
};

}  // namespace tovrik
