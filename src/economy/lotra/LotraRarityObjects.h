// What shows the rarity of an item, and the rows of it for whole draws.
#pragma once

#include "src/core/Common.h"
#include "src/economy/LotraApi.h"

namespace tovrik {

// Has an object for each rarity from 1 on, of which one is shown.
class LotraAnimation3RarityObjController : public Component {
 public:
  void SetRarity(int rank);
  // For authoring: takes the children "Rare01", "Rare02" ...
  void DebugSetAttach();

  std::vector<Ref<SceneObject>> _rarity_obj_list;

  ENGINE_DESCRIBE(LotraAnimation3RarityObjController, Component, _rarity_obj_list, DebugSetAttach)
};

// The places of one draw, in its order. Those that it doesn't need are hidden.
class LotraAnimation3RenGroup : public Component {
 public:
  void SetData(const std::vector<ResponseLotraResultData>& results);
  // For authoring: takes the children "Obj01", "Obj02" ..., each with its own rarities.
  void DebugSetAttach();

  std::vector<Ref<LotraAnimation3RarityObjController>> _rarity_obj_controller_list;
  // Between the places: rows of up to four are put around the middle. 0: all stay where they are.
  Vec2 _spacing{0};

 private:
  void Arrange(int count);

  ENGINE_DESCRIBE(LotraAnimation3RenGroup, Component, _rarity_obj_controller_list, _spacing, DebugSetAttach)
};

}  // namespace tovrik
