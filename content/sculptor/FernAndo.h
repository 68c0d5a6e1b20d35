// Where the bones of Fern_ando are, for what is built on them and for its poses.
#pragma once

#include "content/sculptor/Figure.h"
#include "content/sculptor/Solids.h"

#include <filesystem>

namespace sculptor::fern_ando {

constexpr Vec3 HIPS{0, 0.185f, 0};  // the cup in which the body sits and turns
constexpr Vec3 BODY{0, 0.215f, 0};
constexpr Vec3 EYE{0, 0.29f, 0.118f};

// Three legs on each side, from the front to the back. They are made pointing sideways.
constexpr int LEG_COUNT = 3;
constexpr Vec3 THIGHS[LEG_COUNT]{{0.077f, 0.182f, 0.062f}, {0.099f, 0.182f, 0}, {0.077f, 0.182f, -0.062f}};
constexpr Vec3 TO_KNEE{0.09f, 0.01f, 0};
constexpr Vec3 TO_FOOT{0.07f, -0.156f, 0};
constexpr float ANKLE = 0.036f;  // above the sole

constexpr Vec3 SHOULDER{0.088f, 0.232f, 0.103f};
constexpr Vec3 ELBOW = SHOULDER + Vec3(0.022f, -0.062f, 0.008f);
constexpr Vec3 HAND = ELBOW + Vec3(0, -0.06f, 0.006f);

constexpr Vec3 ANTENNA{-0.082f, 0.366f, -0.052f};
constexpr Vec3 ANTENNA_MIDDLE = ANTENNA + Vec3(-0.012f, 0.055f, -0.006f);
constexpr Vec3 ANTENNA_TIP = ANTENNA + Vec3(-0.034f, 0.108f, -0.016f);
constexpr Vec3 HATCH{0, 0.396f, -0.064f};  // the lid's hinge
constexpr Vec3 PLANT{0, 0.388f, -0.012f};

void WritePoses(const Figure& figure, const std::filesystem::path& package);

}  // namespace sculptor::fern_ando
