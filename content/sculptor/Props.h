// What all props have in common.
#pragma once

#include "content/sculptor/Model.h"

namespace sculptor {

Model Prop(const std::filesystem::path& package, const Shape& shape);
// Light that shines to all sides.
void Shine(Model& prop, Vec3 place, Color color, float intensity, float range);
void Finished(Model& prop, const std::filesystem::path& package);

}  // namespace sculptor
