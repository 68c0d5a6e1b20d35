// How a view holds the one that it reports to.
#pragma once

#include "engine/core/Object.h"

#include <concepts>
#include <stdexcept>

namespace tovrik {

// Refers to an implementation of a host interface. Reads as none once a host that is a component is gone;
// other hosts must live as long as the view (the app root does).
template <class Interface>
class Host {
 public:
  Host() = default;
  Host(std::nullptr_t) {}
  template <std::derived_from<Interface> T>
  Host(T& host) : _host(&host) {
    if constexpr (std::derived_from<T, engine::Object>) {
      _object = &host;
      _is_object = true;
    }
  }
  template <std::derived_from<Interface> T>
  Host(T* host) {
    if (host != nullptr) *this = Host(*host);
  }

  explicit operator bool() const { return _host != nullptr && (!_is_object || _object); }
  Interface* operator->() const {
    if (!*this) throw std::logic_error("a missing or destroyed host was used");
    return _host;
  }

 private:
  Interface* _host = nullptr;
  engine::Ref<engine::Object> _object;
  bool _is_object = false;
};

}  // namespace tovrik
