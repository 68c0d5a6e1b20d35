// What nearly every test needs: see engine/Precompiled.h.
#pragma once

#include "engine/Precompiled.h"

#include <gtest/gtest.h>
