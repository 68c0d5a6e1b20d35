// What the device's back key does.
#pragma once

#include "src/core/Common.h"
#include "src/core/Singleton.h"

namespace tovrik {

// What closes on the back key pushes its close action when it shows; running an action doesn't pop it. An
// action that is pushed for a view, by its object, counts while that is active, also on the next page. Others
// are popped on every way on which what they close does so. With nothing pushed the key does what the
// footer's back button does. While a loading panel keeps fingers off, it does nothing.
class AndroidBackButtonMgr : public Singleton<AndroidBackButtonMgr> {
 public:
  void Startup();
  void Reset() { ClearBackBtnActList(); }
  // But for those of views that are still open.
  void ClearBackBtnActList();
  // A view has one action. With an empty one the key does nothing while the view is open.
  void AddBackBtnAct(Action action, Ref<SceneObject> view = {});
  // For a view that is still seen while it closes.
  void RemoveBackBtnAct(const SceneObject& view);
  // Does what the key would to the view on top; false where something else is there.
  bool CloseTopView() const;
  void ExecuteBackBtnAct();
  // Once a frame, from the active page.
  void UpdateFrame();

  // Off during scene changes and whatever else concerns the whole app.
  void SetEnable(bool is_enabled) { _is_enabled = is_enabled; }
  // Off while a page plays something that fills the screen.
  void SetEnableByPage(bool is_enabled) { _is_page_enabled = is_enabled; }

  bool _is_enabled = true;
  bool _is_page_enabled = true;

  // ---- No screen calls these ----
  // The latest that is no view's.
  void RemoveBackBtnAct();
  bool IsEnabled() const { return _is_enabled; }
  bool IsEnabledByPage() const { return _is_page_enabled; }

 private:
  struct BackBtnAct {
    Action action;
    bool is_view;
    Ref<SceneObject> view;
    bool IsOpen() const { return !is_view || (view && view->IsActive()); }
  };
  const BackBtnAct* Top() const;

  std::vector<BackBtnAct> _back_btn_act_stack;
};

}  // namespace tovrik
