// Where the bones of Nui_guma are, for what is built on them and for his poses.
#pragma once

#include "content/sculptor/Doll.h"

#include <filesystem>

namespace sculptor::nui_guma {

constexpr Build BUILD{.hips = 0.15f,
                      .waist = 0.195f,
                      .chest = 0.25f,
                      .neck = 0.335f,
                      .head = 0.352f,
                      .shoulder = {0.106f, 0.298f, 0},
                      .elbow = {0.157f, 0.232f, 0.006f},
                      .wrist = {0.19f, 0.165f, 0.016f},
                      .hip = {0.076f, 0.128f, 0.008f},
                      .knee = {0.084f, 0.088f, 0.012f},
                      .ankle = {0.088f, 0.047f, 0.006f}};

void WritePoses(const Figure& figure, const std::filesystem::path& package);

}  // namespace sculptor::nui_guma
