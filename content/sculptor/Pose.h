// Puts a figure into a pose, without the app.
#pragma once

#include "engine/core/SceneObject.h"
#include "engine/data/Json.h"

namespace sculptor {

// Sets bones and parts as the pose document says. Throws when it names a bone that isn't there.
void ApplyPose(engine::SceneObject& figure, const boost::json::value& pose);

// A list of a document's record; an empty one when there is none.
const boost::json::array& ListIn(const boost::json::value& record, const char* key);

}  // namespace sculptor
