// A row with a picture and a name, for short lists.
#pragma once

#include "src/ui/CustomScrollView.h"

namespace engine {
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

class IconRow : public CustomScrollView::ITEM {
 public:
  Ref<Image> _icon;
  Ref<RichText> _name_text;

 private:
  ENGINE_DESCRIBE(IconRow, ITEM, _icon, _name_text)
};

}  // namespace tovrik
