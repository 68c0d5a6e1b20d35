// Pictures of the sample world's figures for the app's own screens.
#pragma once

#include <filesystem>

namespace sculptor {

// Writes "UI/Startup/cover.jpg" and "UI/Home/stage.jpg" below the app's assets.
void PaintCovers(const std::filesystem::path& world, const std::filesystem::path& assets);

// Writes the guide's pictures, "Tutorial/Chara/chara_0001.png" and so on.
void PaintGuide(const std::filesystem::path& world, const std::filesystem::path& assets);

}  // namespace sculptor
