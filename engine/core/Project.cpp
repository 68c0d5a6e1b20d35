/*
 * Answers questions about layers, sorting layers and named colours from one set of settings, read
 * on first use and unchanged afterwards. Each look-up is a linear search that matches names
 * exactly, case included. The colour look-up is also handed to the JSON code at start-up, so that
 * colours can be found by name there.
 */
#include "engine/core/Project.h"

#include "engine/assets/Resources.h"
#include "engine/base/Log.h"

#include <algorithm>

namespace engine {

BOOST_DESCRIBE_STRUCT(SortingLayer, (), (id, name))

namespace {

struct NamedColor {
  std::string name;
  Color color;
};
BOOST_DESCRIBE_STRUCT(NamedColor, (), (name, color))

struct Settings {
  std::vector<std::string> layers;
  std::vector<std::string> preview_layers;
  std::vector<SortingLayer> sorting_layers;
  std::vector<NamedColor> colors;
};
BOOST_DESCRIBE_STRUCT(Settings, (), (layers, preview_layers, sorting_layers, colors))

const Settings& TheSettings() {
  // Without the document there is still one layer and one sorting layer, both called "Default".
  static const Settings settings = [] {
    const auto file = Resources::Load<TextFile>("project");
    return file ? FromJson<Settings>(file->text) : Settings{{"Default"}, {}, {{0, "Default"}}, {}};
  }();
  return settings;
}

const bool COLORS_ARE_KNOWN = (JsonFormat<Color>::find_named = &Project::FindColor, true);

}  // namespace

int Project::LayerNumber(std::string_view name) {
  const auto& layers = TheSettings().layers;
  const auto found = std::find(layers.begin(), layers.end(), name);
  // The number is the place in the list: with "Default" and "UI", "UI" is 1 and its mask 1 << 1 =
  // 2.
  if (found != layers.end()) return static_cast<int>(found - layers.begin());
  Log::Error("there is no layer \"" + std::string(name) + "\"");
  return DEFAULT_LAYER;
}

uint32_t Project::PreviewLayers() {
  static const uint32_t mask = [] {
    uint32_t bits = 0;
    for (const std::string& name : TheSettings().preview_layers) bits |= LayerMask(name);
    return bits;
  }();
  return mask;
}

const std::vector<SortingLayer>& Project::SortingLayers() {
  return TheSettings().sorting_layers;
}

int Project::SortingLayerId(std::string_view name) {
  for (const SortingLayer& layer : SortingLayers())
    if (layer.name == name) return layer.id;
  Log::Error("there is no sorting layer \"" + std::string(name) + "\"");
  return 0;
}

int Project::SortingPlace(int id) {
  const auto& layers = SortingLayers();
  // With ids 0, 7 and 3 in this order, id 3 has place 2.
  for (size_t place = 0; place < layers.size(); ++place)
    if (layers[place].id == id) return static_cast<int>(place);
  return 0;
}

const Color* Project::FindColor(std::string_view name) {
  // The pointer stays good until exit, as the settings are constant and static.
  for (const NamedColor& each : TheSettings().colors)
    if (each.name == name) return &each.color;
  return nullptr;
}

}  // namespace engine
