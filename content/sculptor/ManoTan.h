// What the sources of Mano_tan share: her colours, what can be put on her, and her poses.
#pragma once

#include "content/sculptor/Figure.h"
#include "content/sculptor/Solids.h"

#include <filesystem>

namespace sculptor::mano_tan {

constexpr Color SHELL = Hex(0xF6F1EA);
constexpr Color SHELL_SHADE = Hex(0xDAD5D2);
constexpr Color HAIR = Hex(0xFF8E72);
constexpr Color HAIR_DARK = Hex(0xE9694F);
constexpr Color TEAL = Hex(0x2BA8A2);
constexpr Color JOINT = Hex(0x4A4F5C);
constexpr Color FACE = Hex(0xFFE7D8);
constexpr Color GOLD = Hex(0xF7C65A);

Shape StarWand();
Shape Megaphone();  // speaks forward
Shape WindupKey();  // sticks out backwards
Shape Umbrella();   // upright, held a little above its crook

void WritePoses(const Figure& figure, const std::filesystem::path& package);

}  // namespace sculptor::mano_tan
