// Where the bones of Kit_sune are, for what is built on them and for its poses. Limbs are those on the right.
#pragma once

#include "content/sculptor/Figure.h"
#include "content/sculptor/Solids.h"

#include <filesystem>

namespace sculptor::kit_sune {

// Gives the places of bones in the rest pose, on which skeleton, shapes and poses all rely, so a
// change here moves all three. y is up from the ground at 0, and z points forwards.
constexpr Vec3 HIPS{0, 0.38f, -0.2f};
constexpr Vec3 BELLY{0, 0.392f, -0.1f};
constexpr Vec3 CHEST{0, 0.4f, 0.02f};
constexpr Vec3 NECK{0, 0.455f, 0.125f};
constexpr Vec3 NECK2{0, 0.525f, 0.175f};
constexpr Vec3 HEAD{0, 0.595f, 0.205f};

constexpr Vec3 SHOULDER{0.052f, 0.39f, 0.075f};
constexpr Vec3 ELBOW{0.06f, 0.262f, 0.035f};
constexpr Vec3 WRIST{0.061f, 0.098f, 0.062f};
constexpr Vec3 FOREPAW{0.061f, 0.04f, 0.07f};
constexpr Vec3 THIGH{0.048f, 0.38f, -0.21f};
constexpr Vec3 KNEE{0.064f, 0.262f, -0.135f};
constexpr Vec3 HOCK{0.064f, 0.14f, -0.255f};
constexpr Vec3 HINDPAW{0.064f, 0.04f, -0.232f};

constexpr int TAIL_COUNT = 8;
// Bones sit at the first eight stations. The last two shape the tip, and the ninth also gives the
// last bone its direction.
constexpr Station TAIL[TAIL_COUNT + 2] = {
    {{0, 0.41f, -0.285f}, Vec2(0.025f)}, {{0, 0.418f, -0.355f}, Vec2(0.038f)},
    {{0, 0.45f, -0.43f}, Vec2(0.054f)},  {{0, 0.508f, -0.492f}, Vec2(0.068f)},
    {{0, 0.586f, -0.53f}, Vec2(0.077f)}, {{0, 0.67f, -0.538f}, Vec2(0.078f)},
    {{0, 0.752f, -0.517f}, Vec2(0.07f)}, {{0, 0.824f, -0.47f}, Vec2(0.054f)},
    {{0, 0.874f, -0.4f}, Vec2(0.032f)},  {{0, 0.885f, -0.31f}, Vec2(0.001f)}};

// Indices count from 0 and names from 1: 0 is Tail1 and 7 is Tail8.
inline std::string TailName(int index) {
  return "Tail" + std::to_string(index + 1);
}

void WritePoses(const Figure& figure, const std::filesystem::path& package);

}  // namespace sculptor::kit_sune
