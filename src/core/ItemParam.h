// The kinds of items. An item's key is its type, its id and two parameters: of poses and parts the id is that
// of their package, and the first parameter tells them apart.
#pragma once

#include "shared/ItemType.h"

#include <boost/describe.hpp>

#include <cstdint>
#include <string>

namespace tovrik {

// The kinds of packages in the catalogue: figures, props and backgrounds.
enum class ZR_TYPE : int32_t { NONE = -1, ZR = 0, OBJ = 1, BG = 2 };
BOOST_DESCRIBE_ENUM(ZR_TYPE, NONE, ZR, OBJ, BG)
// Of props only: one with a light that can be edited, and one with poses.
enum class ZR_TYPE_SUB : int32_t { NONE = 0, OBJ_LIGHT = 1, OBJ_POSE = 2 };
BOOST_DESCRIBE_ENUM(ZR_TYPE_SUB, NONE, OBJ_LIGHT, OBJ_POSE)

namespace ItemParam {
// As what the user owns a package.
ItemType::Type OfPackage(ZR_TYPE type);
// For debug pages and logs.
std::string GetItemTypeName(int item_type);
}  // namespace ItemParam

}  // namespace tovrik
