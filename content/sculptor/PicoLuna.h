// Where the bones of Pico_luna are, for what is built on them and for the poses.
#pragma once

#include "content/sculptor/Doll.h"

#include <filesystem>

namespace sculptor::pico_luna {

constexpr Build BUILD{.hips = 0.226f,
                      .waist = 0.266f,
                      .chest = 0.295f,
                      .neck = 0.388f,
                      .head = 0.404f,
                      .shoulder = {0.09f, 0.35f, 0},
                      .elbow = {0.138f, 0.284f, -0.004f},
                      .wrist = {0.17f, 0.212f, 0.01f},
                      .hip = {0.047f, 0.212f, 0},
                      .knee = {0.053f, 0.13f, 0.004f},
                      .ankle = {0.056f, 0.05f, -0.008f},
                      .hand = 1.22f};

void WritePoses(const Figure& figure, const std::filesystem::path& package);

}  // namespace sculptor::pico_luna
