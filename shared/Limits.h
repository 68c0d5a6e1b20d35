// What the app lets users have, and the server takes.
#pragma once

#include <cstddef>

namespace tovrik {

constexpr size_t MAX_NAME_LENGTH = 10;  // of a user's

// Slots for saved works, numbered from 1.
constexpr int DIORAMA_SLOTS = 30;
constexpr int POSE_SLOTS = 6;  // of each figure
constexpr int GALLERY_SLOTS = 3;

// What stands in an exhibition room costs no more, together.
constexpr int GALLERY_MAX_COST = 475;

}  // namespace tovrik
