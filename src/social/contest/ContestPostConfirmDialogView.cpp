/*
 * Makes the dialog known to the engine as a component; its behaviour comes from
 * PostConfirmDialogView.
 */
#include "src/social/contest/ContestPostConfirmDialogView.h"

#include "engine/core/ComponentType.h"

namespace tovrik::AppSNS::Contest {

ENGINE_COMPONENT(ContestPostConfirmDialogView)

}  // namespace tovrik::AppSNS::Contest
