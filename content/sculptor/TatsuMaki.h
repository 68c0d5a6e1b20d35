// Where the bones of Tatsu_maki are, for what is built on them and for its poses.
#pragma once

#include "content/sculptor/Figure.h"
#include "content/sculptor/Solids.h"

#include <filesystem>

namespace sculptor::tatsu_maki {

// The body runs along z, from the hips to the head and, the other way, to the end of the tail.
constexpr float HEIGHT = 0.27f;
constexpr float STEP = 0.08f;
constexpr Vec3 HIPS{0, HEIGHT, -0.06f};
constexpr int BODY_COUNT = 9;  // "Back1" to "Back4", "Chest", "Neck1" to "Neck4"
constexpr int CHEST = 4;
constexpr int TAIL_COUNT = 8;

inline Vec3 BodyAt(int index) {  // the head comes after the last
  return HIPS + Vec3(0, 0, STEP * static_cast<float>(index + 1));
}
inline Vec3 TailAt(int index) {
  return HIPS - Vec3(0, 0, STEP * static_cast<float>(index + 1));
}
inline std::string BodyName(int index) {
  return index < CHEST    ? "Back" + std::to_string(index + 1)
         : index == CHEST ? "Chest"
                          : "Neck" + std::to_string(index - CHEST);
}
inline std::string TailName(int index) {
  return "Tail" + std::to_string(index + 1);
}

const Vec3 HEAD = BodyAt(BODY_COUNT);
const Vec3 SHOULDER = BodyAt(CHEST) + Vec3(0.046f, -0.018f, 0.02f);
const Vec3 ELBOW = SHOULDER + Vec3(0.034f, -0.092f, -0.034f);
const Vec3 FOREPAW = ELBOW + Vec3(0.002f, -0.112f, 0.034f);
const Vec3 THIGH = HIPS + Vec3(0.046f, -0.018f, -0.01f);
const Vec3 KNEE = THIGH + Vec3(0.036f, -0.09f, 0.04f);
const Vec3 HINDPAW = KNEE + Vec3(0.002f, -0.114f, -0.046f);

void WritePoses(const Figure& figure, const std::filesystem::path& package);

}  // namespace sculptor::tatsu_maki
