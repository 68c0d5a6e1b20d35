// What the sources of Gran_dol share: its colours, what its armour is made of, and where its joints are.
#pragma once

#include "content/sculptor/Figure.h"
#include "content/sculptor/Solids.h"

#include <filesystem>

namespace sculptor::gran_dol {

constexpr Color SAGE = Hex(0x2F6E5B);
constexpr Color SAND = Hex(0xE8DFCB);
constexpr Color COPPER = Hex(0xCE7440);
constexpr Color BRASS = Hex(0xDDB262);
constexpr Color GREY = Hex(0xA9B0B5);
constexpr Color FRAME = Hex(0x43474F);
constexpr Color AMBER = Hex(0xFFDD96);

inline const Finish EYE{"Eye", 0.6f, 0, Hex(0xE08A1E)};

// Lacquer on what is coloured, polished metal on the fittings, dull steel below.
inline const Finish LACQUER{"Lacquer", 0.85f, 0.6f};
inline const Finish ENAMEL{"Enamel", 0.75f, 0.1f};
inline const Finish POLISHED{"Polished", 0.85f, 1};
inline const Finish STEEL{"Steel", 0.5f, 0.8f};
inline const Finish& FinishOf(Color color) {
  return color == SAGE ? LACQUER : color == SAND ? ENAMEL : color == FRAME ? STEEL : POLISHED;
}

// ---- What it is built from --------------------------------------------------------------------

using Cuts = std::vector<std::pair<Vec3, Vec3>>;

Shape Armour(const Block& block, Color color, float bevel = 0.006f);
Shape Armour(const Block& block, Color color, const Cuts& lines, float bevel = 0.0045f);
// Two colours, with a panel line between them: `below` lies against the normal.
Shape Armour(const Block& block, Vec3 point, Vec3 normal, Color below, Color above, float bevel = 0.005f);
Shape Axle(Vec3 place, float radius, float width);  // from side to side
Shape Knob(Vec3 place, float radius);
// Slots in a dark frame that face forward.
Shape Vent(Vec3 place, Vec2 size, int count, Color color);

// ---- Head and trunk ---------------------------------------------------------------------------

Shape Head();
Shape CrestPlume();  // a comb of blades along the ridge
Shape CrestHorns();
Shape Chest();
Shape Waist();
Shape Hips();
// A hanging plate around its hinge, facing forward.
Shape SkirtPlate(float top, float bottom, float height, float lean);

// ---- Limbs, all on the right ------------------------------------------------------------------

constexpr Vec3 SHOULDER{0.232f, 1.33f, 0};
constexpr Vec3 ELBOW{0.268f, 1.11f, -0.004f};
constexpr Vec3 WRIST{0.286f, 0.885f, 0.004f};
constexpr Vec3 HIP{0.098f, 0.885f, 0};
constexpr Vec3 KNEE{0.118f, 0.5f, 0};
constexpr Vec3 ANKLE{0.13f, 0.115f, -0.012f};
constexpr Vec3 PALM = WRIST + Vec3(0.002f, -0.04f, 0);
constexpr Vec3 KNUCKLES = PALM + Vec3(0.008f, -0.03f, 0);
constexpr Vec3 FINGER_JOINT = KNUCKLES + Vec3(0, -0.03f, 0);
constexpr Vec3 TOE{0.134f, 0.03f, 0.06f};

Shape Pauldron();
Shape UpperArm();
Shape Forearm();
Shape Hand();
Shape FingerRow(Vec3 place, float length);
Shape Thumb();
Shape Thigh();
Shape Shin();
Shape Foot();
Shape Toe();

// ---- Parts to put on --------------------------------------------------------------------------

Shape LongBlade();
Shape Rifle();       // its barrel points along +y of the grip, as blades do; the grip stands across
Shape Shield();      // faces right, its middle at the forearm
Shape FloatBlade();  // one of those that float: it points up from its root

// ---- Poses ------------------------------------------------------------------------------------

void WritePoses(const Figure& figure, const std::filesystem::path& package);
// How the blades float by themselves, whatever the pose.
void WriteFloatingPoses(const Figure& figure, const std::filesystem::path& package);

}  // namespace sculptor::gran_dol
