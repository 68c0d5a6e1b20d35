// Where the bones of Sir_kettle are, for what is built on them and for his poses.
#pragma once

#include "content/sculptor/Doll.h"

#include <filesystem>

namespace sculptor::sir_kettle {

constexpr Build BUILD{.hips = 0.232f,
                      .waist = 0.275f,
                      .chest = 0.3f,
                      .neck = 0.392f,
                      .head = 0.408f,
                      .shoulder = {0.094f, 0.362f, 0},
                      .elbow = {0.136f, 0.288f, -0.004f},
                      .wrist = {0.164f, 0.212f, 0.01f},
                      .hip = {0.045f, 0.218f, 0},
                      .knee = {0.05f, 0.132f, 0.004f},
                      .ankle = {0.053f, 0.048f, -0.008f},
                      .hand = 1.12f};

void WritePoses(const Figure& figure, const std::filesystem::path& package);

}  // namespace sculptor::sir_kettle
