// A room to look at through the app's camera.
#pragma once

#include <filesystem>

namespace sculptor {

// Writes "AR/Room" below the app's assets: the model, its light, and an eye in it.
void MakeLivingRoom(const std::filesystem::path& assets);

}  // namespace sculptor
