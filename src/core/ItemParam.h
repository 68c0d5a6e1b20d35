// The kinds of items. An item's key is its type, its id and two parameters: of poses and parts the id is that
// of their package, and the first parameter tells them apart.
#pragma once

#include <boost/describe.hpp>

#include <cstdint>
#include <string>

namespace tovrik {

// Keys travel as plain numbers, so that these are numbers too.
namespace ItemType {
enum Type : int32_t {
  None = 0,
  Figure = 1,
  FigurePose = 2,
  FigureParts = 3,
  ChangeParts = 4,
  FunnelPose = 5,
  Diorama = 11,
  DioramaParts = 12,
  Stamp = 21,
  PhotoEffect = 30,
  Ticket = 50,
  Honor = 60,
  SetItem = 100,
  Bgm = 200,
  Se = 201,
  Voice = 202,
  GalleryBase = 300,
  GalleryObj = 301,
  ReleaseKey = 400,
  Stone = 900,
  Point = 901,
  Pass = 902,
  DbgFigureAll = 9000,
  DbgItemAll = 9001
};
}  // namespace ItemType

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
