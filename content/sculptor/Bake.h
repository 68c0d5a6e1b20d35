// Works out the light of a background's moods beforehand.
#pragma once

#include "content/sculptor/Background.h"

#include <span>

namespace sculptor {

struct BakedMood {
  std::string probes;  // a document
  // None where nothing is mapped.
  std::shared_ptr<Texture> color, directions;
};

// The mapped ones among the nodes get their places in the maps; all of them throw shadows and colour what is
// near. Nodes stand where their shapes are.
std::vector<BakedMood> Bake(std::span<Node* const> nodes, std::span<const Mood> moods, Vec2 floor);

}  // namespace sculptor
