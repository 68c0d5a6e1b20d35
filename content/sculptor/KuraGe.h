// Where the bones of Kura_ge are, for what is built on them and for her poses.
#pragma once

#include "content/sculptor/Doll.h"

#include <filesystem>

namespace sculptor::kura_ge {

constexpr Build BUILD{.hips = 0.47f,
                      .waist = 0.525f,
                      .chest = 0.565f,
                      .neck = 0.662f,
                      .head = 0.69f,
                      .shoulder = {0.068f, 0.638f, -0.002f},
                      .elbow = {0.107f, 0.54f, -0.005f},
                      .wrist = {0.139f, 0.442f, 0.01f},
                      .hip = {0.038f, 0.455f, 0},
                      .knee = {0.042f, 0.255f, 0.004f},
                      .ankle = {0.044f, 0.06f, -0.008f},
                      .hand = 0.98f};

void WritePoses(const Figure& figure, const std::filesystem::path& package);

}  // namespace sculptor::kura_ge
