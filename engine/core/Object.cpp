#include "engine/core/Object.h"

#include <boost/core/demangle.hpp>

#include <stdexcept>
#include <string>
#include <utility>

namespace engine {

namespace {

uint32_t first_free_slot = 0;  // 0 is none

#ifndef __has_feature
#define __has_feature(name) 0
#endif
#if defined(__SANITIZE_ADDRESS__) || __has_feature(address_sanitizer)
constexpr size_t LARGEST_KEPT = 0;  // the sanitizer must see each object come and go
#else
constexpr size_t LARGEST_KEPT = 2048;
#endif
// Not a power of two on purpose: equal strides would crowd a few sets of the cache.
constexpr size_t STEP = 48;

struct FreeBlock {
  FreeBlock* next;
};
FreeBlock* free_blocks[(LARGEST_KEPT + STEP - 1) / STEP + 1];

void AddBlocks(size_t kind) {
  constexpr size_t CHUNK = 64 * 1024;
  const size_t size = kind * STEP;
  char* chunk = static_cast<char*>(::operator new(CHUNK));
  // Handed out in the order of their places, so that a tree lies together.
  for (size_t at = CHUNK / size; at-- > 0;)
    free_blocks[kind] = new (chunk + at * size) FreeBlock{free_blocks[kind]};
}

}  // namespace

void* Object::operator new(size_t size) {
  if (size > LARGEST_KEPT) return ::operator new(size);
  const size_t kind = (size + STEP - 1) / STEP;
  if (free_blocks[kind] == nullptr) AddBlocks(kind);
  FreeBlock* block = free_blocks[kind];
  free_blocks[kind] = block->next;
  // The next one, if there is any, is filled soon: its memory is fetched meanwhile.
  const auto next = reinterpret_cast<uintptr_t>(block->next);
  for (size_t at = 0; at < size; at += 64) __builtin_prefetch(reinterpret_cast<const void*>(next + at), 1);
  return block;
}

void Object::operator delete(void* memory, size_t size) {
  if (size > LARGEST_KEPT) return ::operator delete(memory);
  const size_t kind = (size + STEP - 1) / STEP;
  free_blocks[kind] = new (memory) FreeBlock{free_blocks[kind]};
}

Object::Object() {
  if (first_free_slot == 0) {
    first_free_slot = static_cast<uint32_t>(_slots.size());
    _slots.emplace_back();
  }
  _slot = first_free_slot;
  Slot& slot = _slots[_slot];
  first_free_slot = slot.next_free;
  slot.object = this;
  ++slot.generation;
}

Object::~Object() {
  Slot& slot = _slots[_slot];
  slot.object = nullptr;
  ++slot.generation;
  slot.next_free = std::exchange(first_free_slot, _slot);
}

void AnyRef::ThrowMissing(const std::type_info& type) {
  const std::string name = boost::core::demangle(type.name());
  throw std::logic_error("a missing or destroyed " + name.substr(name.rfind(':') + 1) + " was used");
}

}  // namespace engine
