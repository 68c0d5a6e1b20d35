#include "engine/core/Object.h"

namespace engine {

namespace {

std::vector<uint32_t>& FreeSlots() {
  static auto& slots = *new std::vector<uint32_t>;
  return slots;
}

}  // namespace

Object::Object() {
  if (FreeSlots().empty()) {
    _slot = static_cast<uint32_t>(_slots.size());
    _slots.emplace_back();
  } else {
    _slot = FreeSlots().back();
    FreeSlots().pop_back();
  }
  _slots[_slot].object = this;
  ++_slots[_slot].generation;
}

Object::~Object() {
  _slots[_slot].object = nullptr;
  ++_slots[_slot].generation;
  FreeSlots().push_back(_slot);
}

}  // namespace engine
