// What every file of the app starts from that has to do with what is on the screen.
#pragma once

#include "engine/core/Engine.h"
#include "engine/core/Scene.h"
#include "src/core/Basics.h"
