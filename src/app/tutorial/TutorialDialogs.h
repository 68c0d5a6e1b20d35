// Questions and tips of the tutorial; it goes on when they are closed.
#pragma once

#include "src/content/MissionTables.h"
#include "src/core/Common.h"

namespace engine {
class RichText;
}

namespace tovrik {

class CmnButton;
class TipsView;

namespace Tutorial {

// Two ways on. Its row has the texts of the question, of the first way and of the second.
class TutorialChoiceDialog : public Component {
 public:
  void Startup(Action first_action, Action second_action);
  void SetData(const MTutorialModel& row);

 protected:
  virtual Ref<CmnButton> FirstButton() const = 0;

  Ref<RichText> _text;
  Ref<CmnButton> _cancel_button;

  ENGINE_DESCRIBE(TutorialChoiceDialog, Component, _text, _cancel_button)
};

// Offers to leave a part of the tutorial out.
class TutorialSkipDialog : public TutorialChoiceDialog {
  Ref<CmnButton> FirstButton() const override { return _skip_button; }

  Ref<CmnButton> _skip_button;

  ENGINE_DESCRIBE(TutorialSkipDialog, TutorialChoiceDialog, _skip_button)
};

// Offers the way home at the end of a feature's tutorial.
class TutorialPartialEndDialog : public TutorialChoiceDialog {
  Ref<CmnButton> FirstButton() const override { return _home_button; }

  Ref<CmnButton> _home_button;

  ENGINE_DESCRIBE(TutorialPartialEndDialog, TutorialChoiceDialog, _home_button)
};

class TutorialTipsManager : public Component {
 public:
  void Startup(Action next_script_func) { _nextScriptFunc = std::move(next_script_func); }
  // Its row has the tips.
  void SetData(const MTutorialModel& row);

 private:
  void OnCloseTips();

  Ref<TipsView> _tips_view;
  Action _nextScriptFunc;

  ENGINE_DESCRIBE(TutorialTipsManager, Component)
};

}  // namespace Tutorial

}  // namespace tovrik
