// Asks a new user for a name.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Button;
class InputField;
class RichText;
}  // namespace engine

namespace tovrik {

class NameEntryView : public Component {
 public:
  // Ends when the server has accepted a name. Saves that the user has one.
  Task EnterName();
  // Gives the key of what is wrong with it; empty when the user has that name now.
  static TaskOf<std::string> SendName(std::string name);

 private:
  Ref<InputField> _field;
  Ref<RichText> _problem;  // why the name can't be used
  Ref<Button> _decide_button;

  ENGINE_DESCRIBE(NameEntryView, Component, _field, _problem, _decide_button)
};

}  // namespace tovrik
