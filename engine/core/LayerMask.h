// Sets of object layers.
#pragma once

#include "engine/data/Json.h"

#include <cstdint>

namespace engine {

// Works like the bits that it is made of. Documents name the layers: ["Default", "UI"], or all but some:
// { "all_but": ["AppSystem"] }.
class LayerMask {
 public:
  // Every layer but those for previews, which only their own cameras and lights concern.
  LayerMask();
  LayerMask(uint32_t bits) : _bits(bits) {}
  static LayerMask All() { return 0xFFFFFFFF; }

  bool Has(int layer) const { return (_bits >> layer & 1u) != 0; }
  operator uint32_t() const { return _bits; }
  LayerMask& operator&=(uint32_t bits) { return *this = _bits & bits; }
  LayerMask& operator|=(uint32_t bits) { return *this = _bits | bits; }

 private:
  uint32_t _bits;
};

template <>
struct JsonFormat<LayerMask> {
  static void Read(LayerMask& field, const boost::json::value& value, const JsonContext& context);
};

}  // namespace engine
