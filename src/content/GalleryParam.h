// Where things stand in an exhibition room.
#pragma once

#include <boost/describe.hpp>

#include <cstdint>

namespace tovrik::GalleryParam {

// The ten places for objects are 10 to 19.
enum class GalleryObjType : int32_t {
  None = 0,
  Wall = 1,
  Floor = 2,
  Roof = 3,
  SetObj1 = 10,
  SetObj10 = 19,
  Item = 100
};
BOOST_DESCRIBE_ENUM(GalleryObjType, None, Wall, Floor, Roof, SetObj1, SetObj10, Item)

// What is placed in a room: one of the user's dioramas, or a thing to furnish it with.
enum class ITEM_TYPE { NONE, ZR_DIORAMA, OBJ };
BOOST_DESCRIBE_ENUM(ITEM_TYPE, NONE, ZR_DIORAMA, OBJ)

// ---- No screen calls these ----
// The number of a place for objects, from 1.
constexpr int GetGalleryObjTypeNo(GalleryObjType type) {
  return static_cast<int>(type) - 9;
}

}  // namespace tovrik::GalleryParam
