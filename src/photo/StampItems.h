// What belongs to the stamps on a photo: their pictures, and their entries in the list of them.
#pragma once

#include "src/core/Common.h"

#include <algorithm>

namespace tovrik {

class IStamp;

// A stamp on the photo. Its picture and its entry share it.
struct CretaeStampModel {
  std::shared_ptr<IStamp> i_stamp;
  int man_id = 0;
};

// The one at the back first. Their objects follow the template in the same order, so what is in front is
// drawn last.
template <class Item>
class StampItems {
 public:
  auto begin() const { return _items.begin(); }
  auto end() const { return _items.end(); }
  int Count() const { return static_cast<int>(_items.size()); }

  int FindIndex(int man_id) const {
    const auto found =
        std::ranges::find(_items, man_id, [](const Ref<Item>& item) { return item->GetManId(); });
    return found == _items.end() ? -1 : static_cast<int>(found - _items.begin());
  }
  Ref<Item> Find(int man_id) const {
    const int index = FindIndex(man_id);
    return index < 0 ? nullptr : _items[static_cast<size_t>(index)];
  }

  Item& AddCopy(const Item& base, SceneObject& parent) {
    Item& item = *base.Owner().Copy(parent).template Get<Item>();
    _items.push_back(item);
    return item;
  }
  // One step to the front (1) or to the back (-1).
  void Move(int man_id, int step) {
    const int index = FindIndex(man_id), other = index + step;
    if (index < 0 || other < 0 || other >= Count()) return;
    std::swap(_items[static_cast<size_t>(index)], _items[static_cast<size_t>(other)]);
    _items[static_cast<size_t>(other)]->Owner().SetSiblingIndex(other + 1);
  }
  // None of them when there is no such id.
  void SelectOnly(int man_id) {
    for (const Ref<Item>& item : _items) item->SetSelect(item->GetManId() == man_id);
  }
  // The object stays below the hidden holder.
  void Delete(int man_id, SceneObject& holder) {
    const int index = FindIndex(man_id);
    if (index < 0) return;
    Item& item = *_items[static_cast<size_t>(index)];
    _items.erase(_items.begin() + index);
    item.SetSelect(false);
    item.Owner().SetParent(holder);
  }
  void Clear() {
    for (const Ref<Item>& item : _items) item->Owner().Destroy();
    _items.clear();
  }

  // ---- No screen calls these ----
  void PutBack(Item& item, int index, SceneObject& parent) {
    const int place = std::clamp(index, 0, Count());
    item.Owner().SetParent(parent);
    item.Owner().SetSiblingIndex(place + 1);
    _items.insert(_items.begin() + place, item);
  }
  void SelectNone() { SelectOnly(-1); }

 private:
  std::vector<Ref<Item>> _items;
};

}  // namespace tovrik
