// The scenery in which the app shows what a draw has brought.
#pragma once

#include <filesystem>

namespace sculptor {

// Writes the models and lights of "UI/Lotra/Stage" below the app's assets.
void MakeLotraStage(const std::filesystem::path& assets);

}  // namespace sculptor
