// Where the bones of Porce_lina are, for what is built on them and for her poses.
#pragma once

#include "content/sculptor/Doll.h"

#include <filesystem>

namespace sculptor::porce_lina {

// She stands on her toes.
constexpr Build BUILD{.hips = 0.612f,
                      .waist = 0.652f,
                      .chest = 0.7f,
                      .neck = 0.84f,
                      .head = 0.872f,
                      .shoulder = {0.072f, 0.806f, -0.004f},
                      .elbow = {0.11f, 0.668f, -0.01f},
                      .wrist = {0.14f, 0.54f, 0.008f},
                      .hip = {0.04f, 0.598f, 0},
                      .knee = {0.042f, 0.362f, 0.006f},
                      .ankle = {0.042f, 0.128f, -0.014f},
                      .hand = 0.98f};
constexpr float BOX_HEIGHT = 0.062f;

void WritePoses(const Figure& figure, const std::filesystem::path& package);

}  // namespace sculptor::porce_lina
