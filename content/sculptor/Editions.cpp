// The figures in the colours of the seasons: a finished model, painted anew. They have the bones, parts and
// poses of the figure that they are made from, so make that one first.
#include "content/sculptor/World.h"

#include <boost/json.hpp>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <fstream>
#include <set>
#include <sstream>

namespace sculptor {
namespace {

namespace fs = std::filesystem;
namespace json = boost::json;

// A colour's place on the wheel in degrees, how far it is from grey, and how bright it is.
struct Paint {
  // From 0 up to 360, and 0 for greys, which have none. The other two go from 0 to 1.
  float hue = 0;
  float saturation = 0;
  float value = 0;
};

// What is within the range changes; painted shades stay, as they only make it darker.
struct Change {
  float from_hue, to_hue;  // the first may be the larger one: then it goes through red
  // Both ends belong to the range.
  float least_saturation, most_saturation;
  // Takes the place of the old hue outright, so everything within the range ends up with one hue
  // and differs only in saturation and value.
  float hue;
  float saturation;  // times what it was
  float value;       // likewise
};

struct Edition {
  const char* name;
  const char* figure;
  // The first that covers a colour wins, and no other is applied after it.
  std::vector<Change> changes;
};

constexpr float ALL = 360;

// One change for each colour lets hues trade places. In the first edition blue becomes red at 355
// and red becomes gold at 42; the new red lies within the second range, but is not painted again.
// Where ranges touch, as at 345 in the last edition, the earlier one has it.
const std::vector<Edition> EDITIONS = {
    {"Post_hoot_newyear", "Post_hoot", {{180, 240, 0.3f, 1, 355, 1, 1.5f}, {340, 12, 0.6f, 1, 42, 1, 1.6f}}},
    {"Nui_guma_choco",
     "Nui_guma",
     {{0, 44, 0.3f, 1, 14, 1.05f, 0.45f}, {150, 240, 0.2f, 1, 338, 0.8f, 1.6f}}},
    {"Kit_sune_plum", "Kit_sune", {{200, 270, 0.2f, 1, 332, 0.9f, 1.5f}, {0, 22, 0.6f, 1, 130, 0.7f, 0.9f}}},
    {"Mano_tan_cherry",
     "Mano_tan",
     {{345, 14, 0.6f, 1, 342, 0.55f, 1.5f}, {150, 195, 0.4f, 1, 110, 0.6f, 1.1f}}},
    {"Tatsu_maki_carp", "Tatsu_maki", {{330, 14, 0.5f, 1, 212, 1, 1.2f}, {150, 195, 0.2f, 1, 4, 1, 1.1f}}},
    {"Kura_ge_hydrangea",
     "Kura_ge",
     {{200, 260, 0.2f, 1, 275, 0.9f, 1.1f},
      {300, 350, 0.2f, 1, 228, 1, 1},
      {165, 200, 0.2f, 1, 285, 0.9f, 1}}},
    {"Gran_dol_stars", "Gran_dol", {{130, 180, 0.3f, 1, 232, 1.1f, 0.8f}, {340, 14, 0.5f, 1, 46, 1, 1.7f}}},
    {"Sir_kettle_ice", "Sir_kettle", {{335, 44, 0.4f, 1, 196, 0.75f, 1.2f}}},
    {"Pico_luna_harvest", "Pico_luna", {{340, 26, 0.5f, 1, 40, 1, 1.2f}, {195, 230, 0, 1, 30, 1, 0.9f}}},
    {"Olli_nya_pumpkin", "Olli_nya", {{220, 270, 0.4f, 1, 22, 1, 1.5f}, {45, 95, 0.5f, 1, 278, 0.9f, 0.8f}}},
    {"Fern_ando_autumn", "Fern_ando", {{64, 120, 0.3f, 1, 24, 1, 1.3f}, {120, 190, 0.3f, 1, 6, 1, 1.2f}}},
    {"Porce_lina_fir",
     "Porce_lina",
     {{195, 250, 0.3f, 1, 148, 0.95f, 0.9f}, {330, 355, 0.2f, 1, 2, 1.2f, 0.9f}}},
    {"Mano_tan_gold", "Mano_tan", {{30, 345, 0.3f, 1, 40, 1, 1}, {345, 14, 0.6f, 1, 36, 0.95f, 1.6f}}},
};

Paint ToPaint(const std::array<float, 3>& color) {
  const auto [red, green, blue] = color;
  const float most = std::max({red, green, blue}), range = most - std::min({red, green, blue});
  // A grey has no hue, and the division below would be by zero.
  if (range <= 0) return {0, 0, most};
  const float sixth = most == red     ? (green - blue) / range
                      : most == green ? (blue - red) / range + 2
                                      : (red - green) / range + 4;
  // The full turn is added because reds that lean to blue come out negative: -30 becomes 330. For
  // (0.2, 0.4, 0.8) the sixth is -0.2 / 0.6 + 4, about 3.67, which gives hue 220, saturation 0.75
  // and value 0.8.
  return {std::fmod(sixth * 60 + ALL, ALL), range / most, most};
}

std::array<float, 3> ToColor(const Paint& paint) {
  const auto part = [&paint](float turn) {
    const float place = std::fmod(turn + paint.hue / 60, 6.0f);
    // The way back from ToPaint: each part falls from the full value by as much as the hue is away
    // from it. Hue 220, saturation 0.75 and value 0.8 give red a place of 2.67, clamped to 1, so
    // 0.8 - 0.6 = 0.2; green gets 0.4 and blue stays at 0.8.
    return paint.value - paint.value * paint.saturation * std::clamp(std::min(place, 4 - place), 0.0f, 1.0f);
  };
  return {part(5), part(3), part(1)};
}

bool Covers(const Change& change, const Paint& paint) {
  // A range from 340 to 12 takes 350 and 5, but not 180. Greys arrive here with hue 0, so a range
  // that goes over red needs a least saturation above 0 to leave them alone.
  const bool is_hue = change.from_hue <= change.to_hue
                          ? paint.hue >= change.from_hue && paint.hue <= change.to_hue
                          : paint.hue >= change.from_hue || paint.hue <= change.to_hue;
  return is_hue && paint.saturation >= change.least_saturation && paint.saturation <= change.most_saturation;
}

void PaintAnew(std::array<uint16_t, 4>& vertex, const std::vector<Change>& changes) {
  constexpr float FULL = 65535;
  std::array<float, 3> color{};
  for (size_t i = 0; i < 3; ++i) color[i] = static_cast<float>(vertex[i]) / FULL;
  const Paint paint = ToPaint(color);
  const auto change = std::ranges::find_if(changes, [&](const Change& each) { return Covers(each, paint); });
  // Leaves the numbers exactly as they were, with no rounding on the way.
  if (change == changes.end()) return;
  // Capped at 1, because a brighter value would not fit into 16 bits: 0.7 times 1.5 is 1.05 and
  // becomes 1. The fourth number of the vertex is not touched.
  color = ToColor({change->hue, std::min(paint.saturation * change->saturation, 1.0f),
                   std::min(paint.value * change->value, 1.0f)});
  for (size_t i = 0; i < 3; ++i) vertex[i] = static_cast<uint16_t>(std::lround(color[i] * FULL));
}

std::string ReadAll(const fs::path& path) {
  std::ostringstream text;
  text << std::ifstream(path, std::ios::binary).rdbuf();
  // A file that can't be opened reads as empty, so a figure that is not there yet ends here as
  // well.
  if (text.view().empty()) throw std::runtime_error(path.string() + " has to be made first");
  return text.str();
}

// A binary glTF is a head of 12 bytes, and two blocks: what there is, as JSON, and its numbers.
constexpr size_t HEAD = 12, BLOCK_HEAD = 8;

uint32_t NumberAt(const std::string& file, size_t place) {
  uint32_t number = 0;
  // Copied byte by byte, as the place may not be aligned. The format stores the lowest byte first,
  // and the bytes are used as they are, so the machine has to do the same.
  std::memcpy(&number, file.data() + place, sizeof number);
  return number;
}

std::string Number(size_t number) {
  const auto small = static_cast<uint32_t>(number);
  return {reinterpret_cast<const char*>(&small), sizeof small};
}

std::string PaintModel(const std::string& file, const Edition& edition) {
  // The JSON block comes first, and its head begins with its length.
  const size_t length = NumberAt(file, HEAD);
  json::value model = json::parse(std::string_view(file).substr(HEAD + BLOCK_HEAD, length));
  std::string numbers = file.substr(HEAD + BLOCK_HEAD + length);  // with the head of their block
  for (json::value& node : model.at("nodes").as_array())
    if (node.at("name") == edition.figure) node.at("name") = edition.name;

  // Holds addresses within the numbers, not text. They stay valid because that string is not
  // resized while the loops run. Painting the same colours twice would change them twice, such as
  // brightening them again.
  std::set<const char*> painted;  // meshes may share their colours
  for (const json::value& mesh : model.at("meshes").as_array())
    for (const json::value& primitive : mesh.at("primitives").as_array()) {
      const json::value* const colors = primitive.at("attributes").as_object().if_contains("COLOR_0");
      if (!colors) continue;
      const json::object& list =
          model.at("accessors").at(static_cast<size_t>(colors->as_int64())).as_object();
      const json::value& view = model.at("bufferViews").at(json::value_to<size_t>(list.at("bufferView")));
      const auto offset = [](const json::object& place) {
        // The format lets an offset of 0 be left out.
        return place.contains("byteOffset") ? json::value_to<size_t>(place.at("byteOffset")) : 0;
      };
      // The numbers still carry the head of their block, while the offsets count from behind it.
      char* place = numbers.data() + BLOCK_HEAD + offset(view.as_object()) + offset(list);
      if (!painted.insert(place).second) continue;
      std::array<uint16_t, 4> vertex{};
      // Expects four 16-bit numbers for each vertex, one right after the other; neither the
      // component type nor a stride is looked at.
      for (auto count = json::value_to<size_t>(list.at("count")); count > 0;
           --count, place += sizeof vertex) {
        std::memcpy(vertex.data(), place, sizeof vertex);
        PaintAnew(vertex, edition.changes);
        std::memcpy(place, vertex.data(), sizeof vertex);
      }
    }

  std::string text = json::serialize(model);
  // Blocks have to be a multiple of 4 long, and JSON is filled up with spaces: 61 becomes 64, and
  // 64 stays.
  text.resize((text.size() + 3) / 4 * 4, ' ');
  // The first 8 bytes, the mark and the version, are kept. Both lengths are written anew, since
  // the new name and the serializing may change the size of the JSON; the block of numbers keeps
  // its size, so its old head still holds.
  return file.substr(0, 8) + Number(HEAD + BLOCK_HEAD + text.size() + numbers.size()) + Number(text.size()) +
         "JSON" + text + numbers;
}

void MakeEdition(const fs::path& package) {
  // The folder has to bear the name of an edition, as those added below do. The figure is looked
  // for in the folder next to it.
  const auto edition = std::ranges::find(EDITIONS, package.filename().string(), &Edition::name);
  const fs::path figure = package.parent_path() / edition->figure;
  const fs::path from = ModelFolder(figure), to = ModelFolder(package);
  const auto file = [](const fs::path& folder, const std::string& name, const char* ending) {
    return folder / (name + ending);
  };
  SaveFile(file(to, edition->name, ".glb"),
           PaintModel(ReadAll(file(from, edition->figure, ".glb")), *edition));
  // Copied as it is, since only names of nodes and colours differ from the figure.
  SaveFile(file(to, edition->name, ".components.json"),
           ReadAll(file(from, edition->figure, ".components.json")));
  SaveFile(file(LightModelFolder(to), edition->name, ".glb"),
           PaintModel(ReadAll(file(LightModelFolder(from), edition->figure, ".glb")), *edition));
  // Not every figure has to have these folders. Files from an earlier run are overwritten.
  for (const char* poses : {"pose", "posefunnel"})
    if (fs::exists(figure / poses))
      fs::copy(figure / poses, package / poses,
               fs::copy_options::overwrite_existing | fs::copy_options::recursive);
}

// Named behind their figures, they are made after them.
const bool ARE_ADDED = [] {
  // Runs before main. EDITIONS is defined further up in the same file, so it is already filled by
  // then.
  for (const Edition& edition : EDITIONS) Adds(edition.name, &MakeEdition);
  return true;
}();

}  // namespace
}  // namespace sculptor
