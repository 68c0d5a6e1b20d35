// What title and download page are told of the account that the user wants.
#pragma once

#include "src/core/ParamsStr.h"

namespace tovrik {

enum class AccountChoice {
  OTHER,     // the title asks: the user can't have the device's account back, or doesn't want it
  TRANSFER,  // the download page brings one from another device, once it's connected
};
BOOST_DESCRIBE_ENUM(AccountChoice, OTHER, TRANSFER)

struct AccountParams {
  std::optional<AccountChoice> ACCOUNT;
  BOOST_DESCRIBE_CLASS(AccountParams, (), (ACCOUNT), (), ())
};

}  // namespace tovrik
