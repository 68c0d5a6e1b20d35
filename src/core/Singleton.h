// Holder of everything that there is once in the app.
#pragma once

#include <memory>

namespace tovrik {

// Created at first use, kept until the process ends. Tests that start the app anew in one process may drop
// it.
template <class T>
class Singleton {
 public:
  static T& Instance() {
    if (!_inst) _inst = new T;
    return *_inst;
  }
  // Never creates the object.
  static bool IsSetup() { return _inst != nullptr; }
  static void DropForTest() {
    delete _inst;
    _inst = nullptr;
  }

 private:
  inline static T* _inst = nullptr;
};

}  // namespace tovrik
