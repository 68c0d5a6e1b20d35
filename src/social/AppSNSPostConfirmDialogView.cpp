/*
 * Sets the dialog up as an engine component, nothing more.
 */
#include "src/social/AppSNSPostConfirmDialogView.h"

#include "engine/core/ComponentType.h"

namespace tovrik::AppSNS {

ENGINE_COMPONENT(AppSNSPostConfirmDialogView)

}  // namespace tovrik::AppSNS
