// All small helpers of the app.
#pragma once

#include "src/core/util/TimeUtil.h"
#include "src/core/util/UtilBinding.h"
#include "src/core/util/UtilFile.h"
#include "src/core/util/UtilGeometry.h"
#include "src/core/util/UtilHash.h"
#include "src/core/util/UtilJson.h"
#include "src/core/util/UtilLoader.h"
#include "src/core/util/UtilModel.h"
#include "src/core/util/UtilObject.h"
#include "src/core/util/UtilStone.h"
#include "src/core/util/UtilText.h"
