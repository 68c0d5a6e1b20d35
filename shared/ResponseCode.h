// How the game server ends a call.
#pragma once

#include <boost/describe/enum.hpp>

#include <cstdint>

namespace tovrik {

// The codes for which the app does something of its own; any other one leads to its general dialog.
namespace ResponseCode {
enum Code : int32_t {
  SUCCESS = 0,
  ERROR_USER = 9001,
  ERROR_VER = 9002,
  ERROR_MAINTE = 9003,
  ERROR_DATE = 9004,
  ERROR_NOT_EXIST_DATA = 9005,
  ERROR_DELETE_USER = 9006,
  ERROR_DATA_VER = 9007,
  ERROR_ROM_VER = 9008,
  ERROR_BAN_USER = 9009,
};
BOOST_DESCRIBE_ENUM(Code, SUCCESS, ERROR_USER, ERROR_VER, ERROR_MAINTE, ERROR_DATE, ERROR_NOT_EXIST_DATA,
                    ERROR_DELETE_USER, ERROR_DATA_VER, ERROR_ROM_VER, ERROR_BAN_USER)
}  // namespace ResponseCode

}  // namespace tovrik
