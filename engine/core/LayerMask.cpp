/*
 * Turns the layer names in documents into bits, which Project supplies, and also accepts the bits
 * as a plain number.
 */
#include "engine/core/LayerMask.h"

#include "engine/core/Project.h"

namespace engine {

namespace {

uint32_t BitsOf(const boost::json::value& names) {
  uint32_t bits = 0;
  for (const std::string& name : FromJson<std::vector<std::string>>(names)) bits |= Project::LayerMask(name);
  return bits;
}

}  // namespace

LayerMask::LayerMask() : _bits(~Project::PreviewLayers()) {}

void JsonFormat<LayerMask>::Read(LayerMask& field, const boost::json::value& value, const JsonContext&) {
  if (value.is_array()) {
    field = BitsOf(value);
  } else if (value.is_object()) {
    const boost::json::object& but = value.get_object();
    if (but.size() != 1 || !but.contains("all_but")) throw JsonError("has only \"all_but\"");
    // Names that give 0x21 leave 0xFFFFFFDE. Unlike the default mask, this includes the preview
    // layers unless they are named.
    field = ~BitsOf(but.at("all_but"));
  } else {
    field = FromJson<uint32_t>(value);
  }
}

}  // namespace engine
