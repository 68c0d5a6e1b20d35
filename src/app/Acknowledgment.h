// Which terms the user has accepted.
#pragma once

#include "src/core/Singleton.h"

#include <optional>
#include <string>

namespace tovrik {

// Kept as "acknowledgment.dat".
class Acknowledgment : public Singleton<Acknowledgment> {
 public:
  // Versions are those that the server tells. An empty one has nothing to agree to.
  bool IsAgreed(const std::string& terms_ver);
  void Agree(const std::string& terms_ver);
  // Forgets what was read; the file is read again when it's next needed.
  void DeleteAcknowledgmentData() { _terms_ver.reset(); }

 private:
  std::optional<std::string> _terms_ver;  // the accepted one; empty for none
};

}  // namespace tovrik
