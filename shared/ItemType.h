// The kinds of items, as tables, requests and replies name them.
#pragma once

#include <cstdint>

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

}  // namespace tovrik
