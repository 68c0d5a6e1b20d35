// What the current login got from the server.
#pragma once

#include "src/core/Singleton.h"

#include <string>

namespace tovrik {

class AuthInfo : public Singleton<AuthInfo> {
 public:
  std::string _token;
  std::string _ver;
  std::string _data_ver;
  std::string _ccv;  // stamp of the content's version
};

}  // namespace tovrik
