#include "tests/app/SocialStage.h"

#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT(AppSnsPage)

}  // namespace tovrik
