#include "engine/graphics/DynamicResolution.h"

#include <algorithm>
#include <array>

namespace engine {

namespace {

constexpr std::array SHARES{1.0f, 0.85f, 0.7f, 0.6f, 0.5f};
constexpr int SINGLE_CHANGE = 3;  // frames that it may take
constexpr int REST = 4;           // frames without a change; a moving finger misses one now and then
constexpr int SLOW_FRAMES = 2;    // one alone may have had to compile a shader
constexpr int QUICK_FRAMES = 15;

}  // namespace

bool DynamicResolution::IsMoving() const {
  return _changes > SINGLE_CHANGE;
}

float DynamicResolution::NextShare(bool has_changed) {
  _still_frames = has_changed ? 0 : std::min(_still_frames + 1, REST);
  if (has_changed && !IsMoving()) ++_changes;
  if (_still_frames == REST) _changes = 0;
  return IsMoving() ? SHARES[static_cast<size_t>(_step)] : 1;
}

void DynamicResolution::Took(double milliseconds) {
  if (!IsMoving()) return;
  const auto step = static_cast<size_t>(_step);
  // As if all the time went into pixels: then a larger picture is never taken back at once.
  const double larger = step > 0 ? SHARES[step - 1] / SHARES[step] : 0;
  const bool has_room = step > 0 && milliseconds * larger * larger < MOST_MILLISECONDS;
  _slow_frames = milliseconds > MOST_MILLISECONDS && step + 1 < SHARES.size() ? _slow_frames + 1 : 0;
  _quick_frames = has_room ? _quick_frames + 1 : 0;
  if (_slow_frames < SLOW_FRAMES && _quick_frames < QUICK_FRAMES) return;
  _step += has_room ? -1 : 1;
  _slow_frames = _quick_frames = 0;
}

}  // namespace engine
