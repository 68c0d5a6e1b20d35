// Gives a projected photo its shape. No screen calls this.
#pragma once

#include "engine/graphics/DecalProjector.h"
#include "src/core/Common.h"

namespace tovrik {

// Beside a projector. The photo comes to lie within the object's first scale.
class DecalProjectorScaller : public Component {
 public:
  void Init();
  void UpdatePivotAndOffset();  // after another photo
  void SetSize(Vec3 size);

 private:
  Ref<DecalProjector> _decalProjector;
  Vec3 _firstScale{1};

  ENGINE_DESCRIBE(DecalProjectorScaller, Component)
};

}  // namespace tovrik
