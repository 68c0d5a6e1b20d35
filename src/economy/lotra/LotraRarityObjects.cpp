/*
 * Shows the ranks of a whole draw as a set of places, each with one object per rarity. The group's
 * SetData walks its places in the order of the results, hands each controller the rank of its item
 * and hides the places left over. If a spacing is set, Arrange then centres the used ones. Both
 * classes work on lists that DebugSetAttach fills from numbered children.
 */
#include "src/economy/lotra/LotraRarityObjects.h"

#include "engine/core/ComponentType.h"
#include "src/core/util/UtilText.h"
#include "src/economy/lotra/LotraAnimation3Controller.h"

namespace tovrik {

ENGINE_COMPONENT(LotraAnimation3RarityObjController)
ENGINE_COMPONENT(LotraAnimation3RenGroup)

namespace {

// "Name01", "Name02" ... up to the first that is missing.
std::vector<Ref<SceneObject>> NumberedChildren(const SceneObject& parent, const std::string& name, int most) {
  std::vector<Ref<SceneObject>> children;
  for (int i = 1; i <= most; ++i) {
    const Ref<SceneObject> child = parent.Find(name + Util::Digits(i, 2));
    // A gap ends the search: with 01, 02 and 04 present, 04 is not taken.
    if (!child) break;
    children.push_back(child);
  }
  return children;
}

}  // namespace

// A rank that has no object, such as 0, hides them all.
void LotraAnimation3RarityObjController::SetRarity(int rank) {
  for (size_t i = 0; i < _rarity_obj_list.size(); ++i)
    _rarity_obj_list[i]->SetActive(rank == static_cast<int>(i) + 1);
}

void LotraAnimation3RarityObjController::DebugSetAttach() {
  _rarity_obj_list = NumberedChildren(Owner(), "Rare", 5);
}

void LotraAnimation3RenGroup::SetData(const std::vector<ResponseLotraResultData>& results) {
  // Results beyond the last place are not shown.
  const size_t count = std::min(results.size(), _rarity_obj_controller_list.size());
  for (size_t i = 0; i < _rarity_obj_controller_list.size(); ++i) {
    _rarity_obj_controller_list[i]->Owner().SetActive(i < count);
    if (i < count) _rarity_obj_controller_list[i]->SetRarity(LotraAnimation3Controller::RankOf(results[i]));
  }
  if (_spacing != Vec2(0)) Arrange(static_cast<int>(count));
}

// Eyes look along -z here: the first place is at the upper left for them.
void LotraAnimation3RenGroup::Arrange(int count) {
  // Rounds up, so that no row gets more than four. The integer bounds below then spread the
  // places: 5 make rows of 2 and 3, 11 make rows of 3, 4 and 4.
  const int rows = (count + 3) / 4;
  for (int row = 0; row < rows; ++row) {
    const int first = row * count / rows, end = (row + 1) * count / rows;
    for (int i = first; i < end; ++i) {
      // In half spacings from the middle: for places 2 to 4 in one row x is 2, 0 and -2, which is
      // one spacing to either side.
      const Vec2 place(static_cast<float>(first + end - 1 - 2 * i), static_cast<float>(rows - 1 - 2 * row));
      _rarity_obj_controller_list[static_cast<size_t>(i)]->Owner().SetLocalPosition(
          {place * _spacing / 2.0f, 0});
    }
  }
}

void LotraAnimation3RenGroup::DebugSetAttach() {
  _rarity_obj_controller_list.clear();
  for (const Ref<SceneObject>& place : NumberedChildren(Owner(), "Obj", 11)) {
    // Reuses a controller that is there, so authoring can be repeated.
    auto& rarities = place->GetOrAdd<LotraAnimation3RarityObjController>();
    rarities.DebugSetAttach();
    _rarity_obj_controller_list.emplace_back(rarities);
  }
}

}  // namespace tovrik
