#include "src/economy/lotra/LotraAnimation3View.h"

#include "engine/core/ComponentType.h"
#include "src/economy/lotra/LotraPage.h"

namespace tovrik {

ENGINE_COMPONENT(LotraAnimation3View)

void LotraAnimation3View::SetData(std::shared_ptr<const ResponseLotraResultModel> reply) {
  _lotra_result = std::move(reply);
}

void LotraAnimation3View::StartAnimation() {
  StartTask(End());
}

// The page goes on preparing itself after it has started the presentation.
Task LotraAnimation3View::End() {
  co_await NextFrame{};
  _lotra_page->OnLotraAnimationEnd();
}

}  // namespace tovrik
