// Makes a scroll view as tall as what it shows.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

// Stands on the content of a scroll view in a group that controls its children's heights. What is longer than
// the limit scrolls.
class ContentHeight : public Component {
 public:
  void OnRectChanged() override;

  float _most = 640;

 private:
  ENGINE_DESCRIBE(ContentHeight, Component, _most)
};

}  // namespace tovrik
