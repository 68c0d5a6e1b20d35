// Which terms the user has accepted.
#pragma once

#include "src/core/Singleton.h"

namespace tovrik {

class Acknowledgment : public Singleton<Acknowledgment> {
 public:
  // Forgets what was read; the file is read again when it's next needed.
  void DeleteAcknowledgmentData() {}
};

}  // namespace tovrik
