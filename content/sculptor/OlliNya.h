// Where the bones of Olli_nya are, for what is built on them and for her poses.
#pragma once

#include "content/sculptor/Doll.h"

#include <filesystem>

namespace sculptor::olli_nya {

constexpr Build BUILD{.hips = 0.47f,
                      .waist = 0.525f,
                      .chest = 0.56f,
                      .neck = 0.655f,
                      .head = 0.682f,
                      .shoulder = {0.072f, 0.624f, -0.002f},
                      .elbow = {0.116f, 0.53f, -0.005f},
                      .wrist = {0.15f, 0.437f, 0.01f},
                      .hip = {0.041f, 0.455f, 0},
                      .knee = {0.046f, 0.264f, 0.004f},
                      .ankle = {0.049f, 0.08f, -0.008f},
                      .hand = 1.06f};

// What her board has below its deck.
constexpr float BOARD_HEIGHT = 0.058f;

void WritePoses(const Figure& figure, const std::filesystem::path& package);

}  // namespace sculptor::olli_nya
