/*
 * An engine with nothing added to it gets through one frame.
 */
#include "engine/core/ComponentType.h"
#include "engine/core/Engine.h"
#include "engine/core/Scene.h"

#include <gtest/gtest.h>
TEST(X,Y){ engine::Engine e; e.Step(); }
