// Dynamic resolution: keeps a moving world fluid where a processor draws it.
#pragma once

namespace engine {

// Tells how large a camera's world is drawn. While it keeps changing and takes too long, it's drawn smaller
// and enlarged: motion hides that. Single changes, and a world that has come to rest, have their full size.
class DynamicResolution {
 public:
  static constexpr double MOST_MILLISECONDS = 27;  // leaves the rest of a frame's 33 to the app and its UI

  // Once a frame. Gives the share of the width and height to draw with.
  float NextShare(bool has_changed);
  // What it took to draw the world with the last share.
  void Took(double milliseconds);

 private:
  bool IsMoving() const;

  int _changes = 0;  // since the last rest
  int _still_frames = 0;
  int _step = 0;  // to a smaller picture; it holds for the next motion too
  int _slow_frames = 0;
  int _quick_frames = 0;
};

}  // namespace engine
