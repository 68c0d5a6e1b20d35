// Everything that code may refer to across frames, and the references that do it.
#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <typeinfo>
#include <vector>

namespace engine {

// Base of everything a Ref can point to. An object keeps its slot for life; the slot's generation grows
// when the object goes, so that every Ref to it reads as none from then on. Main thread only.
class Object {
 public:
  Object();
  virtual ~Object();
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

  // Screens are made of thousands of small objects that come and go together: their memory is kept for the
  // next.
  static void* operator new(size_t size);
  static void operator delete(void* memory, size_t size);

  // True from the call that destroys it until the end of that frame, when its memory goes.
  bool IsDestroyed() const { return _destroyed; }

 protected:
  bool _destroyed = false;

 private:
  friend class AnyRef;
  friend class Copying;

  struct Slot {  // made as zeros; Clang couldn't use initialisers in here
    Object* object;
    uint32_t generation;
    uint32_t next_free;
  };
  // Never freed: references in static variables may be read and dropped at exit.
  inline static std::vector<Slot>& _slots = *new std::vector<Slot>(1);  // slot 0 is "none"

  uint32_t _slot;
  mutable Object* _copy = nullptr;  // set only while a copy is being made
};

// What references to all classes have in common.
class AnyRef {
 public:
  AnyRef() = default;
  explicit AnyRef(const Object& object)
      : _slot(object._slot), _generation(Object::_slots[_slot].generation) {}

  Object* GetObject() const {
    const Object::Slot& slot = Object::_slots[_slot];
    return _generation != 0 && slot.generation == _generation ? slot.object : nullptr;
  }

 protected:
  [[noreturn]] static void ThrowMissing(const std::type_info& type);

 private:
  friend struct std::hash<AnyRef>;

  uint32_t _slot = 0;
  uint32_t _generation = 0;
};

// A weak reference: it does not keep its object alive. Eight bytes, copied freely, safe to hold across
// frames: it tests false once the object is gone, and `->` then throws.
template <class T>
class Ref : public AnyRef {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* object) : AnyRef(object == nullptr ? AnyRef() : AnyRef(*object)) {}
  Ref(T& object) : AnyRef(object) {}
  template <class Derived>
  requires(!std::same_as<Derived, T> && std::convertible_to<Derived*, T*>) Ref(const Ref<Derived>& other)
      : AnyRef(other) {}

  T* Get() const { return static_cast<T*>(GetObject()); }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (T* object = Get()) return *object;
    ThrowMissing(typeid(T));
  }
  explicit operator bool() const { return Get() != nullptr; }

  // The same object seen as another class; none when it isn't one.
  template <class Other>
  Ref<Other> As() const {
    return dynamic_cast<Other*>(Get());
  }

  // All references to objects that are gone equal none.
  bool operator==(const Ref& other) const { return Get() == other.Get(); }
  bool operator==(const T* other) const { return Get() == other; }
  bool operator==(std::nullptr_t) const { return Get() == nullptr; }
};

}  // namespace engine

template <>
struct std::hash<engine::AnyRef> {
  size_t operator()(const engine::AnyRef& ref) const {
    return std::hash<uint64_t>()(uint64_t{ref._generation} << 32 | ref._slot);
  }
};
template <class T>
struct std::hash<engine::Ref<T>> : std::hash<engine::AnyRef> {};
