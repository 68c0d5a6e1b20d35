// The earlier way to build a diorama; today's is ZRDiorama::toZRDiorama_Coroutine. No screen calls this.
#pragma once

#include "src/figure/ZRDiorama.h"

namespace tovrik {

// First reads the bundles of all packages, then builds everything at once: quick for a few objects, one long
// frame for many. The background is put to where the document has it. Of the options the user's things and
// `obj_end_act` don't count.
TaskOf<ZRDiorama::Ptr> CreateLoadtoZRDiorama_Coroutine(std::shared_ptr<const ZRDiorama::MODEL> model,
                                                       Ref<Component> host, ZRDiorama::LoadOptions options);

}  // namespace tovrik
