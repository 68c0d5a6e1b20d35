// A field for a password that the user can look at.
#pragma once

#include "src/core/Common.h"

namespace engine {
class InputField;
class Toggle;
}  // namespace engine

namespace tovrik {

// Hidden each time that the field appears.
class PasswordField : public Component {
 public:
  void OnEnabled() override;

 private:
  Ref<InputField> _field;
  Ref<Toggle> _eye;

  ENGINE_DESCRIBE(PasswordField, Component, _field, _eye)
};

}  // namespace tovrik
