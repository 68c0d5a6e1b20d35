// Asks the user to accept the terms.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Button;
class Toggle;
}  // namespace engine

namespace tovrik {

class VekWebView;

// Shows them and the privacy policy, each on its tab. They can be accepted once they were to be read.
class TermsView : public Component {
 public:
  TaskOf<bool> Ask();  // false: the user doesn't accept them

 private:
  Ref<Toggle> _terms_tab;
  Ref<Toggle> _privacy_tab;
  Ref<VekWebView> _page;
  Ref<Button> _agree_button;
  Ref<Button> _refuse_button;

  ENGINE_DESCRIBE(TermsView, Component, _terms_tab, _privacy_tab, _page, _agree_button, _refuse_button)
};

}  // namespace tovrik
