// What all pages of the debug menu have in common.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

class DebugPageView : public Component {
 public:
  virtual std::string GetTitle() const { return ""; }
  virtual void Initialize() {}  // once, when it can first be used
  virtual bool IsLogoutSupport() const { return false; }
  // These frame each visit.
  virtual void Startup() {}
  virtual void Show() { Owner().SetActive(true); }
  virtual void Hide() { Owner().SetActive(false); }
  virtual void End() {}  // also when the menu closes, whichever page was open

  void SetInitializeOK(bool is_ok) { _is_initialize_ok = is_ok; }
  bool IsInitializeOK() const { return _is_initialize_ok; }
  // Tells what came of a button, at the foot of the menu.
  static void ShowResult(const Component& on_page, const std::string& result);

 protected:
  void ShowResult(const std::string& result) const { ShowResult(*this, result); }

  Ref<SceneObject> _body_obj;

 private:
  bool _is_initialize_ok = false;

  ENGINE_DESCRIBE(DebugPageView, Component, _body_obj)
};

}  // namespace tovrik
