// Works in copies of "AppSNS/Work", wherever they stand.
#pragma once

#include "src/social/AppSNSResourceManager.h"

namespace tovrik::AppSNS {

// Its thumbnail, as soon as there is one, and what kind of work it is.
void ShowWork(SceneObject& cell, const AppSNSDataSuperClass& work, AppSNSResourceManager& media);
// How many find it nice: for others' posts a button, for own ones only a number.
void ShowNices(SceneObject& cell, const AppSNSDataSuperClass& work);

}  // namespace tovrik::AppSNS
