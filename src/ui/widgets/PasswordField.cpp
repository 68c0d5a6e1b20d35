/*
 * Hides the password and resets the eye whenever the component is enabled, then lets the eye
 * switch the field between hidden and plain text.
 */
#include "src/ui/widgets/PasswordField.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(PasswordField)

void PasswordField::OnEnabled() {
  _eye->SetValueQuietly(false);
  _field->SetForm(InputFieldForm::Password);
  Util::SetToggleAct(_eye, [field = _field](bool is_shown) {
    field->SetForm(is_shown ? InputFieldForm::SingleLine : InputFieldForm::Password);
  });
}

}  // namespace tovrik
