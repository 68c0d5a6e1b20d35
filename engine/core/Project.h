// Settings of the whole project, from "project.json": its layers and colours.
#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Drawing order of UI layers; its id is what documents and code keep, its place in the list what counts.
struct SortingLayer {
  int id = 0;
  std::string name;
};

class Project {
 public:
  static constexpr int DEFAULT_LAYER = 0;
  // Object layers, used by cameras, lights and ray casts as bits of a mask. 0 and an error line when unknown.
  static int LayerNumber(std::string_view name);
  static uint32_t LayerMask(std::string_view name) { return 1u << LayerNumber(name); }
  // A mask of those that ordinary cameras and lights leave out.
  static uint32_t PreviewLayers();

  // Back to front.
  static const std::vector<SortingLayer>& SortingLayers();
  static int SortingLayerId(std::string_view name);
  static int SortingPlace(int id);  // 0 for an unknown id

  // A colour of the app's style. Documents name it wherever they set a colour. None when unknown.
  static const Color* FindColor(std::string_view name);
};

}  // namespace engine
