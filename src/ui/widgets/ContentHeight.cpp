#include "src/ui/widgets/ContentHeight.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/ScrollView.h"

#include <algorithm>

namespace tovrik {

ENGINE_COMPONENT(ContentHeight)

void ContentHeight::OnLateFrame() {
  const float height = Get<ScrollView>()->_content->Rect().Height();
  Owner().GetOrAdd<LayoutElement>().SetPreferred({-1, std::min(height, _most)});
}

}  // namespace tovrik
