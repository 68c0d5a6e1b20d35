// Home: the root of all other pages.
#pragma once

#include "src/core/PageBase.h"

namespace tovrik {

class HomePage : public PageBase {
 public:
  void StartFrame() override;

  ENGINE_DESCRIBE(HomePage, PageBase)
};

// Stands in for a page that the app doesn't have yet, and says so.
class MissingPage : public PageBase {
 public:
  void StartFrame() override;

  ENGINE_DESCRIBE(MissingPage, PageBase)
};

}  // namespace tovrik
