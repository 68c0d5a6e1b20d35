// An earlier cell of the parts of a room: it shows what its template says. Today's are those of the
// InteriorPartsScroller. No screen calls this.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

class InteriorPartsChangeItem : public Component {
 public:
  Ref<Image> _icon;
  Ref<RichText> _name_text;

  ENGINE_DESCRIBE(InteriorPartsChangeItem, Component, _icon, _name_text)
};

}  // namespace tovrik
